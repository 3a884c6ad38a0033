// What is printed on a kit: pattern, fade, artwork, crest, slogan, name and number.
//
// A print knows its place by texture channel 1, the place on the standing body in metres (to the athlete's right, and
// up), and front from back by the mesh. Pictures of prints hold distances: one half is the edge of a shape, so a small
// picture gives sharp edges at any size. What a kit does not print is left out of its program.

// A shirt: it has a number and a name.
//@ variant BRIMVALE_SHIRT
//@ variant BRIMVALE_KIT_PATTERN

// Whose artwork it wears.
//@ variant BRIMVALE_KIT_OPPONENT

//@ color _Color 1 1 1 1
//@ color _Trim 0.06 0.07 0.09 1
//@ float _Pattern 0
// The shoulders of a shirt that fades; alpha 0 for none.
//@ color _Gradient 1 1 1 0

//@ color _NumberInk 1 1 1 1
//@ float _Number 0
//@ texture _Digits black
//@ texture _Name black
//@ float _NameAspect 0

// A club's artwork is a tile of a picture; only one club has a picture to itself.
//@ float _OpponentDesign 0
//@ float _OpponentStudioTile -1
//@ texture _OpponentKitArt black
//@ texture _OpponentShortArt black
//@ texture _OpponentMotifs black
//@ float _OpponentShorts 0
//@ color _OpponentAccent 0 0 0 0
//@ color _OpponentShortAccent 0 0 0 0
//@ texture _OpponentCrest black
//@ float _HasOpponentCrest 0
// Where the artwork lies: its foot and head, and half its width, in metres. The crest: middle and size.
//@ vector _OpponentTorso 0.95 1.55 0.21 0
//@ vector _OpponentCrestRect 0 0 0.065 0.073

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

/// A place on the front or the back of a shirt.
struct Spot {
    /// As one who stands before it sees it: -1 to 1 between the armholes, and from 0 at the hem to 1 at the collar.
    vec2 at;
    /// The same, but across as seen from the front on both sides, so that stripes meet at the seams.
    float across;
    bool isFront;
    /// One unit of `at` in metres.
    vec2 metres;
    /// Metres that a pixel covers.
    float pixel;
};

/// Metres of the standing body that a pixel covers.
float PixelSize() { return max(length(dFdx(vUv1.xy)), length(dFdy(vUv1.xy))); }

/// `torso`: heights of hem and collar, and half the width.
Spot SpotOn(vec3 torso) {
    Spot s;
    s.isFront = vMesh.z > 0.0;
    s.metres = vec2(torso.z, torso.y - torso.x);
    s.across = -vUv1.x / torso.z;
    s.at = vec2(s.isFront ? s.across : -s.across, (vUv1.y - torso.x) / s.metres.y);
    s.pixel = PixelSize();
    return s;
}

/// How much of a pixel lies between two edges. All are metres.
float Stripe(float at, float from, float to, float pixel) {
    return clamp((at - from) / pixel + 0.5, 0.0, 1.0) * clamp((to - at) / pixel + 0.5, 0.0, 1.0);
}

/// A picture at a place from 0 to 1, `height` metres high. Where it jumps to its next part, neighbours cannot tell how
/// fine it has to be.
vec4 Look(sampler2D picture, vec2 at, float height, float pixel) {
    return textureLod(picture, at, log2(max(pixel * float(textureSize(picture, 0).y) / height, 1e-3)));
}

/// What lies inside shapes whose picture reaches from edge to depth within `reach` metres.
vec3 Inside(vec3 distance, float reach, float pixel) {
    return clamp((distance - 0.5) * 2.0 * reach / pixel + 0.5, 0.0, 1.0);
}

/// The cloth's own colour a little darker, or on black cloth a little lighter.
vec3 Shade(vec3 cloth) { return Luma(cloth) > 0.03 ? cloth * 0.55 : cloth * 1.6 + 0.012; }

// --- patterns ---------------------------------------------------------------------------------------------------

const int ChestBand = 1, Sash = 2, Hoops = 3, SidePanels = 4, ShoulderYoke = 5, Halves = 6, Placket = 7, Chevron = 8,
          Blade = 9, Zigzag = 10, Pinstripe = 11, Halftone = 12, SpeedStripes = 13;

