"""What is printed all over the shirts of single designs. Drawings are centimetres of a shirt that is laid flat, sleeves
and all: 80 wide and 60 high, the collar above the middle. A number stands on the chest from 17 to 30, on the back from
15 to 35 under the name; a slogan on the front from 34 to 37."""
import math
import random

import emblems
from emblems import CUT, INK, LIGHT, MARK, drawn, star_outline
from svg import circle, group, line, placed, shape, words

TRIM, ACCENT, SHADE, CLOTH = "#F00", "#0F0", "#00F", "#000"
SIZE = (80, 60)


def both(side):
    """The same from behind."""
    return side, side


def repeated(drawing, count, step_x, step_y=0):
    return "".join(group(drawing, transform=f"translate({i * step_x:.2f} {i * step_y:.2f})") for i in range(count))


def flipped(drawing):
    return drawing + group(drawing, transform="matrix(-1 0 0 1 80 0)")


def ribbon(start, end, waves, height, colour, width, phase=0):
    """A line that swings."""
    steps = 40
    points = ((start[0] + (end[0] - start[0]) * i / steps, start[1] + (end[1] - start[1]) * i / steps
               + height * math.sin(phase + math.tau * waves * i / steps)) for i in range(steps + 1))
    return line("M" + "L".join(f"{x:.2f} {y:.2f}" for x, y in points), colour, width)


def hill(level, height, waves, phase, colour):
    """Everything below a wavy line."""
    points = (f"{2 * i} {level + height * math.sin(phase + math.tau * waves * i / 40):.2f}" for i in range(41))
    return shape("M0 60L" + "L".join(points) + "L80 60Z", colour)


def star(x, y, size, colour, turn=0):
    return group(shape(star_outline(22, 50), colour),
                 transform=f"translate({x} {y}) rotate({turn}) scale({size / 100}) translate(-50 -54)")


def beast(strokes, x, y, size, figure=ACCENT, gap=CLOTH, bright=TRIM):
    return placed(x, y, size, drawn(strokes, {INK: figure, CUT: gap, LIGHT: bright, MARK: bright}))


# --- studio -------------------------------------------------------------------------------------------------------

def volt_vector():
    arrow = "M-6 62 34 30V36L74 4V-4L30 32V26L-6 54Z"
    side = shape(arrow, ACCENT) + repeated(line("M16 66 92 4", TRIM, 1.5), 4, 4, 2.2) + line("M-2 44 34 16", SHADE, 5)
    return side, group(side, transform="translate(0 8)")


def dusk_club():
    sun = shape(circle(40, 48, 13), ACCENT) + "".join(
        line(f"M20 {y}H60", CLOTH, width) for y, width in ((42, .8), (45, 1.3), (48, 1.8), (51.4, 2.4)))
    land = hill(53, 2, 1.5, 1, SHADE) + hill(55.5, 1.6, 2, 3, TRIM)
    return both(shape(circle(40, 48, 18), SHADE) + sun + land)


def club_86():
    bands = line("M0 39H80", TRIM, 4) + line("M0 43H80", ACCENT, 2.4) + line("M0 46H80", TRIM, 1.2)
    sleeves = flipped(line("M13.5 0V30", TRIM, 2.4) + line("M10.6 0V30", ACCENT, 1.4))
    return bands + sleeves + words("CLUB 86", 40, 54.5, 6.6, "college", TRIM, anchor="middle"), bands + sleeves


def sunfade():
    stripes = "".join(line(f"M0 {59 - 3.3 * i}H80", TRIM, max(3.1 - .27 * i, .1)) for i in range(11))
    sun = shape(circle(40, 22, 12.5), ACCENT)
    return both(sun + stripes)


def circuit():
    roads = ("M40 48V60", "M36 48V54L30 60", "M44 48V54L50 60", "M31 44H26L20 50V60", "M49 44H54L60 50V60",
             "M31 40H24L16 32V20L8 12", "M49 40H56L64 32V20L72 12", "M31 36H27L21 30V8", "M49 36H53L59 30V8")
    ends = ("M21 8h.01", "M59 8h.01", "M8 12h.01", "M72 12h.01", "M30 57h.01", "M50 57h.01")
    chip = shape("M31 33H49V48H31Z", ACCENT) + shape("M33.4 35.4H46.6V45.6H33.4Z", CLOTH)
    front = "".join(line(road, TRIM, 1.1) for road in roads) + "".join(line(end, ACCENT, 3.4) for end in ends) + chip
    back = "".join(line(road, TRIM, 1.1) for road in roads[3:]) + "".join(line(end, ACCENT, 3.4) for end in ends[:4])
    return front + placed(40, 40.5, 9, drawn(emblems.BOLT, dict.fromkeys((INK, LIGHT, MARK, CUT), ACCENT))), back


