"""What the other clubs wear: a tile for each, the same from behind. Drawings are centimetres, 52 wide and 60 high for a
shirt, 52 by 40 for shorts. Numbers lie as on `shirts`, a crest on the heart and on the left leg."""
import math
import random

import emblems
from emblems import CUT, INK, LIGHT, MARK, drawn
from shirts import hill, ribbon, star
from svg import circle, group, line, placed, shape

ACCENT, TRIM, SHADE, CLOTH = "#F00", "#0F0", "#00F", "#000"
SHIRT, SHORTS = (52, 60), (52, 40)


def flipped(drawing):
    return drawing + group(drawing, transform="matrix(-1 0 0 1 52 0)")


def beast(strokes, x, y, size, figure=ACCENT, gap=CLOTH):
    return placed(x, y, size, drawn(strokes, {INK: figure, LIGHT: figure, CUT: gap, MARK: gap}))


def sides(*bands):
    """Bands down both legs, each from and to so many centimetres from the middle."""
    return flipped("".join(shape(f"M{26 + start} 0H{26 + end}V40H{26 + start}Z", colour) for start, end, colour in bands))


def scales(rows, size, colour, width, top=0, left=0, right=52):
    lines = ""
    for row in range(rows):
        for x in range(int(left / size), int(right / size) + 1):
            at = (x + .5 * (row % 2)) * size
            lines += line(f"M{at:.1f} {top + row * size * .62:.1f}q{size / 2} {size * .9:.1f} {size} 0", colour, width)
    return lines


def light_edges(colour):
    """Shoulders and sides, for red shirts: they stand out before the floor's own red by their light outline."""
    return shape("M0 0H52V6Q26 13 0 6Z", colour) + flipped(shape("M0 0H4.5Q6 30 4.5 60H0Z", colour))


def founders():
    stripes = "".join(shape(f"M{x} 0h3.2V60h-3.2Z", SHADE) for x in range(1, 52, 7))
    return stripes + light_edges(ACCENT) + line("M0 41H52", ACCENT, 7) + line("M0 46.6H52", ACCENT, 1.2), sides((15.5, 21, ACCENT))


def river_hawks():
    feathers = "".join(shape(f"M0 {20 + 7 * i}C10 {20 + 7 * i} 18 {27 + 7 * i} {21 - 2.2 * i:.1f} {38 + 5 * i}"
                             f"C{14 - i} {33 + 6 * i} 7 {29 + 7 * i} 0 {25.4 + 7 * i}Z", ACCENT if i % 2 else SHADE)
                       for i in range(5))
    flow = "".join(ribbon((-2, 54 + 3 * i), (54, 54 + 3 * i), 3, 1, ACCENT, 1) for i in range(2))
    return flipped(feathers) + flow, flipped(shape("M52 6C42 8 38 18 36 34 41 26 46 24 52 24Z", ACCENT))


def heavy_hitters():
    flames = shape("M0 60V40C3 46 6 47 7 42 7 36 4 33 6 27 11 33 14 38 13 44 17 41 18 37 17 33 23 38 24 46 22 51"
                   "Q25 50 26 46 27 50 30 51 28 46 29 38 35 33 34 37 35 41 39 44 38 38 41 33 46 27 48 33 45 36 45 42"
                   "46 47 49 46 52 40V60Z", ACCENT)
    inner = shape("M0 60V50Q6 54 9 50 12 54 16 55 22 58 26 54 30 58 36 55 40 54 43 50 46 54 52 50V60Z", SHADE)
    return light_edges(TRIM) + flames + inner, flipped(shape("M52 40V4C47 10 50 14 46 20 44 16 44 14 42 12 41 22 44 28 38 40Z", ACCENT))


def floor_defense():
    waves = "".join(shape("M{0} {1}a4.4 4.4 0 0 1 8.7 0Z".format(x * 8.7 - (4.35 if row % 2 else 0), 42 + 4.4 * row), colour) +
                    line("M{0} {1}a2.6 2.6 0 0 1 5.2 0".format(x * 8.7 + 1.75 - (4.35 if row % 2 else 0), 42 + 4.4 * row), CLOTH, .9)
                    for row, colour in enumerate((SHADE, ACCENT, SHADE, ACCENT, SHADE)) for x in range(8))
    return waves + line("M0 37.4H52", ACCENT, .9), sides((16, 18, ACCENT)) + "".join(
        line(f"M{x} 37a2.6 2.6 0 0 1 5.2 0", ACCENT, 1) for x in range(0, 52, 6))