/// Side panels are the cut of a shirt, and left to its program.
float Pattern(Spot s) {
    // In the shirt's own measure, from -1 to 1 and from 0 to 1.
    float x = s.across, y = s.at.y;
    float px = s.pixel / s.metres.x, py = s.pixel / s.metres.y;
    int kind = int(_Pattern + 0.5);
    if (kind == ChestBand) return Stripe(y, 0.50, 0.70, py);
    if (kind == Sash) return Stripe(y + 0.26 * x, 0.42, 0.64, py);
    if (kind == Hoops) return Stripe(abs(fract(y * 4.6 + 0.36) - 0.5), -1.0, 0.22, py * 4.6);
    if (kind == ShoulderYoke) return Stripe(y, 0.77, 9.0, py);
    if (kind == Halves) return Stripe(x, 0.0, 9.0, px);
    if (kind == Placket) return Stripe(x, -0.19, 0.19, px);
    if (kind == Chevron) return Stripe(y - 0.2 * min(abs(x), 1.3), 0.44, 0.60, py);
    if (kind == Blade) return Stripe(y - 0.14 * x, -9.0, 0.22, py) + Stripe(y - 0.14 * x, 0.27, 0.345, py);
    if (kind == Zigzag) return Stripe(y - 0.075 * abs(fract(x * 1.5 + 0.25) * 4.0 - 2.0), 0.46, 0.60, py);
    if (kind == Pinstripe) return Stripe(abs(fract(x * 3.0) - 0.5), -1.0, 0.10, px * 3.0);
    if (kind == Halftone) {
        // Dots in rows that stand between each other, smaller and smaller towards the chest.
        vec2 cell = vec2(x * 7.0, y * 7.0 * s.metres.y / s.metres.x);
        vec2 turned = vec2(cell.x + cell.y, cell.x - cell.y) * 0.5;
        float size = 0.62 * (1.0 - y / 0.8);
        return Stripe(length(fract(turned) - 0.5), -1.0, size, 5.0 * px) * step(0.05, size);
    }
    if (kind == SpeedStripes) return Stripe(fract(y * 8.0), 0.0, 0.92 - 1.3 * y, py * 8.0) * step(y, 0.7);
    return 0.0;
}

// --- lettering --------------------------------------------------------------------------------------------------

/// Dark on light, and light on dark.
vec3 Opposite(vec3 cloth) { return Luma(cloth) > 0.18 ? vec3(0.006, 0.01, 0.025) : vec3(0.95); }

bool IsApart(vec3 ink, vec3 cloth) {
    vec3 apart = sqrt(ink) - sqrt(cloth);
    return dot(apart * apart, vec3(0.9, 1.8, 0.35)) > 0.3;
}

/// Room that a digit takes, in its own height.
float Room(float digit) { return abs(digit - 1.0) < 0.5 ? 0.46 : 0.66; }

/// How deep a place lies within the strokes of the shirt's number: edges are at one half. `at` counts the number's
/// height from the middle of its foot. A picture holds the ten digits side by side, each 0.8 wide and 1.24 high.
float NumberDepth(sampler2D digits, vec2 at, float height, float pixel) {
    float tens = floor(_Number / 10.0), ones = _Number - 10.0 * tens;
    float first = tens < 0.5 ? 0.0 : Room(tens);
    float x = at.x + 0.5 * (first + Room(ones));
    bool isFirst = x < first && first > 0.0;
    float digit = isFirst ? tens : ones;
    float aside = x - (isFirst ? 0.5 * first : first + 0.5 * Room(ones));
    // Beyond lies what its neighbour in the picture spreads.
    if (abs(aside) > 0.5 * Room(digit) + 0.06 || abs(at.y - 0.5) > 0.6 || _Number < 0.5) return 0.0;
    return Look(digits, vec2((digit + 0.5 + aside / 0.8) * 0.1, (at.y + 0.12) / 1.24), height * 1.24, pixel).r;
}

/// The number, with a line in the shirt's colour round it that keeps it apart from what is printed beneath. `slot`: its
/// middle across, its foot and its head.
vec3 WithNumber(vec3 cloth, Spot s, sampler2D digits, vec3 slot) {
    vec3 ink = _NumberInk.rgb, line = IsApart(ink, _Color.rgb) ? _Color.rgb : Opposite(ink);
    float height = (slot.z - slot.y) * s.metres.y;
    vec2 at = (s.at - slot.xy) * s.metres / height;
    float told = NumberDepth(digits, at, height, s.pixel);
    if (told < 0.02) return cloth;
    // The picture falls from 1 to 0 within 0.24 of the number's height.
    float depth = (told - 0.5) * 0.24 * height / s.pixel;
    cloth = mix(cloth, line, clamp(depth + 0.5 + 0.075 * height / s.pixel, 0.0, 1.0));
    return mix(cloth, ink, clamp(depth + 0.5, 0.0, 1.0));
}

