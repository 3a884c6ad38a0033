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

vec3 Shoe(vec3 mask) { return mix(mix(_Color.rgb, _Trim.rgb, mask.g), _Accent.rgb, mask.r); }

#endif
#endif
