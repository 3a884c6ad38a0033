// Everything that needs no light: letters, marks, trails, sparks, glass, spots of light and shade.
//@ color _Color 1 1 1 1
//@ texture _MainTex white
// A factor of the alpha.
//@ float _Density 1
// The share of a trail in which it comes up behind its head, which would hide what draws it.
//@ float _HeadFade 0
//@ switch ROUND
//@ switch SOFT_SIDES

#ifdef FRAGMENT
#ifndef DEPTH_ONLY
void main() {
    vec4 c = texture(_MainTex, vUv.xy) * _Color * vColor;
    if (ROUND) {  // a soft spot without a picture
        float r = max(1.0 - length(vUv.xy * 2.0 - 1.0), 0.0);
        c.a *= r * r * (3.0 - 2.0 * r);
    }
    if (SOFT_SIDES) c.a *= (1.0 - pow(abs(vUv.y * 2.0 - 1.0), 2.0)) * smoothstep(0.0, max(_HeadFade, 1e-6), vUv.x);
    oColor = vec4(Shown(c.rgb), c.a * _Density);
}
#endif
#endif
