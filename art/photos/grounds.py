"""What stands behind the athletes of a poster, and what floats before them, 1050 by 504."""
import sys
from math import cos, pi, radians, sin
from pathlib import Path
from random import Random

sys.path.append(str(Path(__file__).resolve().parents[1] / "pictures"))
from svg import circle, gradient, group, line, rect, shape, tag  # noqa: E402

WIDTH, HEIGHT = 1050, 504


def glow(name, colour):
    """Fades from the middle outwards; used as the colour url(#name)."""
    return tag("radialGradient", tag("stop", offset=0, stop_color=colour),
               tag("stop", offset=1, stop_color=colour, stop_opacity=0), id=name)


def sky(*colours, size=(WIDTH, HEIGHT)):
    return gradient("sky", *colours) + rect(0, 0, *size, "url(#sky)")


def shining(x, y, radius, colour, name, opacity=1):
    return glow(name, colour) + shape(circle(x, y, radius), f"url(#{name})", opacity=opacity)


def moved(content, x, y, size=1, turn=0):
    return group(content, transform=f"translate({x:.1f} {y:.1f}) rotate({turn:.0f}) scale({size:.2f})")


def scattered(seed, count, draw, size=(WIDTH, HEIGHT)):
    """`draw` is given the dice and gives a drawing about its own middle."""
    dice = Random(seed)
    return "".join(moved(draw(dice), dice.uniform(0, size[0]), dice.uniform(0, size[1]), 1, dice.uniform(0, 360))
                   for _ in range(count))


def beside(seed, count, draw):
    """Scattered on both sides, clear of the athletes."""
    left = scattered(seed, count, draw, (270, HEIGHT))
    return left + moved(scattered(seed + 1, count, draw, (270, HEIGHT)), WIDTH - 270, 0)


def rays(x, y, count, colour, opacity, share=0.5, reach=900):
    """Wedges from a point."""
    step = 2 * pi / count
    wedges = "".join(f"M{x} {y}L{x + reach * cos(i * step):.0f} {y + reach * sin(i * step):.0f}"
                     f"L{x + reach * cos((i + share) * step):.0f} {y + reach * sin((i + share) * step):.0f}Z"
                     for i in range(count))
    return shape(wedges, colour, opacity=opacity)


def sparkle(size, colour="#FFFFFF"):
    """A star with four points."""
    s, t = size, size * 0.14
    return shape(f"M0 {-s}Q{t} {-t} {s} 0Q{t} {t} 0 {s}Q{-t} {t} {-s} 0Q{-t} {-t} 0 {-s}Z", colour)


# ---- Safari

def acacia(colour):
    trunk = line("M0 0C4-60-8-90-30-130M0-40C10-80 30-100 52-128M-4-70C-2-100 4-120 8-140", colour, 9)
    crown = "".join(shape(f"M{x - w} {y}C{x - w} {y - h} {x + w} {y - h} {x + w} {y}Z", colour)
                    for x, y, w, h in ((-46, -122, 66, 44), (58, -122, 62, 40), (6, -138, 78, 50)))
    return trunk + crown


def grass(colour, height, seed):
    dice = Random(seed)
    blades = ""
    for x in range(-10, WIDTH + 10, 9):
        top, lean = dice.uniform(0.4, 1) * height, dice.uniform(-16, 16)
        blades += f"M{x - 5} {HEIGHT}Q{x} {HEIGHT - top / 2:.0f} {x + lean:.0f} {HEIGHT - top:.0f}Q{x + 4} {HEIGHT - top / 2:.0f} {x + 6} {HEIGHT}Z"
    return shape(blades, colour)


def safari():
    birds = "".join(moved(line("M-14-4Q-6-10 0 0Q6-10 14-4", "#6B2413", 3.5), x, y, s)
                    for x, y, s in ((212, 92, 1), (262, 66, 0.7), (176, 58, 0.6), (838, 78, 0.8), (880, 104, 0.6)))
    ground = (sky("#FFC04D", "#FF8A2B", "#E4501C", "#9C2A16") + shining(525, 210, 430, "#FFF0A8", "heat", 0.9)
              + shape(circle(525, 214, 186), "#FFE487") + birds
              + shape("M0 372C140 330 280 352 420 360S760 330 1050 366V504H0Z", "#A8381A")
              + shape("M0 420C180 384 420 410 620 398S920 390 1050 412V504H0Z", "#6F2212")
              + moved(acacia("#4A160E"), 120, 428, 1.55) + moved(acacia("#4A160E"), 930, 424, 1.35)
              + moved(acacia("#8C2D17"), 300, 384, 0.6) + moved(acacia("#8C2D17"), 762, 380, 0.5))
    return ground, grass("#2C0D0A", 74, 4)


