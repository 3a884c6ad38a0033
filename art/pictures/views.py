"""What the windows look out on: a town below hills. A wall of 90 by 14 m, of which the eye sees the middle half."""
import math
import random
from collections import namedtuple

from svg import circle, gradient, group, mixed, rect, shape, tag

WIDTH, HEIGHT = 4096, 640
# The sky's colours run from the top to the horizon; `lit` is the share of windows with a light in them.
Hour = namedtuple("Hour", "sky cloud cloud_shade haze hill tree walls roof pane lit")
AFTERNOON = Hour(("#3F86D6", "#5FA2E4", "#8FC4EE", "#DDEDF2"), "#FFFFFF", "#C4D8EE", "#BCD8EA", "#5E9470", "#3F7A35",
                 ("#F1E4CB", "#E5C49A", "#D9DEE2", "#C98A66"), "#A4513A", "#48627E", 0)
EVENING = Hour(("#141C48", "#2B3574", "#7A548E", "#F59A62"), "#5C4A86", "#F09478", "#7B5788", "#2D2C5C", "#11182E",
               ("#262A50", "#2E2E58", "#20264A", "#332C52"), "#161934", "#1A1E3E", 0.45)
HORIZON = 410


def cloud(dice, hour):
    x, y, size = dice.uniform(0, WIDTH), dice.uniform(110, 300), dice.uniform(0.6, 1.3)
    puffs = "".join(circle(30 * i, -radius * 0.6, radius)
                    for i in range(-3, 4) for radius in [dice.uniform(24, 40) - 5 * abs(i)])
    return group(shape(puffs, hour.cloud_shade, transform="translate(5 9)"), shape(puffs, hour.cloud), opacity=0.85,
                 filter="url(#soft)", transform=f"translate({x} {y}) scale({1.4 * size} {0.62 * size})")


def hills(dice, level, colour):
    waves = [(height, dice.uniform(0.8, 1.2) / length, dice.uniform(0, 7))
             for height, length in ((20, 260), (9, 90), (3, 31))]
    ridge = " ".join(f"{x} {level + sum(h * math.sin(x * k + start) for h, k, start in waves):.1f}"
                     for x in range(0, WIDTH + 1, 8))
    return shape(f"M0 {HEIGHT} {ridge}V{HEIGHT}Z", colour)


def house(dice, hour, x, ground, size, far):
    """`far` is how much of it the haze takes."""
    columns, floors = dice.randint(3, 6), dice.choice((2, 2, 3, 3, 4, 6))
    width, top = 10 * columns + 4, -12 * floors - 4
    pieces = [rect(0, top, width, 60 - top, mixed(dice.choice(hour.walls), hour.haze, far))]
    roof = f"M-3 {top}l9 -13h{width - 12}l9 13Z" if floors < 4 else f"M-1 {top}v-3h8v-6h10v6h{width - 16}v3Z"
    pieces.append(shape(roof, mixed(hour.roof, hour.haze, far)))
    for column in range(columns):
        for floor in range(floors):
            pane = dice.choice(("#FFD98A", "#FFB85C")) if dice.random() < hour.lit else hour.pane
            pieces.append(rect(5 + 10 * column, top + 5 + 12 * floor, 4.5, 6.5, mixed(pane, hour.haze, far)))
    return group(*pieces, transform=f"translate({x} {ground}) scale({size})")


def tree(dice, hour, x, ground, size, far):
    colour = mixed(hour.tree, hour.haze, far)
    crown = [(dice.gauss(0, 9), dice.uniform(-46, -6), dice.uniform(8, 14)) for _ in range(14)]
    bright = "".join(circle(u - 2, v - 3, r * 0.7) for u, v, r in crown[:6])
    return group(rect(-2, -10, 4, 60, colour), shape("".join(circle(*each) for each in crown), colour),
                 shape(bright, mixed(colour, hour.sky[-1], 0.04 if hour.lit else 0.16)),
                 transform=f"translate({x} {ground}) scale({size})")


def street(dice, hour, ground, size, far, wooded):
    pieces, x = [rect(0, ground + 8, WIDTH, HEIGHT, mixed(hour.tree, hour.haze, far))], 0
    while x < WIDTH:
        pieces.append((tree if dice.random() < wooded else house)(dice, hour, x, ground, size, far))
        x += size * dice.uniform(38, 80)
    return "".join(pieces)


def view(hour):
    dice = random.Random(7)
    return "".join((
        gradient("sky", *hour.sky), tag("filter", tag("feGaussianBlur", stdDeviation=4), id="soft", y=-0.5, height=2),
        rect(0, 0, WIDTH, HORIZON, "url(#sky)"), *(cloud(dice, hour) for _ in range(26)),
        hills(dice, 362, mixed(hour.hill, hour.haze, 0.72)), hills(dice, 384, mixed(hour.hill, hour.haze, 0.42)),
        street(dice, hour, 412, 0.55, 0.36, 0.4), street(dice, hour, 440, 0.85, 0.16, 0.35),
        street(dice, hour, 480, 1.35, 0.03, 0.75), street(dice, hour, 570, 2, 0, 1),
    ))
