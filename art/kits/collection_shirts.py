"""What the kits of the collections print all over their shirts, beneath the coloured print of `collection_prints`.
Measured as `shirts` are. Most wear their print on one breast and the number on the other, so that bold things lie below
30; the back keeps its middle free for the print."""
import math
import random

from emblems import BALL, CUT, INK, LIGHT, MARK, drawn
from shirts import ACCENT, CLOTH, SHADE, TRIM, both, flipped, hill, ribbon, star
from svg import circle, group, line, placed, shape

HEART = "M0 5C-7 -1 -6 -6.4 -3 -6.4 -1.2 -6.4 -.4 -5.4 0 -4 .4 -5.4 1.2 -6.4 3 -6.4 6 -6.4 7 -1 0 5Z"
# Left, right, top and bottom of what the chest needs for print and number, and the back for print, number and name.
CHEST, BACK = (22, 56, 8, 30), (22, 58, 4, 62)


def at(x, y, size, drawing, turn=0):
    return group(drawing, transform=f"translate({x:.2f} {y:.2f}) rotate({turn:.0f}) scale({size})")


def scattered(seed, apart, *free):
    """Places that keep a distance to each other, and out of what has to stay free."""
    chance, places = random.Random(seed), []
    for _ in range(4000):
        x, y = chance.uniform(0, 80), chance.uniform(0, 60)
        if all(math.hypot(x - a, y - b) > apart for a, b in places) and \
                not any(left < x < right and top < y < bottom for left, right, top, bottom in free):
            places.append((x, y))
    return places


def strewn(pieces, seed, apart, size, *free):
    """One piece after the other, each turned its own way."""
    return "".join(at(x, y, size, pieces[i % len(pieces)], 40 * math.sin(7 * x)) for i, (x, y) in
                   enumerate(scattered(seed, apart, *free)))


def sleeves(*bands):
    """Round both arms: each so far from the middle, in a colour and a width."""
    return flipped("".join(line(f"M{x} -2V26", colour, width) for x, colour, width in bands))


# --- idol ---------------------------------------------------------------------------------------------------------

def stage_star():
    beams = flipped(shape("M7 -4H14L46 62H20Z", SHADE))
    big = star(40, 46, 33, ACCENT) + star(40, 46, 28.6, CLOTH) + star(40, 46, 25, TRIM)
    small = flipped(star(11, 7, 6, TRIM) + star(5, 14, 4, ACCENT) + star(21, 34, 4.4, TRIM) + star(17, 47, 5, ACCENT))
    return beams + big + small, beams + small


def neon_encore():
    levels = [4 + round(5 + 3.4 * math.sin(i * 1.9) + 3 * math.cos(i * .8)) for i in range(20)]
    bars = "".join(shape(f"M{4 * i + .4} {59 - 2.1 * j:.1f}h3.2v-1.5h-3.2Z", TRIM if j > 5 else ACCENT)
                   for i, level in enumerate(levels) for j in range(level))

    def note(colour, wider):
        heads = "".join(shape(circle(x, y, 4 + wider), colour) for x, y in ((32.6, 51), (48.6, 47.4)))
        return heads + line("M35.4 51V35L51.4 31.4V47", colour, 2.4 + 2 * wider) + \
            shape("M35.4 34 51.4 30.4V36L35.4 39.6Z", colour, stroke=colour, stroke_width=2 * wider)
    return bars + note(CLOTH, 2.6) + note(ACCENT, 1.3) + note(TRIM, 0), bars


# --- kawaii -------------------------------------------------------------------------------------------------------

def lucky_cat():
    glow = "".join(shape("M0 0-3.4 -50H3.4Z", TRIM, transform=f"translate(40 52) rotate({20 * i})") for i in range(18))
    ears = flipped(shape("M23.6 47 24 31 36 38.4Z", CLOTH, stroke=ACCENT, stroke_width=1.5) + shape("M26.4 41.6 26.6 35.4 31.4 38.6Z", ACCENT))
    head = shape("M20 51C20 41 30 37 40 37S60 41 60 51 52 66 40 66 20 61 20 51Z", CLOTH, stroke=ACCENT, stroke_width=1.5)
    face = flipped(line("M29 49Q32.4 45 35.8 49", ACCENT, 1.5) + shape(circle(27.4, 53.2, 2.3), TRIM) +
                   line("M17 50 23 51M17 55 23 54", ACCENT, .9)) + shape("M38.4 51.4H41.6L40 53.4Z", ACCENT) + \
        line("M36 54.4Q38 57 40 54.4 42 57 44 54.4", ACCENT, 1.2) + shape(circle(40, 42, 1.9), ACCENT)
    calm = shape("M0 0H80V31Q40 27 0 31Z", CLOTH)
    trims = sleeves((13.4, ACCENT, 1.6), (10.6, TRIM, 2.2))
    cat = group(ears + head + face, transform="translate(40 60) scale(.88) translate(-40 -61.6)")
    return glow + calm + cat + trims, glow + calm + trims