# ---- Anime club

def petal(dice):
    s = dice.uniform(7, 15)
    return shape(f"M0 {-s}C{s} {-s} {s} {s * 0.6:.1f} 0 {s}C{-s} {s * 0.6:.1f} {-s} {-s} 0 {-s}Z",
                 dice.choice(("#FFD3E6", "#FFB3D4", "#FFFFFF")))


def halftone(x, y, colour):
    dots = ""
    for i in range(16):
        for j in range(12):
            radius = 7.5 - 0.42 * i - 0.5 * j
            if radius > 0.8:
                dots += circle(x + (i + j % 2 / 2) * 19 * (1 if x < 500 else -1), y - j * 17, round(radius, 1))
    return shape(dots, colour)


def animeclub():
    ground = (sky("#2B1C8F", "#7A2BD6", "#FF4F9A") + rays(525, 250, 44, "#FFFFFF", 0.16, 0.32)
              + rays(525, 250, 17, "#FFE14D", 0.2, 0.12) + shining(525, 240, 380, "#FFFFFF", "flash", 0.65)
              + shape(circle(525, 232, 176), "#FF3B4E") + line(circle(525, 232, 196), "#FFFFFF", 6)
              + halftone(0, 500, "#19D9ED") + halftone(1050, 500, "#19D9ED")
              + scattered(11, 30, petal))
    return ground, beside(12, 14, petal)


# ---- Nocturne

BAT = ("M0-4C3-10 6-10 7-4C20-18 36-16 46-6C36-6 32-2 30 6C24 0 18 2 14 10C10 4 4 4 0 12"
       "C-4 4-10 4-14 10C-18 2-24 0-30 6C-32-2-36-6-46-6C-36-16-20-18-7-4C-6-10-3-10 0-4Z")


def rose(size, colour, dark):
    leaves = shape("M-20 10C-44 6-50 26-54 36C-36 38-22 30-14 16ZM20 10C44 6 50 26 54 36C36 38 22 30 14 16Z", "#2F5A45")
    bloom = shape(circle(0, 0, 27), colour)
    folds = line("M-6-4C-4-12 8-10 7-2C6 8-12 8-13-4C-14-18 10-22 16-6C20 10 2 20-10 16M-22 0C-22 14-12 22 0 24M22-4C24 8 18 18 8 22", dark, 3.2)
    return moved(leaves + bloom + folds, 0, 0, size)


def window(x, width):
    """A pointed one, with its bars."""
    half = width / 2
    arch = f"M{x - half} 520V210C{x - half} 130 {x - 10} 84 {x} 66C{x + 10} 84 {x + half} 130 {x + half} 210V520Z"
    bars = f"M{x} 66V520M{x - half} 230H{x + half}M{x - half} 330H{x + half}M{x - half} 430H{x + half}"
    return shape(arch, "#5A2352", opacity=0.55) + line(arch + bars, "#120A1C", 7)


def nocturne():
    thorns = "M0 470C120 400 90 300 30 210C0 160 20 80 80 40M1050 470C930 400 960 300 1020 210C1050 160 1030 80 970 40"
    roses = "".join(moved(rose(size, "#C22B4C", "#5E0F26"), x, y) for x, y, size in (
        (62, 330, 1.5), (150, 438, 1.9), (46, 120, 1.1), (988, 330, 1.5), (900, 438, 1.9), (1004, 120, 1.1)))
    ground = (sky("#170F2B", "#36143F", "#7A1D3E") + "".join(window(x, 150) for x in (140, 330, 720, 910))
              + shining(525, 190, 400, "#FFB9A8", "halo", 0.6) + shape(circle(525, 196, 172), "#F7E3D0")
              + shape(circle(470, 150, 26) + circle(596, 250, 34) + circle(560, 110, 14), "#E8CDB9")
              + "".join(moved(shape(BAT, "#120A1C"), x, y, s, t) for x, y, s, t in (
                  (300, 92, 1.3, -10), (386, 44, 0.8, 8), (760, 70, 1.2, 12), (690, 34, 0.7, -8), (236, 190, 0.7, 6),
                  (826, 176, 0.8, -8))) + line(thorns, "#1B0F22", 11) + roses)
    return ground, shining(525, 640, 330, "#1A0A20", "mist", 0.8)


# ---- Orbit

