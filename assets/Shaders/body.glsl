// An athlete's or official's body: skin, and the clothes sewn onto it.
//
// Vertex colour multiplies the skin's tone as far as its alpha says; at 0 it stands for itself (lashes, teeth). Texture
// channel 1 is the place on the standing body in metres, channel 2 what a vertex belongs to: 0 skin, 1 shirt, 2 shorts,
// 3 shoe, 8 knee pad, and 4 more on their inside; then how far a knee pad stands off the skin.

//@ include bodylight
//@ include prints

// The body, and the lines by which clothes are cut for it.
//@ color _Skin 0.79 0.54 0.36 1
//@ float _Hip 0
//@ float _Neck 0
//@ float _Knee 0
//@ float _Shoulder 0
//@ float _ShortsLength 0.25
// Half the way from one wrist to the other.
//@ float _Wrist 0

// The finer forms of skin, for bodies that are seen close up. Their pictures have the front in the left half and the
// back in the right one.
//@ texture _SkinDetail gray
//@ texture _SkinNormal flat
//@ texture _SkinRough gray
//@ variant SKIN_MAPS _SkinDetail

// Wristbands 1, a sleeve on the right arm 2, on the left one 4.
//@ float _Gear 0
//@ color _GearColor 0.07 0.08 0.1 1
//@ color _PadColor 0 0 0 0
//@ color _Sock 0.84 0.86 0.9 1

// Clothes are sewn onto the body; else a modelled kit is worn over it, and only its knee pads are.
//@ variant BRIMVALE_SEWN_KIT
//@ color _Shorts 0.055 0.08 0.13 1
//@ color _ShoeUpper 0.94 0.95 0.97 1
//@ color _ShoeSole 0.86 0.86 0.84 1
//@ color _ShoeStripe 0 0 0 0
//@ float _ShoeCut 0
// A coach's jacket 1, a referee's shirt 2: with long trousers and without knee pads.
//@ float _Staff 0
//@ switch MOVES

#ifdef VERTEX
#ifndef DEPTH_ONLY

/// A jacket's long sleeves stand off the arms as its body does.
void Move(inout vec3 at, inout vec3 normal) {
    float aside = abs(aUv1.x);
    if (_Staff > 0.5 && _Staff < 1.5 && aUv2.x < 0.5 && aside > 1.5 * _Shoulder && aside < _Wrist) at += normal * 0.018;
}

#endif
#endif

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

float Band(float at, float from, float to) { return Below(at, to) * (1.0 - Below(at, from)); }

/// Bands and sleeves on the arms, which are thin enough to be painted.
vec3 WithGear(vec3 skin, out float left) {
    float aside = abs(vUv1.x);
    int gear = int(_Gear + 0.5);
    float worn = (gear & 1) != 0 ? Band(aside, _Wrist - 0.085, _Wrist - 0.02) : 0.0;
    if ((gear & (vUv1.x > 0.0 ? 2 : 4)) != 0) worn = max(worn, Band(aside, 1.75 * _Shoulder, _Wrist - 0.03));
    worn *= float(_Wrist > 0.0);
    left = 1.0 - worn;
    return mix(skin, _GearColor.rgb, worn);
}

vec3 SkinTone() {
    return vColor.rgb * mix(vec3(1.0), _Skin.rgb * vec3(1.0, 0.98, 1.12) + 0.012, vColor.a);
}

/// Where the finer forms of this place are drawn: legs in the lower three quarters, an arm that is held out above.
vec2 OnSkinMap() {
    float aside = abs(vUv1.x), armHeight = _Neck - 0.037;
    vec2 at = aside > 1.1 * _Shoulder && vUv1.y > _Hip
                  ? vec2((aside - _Shoulder) / 0.95, 0.875 + clamp((vUv1.y - armHeight) / 0.2, -0.49, 0.49) * 0.25)
                  : vec2(aside / 0.25, min(vUv1.y / 1.2, 0.99) * 0.75);
    return vec2(clamp(at.x, 0.01, 0.99) * 0.5 + (vMesh.z > 0.0 ? 0.0 : 0.5), at.y);
}

/// The normal of skin with a relief that is drawn on the standing body.
vec3 Bumped(vec3 n, vec3 relief) {
    vec2 slope = -relief.xy / max(relief.z, 0.2) * vec2(sign(vUv1.x), 1.0);
    vec3 right = dFdx(vAt), up = dFdy(vAt);
    vec3 across = cross(up, n), along = cross(n, right);
    float size = dot(right, across);
    vec3 steepest = across * dot(slope, dFdx(vUv1.xy)) + along * dot(slope, dFdy(vUv1.xy));
    return normalize(abs(size) * n - sign(size) * steepest);
}

