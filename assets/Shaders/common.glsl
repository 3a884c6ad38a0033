// What all programs share. The engine puts in front of it the version, the names of values and, for each stage, VERTEX
// or FRAGMENT. Places (`vAt` and everything in `View`) count from the eye; add `_Eye.xyz` for the world.

//@ global _BrimvaleFill
//@ global _BrimvaleFillDir
//@ global _BrimvaleMatte
//@ global _BrimvalePlainLight
//@ global _BrimvalePlainSheen
//@ global _BrimvaleRimDisabled
//@ global _BrimvaleHallShade
//@ global _BrimvaleHallDim
//@ global _BrimvaleHallHaze
//@ global _BrimvaleHallHazeRange
//@ global _BrimvaleAthleteLight
//@ global _BrimvaleAthleteDir
//@ global _BrimvaleBallRim
//@ global _BrimvaleAthleteRim
//@ global _BrimvaleAthleteRimStrength

layout(std140) uniform View {
    mat4 _ClipFromEye;
    mat4 _ShadowFromEye[4];
    vec4 _Eye;            // w: 1 while a reflection is captured
    vec4 _ViewForward;
    vec4 _Sky, _Equator, _Ground;
    vec4 _ToKey;          // w: how dark its shadow is
    vec4 _Key;
    vec4 _ToFill;
    vec4 _Fill;
    vec4 _Lamp;           // w: one over the squared range
    vec4 _LampLight;
    vec4 _Shadow;         // number of cascades, one texel
    vec4 _ShadowOffsets;  // metres along the normal, for each cascade
    vec4 _Grade;          // exposure, contrast, saturation, shoulder
    vec4 _Picture;        // width, height, seconds
};

#ifdef VERTEX

layout(location = 0) in vec3 aAt;
layout(location = 1) in vec4 aNormal;
layout(location = 2) in vec4 aTangent;
layout(location = 3) in vec4 aColor;
layout(location = 4) in vec4 aUv0;
layout(location = 5) in vec4 aUv1;
layout(location = 6) in vec4 aUv2;
layout(location = 7) in vec4 aUv3;

layout(std140) uniform Instances { vec4 _instances[4 * 128]; };

#ifdef SKINNED
layout(location = 8) in uvec4 aBones;
layout(location = 9) in vec4 aWeights;
layout(std140) uniform Bones { vec4 _bones[3 * 256]; };
#endif

/// The rows of the map from the mesh to the world, for this vertex.
mat3x4 Place() {
#ifdef SKINNED
    vec4 weights = aWeights * step(vec4(0.5, 1.5, 2.5, 3.5), vec4(_instances[3].z));
    weights /= max(weights.x + weights.y + weights.z + weights.w, 1e-4);
    mat3x4 rows = mat3x4(0.0);
    for (int i = 0; i < 4; ++i) {
        int bone = int(aBones[i]) * 3;
        rows += mat3x4(_bones[bone], _bones[bone + 1], _bones[bone + 2]) * weights[i];
    }
    return rows;
#else
    int first = gl_InstanceID * 4;
    return mat3x4(_instances[first], _instances[first + 1], _instances[first + 2]);
#endif
}

/// Receives shadows, is lit by the lamp.
vec2 Flags() {
#ifdef SKINNED
    return _instances[3].xy;
#else
    return _instances[gl_InstanceID * 4 + 3].xy;
#endif
}

#endif

#ifdef DEPTH_ONLY

#ifdef VERTEX
void main() { gl_Position = _ClipFromEye * vec4(vec4(aAt, 1.0) * Place(), 1.0); }
#else
void main() {}
#endif

#else

#ifdef VERTEX

out vec3 vAt;
out vec3 vNormal;
out vec4 vTangent;
out vec4 vColor;
out vec4 vUv;
out vec4 vUv1;
out vec4 vUv2;
out vec4 vUv3;
out vec3 vMesh;
flat out vec2 vFlags;

#ifdef BRIMVALE_EDGE_COVERAGE
out vec2 vFace;
flat out vec2 vFaceHalf;
flat out vec4 vFaceOpen;

