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
    """An arrow that strikes like lightning."""
    bolt, head = "M12 61 35 47.6 29.6 43.4 50 34.4", shape("M47.2 41.4 44.6 30.2 61 30Z", "{0}", stroke="{0}", stroke_width="{1}")
    speed = "".join(line(f"M{x} 62 {x + 34} {40.6}", SHADE, 1.3) for x in (26, 31, 36, 41, 46))
    arrow = "".join(line(bolt, colour, 5 + width, stroke_linejoin="miter") + head.format(colour, width)
                    for colour, width in ((CLOTH, 5.4), (TRIM, 2.8), (ACCENT, 0)))
    bands = flipped(line("M14.4 -2 11 26", ACCENT, 2.6) + line("M10.6 -2 7.4 26", TRIM, 1.2))
    return speed + arrow + bands, speed + bands


def dusk_club():
    """The last light behind the hills."""
    def ridge(tops, colour):
        return shape("M0 62L" + "L".join(f"{x} {y}" for x, y in tops) + "L80 62Z", colour)
    sun = shape(circle(43, 44, 10.4), ACCENT) + "".join(line(f"M28 {y}H60", CLOTH, width) for y, width in ((41, .6), (44, 1), (47, 1.4)))
    land = ridge(((0, 47), (12, 40), (22, 46), (31, 42.4), (42, 50), (54, 43), (64, 48), (72, 42), (80, 46)), SHADE) + \
        ridge(((0, 51), (10, 55), (24, 47.6), (36, 54.6), (47, 50), (58, 56), (70, 50), (80, 54)), TRIM) + \
        ridge(((0, 60), (18, 55.6), (34, 59.4), (52, 56.4), (68, 60), (80, 57)), CLOTH)
    birds = "".join(line(f"M{x} {y}q1.7 -2 3 0 1.3 -2 3 0", ACCENT, .8) for x, y in ((24, 36), (30.6, 33.4)))
    return both(sun + land + birds + flipped(line("M14 -2V26", ACCENT, 1.6) + line("M11.2 -2V26", TRIM, 1.6)))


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
    """Tongues of fire, one behind the other."""
    def tongues(foot, height, wide, start, colour):
        flame = "M0 62V{0:.1f}C{1} {2:.1f} {3} {4:.1f} {5} {6:.1f} {7} {8:.1f} {9} {10:.1f} {11} {0:.1f}V62Z"
        return "".join(group(shape(flame.format(foot, .1 * wide, foot - .4 * high, .75 * wide, foot - .5 * high, .62 * wide, foot - high, .95 * wide,
                                                foot - .72 * high, 1.15 * wide, foot - .3 * high, 1.05 * wide), colour), transform=f"translate({start + i * wide:.1f} 0)")
                       for i, high in ((i, height * (1, .72, .88)[i % 3]) for i in range(int(86 / wide))))
    return both(tongues(49, 18, 11, -5, SHADE) + tongues(54, 16.4, 11, -1, TRIM) + tongues(58.4, 13, 9.4, -4, ACCENT))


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
    waves = "".join(ribbon((40, y), (84, y), 2.5, 1.9, ACCENT, 1.3, .4 * y) for y in (5, 12, 19, 26, 42, 48.6, 55))
    bars = "".join(shape(f"M{36.4 - 4.4 * i} {57 - 3.9 * (5 - i)}h-3.2V58h3.2Z", TRIM) for i in range(5))
    return both(shape("M40 0H80V60H40Z", TRIM) + waves + bars)


def rave_keeper():
    """As goalkeepers dared to dress in those days."""
    shards = "M-2 50 12 38.4 9.6 47.4 25 38.6 21 49 39 38.8 36 48 56 38.6 50 52 70 40 67 49 82 39V50L66 60 69 51 49 63 53 54 33 62 37 53 16 63 20 53 -2 62Z"
    sleeves = "M0 0H19L9 8 17 13 5 18 14 24 0 30Z"
    dots = "".join(shape(circle(3 + 6.2 * i, 59 - 2.6 * (i % 2), 1.2), TRIM) for i in range(13))
    return both(group(shape(shards, ACCENT), transform="translate(1.6 2.4)") + shape(shards, TRIM) + dots +
                flipped(shape(sleeves, TRIM) + line("M19 1 9 8 17 13 5 18 14 24", ACCENT, 1.4)))


