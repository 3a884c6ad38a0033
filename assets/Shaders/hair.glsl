// Hair, beards and eyebrows.
//
// Vertex colour multiplies the tone as far as its alpha says; at 0 it stands for itself (hair ties).

//@ include bodylight
//@ color _Color 1 1 1 1
//@ texture _HairDetail gray
//@ texture _HairNormal flat

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

void main() {
    // Even the blackest hair gives back a little light, or its locks could not be told apart.
    vec3 tone = (_Color.rgb * 1.5 + 0.012) * texture(_HairDetail, vUv.xy).rgb * 2.0;
    vec3 n = Folded(normalize(vNormal), texture(_HairNormal, vUv.xy).xyz);
    oColor = Lit(vColor.rgb * mix(vec3(1.0), tone, vColor.a), n, ClothWrap, Luma(vColor.rgb));
}

#endif
#endif