/// Moves the corners of a flat face a pixel outwards, so that pixels that it covers in part are drawn too; but not at
/// an edge where a face goes on that is seen as well. Texture channel 1 has the face's middle and its first axis, 2 half
/// its size and its second axis, 3 the axes along which its neighbours face, counted from 1 and signed.
void Widen(inout vec4 at, mat3x4 place, mat3 axes, mat3 facing) {
    ivec2 along = ivec2(aUv1.w, aUv2.z);
    vFaceHalf = aUv2.xy;
    vec4 open = vec4(1.0);
    for (int i = 0; i < 4; ++i) {
        int beyond = int(aUv3[i]);
        if (beyond == 0) continue;
        vec4 edge = vec4(aUv1.xyz, 1.0);
        edge[along[i / 2]] += vFaceHalf[i / 2] * (i % 2 == 0 ? -1.0 : 1.0);
        if (dot(facing[abs(beyond) - 1] * float(beyond), edge * place) < 0.0) open[i] = 0.0;
    }
    vFaceOpen = open;
    vec4 clip = _ClipFromEye * vec4(at * place, 1.0);
    for (int i = 0; i < 2; ++i) {
        float from = at[along[i]] - aUv1[along[i]];
        vec3 axis = axes[along[i]];
        vec4 way = _ClipFromEye * vec4(axis, 0.0);
        vec2 pixels = (way.xy * clip.w - clip.xy * way.w) * _Picture.xy * 0.5;
        float pixel = clip.w * abs(clip.w) / max(length(pixels), 1e-6);
        float most = 0.4 / max(length(axis), 1e-6);
        at[along[i]] += sign(from) * clamp(pixel, -most, most) * open[i * 2 + (from < 0.0 ? 0 : 1)];
        vFace[i] = at[along[i]] - aUv1[along[i]];
    }
}
#endif

#ifdef MOVES
/// Where a vertex of the mesh is just now, and how it faces. A program that declares `MOVES` says it.
void Move(inout vec3 at, inout vec3 normal);
#endif

void main() {
    mat3x4 place = Place();
    vec4 at = vec4(aAt, 1.0);
    vec3 normal = aNormal.xyz;
#ifdef MOVES
    Move(at.xyz, normal);
#endif
    // Normals follow the faces, however the mesh is stretched or mirrored.
    vec3 x = vec3(place[0].x, place[1].x, place[2].x);
    vec3 y = vec3(place[0].y, place[1].y, place[2].y);
    vec3 z = vec3(place[0].z, place[1].z, place[2].z);
    vec3 yz = cross(y, z);
    float side = dot(x, yz) < 0.0 ? -1.0 : 1.0;
    mat3 facing = mat3(yz, cross(z, x), cross(x, y)) * side;
    vNormal = facing * normal;
#ifdef BRIMVALE_EDGE_COVERAGE
    if (BRIMVALE_EDGE_COVERAGE) Widen(at, place, mat3(x, y, z), facing);
#endif
    vAt = at * place;
    vTangent = vec4(x * aTangent.x + y * aTangent.y + z * aTangent.z, aTangent.w * side);
    vColor = aColor;
    vUv = aUv0;
    vUv1 = aUv1;
    vUv2 = aUv2;
    vUv3 = aUv3;
    vMesh = aAt;
    vFlags = Flags();
    gl_Position = _ClipFromEye * vec4(vAt, 1.0);
}

#else

in vec3 vAt;
in vec3 vNormal;
in vec4 vTangent;
in vec4 vColor;
in vec4 vUv;
in vec4 vUv1;
in vec4 vUv2;
in vec4 vUv3;
in vec3 vMesh;
flat in vec2 vFlags;

out vec4 oColor;

#ifdef BRIMVALE_EDGE_COVERAGE
in vec2 vFace;
flat in vec2 vFaceHalf;
flat in vec4 vFaceOpen;

/// The share of the pixel that the face covers.
float Covered() {
    vec2 pixel = max(vec2(length(vec2(dFdx(vFace.x), dFdy(vFace.x))), length(vec2(dFdx(vFace.y), dFdy(vFace.y)))), 1e-7);
    vec2 after = clamp((vFace + vFaceHalf) / pixel + 0.5, 0.0, 1.0);
    vec2 beyond = clamp((vFace - vFaceHalf) / pixel + 0.5, 0.0, 1.0);
    vec2 share = max(max(after, 1.0 - vFaceOpen.xz) - min(beyond, vFaceOpen.yw), 0.0);
    return share.x * share.y;
}
#endif

uniform sampler2DArrayShadow _ShadowMap;
uniform sampler2D _OpaqueTexture;

float Luma(vec3 c) { return dot(c, vec3(0.2126, 0.7152, 0.0722)); }