def banana_block():
    """Bananas before a blue wall."""
    body = "M-7.4 -8.4C-9.4 1 -2.6 8.4 8.6 7.2L9.4 5.4C2.4 4.4 -3 -.4 -4.4 -8Z"
    banana = shape(body, CLOTH, stroke=SHADE, stroke_width=2.2) + shape(body, CLOTH) + line("M-6 -6.6C-6.4 .4 -.6 5.4 7.4 6.1", ACCENT, .8) + \
        shape("M-7.7 -11.4H-5L-4.3 -7.6H-7.6Z", SHADE) + shape(circle(9, 6.3, 1.1), SHADE)
    bricks = "".join(line(f"M{x + (5 if row % 2 else 0)} {38.6 + 5.2 * row}v5.2", SHADE, .5) for row in range(5) for x in range(0, 80, 10)) + \
        "".join(line(f"M0 {43.8 + 5.2 * row}H80", SHADE, .5) for row in range(4))
    places = ((46.4, 49, 0, .98), (39.4, 50, 22, .98), (31, 50, 44, .98), (12, 50, 100, .9), (68, 50, -40, .9))
    return both(shape("M0 38.4H80V62H0Z", TRIM) + bricks + "".join(
        group(banana, transform=f"translate({x} {y}) rotate({turn}) scale({size})") for x, y, turn, size in places) +
        flipped(line("M14 -2V26", TRIM, 2.6)))


def acid_club():
    squares = ""
    for column in range(16):
        for row in range(5):
            if (column + row) % 2:
                top = [(5 * (column + dx), 38 + 4.6 * (row + dy) + 2.2 * math.sin((column + dx) * .8)) for dx, dy in
                       ((0, 0), (1, 0), (1, 1), (0, 1))]
                squares += shape("M" + "L".join(f"{x:.2f} {y:.2f}" for x, y in top) + "Z", TRIM)
    smile = shape(circle(40, 49, 12), CLOTH) + shape(circle(40, 49, 9.6), TRIM) + shape(circle(40, 49, 8.3), CLOTH) + \
        line("M34.6 51Q40 57.4 45.4 51", TRIM, 1.5) + line("M37.2 44.4v3M42.8 44.4v3", TRIM, 2.1)
    return squares + smile, squares


def quiet_flex():
    pins = flipped(line("M23.6 -2V64", TRIM, .55) + line("M21.8 -2V64", TRIM, .55))
    crest = line("M40 40.6 46.4 43.4V49.6Q46.4 54.4 40 57.4 33.6 54.4 33.6 49.6V43.4Z", ACCENT, 1.1) + line("M36.6 46 40 52.4 43.4 46", TRIM, 1.3)
    return pins + crest, pins


def aqua_system():
    """A drop over waves."""
    drop = shape("M40 37.6C44 43.4 46.6 46 46.6 49.4A6.6 6.6 0 0 1 33.4 49.4C33.4 46 36 43.4 40 37.6Z", TRIM) + \
        line("M36 49.6A4 4 0 0 0 39.4 53.4", ACCENT, 1.3)
    bubbles = "".join(line(circle(x, y, r), TRIM, .8) + shape(circle(x - .3 * r, y - .35 * r, round(.24 * r, 2)), TRIM) for x, y, r in
                      ((27, 44, 2.8), (31, 39.4, 1.3), (53, 43, 3.2), (50, 39, 1.2), (19, 37, 2), (62, 36, 2.2), (9, 10, 2.6), (71, 10, 2.6), (14, 16, 1.5), (66, 16, 1.5)))
    return both(hill(50.4, 1.9, 2.4, 0, SHADE) + hill(53.2, 1.7, 2.4, 1.7, ACCENT) + hill(55.6, 1.5, 2.4, 3.2, TRIM) + drop + bubbles)