def cloud_bunny():
    def clouds(level, colour, size):
        return "".join(shape(circle(x, level + 1.6 * math.sin(x), size + math.cos(2.3 * x)), colour) for x in range(0, 84, 8)) + \
            shape(f"M0 {level}H80V62H0Z", colour)
    ears = flipped(shape("M36.8 44C31 38 30.4 28.4 34 27.6 38 27 40 36 39.8 43Z", ACCENT) + shape("M36.6 40C33.6 36 33.4 31.4 34.6 31.2 36.4 31 37.6 36 37.8 40Z", TRIM))
    head = shape("M28 50C28 43 33 40 40 40S52 43 52 50 48 59 40 59 28 57 28 50Z", ACCENT)
    face = flipped(shape(circle(35.6, 48.6, 1.5), SHADE) + shape(circle(32.6, 51.6, 1.8), TRIM)) + line("M38.4 51Q40 52.6 41.6 51", SHADE, .9)
    puff = "".join(shape(circle(x, y, r), ACCENT) for x, y, r in ((7, 11, 3), (11, 9, 4), (15.4, 11.4, 2.8)))
    back = clouds(52, TRIM, 5)
    return back + ears + head + face + clouds(58.4, ACCENT, 4.2) + flipped(puff), back + clouds(58.4, ACCENT, 4.2) + flipped(puff)


# --- y2k ----------------------------------------------------------------------------------------------------------

def chrome_angel():
    spark = "M0 -5C.6 -1 1 -.6 5 0 1 .6 .6 1 0 5 -.6 1 -1 .6 -5 0 -1 -.6 -.6 -1 0 -5Z"
    sparks = "".join(at(x, y, size, shape(spark, colour)) for x, y, size, colour in
                     ((25, 28, .9, TRIM), (21, 37, .5, ACCENT), (57, 30, .7, ACCENT), (54, 25, .4, TRIM), (25, 55, .6, ACCENT), (55, 56, .9, TRIM)))
    return both(sparks + sleeves((14.8, TRIM, 2), (12, ACCENT, 1.6), (9.4, TRIM, 1.2)))


def pink_crush():
    pieces = [shape(HEART, SHADE), shape(HEART, ACCENT), shape(HEART, SHADE)]
    return both(strewn(pieces, 5, 8.4, .46, (20, 58, 8, 28), (21, 62, 28, 62)) + sleeves((13.4, TRIM, 2)))


# --- nocturne -----------------------------------------------------------------------------------------------------

def crimson_rose():
    """A hedge of thorns round the rose."""
    def thorny(path, thorns):
        return line(path, TRIM, 1.1) + "".join(shape("M-1.2 0 0 -3.2 1.2 0Z", TRIM, transform=f"translate({x} {y}) rotate({turn})") for x, y, turn in thorns)
    side = thorny("M25 63C20 56 29 50 24.6 43 21 37 25 33 23 28", ((24, 59.6, -60), (26, 51.4, 75), (24.8, 43.6, -60), (22.8, 37, -80), (24, 31, 90)))
    arm = thorny("M15.4 -3C11 4 18 9 13.4 16 11 20 14 24 13 28", ((13.6, 2.4, -80), (15.6, 9, 80), (13.2, 16.4, -70)))
    return both(flipped(side + arm))


def bone_court():
    ribs = "".join(line(f"M37.6 {y}C{30 - reach * .3} {y - 3} {25 - reach} {y - 1} {24.4 - reach} {y + 5.4}", TRIM, 2.5)
                   for y, reach in ((31, 3), (36, 4.2), (41, 4.2), (46, 2.8), (50.6, 0)))
    spine = "".join(shape(f"M37.6 {y}h4.8v3.2h-4.8Z", TRIM, stroke=TRIM, stroke_width=.8, stroke_linejoin="round") for y in (29, 33.8, 38.6, 43.4, 48.2, 53, 57.6))
    shoulder = line("M36 10C30 8 24 9 19 6", TRIM, 2.2)
    arm = line("M9 7H1M9 11.6H1", TRIM, 2.2) + "".join(shape(circle(x, y, 1.9), TRIM) for x, y in ((18, 5), (18.6, 8), (10, 6.4), (10, 11)))
    return flipped(ribs) + spine + flipped(shoulder + arm), flipped(arm)


