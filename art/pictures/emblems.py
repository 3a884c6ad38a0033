"""Beasts and signs, each a list of strokes in a square of 100. One drawing serves in white and in a club's colours."""
import math
from collections import namedtuple

from svg import circle, group, shape

# INK is the figure and CUT a gap in it. In white, LIGHT is figure too and MARK a gap; in colours both are bright.
INK, CUT, LIGHT, MARK = "ink", "cut", "light", "mark"
# Filled without a width, a line with one. It is drawn once for each of its transforms.
Stroke = namedtuple("Stroke", "role outline width transforms", defaults=(0, ("scale(1)",)))


def mirrored(*strokes):
    return [stroke._replace(transforms=("scale(1)", "matrix(-1 0 0 1 100 0)")) for stroke in strokes]


def around(count, *strokes):
    turns = [f"rotate({360 * i / count} 50 50)" for i in range(count)]
    return [stroke._replace(transforms=turns) for stroke in strokes]


def moved(x, y, size, strokes):
    move = f"translate({x} {y}) scale({size / 100}) translate(-50 -50) "
    return [stroke._replace(transforms=[move + each for each in stroke.transforms]) for stroke in strokes]


def star_outline(inner, outer):
    corners = ((outer if i % 2 == 0 else inner, math.tau * i / 10) for i in range(10))
    return "M" + " ".join(f"{50 + r * math.sin(a):.1f} {54 - r * math.cos(a):.1f}" for r, a in corners) + "Z"


def drawn(strokes, colours, swell=0):
    """`swell` widens every stroke, which makes an outline for the same drawing on top of it."""
    return "".join(group(shape(stroke.outline, "none" if stroke.width else colours[stroke.role],
                               stroke=colours[stroke.role], stroke_width=stroke.width + swell), transform=transform)
                   for stroke in strokes for transform in stroke.transforms)


BALL = [Stroke(INK, circle(50, 50, 46)), *around(
    3, Stroke(CUT, "M50 50Q40 26 52 4", 4), Stroke(CUT, "M46 34Q74 30 96 48M46 18Q68 14 88 23", 3.2))]
BOLT = [Stroke(INK, "M44 2H76L60 36H84L30 98 43 56H18Z"), Stroke(MARK, "M49 9H56L37 48H29Z")]
STAR = [Stroke(INK, star_outline(23, 50)), Stroke(CUT, star_outline(13.5, 30), 2.6)]
FLAME = [
    Stroke(INK, "M52 2C56 20 72 28 72 46 76 43 79 38 79 32 96 56 88 97 50 97 16 97 6 66 22 42 23 49 26 53 30 55 "
                "26 32 38 14 52 2Z"),
    Stroke(MARK, "M52 46C54 60 68 66 66 78 65 87 58 91 50 91 36 91 31 79 37 68 39 72 41 74 44 74 42 62 46 53 52 46Z"),
]
WAVE = [
    Stroke(INK, "M3 72C14 62 14 12 56 10 76 9 90 22 90 38 86 33 81 32 77 33 80 37 80 42 78 46 74 38 64 34 57 40 "
                "46 50 58 72 97 68 86 80 68 80 52 73 36 66 20 80 3 72Z"),
    Stroke(MARK, "M24 58C28 34 40 20 60 19 42 27 36 40 36 58Q30 56 24 58Z"),
    Stroke(LIGHT, "M8 87C22 93 36 80 52 86S80 93 93 85", 7),
]
ANCHOR = [Stroke(INK, circle(50, 14, 9), 6), Stroke(INK, "M50 25V88", 10), Stroke(INK, "M30 36H70", 8),
          *mirrored(Stroke(INK, "M50.3 98C42 90 22 92 13 71L5 75 9 50 30 64 22 67C28 79 40 81 50.3 80Z"))]
