"""What is printed on the side of each shoe. Drawings are 100 wide and 43 high, the toe on the left; the sole begins at 33,
and the upper rises from 26 at the toe over 2 at the tongue to 8 at the ankle. Both sides show the same, so nothing here
can be read. Red is the band's colour, green the heel's, blue a shade of the upper that also runs over its top."""
import math
import random

import emblems
from emblems import CUT, INK, LIGHT, MARK, drawn
from svg import circle, group, line, placed, shape

BAND, HEEL, SHADE, UPPER = "#F00", "#0F0", "#00F", "#000"

# Panels that many shoes share.
TOE = shape("M-2 45V18H15Q22 26 17 45Z", SHADE)
COUNTER = shape("M102 45V12Q88 12 82 34L80 45Z", SHADE)
TAB = shape("M92-2H102V16H92Z", BAND)
COLLAR = shape("M58-2H102V5Q78 10 56 8Z", SHADE)


def slash(x, width, lean=12, colour=BAND):
    return shape(f"M{x} 45L{x + lean}-2H{x + lean + width}L{x + width} 45Z", colour)


def figure(strokes, x=74, y=20, size=24, ink=BAND, gap=UPPER):
    return placed(x, y, size, drawn(strokes, {INK: ink, LIGHT: ink, CUT: gap, MARK: gap}))


def dots(places, radius, colour=BAND):
    return "".join(shape(circle(x, y, radius), colour) for x, y in places)


def waves(top, count, gap, width, colour, length=16, height=3.4):
    curve = "".join(f"q{length / 4} {-height} {length / 2} 0t{length / 2} 0" for _ in range(8))
    return "".join(line(f"M-6 {top + i * gap}{curve}", colour, width) for i in range(count))


def rays(x, y, inner, outer, count, width, colour, start=0.0, span=360.0):
    found = ""
    for i in range(count):
        angle, half = math.radians(start + span * i / count), math.radians(width)
        found += shape("M{:.1f} {:.1f}L{:.1f} {:.1f} {:.1f} {:.1f}Z".format(
            x + inner * math.cos(angle), y + inner * math.sin(angle),
            x + outer * math.cos(angle - half), y + outer * math.sin(angle - half),
            x + outer * math.cos(angle + half), y + outer * math.sin(angle + half)), colour)
    return found


def flower(x, y, size, colour, heart, petals=5):
    leaf = "M0 0C-5-3-5-10 0-12 5-10 5-3 0 0Z"
    around = "".join(shape(leaf, colour, transform=f"rotate({360 * i / petals})") for i in range(petals))
    return group(around + shape(circle(0, 0, 2.4), heart), transform=f"translate({x} {y}) scale({size / 24})")


def scatter(seed, count, draw, left=4, right=98, top=2, bottom=33, apart=6.0):
    """Draws at places that keep apart."""
    chance, places = random.Random(seed), []
    for _ in range(4000):
        place = chance.uniform(left, right), chance.uniform(top, bottom)
        if len(places) < count and all(math.dist(place, other) > apart for other in places):
            places.append(place)
    return "".join(draw(x, y, chance) for x, y in places)


# --- the fifteen basic shoes --------------------------------------------------------------------------------------

def pearl_gold():
    """A string of pearls on a band of gold."""
    band = "M34 31C52 30 72 24 100 9"
    pearls = "".join(shape(circle(round(38 + 7.4 * i + .1 * i * i, 1), round(30.6 - .62 * i - .22 * i * i, 1), 1.5 + .16 * i), UPPER) for i in range(8))
    return line(band, BAND, 8.6) + pearls + TAB + TOE


def crimson():
    return COUNTER + shape("M30 35 52 17 56 23 78 4 74 17 98 14 64 32 62 25 42 36Z", BAND) + shape("M58-2H102V3H57Z", BAND)


def mint_court():
    bars = "".join(line(f"M{44 + 3 * i} {29 - 5 * i}H80", BAND, 2.2) for i in range(4))
    return TOE + bars + shape("M82 45V-2H102V45Z", BAND)