def twin_current():
    def side(phase):
        strands = [(TRIM, phase), (ACCENT, phase + math.pi)]
        return "".join(group(ribbon((-10, 0), (70, 0), 2.1, 7, colour, 4.6, turn) +
                             ribbon((-10, 0), (70, 0), 2.1, 7, SHADE, 1, turn + .5),
                             transform="translate(6 58) rotate(-34)") for colour, turn in strands)
    return side(0), side(1.5)


def heat_shift():
    levels = ((34, SHADE), (39, TRIM), (44.5, ACCENT), (49, CLOTH), (52, TRIM), (56, ACCENT))
    return both("".join(hill(level, 3.2, 2.2, i * .75, colour) for i, (level, colour) in enumerate(levels)))


def pink_circuit():
    track = "M-4 50H22Q30 50 30 42T38 34H52Q62 34 62 44T72 54H84"
    flag = "".join(shape(f"M{x} {y}h3v3h-3Z", ACCENT) for row, y in enumerate((0, 3, 6))
                   for x in range(3 * (row % 2), 80, 6))
    race = line(track, TRIM, 8) + line(track, CLOTH, 5) + line(track, ACCENT, .9, stroke_dasharray="3 2.4")
    return both(race + group(flag, transform="translate(0 57)") + flipped(line("M15 0 11 30", TRIM, 3)))


def solar_cut():
    rays = "".join(shape("M0 0 90 -6V6Z", TRIM if i % 2 else ACCENT, transform=f"translate(80 60) rotate({183 + 14 * i})")
                   for i in range(7))
    return both(rays + shape(circle(80, 60, 24), ACCENT) + shape(circle(80, 60, 20), CLOTH) +
                shape(circle(80, 60, 17), TRIM))


# --- internet club ------------------------------------------------------------------------------------------------

def aura_max():
    rings = "".join(line(f"M40 {25 - r * 1.05}a{r} {r * 1.05} 0 1 0 .01 0Z", colour, width) for r, colour, width in
                    ((13, ACCENT, 1.6), (17.5, TRIM, 2.6), (22, ACCENT, .9), (27, TRIM, 3.4), (33, TRIM, 1.4),
                     (40, ACCENT, .8)))
    return both(rings + star(26, 47, 5, ACCENT) + star(55, 50, 7, ACCENT) + star(48, 43, 3, TRIM))


def split_signal():
    waves = "".join(ribbon((40, y), (84, y), 2.5, 2.2, ACCENT, 1.3, y) for y in range(8, 60, 7))
    bars = "".join(shape(f"M{37 - 4 * i} {56 - 4.2 * i}h-2.6V58h2.6Z", TRIM) for i in range(4, -1, -1))
    return both(shape("M40 0H80V60H40Z", TRIM) + waves + bars)


def rave_keeper():
    shards = "M0 30 14 22 10 32 26 24 22 36 40 28 36 40 58 30 52 44 80 30V44L60 52 64 42 44 54 48 44 26 54 30 44 8 52Z"
    sleeves = "M0 0H19L9 8 17 13 5 18 14 24 0 30Z"
    dots = "".join(shape(circle(5 + 7.5 * i, 57 - 2 * (i % 2), 1.5), ACCENT) for i in range(11))
    return both(group(shape(shards, ACCENT), transform="translate(0 8)") + shape(shards, TRIM, transform="translate(0 5)") +
                flipped(shape(sleeves, TRIM) + line("M19 1 9 8 17 13 5 18 14 24", ACCENT, 1.2)) + dots)


def banana_block():
    banana = shape("M-5 -4C-4 3 2 6 7 3.6L7.4 5C2 10 -8 6 -7.4 -4.4L-6.4 -6.6-4.8 -6.4Z", ACCENT) + \
        line("M-5.8 -3.6C-5 3.4 1 7.4 6.8 4.6", SHADE, .6)
    places = ((12, 10, 10), (68, 12, 200), (27, 43, -15), (54, 44, 150), (40, 52, 60), (15, 52, 100), (66, 55, 20),
              (22, 27, 200), (59, 29, 70))
    blocks = shape("M0 39H80V60H0Z", TRIM)
    return both(blocks + "".join(group(banana, transform=f"translate({x} {y}) rotate({turn})") for x, y, turn in places))