/// An amount of light as the colour that the screen shows. Every program ends with it.
vec3 Shown(vec3 light) {
    if (_Eye.w > 0.5) return sqrt(clamp(light * 0.25, 0.0, 1.0));  // a reflection keeps the range of bright lamps
    vec3 c = light * _Grade.x;
    c = c * (1.0 + c * _Grade.w * 0.25) / (1.0 + c * _Grade.w);
    c = pow(clamp(c, 0.0, 1.0), vec3(1.0 / 2.2));
    c = mix(c, c * c * (3.0 - 2.0 * c), _Grade.y);
    return clamp(mix(vec3(Luma(c)), c, _Grade.z), 0.0, 1.0);
}

/// The light that comes from everywhere to a surface that faces along `n`.
vec3 AmbientLight(vec3 n) { return mix(_Equator.rgb, n.y > 0.0 ? _Sky.rgb : _Ground.rgb, abs(n.y)); }

/// 1 in full light, 0 in full shadow, of a surface that faces along `n`.
float KeyShadow(vec3 n) {
    if (_ToKey.w <= 0.0 || vFlags.x < 0.5) return 1.0;
    int cascades = int(_Shadow.x);
    for (int i = 0; i < cascades; ++i) {
        vec3 s = (_ShadowFromEye[i] * vec4(vAt + n * _ShadowOffsets[i], 1.0)).xyz;
        float edge = _Shadow.y * 3.0;
        if (any(lessThan(s, vec3(edge, edge, 0.0))) || any(greaterThan(s, vec3(1.0 - edge, 1.0 - edge, 1.0)))) continue;
#ifdef HARD_SHADOWS
        float lit = texture(_ShadowMap, vec4(s.xy, float(i), s.z));
#else
        // The mean of an area three texels wide, from four looks that each mix four texels.
        vec2 uv = s.xy / _Shadow.y - 1.5;
        vec2 base = floor(uv);
        vec2 f = uv - base;
        vec2 w0 = 2.0 - f, w1 = 1.0 + f;
        vec2 p0 = (base + 0.5 + 1.0 / w0) * _Shadow.y, p1 = (base + 2.5 + f / w1) * _Shadow.y;
        float lit = w0.x * w0.y * texture(_ShadowMap, vec4(p0, float(i), s.z));
        lit += w1.x * w0.y * texture(_ShadowMap, vec4(p1.x, p0.y, float(i), s.z));
        lit += w0.x * w1.y * texture(_ShadowMap, vec4(p0.x, p1.y, float(i), s.z));
        lit += w1.x * w1.y * texture(_ShadowMap, vec4(p1, float(i), s.z));
        lit /= 9.0;
#endif
        return mix(1.0, lit, _ToKey.w);
    }
    return 1.0;
}

/// The fill light and the lamp, without shadows.
vec3 OtherLight(vec3 n) {
    vec3 light = _Fill.rgb * max(dot(n, _ToFill.xyz), 0.0);
    light += _BrimvaleFill.rgb * max(dot(n, _BrimvaleFillDir.xyz), 0.0);
    if (vFlags.y > 0.5) {
        vec3 way = _Lamp.xyz - vAt;
        float far = dot(way, way) * _Lamp.w;
        float fade = clamp(1.0 - far * far, 0.0, 1.0);
        light += _LampLight.rgb * max(dot(n, normalize(way)), 0.0) * fade * fade / (1.0 + 25.0 * far) * 2.0;
    }
    return light;
}

/// What is left of the light at a place in the hall: its upper part is dark, and all of it dims for a match point.
float HallShade(vec3 at) {
    float high = clamp((at.y - _BrimvaleHallShade.y) * _BrimvaleHallShade.z, 0.0, 1.0);
    return (1.0 - _BrimvaleHallShade.x * high) * (1.0 - _BrimvaleHallDim.x);
}

/// The light of fixed lamps, as meshes and pictures store it. No shade of the hall dims it.
vec3 LampLight(vec3 stored) { return stored * 3.6 * (1.0 - _BrimvaleHallDim.x); }

/// Air between the eye and far things.
vec3 Hazed(vec3 light) {
    float share = clamp((dot(vAt, vAt) - _BrimvaleHallHazeRange.x) * _BrimvaleHallHazeRange.y, 0.0, 1.0);
    return mix(light, _BrimvaleHallHaze.rgb * _BrimvaleHallHaze.rgb * 0.25, _BrimvaleHallHaze.a * share);
}

#endif
#endif