def foxes():
    tail = shape("M-2 60C-2 44 10 36 26 36 40 36 50 30 54 20V34C46 44 36 46 26 46 16 46 10 50 10 60Z", ACCENT) + \
        shape("M54 20C50 24 47 27 43 30L46 32 43 34 48 35 46 38 54 34Z", TRIM)
    return beast(emblems.FOX, 34, 52, 12) + tail, flipped(shape("M52 2 40 20 46 20 36 40H52Z", ACCENT))


def net_wall():
    bricks = "".join(shape(f"M{x * 8.6 - (4.3 if row % 2 else 0) + .4:.1f} {38 + 4.4 * row}h7.8v3.6h-7.8Z",
                           ACCENT if (3 * x + 5 * row) % 7 == 0 else SHADE) for row in range(5) for x in range(8))
    return bricks + line("M0 36.4H52", ACCENT, 1.4), sides((15.4, 21, SHADE), (16.4, 17.2, ACCENT), (19.2, 20, ACCENT))


def vipers():
    snake = "M8 62C2 52 12 48 22 49 36 50 46 48 44 41 42 35 30 39 26 36"
    body = line(snake, ACCENT, 5) + line(snake, SHADE, 1.6, stroke_dasharray="1.6 2.6")
    head = shape("M28 39.4C24 40 20 38 18.6 34.6 22 32.6 26 32.6 29 34Z", ACCENT) + line("M19 34.6 15.6 33.4M19 34.6 16 36", ACCENT, .6)
    return scales(17, 5.2, SHADE, .7) + body + head, scales(12, 5.2, SHADE, .7) + sides((18, 19.6, ACCENT))


def guardians():
    wall = shape("M0 60V40H5V44H10V40H15V44H20V40H32V44H37V40H42V44H47V40H52V60Z", SHADE)
    gate = shape("M20.5 60V50Q20.5 45 26 45T31.5 50V60Z", ACCENT) + line("M26 45V60M20.5 52H31.5", SHADE, .9)
    return wall + gate + line("M0 37H52", ACCENT, 1.2) + flipped(line("M7 0V37", ACCENT, 1.2)), sides((16, 17.2, ACCENT), (18.6, 19.8, ACCENT))


def falcons():
    wing = "".join(shape(f"M26 {42 + 4 * i}C18 {42 + 3.6 * i} 8 {37 + 4 * i} -1 {26 + 6.4 * i}V{30 + 6.4 * i}"
                         f"C8 {40 + 4.4 * i} 17 {45 + 4 * i} 26 {45 + 4 * i}Z", ACCENT if i % 2 == 0 else SHADE) for i in range(4))
    return flipped(wing), flipped(shape("M52 4 38 30 43 29 34 40H52Z", SHADE) + line("M52 4 38 30 43 29 34 40", ACCENT, 1.1))


def storm():
    bolt = "M4 -2 14 12 9 14 22 32 15 34 31 62 24 38 31 36 19 17 25 15 13 -2Z"
    rain = "".join(line(f"M{x} {y}l-3 7", SHADE, 1.1) for x, y in ((8, 30), (44, 8), (48, 26), (38, 44), (46, 48), (10, 48), (34, 4)))
    return rain + group(shape(bolt, ACCENT), transform="translate(14 10) scale(.82)"), \
        flipped(shape("M52 2 43 16H48L40 38 50 22H46L52 12Z", ACCENT))


def shadows():
    mist = "".join(shape(f"M0 {y}C14 {y - 6} 20 {y + 5} 34 {y - 1}S50 {y - 2} 52 {y}V{y + 2.2}C42 {y + 1} 38 {y + 7} 26 {y + 5}"
                         f"S10 {y + 1} 0 {y + 4}Z", colour) for y, colour in ((38, SHADE), (44, ACCENT), (50, SHADE), (55, ACCENT)))
    eyes = flipped(shape("M15 12.5 22 15.5 21 18 16.4 16.4Z", ACCENT))
    return mist + group(eyes, transform="translate(0 -6)"), flipped(shape("M52 10C46 12 44 20 46 26 42 24 40 30 41 40H52Z", SHADE) +
                                                                   line("M47 13C44 18 46 24 46 28 43 28 42 33 42.4 40", ACCENT, .9))


def titans():
    plates = flipped(shape("M0 37H15L24 43V50H0Z", SHADE) + line("M0 37.5H15L24.6 43.6V62M0 50.6H24", ACCENT, 1.2) +
                     shape(circle(5, 42, 1), ACCENT) + shape(circle(11, 42, 1), ACCENT) + shape(circle(5, 55, 1), ACCENT)
                     + shape("M0 0H12L8 18H0Z", SHADE) + line("M12.6 0 8.4 18.6H0", ACCENT, 1.2))
    return plates, sides((14, 21, SHADE), (13.2, 14.2, ACCENT))