def planet(radius, colour, shade, ring):
    front = f"M{-radius * 1.75} 0A{radius * 1.75} {radius * 0.42} 0 0 0 {radius * 1.75} 0"
    back = f"M{-radius * 1.75} 0A{radius * 1.75} {radius * 0.42} 0 0 1 {radius * 1.75} 0"
    disc = shape(circle(0, 0, radius), colour)
    dark = shape(f"M{radius * 0.5} {-radius * 0.866}A{radius} {radius} 0 1 1 {-radius * 0.866} {radius * 0.5}"
                 f"A{radius * 1.15} {radius * 1.15} 0 0 0 {radius * 0.5} {-radius * 0.866}Z", shade)
    return group(line(back, ring, radius * 0.13), disc, dark, line(front, ring, radius * 0.13))


def orbit():
    stars = scattered(5, 150, lambda dice: shape(circle(0, 0, round(dice.uniform(0.8, 2.6), 1)), "#FFFFFF",
                                                 opacity=round(dice.uniform(0.4, 1), 2)))
    paths = "".join(line(f"M{525 - a} 250A{a} {b} 0 1 0 {525 + a} 250A{a} {b} 0 1 0 {525 - a} 250", "#6EF7E0", 3,
                         opacity=o) for a, b, o in ((300, 110, 0.9), (420, 164, 0.55), (560, 226, 0.3)))
    ground = (sky("#090D2B", "#1C1157", "#4B1C94") + shining(180, 120, 380, "#2F8BFF", "blue", 0.55)
              + shining(880, 400, 420, "#FF3FB4", "pink", 0.45) + shining(525, 250, 380, "#7CFFD9", "core", 0.55)
              + stars + moved(paths, 0, 0) + moved(planet(82, "#B9F839", "#5FA81B", "#F3F1FF"), 176, 168, 1, -18)
              + moved(planet(52, "#40E2EF", "#1C7FC4", "#FFC430"), 900, 130, 1, 16)
              + shape(circle(858, 372, 26), "#FF8AD0") + shape(circle(300, 392, 15), "#FFC430"))
    return ground, moved(sparkle(26), 306, 62) + moved(sparkle(20), 752, 50) + moved(sparkle(14), 250, 300)


# ---- Y2K

HEART = "M0 26C-34 4-36-24-16-28C-6-30 0-22 0-16C0-22 6-30 16-28C36-24 34 4 0 26Z"


def bubble(dice):
    r = dice.uniform(9, 34)
    return (shape(circle(0, 0, r), "#FFFFFF", opacity=0.22) + line(circle(0, 0, r), "#FFFFFF", 2.2, opacity=0.8)
            + line(f"M{-r * 0.6:.1f} {-r * 0.2:.1f}A{r * 0.64:.1f} {r * 0.64:.1f} 0 0 1 {-r * 0.1:.1f} {-r * 0.62:.1f}",
                   "#FFFFFF", 4))


def y2k():
    lines = "".join(f"M{525 + i * 46} 330L{525 + i * 190} 504" for i in range(-9, 10))
    lines += "".join(f"M0 {y}H1050" for y in (332, 344, 362, 390, 432, 490))
    hearts = "".join(moved(shape(HEART, colour) + line(HEART, "#FFFFFF", 4), x, y, s, t) for x, y, s, t, colour in (
        (150, 130, 2.4, -14, "#FF5FB8"), (914, 118, 2.1, 14, "#3D7BFF"), (262, 268, 1.2, 12, "#8F6BFF"),
        (800, 270, 1.3, -10, "#FF5FB8")))
    ground = (sky("#7FB6FF", "#C9B4FF", "#FFA6DC") + shining(525, 220, 430, "#FFFFFF", "shine", 0.95)
              + line(lines, "#FFFFFF", 2.5, opacity=0.75) + scattered(21, 30, bubble)
              + line(circle(525, 230, 204), "#E9EEF8", 22) + line(circle(525, 230, 204), "#9FB4DA", 5)
              + line(circle(525, 230, 218), "#FFFFFF", 4) + hearts)
    return ground, "".join(moved(sparkle(s), x, y) for x, y, s in (
        (296, 64, 36), (770, 58, 32), (60, 250, 26), (1000, 262, 30), (214, 400, 22), (872, 396, 26)))


# ---- Candy