CROWN = [*mirrored(Stroke(INK, "M50.3 20 38 52 27 30 22 54 6 36 17 74H50.3Z"), Stroke(LIGHT, circle(6.5, 31, 5.5)),
                   Stroke(LIGHT, circle(27, 23, 5.5)), Stroke(CUT, circle(31, 64, 3.2))),
         Stroke(LIGHT, circle(50, 13, 7)), Stroke(INK, "M22 84H78", 10), Stroke(CUT, "M50 52 56 61 50 70 44 61Z")]
TRIDENT = mirrored(Stroke(INK, "M50.3 1 39 25 45 23V54C33 54 28 48 28 36L35 38 18 10C19 24 17 30 17 40 17 58 30 65 "
                               "45 66V70H38V77H45V98H50.3Z"))
MOUNTAIN = [Stroke(INK, "M1 86 26 38 34 50 54 12 72 48 78 40 99 86Z"),
            Stroke(MARK, "M54 24 65 46 58 42 53 51 48 41 42 46Z"),
            Stroke(CUT, "M34 50 42 64 36 72 44 86M72 48 64 62 70 70", 3)]
SUN = [Stroke(INK, circle(50, 50, 22)),
       *around(8, Stroke(INK, "M42 23 50 1 58 23Q50 20 42 23Z"), Stroke(LIGHT, "M61 23.5 65 14", 4))]
WOLF = mirrored(
    Stroke(INK, "M50.3 19 38 22 21 2 14 32 17 39 4 55 15 56 9 70 24 70 22 79 35 83 42 97H50.3Z"),
    Stroke(CUT, "M22 14 32 27 20 33Z"), Stroke(CUT, "M24 42 42 50 44 58 30 53Z"), Stroke(MARK, circle(35, 50.5, 2)),
    Stroke(CUT, "M50.3 74H42L44 81 50.3 85Z"), Stroke(CUT, "M43 57 36 76 41 88 50 90", 2.4),
    Stroke(CUT, "M19 59 33 68 31 72Z"), Stroke(CUT, "M50.3 26 46 33 50.3 46Z"))
FOX = mirrored(
    Stroke(INK, "M50.3 26 39 27C33 15 22 7 11 3 7 18 9 34 14 44L1 61C18 68 33 79 43 93Q46 98 50.3 98Z"),
    Stroke(CUT, "M17 14Q27 20 31 30L20 38Q15 26 17 14Z"), Stroke(MARK, "M9 60C24 55 38 63 43 84 33 73 22 65 9 60Z"),
    Stroke(CUT, "M24 46Q38 47 42 60 29 58 24 46Z"), Stroke(CUT, "M50.3 84H44Q44 92 50.3 93Z"))
BEAR = mirrored(
    Stroke(INK, circle(20, 19, 14)), Stroke(CUT, circle(20, 19, 7)),
    Stroke(INK, "M50.3 12C36 12 23 19 17 32L5 57 12 58 9 70 19 73C26 88 37 96 50.3 96Z"),
    Stroke(CUT, "M24 38 43 46 41 52 30 49Z"), Stroke(MARK, circle(35, 46.5, 1.8)),
    Stroke(CUT, "M42 51C33 60 30 70 33 80", 2.6), Stroke(CUT, "M50.3 58H43Q38 59 41 64L50.3 71Z"),
    Stroke(CUT, "M50.3 74Q44 76 38 75 39 89 50.3 89Z"), Stroke(LIGHT, "M40 76 45 76.5 43 83Z"))
LION = [*mirrored(
    Stroke(INK, "M50.3 1 40 9 29 4 26 14 12 15 15 25 3 33 9 41 1 54 10 58 6 73 18 73 19 87 31 85 37 95 43 92 50.3 99Z"),
    Stroke(CUT, "M50 26Q42 19 34 24 24 17 22 26 21 31 25 35 21 52 31 63 31 78 42 85H50", 3),
    Stroke(CUT, "M29 39 43 44 44 51 33 47Z"), Stroke(CUT, "M43.5 49 42 57", 2),
    Stroke(CUT, "M50.3 57H41L43 62 50.3 67Z"), Stroke(CUT, "M50 66V70Q43 76 37 70", 2.8))]
