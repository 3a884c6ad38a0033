// Lets thin pieces, which are mixed over what lies behind them, hide what is drawn after them.

#ifdef FRAGMENT
#ifndef DEPTH_ONLY
void main() { oColor = vec4(0.0); }
#endif
#endif