def acid_club():
    squares = ""
    for column in range(16):
        for row in range(5):
            if (column + row) % 2:
                top = [(5 * (column + dx), 38 + 4.6 * (row + dy) + 2.2 * math.sin((column + dx) * .8)) for dx, dy in
                       ((0, 0), (1, 0), (1, 1), (0, 1))]
                squares += shape("M" + "L".join(f"{x:.2f} {y:.2f}" for x, y in top) + "Z", TRIM)
    smile = shape(circle(40, 48, 9.4), TRIM) + shape(circle(40, 48, 8.2), ACCENT) + \
        line("M35 50Q40 56 45 50", TRIM, 1.5) + line("M37.4 43.6v3M42.6 43.6v3", TRIM, 2)
    return squares + smile, squares


def quiet_flex():
    pins = repeated(line("M27 -2V64", TRIM, .55), 2, 1.8) + repeated(line("M51.2 -2V64", TRIM, .55), 2, 1.8)
    crest = line("M40 41 45 44.5V50Q45 53 40 55 35 53 35 50V44.5Z", ACCENT, .9) + line("M37.4 46 40 50.6 42.6 46", TRIM, 1)
    return pins + crest, pins


def aqua_system():
    bubbles = "".join(shape(circle(x, y, r), ACCENT) + shape(circle(x - r * .12, y - r * .12, r * .76), CLOTH) +
                      shape(circle(x - r * .35, y - r * .35, r * .2), TRIM)
                      for x, y, r in ((24, 41, 3.6), (31, 34, 1.7), (56, 39, 4.6), (48, 42, 2), (62, 28, 2.4), (18, 27, 2),
                                      (66, 15, 3), (13, 13, 3.2)))
    return both(hill(46, 2.4, 1.4, 0, SHADE) + hill(49, 2.6, 1.4, 1.6, TRIM) + hill(53, 2, 1.4, 3, ACCENT) +
                hill(55.5, 1.8, 1.4, 4, TRIM) + bubbles)


def after_hours():
    chance = random.Random(4)
    towers, x = "", 0
    while x < 80:
        width, high = chance.choice((5, 6, 7)), chance.uniform(9, 20)
        towers += shape(f"M{x} 60V{60 - high}H{x + width - .8}V60Z", SHADE)
        towers += "".join(shape(f"M{x + 1 + 1.8 * i} {59 - 2.6 * j}h1v-1.5h-1Z", ACCENT if chance.random() < .7 else TRIM)
                          for i in range(int(width / 2)) for j in range(int(high / 2.8)) if chance.random() < .62)
        x += width
    moon = shape(circle(62, 34, 5.4), TRIM) + shape(circle(64.4, 32.6, 4.6), CLOTH)
    return both(towers + moon + line("M0 59.4H80", TRIM, 1.2) + flipped(line("M10 0V30", TRIM, 1.8)))


def tiny_menace():
    head = shape("M22 62C20 48 26 39 40 39S60 48 58 62Z", TRIM)
    horns = flipped(shape("M28 43C24 40 24 36 25 33 29 35 32 37 34 40Z", ACCENT))
    eyes = flipped(shape(circle(33.4, 48, 4.2), ACCENT) + shape(circle(34.6, 48.6, 2.1), CLOTH)) + \
        flipped(line("M28 42.6 36.4 45.4", CLOTH, 1.5))
    mouth = shape("M31 54Q40 58 49 54 47 60 40 60T31 54Z", CLOTH) + \
        flipped(shape("M34 55.3 36.6 56 35.4 58.6Z", ACCENT))
    return horns + head + eyes + mouth, horns + head


# --- mascots ------------------------------------------------------------------------------------------------------

def ribbon_rally():
    bow = flipped(shape("M40 45C32 36 22 37 21 44 20 52 32 53 40 47Z", TRIM) + line("M24 44Q31 42 37 45", ACCENT, 1) +
                  shape("M39 47 27 61H35L41 49Z", TRIM)) + shape(circle(40, 46, 3.2), ACCENT)
    hearts = flipped("".join(shape("M0 3C-5 -1 -3 -4.6 0 -2.4 3 -4.6 5 -1 0 3Z", ACCENT, transform=f"translate({x} {y})")
                             for x, y in ((12, 8), (7, 17), (21, 30))))
    return both(flipped(ribbon((0, 34), (40, 42), 1, 1.6, ACCENT, 1.4)) + bow + hearts)


