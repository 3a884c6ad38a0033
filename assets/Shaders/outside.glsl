// What lies behind the windows: an upright picture along the hall, between two places on Z and two heights.
//@ texture _MainTex white
//@ vector _View -35 55 0 0
//@ vector _Heights 0 14 0 0

#ifdef FRAGMENT
#ifndef DEPTH_ONLY
void main() {
    vec3 at = vAt + _Eye.xyz;
    vec2 uv = vec2((at.z - _View.x) / (_View.y - _View.x), (at.y - _Heights.x) / (_Heights.y - _Heights.x));
    oColor = vec4(Shown(texture(_MainTex, vec2(uv.x, clamp(uv.y, 0.01, 0.99))).rgb), 1.0);
}
#endif
#endif
