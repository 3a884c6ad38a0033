"""Furniture and small things. Most have an origin of their own, at their foot or on the wall they hang from."""
import math
from itertools import product

from plan import *
from shapes import Vec, pairs, steps

BALL, BALL_RADIUS = (GOLD, NAVY, PAPER), 0.105


def ball_rack(model):
    rack = model["Ball rack"]
    for x, z in product((11.75, 12.25), (7.7, 9.3)):
        rack.box(FRAME, (x, 0.75, z), (0.04, 1.5, 0.04), skip="-y")
    for height, balls in ((0.35, 6), (0.8, 6), (1.25, 4)):
        for x in (11.75, 11.9, 12.25):
            rack.rod(FRAME, (x, height, 7.7), (x, height, 9.3), 0.015, 5)
        for i in range(balls):
            model["Rack balls"].ball(BALL, (11.83, height + 0.09, 7.87 + 0.25 * i), BALL_RADIUS)


def equipment_cases(model):
    part = model["Equipment cases"]
    for y, z, size in ((0.25, 9.9, (0.8, 0.5, 0.6)), (0.25, 10.55, (0.8, 0.5, 0.6)), (0.71, 10.25, (0.75, 0.42, 0.7)),
                       (0.45, 11.2, (0.6, 0.9, 0.5))):
        depth, height, width = size
        part.box(NAVY, (12.1, y, z), size, soft=0.03)
        part.box(FRAME, (12.1, y + 0.22 * height, z), (depth + 0.01, 0.025, width + 0.01))
        for side in (-1, 1):
            part.box(GOLD, (12.1 - depth / 2, y + 0.2 * height, z + 0.3 * side * width), (0.03, 0.09, 0.06))


def scorer_table(model):
    """With a score sheet, a screen and a microphone."""
    part, z, top = model["Scorer table"], -0.15, 0.8175
    part.box(TIMBER, (9.65, top - 0.02, z), (0.74, 0.04, 2.8), soft=0.01)
    part.box(CLOTH, (9.32, 0.41, z), (0.04, 0.74, 2.76), soft=0.01, skip="-y", cell=0.9)
    for y in (0.14, 0.7):
        part.rect(GOLD, "-x", 9.294, (y - 0.02, y + 0.02), (z - 1.35, z + 1.35))
    for side in (-1, 1):
        part.box(NAVY, (9.65, 0.39, z + 1.33 * side), (0.62, 0.78, 0.04), skip="-y")
    things = model["Table things"]
    things.box(PAPER, (9.8, top + 0.003, -0.85), (0.3, 0.006, 0.42), skip="-y", yaw=6)
    things.box(FRAME, (9.8, top + 0.008, z), (0.22, 0.016, 0.32), skip="-y")
    things.box(FRAME, (9.665, top + 0.11, z), (0.012, 0.22, 0.32), roll=14)
    things.lathe(STEEL, (9.7, top, 0.3), [(0.05, 0), (0.045, 0.02), (0, 0.025)], 8)
    things.rod(STEEL, (9.7, top, 0.3), (9.8, top + 0.24, 0.33), 0.006, 4)
    things.rod(STEEL, (9.79, top + 0.225, 0.327), (9.83, top + 0.27, 0.34), 0.016, 5)


def scoreboard(model, width=6.4, height=1.45):
    """The game writes at z -0.09 and shows the serving light just above the lower frame: all else keeps behind."""
    part = model["Scoreboard"]
    part.box(STEEL, (0, height / 2, 0.07), (width - 0.1, height - 0.1, 0.22), skip="+z")
    for y in (0.03, height - 0.03):
        part.box(METAL, (0, y, 0.02), (width, 0.06, 0.33), soft=0.02)
    for side in (-1, 1):
        part.box(METAL, (side * (width / 2 - 0.045), height / 2, 0.02), (0.09, height, 0.33), soft=0.02)
        part.rect(SHADOW, "-z", -0.05, sorted((0.62 * side, 2.38 * side)), (0.17, 0.87))
        for x, y in product((2.68, 2.8, 2.92), steps(0.22, 0.82, 7)):
            part.disc(SHADOW, (x * side, y, -0.05), 0.03, "-z", 6)
    part.rect(GOLD, "-z", -0.05, (-3, 3), (1.055, 1.065))
    for span in ((0.17, 0.48), (0.77, 0.98), (1.11, 1.32)):
        part.rect(METAL, "-z", -0.05, (-0.01, 0.01), span)


def chair(model):
    part = model["Folding chair"]
    part.box(NAVY, (0, 0.4505, 0), (0.475, 0.06, 0.425), soft=0.025)
    part.box(NAVY, (0, 0.735, 0.215), (0.448, 0.3, 0.05), soft=0.022, pitch=10)
    part.box(GOLD, (0, 0.82, 0.203), (0.3, 0.018, 0.004), skip="+z-x+x", pitch=10)
    for x in (-0.225, 0.225):
        for start, end in pairs([(x, 0, -0.2), (x, 0.46, 0.19), (x, 0.88, 0.265)]) + [((x, 0, 0.26), (x, 0.43, -0.17))]:
            part.rod(FRAME, start, end, 0.013, 5)
    for z in (-0.18, 0.24):
        part.rod(FRAME, (-0.225, 0.03, z), (0.225, 0.03, z), 0.011, 4)