def star_hopper():
    hops = "".join(line(f"M{x} 58Q{x + 9} {top} {x + 18} 58", TRIM, 1.3, stroke_dasharray="2.2 2") for x, top in
                   ((-8, 34), (10, 26), (52, 24), (70, 34)))
    bunny = shape("M36.6 44C33 36 33.4 29 36 29S39.4 38 39.2 43Z", TRIM) + shape("M43.4 44C47 36 46.6 29 44 29S40.6 38 40.8 43Z",
                                                                               TRIM) + \
        shape(circle(40, 48, 6.8), TRIM) + line("M37.4 47v1.4M42.6 47v1.4", CLOTH, 1.5) + \
        line("M38.6 51.4Q40 52.6 41.4 51.4", CLOTH, .9)
    stars = star(10, 10, 8, ACCENT, 10) + star(70, 13, 8, ACCENT, -14) + star(23, 42, 7, ACCENT, -10) + \
        star(58, 41, 9, ACCENT, 16) + star(64, 55, 4, ACCENT) + star(15, 54, 5, ACCENT, 20)
    front = hops + bunny + stars
    return front, hops + stars


def turbo_froggy():
    frog = flipped(shape(circle(30.5, 43.4, 5.4), TRIM)) + shape("M20 52C20 44 28 42 40 42S60 44 60 52C60 61 50 63 40 63S20 61 20 52Z", TRIM) + \
        flipped(shape(circle(30.5, 43.2, 3.5), CLOTH) + shape(circle(31.4, 42.4, 1.2), ACCENT) +
                shape(circle(25.6, 52.4, 2), ACCENT)) + line("M30 53Q40 60 50 53", CLOTH, 1.5)
    speed = flipped("".join(line(f"M0 {y}H{end}", colour, width) for y, end, colour, width in
                            ((44, 17, TRIM, 1.6), (48, 14, ACCENT, 1.2), (52, 16, TRIM, 1.6), (56, 12, ACCENT, 1.2),
                             (8, 17, TRIM, 1.6), (12, 19, ACCENT, 1.2), (16, 15, TRIM, 1.6))))
    return frog + speed, speed + flipped(line("M0 40H80", TRIM, 1.6))


def cloud_cuddle():
    def cloud(x, y, size, face=True):
        puff = "".join(shape(circle(a, b, r), TRIM) for a, b, r in ((-7, 2, 4.4), (-2.4, -1.6, 5.6), (4, -.6, 5), (8.4, 2.6, 3.8)))
        puff += shape("M-7 2H9V6.4H-7Z", TRIM)
        if face:
            puff += line("M-4 1.4q1.2 1.4 2.4 0M2.6 1.4q1.2 1.4 2.4 0", CLOTH, .8) + line("M-.4 3.4q.9 .9 1.8 0", CLOTH, .7)
        return group(puff, transform=f"translate({x} {y}) scale({size})")
    clouds = cloud(25, 44, .8) + cloud(55, 48, 1) + cloud(36, 55, .7) + cloud(10, 11, .7, False) + cloud(71, 14, .7, False)
    return both(clouds + star(40, 42, 4, ACCENT) + star(66, 39, 5, ACCENT, 12) + star(17, 34, 4, ACCENT, -9) +
                star(20, 55, 3, ACCENT) + star(61, 28, 3, ACCENT))


# --- anime club ---------------------------------------------------------------------------------------------------

def sky_ace():
    wing = "".join(shape(f"M39 {44 + 3.6 * i}C{28 + i} {42 + 3 * i} {14 + 3 * i} {34 + 4.4 * i} {2 + 5 * i} {16 + 8 * i}"
                         f"C{4 + 5 * i} {32 + 6 * i} {20 + 3 * i} {46 + 3 * i} 39 {47 + 3.4 * i}Z", colour)
                   for i, colour in enumerate((TRIM, ACCENT, TRIM)))
    ace = star(40, 50, 13, ACCENT) + star(40, 50, 6, TRIM)
    return both(flipped(wing) + ace)


def moon_bloom():
    moon = shape(circle(40, 47, 11.4), TRIM) + shape(circle(45.4, 43.6, 9.6), CLOTH)
    petal = shape("M0 0C-2.6 -1.6 -2.4 -4.6 -.7 -5.4L0 -4.6 .7 -5.4C2.4 -4.6 2.6 -1.6 0 0Z", ACCENT)
    flower = "".join(group(petal, transform=f"rotate({72 * i})") for i in range(5)) + shape(circle(0, 0, .9), TRIM)
    bough = line("M80 26C70 30 62 40 50 42M68 32 62 28M60 38 58 34M0 28Q12 32 20 42M10 31 16 28", TRIM, .9)
    places = ((50, 42, 1), (57, 35, .8), (66, 31, 1.1), (62, 27, .7), (73, 27, .9), (20, 42, 1), (15, 28, .8), (9, 31, 1),
              (25, 54, .6), (60, 53, .7), (10, 9, 1), (70, 9, 1), (66, 17, .7), (15, 16, .6))
    blooms = "".join(group(flower, transform=f"translate({x} {y}) scale({size}) rotate({9 * x})") for x, y, size in places)
    return both(moon + bough + blooms)


