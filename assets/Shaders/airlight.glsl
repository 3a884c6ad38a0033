// Light that is added to the picture. A side of a shaft of sun has u along the light and v across it; a PATCH on the
// floor shows a whole window, with the shadows of its bars; a HALO lies around a lamp.
//@ color _Color 1 0.9 0.7 1
//@ float _Strength 0.025
//@ switch PATCH
//@ switch HALO
// How much of a shaft has faded at its end.
//@ float _Fade 0

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

float Patch(vec2 at) {
    vec2 panes = smoothstep(0.02, 0.09, 0.5 - abs(fract(at * 3.0) - 0.5));
    return panes.x * panes.y;
}

float Shaft(vec2 at) {
    float across = sin(3.1416 * at.y);
    float rays = 0.75 + 0.25 * sin(at.y * 19.0 + 2.0 * sin(at.y * 7.0));
    float facing = abs(dot(normalize(vNormal), normalize(vAt)));
    float ends = smoothstep(0.0, 0.06, at.x) * (1.0 - _Fade * smoothstep(0.1, 1.0, at.x));
    return 2.6 * across * rays * facing * ends * smoothstep(1.0, 5.0, length(vAt));
}

float Halo(vec2 at) { return smoothstep(0.0, 1.0, 1.0 - length(at * 2.0 - 1.0)); }

void main() {
    float shape = PATCH ? Patch(vUv.xy) : HALO ? Halo(vUv.xy) : Shaft(vUv.xy);
    oColor = vec4(Shown(_Color.rgb), _Strength * shape);
}

#endif
#endif
