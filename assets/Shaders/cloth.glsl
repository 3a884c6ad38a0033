// Banners and flags, and the letters that are printed on them. Both hang in the same folds.
//
// The vertex colour of cloth is light, as in lit.glsl; that of letters is their colour.

//@ uncoloured 0 0 0 1
//@ color _Color 1 1 1 1
//@ float _Smoothness 0.32
//@ float _FoldStrength 0
//@ vector _Lamps 1 1 1 0

// The weave.
//@ texture _NormalMap flat
//@ texture _MaskMap gray
//@ texture _AOMap white
//@ float _NormalStrength 0

// A club's flag, whose texture coordinates run from 0 to 1: its trim, and its crest as a shield with an emblem.
//@ float _ClubFlag 0
//@ color _FlagTrim 1 1 1 1
//@ texture _CrestTex white
//@ color _CrestTint 1 1 1 1
//@ texture _CrestEmblemTex white
//@ color _CrestEmblemTint 1 1 1 1
//@ float _CrestRelief 0

// Letters. `_Cloth` is how far aside the cloth's middle and how far up its top lies, then its width and height.
//@ switch INK
//@ switch MOVES
//@ texture _MainTex white
//@ vector _Texel 0 0 0 0
//@ vector _Cloth 0 0 1 1
//@ float _Depth 0
// 0 on a wide banner, which is stretched flat.
//@ float _Pennant 1

#ifdef VERTEX
#ifndef DEPTH_ONLY
void Move(inout vec3 at, inout vec3 normal) {
    const float AboveCloth = 0.004;
    at.z += max(_Depth - AboveCloth, 0.0);
}
#endif
#endif

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

const vec2 FlagSize = vec2(1.05, 1.5);
const float WeaveMetres = 0.25;
// Letters have no lamps of their own: about what the end walls get.
const vec4 InkLight = vec4(0.25, 0.19, 0.12, 0.9);

/// The slope of the folds and the light that is left in them, at a place from 0 to 1. They deepen towards the hem.
vec2 Folds(vec2 at) {
    float turn = 6.2832 * (2.6 * at.x + 0.16 * sin(4.0 * at.x + 1.0) - 0.1 * at.y);
    float depth = _FoldStrength * _Pennant * (1.0 - 0.7 * at.y);
    return vec2(1.3 * depth * sin(turn), 1.0 - depth * pow(0.5 - 0.5 * cos(turn), 1.4));
}

/// Sews a picture onto the cloth, `size` metres wide. Its lower edge throws a shadow.
vec3 Sewn(vec3 cloth, vec2 metres, sampler2D picture, vec4 tint, float size) {
    if (textureSize(picture, 0).x == 1) return cloth;
    vec2 at = metres / size;
    float inside = step(max(abs(at.x), abs(at.y)), 0.5);
    vec4 piece = texture(picture, at + 0.5) * tint;
    float above = texture(picture, min(at + vec2(0.5, 0.53), 0.99)).a;
    return mix(cloth * (1.0 - _CrestRelief * above * inside), piece.rgb, piece.a * inside);
}

float Stripe(float at, float from, float to) {
    float soft = fwidth(at);
    return clamp((at - from) / soft + 0.5, 0.0, 1.0) - clamp((at - to) / soft + 0.5, 0.0, 1.0);
}

vec3 Flag(vec2 metres) {
    float trim = Stripe(metres.y, -1.0, 0.075) + Stripe(metres.y, 0.11, 0.135) + Stripe(metres.y, 1.39, 1.43);
    vec3 cloth = mix(_Color.rgb, _FlagTrim.rgb, trim);
    vec2 fromCrest = metres - vec2(0.525, 0.9);
    cloth = Sewn(cloth, fromCrest, _CrestTex, _CrestTint, 0.8);
    return Sewn(cloth, fromCrest, _CrestEmblemTex, _CrestEmblemTint, 0.46);
}

void main() {
    vec4 surface = vec4(_Color.rgb, 1.0);
    vec4 fixedLight = vColor;
    vec2 share = vUv.xy, metres = vUv.xy;
    if (INK) {
        surface = texture(_MainTex, vUv.xy, -0.4) * vColor;
        // Raised thread is darker along its lower edge.
        surface.rgb *= mix(0.7, 1.0, texture(_MainTex, vUv.xy - vec2(0.0, 2.0 * _Texel.y)).a);
        fixedLight = InkLight;
        metres = vMesh.xy - _Cloth.xy + _Cloth.zw * vec2(0.5, 1.0);
        share = metres / _Cloth.zw;
    } else if (_FoldStrength > 0.0) {
        metres = share * FlagSize;
        if (_ClubFlag > 0.5) surface.rgb = Flag(metres);
    }

    vec2 folds = Folds(share), weave = metres / WeaveMetres;
    vec2 slope = (texture(_NormalMap, weave).xy * 2.0 - 1.0) * _NormalStrength + vec2(folds.x, 0.0);
    vec3 flatNormal = normalize(vNormal);
    vec3 n = normalize(flatNormal + cross(flatNormal, vec3(0, 1, 0)) * slope.x + vec3(0.0, slope.y, 0.0));
    surface.rgb *= folds.y * texture(_AOMap, weave).r;

    vec3 direct = _Key.rgb * max(dot(n, _ToKey.xyz), 0.0) + OtherLight(n);
    vec3 light = AmbientLight(n) * fixedLight.a + direct * mix(1.0, fixedLight.a, 0.7);
    light = light * HallShade(vAt + _Eye.xyz) + LampLight(fixedLight.rgb * _Lamps.rgb);
    // Fibres catch the light where the cloth turns away.
    float sheen = _Smoothness * (1.0 - texture(_MaskMap, weave).g) * pow(1.0 - abs(dot(n, normalize(vAt))), 3.0);
    oColor = vec4(Shown(Hazed((surface.rgb + 0.15 * sheen) * light)), surface.a);
}

#endif
#endif
