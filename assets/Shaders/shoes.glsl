// The shoe in its colours, for `fabkit`.

//@ variant BRIMVALE_SHOE
//@ variant BRIMVALE_SHOE_HALLOWEEN
//@ variant BRIMVALE_SHOE_THUNDER
//@ variant BRIMVALE_SHOE_RIVAL
//@ variant BRIMVALE_SHOE_SEVEN
//@ variant BRIMVALE_SHOE_SAFARI
//@ variant BRIMVALE_SHOE_ANIME
//@ variant BRIMVALE_SHOE_DROP
//@ variant BRIMVALE_SHOE_DESIGN
//@ float _Shoe 0
//@ texture _ShoeStyles black
//@ float _ShoePattern 0
//@ float _CollectionDesign 0
//@ color _CollectionAccent 1 1 1 1
//@ texture _RivalShoeArt black
//@ float _CollectionArtReady 0
//@ texture _CollectionArt black
//@ vector _CollectionArtRect0 0 0 0 0
//@ vector _CollectionArtRect1 0 0 0 0
//@ vector _CollectionArtRect2 0 0 0 0
//@ vector _CollectionArtRect3 0 0 0 0
//@ float _HalloweenArtReady 0
//@ texture _HalloweenArt black

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

// A shoe knows its places by texture channel 3: from the toe to the heel, from the floor to the top, how much a place
// faces sideways, and on which side it lies. Both sides are drawn alike, from a tile of a picture of distances, or with
// a coloured print of the collection.
const vec2 ShoeMetres = vec2(0.35, 0.15);

/// Of the sheet that the design belongs to; below 0 for a plain shoe.
float ShoeTile() {
    if (BRIMVALE_SHOE_RIVAL) return _CollectionDesign - 802.0;
    if (BRIMVALE_SHOE_THUNDER) return 47.0;
    if (BRIMVALE_SHOE_SAFARI) return _CollectionDesign - 501.0 + 45.0;
    if (BRIMVALE_SHOE_ANIME) return _CollectionDesign - 401.0 + 39.0;
    if (BRIMVALE_SHOE_DROP) return _CollectionDesign - 201.0 + 29.0;
    if (BRIMVALE_SHOE_DESIGN) return _CollectionDesign + 14.0;
    return _ShoePattern - 1.0;
}

/// What the tile prints here: the band's ink, the heel's ink and a shade of the upper.
vec3 ShoeDrawing(float tile, float pixel) {
    vec2 tiles = BRIMVALE_SHOE_RIVAL ? vec2(6.0, 3.0) : vec2(8.0, 6.0);
    float row = floor((tile + 0.5) / tiles.x);
    vec2 at = (vec2(tile - row * tiles.x, tiles.y - 1.0 - row) + clamp(vUv3.xy, 0.012, 0.988)) / tiles;
    float high = ShoeMetres.y * tiles.y;
    return Inside(BRIMVALE_SHOE_RIVAL ? Look(_RivalShoeArt, at, high, pixel).rgb : Look(_ShoeStyles, at, high, pixel).rgb,
                  0.007, pixel);
}

/// A picture on the quarter, which reads from the left on either side of the foot.
vec3 WithShoePrint(vec3 c, sampler2D art, vec4 rect, float pixel) {
    const vec2 Middle = vec2(0.69, 0.5);
    vec2 away = (vUv3.xy - Middle) * ShoeMetres;
    vec2 size = rect.zw / rect.w * 0.088;
    size *= min(1.0, 0.21 / size.x);
    vec2 at = vec2(vUv3.w > 0.0 ? -away.x : away.x, away.y) / size + 0.5;
    if (any(lessThan(at, vec2(0.0))) || any(greaterThan(at, vec2(1.0)))) return c;
    vec4 print = Look(art, rect.xy + at * rect.zw, size.y / rect.w, pixel);
    return mix(c, print.rgb, print.a * vUv3.z);
}

vec3 Shoe(vec3 mask) {
    vec3 upper = _Color.rgb;
    float pixel = max(max(length(dFdx(vUv3.xy) * ShoeMetres), length(dFdy(vUv3.xy) * ShoeMetres)), 1e-5);
    float tile = ShoeTile();
    if (BRIMVALE_SHOE_SEVEN || BRIMVALE_SHOE_HALLOWEEN) {
        // Heel and toe are set off, and a line runs between them above the sole.
        float ends = Stripe(abs(vUv3.x - 0.52 + 0.1 * vUv3.y) * ShoeMetres.x, 0.145, 9.0, pixel);
        upper = mix(upper, _CollectionAccent.rgb, ends);
        upper = mix(upper, _Accent.rgb, Stripe(vUv3.y * ShoeMetres.y, 0.0, 0.044, pixel) * (1.0 - ends));
        upper = BRIMVALE_SHOE_SEVEN ? WithShoePrint(upper, _CollectionArt, _CollectionArtRect3, pixel)
                                    : WithShoePrint(upper, _HalloweenArt, vec4(0.5, 0.0, 0.5, 0.5), pixel);
    } else if (tile > -0.5) {
        vec3 inks = ShoeDrawing(tile, pixel);
        upper = mix(upper, BRIMVALE_SHOE_SAFARI ? _Trim.rgb : Shade(upper), inks.b);
        // Only a shade runs over the top of the foot.
        float side = max(smoothstep(0.2, 0.4, vUv3.z), smoothstep(0.86, 0.94, vUv3.x));
        upper = mix(upper, _CollectionAccent.rgb, inks.g * side);
        upper = mix(upper, _Accent.rgb, inks.r * side);
    } else {
        upper = mix(upper, _Accent.rgb, mask.r);
    }
    // The lining, which is dark in the vertex colour, bears no print.
    upper = mix(Shade(_Color.rgb), upper, smoothstep(0.6, 0.95, vColor.r));
    return mix(mix(upper, _Trim.rgb, mask.g), _Trim.rgb, vColor.b);
}

#endif
#endif
