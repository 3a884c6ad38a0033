"""What muscles and joints do to bare skin, for the four builds; and the strands of long hair.

Left and right are alike, so a picture shows one side: the front in its left half, the back in its right one, legs below
and the arm, held out, above. `_Detail` holds light around a mean of one half, `_Normal` the relief, `_Roughness` how dull
the skin is."""
import numpy as np
from PIL import Image
from scipy.ndimage import gaussian_filter

from svg import line, rect, render

# Centimetres of a leg from the middle of the body and the floor, and of an arm from the shoulder.
LEG, ARM = (25, 120), (95, 20)
# Pixels.
SIZE, ARM_ROWS = 256, 64

UP, DOWN = "#FFF", "#000"
# Width of a stroke in millimetres, whether it stands out, and its way in centimetres: aside and up, the arm from its own
# middle.
LEGS_FRONT = ((34, UP, "M8.4 68C7.8 74 9 82 10 92"), (30, UP, "M14.6 72C15.4 80 14 90 12.6 97"), (12, DOWN, "M11.4 68C11.6 76 11.8 84 11.4 94"),
              (34, UP, "M10.9 60.5V61.5"), (9, DOWN, "M8.2 64.6Q11 67 13.8 64.6"), (8, DOWN, "M8.4 56.5Q11 54.4 13.6 56.5"),
              (16, UP, "M10.4 53V20"), (14, DOWN, "M13 50C13.6 42 13 34 12.4 26"), (26, UP, "M15.4 46V36"), (24, UP, "M7.2 47V38"),
              (14, UP, "M7.6 10.5V11.5M13.4 9.5V10.5"))
LEGS_BACK = ((26, UP, "M8.6 70V92"), (26, UP, "M13.6 70V92"), (10, DOWN, "M11.2 68V93"), (9, DOWN, "M7.6 60.6Q11 59 14.6 60.6"),
             (34, UP, "M8.4 49V40"), (30, UP, "M13.8 50V42"), (11, DOWN, "M11.1 54V37"), (9, DOWN, "M6.4 37Q8.6 33.4 11 36.4 13.4 34.6 15.4 38.6"),
             (13, UP, "M10.9 30V11"), (10, DOWN, "M8.6 22V11M13.2 22V11"))
ARMS_FRONT = ((40, UP, "M1 1.4H7"), (10, DOWN, "M5 -4.4Q11 -3.4 13.6 .6"), (26, UP, "M14 1.2H27"), (9, DOWN, "M12 -2.4Q22 -2.8 33 -1.2"),
              (8, DOWN, "M36.6 -3V3"), (26, UP, "M41 .8Q48 1.6 54 .4"), (8, DOWN, "M42 -2.2Q52 -2 64 -.6"), (9, UP, "M60 .8H68"))
ARMS_BACK = ((40, UP, "M1 1.4H7"), (9, DOWN, "M6 -4.4Q12 -3 14.6 1.4"), (28, UP, "M14 -1.2H25"), (9, DOWN, "M24 -3Q28 -.6 25 2.6"),
             (16, UP, "M36.4 -1.6H37.6"), (9, DOWN, "M39.6 -2.4V2"), (26, UP, "M43 0H52"), (8, DOWN, "M42 1.8Q54 1.6 64 .6"))


def relief(rows, size, pixels, lowest):
    """Millimetres above the smooth skin."""
    lines = "".join(line(way, colour, width / 10) for width, colour, way in rows)
    drawing = f'<g transform="translate(0 {size[1] + lowest}) scale(1 -1)">{lines}</g>'
    drawn = render(rect(-50, -50, 400, 400, "#808080") + drawing, [4 * length for length in pixels], size).convert("L")
    heights = np.asarray(drawn) / 255. - .5
    per_cm = [4 * pixels[1] / size[1], 4 * pixels[0] / size[0]]
    soft = .45 * gaussian_filter(heights, [.7 * length for length in per_cm]) + \
        .9 * gaussian_filter(heights, [1.6 * length for length in per_cm])
    return soft.reshape(pixels[1], 4, pixels[0], 4).mean((1, 3)) * 9


def pictures(strength):
    parts = [[(arm, ARM, (SIZE // 2, ARM_ROWS), -ARM[1] / 2), (leg, LEG, (SIZE // 2, SIZE - ARM_ROWS), 0)]
             for leg, arm in ((LEGS_FRONT, ARMS_FRONT), (LEGS_BACK, ARMS_BACK))]
    heights, across, up = (np.hstack([np.vstack([part[i] for part in half]) for half in
                                      [[measured(strength, *part) for part in half] for half in parts]]) for i in range(3))
    normal = np.stack([-across, -up, np.ones_like(up)], -1)
    normal /= np.linalg.norm(normal, axis=-1, keepdims=True)
    yield "_Detail", np.clip(.5 * np.exp(.085 * heights - .22 * up), 0, 1) ** (1 / 2.2)
    yield "_Normal", .5 + .5 * normal
    yield "_Roughness", np.clip(.5 - .06 * heights, .2, .8)


def measured(strength, rows, size, pixels, lowest):
    """Heights in millimetres, and the slopes aside and up."""
    heights = strength * relief(rows, size, pixels, lowest)
    down, across = np.gradient(heights / 10, size[1] / pixels[1], size[0] / pixels[0])
    return heights, across, -down


def long_hair(size=128):
    """Finer and calmer than that of short locks."""
    v, u = (np.mgrid[size - 1:-1:-1, 0:size] + .5) / size
    chance = np.random.RandomState(8)
    strands = sum(weight * np.sin(2 * np.pi * (count * u + chance.rand()) + .5 * np.sin(2 * np.pi * (v + chance.rand())))
                  for count, weight in ((5, .16), (11, .22), (19, .26), (31, .3), (47, .2)))
    slope = np.gradient(strands, axis=1) * .55
    normal = np.stack([-slope, 0 * slope, np.ones_like(slope)], -1)
    yield "_Detail", np.clip(.5 + .2 * strands, 0, 1) ** (1 / 2.2)
    yield "_Normal", .5 + .5 * normal / np.linalg.norm(normal, axis=-1, keepdims=True)


def sheets():
    for name, made in (("Skin", pictures(1)), ("SkinStrong", pictures(1.5)), ("SkinFemale", pictures(.6)),
                       ("SkinStrongFemale", pictures(1)), ("Hair2", long_hair())):
        for ending, picture in made:
            yield f"Athlete/T_Athlete{name}{ending}", Image.fromarray(np.round(picture * 255).astype("uint8"))
