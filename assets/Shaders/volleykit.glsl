// The volleyball uniform: jersey and shorts.
//
// The mask holds no colours: red is piping, green is the panels at the sides, blue the light left in folds.

//@ include bodylight
//@ include prints

//@ texture _Mask black
//@ texture _BumpMap flat
// Piping of the shorts.
//@ color _Accent 1 1 1 1
//@ float _Hem 0
// Heights of the jersey's hem and collar; half its width between the armholes, and with the sleeves.
//@ vector _Torso 0.92 1.52 0.21 0.4

//@ variant BRIMVALE_KIT_CURATED
//@ variant BRIMVALE_KIT_HALLOWEEN
//@ variant BRIMVALE_KIT_SEVEN
//@ variant BRIMVALE_KIT_SAFARI
//@ variant BRIMVALE_KIT_ANIME
//@ variant BRIMVALE_KIT_MASCOT
//@ variant BRIMVALE_KIT_TREND
//@ variant BRIMVALE_KIT_DESIGN
//@ float _CollectionDesign 0
//@ color _CollectionAccent 1 1 1 1

// A shirt's own artwork: the front in the left half of the picture, the back in the right one, sleeves and all.
//@ texture _ShirtArt black
//@ texture _TrendLabel black
//@ float _TrendLabelAspect 0

// Coloured prints, on top of it: two kits share a picture, each with a print of its own, a badge for both shorts and one for shoes.
//@ float _CollectionArtReady 0
//@ texture _CollectionArt black
//@ vector _CollectionArtRect0 0 0 0 0
//@ vector _CollectionArtRect1 0 0 0 0
//@ vector _CollectionArtRect2 0 0 0 0
//@ vector _CollectionArtRect3 0 0 0 0
//@ texture _CollectionDigits black
// Numbers: middle across, foot, head. The name: foot, head, greatest width, how far its ends hang.
//@ vector _CollectionNumberFront 0 0 0 0
//@ vector _CollectionNumberBack 0 0 0 0
//@ vector _CollectionNameBack 0 0 0 0
// Prints: middle and half size.
//@ vector _CollectionFrontArt 0 0 0 0
//@ vector _CollectionBackArt 0 0 0 0
//@ float _HalloweenArtReady 0
//@ texture _HalloweenArt black
//@ texture _HalloweenDigits black

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

#define COLLECTION (BRIMVALE_KIT_SEVEN || BRIMVALE_KIT_CURATED)
#define LABELLED (BRIMVALE_KIT_SAFARI || BRIMVALE_KIT_ANIME || BRIMVALE_KIT_MASCOT || BRIMVALE_KIT_TREND)
#define OWN_ART (LABELLED || BRIMVALE_KIT_DESIGN || COLLECTION || BRIMVALE_KIT_HALLOWEEN)

/// The larger part of the masks' picture; collar and cuffs lie below it.
const float BandTop = 0.0625;

/// A coloured print, as large as its place allows without losing its shape. `place`: middle and half size.
vec3 WithPicture(vec3 cloth, Spot s, sampler2D picture, vec4 rect, vec4 place) {
    if (place.z <= 0.0 || rect.z <= 0.0) return cloth;
    vec2 room = 2.0 * place.zw * s.metres / rect.zw;
    float unit = min(room.x, room.y);  // metres across the whole picture
    vec2 from = (s.at - place.xy) * s.metres / unit;
    if (any(greaterThan(abs(from), 0.5 * rect.zw))) return cloth;
    vec4 print = Look(picture, rect.xy + 0.5 * rect.zw + from, unit, s.pixel);
    return mix(cloth, print.rgb, print.a);
}

/// Red in the trim, green in the accent, blue in a shade of the cloth.
vec3 WithShirtArt(vec3 cloth, Spot s) {
    vec2 at = vec2(s.at.x * _Torso.z / _Torso.w * 0.49 + 0.5, s.at.y);
    vec3 art = Look(_ShirtArt, clamp(at, 0.01, 0.99) * vec2(0.5, 1.0) + vec2(s.isFront ? 0.0 : 0.5, 0.0), s.metres.y,
                    s.pixel).rgb;
    vec3 inked = Inside(art, 0.03, s.pixel);
    cloth = mix(cloth, Shade(cloth), inked.b);
    cloth = mix(cloth, _Trim.rgb, inked.r);
    return mix(cloth, _CollectionAccent.rgb, inked.g);
}

