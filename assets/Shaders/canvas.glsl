// Menus and GUI: pixels from the top left, mixed as colours are shown.
//@ alone
//@ texture _MainTex white

uniform vec4 _Canvas;  // width, height; z: 1 when the card has made the texture's colours linear

#ifdef VERTEX
layout(location = 0) in vec2 aAt;
layout(location = 3) in vec4 aColor;
layout(location = 4) in vec2 aUv;
out vec4 vColor;
out vec2 vUv;
void main() {
    vColor = aColor;
    vUv = aUv;
    gl_Position = vec4(aAt.x / _Canvas.x * 2.0 - 1.0, 1.0 - aAt.y / _Canvas.y * 2.0, 0.0, 1.0);
}
#else
in vec4 vColor;
in vec2 vUv;
out vec4 oColor;
void main() {
    vec4 c = texture(_MainTex, vUv);
    if (_Canvas.z > 0.5) c.rgb = mix(c.rgb * 12.92, 1.055 * pow(c.rgb, vec3(1.0 / 2.4)) - 0.055, step(0.0031308, c.rgb));
    oColor = c * vColor;
}
#endif