# --- orbit --------------------------------------------------------------------------------------------------------

def alien_acid():
    """Acid runs down from the shoulders."""
    chance, path, x = random.Random(12), "M-2 -4V9", -2
    while x < 82:
        free = 24 < x < 54
        deep = chance.uniform(5, 6.4) if free else chance.uniform(16, 40) if 16 < x < 64 else chance.uniform(9, 20)
        path += f"V{deep:.1f}a1.9 1.9 0 0 0 3.8 0V{6 if free else 8.6}a1.5 1.5 0 0 1 3 0"
        x += 6.8
    drips = shape(path + "V-4Z", TRIM)
    pool = hill(52, 1.8, 1.6, .6, TRIM) + "".join(shape(circle(x, y, r), colour) for x, y, r, colour in (
        (28, 47, 2.4, TRIM), (33.4, 43, 1.3, TRIM), (50, 46.4, 1.8, TRIM), (55, 41, 1.1, TRIM), (42, 48.4, 1.1, TRIM),
        (25, 55.4, 1.9, CLOTH), (37, 56.4, 2.4, CLOTH), (50, 55.2, 1.7, CLOTH), (57, 57, 1.3, CLOTH), (14, 56, 2, CLOTH), (68, 55.6, 2, CLOTH)))
    return both(drips + pool)


def stardust():
    chance, dust = random.Random(3), ""
    for i in range(210):
        along = chance.uniform(0, 1)
        off = chance.gauss(0, 1)
        x, y = 2 + 78 * along + off * 3, 62 - 56 * along + off * 7
        if CHEST[0] - 2 < x < CHEST[1] and CHEST[2] < y < CHEST[3] - 1:
            continue
        size = chance.choice((.5, .6, .8, 1)) * max(.5, 1.3 - abs(off) * .5)
        dust += shape(circle(round(x, 1), round(y, 1), round(size, 2)), chance.choice((TRIM, ACCENT, ACCENT, SHADE)))
    sparks = "".join(at(x, y, size, shape("M0 -5C.5 -1 1 -.5 5 0 1 .5 .5 1 0 5 -.5 1 -1 .5 -5 0 -1 -.5 -.5 -1 0 -5Z", colour)) for x, y, size, colour in
                     ((27, 37, 1, TRIM), (36, 47, .7, ACCENT), (22, 52, 1.1, ACCENT), (11, 9, .9, TRIM), (69, 10, 1, ACCENT), (60, 33, .6, TRIM), (34, 56, .6, TRIM)))
    return both(dust + sparks)


# --- candy --------------------------------------------------------------------------------------------------------

def gummy_riot():
    """Arms are sticks of candy."""
    twists = "".join(line(f"M{x} -4 {x + 9} 30", colour, 2.6) for x, colour in ((-8, TRIM), (-2.6, ACCENT), (2.8, TRIM), (8.2, ACCENT)))
    drops = "".join(shape(circle(x, y, r), SHADE) for x, y, r in ((22, 33, 2), (25, 27, 1.2), (58, 33, 2), (55.6, 28, 1.2), (40, 31, 1.4)))
    return both(flipped(twists) + shape("M17.4 -4H62.6V62H17.4Z", CLOTH) + drops)


def cherry_pop():
    pair = line("M-2.6 2C-2.2 -1.6 0 -4.6 3 -6.4M3.8 2.6C4 -1 3.8 -4 3 -6.4", ACCENT, 1) + shape("M3 -6.4C5.6 -9.2 9 -8.2 9.8 -6 7.6 -4.4 5 -4.6 3 -6.4Z", ACCENT) + \
        "".join(shape(circle(x, y, 3.4), TRIM) + line(f"M{x - 1.9} {y - .8}q.4 -1.2 1.7 -1.5", CLOTH, .8) for x, y in ((-3, 4.6), (4.2, 5.2)))
    places = ((27.6, 37.6), (47, 37.6), (37.4, 50.6), (56.6, 50.6), (18, 50.6), (66, 37.6), (8.6, 37.6))
    bands = sleeves((13.8, ACCENT, 1.4), (10.8, TRIM, 2.6))
    return "".join(at(x, y, 1, pair, 10 * math.sin(x)) for x, y in places) + bands, "".join(at(x, y, 1, pair) for x, y in places if not 22 < x < 60) + bands