def mecha_unit():
    plate = shape("M22 38H36L40 42V60H20V42Z", SHADE) + line("M20 43 23 39H35.6L39 42.4V58", TRIM, 1.1) + \
        line("M24 47H33M24 50H30", ACCENT, 1.2) + shape("M0 2H12L17 8V22L10 26H0Z", TRIM) + shape("M4 8H11V17H4Z", ACCENT)
    hazard = "".join(shape(f"M{x} 60 {x + 3.5} 55.4H{x + 7}L{x + 3.5} 60Z", TRIM) for x in range(-4, 84, 7))
    core = shape("M40 42 45 45V51L40 54 35 51V45Z", TRIM) + shape("M40 44.6 42.8 46.4V49.8L40 51.6 37.2 49.8V46.4Z", ACCENT)
    return flipped(plate) + core + hazard, flipped(plate) + hazard


def manga_riot():
    chance = random.Random(9)
    rays = ""
    for i in range(46):
        angle, near = math.tau * (i + chance.uniform(-.3, .3)) / 46, chance.uniform(17, 23)
        half = chance.uniform(.012, .034)
        rays += shape("M{:.1f} {:.1f}L{:.1f} {:.1f} {:.1f} {:.1f}Z".format(
            40 + near * math.cos(angle), 25 + near * math.sin(angle), 40 + 60 * math.cos(angle - half),
            25 + 60 * math.sin(angle - half), 40 + 60 * math.cos(angle + half), 25 + 60 * math.sin(angle + half)), TRIM)
    slash = shape("M12 60 30 40 34 44 66 36 50 50 46 46 24 60Z", ACCENT)
    return both(rays + slash)


# --- safari -------------------------------------------------------------------------------------------------------

def leopard_luxe():
    chance, spots = random.Random(2), []
    while len(spots) < 105:
        x, y = chance.uniform(0, 80), chance.uniform(0, 60)
        if all(math.hypot(x - a, y - b) > 5.1 for a, b, _ in spots):
            size, turn = chance.uniform(1.5, 2.1), chance.uniform(0, 360)
            pieces = line(f"M{size} 0A{size} {size * .8:.2f} 0 0 1 {-size * .7:.2f} {size * .6:.2f}", TRIM, 1.25) + \
                line(f"M{-size} {-size * .2:.2f}A{size} {size * .8:.2f} 0 0 1 {size * .6:.2f} {-size * .7:.2f}", TRIM, 1.25)
            spots.append((x, y, group(shape(circle(0, 0, round(size * .7, 2)), SHADE) + pieces,
                                      transform=f"translate({x:.1f} {y:.1f}) rotate({turn:.0f})")))
    # Lettering needs a calm ground.
    calm = [[(25, 55, 31.5, 39.5), (32, 48, 15, 32)], [(28, 52, 5, 37)]]
    return ["".join(spot for x, y, spot in spots if not any(a < x < b and c < y < d for a, b, c, d in side)) for side in calm]


def tiger_rush():
    chance, stripes = random.Random(6), ""
    for i in range(9):
        y, reach = 3 + 6.6 * i, chance.uniform(17, 25)
        wide = chance.uniform(2.2, 3.2)
        stripes += shape(f"M0 {y - wide}C12 {y - wide + 1} 24 {y + 3} {10 + reach} {y + 1.5}"
                         f"C24 {y + 5.5} 12 {y + wide + 1} 0 {y + wide - 1}Z", TRIM)
        if i % 2:
            stripes += shape(f"M{8 + reach} {y + 5}C{reach} {y + 7} {reach - 6} {y + 6.6} {reach - 10} {y + 5.4}"
                             f"C{reach - 5} {y + 5} {reach} {y + 5} {8 + reach} {y + 5}Z", ACCENT)
    return both(flipped(stripes))


# By the design's number.
SHIRTS = {2: volt_vector, 3: dusk_club, 5: club_86, 6: sunfade, 8: circuit, 10: twin_current, 11: heat_shift,
          12: pink_circuit, 13: solar_cut, 101: aura_max, 102: split_signal, 103: rave_keeper, 104: banana_block,
          105: acid_club, 106: quiet_flex, 107: aqua_system, 108: after_hours, 110: tiny_menace, 301: ribbon_rally,
          302: star_hopper, 303: turbo_froggy, 304: cloud_cuddle, 401: sky_ace, 404: moon_bloom, 405: mecha_unit,
          406: manga_riot, 501: leopard_luxe, 502: tiger_rush}