def sandstone():
    return waves(30, 1, 1, 9, BAND, 34, 7) + waves(21, 1, 1, 4, SHADE, 34, 7) + waves(14, 1, 1, 1.4, BAND, 34, 7)


def bone():
    """Small bones, strewn."""
    one = line("M-4 0H4", BAND, 2.2) + dots(((-4.4, -1.4), (-4.4, 1.4), (4.4, -1.4), (4.4, 1.4)), 1.7)
    places = ((44, 28, 30), (57, 20, -35), (59, 31, 10), (72, 24, 60), (72, 10, 0), (86, 28, -20), (86, 14, 40), (98, 21, 80), (98, 6, -10), (30, 31, -15))
    return "".join(group(one, transform=f"translate({x} {y}) rotate({turn})") for x, y, turn in places) + TOE


def cobalt():
    paths = ("M26 30H46L54 22H76", "M36 34H60L72 27H94", "M48 16H62L68 10H88", "M60 22 70 16H96", "M84 34V27")
    return "".join(line(path, BAND, 1.6) for path in paths) + \
        dots(((26, 30), (76, 22), (48, 16), (88, 10), (94, 27), (96, 16)), 2.2) + COLLAR


def infrared():
    """An eye that sees warmth, and its beam."""
    beam = shape("M82 13 18 20V34L82 29Z", BAND) + "".join(line(f"M18 {y}L82 {21 + .25 * (y - 27)}", UPPER, 1.2) for y in (24, 29))
    return beam + shape(circle(82, 21, 11), UPPER) + line(circle(82, 21, 9), BAND, 2.4) + shape(circle(82, 21, 4.4), BAND) + TAB


def domino():
    return shape("M48 45 58-2H102V45Z", BAND) + line("M74-2V45", UPPER, 1.4) + \
        dots(((62, 12), (68, 26), (65, 19), (82, 11), (92, 11), (82, 20), (92, 20), (82, 29), (92, 29)), 2.5, UPPER)


def rally():
    flag = "".join(shape(f"M{46 + 6 * i} {5 + 6 * j}h6v6h-6Z", BAND) for i in range(9) for j in range(5) if (i + j) % 2)
    return group(flag, transform="skewX(-14) translate(8 0)") + TOE


def obsidian():
    cuts = ("M30 34 48 20 56 34Z", "M48 20 66 8 56 34Z", "M66 8 84 20 56 34Z", "M84 20 102 4V45H74Z", "M66 8 102 4 84 20Z")
    return "".join(shape(cut, SHADE if i % 2 else UPPER) for i, cut in enumerate(cuts)) + \
        "".join(line(cut, BAND, .9) for cut in cuts)


def voltage():
    return line("M20 30H42L48 18 56 36 64 8 72 32 77 22H102", BAND, 3.2) + TOE + shape("M88-2H102V10H88Z", BAND)


def polar():
    peaks = shape("M34 45 50 20 58 28 72 6 84 24 92 14 104 30V45Z", BAND)
    return peaks + shape("M72 6 64 19 69 17 73 21 78 16Z", UPPER) + shape("M50 20 46 27 51 25 55 26Z", UPPER)


def gilt():
    fans = "".join(line(f"M{62 + 16 * (i % 3) - 8 * (i // 3 % 2)} {34 - 13 * (i // 3)}m-{r} 0a{r} {r} 0 0 1 {2 * r} 0", BAND, 1.1)
                   for i in range(9) for r in (8, 5.6, 3.2))
    return fans + line("M34 36 56 2", BAND, 1.6) + line("M30 36 52 2", BAND, .8) + TOE


def ember():
    """Flames above the sole, and sparks."""
    def tongues(foot, high, wide, start, colour):
        return "".join(shape(f"M{x:.1f} 46V{foot}C{x + .1 * wide:.1f} {foot - .45 * h:.1f} {x + .7 * wide:.1f} {foot - .5 * h:.1f} {x + .6 * wide:.1f} {foot - h:.1f} "
                             f"{x + .95 * wide:.1f} {foot - .7 * h:.1f} {x + 1.1 * wide:.1f} {foot - .3 * h:.1f} {x + 1.05 * wide:.1f} {foot}V46Z", colour)
                       for x, h in ((start + i * wide, high * (1, .7, .86)[i % 3]) for i in range(int(110 / wide))))
    sparks = dots(((46, 13), (58, 8), (70, 11), (84, 7), (95, 11), (36, 20)), 1.3)
    return tongues(33, 17, 13, -3, SHADE) + tongues(36, 13, 13, 3, BAND) + sparks


