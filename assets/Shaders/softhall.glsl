// A curtain that shows the solid things behind it a little out of focus, so that ball and athletes stand out and thin
// slats do not shimmer. Letters are drawn later and stay sharp.

// A share of the picture's height.
//@ float _Blur 0.00032

#ifdef FRAGMENT
#ifndef DEPTH_ONLY
void main() {
    vec2 texel = 1.0 / vec2(textureSize(_OpaqueTexture, 0));
    vec2 here = gl_FragCoord.xy * texel, reach = texel * _Blur * _Picture.y;
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 4; ++i) sum += texture(_OpaqueTexture, here + reach * (vec2(i % 2, i / 2) * 2.0 - 1.0)).rgb;
    oColor = vec4(sum * 0.25, 1.0);
}
#endif
#endif
