// Halls, props, floors and cloth.
//
// Vertex colour is light: rgb that of fixed lamps, alpha the openness to light from everywhere. Pictures are detail
// around a mean of one half, so that every colour works on them.

//@ uncoloured 0 0 0 1
//@ color _Color 1 1 1 1
//@ texture _MainTex white
//@ variant PICTURED _MainTex
//@ float _Smoothness 0.3
//@ float _Metallic 0
//@ variant METAL _Metallic
//@ float _Gloss 1
//@ float _Glow 0
// A factor of the fixed lamps' light.
//@ vector _Lamps 1 1 1 0

// A tiling picture with its relief. One repeat is `_Metres` wide, by texture coordinates in metres or by the place in
// the world.
//@ texture _BaseMap gray
//@ texture _NormalMap flat
//@ texture _MaskMap gray
//@ texture _AOMap white
//@ float _Metres 1
//@ float _MapStrength 0
//@ float _NormalStrength 0
//@ float _ByWorld 0
//@ variant MAPPED _MapStrength _NormalStrength

// Four patterns in one picture, one in each channel, always by the place in the world.
//@ texture _Detail gray
//@ vector _DetailMask 0 0 0 0
//@ float _DetailScale 1
//@ float _DetailStrength 0
//@ variant PATTERNED _DetailStrength
//@ variant BRIMVALE_NO_DETAIL
//@ variant BRIMVALE_PLAIN_SURFACE

// Planks.
//@ texture _WoodTex gray
//@ float _WoodGrain 0
//@ float _WoodMetres 2.4
//@ variant WOOD_TEX

// How much darker things stand just above the ground.
//@ float _GroundShade 0

// What a floor has of the fixed lamps, by its place: x, z, width and length of the picture.
//@ texture _FloorLight black
//@ vector _FloorLightArea 0 0 0 0
// The oval that they aim at: its middle and half its size.
//@ vector _FloorSpot 0 0 1 1
//@ variant FLOOR_LIGHT _FloorLightArea

// Away from the court (x, z, half a width and half a length) the floor falls into another colour: how far, from how
// many metres on and within how many. Axes are the x and z of the court's right, then of its forward.
//@ vector _Pool 0 0 0 0
//@ vector _PoolCourt 0 0 0 0
//@ vector _PoolAxes 1 0 0 1
//@ color _PoolColor 0 0 0 1

// Two prints on a floor, each a rectangle (middle, half size) of the floor and one (corner, size) of the picture, and an
// emblem within the first.
//@ variant BRIMVALE_FLOOR_PRINT
//@ texture _PrintTex white
//@ texture _PrintTex2 white
//@ vector _PrintAxes 1 0 0 1
//@ vector _PrintA 0 0 1 1
//@ vector _PrintB 0 0 1 1
//@ vector _PrintUvA 0 0 1 1
//@ vector _PrintUvB 0 0 1 1
//@ color _PrintInkA 0 0 0 0
//@ color _PrintInkB 0 0 0 0
//@ color _PrintInk2 0 0 0 0

// A picture of the hall, seen from one point and corrected for the hall's box.
//@ cube _Reflection
//@ float _Reflect 0
//@ variant POLISHED _Reflect
//@ float _ReflectOn 0
//@ vector _ReflectProbe 0 0 0 0
//@ vector _ReflectBoxMin 0 0 0 0
//@ vector _ReflectBoxMax 0 0 0 0

// A thin flat face is as solid as the share of the pixel that it covers.
//@ mixed BRIMVALE_EDGE_COVERAGE

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

/// The two coordinates, in metres, of a place on a surface that faces along `n`.
vec2 ByWorld(vec3 at, vec3 n) {
    vec3 a = abs(n);
    return a.y >= max(a.x, a.z) ? at.xz : a.x > a.z ? at.zy : at.xy;
}

