// What an athlete wears besides the uniform: socks, arm sleeves and shoes; and the top and shorts worn without it.
//
// The base picture holds no colours: red is piping (a shoe's flash), green is panels (its sole), blue the light left in
// folds and seams. The blue of the vertex colour marks a shoe's laces.

//@ include bodylight
//@ include prints

//@ texture _BaseMap black
//@ texture _BumpMap flat
//@ color _Accent 1 1 1 1
//@ float _Hip 0.95
//@ float _Neck 1.46
//@ float _Shoulder 0.21

//@ include shoes

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

vec3 Top(vec3 mask) {
    Spot s = SpotOn(vec3(_Hip + 0.035, _Neck + 0.06, _Shoulder));
    vec3 cloth = Dyed(s);
    if (BRIMVALE_KIT_OPPONENT)
        cloth = WithClubArt(cloth, s.pixel);
    else
        cloth = mix(cloth, int(_Pattern) == SidePanels ? _Trim.rgb : Shade(cloth), mask.g);
    return Lettered(mix(cloth, _Accent.rgb, mask.r), s);
}

vec3 Cloth(vec3 mask) {
    if (BRIMVALE_SHIRT) return Top(mask);
    vec3 cloth = mix(_Color.rgb, _Trim.rgb, mask.g);
    if (BRIMVALE_KIT_OPPONENT) cloth = WithClubArt(cloth, PixelSize());
    return mix(cloth, _Accent.rgb, mask.r);
}

void main() {
    vec3 mask = texture(_BaseMap, vUv.xy).rgb;
    vec3 surface = BRIMVALE_SHOE ? Shoe(mask) : Cloth(mask);
    vec3 n = Folded(normalize(vNormal), texture(_BumpMap, vUv.xy).xyz);
    oColor = Lit(surface * max(mask.b, 0.4) * vColor.r, n, ClothWrap, vColor.r);
}

#endif
#endif
