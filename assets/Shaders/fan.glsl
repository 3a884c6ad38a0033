// Supporters: thousands in few meshes. Texture channel 0 says who moves and how (phase, arm, held up), channel 1 where the
// shoulder is and how high a held thing goes. They look along the mesh's -Z.
//@ switch MOVES
//@ float _FanTime 0
//@ float _Cheer 0
//@ float _Slump 0
//@ float _Flash 0
// 1 in a small hall.
//@ float _ByTheCourt 0

#ifdef VERTEX
#ifndef DEPTH_ONLY

/// A number from 0 to 1 that tells supporters apart.
float Temper(float phase, float question) { return fract(phase * (17.0 + 29.0 * question) + question); }

void Move(inout vec3 at, inout vec3 normal) {
    float phase = aUv0.x;
    if (phase > 1.0) return;  // a seat
    float turn = 6.2832 * phase, eager = mix(0.35, 1.0, Temper(phase, 0.3));
    float leap = abs(sin(_FanTime * mix(4.6, 6.4, Temper(phase, 0.7)) + turn)) * _Cheer * eager;

    if (aUv0.y > 0.5) {
        float wave = sin(_FanTime * mix(1.1, 1.9, Temper(phase, 0.5)) + turn);
        float beat = sin(_FanTime * 9.0 + turn * 2.0);
        vec3 arm = at - aUv1.xyz;
        float angle;
        if (aUv0.z > 0.5) {
            angle = 0.08 * wave + 0.3 * beat * _Cheer;
        } else {
            // Hands lie in the lap, are thrown up, or sink.
            angle = mix(0.75 + 0.06 * wave, 2.5 + 0.35 * beat, _Cheer * eager) + 0.25 * _Slump;
        }
        float s = sin(angle), c = cos(angle);
        at = aUv1.xyz + vec3(arm.x, arm.y * c - arm.z * s, arm.y * s + arm.z * c);
        normal = vec3(normal.x, normal.y * c - normal.z * s, normal.y * s + normal.z * c);
        at += vec3(0.0, 1.0, -0.4) * aUv1.w * _Cheer * eager;
    }
    at.x += 0.012 * sin(_FanTime * mix(0.7, 1.3, Temper(phase, 0.9)) + turn);
    at.y += 0.24 * leap - 0.05 * _Slump;
}

#endif
#endif

#ifdef FRAGMENT
#ifndef DEPTH_ONLY
void main() {
    vec3 at = vAt + _Eye.xyz, n = normalize(vNormal);
    vec3 light = AmbientLight(n) + _Key.rgb * max(dot(n, _ToKey.xyz), 0.0) * 0.5 + OtherLight(n);
    vec3 cloth = vColor.rgb;
    if (_ByTheCourt > 0.5) {
        // The lit court shines back into their faces, though less onto a gallery.
        vec3 back = vec3(1.1, 0.9, 0.66) * max(dot(n, normalize(vec3(0.0, 3.0, 0.0) - at)), 0.0);
        light = (light * 1.35 + back) * mix(1.0, 0.5, smoothstep(2.6, 3.6, at.y));
        cloth = max(mix(vec3(Luma(cloth)), cloth, 1.5), 0.0);
    }
    vec3 c = cloth * light * HallShade(at);
    // No face or white shirt may pass for the ball: colours stay, light spots are held down.
    if (_ByTheCourt > 0.5) c /= 1.0 + 2.6 * Luma(c) * smoothstep(8.0, 20.0, length(vAt));
    // Less bright than the court, until their team scores.
    c *= 0.8 + 0.5 * _Flash;
    oColor = vec4(Shown(Hazed(c)), 1.0);
}
#endif
#endif