vec2 Along(vec4 axes, vec2 way) { return vec2(dot(way, axes.xy), dot(way, axes.zw)); }

vec3 Printed(vec3 paint, vec2 at, sampler2D picture, vec4 place, vec4 cell, vec4 ink) {
    if (ink.a <= 0.0) return paint;
    vec2 within = (at - place.xy) / place.zw;
    vec4 print = texture(picture, cell.xy + cell.zw * (within * 0.5 + 0.5)) * ink;
    vec2 inside = 1.0 - smoothstep(0.96, 1.0, abs(within));
    // White paint is as bright as light wood, and covers as the eye judges it.
    vec3 mixed = mix(sqrt(paint), sqrt(print.rgb * 0.62), print.a * inside.x * inside.y);
    return mixed * mixed;
}

vec3 WithPrints(vec3 paint, vec2 at) {
    paint = Printed(paint, at, _PrintTex, _PrintA, _PrintUvA, _PrintInkA);
    paint = Printed(paint, at, _PrintTex, _PrintB, _PrintUvB, _PrintInkB);
    return Printed(paint, at, _PrintTex2, vec4(_PrintA.xy, _PrintA.zw * 0.58), vec4(0, 0, 1, 1), _PrintInk2);
}

vec3 Relief(vec3 n, vec2 uv) {
    vec3 detail = texture(_NormalMap, uv).xyz * 2.0 - 1.0;
    detail.xy *= _NormalStrength;
    vec3 along = vTangent.xyz;
    if (_ByWorld > 0.5 || dot(along, along) < 1e-8) along = abs(n.x) < 0.9 ? vec3(1, 0, 0) : vec3(0, 0, 1);
    along = normalize(along - n * dot(n, along));
    vec3 across = cross(n, along) * (vTangent.w < 0.0 ? -1.0 : 1.0);
    return normalize(along * detail.x + across * detail.y + n * max(detail.z, 0.2));
}

/// The hall as a polished surface shows it: blurred by its roughness and drawn out towards the eye.
vec3 HallIn(vec3 at, vec3 away, float rough) {
    vec3 r = vec3(away.x, abs(away.y) + 1e-4, away.z);
    vec3 walls = max((_ReflectBoxMin.xyz - at) / r, (_ReflectBoxMax.xyz - at) / r);
    vec3 seen = at + r * min(min(walls.x, walls.y), walls.z) - _ReflectProbe.xyz;
#ifdef HARD_SHADOWS
    vec3 look = textureLod(_Reflection, seen, rough * 4.6 + 0.7).rgb;
    return look * look * 4.0;
#else
    vec3 up = normalize(cross(cross(r, vec3(0, 1, 0)), r)) * length(seen) * rough * 0.075;
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 4; ++i) {
        vec3 look = textureLod(_Reflection, seen + up * (float(i) - 1.5), rough * 4.6).rgb;
        sum += look * look;
    }
    return sum;
#endif
}

