// Menus and GUI: pixels from the top left, mixed as colours are shown.
//@ alone
//@ texture _MainTex white
// The card has made the texture's colours linear; or there is no texture. Apart, since processors work out what stands
// behind an `if`.
//@ variant LINEAR
//@ variant PLAIN

uniform vec3 _Canvas;  // width, height, 1 with a mask
uniform vec4 _Mask[3];  // from the screen to the mask: turn and scale; move, and the mask's half size; its radii

#ifdef VERTEX
layout(location = 0) in vec2 aAt;
layout(location = 3) in vec4 aColor;
layout(location = 4) in vec2 aUv;
out vec4 vColor;
out vec2 vUv;
out vec2 vInMask;
void main() {
    vColor = aColor;
    vUv = aUv;
    vInMask = mat2(_Mask[0]) * aAt + _Mask[1].xy;
    gl_Position = vec4(aAt.x / _Canvas.x * 2.0 - 1.0, 1.0 - aAt.y / _Canvas.y * 2.0, 0.0, 1.0);
}
#else
in vec4 vColor;
in vec2 vUv;
in vec2 vInMask;
out vec4 oColor;
float Cover(vec2 p) {
    vec2 pair = p.y < 0.0 ? _Mask[2].xy : _Mask[2].wz;
    float radius = p.x < 0.0 ? pair.x : pair.y;
    vec2 q = abs(p) - _Mask[1].zw + radius;
    return clamp(0.5 + radius - length(max(q, 0.0)) - min(max(q.x, q.y), 0.0), 0.0, 1.0);
}
void main() {
    // A little sharper than for a surface in the scene: flat pictures do not shimmer.
    vec4 c = PLAIN ? vec4(1.0) : texture(_MainTex, vUv, -0.6);
    if (LINEAR) c.rgb = mix(c.rgb * 12.92, 1.055 * pow(c.rgb, vec3(1.0 / 2.4)) - 0.055, step(0.0031308, c.rgb));
    oColor = vUv.x < -999.0 ? vColor : c * vColor;
    if (_Canvas.z > 0.5) oColor.a *= Cover(vInMask);
    oColor.rgb *= oColor.a;
}
#endif