def orchid():
    return flower(76, 19, 27, BAND, UPPER, 6) + flower(50, 28, 13, BAND, UPPER, 6) + flower(32, 30, 8, BAND, UPPER, 6) + \
        flower(95, 8, 12, BAND, UPPER, 6)


BASIC = (pearl_gold, crimson, mint_court, sandstone, bone, cobalt, infrared, domino, rally, obsidian, voltage, polar, gilt,
         ember, orchid)


# --- designs without a picture of their own -----------------------------------------------------------------------

def courtline():
    """The court from above, with its net."""
    floor = shape("M36 31.6 44 12H100L104 31.6Z", BAND)
    lines = "".join(line(path, UPPER, width) for path, width in (("M40 29.6 46.4 14H97.6L100.6 29.6Z", 1.2), ("M71.4 10V34", 2.2), ("M61.6 14 60 29.6M81.4 14 83 29.6", 1.2)))
    return floor + lines + TOE


def ion():
    rings = "".join(line("M-15 0a15 5.6 0 1 0 30 0a15 5.6 0 1 0-30 0", BAND, 1.7, transform=f"translate(75 20.5) rotate({turn})")
                    for turn in (0, 60, 120))
    return rings + dots(((75, 20.5),), 3) + dots(((90, 20.5), (67.5, 7.6), (67.5, 33)), 1.9) + TOE


def arc():
    return "".join(line(f"M{100 - r} 45A{r} {r} 0 0 1 100 {45 - r}", BAND, 2.2) for r in range(14, 80, 8))


def glacier():
    cracks = ("M38 36 50 24 47 16", "M50 24 64 27 72 14 66 2", "M72 14 88 18 102 8", "M64 27 70 38", "M88 18 92 38", "M88 18 84 2")
    return shape("M64 27 72 14 88 18 92 38H70Z", SHADE) + "".join(line(crack, BAND, 1.8) for crack in cracks) + COLLAR


def ink():
    """It runs down from the collar."""
    runs = ((34, 25), (40, 30), (46, 21), (52, 27), (59, 19), (66, 30), (73, 23), (80, 31), (87, 20), (94, 28), (101, 22))
    path = "M31-2V20" + "".join(f"V{y}a2.1 2.1 0 0 0 4.2 0V{15 if x > 50 else 19}q1.3-2.6 2.6 0" for x, y in runs) + "V-2Z"
    return shape(path, BAND) + dots(((42, 35), (61.5, 26), (75.5, 30), (89.6, 27)), 1.5, BAND) + dots(((54.6, 33), (97, 34)), 1.9, HEEL)


def cherry_drop():
    pair = line("M0-9Q-6-4-6 3M0-9Q5-5 6 2", HEEL, 1.3) + shape(circle(-6, 6, 4.6), HEEL) + shape(circle(6, 5, 4.6), HEEL) + \
        shape("M0-9Q6-14 11-9 6-5 0-9Z", HEEL)
    return "".join(group(pair, transform=f"translate({x} {y}) scale({s})") for x, y, s in
                   ((78, 18, 1.15), (52, 26, .72), (34, 30, .48), (97, 10, .55), (61, 10, .5)))


def mosaic():
    chance = random.Random(4)
    return "".join(shape(f"M{x + .5} {y + .5}h4.6v4.6h-4.6Z", chance.choice((BAND, HEEL, HEEL, SHADE, UPPER)))
                   for x in range(38, 100, 5) for y in range(3, 35, 5)) + TOE


def afterglow():
    return shape("M58 33A16 16 0 0 1 90 33Z", HEEL) + "".join(line(f"M38 {y}H102", colour, width) for y, colour, width in
                                                             ((31, BAND, 2.4), (26, UPPER, 1.4), (22, UPPER, 1), (12, BAND, 1.2), (8, BAND, .8)))