void main() {
    vec3 at = vAt + _Eye.xyz;
    vec3 n = normalize(vNormal);
    vec3 toEye = normalize(-vAt);
    vec3 surface = _Color.rgb;
    if (PICTURED) surface *= texture(_MainTex, vUv.xy).rgb;
    if (BRIMVALE_FLOOR_PRINT) surface = WithPrints(surface, Along(_PrintAxes, at.xz));
    float smoothness = _Smoothness * (1.0 - _BrimvaleMatte.x);
    float open = vColor.a;

    vec2 place = _ByWorld > 0.5 ? ByWorld(at, n) : vUv.xy;
    float wear = 1.0;
    if (MAPPED && !BRIMVALE_PLAIN_SURFACE) {
        vec2 uv = place / _Metres;
        vec3 picture = texture(_BaseMap, uv).rgb * 2.0;
        surface *= mix(vec3(1.0), picture, _MapStrength);
        wear = mix(1.0, Luma(picture), 0.5 * _MapStrength);
        smoothness *= clamp(1.5 - texture(_MaskMap, uv).g, 0.0, 1.5);
        open *= texture(_AOMap, uv).r;
        if (_NormalStrength > 0.0) n = Relief(n, uv);
    }
    if (PATTERNED && !BRIMVALE_NO_DETAIL) {
        float pattern = dot(texture(_Detail, ByWorld(at, vNormal) / _DetailScale), _DetailMask);
        surface *= mix(1.0, pattern * 2.0, _DetailStrength);
    }
    if (WOOD_TEX) {
        vec3 wood = texture(_WoodTex, at.zx / _WoodMetres, -0.7).rgb * 2.0;
        surface *= mix(vec3(1.0), wood, _WoodGrain);
        wear *= mix(1.0, pow(Luma(wood), 2.0), _WoodGrain);
    }
    surface *= 1.0 - _GroundShade * clamp(1.0 - at.y, 0.0, 1.0);

    float shadow = KeyShadow(normalize(vNormal));
    vec4 fixedLight = vec4(vColor.rgb, open);
    if (FLOOR_LIGHT) {
        vec4 floorLight = texture(_FloorLight, (at.xz - _FloorLightArea.xy) / _FloorLightArea.zw);
        fixedLight = vec4(floorLight.rgb * 0.1, mix(1.0, floorLight.a, 0.7));
        // What hides the key light from the floor hides some of all other light.
        float away = length((at.xz - _FloorSpot.xy) / _FloorSpot.zw);
        surface *= mix(1.08, 0.6, smoothstep(0.15, 1.15, away)) * mix(0.55, 1.0, shadow);
    }

    // Light from everywhere, from the lamp and from the others.
    float towards = max(dot(n, _ToKey.xyz), 0.0);
    vec3 key = _Key.rgb * towards * shadow;
    vec3 light = AmbientLight(n) * fixedLight.a + (key + OtherLight(n)) * mix(1.0, fixedLight.a, 0.7);
    vec3 c = surface * (1.0 - _Metallic) * light;

    // Gloss.
    vec3 mirror = mix(vec3(0.04), surface, _Metallic);
    float flatness = pow(1.0 - max(dot(n, toEye), 0.0), 5.0);
    if (smoothness > 0.0) {
        vec3 between = normalize(toEye + _ToKey.xyz);
        float power = exp2(1.0 + 9.0 * smoothness);
        c += mirror * key * (pow(max(dot(n, between), 0.0), power) * (power + 8.0) * 0.04 * _Gloss);
    }
    if (POLISHED && _ReflectOn > 0.5 && _Eye.w < 0.5) {
        vec3 hall = HallIn(at, reflect(-toEye, n), 1.0 - smoothness);
        // Varnish takes on some of the colour below it.
        hall *= mix(vec3(1.0), surface / max(max(surface.r, surface.g), max(surface.b, 1e-3)), 0.6);
        c += hall * (_Reflect * wear * (1.0 - _BrimvaleMatte.x) * mix(0.42, 2.2, flatness));
    } else if (METAL) {
        c += mirror * AmbientLight(reflect(-toEye, n)) * smoothness;
    }

    c *= HallShade(at);
    if (_Pool.x > 0.0) {
        vec2 beyond = max(abs(Along(_PoolAxes, at.xz - _PoolCourt.xy)) - _PoolCourt.zw, 0.0);
        float far = smoothstep(_Pool.y, _Pool.y + _Pool.z, length(beyond));
        c = mix(c, _PoolColor.rgb * (Luma(c) + 0.05) * 6.0, far * _Pool.x);
    }
    c += surface * LampLight(fixedLight.rgb * _Lamps.rgb);
    c = max(c, surface * _Glow * 1.6);
    oColor = vec4(Shown(Hazed(c)), _Color.a);
    if (BRIMVALE_EDGE_COVERAGE) oColor.a *= Covered();
}

#endif
#endif
