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


def arms(colour, *bands):
    """Both sleeves in another colour, down to the armpits, each with bands that run along the seam."""
    return flipped(shape("M0 0H9.4Q6.4 12 6.4 23H0Z", colour) + "".join(line("M9.4 -1Q6.4 12 6.4 24", band, 1.3, transform=f"translate({2.2 * (i + 1)} 0)")
                                                                      for i, band in enumerate(bands)))


def founders():
    stripes = "".join(shape(f"M{x} 0h3.2V60h-3.2Z", SHADE) for x in range(1, 52, 7))
    return stripes + light_edges(ACCENT) + line("M0 41H52", ACCENT, 7) + line("M0 46.6H52", ACCENT, 1.2), sides((15.5, 21, ACCENT))


def river_hawks():
    flow = "".join(ribbon((-2, 54.6 + 3 * i), (54, 54.6 + 3 * i), 3, 1, colour, 1.5) for i, colour in enumerate((ACCENT, SHADE)))
    return arms(ACCENT, SHADE) + flow + shape(circle(26, 45, 9), CLOTH) + beast(emblems.EAGLE, 26, 44.6, 25), \
        flipped(shape("M52 6C42 8 38 18 36 34 41 26 46 24 52 24Z", ACCENT))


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
    return waves + shape(circle(26, 46.6, 13), CLOTH) + beast(emblems.WAVE, 26, 46.4, 22) + arms(ACCENT), sides((16, 18, ACCENT)) + "".join(
        line(f"M{x} 37a2.6 2.6 0 0 1 5.2 0", ACCENT, 1) for x in range(0, 52, 6))


def foxes():
    fur = "".join(shape(f"M{x} 62V56L{x + 2.6} 50 {x + 5.2} 56V62Z", ACCENT) for x in range(-2, 54, 5))
    return arms(ACCENT) + fur + shape(circle(26, 47, 10), CLOTH) + beast(emblems.FOX, 26, 46.4, 22), \
        flipped(shape("M52 2 40 20 46 20 36 40H52Z", ACCENT))


def net_wall():
    """A wall, and the tape of the net on top."""
    bricks = "".join(shape(f"M{x * 8.6 - (4.3 if row % 2 else 0) + .5:.1f} {42 + 4.6 * row}h7.6v3.6h-7.6Z",
                           SHADE if (3 * x + 5 * row) % 4 == 0 else ACCENT) for row in range(4) for x in range(8))
    return bricks + line("M0 38.6H52", TRIM, 2.2) + arms(SHADE, ACCENT), sides((15.4, 21, SHADE), (16.4, 17.2, ACCENT), (19.2, 20, ACCENT))


def vipers():
    ground = scales(17, 5.2, SHADE, .7) + shape(circle(26, 46, 12.6), CLOTH)
    return ground + arms(ACCENT, ACCENT) + beast(emblems.COBRA, 26, 46.4, 25), scales(12, 5.2, SHADE, .7) + sides((18, 19.6, ACCENT))


def guardians():
    """Their castle."""
    wall = shape("M-1 62V46H3V49H7V46H11V49H13V38.6H16.4V41.4H19.2V38.6H22.6V46H24.4V43.4H27.6V46H29.4V38.6H32.8V41.4H35.6V38.6H39V49H41V46H45V49H49V46H53V62Z", ACCENT)
    gate = shape("M22 62V55Q22 50.4 26 50.4T30 55V62Z", CLOTH) + line("M26 50.4V62M22 56H30", ACCENT, .9) + flipped(line("M17.8 45V49", CLOTH, 1.6))
    return wall + gate + arms(ACCENT), sides((16, 17.2, ACCENT), (18.6, 19.8, ACCENT))


def falcons():
    trail = flipped("".join(line(f"M{5 + 4 * i} 60L{9 + 4 * i} {50 + 2.4 * i}", SHADE, 1.4) for i in range(4)))
    return arms(ACCENT, SHADE) + trail + beast(emblems.FALCON, 26, 46.6, 28), \
        flipped(shape("M52 4 38 30 43 29 34 40H52Z", SHADE) + line("M52 4 38 30 43 29 34 40", ACCENT, 1.1))


def storm():
    bolt = "M28 41 18.6 52.4H24.4L21 62 34 49.4H28L33 41Z"
    cloud = "".join(shape(circle(x, y, r), ACCENT) for x, y, r in ((15, 42.6, 4), (20.6, 39.4, 4.8), (28, 38.4, 5.2), (35.4, 42, 4.2))) + shape("M14 41H36V46.6H14Z", ACCENT)
    rain = "".join(line(f"M{x} {y}l-2.4 5.6", SHADE, 1.3) for x, y in ((15, 50), (39, 49), (12, 38), (42, 37), (7, 47), (46, 44), (35, 54), (10, 55), (44, 55)))
    return rain + cloud + shape(bolt, CLOTH, stroke=CLOTH, stroke_width=2.6) + shape(bolt, TRIM) + arms(SHADE, ACCENT), \
        flipped(shape("M52 2 43 16H48L40 38 50 22H46L52 12Z", ACCENT))