/// A strip of lettering: `rows` are its foot and head, `most` the greatest width. Beyond it the letters are squeezed.
vec3 WithWords(vec3 cloth, Spot s, sampler2D words, float aspect, vec2 rows, float most, float arch, vec3 ink) {
    if (aspect <= 0.0) return cloth;
    float height = (rows.y - rows.x) * s.metres.y;
    float width = min(aspect * height / s.metres.x, most);
    vec2 at = vec2(s.at.x / width + 0.5, (s.at.y + arch * s.at.x * s.at.x * 4.0 - rows.x) / (rows.y - rows.x));
    if (any(lessThan(at, vec2(0.0))) || any(greaterThan(at, vec2(1.0)))) return cloth;
    return mix(cloth, IsApart(ink, cloth) ? ink : Opposite(cloth), Look(words, at, height, s.pixel).a);
}

// --- artwork of the other clubs ---------------------------------------------------------------------------------

/// The tile of a sheet that is six tiles wide and three high, the first one in its top left corner.
vec2 InTile(vec2 at, float tile) {
    float row = floor((tile + 0.5) / 6.0);
    return (vec2(tile - 6.0 * row, 2.0 - row) + clamp(at, 0.01, 0.99)) / vec2(6.0, 3.0);
}

/// Red is printed in the accent, green in the trim, blue in a darker shade of the shirt.
vec3 WithClubArt(vec3 cloth, float pixel) {
    bool isShorts = _OpponentShorts > 0.5;
    float high = _OpponentTorso.y - _OpponentTorso.x;
    vec2 at = vec2(0.5 - vUv1.x / _OpponentTorso.z * 0.4, (vUv1.y - _OpponentTorso.x) / high);
    bool isOwn = _OpponentStudioTile < -0.5;
    vec2 tile = InTile(at, _OpponentStudioTile);
    vec3 art = isOwn      ? Look(_OpponentMotifs, at, high, pixel).rgb * float(!isShorts)
               : isShorts ? Look(_OpponentShortArt, tile, high * 3.0, pixel).rgb
                          : Look(_OpponentKitArt, tile, high * 3.0, pixel).rgb;
    vec3 inked = Inside(art, 0.03, pixel);
    cloth = mix(cloth, Shade(cloth), inked.b);
    cloth = mix(cloth, _Trim.rgb, inked.g);
    cloth = mix(cloth, isShorts ? _OpponentShortAccent.rgb : _OpponentAccent.rgb, inked.r);
    if (_HasOpponentCrest < 0.5 || vMesh.z <= 0.0) return cloth;
    // On the heart's side.
    vec2 crest = (vec2(-vUv1.x, vUv1.y) - _OpponentCrestRect.xy) / _OpponentCrestRect.zw + 0.5;
    if (any(lessThan(crest, vec2(0.0))) || any(greaterThan(crest, vec2(1.0)))) return cloth;
    vec4 sewn = Look(_OpponentCrest, crest, _OpponentCrestRect.w, pixel);
    return mix(cloth, sewn.rgb, sewn.a);
}

// --- a shirt ----------------------------------------------------------------------------------------------------

// Where the number lies on shirts that say nothing else: middle, foot and head.
const vec3 FrontNumber = vec3(0.0, 0.50, 0.71);
const vec3 BackNumber = vec3(0.0, 0.42, 0.745);
const vec2 NameRows = vec2(0.775, 0.855);

/// The cloth itself: its fade and its pattern.
vec3 Dyed(Spot s) {
    vec3 cloth = _Color.rgb;
    if (BRIMVALE_KIT_PATTERN) {
        cloth = mix(cloth, _Gradient.rgb, smoothstep(0.12, 0.9, s.at.y) * _Gradient.a);
        cloth = mix(cloth, _Trim.rgb, clamp(Pattern(s), 0.0, 1.0));
    }
    return cloth;
}

/// Name and number as most shirts have them.
vec3 Lettered(vec3 cloth, Spot s) {
    vec3 slot = s.isFront ? FrontNumber : BackNumber;
    cloth = WithNumber(cloth, s, _Digits, slot);
    return s.isFront ? cloth : WithWords(cloth, s, _Name, _NameAspect, NameRows, 1.3, 0.0, _NumberInk.rgb);
}

#endif
#endif
