// How light falls on skin, hair and clothes. A program that includes it says what it lights, and ends with `Lit`.

//@ float _Smoothness 0.3

// The rim of light, where the last part of a mesh carries it: the material's own, or what all bodies share.
//@ variant BRIMVALE_FUSED_RIM
//@ color _RimColor 0 0 0 1
//@ float _RimStrength 0
//@ float _RimPower 2.8
//@ float _RimUseGlobal 0

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

/// How much of a pixel lies below an edge.
float Below(float value, float edge) { return clamp((edge - value) / max(fwidth(value), 1e-6) + 0.5, 0.0, 1.0); }

/// A normal with the relief of a picture that shows one.
vec3 Folded(vec3 n, vec3 relief) {
    vec3 along = vTangent.xyz - n * dot(n, vTangent.xyz);
    if (dot(along, along) < 1e-8) return n;
    along = normalize(along);
    return normalize(mat3(along, cross(n, along) * sign(vTangent.w), n) * (relief * 2.0 - 1.0));
}

/// The lamps above and behind draw a bright line round a body. It is thin, or it would grey the many edges of hair.
vec3 RimLight(vec3 n, vec3 toEye) {
    bool shared = _RimUseGlobal > 0.5;
    // Shared values come as a person picks them.
    vec4 rim = shared ? _BrimvaleAthleteRim * vec4(_BrimvaleAthleteRim.rgb, 1.0) : vec4(_RimColor.rgb, _RimPower);
    float strength = (shared ? _BrimvaleAthleteRimStrength.x : _RimStrength) * (1.0 - _BrimvaleRimDisabled.x);
    float edge = 1.0 - max(dot(n, toEye), 0.0);
    return rim.rgb * strength * pow(edge, rim.a + 1.5) * clamp(0.4 + 0.6 * n.y, 0.0, 1.0) * 0.3 * Luma(vColor.rgb);
}

/// `wrap`: how far light reaches round, for each colour. `open`: how much of a gloss gets out of folds.
vec4 Lit(vec3 surface, vec3 n, vec3 wrap, float open) {
    vec3 toEye = normalize(-vAt);
    // A shadow map is too coarse for a face: the shadow is looked up a hand's breadth away.
    vec3 key = _Key.rgb * KeyShadow(n + _ToKey.xyz * 3.0);
    vec3 light = AmbientLight(n) + OtherLight(n) + key * max(dot(n, _ToKey.xyz) + wrap, 0.0) / (1.0 + wrap);
    float side = _BrimvaleAthleteDir.w;
    light += _BrimvaleAthleteLight.rgb * max(side - dot(n, _BrimvaleAthleteDir.xyz), 0.0) / (1.0 + side);
    // What the bright floor gives back keeps faces readable from every side.
    float facing = max(dot(n, toEye), 0.0);
    light += (_Key.rgb * 0.08 + _Equator.rgb * 0.3) * facing;
    // Pale things keep their shading under a strong light, and dark ones do not drown.
    light *= mix(1.2, 0.6, sqrt(min(Luma(surface) * 1.6, 1.0)));

    float power = exp2(1.0 + 9.0 * _Smoothness);
    float gloss = pow(max(dot(n, normalize(toEye + _ToKey.xyz)), 0.0), power) * (power + 8.0) * 0.0012;
    vec3 sheen = AmbientLight(reflect(-toEye, n)) * pow(1.0 - facing, 3.0) * 0.12;
    vec3 c = surface * light + (key * gloss + sheen) * open;
    if (BRIMVALE_FUSED_RIM) c += RimLight(n, toEye);
    return vec4(Shown(Hazed(c)), 1.0);
}

/// On cloth and hair.
const vec3 ClothWrap = vec3(0.25);

#endif
#endif
