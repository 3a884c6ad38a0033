// Eyeballs. The pupil lies in the middle of texture channel 0.

//@ include bodylight
//@ color _Iris 0.25 0.16 0.1 1

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

void main() {
    vec2 away = (vUv.xy - 0.5) / 0.188;  // in radii of the iris
    float r = length(away);
    vec3 iris = _Iris.rgb * mix(0.7, 3.4, smoothstep(0.4, -0.8, away.y)) * smoothstep(1.08, 0.76, r);
    vec3 c = mix(mix(vec3(0.82, 0.8, 0.78), iris, Below(r, 1.0)), vec3(0.004), Below(r, 0.46)) * vColor.rgb;
    c = mix(c, vec3(1.6), Below(length(away - vec2(-0.3, 0.3)), 0.17));
    oColor = Lit(c, normalize(vNormal), ClothWrap, Luma(vColor.rgb));
}

#endif
#endif