def phoenix():
    rising = beast(emblems.PHOENIX, 26, 47, 28)
    sparks = "".join(star(x, y, size, ACCENT, 20 * x) for x, y, size in ((7, 33, 3), (45, 35, 3.4), (5, 48, 2.2), (47, 52, 2.4)))
    feather = flipped("".join(shape(f"M0 {4 + 7 * i}Q12 {3 + 7 * i} 14 {13 + 7 * i} 6 {10 + 7 * i} 0 {10.4 + 7 * i}Z", SHADE) for i in range(4)))
    return light_edges(TRIM) + feather + rising + sparks, flipped("".join(shape(f"M52 {6 + 9 * i}Q40 {6 + 9 * i} 38 {17 + 9 * i} 45 {13 + 9 * i} 52 {14 + 9 * i}Z",
                                                            ACCENT if i % 2 else SHADE) for i in range(4)))


def quick_tempo():
    beat = "M-2 44H10L13 40 16 50 20 34 25 56 29 40 32 46 34 44H54"
    bars = "".join(shape(f"M{x} 60v{-h}h2.6v{h}Z", SHADE) for x, h in zip(range(1, 52, 4), (4, 9, 6, 12, 8, 14, 10, 13, 7, 11, 5, 9, 4)))
    return bars + line(beat, ACCENT, 1.7), sides((18, 21, SHADE)) + flipped("".join(line(f"M52 {y}H{end}", ACCENT, 1.2)
                                                                                   for y, end in ((14, 42), (18, 38), (22, 41), (26, 36))))


def wolves():
    claws = "".join(shape(f"M{x} {y}C{x - 2} {y + 12} {x - 6} {y + 22} {x - 12} {y + 30} {x - 4} {y + 22} {x + 2} {y + 12} {x + 3} {y}Z", ACCENT)
                    for x, y in ((22, 33), (31, 31), (40, 33)))
    fur = flipped("".join(shape(f"M0 {y}L9 {y + 5} 0 {y + 6}Z", SHADE) for y in range(0, 60, 6)))
    return fur + claws, flipped("".join(shape(f"M52 {y}L42 {y + 6} 52 {y + 7}Z", ACCENT if y % 14 else SHADE) for y in range(0, 40, 7)))


def dragons():
    head = beast(emblems.DRAGON, 26, 47, 25)
    return scales(19, 6.5, SHADE, .9) + shape(circle(26, 47, 15), CLOTH) + head, \
        flipped("".join(shape(f"M52 {y}H45L48 {y + 4.5} 45 {y + 9}H52Z", ACCENT) for y in range(0, 40, 9)))


def monarchs():
    diamonds = "".join(shape(f"M{x} {y}l3.2 4.6-3.2 4.6-3.2-4.6Z", SHADE) for row, y in enumerate(range(-4, 60, 7))
                       for x in range(0 if row % 2 else 4, 56, 8))
    crown = beast(emblems.CROWN, 26, 46, 17)
    return diamonds + shape(circle(26, 46, 11.4), CLOTH) + line(circle(26, 46, 11.4), ACCENT, 1) + crown, \
        sides((15.4, 16.4, ACCENT), (17.4, 20, SHADE))


def apex():
    peaks = shape("M-2 62V50L9 40 16 47 29 32 42 48 47 43 54 50V62Z", SHADE) + line("M-2 50 9 40 16 47 29 32 42 48 47 43 54 50", ACCENT, 1.4)
    snow = shape("M29 32 35 39.6 31.4 38.6 29 42 26.4 38.8 23.2 38.6Z", ACCENT)
    return peaks + snow + line("M-2 57 16 53 30 56 54 52", ACCENT, .8), flipped(shape("M52 40V10L44 24 47 27 38 40Z", SHADE) +
                                                                                 line("M52 10 44 24 47 27 38 40", ACCENT, 1.1))


# In the order of the game's table, six to a row.
CLUBS = (founders, river_hawks, heavy_hitters, floor_defense, foxes, net_wall, vipers, guardians, falcons, storm, shadows,
         titans, phoenix, quick_tempo, wolves, dragons, monarchs, apex)


def thunder():
    """Has a picture of its own; its shorts are plain."""
    bolts = "".join(group(shape("M6 -16 -4 2H2L-6 16 8 -4H2L10 -16Z", colour), transform=f"translate({x} {y}) rotate({turn}) scale({size})")
                    for x, y, turn, size, colour in ((26, 47, 4, .78, ACCENT), (6, 40, 14, .7, SHADE), (46, 42, -8, .7, SHADE),
                                                     (6, 14, 10, .6, SHADE), (46, 12, -12, .6, SHADE), (14, 55, 0, .4, ACCENT),
                                                     (39, 56, 0, .4, ACCENT)))
    return bolts + flipped(line("M0 30 8 33 3 36 13 41", ACCENT, 1.1))
