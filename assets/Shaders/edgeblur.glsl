// Smooths the edges of a finished picture with seven looks for each pixel, which a processor can afford: it is mixed
// with what lies before and behind it along its edge.
//@ texture _MainTex black

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

vec3 Seen(vec2 pixel) { return textureLod(_MainTex, pixel / vec2(textureSize(_MainTex, 0)), 0.0).rgb; }
/// The mean of four pixels that meet in a corner.
float Light(vec2 corner) { return Luma(Seen(corner)); }

void main() {
    vec2 at = gl_FragCoord.xy;
    float a = Light(at + vec2(-0.5, -0.5)), b = Light(at + vec2(0.5, -0.5));
    float c = Light(at + vec2(-0.5, 0.5)), d = Light(at + vec2(0.5, 0.5));
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    // Wood grain and the like are no edges: the weaker, the shorter the way.
    vec2 way = along * (1.25 / max(max(abs(along.x), abs(along.y)), 0.2));
    oColor = vec4(0.5 * Seen(at) + 0.25 * (Seen(at - way) + Seen(at + way)), 1.0);
}
#endif
#endif
