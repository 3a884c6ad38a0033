// The rim of light alone, drawn over a body that does not carry it itself.

//@ include bodylight

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

void main() { oColor = vec4(Shown(RimLight(normalize(vNormal), normalize(-vAt))), 1.0); }

#endif
#endif