# --- retro '92 ----------------------------------------------------------------------------------------------------

def sunset_serve():
    sun = shape(circle(40, 47, 15.4), ACCENT) + "".join(line(f"M20 {y}H60", CLOTH, width) for y, width in ((44, .7), (47, 1.1), (50.2, 1.5), (53.6, 1.9)))
    sea = hill(55.4, 1.1, 4, 0, TRIM) + ribbon((0, 57.6), (80, 57.6), 4, .7, CLOTH, .8)
    bird = "".join(line(f"M{x} {y}q2 -2.4 3.6 0 1.6 -2.4 3.6 0", TRIM, .9) for x, y in ((20, 36), (54, 33.6)))
    bands = sleeves((14.6, TRIM, 2), (11.8, ACCENT, 2), (9, TRIM, 1))
    return sun + sea + bird + bands, sea + bands


def rally_club():
    zig = line("M-5 1.6 -2.5 -1.6 0 1.6 2.5 -1.6 5 1.6", ACCENT, 1.3)
    wave = line("M-5 0q1.7 -3.4 3.4 0t3.4 0 3.4 0", TRIM, 1.3)
    pieces = [zig, shape("M-3 2.6 0 -3 3 2.6Z", TRIM), wave, shape("M-3.4 1.6a3.4 3.4 0 0 1 6.8 0Z", ACCENT),
              line("M-2.2 0H2.2M0 -2.2V2.2", TRIM, 1.3), line(circle(0, 0, 2), ACCENT, 1.2)]
    ball = shape(circle(40, 46, 12.4), CLOTH) + placed(40, 46, 23, drawn(BALL, {INK: TRIM, CUT: CLOTH, LIGHT: TRIM, MARK: TRIM}))
    return strewn(pieces, 8, 9, .95, CHEST, (26, 54, 30, 60)) + ball, strewn(pieces, 8, 9, .95, BACK)


# --- anime club ---------------------------------------------------------------------------------------------------

def neon_ronin():
    """A helmet with its mask, before two swords."""
    blades = flipped(line("M14 61 68 31", SHADE, 2) + line("M17.6 54.4 21 60.4", TRIM, 1.5))
    horns = shape("M40 41C33 40 24 36.6 22.6 28 27.6 33 34.4 35 40 35S52.4 33 57.4 28C56 36.6 47 40 40 41Z", ACCENT)
    bowl = shape("M26 46.6C26 38.4 32 35.4 40 35.4S54 38.4 54 46.6L60 51.8 55.4 54 53 50H27L24.6 54 20 51.8Z", TRIM) + line("M40 37V45.6M34 38 32.6 45.6M46 38 47.4 45.6", SHADE, .9)
    mask = shape("M27.6 49H52.4L51 56 45.4 60.4H34.6L29 56Z", SHADE) + flipped(shape("M30.6 50.8 38 52.8 37.2 54.8 31.8 53.8Z", ACCENT)) + \
        line("M35.6 57.4H44.4", TRIM, 1.3)
    return blades + mask + horns + bowl + shape("M37.4 36.4H42.6L40 31.4Z", ACCENT), blades


def solar_burst():
    def ray(i, near, far, half, colour):
        return shape(f"M{-half} {-near}L0 {-far} {half} {-near}Z", colour, transform=f"translate(40 46) rotate({i})")
    glow = "".join(shape("M0 0-4 -70H4Z", SHADE, transform=f"translate(40 46) rotate({15 * i})") for i in range(24))
    rays = "".join(ray(30 * i, 9, 18 if abs(i - 6) < 4.5 else 15, 2.2, TRIM) + ray(30 * i + 15, 9, 13.4, 1.8, ACCENT) for i in range(12))
    sun = shape(circle(40, 46, 9), TRIM) + shape(circle(40, 46, 6.6), ACCENT)
    return glow + rays + sun, glow


# --- arcade -------------------------------------------------------------------------------------------------------

