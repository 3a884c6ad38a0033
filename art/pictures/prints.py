"""The sponsors' atlas, whose brands are all invented, and the print of the ball."""
import emblems
from emblems import CUT, INK, LIGHT, MARK, drawn
from svg import circle, gradient, group, line, placed, rect, shape, tag, words

NAVY, GOLD, CREAM, WHITE = "#101F3D", "#F5B73A", "#FBF1DA", "#FFFFFF"
STEEL, BRASS = "#6A8FC4", "#A87F35"


def badge(strokes, colour, ground):
    return drawn(strokes, {INK: colour, LIGHT: colour, CUT: ground, MARK: ground})


def leap(first, second):
    """The sportswear maker's sign: two strides and a ball."""
    return shape("M2 88C14 52 34 34 66 28 48 42 38 60 32 88Z", first) + \
        shape("M42 88C48 64 60 48 84 42 74 56 70 70 68 88Z", first) + shape(circle(84, 19, 13), second)


def drop(colour, ground):
    return shape("M50 4C62 26 82 42 82 64A32 32 0 0 1 18 64C18 42 38 26 50 4Z", colour) + \
        line("M16 62Q33 50 50 62T84 62M20 77Q35 66 50 77T80 77", ground, 5)


def ear_of_oats(colour):
    grains = "".join(f"M50 {y}q-24 -2 -26 -24q22 2 26 24q4 -22 26 -24q-2 22 -26 24Z" for y in (48, 68, 88))
    return shape(grains + "M50 2q13 15 0 30q-13 -15 0 -30Z", colour) + line("M50 50V98", colour, 4)


def near_floor():
    """Tone in tone with any floor: it lies right before the camera, below prompts and buttons."""
    ink = "#04202E"
    return (group(placed(290, 112, 140, leap(ink, ink)), words("SPRYNO", 368, 162, 148, "sport", ink, 5),
                  words("PLAY ABOVE THE NET", 516, 214, 28, "plain", ink, 9, "middle"),
                  line("M222 204H278M746 204H802", ink, 4), opacity=0.3),)


def far_floor():
    return (words("TARNWELL", 256, 100, 104, "narrow", WHITE, 8, "middle"),)


def water_board():
    return (gradient("water", "#1583B5", "#0B5688"), rect(0, 0, 512, 128, "url(#water)"),
            shape("M0 112Q64 96 128 112T256 112 384 112 512 112V128H0Z", WHITE, opacity=0.14),
            placed(76, 62, 88, drop(WHITE, "#106C9E")), words("TARNWELL", 132, 78, 76, "narrow", WHITE, 5),
            words("SPRING WATER", 136, 104, 18, "plain", "#B5ECFF", 8))


def bakery_board():
    return (rect(0, 0, 512, 128, "#F0E0BD"), rect(10, 10, 492, 108, "none", stroke="#9A4A1C", stroke_width=3, rx=10),
            placed(72, 64, 86, ear_of_oats("#C97F1A")), words("OATLARK", 122, 76, 66, "college", "#6B2A12", 2),
            words("BAKED BEFORE SUNRISE", 126, 103, 17, "plain", "#9A4A1C", 5))


def sportswear_board():
    return (rect(0, 0, 512, 128, "#C93A2C"), shape("M426 128 462 0H474L438 128Z", "#96241C"),
            shape("M452 128 488 0H512V128ZM0 0H44L8 128H0Z", NAVY),
            placed(82, 62, 88, leap(WHITE, GOLD)), words("SPRYNO", 136, 98, 98, "sport", WHITE, 2))


def town_board():
    """The only one on most boards. The ball flies before it, so nothing on it is round or white."""
    return (rect(0, 0, 512, 128, NAVY), rect(0, 117, 512, 4, BRASS),
            words("BRIMVALE", 256, 76, 72, "narrow", STEEL, 14, "middle"),
            words("SAVINGS &amp; LOAN", 256, 102, 18, "plain", BRASS, 10, "middle"))


def strip():
    return (rect(0, 0, 1024, 64, NAVY), line("M341 16V48M683 16V48", GOLD, 2),
            placed(72, 32, 44, drop("#7FD4F5", NAVY)), words("TARNWELL", 104, 47, 42, "narrow", CREAM, 3),
            placed(432, 31, 46, leap(CREAM, GOLD)), words("SPRYNO", 462, 49, 50, "sport", CREAM, 2),
            placed(746, 32, 44, ear_of_oats(GOLD)), words("OATLARK", 774, 45, 37, "college", CREAM, 1))


def post_pad():
    return (rect(0, 0, 96, 256, NAVY), placed(48, 38, 54, leap(WHITE, GOLD)),
            group(words("SPRYNO", 0, 0, 58, "sport", WHITE, 1), transform="translate(68 244) rotate(-90)"))


def board_side():
    return (rect(-16, 0, 160, 144, "#141C2E"),)


# Left and top of each cell, as the game cuts them out.
CELLS = ((0, 0, near_floor), (0, 256, far_floor), (0, 416, water_board), (512, 416, bakery_board),
         (0, 544, sportswear_board), (512, 544, town_board), (0, 672, strip), (0, 736, post_pad),
         (128, 736, board_side))


def sponsor_atlas():
    """Dark joints lie between the boards, so that none shows a neighbour's colour at its edge."""
    joints = line("M0 416H1024V672H0ZM0 544H1024M512 416V672", NAVY, 10)
    return "".join(group(*cell(), transform=f"translate({x} {y})") for x, y, cell in CELLS) + joints


def ball_panel(column, *lettering):
    """128 by 512, white but for its seam: it multiplies the panel's colour. Its lettering runs upwards."""
    outline = "M0 0H128V512H0Z"
    return group(line(outline, "#000", 20, opacity=0.22, filter="url(#soft)"), line(outline, "#5A5A62", 5),
                 group(*lettering, transform="translate(64 256) rotate(-90)"), transform=f"translate({128 * column})")


def ball_print():
    return "".join((
        tag("filter", tag("feGaussianBlur", stdDeviation=5), id="soft"), rect(0, 0, 384, 512, WHITE), ball_panel(0),
        ball_panel(1, words("BRIMVALE", 0, 27, 84, "sport", NAVY, 3, "middle")),
        ball_panel(2, words("MATCH BALL", 0, 18, 52, "narrow", NAVY, 8, "middle")),
    ))