def after_hours():
    chance = random.Random(4)
    towers, x = "", 0
    while x < 80:
        width, high = chance.choice((5, 6, 7)), chance.uniform(10, 20.4)
        towers += shape(f"M{x} 60V{60 - high}H{x + width - .8}V60Z", SHADE)
        towers += "".join(shape(f"M{x + 1 + 1.8 * i} {59 - 2.6 * j}h1v-1.5h-1Z", ACCENT if chance.random() < .7 else TRIM)
                          for i in range(int(width / 2)) for j in range(int(high / 2.8)) if chance.random() < .62)
        x += width
    moon = shape(circle(49.4, 29, 3.4), TRIM) + shape(circle(51, 28, 2.9), CLOTH)
    return both(towers + moon + line("M0 59.4H80", TRIM, 1.2) + flipped(line("M10 0V30", TRIM, 1.8)))


def tiny_menace():
    head = shape("M22 64C20 51 27 43.4 40 43.4S60 51 58 64Z", TRIM)
    horns = flipped(shape("M27.4 48C23 45 23 41 24.4 38.4 28 40.2 31.4 42 33.6 45Z", ACCENT))
    eyes = flipped(shape(circle(33.4, 50.6, 3.9), ACCENT) + shape(circle(34.6, 51.2, 2), CLOTH)) + \
        flipped(line("M27.6 45.8 36.6 48.4", CLOTH, 1.5))
    mouth = shape("M31.6 55.6Q40 58.4 48.4 55.6 46.6 60.4 40 60.4T31.6 55.6Z", CLOTH) + \
        flipped(shape("M34.2 56.4 36.8 57 35.6 59.4Z", ACCENT))
    return horns + head + eyes + mouth, horns + head


# --- mascots ------------------------------------------------------------------------------------------------------

def ribbon_rally():
    bow = flipped(shape("M40 45C32 36 22 37 21 44 20 52 32 53 40 47Z", TRIM) + line("M24 44Q31 42 37 45", ACCENT, 1) +
                  shape("M39 47 27 61H35L41 49Z", TRIM)) + shape(circle(40, 46, 3.2), ACCENT)
    hearts = flipped("".join(shape("M0 3C-5 -1 -3 -4.6 0 -2.4 3 -4.6 5 -1 0 3Z", ACCENT, transform=f"translate({x} {y})")
                             for x, y in ((12, 8), (7, 17), (21, 30))))
    return both(flipped(ribbon((0, 34), (40, 42), 1, 1.6, ACCENT, 1.4)) + bow + hearts)


def star_hopper():
    """A rabbit in great leaps from star to star."""
    hops = "".join(line(f"M{x} 60Q{x + 9} {top} {x + 18} 60", ACCENT, 1.1, stroke_dasharray="2.2 2") for x, top in ((-4, 40), (10, 36), (52, 36), (66, 40)))
    ears = flipped(shape("M36.8 48.4C32.6 43 32.4 38.2 34.8 38.2S39.2 43.6 39.4 47.6Z", TRIM) + shape("M36.8 46C34.8 43 34.6 40.2 35.2 40.2S37.6 43 37.8 45.4Z", CLOTH))
    bunny = ears + shape("M30.6 53.4C30.6 48.6 35 46.6 40 46.6S49.4 48.6 49.4 53.4 46 59.6 40 59.6 30.6 58.2 30.6 53.4Z", TRIM) + \
        line("M36.4 51.8v1.6M43.6 51.8v1.6", CLOTH, 1.8) + line("M38.4 55.8Q40 57.2 41.6 55.8", CLOTH, 1)
    stars = star(10, 9, 8, ACCENT, 10) + star(70, 10, 8, ACCENT, -14) + star(24.4, 42, 8, ACCENT, -10) + star(56, 41, 9.4, ACCENT, 16) + star(61, 54, 5, ACCENT) + \
        star(18, 53, 5, ACCENT, 20)
    return hops + bunny + stars, hops + stars


def turbo_froggy():
    frog = flipped(shape(circle(30.5, 43.4, 5.4), TRIM)) + shape("M20 52C20 44 28 42 40 42S60 44 60 52C60 61 50 63 40 63S20 61 20 52Z", TRIM) + \
        flipped(shape(circle(30.5, 43.2, 3.5), CLOTH) + shape(circle(31.4, 42.4, 1.2), ACCENT) +
                shape(circle(25.6, 52.4, 2), ACCENT)) + line("M30 53Q40 60 50 53", CLOTH, 1.5)
    speed = flipped("".join(line(f"M0 {y}H{end}", colour, width) for y, end, colour, width in
                            ((44, 17, TRIM, 1.6), (48, 14, ACCENT, 1.2), (52, 16, TRIM, 1.6), (56, 12, ACCENT, 1.2),
                             (8, 17, TRIM, 1.6), (12, 19, ACCENT, 1.2), (16, 15, TRIM, 1.6))))
    return frog + speed, speed + flipped(line("M0 40H80", TRIM, 1.6))


