// A cloud of dust on a square: soft all round, and uneven. What is thick and what is thin belongs to the place in the
// hall, so that clouds beside each other look like one.
//@ color _Color 1 1 1 1

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

/// 0 to 1.
float Thickness(vec3 at) {
    vec3 bent = at + 0.35 * sin(at.zxy * 3.1 + vec3(0.0, 1.7, 4.1));
    vec3 wave = sin(bent * 5.3), grain = sin(bent.yzx * 12.7 + wave);
    return clamp(0.5 + 0.3 * (wave.x * wave.z + wave.y) + 0.16 * (grain.x + grain.y * grain.z), 0.0, 1.0);
}

void main() {
    vec3 at = vAt + _Eye.xyz;
    float middle = max(1.0 - length(vUv.xy * 2.0 - 1.0), 0.0);
    float soft = middle * middle * (3.0 - 2.0 * middle);
    // No edge shows where the square cuts through the floor.
    soft *= smoothstep(0.0, 0.3, at.y);
    vec4 c = vColor * _Color;
    float thick = mix(0.25, 1.0, Thickness(at));
    oColor = vec4(Shown(c.rgb * mix(0.8, 1.0, thick) * (1.0 - _BrimvaleHallDim.x)), c.a * soft * thick);
}
#endif
#endif