def ball_cart(model, long=0.445, short=0.295):
    frame = model["Cart frame"]
    for x, z in product((-long, long), (-short, short)):
        frame.box(FRAME, (x, 0.42, z), (0.03, 0.68, 0.03), skip="-y")
        frame.lathe(STEEL, (x, 0.045, z * 0.9), [(0, -0.015), (0.045, -0.015), (0.045, 0.015), (0, 0.015)], 8, "z")
    frame.box(CLOTH, (0, 0.46, 0), (2 * long, 0.5, 2 * short))
    for y, surface in ((0.2, FRAME), (0.62, GOLD), (0.745, FRAME)):
        for side in (-1, 1):
            frame.box(surface, (side * long, y, 0), (0.024, 0.03, 2 * short))
            frame.box(surface, (0, y, side * short), (2 * long, 0.03, 0.024))
    for at in ((-0.3, 0.74, -0.15), (-0.03, 0.73, -0.16), (0.29, 0.75, -0.14), (-0.29, 0.73, 0.16), (0.02, 0.74, 0.16),
               (0.3, 0.73, 0.15), (-0.15, 0.815, 0), (0.15, 0.812, 0.01)):
        model["Cart balls"].ball(BALL, at, BALL_RADIUS)


def wall_light(model):
    part = model["Sconce"]
    part.box(DIFFUSER, (0, 0, -0.06), (0.14, 0.46, 0.12), soft=0.03, skip="+z")
    for y in (-0.24, 0.24):
        part.box(STEEL, (0, y, -0.065), (0.17, 0.05, 0.13), skip="+z")


def flip_score(model):
    """Two cards that show nought."""
    part = model["Flip score"]
    part.box(STEEL, (0, 0.012, 0), (0.42, 0.024, 0.18), skip="-y")
    part.box(STEEL, (0, 0.13, -0.01), (0.42, 0.25, 0.015), pitch=12)
    for x, colour in ((-0.1, NAVY), (0.1, ORANGE)):
        layers = ((PAPER, 0.17, 0.2), (colour, 0.09, 0.14), (PAPER, 0.04, 0.09))
        for layer, (surface, width, height) in enumerate(layers):
            part.box(surface, (x, 0.135, -0.021 - 0.003 * layer), (width, height, 0.003), skip="+z", pitch=12)


def trophy(part, foot, height):
    cup = [(0.24, 0), (0.22, 0.18), (0.05, 0.2), (0.05, 0.42), (0.24, 0.6), (0.3, 1), (0, 0.9)]
    part.lathe([STEEL] * 2 + [GOLD] * 4, foot, [(r * height, y * height) for r, y in cup], 8)
    for side in (-1, 1):
        handle = [Vec(0, y, side * z) * height + foot for y, z in ((0.62, 0.24), (0.78, 0.45), (0.94, 0.29))]
        for start, end in pairs(handle):
            part.rod(GOLD, start, end, 0.025 * height, 3)


def trophy_cabinet(model, depth=0.38, width=2.4, height=1.9):
    """Looks along -x."""
    part = model["Trophy cabinet"]
    part.box(NAVY, (depth / 2 - 0.02, height / 2, 0), (0.04, height, width - 0.02), skip="-y")
    part.box(TIMBER, (0, 0.2, 0), (depth, 0.4, width), soft=0.01, skip="-y")
    part.box(TIMBER, (0, height - 0.04, 0), (depth, 0.08, width), soft=0.01)
    part.box(DIFFUSER, (-0.1, height - 0.09, 0), (0.04, 0.02, width - 0.2), skip="+y")
    for z in steps(0.03 - width / 2, width / 2 - 0.03, 3):
        part.box(TIMBER, (0, height / 2, z), (depth - 0.01, height - 0.1, 0.05))
    for y in (0.85, 1.3):
        part.box(FRAME, (0.01, y, 0), (depth - 0.06, 0.025, width - 0.1))
    for y, z, size in ((0.4, -0.85, 0.26), (0.4, -0.4, 0.34), (0.4, 0.4, 0.3), (0.86, -0.62, 0.36), (0.86, 0.35, 0.24),
                       (0.86, 0.85, 0.3), (1.31, -0.9, 0.24), (1.31, -0.35, 0.3), (1.31, 0.6, 0.42)):
        trophy(part, (0, y, z), size)
    part.ball(BALL, (0, 0.505, 0.85), BALL_RADIUS)