def twin_spark():
    spark = "M0-16Q1.6-1.6 12 0 1.6 1.6 0 16-1.6 1.6-12 0-1.6-1.6 0-16Z"
    return shape(spark, BAND, transform="translate(66 20)") + shape(spark, BAND, transform="translate(88 17) scale(.75)") + TOE


def solar_slant():
    return "".join(slash(x, 2 + i * 1.15, 26) for i, x in enumerate((18, 25, 33, 42.5, 54, 67.5))) + COUNTER


def acid_split():
    return shape("M46 45 54 33 48 27 60 18 54 11 66-2H102V45Z", BAND) + line("M40 45 48 33 42 27 54 18 48 11 60-2", BAND, 1.4)


def hyperwave():
    return waves(9, 5, 5.6, 2.2, BAND, 22, 6)


def volt_viper():
    scales = "".join(shape(f"M{x + 3.5 * (row % 2)} {3 + 4 * row}l3.2 2.6-3.2 2.6-3.2-2.6Z", HEEL) for row in range(8) for x in range(52, 102, 7))
    return scales + shape("M12 31 32 20 47 21 40 26 48 30 30 34Z", BAND) + shape(circle(33, 24.5, 1.4), UPPER)


def red_viper():
    return line("M22 30C34 20 44 38 54 26S66 4 78 12 88 34 102 22", HEEL, 7.4) + \
        line("M22 30C34 20 44 38 54 26S66 4 78 12 88 34 102 22", BAND, 2.2, stroke_dasharray="2 4") + shape("M12 29 27 23 26 35Z", HEEL)


def heritage():
    return shape("M47 45 62-2H74L60 45Z", BAND) + shape("M64 45 78-2H84L70 45Z", HEEL) + TOE + TAB


def mono_block():
    return shape("M50 45V-2H102V45Z", BAND) + shape("M-2 45V29H50V45Z", BAND)


def cell_shock():
    def cell(x, y, colour, size):
        return shape("M" + " ".join(f"{x + size * math.cos(math.radians(a)):.1f} {y + size * math.sin(math.radians(a)):.1f}"
                                    for a in range(0, 360, 60)) + "Z", colour)
    return "".join(cell(44 + 8 * i, 4 + 9.2 * j + 4.6 * (i % 2), BAND if (2 * i + j) % 5 == 0 else HEEL if (i + 2 * j) % 4 == 0 else SHADE, 4.6)
                   for i in range(8) for j in range(4))


def track_red():
    return "".join(line(f"M30 {34 - 3.4 * i}H72A{13 - i * .2} {11 - 2 * i} 0 0 0 84 {14 - 3 * i}V-4", BAND, 1.3) for i in range(4)) + COUNTER


def terrace_club():
    return "".join(shape(f"M{42 + 9 * i} {33 - 5.5 * i}H102v2.6H{42 + 9 * i}Z", BAND) for i in range(6)) + TOE + TAB


def chrome_dash():
    return "".join(shape(f"M{x} {y}H{x + long}L{x + long - 3} {y + 2.6}H{x - 3}Z", BAND if i % 3 else HEEL) for i, (x, y, long) in
                   enumerate(((60, 4, 36), (50, 10, 22), (78, 10, 24), (44, 16, 44), (34, 22, 24), (64, 22, 38), (24, 28, 50), (80, 28, 22))))


def neon_contour():
    return "".join(line(f"M{76 - 1.3 * s} 18C{76 - 1.2 * s} {18 - s} {76 + .5 * s} {18 - 1.1 * s} {76 + 1.2 * s} {18 - .3 * s}S"
                        f"{76 + .4 * s} {18 + .9 * s} {76 - .3 * s} {18 + .7 * s} {76 - 1.4 * s} {18 + .8 * s} {76 - 1.3 * s} 18Z", BAND, 1.3)
                   for s in (4, 9, 14, 19, 25, 32, 40))