def cloud_cuddle():
    def cloud(x, y, size, colour, lean=0, face=True):
        puff = "".join(shape(circle(a, b, r), colour, stroke=CLOTH, stroke_width=1) for a, b, r in ((-7, 2, 4.4), (-2.4, -1.6, 5.6), (4, -.6, 5), (8.4, 2.6, 3.8)))
        puff += "".join(shape(circle(a, b, r), colour) for a, b, r in ((-7, 2, 4.4), (-2.4, -1.6, 5.6), (4, -.6, 5), (8.4, 2.6, 3.8))) + shape("M-7 2H9V6.4H-7Z", colour)
        if face:
            puff += line("M-4 1q1.2 1.4 2.4 0M2.6 1q1.2 1.4 2.4 0", CLOTH, .9) + line("M-.6 3.2q1.1 1.2 2.2 0", CLOTH, .8)
        return group(puff, transform=f"translate({x} {y}) rotate({lean}) scale({size})")
    heart = "M0 3C-5 -1 -3 -4.6 0 -2.4 3 -4.6 5 -1 0 3Z"
    pair = cloud(32.6, 49.6, 1.12, TRIM, 8) + cloud(49, 52.4, .9, ACCENT, -9) + shape(heart, ACCENT, transform="translate(42 41.6) scale(.95)")
    rest = cloud(10, 10, .8, TRIM, 0, False) + cloud(70, 10, .8, TRIM, 0, False)
    return pair + rest + star(22, 41, 4, ACCENT) + star(56, 41.6, 4.6, ACCENT, 12), rest + cloud(16, 50, .9, TRIM) + cloud(64, 50, .9, TRIM)


# --- anime club ---------------------------------------------------------------------------------------------------

def sky_ace():
    """An ace with wings."""
    feathers = "".join(shape(f"M40 {43.6 + 3 * i}C{33 - i} {43.4 + 2.8 * i} {26 + i} {40.4 + 2.8 * i} {20.6 + 2.4 * i} {35.4 + 3.6 * i}"
                             f"C{20 + 2.6 * i} {42.4 + 3.2 * i} {28 + i} {48.2 + 2.5 * i} 40 {48.4 + 2.5 * i}Z", colour, stroke=CLOTH, stroke_width=.8)
                       for i, colour in reversed(list(enumerate((ACCENT, TRIM, ACCENT, TRIM)))))
    spade = "M40 38.4C43 42.8 48 45 48 48.8 48 52.2 43.6 53.2 41.2 50.4 41.4 53 42.2 54.4 43.8 55.6H36.2C37.8 54.4 38.6 53 38.8 50.4 36.4 53.2 32 52.2 32 48.8 32 45 37 42.8 40 38.4Z"
    ace = shape(spade, CLOTH, stroke=CLOTH, stroke_width=2.8) + shape(spade, TRIM) + star(40, 47.6, 7, CLOTH)
    return flipped(feathers) + ace + flipped(line("M14.4 -2V26", TRIM, 2) + line("M11.4 -2V26", ACCENT, 1.4)), flipped(feathers)


def moon_bloom():
    moon = shape(circle(40, 48.8, 10.2), TRIM) + shape(circle(45, 45.6, 8.7), CLOTH)
    petal = shape("M0 0C-2.6 -1.6 -2.4 -4.6 -.7 -5.4L0 -4.6 .7 -5.4C2.4 -4.6 2.6 -1.6 0 0Z", ACCENT)
    flower = "".join(group(petal, transform=f"rotate({72 * i})") for i in range(5)) + shape(circle(0, 0, .9), TRIM)
    bough = line("M80 30C70 33 62 42 51 45M68 35 62 31M60 41 58 37M0 30Q12 34 22 44M10 33 16 30", TRIM, .9)
    places = ((51, 45, 1.1), (57, 40, .8), (66, 34, 1.1), (62, 30, .7), (73, 30, .9), (23, 44, 1.1), (15, 30, .8), (9, 33, 1),
              (25, 54, .6), (60, 53, .7), (10, 9, 1), (70, 9, 1), (66, 17, .7), (15, 16, .6))
    blooms = "".join(group(flower, transform=f"translate({x} {y}) scale({size}) rotate({9 * x})") for x, y, size in places)
    return both(moon + bough + blooms)