def notice_board(model):
    """Looks along -x."""
    part = model["Notice board"]
    part.box(TIMBER, (0.045, 0, 0), (0.1, 1.1, 1.9), soft=0.01, skip="+x")
    part.rect(TIMBER, "-x", -0.008, (-0.5, 0.5), (-0.9, 0.9))
    notes = ((-0.7, 0.2, 0.3, 0.42, PAPER), (-0.3, 0.25, 0.3, 0.2, PAPER), (-0.32, -0.08, 0.3, 0.3, PAPER),
             (0.08, 0.12, 0.32, 0.45, GOLD), (0.48, 0.22, 0.3, 0.4, PAPER), (0.75, -0.2, 0.22, 0.3, PAPER),
             (0.4, -0.25, 0.3, 0.2, ORANGE), (-0.72, -0.28, 0.28, 0.2, PAPER))
    for i, (z, y, width, height, surface) in enumerate(notes):
        part.box(surface, (-0.012, y, z), (0.004, height, width), skip="+x", pitch=i * 37 % 7 - 3)
        part.disc(ORANGE, (-0.018, y + height / 2 - 0.025, z), 0.012, "-x", 5)
        for line in range(int(height / 0.06) - 1):
            top = y + height / 2 - 0.07 - 0.05 * line
            part.rect(NAVY, "-x", -0.016, (top - 0.012, top), (z - width * (0.35 - 0.2 * (line % 2)), z + 0.35 * width))


def wall_clock(model):
    """Looks along +z, and shows five past eight."""
    part = model["Wall clock"]
    part.lathe(GOLD, (0, 0, 0), [(0.34, -0.02), (0.34, 0.06), (0.3, 0.07)], 20, "z")
    part.disc(PAPER, (0, 0, 0.05), 0.31, "+z", 20)
    marks = [(30 * hour, 0.25, 0.05, 0.014 if hour % 3 else 0.028) for hour in range(12)]
    for degrees, middle, length, width in marks + [(242, 0.06, 0.18, 0.028), (30, 0.09, 0.25, 0.018)]:
        part.box(STEEL, Vec(0, middle, 0.056).turned(roll=degrees), (width, length, 0.006), skip="-z", roll=degrees)


def water_bottle(model):
    profile = [(0.034, 0), (0.036, 0.06), (0.036, 0.13), (0.033, 0.18), (0.022, 0.2), (0.01, 0.205), (0, 0.24)]
    model["Water bottle"].lathe([ORANGE, PAPER, ORANGE, NAVY, NAVY, PAPER], (0, 0, 0), profile, 8)


def bench_towel(model):
    for layer, (surface, yaw) in enumerate(((PAPER, 0), (GOLD, 5), (PAPER, -4))):
        model["Bench towel"].box(surface, (0, 0.017 + 0.033 * layer, 0), (0.34 - 0.01 * layer, 0.034, 0.23), soft=0.014,
                                 skip="-y", yaw=yaw)


def leaf(part, yaw, length, lean):
    """Long and bent, folded along its rib, seen from both sides."""
    def point(share, width):
        rib = Vec(0, length * (share - 0.38 * lean * share**2), 0.03 + length * lean * share**1.3)
        return (rib + (width, 0.3 * abs(width), 0)).turned(yaw) + (0, 0.38, 0)

    outline = ((0, 0.02), (0.35, 0.065), (0.7, 0.055), (1, 0.004))
    for ((low, narrow), (high, wide)), side, face in product(pairs(outline), (-1, 1), (-1, 1)):
        points = [point(low, 0), point(high, 0), point(high, side * wide), point(low, side * narrow)]
        normal = (points[1] - points[0]).cross(points[3] - points[0]).unit() * face
        part.polygon(LEAF, points, [normal] * 4)


def plant(model):
    part = model["Plant"]
    model["Young leaves"].tint = (2.2, 1.5, 1.1, 1)
    part.lathe([CERAMIC] * 3 + [STEEL], (0, 0, 0), [(0.15, 0), (0.22, 0.42), (0.19, 0.42), (0.18, 0.38), (0, 0.38)])
    for i in range(15):
        leaf(model["Plant" if i % 3 else "Young leaves"], math.degrees(2.4 * i), 1.15 - i / 30, 0.3 + i / 32)


def waste_bin(model):
    profile = [(0.17, 0), (0.192, 0.44), (0.195, 0.49), (0.2, 0.6), (0.17, 0.62), (0, 0.5)]
    model["Waste bin"].lathe([NAVY, GOLD, NAVY, STEEL, STEEL], (0, 0, 0), profile, 12)


MODELS = {"ball-rack": ball_rack, "equipment-cases": equipment_cases, "scorer-table": scorer_table,
          "scoreboard": scoreboard, "chair": chair, "ball-cart": ball_cart, "wall-light": wall_light,
          "flip-score": flip_score, "trophy-cabinet": trophy_cabinet, "notice-board": notice_board,
          "wall-clock": wall_clock, "water-bottle": water_bottle, "bench-towel": bench_towel, "plant": plant,
          "waste-bin": waste_bin}