def rainbow_rush():
    bows = "".join(line(f"M{40 - r} 64V62A{r} {r} 0 0 1 {40 + r} 62V64", colour, 3.1) for r, colour in
                   ((29, ACCENT), (25.4, TRIM), (21.8, SHADE), (18.2, ACCENT), (14.6, TRIM), (11, SHADE)))
    return both(bows + sleeves((14.6, ACCENT, 2), (12, TRIM, 2), (9.4, SHADE, 2)))


# --- atelier ------------------------------------------------------------------------------------------------------

def ivory_club():
    """A pullover for the lawn: bands at neck, waist and cuffs."""
    neck = line("M23 -6 40 9.4 57 -6", TRIM, 2.2) + line("M19.6 -6 40 12.4 60.4 -6", ACCENT, 1)
    waist = line("M0 50.4H80", ACCENT, 1.2) + line("M0 53.4H80", TRIM, 2.8) + line("M0 56.6H80", ACCENT, 1.2)
    twists = "".join(line("M{0} {1}q2 1.9 0 3.8t0 3.8M{2} {1}q-2 1.9 0 3.8t0 3.8".format(x, y, x + 1.9), SHADE, .45) for x in (23, 31.5, 39, 46.6, 55) for y in (31, 38.6)) + \
        "".join(line("M{0} {1}q2 1.9 0 3.8t0 3.8M{2} {1}q-2 1.9 0 3.8t0 3.8".format(x, y, x + 1.9), SHADE, .45) for x in (20.6, 57.4) for y in (15.8, 23.4))
    cuffs = sleeves((13.8, TRIM, 2.2), (11.2, ACCENT, 1))
    return neck + waist + twists + cuffs, waist + cuffs


def porcelain():
    petal = shape("M0 -2C-3.6 -5 -3.6 -9.6 0 -12.4 3.6 -9.6 3.6 -5 0 -2Z", TRIM) + line("M0 -3.4V-9.4", CLOTH, .8)
    flower = "".join(group(petal, transform=f"rotate({45 * i})") for i in range(8)) + shape(circle(0, 0, 2.6), CLOTH) + shape(circle(0, 0, 1.7), ACCENT)
    scroll = line("M30.6 47C27 39 20.6 40 21 44.6 21.4 48 25.6 47.8 25.2 45M31 50C26 54.4 20 53.4 14 49M22 40C18 35 12 36 8 41", TRIM, 1.1) + \
        "".join(shape("M0 0C1 -3.6 4.4 -5 7 -4 6 -.6 3.4 1.2 0 0Z", TRIM, transform=f"translate({x} {y}) rotate({turn})") for x, y, turn in
                ((27.4, 41, -60), (26, 53.4, 150), (18, 52, -20), (22, 39.6, -80), (13, 37, -60), (11, 47, 80)))
    border = line("M0 56.6H80", TRIM, .8) + "".join(shape(f"M{x} 60.4a3 3 0 0 1 6 0Z", TRIM) + shape(circle(x + 3, 59.8, 1), CLOTH) for x in range(-1, 80, 6))
    cuffs = sleeves((14.6, TRIM, .7), (8.6, TRIM, .7)) + flipped("".join(shape(f"M11.6 {y}l1.9 2.4-1.9 2.4-1.9-2.4Z", TRIM) for y in range(-2, 26, 5)))
    return at(40, 44, .86, flower) + flipped(scroll) + border + cuffs, flipped(scroll) + border + cuffs


# --- coastal ------------------------------------------------------------------------------------------------------

def palmera():
    frond = "M0 0C12 -16 34 -16 46 2 40 -2 36 -1 35 3 30 -4 26 -2 25 2 20 -4 16 -2 15 2 9 -3 4 -1 0 0Z"

    def palm(x, y, size, foot, colour):
        crown = "".join(shape(frond, colour, transform=f"translate({x} {y}) rotate({turn}) scale({size * side} {size})") for turn, side in
                        ((-62, 1), (-22, 1), (18, 1), (62, -1), (22, -1), (-18, -1)))
        return line(f"M{x} {y}Q{x + .25 * (x - foot)} {y + 12} {foot} 63", colour, 7 * size) + crown
    sun = shape(circle(47, 42.4, 7.4), ACCENT)
    trees = palm(34, 41.4, .27, 38, TRIM) + palm(52, 48, .2, 50, TRIM)
    wood = palm(12, 40, .27, 15, TRIM) + palm(68, 42, .25, 65, TRIM) + hill(57, .8, 3, 0, TRIM)
    arms = flipped("".join(shape(frond, TRIM, transform=f"translate(13 8) rotate({turn}) scale(.25)") for turn in (0, 60, 120, 180, 240, 300)))
    return sun + trees + wood + arms, wood + arms