def mecha_unit():
    """The head of a giant robot."""
    fin = flipped(shape("M40 44.4 23 37.4 37.4 47.6H40Z", ACCENT, stroke=CLOTH, stroke_width=.8))
    head = flipped(shape("M40 41.4H33.6L27.4 46.4V55L32 61H40Z", TRIM) + shape("M26.2 47.6H22.6V56L26.2 58.6Z", TRIM) +
                   shape("M31 49.4 40 52.2V55.4L32 52.8Z", CLOTH) + shape("M32 50.6 37.6 52.4V53.6L32.8 52.2Z", ACCENT) +
                   line("M29.6 56.4 32.4 59.6M35.8 57.4V61M38.6 57.8V61", CLOTH, .9)) + shape("M38.4 39.6H41.6L42.6 45H37.4Z", TRIM, stroke=CLOTH, stroke_width=.8)
    arms = flipped("".join(shape(f"M{x} -2H{x + 3.4}V26H{x}Z", colour) for x, colour in ((12.4, TRIM), (7, ACCENT))) +
                   "".join(shape(f"M{16.6} {y}h3.4v1.2h-3.4Z", TRIM) for y in range(34, 60, 4)))
    return head + fin + arms, arms


def manga_riot():
    """A blow, as comics draw it."""
    chance, rays = random.Random(9), ""
    for i in range(46):
        angle, near = math.tau * (i + chance.uniform(-.3, .3)) / 46, chance.uniform(17, 23)
        half = chance.uniform(.012, .034)
        rays += shape("M{:.1f} {:.1f}L{:.1f} {:.1f} {:.1f} {:.1f}Z".format(
            40 + near * math.cos(angle), 25 + near * math.sin(angle), 40 + 60 * math.cos(angle - half),
            25 + 60 * math.sin(angle - half), 40 + 60 * math.cos(angle + half), 25 + 60 * math.sin(angle + half)), TRIM)
    corners = [(chance.uniform(14, 19) if i % 2 else chance.uniform(8.6, 10), math.tau * (i + chance.uniform(-.2, .2)) / 26) for i in range(26)]
    burst = "M" + "L".join(f"{40 + 1.1 * r * math.cos(a):.1f} {49 + .66 * r * math.sin(a):.1f}" for r, a in corners) + "Z"
    bang = shape("M37.6 42.4 43.6 41.4 41.4 51H38.4Z", CLOTH) + shape(circle(39.6, 54.2, 1.7), CLOTH)
    blow = shape(burst, CLOTH, stroke=CLOTH, stroke_width=3.6, stroke_linejoin="miter") + shape(burst, TRIM, stroke=TRIM, stroke_width=1.8, stroke_linejoin="miter") + shape(burst, ACCENT)
    return rays + blow + bang, rays


# --- safari -------------------------------------------------------------------------------------------------------

def leopard_luxe():
    chance, spots = random.Random(2), []
    while len(spots) < 105:
        x, y = chance.uniform(0, 80), chance.uniform(0, 60)
        if all(math.hypot(x - a, y - b) > 5.1 for a, b, _ in spots):
            size, turn = chance.uniform(1.5, 2.1), chance.uniform(0, 360)
            spots.append((x, y, group(shape(circle(0, 0, round(size * .6, 2)), SHADE) + line(circle(0, 0, round(size, 2)), TRIM, 1.35, stroke_linecap="butt",
                                                                                             stroke_dasharray=f"{1.5 * size:.2f} {.6 * size:.2f}"),
                                      transform=f"translate({x:.1f} {y:.1f}) rotate({turn:.0f}) scale(1.1 .85)")))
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
