// A ring on the floor, on a square. Lengths are shares of half the square's side.
//@ color _Color 1 1 1 1
//@ color _BandColor 0 0 0 0
//@ vector _Ring 0.7 0.05 0 -1
//@ vector _Band 0 0 0 0

#ifdef FRAGMENT
#ifndef DEPTH_ONLY
vec4 Over(vec3 color, float alpha, vec4 below) { return vec4(color * alpha, alpha) + below * (1.0 - alpha); }

void main() {
    float radius = _Ring.x, width = _Ring.y, fill = _Ring.z, sweep = _Ring.w;
    vec2 at = vUv.xy * 2.0 - 1.0;
    float r = length(at), pixel = max(length(vec2(dFdx(r), dFdy(r))), 1e-4);
    // Far rings are seen very flat: a stroke stays wider than a pixel.
    float off = abs(r - radius) - max(width, pixel) * 0.75;
    float arc = sweep < 0.0 ? 1.0 : step(fract(atan(at.x, at.y) / 6.2831853), sweep);
    float band = clamp(min(r - _Band.x, _Band.y - r) / pixel + 0.5, 0.0, 1.0) * step(_Band.x + 1e-4, _Band.y);

    vec3 ink = Shown(_Color.rgb);
    vec4 c = Over(ink, fill * _Color.a * clamp((radius - r) / pixel + 0.5, 0.0, 1.0), vec4(0.0));
    c = Over(Shown(_BandColor.rgb), _BandColor.a * band, c);
    // A dark edge sets the stroke off from floors of its own colour.
    c = Over(vec3(0.0, 0.04, 0.12), 0.4 * _Color.a * arc * (1.0 - smoothstep(0.0, 1.5 * width, off)), c);
    c = Over(ink, _Color.a * arc * clamp(0.5 - off / pixel, 0.0, 1.0), c);
    oColor = vec4(c.rgb / max(c.a, 1e-4), c.a);
}
#endif
#endif
