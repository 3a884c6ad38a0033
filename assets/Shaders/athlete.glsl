// Skin, hair, eyes and kit in plain colours.
//
// Vertex colour multiplies the material's tone as far as its alpha says; at 0 it stands for itself (lashes, teeth, hair
// ties). Texture channel 1 is the place on the standing body, in metres.

// 0 skin, 1 hair, 2 eye, 3 the volleyball uniform, 4 the rest of the kit.
//@ float _Stuff 0
//@ color _Color 1 1 1 1
//@ float _Smoothness 0.3

// The body, and the lines by which clothes are cut for it.
//@ color _Skin 0.79 0.54 0.36 1
//@ color _PadColor 0 0 0 0
//@ float _Hip 0
//@ float _Neck 0
//@ float _Knee 0
//@ float _Shoulder 0
//@ float _ShortsLength 0.25

//@ texture _HairDetail gray
//@ color _Iris 0.25 0.16 0.1 1

// A garment's mask, "_Mask" on the uniform and "_BaseMap" on the rest: piping, panels, light left in folds.
//@ texture _Mask black
//@ texture _BaseMap black
//@ texture _BumpMap flat
//@ color _Trim 0.06 0.07 0.09 1
//@ color _Accent 1 1 1 1

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

float Below(float value, float edge) { return clamp((edge - value) / max(fwidth(value), 1e-6) + 0.5, 0.0, 1.0); }

vec3 Skin() {
    float pad = Below(abs(vUv1.y - _Knee), 0.075) * _PadColor.a * float(_Knee > 0.0);  // a head has no knee
    return mix(vColor.rgb * mix(vec3(1.0), _Skin.rgb * vec3(1.0, 0.98, 1.12) + 0.012, vColor.a), _PadColor.rgb, pad);
}

// Even the blackest hair gives back a little light, or its locks could not be told apart.
vec3 Hair() {
    vec3 tone = (_Color.rgb * 1.5 + 0.012) * texture(_HairDetail, vUv.xy).rgb * 2.0;
    return vColor.rgb * mix(vec3(1.0), tone, vColor.a);
}

vec3 Eye() {
    vec2 away = (vUv.xy - 0.5) / 0.188;  // in radii of the iris
    float r = length(away);
    vec3 iris = _Iris.rgb * mix(0.7, 3.4, smoothstep(0.4, -0.8, away.y)) * smoothstep(1.08, 0.76, r);
    vec3 c = mix(mix(vec3(0.82, 0.8, 0.78), iris, Below(r, 1.0)), vec3(0.004), Below(r, 0.46)) * vColor.rgb;
    return mix(c, vec3(1.6), Below(length(away - vec2(-0.3, 0.3)), 0.17));
}

// A garment's shade is the red of its vertex colour; the blue is free to mark a shoe's laces.
vec3 Cloth(vec3 mask, vec3 panels, vec3 piping) {
    return mix(mix(_Color.rgb, panels, mask.g), piping, mask.r) * max(mask.b, 0.4) * vColor.r;
}

vec3 Surface() {
    if (_Stuff < 0.5) return Skin();
    if (_Stuff < 1.5) return Hair();
    if (_Stuff < 2.5) return Eye();
    if (_Stuff < 3.5) return Cloth(texture(_Mask, vUv.xy).rgb, _Color.rgb * 0.4, _Trim.rgb);
    return Cloth(texture(_BaseMap, vUv.xy).rgb, _Trim.rgb, _Accent.rgb);
}

vec3 Folded(vec3 n) {
    vec3 along = vTangent.xyz - n * dot(n, vTangent.xyz);
    if (dot(along, along) < 1e-8) return n;
    along = normalize(along);
    return normalize(mat3(along, cross(n, along) * sign(vTangent.w), n) * (texture(_BumpMap, vUv.xy).xyz * 2.0 - 1.0));
}

float Wrapped(float towards, float wrap) { return max(towards + wrap, 0.0) / (1.0 + wrap); }

void main() {
    vec3 n = Folded(normalize(vNormal));
    vec3 toEye = normalize(-vAt);
    vec3 surface = Surface();

    // Light reaches a little round a body, and in skin it turns red on the way. A shadow map is too coarse for a face:
    // the shadow is looked up a hand's breadth away.
    float towards = dot(n, _ToKey.xyz);
    vec3 wrap = _Stuff < 0.5 ? vec3(0.5, 0.34, 0.28) : vec3(0.25);
    vec3 key = _Key.rgb * KeyShadow(n + _ToKey.xyz * 3.0);
    vec3 light = AmbientLight(n) + OtherLight(n) + key * max(towards + wrap, 0.0) / (1.0 + wrap);
    light += _BrimvaleAthleteLight.rgb * Wrapped(-dot(n, _BrimvaleAthleteDir.xyz), _BrimvaleAthleteDir.w);
    // What the bright floor gives back keeps faces readable from every side.
    float facing = max(dot(n, toEye), 0.0);
    light += (_Key.rgb * 0.08 + _Equator.rgb * 0.3) * facing;
    // Pale things keep their shading under a strong light, and dark ones do not drown.
    light *= mix(1.2, 0.6, sqrt(min(Luma(surface) * 1.6, 1.0)));

    float power = exp2(1.0 + 9.0 * _Smoothness);
    float gloss = pow(max(dot(n, normalize(toEye + _ToKey.xyz)), 0.0), power) * (power + 8.0) * 0.0012;
    vec3 sheen = AmbientLight(reflect(-toEye, n)) * pow(1.0 - facing, 3.0) * 0.12;
    vec3 c = surface * light + (key * gloss + sheen) * Luma(vColor.rgb);
    oColor = vec4(Shown(Hazed(c)), 1.0);
}

#endif
#endif