def tidal():
    wave = "M2 92C6 50 26 14 62 12 84 12 98 28 96 46 92 38 86 36 80 38 84 42 84 48 80 52 76 44 66 42 60 48 50 60 62 78 98 78V100H2Z"
    foam = "M14 88C18 56 34 28 60 22M27 90C29 66 40 44 57 35M41 92C40 74 42 60 50 50"
    big = group(shape(wave, TRIM, stroke=CLOTH, stroke_width=4) + line(foam, CLOTH, 4.4), transform="translate(20 30.4) scale(.32)")
    sun = shape(circle(51, 37.4, 5.6), ACCENT)
    sea = hill(54, 1.3, 3, 2, TRIM) + ribbon((0, 57.6), (80, 57.6), 4, 1, CLOTH, 1.1)
    bands = flipped(ribbon((13.4, -2), (13.4, 26), 3, 1.1, TRIM, 1.6) + ribbon((10, -2), (10, 26), 3, 1.1, TRIM, 1))
    return sun + big + sea + bands, sea + bands


# --- halloween ----------------------------------------------------------------------------------------------------

BAT = "M0 -1.6 1 -3.4 1.6 -1.4C3.6 -3.6 7 -4 10 -1.6 7.6 -1.6 6.8 0 6.8 1.4 5 .4 3.4 1 2.8 2.8 1.6 2 .6 2.8 0 4.4 -.6 2.8 -1.6 2 -2.8 2.8 -3.4 1 -5 .4 -6.8 1.4 -6.8 0 -7.6 -1.6 -10 -1.6 -7 -4 -3.6 -3.6 -1.6 -1.4L-1 -3.4Z"


def web(x, y, reach, colour):
    """In a corner, its threads down and to the side."""
    angles = [math.radians(a) for a in (-8, 16, 40, 64, 88, 112)]
    threads = "".join(line(f"M{x} {y}L{x + reach * math.cos(a):.1f} {y + reach * math.sin(a):.1f}", colour, .7) for a in angles)
    for ring in (.34, .6, .86):
        spots = [(x + reach * ring * math.cos(a), y + reach * ring * math.sin(a)) for a in angles]
        path = f"M{spots[0][0]:.1f} {spots[0][1]:.1f}"
        for (a, b), (c, d) in zip(spots, spots[1:]):
            path += f"Q{.5 * (a + c) * .9 + x * .1:.1f} {.5 * (b + d) * .9 + y * .1:.1f} {c:.1f} {d:.1f}"
        threads += line(path, colour, .7)
    return threads


def pumpkin_riot():
    webs = web(17, -1, 21, TRIM)
    bats = "".join(at(x, y, size, shape(BAT, TRIM), turn) for x, y, size, turn in
                   ((54, 9.6, .52, 12), (58, 32, .5, -14), (23, 33, .46, 16), (69, 12, .6, 0), (8, 12, .6, 0), (66, 46, .6, 20), (14, 46, .6, -20)))
    return both(webs + bats)


def moonhex():
    bats = "".join(at(x, y, size, shape(BAT, ACCENT), turn) for x, y, size, turn in
                   ((25.4, 12.6, .6, -12), (55, 16, .5, 14), (57, 31, .62, -10), (23, 34, .52, 14), (69, 11, .6, 0), (10, 11, .6, 0), (65, 50, .6, 20), (15, 50, .6, -20)))
    return both(bats + star(54, 8, 3, TRIM) + star(26, 22, 2.6, TRIM) + star(57, 24, 2.4, TRIM) + star(22, 27.6, 2.6, TRIM) + star(24, 56, 3, TRIM) + star(57, 55, 3, TRIM))


# By the design's number.
SHIRTS = {601: stage_star, 602: neon_encore, 603: lucky_cat, 604: cloud_bunny, 605: chrome_angel, 606: pink_crush,
          607: crimson_rose, 608: bone_court, 609: alien_acid, 610: stardust, 611: gummy_riot, 612: cherry_pop,
          613: sunset_serve, 614: rally_club, 701: neon_ronin, 702: solar_burst, 703: rainbow_rush, 705: ivory_club,
          706: porcelain, 707: palmera, 708: tidal, 1101: pumpkin_riot, 1102: moonhex}
