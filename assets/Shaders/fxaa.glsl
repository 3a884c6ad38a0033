// Smooths the edges of a finished picture by their contrast. A pixel at an edge is looked up a little across it: the
// nearer the end of the edge, the further.
//@ texture _MainTex black

#ifdef FRAGMENT
#ifndef DEPTH_ONLY

vec4 Seen(vec2 pixel) { return textureLod(_MainTex, pixel / vec2(textureSize(_MainTex, 0)), 0.0); }
float Light(vec2 pixel) { return Luma(Seen(pixel).rgb); }

void main() {
    vec2 at = gl_FragCoord.xy;
    // The pixel and all around it, by column and row.
    float l[9];
    for (int i = 0; i < 9; ++i) l[i] = Light(at + vec2(i % 3 - 1, i / 3 - 1));
    float darkest = min(l[4], min(min(l[1], l[7]), min(l[3], l[5])));
    float brightest = max(l[4], max(max(l[1], l[7]), max(l[3], l[5])));
    float contrast = brightest - darkest;
    oColor = Seen(at);
    if (contrast < max(0.04, brightest * 0.125)) return;

    // The edge lies along the axis across which the picture bends more.
    float bendsUp = abs(l[0] + l[6] - 2.0 * l[3]) + 2.0 * abs(l[1] + l[7] - 2.0 * l[4]) + abs(l[2] + l[8] - 2.0 * l[5]);
    float bendsAside = abs(l[0] + l[2] - 2.0 * l[1]) + 2.0 * abs(l[3] + l[5] - 2.0 * l[4]) + abs(l[6] + l[8] - 2.0 * l[7]);
    bool isLevel = bendsUp >= bendsAside;
    vec2 along = isLevel ? vec2(1.0, 0.0) : vec2(0.0, 1.0), across = along.yx;
    float before = isLevel ? l[1] : l[3], after = isLevel ? l[7] : l[5];
    if (abs(before - l[4]) > abs(after - l[4])) {
        across = -across;
        after = before;
    }

    // On the edge itself both sides mix; it ends where that mixture changes.
    float edge = 0.5 * (l[4] + after), most = 0.25 * abs(after - l[4]);
    float far[2], change[2];
    for (int side = 0; side < 2; ++side) {
        vec2 way = side == 0 ? -along : along;
        float steps = 1.0;
        change[side] = 0.0;
        for (int i = 0; i < 12; ++i) {
            change[side] = Light(at + 0.5 * across + way * steps) - edge;
            if (abs(change[side]) >= most) break;
            steps += i < 5 ? 1.0 : 2.0;
        }
        far[side] = steps;
    }
    int nearer = far[0] < far[1] ? 0 : 1;
    // Where this side goes on and the other one ends, it is the other one's pixels that mix.
    bool gives = (change[nearer] < 0.0) != (l[4] < edge);
    float shift = gives ? 0.5 - far[nearer] / (far[0] + far[1]) : 0.0;

    // Single bright or dark pixels have no edge to follow.
    float around = (2.0 * (l[1] + l[3] + l[5] + l[7]) + l[0] + l[2] + l[6] + l[8]) / 12.0;
    float lonely = smoothstep(0.0, 1.0, abs(around - l[4]) / contrast);
    oColor = Seen(at + across * max(shift, 0.75 * lonely * lonely));
}
#endif
#endif