def sky_ace():
    """An ace, and behind it the wing."""
    wing = "".join(shape(f"M74 {30 - 5 * i}C{56 + 3 * i} {31 - 5 * i} {38 + 7 * i} {28 - 4.6 * i} {26 + 9 * i} {21 - 4 * i}C{34 + 8 * i} {22 - 4.4 * i} {56 + 3 * i} {24 - 4.6 * i} 74 {25.6 - 5 * i}Z",
                         HEEL if i % 2 else BAND) for i in range(4))
    spade = "M82 3C87 10 96 13 96 20 96 26 88.6 27.6 84.4 23 84.6 27 86 29.6 88.4 31.4H75.6C78 29.6 79.4 27 79.6 23 75.4 27.6 68 26 68 20 68 13 77 10 82 3Z"
    ace = shape(spade, UPPER, stroke=UPPER, stroke_width=3.4) + shape(spade, HEEL)
    return wing + group(ace, transform="translate(12 5.4) scale(.84)") + TOE


def solar_burst():
    return rays(74, 19, 10, 60, 16, 5.5, HEEL) + shape(circle(74, 19, 8.4), BAND)


def moon_bloom():
    return shape("M82 4A15 15 0 1 0 92 28 12 12 0 1 1 82 4Z", BAND) + flower(84, 17, 13, HEEL, BAND) + flower(48, 27, 12, HEEL, BAND) + \
        dots(((58, 12), (54, 18), (38, 29), (97, 7)), 1.2, BAND)


def mecha_unit():
    return shape("M40 45 44 22 58 14 66 24 62 45Z", HEEL) + shape("M68 45 72 22 64 12 74 3H88L86 45Z", BAND) + \
        line("M72 22H87", UPPER, 1.4) + dots(((49, 25), (57, 21), (77, 10), (84, 10), (77, 30)), 1.3, UPPER) + TOE + COUNTER


def manga_riot():
    grid = "".join(shape(circle(40 + 4 * i + 2 * (j % 2), 4 + 3.6 * j, max(.2, 1.9 - .19 * i)), HEEL) for i in range(10) for j in range(9))
    return grid + rays(60, 20, 12, 70, 18, 2.2, BAND, -70, 140) + TOE


def leopard():
    def spot(x, y, chance):
        turn, size = chance.uniform(0, 360), chance.uniform(.9, 1.3)
        return line(circle(0, 0, 2.3), BAND, 1.7, stroke_dasharray="3.4 1.4", stroke_linecap="butt",
                    transform=f"translate({x:.1f} {y:.1f}) rotate({turn:.0f}) scale({size:.2f} {.8 * size:.2f})")
    return scatter(7, 90, spot, apart=7.6)


def tiger():
    """Here the shade is the black of the sole."""
    stripes = ((16, 19, 9), (28, 16, 11), (40, 12, 13), (52, 7, 16), (64, 2, 18), (76, 0, 20), (88, 0, 20))
    return "".join(
        shape(f"M{x} {y - 2}Q{x + 8} {y + long * .5} {x + 1} {y + long} {x + 12} {y + long * .6} {x + 6} {y - 2}Z", SHADE) +
        shape(f"M{x + 5} 36Q{x + 3} {33 - long * .5} {x + 9} {32 - long * .8} {x + 13} {32 - long * .4} {x + 12} 36Z", SHADE)
        for x, y, long in stripes) + waves(35, 1, 1, 3, BAND, 24, 1.6)


def thunder():
    return figure(emblems.BOLT, 74, 19.5, 26) + line("M20 33 50 22 46 30 64 26", BAND, 2.2) + COUNTER


# The tile of a design follows from its number, so that of a design with a picture stays empty.
DESIGNS = {1: courtline, 2: ion, 3: arc, 5: glacier, 6: ink, 7: cherry_drop, 8: mosaic, 9: afterglow, 11: twin_spark,
           12: solar_slant, 13: acid_split, 14: hyperwave, 201: volt_viper, 202: red_viper, 203: heritage, 204: mono_block,
           206: cell_shock, 207: track_red, 208: terrace_club, 209: chrome_dash, 210: neon_contour, 401: sky_ace,
           403: solar_burst, 404: moon_bloom, 405: mecha_unit, 406: manga_riot, 501: leopard, 502: tiger, 801: thunder}


# --- the other clubs ----------------------------------------------------------------------------------------------

