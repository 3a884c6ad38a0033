// Smooths the edges of a finished picture by their shapes. First it finds the lines between pixels that differ. Then it
// follows each line to its ends: how it turns there tells how a slanted edge would cut the pixels beside it. At last
// each pixel takes from its neighbours what is cut off.
//@ texture _MainTex black
//@ texture _Shares black
//@ variant FIND
//@ variant WEIGH

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

const ivec2 Aside = ivec2(1, 0), Up = ivec2(0, 1);

vec4 Pixel(sampler2D picture, ivec2 at) {
    return texelFetch(picture, clamp(at, ivec2(0), textureSize(picture, 0) - 1), 0);
}
vec4 Seen(ivec2 at) { return Pixel(_MainTex, at); }

/// How much a pixel differs from those to its left and below.
vec2 Steps(ivec2 at) {
    float here = Luma(Seen(at).rgb);
    return abs(vec2(Luma(Seen(at - Aside).rgb), Luma(Seen(at - Up).rgb)) - here);
}

/// The lines at the left of a pixel and below it. One beside a much stronger one is only its shade.
vec2 Lines(ivec2 at) {
    vec2 here = Steps(at), before = max(Steps(at - Aside), Steps(at - Up));
    float strongest = max(max(max(here.x, here.y), max(before.x, before.y)), max(Steps(at + Aside).x, Steps(at + Up).y));
    return step(max(0.1, 0.5 * strongest), here);
}

/// Pixels from `at` to the end of its line, and which way it turns there: 1 to the pixel's own side, -1 to the other.
vec2 End(ivec2 at, ivec2 way, ivec2 across, int line) {
    const int Longest = 32;
    // Lines that cross this one lie at the left of a pixel and below it, so at the far end of a step back.
    ivec2 crossing = max(way, ivec2(0));
    for (int i = 0; i < Longest; ++i) {
        float own = Seen(at + crossing)[1 - line], other = Seen(at + crossing - across)[1 - line];
        if (own + other > 0.5 || Seen(at + way)[line] < 0.5) return vec2(i, own - other);
        at += way;
    }
    return vec2(Longest, 0.0);
}

/// What a wedge cuts off the pixel that begins so far from its thick end. It is half a pixel thick there, and nothing
/// in the middle of the line.
float Cut(float from, float whole) {
    vec2 x = min(vec2(from, from + 1.0), 0.5 * whole);
    x -= x * x / whole;
    return 0.5 * (x.y - x.x);
}

/// The shares that the pixel takes across its line, and that the other one takes from it.
vec2 Shares(ivec2 at, ivec2 along, ivec2 across, int line) {
    if (Seen(at)[line] < 0.5) return vec2(0.0);
    vec2 back = End(at, -along, across, line), forth = End(at, along, across, line);
    float whole = back.x + forth.x + 1.0;
    vec2 cut = vec2(back.y * Cut(back.x, whole), forth.y * Cut(forth.x, whole));
    return vec2(dot(max(cut, 0.0), vec2(1.0)), dot(max(-cut, 0.0), vec2(1.0)));
}

vec4 Mixed(ivec2 at) {
    vec4 own = Pixel(_Shares, at);
    vec2 aside = vec2(own.x, Pixel(_Shares, at + Aside).y), up = vec2(own.z, Pixel(_Shares, at + Up).w);
    bool isAside = max(aside.x, aside.y) > max(up.x, up.y);
    ivec2 way = isAside ? Aside : Up;
    vec2 share = isAside ? aside : up;
    return Seen(at) * (1.0 - share.x - share.y) + Seen(at - way) * share.x + Seen(at + way) * share.y;
}

void main() {
    ivec2 at = ivec2(gl_FragCoord.xy);
    if (FIND)
        oColor = vec4(Lines(at), 0.0, 0.0);
    else if (WEIGH)
        oColor = vec4(Shares(at, Up, Aside, 0), Shares(at, Aside, Up, 1));
    else
        oColor = Mixed(at);
}
#endif
#endif