vec3 SewnShirt() {
    Spot s = SpotOn(vec3(_Hip + 0.035, _Neck + 0.06, _Shoulder));
    if (_Staff > 0.5) {
        // A jacket has a zip and bands along its shoulders; a referee's shirt a collar and a badge.
        vec3 cloth = _Color.rgb;
        float aside = abs(s.across) * s.metres.x, zip = _Staff < 1.5 ? 0.006 : 0.016;
        if (s.isFront) cloth = mix(cloth, Shade(cloth), Stripe(aside, -1.0, zip, s.pixel));
        if (_Staff < 1.5) return mix(cloth, _Trim.rgb, Stripe(s.at.y, 0.80, 0.835, s.pixel / s.metres.y));
        vec2 badge = (s.at - vec2(0.45, 0.68)) * s.metres;
        return s.isFront ? mix(cloth, _Trim.rgb, Below(length(badge), 0.028)) : cloth;
    }
    vec3 cloth = BRIMVALE_KIT_OPPONENT ? WithClubArt(Dyed(s), s.pixel) : Dyed(s);
    if (BRIMVALE_KIT_PATTERN && int(_Pattern + 0.5) == SidePanels)
        cloth = mix(cloth, _Trim.rgb, Stripe(abs(s.across), 0.74, 9.0, s.pixel / s.metres.x));
    float cuff = 1.0 - Below(abs(vUv1.x), 1.58 * _Shoulder);
    return Lettered(mix(cloth, _Trim.rgb, cuff), s);
}

vec3 SewnShoe() {
    float stripe = Band(vUv1.y + 0.4 * vMesh.z - 0.03 * _ShoeCut, 0.06, 0.085) * _ShoeStripe.a;
    return mix(mix(_ShoeUpper.rgb, _ShoeStripe.rgb, stripe), _ShoeSole.rgb, Below(vUv1.y, 0.026));
}

/// Bare skin, or what official trousers, jackets and socks make of it.
vec3 SewnSkin(vec3 skin, inout float isSkin) {
    float aside = abs(vUv1.x), y = vUv1.y;
    bool isLeg = aside < 1.5 * _Shoulder && y < _Hip + 0.1;
    vec3 cloth = skin;
    float worn = 0.0;
    if (_Staff > 0.5) {
        worn = isLeg ? 1.0 : _Staff < 1.5 && y < _Neck + 0.06 ? Below(aside, _Wrist) * float(aside > 0.1) : 0.0;
        cloth = isLeg ? _Shorts.rgb : _Color.rgb;
    } else if (isLeg) {
        worn = Below(y, 0.46 * _Knee + 0.04);
        cloth = _Sock.rgb;
    }
    isSkin *= 1.0 - worn;
    return mix(skin, cloth, worn);
}

void main() {
    vec3 n = normalize(vNormal);
    float part = floor(vUv2.x + 0.5), isSkin = 1.0;
    vec3 surface;
    if (_Knee <= 0.0) {
        surface = SkinTone();  // a head
    } else if (part < 0.5) {
        surface = WithGear(SkinTone(), isSkin);
        // Under a sewn pad, so that no skin shows where one bends away; and in place of one.
        float pad = Below(abs(vUv1.y - _Knee), 0.075) * _PadColor.a * float(_Staff < 0.5);
        surface = mix(surface, _PadColor.rgb, pad);
        isSkin *= 1.0 - pad;
        if (BRIMVALE_SEWN_KIT) surface = SewnSkin(surface, isSkin);
    } else {
        isSkin = 0.0;
        bool isInside = part > 4.5 && part != 8.0;
        float garment = isInside ? part - 4.0 : part;
        surface = _PadColor.rgb;
        if (BRIMVALE_SEWN_KIT && garment < 7.5) {
            surface = garment < 1.5 ? SewnShirt() : garment < 2.5 ? _Shorts.rgb : SewnShoe();
            if (isInside) surface *= 0.5;
        }
    }
    float open = Luma(vColor.rgb) * mix(0.3, 1.0, isSkin);
    if (SKIN_MAPS && _Knee > 0.0) {
        vec2 at = OnSkinMap();
        surface *= mix(vec3(1.0), texture(_SkinDetail, at).rgb * 2.0, isSkin);
        n = Bumped(n, mix(vec3(0.0, 0.0, 1.0), texture(_SkinNormal, at).xyz * 2.0 - 1.0, isSkin));
        open *= 1.5 - texture(_SkinRough, at).r;
    }
    vec3 wrap = mix(ClothWrap, vec3(0.5, 0.34, 0.28), isSkin);
    oColor = Lit(surface, n, wrap, open);
}

#endif
#endif