def shadows():
    mist = "".join(shape(f"M0 {y}C14 {y - 5} 20 {y + 4} 34 {y - 1}S50 {y - 2} 52 {y}V{y + 2}C42 {y + 1} 38 {y + 6} 26 {y + 4}"
                         f"S10 {y + 1} 0 {y + 3.4}Z", colour) for y, colour in ((42, SHADE), (48, ACCENT), (54, SHADE)))
    return mist + shape(circle(26, 46, 11.6), CLOTH) + beast(emblems.HOOD, 26, 46, 23) + arms(ACCENT), \
        flipped(shape("M52 10C46 12 44 20 46 26 42 24 40 30 41 40H52Z", SHADE) + line("M47 13C44 18 46 24 46 28 43 28 42 33 42.4 40", ACCENT, .9))


def titans():
    plates = flipped(shape("M0 37H10L15 43V62H0Z", SHADE) + line("M0 37.5H10L15.6 43.6V62M0 50.6H15", ACCENT, 1.2) +
                     shape(circle(5, 44, 1), ACCENT) + shape(circle(10, 44, 1), ACCENT) + shape(circle(5, 56, 1), ACCENT) + shape(circle(10, 56, 1), ACCENT))
    return plates + arms(SHADE, ACCENT) + beast(emblems.HELMET, 26, 47, 21), sides((14, 21, SHADE), (13.2, 14.2, ACCENT))


def phoenix():
    rising = beast(emblems.PHOENIX, 26, 47, 28)
    sparks = "".join(star(x, y, size, ACCENT, 20 * x) for x, y, size in ((7, 33, 3), (45, 35, 3.4), (5, 48, 2.2), (47, 52, 2.4)))
    feather = flipped("".join(shape(f"M0 {4 + 7 * i}Q12 {3 + 7 * i} 14 {13 + 7 * i} 6 {10 + 7 * i} 0 {10.4 + 7 * i}Z", SHADE) for i in range(4)))
    return light_edges(TRIM) + feather + rising + sparks, flipped("".join(shape(f"M52 {6 + 9 * i}Q40 {6 + 9 * i} 38 {17 + 9 * i} 45 {13 + 9 * i} 52 {14 + 9 * i}Z",
                                                            ACCENT if i % 2 else SHADE) for i in range(4)))


def quick_tempo():
    beat = "M-2 44H10L13 40 16 50 20 34 25 56 29 40 32 46 34 44H54"
    bars = "".join(shape(f"M{x} 60v{-h}h2.6v{h}Z", SHADE) for x, h in zip(range(1, 52, 4), (4, 9, 6, 12, 8, 14, 10, 13, 7, 11, 5, 9, 4)))
    return bars + line(beat, CLOTH, 4.4) + line(beat, ACCENT, 2.2) + arms(ACCENT, SHADE), sides((18, 21, SHADE)) + flipped("".join(line(f"M52 {y}H{end}", ACCENT, 1.2)
                                                                                   for y, end in ((14, 42), (18, 38), (22, 41), (26, 36))))


def wolves():
    fur = flipped("".join(shape(f"M0 {y}L{11 if y > 28 else 8} {y + 4.4} 0 {y + 6}Z", SHADE) for y in range(0, 60, 5)))
    return fur + beast(emblems.WOLF, 26, 46.6, 25), flipped("".join(shape(f"M52 {y}L42 {y + 6} 52 {y + 7}Z", ACCENT if y % 14 else SHADE) for y in range(0, 40, 7)))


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
    return peaks + snow + line("M-2 57 16 53 30 56 54 52", ACCENT, .8) + arms(ACCENT, SHADE), flipped(shape("M52 40V10L44 24 47 27 38 40Z", SHADE) +
                                                                                 line("M52 10 44 24 47 27 38 40", ACCENT, 1.1))


# In the order of the game's table, six to a row.
CLUBS = (founders, river_hawks, heavy_hitters, floor_defense, foxes, net_wall, vipers, guardians, falcons, storm, shadows,
         titans, phoenix, quick_tempo, wolves, dragons, monarchs, apex)


def thunder():
    """Has a picture of its own; its shorts are plain."""
    bolt = "M6 -16 -4 2H2L-6 16 8 -4H2L10 -16Z"
    bolts = "".join(group(shape(bolt, colour), transform=f"translate({x} {y}) rotate({turn}) scale({size})") for x, y, turn, size, colour in
                    ((9, 46, 12, .6, SHADE), (43, 46, -8, .6, SHADE), (15, 54, 8, .42, ACCENT), (38.6, 55, -6, .42, ACCENT)))
    big = "translate(25 47) rotate(6) scale(.84)"
    return bolts + group(shape(bolt, CLOTH, stroke=CLOTH, stroke_width=4) + shape(bolt, ACCENT), transform=big) + arms(ACCENT, SHADE)