def lollipop(radius, first, second):
    turns = "".join(f"M0 0Q{radius * 0.62 * cos(radians(a - 46)):.1f} {radius * 0.62 * sin(radians(a - 46)):.1f} "
                    f"{radius * cos(radians(a)):.1f} {radius * sin(radians(a)):.1f}"
                    f"A{radius} {radius} 0 0 1 {radius * cos(radians(a + 30)):.1f} {radius * sin(radians(a + 30)):.1f}"
                    f"Q{radius * 0.62 * cos(radians(a - 16)):.1f} {radius * 0.62 * sin(radians(a - 16)):.1f} 0 0Z"
                    for a in range(0, 360, 60))
    return (line(f"M0 {radius}V420", "#FFFFFF", 11) + shape(circle(0, 0, radius), first) + shape(turns, second)
            + line(circle(0, 0, radius), "#FFFFFF", 5)
            + line(f"M{-radius * 0.7:.1f} {-radius * 0.3:.1f}A{radius * 0.76:.1f} {radius * 0.76:.1f} 0 0 1 {-radius * 0.2:.1f} {-radius * 0.73:.1f}",
                   "#FFFFFF", 8, opacity=0.8))


def sprinkle(dice):
    return line("M-9 0H9", dice.choice(("#FFE53D", "#FF5F8F", "#47DCC7", "#7034AF", "#FFFFFF")), 8)


def candy():
    drips = "M0 0H1050V40"
    for x in range(1050, 0, -75):
        deep = 44 + (x * 37 % 46)
        drips += f"V{deep}A19 19 0 0 1 {x - 38} {deep}V52A18 18 0 0 0 {x - 75} 52"
    ground = (sky("#FF9CC8", "#FF6FA8", "#E8467F") + rays(525, 260, 26, "#FFE7F1", 0.5)
              + shining(525, 230, 400, "#FFFFFF", "sugar", 0.9)
              + moved(lollipop(92, "#47DCC7", "#FFFFFF"), 150, 210, 1, -8)
              + moved(lollipop(70, "#FFE53D", "#FF8A3D"), 290, 300, 1, 6)
              + moved(lollipop(86, "#8F4BD8", "#FFFFFF"), 906, 206, 1, 8)
              + moved(lollipop(64, "#FF3F6E", "#FFFFFF"), 776, 304, 1, -6)
              + shape(drips + "V0Z", "#FFF6E4") + scattered(8, 40, sprinkle, (WIDTH, 60)))
    return ground, "".join(
        moved(sprinkle(Random(x)), x, 470 + x * 7 % 30, 1.3, x * 31 % 180) for x in range(10, 1050, 34))


GROUNDS = {"safari": safari, "animeclub": animeclub, "nocturne": nocturne, "orbit": orbit, "y2k": y2k, "candy": candy}


# ---- Halloween, behind the starter pack: calm on the left for words

def halloween():
    size = (1092, 708)
    branches = ("M1110 560C1040 470 1060 330 1010 240C990 200 950 180 900 176M1040 400C1000 340 960 330 900 340"
                "M1022 270C1040 200 1030 140 990 90M960 192C940 160 940 130 950 100M960 334C930 320 910 300 900 280")
    web = "M0 0L250 60M0 0L190 160M0 0L70 230M0 130Q40 120 66 130" + "".join(
        f"M0 {r}Q{r * 0.16:.0f} {r * 0.84:.0f} {r * 0.3:.0f} {r * 0.93:.0f}Q{r * 0.46:.0f} {r * 0.66:.0f} {r * 0.76:.0f} {r * 0.64:.0f}"
        f"Q{r * 0.76:.0f} {r * 0.34:.0f} {r * 0.97:.0f} {r * 0.23:.0f}Q{r * 0.86:.0f} {r * 0.1:.0f} {r} 0" for r in (70, 130, 200))
    stars = scattered(3, 60, lambda dice: shape(circle(0, 0, round(dice.uniform(1, 2.6), 1)), "#FFE9C8",
                                                opacity=round(dice.uniform(0.3, 0.9), 2)), (1092, 380))
    return size, (sky("#1B0B3A", "#3B1670", "#7A2A86", "#D4552A", size=size) + stars
                  + shining(800, 230, 380, "#FFC46B", "moonlight", 0.75) + shape(circle(800, 232, 178), "#FFE3A1")
                  + shape(circle(740, 180, 24) + circle(880, 290, 32) + circle(846, 150, 14), "#F5CE84")
                  + line(web, "#E6D7FF", 2.5, opacity=0.3)
                  + "".join(moved(shape(BAT, "#160828"), x, y, s, t) for x, y, s, t in (
                      (470, 110, 1.5, -8), (560, 60, 0.9, 10), (610, 210, 0.9, -6), (980, 60, 1.1, 8)))
                  + shape("M0 470C200 420 420 470 620 440S960 400 1092 450V708H0Z", "#2A0F45")
                  + line(branches, "#160828", 16) + shape("M0 560C260 510 520 560 760 530S1010 520 1092 540V708H0Z", "#160828"))