def founders_court():
    return line("M46 31H98M46 27H98", BAND, 1.4) + figure(emblems.BALL, 76, 24, 17, HEEL) + TOE


def river_flight():
    return figure(emblems.EAGLE, 78, 20, 25) + waves(31, 2, 3.4, 1.2, HEEL, 14, 2.4)


def heatwave():
    return waves(12, 3, 7, 3, HEEL, 26, 6) + figure(emblems.FIREBALL, 80, 21, 23)


def undertow():
    return figure(emblems.WAVE, 74, 19.5, 26) + line("M20 33Q36 24 52 31", HEEL, 2.2)


def quickfire():
    return figure(emblems.FOX, 80, 20.5, 24) + "".join(slash(x, 2, 9, HEEL) for x in (40, 47, 54))


def ironclad():
    return "".join(shape(f"M{40 + 11 * i - 5.5 * (j % 2)} {3 + 8 * j}h10v7h-10Z", HEEL if (i + j) % 3 else BAND) for i in range(7) for j in range(4))


def venom_edge():
    return figure(emblems.COBRA, 80, 19.5, 26) + "".join(shape(f"M{x} 34l4-12 4 12Z", HEEL) for x in (30, 39, 48, 57))


def sentinel():
    return figure(emblems.TOWER, 78, 19.5, 26) + line("M34 35 52 8", BAND, 2.4) + line("M40 35 58 8", HEEL, 1.2)


def skyblade():
    return shape("M22 33 96 4 62 33Z", HEEL) + shape("M34 33 100 8 74 33Z", BAND) + line("M18 28 84 1", BAND, 1.2)


def eye_of_storm():
    return "".join(line(f"M{76 - r} 18A{r} {r * .72} 0 1 1 {76 + r * .3} {18 + r * .68}", BAND if i % 2 else HEEL, 2.2) for i, r in
                   enumerate((5, 10, 15, 20, 26, 33))) + dots(((76, 18),), 2.2)


def ghost_shift():
    return figure(emblems.HOOD, 82, 20.5, 24) + "".join(line(f"M{34 + 5 * i} 34Q{46 + 5 * i} 24 {48 + 5 * i} 8", HEEL, 2 - .4 * i) for i in range(4))


def colossus():
    steps = "".join(shape(f"M{20 + 9 * i} {33 - 3.4 * i:.1f}H66V{30.8 - 3.4 * i:.1f}H{20 + 9 * i}Z", HEEL) for i in range(5))
    return steps + figure(emblems.HELMET, 80, 20, 25) + TOE


def rise_again():
    return figure(emblems.PHOENIX, 76, 19.5, 26) + shape("M24 45Q30 28 44 24 38 30 44 32 50 26 56 24 48 34 52 45Z", HEEL)


def spin_velocity():
    return figure(emblems.BALL, 82, 22.5, 20) + "".join(line(f"M{32 + 4 * i} {31 - 6 * i}H{64 + i}", HEEL, 2) for i in range(4))


def pack_signal():
    return figure(emblems.WOLF, 82, 20.5, 24) + "".join(line(f"M{66 - r} {22 - r * .5}Q{60 - r} 24 {66 - r} {30 + r * .1}", HEEL, 1.8) for r in (4, 11, 18, 25))


def dragon_strike():
    return figure(emblems.DRAGON, 78, 19.5, 26) + "".join(shape(f"M{x} {y}l5 4-5 4-5-4Z", HEEL) for x, y in ((28, 25), (39, 23), (50, 18), (33, 30), (45, 28)))


def royal_court():
    return figure(emblems.CROWN, 76, 19.5, 26) + line("M22 31Q50 34 58 12", HEEL, 1.6) + line("M28 33Q56 35 64 8", HEEL, .9)


def summit_elite():
    return figure(emblems.APEX, 76, 19.5, 26) + line("M16 34 40 24 46 28 56 20", HEEL, 2)


CLUBS = (founders_court, river_flight, heatwave, undertow, quickfire, ironclad, venom_edge, sentinel, skyblade, eye_of_storm,
         ghost_shift, colossus, rise_again, spin_velocity, pack_signal, dragon_strike, royal_court, summit_elite)
