// A volleyball: a modelled panel of one colour with its print, or a plain sphere with six sides of three panels each.
//@ float _Modelled 0
//@ color _Color 1 1 1 1
//@ texture _PrintTex white
//@ color _First 0.98 0.8 0.16 1
//@ color _Second 0.1 0.32 0.78 1
//@ color _Third 0.97 0.97 0.94 1
//@ float _Smoothness 0.32
// The light it has at least: it is what everybody looks for.
//@ float _Glow 0.35

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

// The colour of the place `p` on the sphere; alpha is 0 in a seam.
vec4 Panel(vec3 p) {
    vec3 a = abs(p);
    // Each side's panels run across those of its neighbours.
    float axis = a.x >= max(a.y, a.z) ? 0.0 : a.y >= a.z ? 1.0 : 2.0;
    vec3 side = axis < 0.5 ? p : axis < 1.5 ? p.yzx : p.zxy;
    vec2 on = atan(side.yz / abs(side.x)) / 0.7854;
    float strip = (on.x + 1.0) * 1.5;
    // Mostly in the brightest colour, so that it is found before every background.
    vec3 color = abs(on.x) > 0.3333 ? _First.rgb : axis < 0.5 ? _Second.rgb : _Third.rgb;
    float seam = min(min(fract(strip), 1.0 - fract(strip)) / 1.5, 1.0 - abs(on.y));
    return vec4(color, smoothstep(0.0, 0.035 + fwidth(on.x), seam));
}

void main() {
    vec3 n = normalize(vNormal);
    vec4 panel = _Modelled > 0.5 ? vec4(_Color.rgb * texture(_PrintTex, vUv.xy).rgb, 1.0) : Panel(vMesh);
    vec3 surface = panel.rgb * mix(0.55, 1.0, panel.a);
    vec3 key = _Key.rgb * max(dot(n, _ToKey.xyz), 0.0) * KeyShadow(n);
    vec3 c = surface * (AmbientLight(n) + key + OtherLight(n));
    vec3 toEye = normalize(-vAt);
    float power = exp2(1.0 + 9.0 * _Smoothness);
    c += key * pow(max(dot(n, normalize(toEye + _ToKey.xyz)), 0.0), power) * (power + 8.0) * 0.0016;
    c = max(c, surface * _Glow * 1.6);
    // Where it is small in the picture, its panels, seams and lettering would dissolve into the crowd. There it
    // becomes one bright disc in lighter shades of its own colours.
    float zoom = length(vec3(_ClipFromEye[0].y, _ClipFromEye[1].y, _ClipFromEye[2].y));
    float small = smoothstep(2.5, 6.5, length(vAt) / zoom);
    vec3 plain = _Modelled > 0.5 ? _Color.rgb : panel.rgb;
    c = mix(c, pow(plain, vec3(0.7)) * (1.85 + 0.35 * n.y), small);
    c += _BrimvaleBallRim.rgb * pow(max(1.0 - dot(n, toEye), 1e-4), _BrimvaleBallRim.a);
    // Low down it passes white shirts and lines, and needs an outline.
    float low = 1.0 - smoothstep(2.6, 3.6, vAt.y + _Eye.y);
    c *= 1.0 - 0.93 * small * low * (1.0 - smoothstep(0.42, 0.58, dot(n, toEye)));
    oColor = vec4(Shown(Hazed(c)), 1.0);
}

#endif
#endif