EAGLE = [
    Stroke(INK, "M6 90 15 65 4 67 17 45 6 43C18 20 38 10 58 12 68 13 76 18 80 27L62 68C58 76 60 86 65 95L51 85 45 98 "
                "35 84 23 95 23 82Z"),
    Stroke(LIGHT, "M80 27C94 31 101 44 94 63 91 55 86 53 79 53L82 60Q72 67 62 68L55 52Q72 44 80 27Z"),
    Stroke(CUT, "M80 27Q73 44 55 52 68 51 80 54", 2.6), Stroke(CUT, "M45 25 72 32 66 39Q55 41 52 32Z"),
    Stroke(MARK, circle(60, 34, 2.4)), Stroke(CUT, "M40 46Q28 54 25 70 35 62 40 46ZM50 58Q40 65 40 78 48 70 50 58Z"),
]
PHOENIX = [*mirrored(
    Stroke(INK, "M50.3 34 44 44C28 40 18 26 20 3 10 14 8 26 13 36L2 28C2 42 9 51 19 55L8 56C15 66 29 68 42 63L44 68"
                "C40 78 32 82 24 82 31 89 39 86 44 80 43 88 46 94 50.3 99Z"),
    Stroke(CUT, "M13 36Q22 48 34 51M19 55Q27 58 35 57", 2.2)),
    Stroke(INK, "M44 46C48 38 41 32 43 24L34 12 44 15 42 3C50 11 60 13 62 21L70 28 59 29C54 34 58 40 57 46Z"),
    Stroke(CUT, circle(54, 22, 2)), Stroke(MARK, "M50 48Q58 60 50 72 42 60 50 48Z")]

# What a player can choose.
EMBLEMS = {"wave": WAVE, "eagle": EAGLE, "star": STAR, "bolt": BOLT, "anchor": ANCHOR, "flame": FLAME, "crown": CROWN,
           "ball": BALL, "wolf": WOLF, "lion": LION, "bear": BEAR, "fox": FOX, "phoenix": PHOENIX, "trident": TRIDENT,
           "mountain": MOUNTAIN, "sun": SUN}

# The rivals' own.
RIVER_HAWK = [*moved(50, 41, 86, EAGLE), Stroke(LIGHT, "M14 91Q23 83 32 91T50 91 68 91 86 91", 6)]
FIREBALL = [Stroke(INK, "M14 42C24 26 40 24 46 6 52 14 50 20 49 24 64 20 80 14 96 2 92 20 86 32 77 44L95 42C88 58 "
                        "74 62 62 82Z"), Stroke(CUT, circle(39, 62, 35)),
            *moved(39, 62, 68, [BALL[0]._replace(role=LIGHT), *BALL[1:]])]
THUNDER = [*mirrored(Stroke(LIGHT, "M17 26Q2 50 17 74", 5)), *BOLT]
COBRA = mirrored(
    Stroke(INK, "M50.3 3C28 3 8 18 8 40 8 60 32 68 36 84L34 98H50.3Z"),
    Stroke(CUT, "M40 12Q26 18 27 32L36 58 42 72V98", 2.6), Stroke(CUT, "M31 22 45 30 44 35 34 31Z"),
    Stroke(CUT, "M50.3 44 34 39 42 62 50.3 66Z"), Stroke(LIGHT, "M37 40 43 42 42 57Z"),
    Stroke(CUT, "M42 75H50M42 83H50M42 91H50M15 36 25 40M17 47 28 49", 2.2), Stroke(LIGHT, "M50 50V57L47.5 61", 1.6))
TOWER = mirrored(
    Stroke(INK, "M50.3 6H43V17H35V6H20V28L28 37 25 84 16 88V96H50.3Z"), Stroke(CUT, "M50.3 62Q39 63 39 76V96H50.3Z"),
    Stroke(CUT, "M28 34H50M28 58H37M36 34V44", 2.4), Stroke(MARK, "M50.3 40Q45 41 45 46V55H50.3Z"))