const vec4 PumpkinPrint = vec4(0.0, 0.5, 0.5, 0.5), MoonPrint = vec4(0.5), SpookBadge = vec4(0.0, 0.0, 0.5, 0.5);
const vec2 SloganRows = vec2(0.385, 0.435);

/// Which of the two kits that share a picture.
bool IsFirstOfPair() { return mod(_CollectionDesign, 2.0) > 0.5; }

vec3 Jersey(vec3 mask) {
    Spot s = SpotOn(_Torso.xyz);
    vec3 cloth = Dyed(s);
    if (OWN_ART) {
        cloth = WithShirtArt(cloth, s);
    } else if (BRIMVALE_KIT_OPPONENT) {
        cloth = WithClubArt(cloth, s.pixel);
    } else if (int(_Pattern) == SidePanels) {
        cloth = mix(cloth, _Trim.rgb, max(mask.g, step(0.74, abs(s.across))));
    } else {
        cloth = mix(cloth, Shade(cloth), mask.g);
    }
    bool isBand = vUv.y < BandTop;
    cloth = mix(cloth, _Trim.rgb, (OWN_ART || BRIMVALE_KIT_OPPONENT) && !isBand ? 0.0 : mask.r);

    if (COLLECTION) {
        vec4 place = s.isFront ? _CollectionFrontArt : _CollectionBackArt;
        vec4 rect = IsFirstOfPair() ? _CollectionArtRect0 : _CollectionArtRect1;
        cloth = WithPicture(cloth, s, _CollectionArt, rect, place);
        vec3 slot = s.isFront ? _CollectionNumberFront.xyz : _CollectionNumberBack.xyz;
        cloth = WithNumber(cloth, s, _CollectionDigits, slot);
        vec4 name = _CollectionNameBack;
        return s.isFront ? cloth
                         : WithWords(cloth, s, _Name, _NameAspect, name.xy, name.z, name.w, _NumberInk.rgb);
    }
    if (BRIMVALE_KIT_HALLOWEEN) {
        vec4 place = s.isFront ? vec4(0.0, 0.25, 0.9, 0.24) : vec4(0.0, 0.21, 0.8, 0.2);
        if (_HalloweenArtReady > 0.5)
            cloth = WithPicture(cloth, s, _HalloweenArt, IsFirstOfPair() ? PumpkinPrint : MoonPrint, place);
        vec3 slot = s.isFront ? vec3(0.0, 0.53, 0.72) : BackNumber;
        cloth = WithNumber(cloth, s, _HalloweenDigits, slot);
        return s.isFront ? cloth : WithWords(cloth, s, _Name, _NameAspect, NameRows, 1.3, 0.0, _NumberInk.rgb);
    }
    if (LABELLED && s.isFront)
        cloth = WithWords(cloth, s, _TrendLabel, _TrendLabelAspect, SloganRows, 1.4, 0.0, _NumberInk.rgb);
    return Lettered(cloth, s);
}

vec3 ShortsOf(vec3 mask) {
    vec3 cloth = mix(_Color.rgb, _Trim.rgb, mask.g);
    if (BRIMVALE_KIT_OPPONENT) {
        cloth = WithClubArt(_Color.rgb, PixelSize());
    } else if (COLLECTION || BRIMVALE_KIT_HALLOWEEN) {
        // A badge above the hem of the left leg.
        Spot s = SpotOn(vec3(_Hem, _Hem + 0.3, 0.2));
        vec4 badge = vec4(0.52, 0.27, 0.27, 0.18);
        if (s.isFront)
            cloth = BRIMVALE_KIT_HALLOWEEN ? WithPicture(cloth, s, _HalloweenArt, SpookBadge, badge)
                                           : WithPicture(cloth, s, _CollectionArt, _CollectionArtRect2, badge);
    }
    vec3 piping = OWN_ART ? _CollectionAccent.rgb : _Accent.rgb;
    return mix(cloth, piping, mask.r);
}

void main() {
    vec3 mask = texture(_Mask, vUv.xy).rgb;
    vec3 cloth = BRIMVALE_SHIRT ? Jersey(mask) : ShortsOf(mask);
    vec3 n = Folded(normalize(vNormal), texture(_BumpMap, vUv.xy).xyz);
    oColor = Lit(cloth * max(mask.b, 0.4) * vColor.r, n, ClothWrap, vColor.r);
}

#endif
#endif