FALCON = [*mirrored(
    Stroke(INK, "M50.3 30 42 36 30 22 0 12C2 24 8 31 17 35L6 37C11 46 19 49 27 49L18 54C25 61 34 61 41 58L43 68 "
                "32 89 43 85 50.3 98Z"), Stroke(CUT, "M17 35 32 39M27 49 37 48", 2.2),
    Stroke(CUT, "M44 48 50 54M44 58 50 64", 2.4)),
    Stroke(LIGHT, "M40 38C38 22 40 6 53 6Q61 6 64 11C72 12 75 20 72 28Q68 22 61 24 58 31 60 38L50 46Z"),
    Stroke(CUT, "M47 12 59 15 55 19 49 18Z"), Stroke(CUT, "M64 11 60 23", 1.8)]
STORM = [Stroke(LIGHT, "M22 60C0 60 -2 32 19 30 20 6 54 0 64 22 76 16 88 24 86 35 103 40 98 60 82 60Z"),
         Stroke(INK, "M22 69 16 84M33 69 30 77M80 69 74 84", 5), Stroke(CUT, "M50 36H68L59 56H72L40 99 48 68H36Z", 7),
         Stroke(INK, "M50 36H68L59 56H72L40 99 48 68H36Z")]
HOOD = mirrored(
    Stroke(INK, "M50.3 1C34 10 16 30 14 56L20 68 4 82 32 88 50.3 99Z"),
    Stroke(CUT, "M50.3 26C38 30 27 42 25 57L50.3 86Z"), Stroke(MARK, "M31 50 46 57 44 62Q34 60 31 50Z"),
    Stroke(CUT, "M20 68 38 82", 2.4))
HELMET = [*mirrored(
    Stroke(INK, "M50.3 18C30 18 19 32 19 50L20 72 14 82 40 98 43 66 28 57 27 47 45 53V68L50.3 73Z"),
    Stroke(CUT, "M23 38 50 46", 2.4)), Stroke(CUT, "M39 2H61L54 34H46Z", 5), Stroke(LIGHT, "M39 2H61L54 34H46Z")]
CYCLONE = [
    Stroke(INK, "M5 17C5 2 95 2 95 17 92 38 68 46 64 62 61 76 66 86 46 99 50 86 38 78 34 64 28 44 8 38 5 17Z"),
    Stroke(CUT, "M22 17C30 8 76 9 80 16 72 24 36 25 22 17Z"), Stroke(LIGHT, "M40 16Q52 13 63 16", 3),
    Stroke(CUT, "M11 30Q44 44 88 30M24 46Q46 56 74 46M34 62Q46 68 64 62M42 78Q52 81 62 77", 3),
    Stroke(LIGHT, "M9 50Q12 60 22 64M88 52Q86 62 76 67M25 77 31 82", 4.5),
]
DRAGON = [
    Stroke(LIGHT, "M48 30C38 22 30 14 28 1 38 12 50 16 60 28ZM34 38C22 34 10 26 6 12 18 22 32 24 44 30Z"),
    Stroke(INK, "M38 27C52 22 62 26 68 35L84 41 89 35C96 39 99 47 97 55L62 57 58 62 88 70 82 79 56 75C50 82 52 90 58 98"
                "H18L20 88 8 86 17 74 4 68 18 58 6 48 24 43Z"),
    Stroke(LIGHT, "M68 56 72 64 76 56ZM84 55 88 65 92 55ZM76 67 81 61 82 69Z"),
    Stroke(CUT, "M48 35 67 42 62 46Q52 45 48 35Z"), Stroke(CUT, circle(90, 45, 1.8)),
    Stroke(CUT, "M41 48Q34 64 54 74M34 80H47M33 89H48", 2.4),
]
APEX = [*moved(50, 54, 100, MOUNTAIN), *moved(53, 7, 30, [Stroke(LIGHT, star_outline(23, 50))])]
