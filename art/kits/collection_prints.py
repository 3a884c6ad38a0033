"""The coloured prints of the collections. Two kits and a shoe share a picture: a print for each kit, a badge for the
shorts of both, and one for the side of the shoe. The game fixes where in the picture each of them lies."""
import math
from collections import namedtuple

import emblems
from emblems import CUT, INK, LIGHT, MARK, drawn, star_outline
from svg import circle, gradient, group, line, placed, rect, shape, words

# `drawing` is 100 high, and `wide` times as wide. A line of `border` goes round it, so that it stands out from any cloth.
Print = namedtuple("Print", "drawing border wide", defaults=(1,))

HEART = "M50 92C8 62 2 40 8 24 16 6 40 6 50 28 60 6 84 6 92 24 98 40 92 62 50 92Z"


def flipped(drawing, width=100):
    return drawing + group(drawing, transform=f"matrix(-1 0 0 1 {width} 0)")


def at(x, y, size, drawing, turn=0):
    return group(drawing, transform=f"translate({x} {y}) rotate({turn}) scale({size / 100}) translate(-50 -50)")


def star(colour, inner=23):
    return shape(star_outline(inner, 50), colour)


def sign(strokes, figure, gap, bright):
    return drawn(strokes, {INK: figure, CUT: gap, LIGHT: bright, MARK: bright})


def spark(colour):
    return shape("M50 0C54 38 62 46 100 50 62 54 54 62 50 100 46 62 38 54 0 50 38 46 46 38 50 0Z", colour)


def ball(colour, gap):
    return sign(emblems.BALL, colour, gap, colour)


# --- idol ---------------------------------------------------------------------------------------------------------

def stage_star():
    beams = "".join(shape(f"M50 54 {x} 0H{x + 11}Z", "#C8C8CF", opacity=.45) for x in (6, 29, 60, 83))
    mic = at(50, 56, 58, shape(circle(50, 26, 22), "#14141D") + line("M34 14 66 38M30 28 58 46M44 6 70 24", "#C8C8CF", 4) +
             shape("M34 44H66L59 100H41Z", "#14141D") + line("M33 46H67", "#FFFFFF", 6), 32)
    return Print(beams + star("#FF3D91") + at(50, 52, 70, star("#FF8FC0")) + mic + at(84, 16, 20, spark("#FFF")) + at(14, 76, 16, spark("#FFF")), "#F5F3F8")


def neon_encore():
    bars = "".join(shape(f"M{8 + 11 * i} {50 - h}h7v{2 * h}h-7Z", "#7653EF" if i % 2 else "#36DBEE")
                   for i, h in enumerate((12, 26, 40, 30, 46, 30, 40, 26)))
    return Print(bars + at(50, 52, 46, shape(HEART, "#FF4FA3") + line(HEART, "#FFF", 6)) + at(88, 12, 18, star("#FFD94A")), "#262253")


def idol_badge():
    return Print(shape(HEART, "#FF3D91") + at(50, 48, 50, star("#FFF")), "#FFF")


def backstage():
    return Print(words("ENCORE", 106, 66, 52, "sport", "#FF3D91", anchor="middle") + line("M14 82H150", "#7653EF", 7) + at(186, 46, 50, star("#7653EF")), "#F5F3F8", 2.1)


# --- kawaii -------------------------------------------------------------------------------------------------------

def lucky_cat():
    head = flipped(shape("M14 46 12 8 40 24Z", "#FFF9EE") + shape("M19 34 18.6 17 32 25Z", "#F49BC7")) + \
        shape("M8 56C8 28 28 20 50 20S92 28 92 56 72 90 50 90 8 84 8 56Z", "#FFF9EE")
    face = flipped(line("M24 54Q31 46 38 54", "#50364E", 4) + shape(circle(20, 66, 6), "#F9B5CF") + line("M4 60 14 62M4 72 14 69", "#50364E", 2.6)) + \
        shape("M45 60H55L50 66Z", "#DF477B") + line("M40 68Q45 74 50 68 55 74 60 68", "#50364E", 3.2)
    collar = line("M24 88Q50 100 76 88", "#DF477B", 7) + shape(circle(50, 94, 7), "#FFC845") + line("M50 94V99", "#50364E", 2.4)
    return Print(head + face + shape(circle(50, 31, 5), "#DF477B") + collar, "#50364E")


def cloud_bunny():
    ears = flipped(shape("M36 46C24 26 24 2 34 2S44 26 45 44Z", "#FFF9F2") + shape("M37 36C31 24 31 12 34.6 12S39 26 40 36Z", "#F6B8D2"))
    head = shape("M22 56C22 40 34 34 50 34S78 40 78 56 66 78 50 78 22 72 22 56Z", "#FFF9F2")
    face = flipped(shape(circle(39, 55, 3.6), "#343156") + shape(circle(32, 64, 4.4), "#F6B8D2")) + line("M46 62Q50 66 54 62", "#343156", 2.8)
    cloud = "".join(shape(circle(x, y, r), "#D8CCFF") for x, y, r in ((16, 82, 13), (36, 80, 15), (60, 80, 16), (82, 84, 13))) + shape("M14 82H84V96H14Z", "#D8CCFF")
    return Print(ears + head + face + cloud, "#343156")


def paw():
    return Print(shape("M50 44C68 44 82 62 80 78 78 92 64 88 50 88S22 92 20 78C18 62 32 44 50 44Z", "#DF477B") +
                 flipped(shape(circle(14, 46, 11), "#DF477B") + shape(circle(35, 22, 12), "#DF477B")), "#FFF3DF")


def mochi():
    def one(x, colour):
        return group(shape("M6 70C6 40 24 24 50 24S94 40 94 70 76 92 50 92 6 92 6 70Z", colour) + flipped(shape(circle(34, 60, 5), "#50364E")) +
                     line("M44 68Q50 74 56 68", "#50364E", 4), transform=f"translate({x} 4) scale(.86)")
    return Print(one(4, "#F9B5CF") + one(88, "#C9BAF2") + one(172, "#A8DBF0"), "#FFF9EE", 2.6)


# --- y2k ----------------------------------------------------------------------------------------------------------

CHROME = gradient("chrome", "#FFFFFF", "#B9C6DA", "#F7FAFF", "#7F93B8", "#E8EEF8")


def chrome_angel():
    wing = "".join(shape(f"M46 {44 + 9 * i}C{34 - i} {26 + 9 * i} {18 + 4 * i} {14 + 11 * i} {2 + 7 * i} {12 + 13 * i}"
                         f"C{6 + 7 * i} {34 + 10 * i} {26 + 3 * i} {50 + 8 * i} 46 {54 + 8 * i}Z", "url(#chrome)", stroke="#4A5E8C", stroke_width=1.6) for i in (2, 1, 0))
    heart = at(50, 56, 40, shape(HEART, "url(#chrome)", stroke="#4A5E8C", stroke_width=5))
    return Print(CHROME + flipped(wing) + heart + line("M36 16a14 5 0 1 0 28 0a14 5 0 1 0 -28 0Z", "#FFF2A8", 4), "#15286F")


def pink_crush():
    """A heart that was hit."""
    arrow = line("M2 78 98 22", "#161522", 5) + shape("M100 21 82 22 91 36Z", "#161522") + line("M2 78 0 68M2 78 10 84M10 73 8 63M10 73 18 79", "#161522", 4)
    shine = line("M20 42C18 26 24 18 34 16", "#FFFFFF", 7) + shape(circle(21, 53, 4), "#FFFFFF")
    return Print(arrow + shape(HEART, "#FF1F7D") + shape("M50 92C84 66 98 44 93 26 88 50 70 72 50 92Z", "#C9005C") + shine + line("M84 30 98 22", "#161522", 5) + shape("M100 21 82 22 91 36Z", "#161522"),
                 "#FFFFFF")


def chrome_star():
    return Print(CHROME + spark("url(#chrome)") + at(50, 50, 44, spark("#FF79C9")), "#15286F")


def millennium():
    swoosh = shape("M4 66C50 20 130 10 236 28 140 30 90 50 62 78 48 92 10 90 4 66Z", "url(#chrome)", stroke="#2855DF", stroke_width=3)
    return Print(CHROME + swoosh + "".join(at(x, y, s, spark("#FF79C9")) for x, y, s in ((150, 62, 44), (196, 54, 28), (112, 76, 24))), "#2855DF", 2.4)


# --- nocturne -----------------------------------------------------------------------------------------------------

def rose(red="#BE2E4D", dark="#7E1830"):
    petals = shape("M50 62C24 62 14 44 20 26 30 32 34 28 36 16 46 20 54 20 64 16 66 28 70 32 80 26 86 44 76 62 50 62Z", red)
    folds = line("M24 34C30 50 40 56 50 56S70 50 76 34M36 24C38 42 46 46 54 44 62 42 64 34 60 30 54 26 46 30 48 36 50 40 56 38 55 35", dark, 3.4)
    return petals + folds


def crimson_rose():
    stem = line("M50 60C52 74 46 86 50 99", "#3E7A55", 5) + shape("M50 76C62 62 76 64 84 70 74 80 62 84 50 82Z", "#3E7A55") + \
        shape("M48 88C38 76 26 76 18 82 28 90 38 94 48 92Z", "#3E7A55") + shape("M52 68 58 66 52 72ZM47 82 41 80 47 86Z", "#3E7A55")
    return Print(stem + rose(), "#F3EBDD")


def bone(colour):
    return line("M14 14 86 86", colour, 13) + "".join(shape(circle(x, y, 9.6), colour) for x, y in ((8, 19), (19, 8), (81, 92), (92, 81)))


def bone_court():
    skull = shape("M50 12C72 12 84 28 82 46 81 56 74 60 70 64V76H30V64C26 60 19 56 18 46 16 28 28 12 50 12Z", "#EFE5D2")
    holes = flipped(shape("M26 40C28 32 42 34 43 44 42 52 30 54 26 40Z", "#202027")) + shape("M50 50 55 60H45Z", "#202027") + \
        line("M40 68V76M50 68V76M60 68V76", "#202027", 3)
    cross = at(50, 58, 92, bone("#C9BDA6")) + at(50, 58, 92, group(bone("#C9BDA6"), transform="matrix(-1 0 0 1 100 0)"))
    return Print(cross + skull + holes, "#A800BE")


def bat():
    half = shape("M50.5 26 44 20 42 32C30 24 14 28 2 42 12 42 16 48 16 56 24 52 30 54 32 62 40 58 46 64 50.5 76Z", "#BE2E4D")
    return Print(flipped(half), "#F3EBDD")


def nightfall():
    thorns = line("M4 60C50 20 90 90 140 48S220 40 256 56", "#EFE5D2", 7) + "".join(
        shape("M0 0 5 -16 10 0Z", "#EFE5D2", transform=f"translate({x} {y}) rotate({turn})") for x, y, turn in
        ((30, 42, 0), (70, 58, 190), (104, 64, 30), (138, 46, 180), (176, 36, 0), (222, 46, 185)))
    return Print(thorns + at(128, 46, 70, rose("#BE2E4D")), "#171720", 2.55)


# --- orbit --------------------------------------------------------------------------------------------------------

def alien_acid():
    head = shape("M50 4C80 4 92 26 86 50 80 74 62 94 50 98 38 94 20 74 14 50 8 26 20 4 50 4Z", "#B9F839")
    eyes = flipped(shape("M20 42C34 40 46 50 46 66 30 68 20 58 20 42Z", "#151C21") + shape(circle(30, 50, 3.4), "#FFF"))
    return Print(head + eyes + line("M43 82Q50 86 57 82", "#151C21", 3) + shape("M34 18C40 12 50 10 58 12 50 14 40 18 36 24Z", "#E6FF9E"), "#151C21")


def stardust():
    ring = "M6 66C-2 52 30 34 62 28S106 26 96 40 66 62 38 70 12 76 6 66Z"
    planet = shape(circle(50, 50, 29), "#40E2EF") + shape("M22 42Q50 50 78 38 80 46 78 54 50 66 21 56Z", "#BA96F5")
    front = line("M6 66C12 76 38 70 62 62S104 50 96 38", "#FFE27A", 7)
    return Print(line(ring, "#FFE27A", 7) + planet + front + "".join(at(x, y, s, spark("#FFF")) for x, y, s in ((14, 16, 22), (84, 84, 20), (80, 10, 13))), "#2B0F63")


def saucer():
    return Print(shape("M34 46C34 24 66 24 66 46Z", "#40E2EF") + shape("M4 54C18 40 82 40 96 54 82 68 18 68 4 54Z", "#CED5E0") +
                 "".join(shape(circle(x, 55, 4), "#5122A6") for x in (24, 41, 59, 76)) + shape("M36 66 22 92H78L64 66Z", "#B9F839", opacity=.8), "#151C21")


def orbit_runner():
    rings = "".join(line(f"M{x} 50a62 {30 - 8 * i} 0 1 0 124 0a62 {30 - 8 * i} 0 1 0 -124 0Z", colour, 5) for i, (x, colour) in
                    enumerate(((10, "#5122A6"), (40, "#B9F839"), (58, "#40E2EF"))))
    return Print(rings + shape(circle(150, 30, 12), "#5122A6") + at(26, 24, 26, spark("#B9F839")), "#F3F1EA", 1.95)


# --- candy --------------------------------------------------------------------------------------------------------

def gummy(colour, light):
    return flipped(shape(circle(32, 14, 10), colour) + shape("M34 50C18 46 12 54 16 62 22 68 34 64 38 60Z", colour) +
                   shape("M36 76C22 78 18 92 26 97 38 100 46 90 46 82Z", colour)) + shape(circle(50, 27, 20), colour) + \
        shape("M50 40C68 40 72 56 70 72 68 88 60 90 50 90S32 88 30 72C28 56 32 40 50 40Z", colour) + \
        line("M36 16Q42 10 48 12M38 56Q36 66 40 74", light, 4) + flipped(shape(circle(43, 26, 2.4), "#3B1463")) + line("M46 33Q50 36 54 33", "#3B1463", 2)


def gummy_riot():
    return Print(at(26, 46, 66, gummy("#47DCC7", "#C4FFF5"), -12) + at(75, 46, 66, gummy("#FFC93C", "#FFF1B8"), 12) + at(50, 58, 82, gummy("#FC5A83", "#FFC0D0")), "#3B1463")


def cherry_pop():
    stems = line("M30 62C32 40 44 22 62 8M70 68C72 44 70 24 62 8", "#176B66", 5) + shape("M62 10C74 -4 92 2 98 14 86 24 70 22 62 10Z", "#2FA38F")
    fruit = "".join(shape(circle(x, y, 22), "#E9415D") + line(f"M{x - 12} {y - 4}Q{x - 10} {y - 12} {x - 3} {y - 13}", "#FFC9D1", 5) for x, y in ((28, 74), (72, 76)))
    return Print(stems + fruit, "#FFF")


def lollipop():
    swirl = "".join(line(f"M50 34Q{50 + 28 * math.cos(a + 1):.1f} {34 + 28 * math.sin(a + 1):.1f} {50 + 32 * math.cos(a):.1f} {34 + 32 * math.sin(a):.1f}",
                         colour, 9) for a, colour in ((math.tau * i / 6, ("#FC5A83", "#FFF6DD")[i % 2]) for i in range(6)))
    return Print(line("M50 60V142", "#FFF6DD", 7) + shape(circle(50, 34, 33), "#FC5A83") + swirl, "#3B1463")


def jelly_court():
    sweets = ""
    for i, (colour, light) in enumerate((("#47DCC7", "#C4FFF5"), ("#FC5A83", "#FFC0D0"), ("#FFC93C", "#FFF1B8"), ("#7034AF", "#D3B2F2"))):
        x = 22 + 42 * i
        sweets += shape(f"M{x - 17} 66C{x - 17} 38 {x + 17} 38 {x + 17} 66 {x + 17} 76 {x - 17} 76 {x - 17} 66Z", colour) + line(f"M{x - 9} 56Q{x - 6} 48 {x + 1} 48", light, 5)
    return Print(sweets, "#FFF", 1.7)


# --- retro '92 ----------------------------------------------------------------------------------------------------

def sunset_serve():
    sun = shape(circle(50, 46, 40), "#EF765F") + "".join(rect(4, y, 92, h, "#F3ECD8") for y, h in ((50, 2.4), (58, 3.6), (67, 5), (77, 6.4)))
    palm = line("M72 96C70 76 74 60 78 46", "#17283F", 5) + "".join(shape("M0 0C8 -10 20 -10 28 0 20 -3 10 -2 0 0Z", "#168B89", transform=f"translate(78 46) rotate({turn}) scale(.95)")
                                                              for turn in (-160, -125, -80, -40, 0, 35, 165))
    return Print(sun + at(30, 30, 30, ball("#FFF", "#17283F")) + palm + shape("M0 92Q25 84 50 92T100 92V100H0Z", "#168B89"), "#17283F")


def rally_club():
    shapes = shape("M6 90 30 46 54 90Z", "#F14C91") + line("M60 20 70 10 80 20 90 10 100 20", "#FFD04A", 6) + shape("M8 10H36V38H8Z", "#27C9B4") + \
        "".join(shape(circle(13 + 6 * i, 15 + 6 * j, 1.5), "#17283F") for i in range(4) for j in range(4)) + line("M62 84Q70 74 78 84T94 84", "#27C9B4", 6)
    return Print(shapes + at(60, 50, 56, ball("#F3ECD8", "#17283F")), "#F3ECD8")


def retro_badge():
    return Print(shape(circle(50, 50, 48), "#168B89") + at(50, 50, 72, ball("#F3ECD8", "#17283F")), "#EF765F")


def retro_court():
    return Print(shape("M0 78 56 20H84L28 78Z", "#168B89") + shape("M42 78 98 20H126L70 78Z", "#EF765F") + shape("M84 78 140 20H168L112 78Z", "#FFD04A") +
                 line("M176 30 188 42 200 30 212 42M176 54 188 66 200 54 212 66", "#17283F", 6), "#F3ECD8", 2.2)


# --- anime club ---------------------------------------------------------------------------------------------------

def neon_ronin():
    horns = flipped(shape("M36 24C20 22 8 10 10 -2 18 10 32 12 46 16Z", "#FFD947"))
    helmet = shape("M14 48C14 22 30 12 50 12S86 22 86 48L92 62H8Z", "#191B48") + line("M50 12V46M32 17 28 50M68 17 72 50", "#18D9ED", 2.4) + line("M8 58H92", "#EC2C9B", 6)
    mask = shape("M22 62H78L74 82 58 96H42L26 82Z", "#EC2C9B") + flipped(shape("M28 64 46 68 44 73 30 70Z", "#18D9ED")) + line("M38 82H62M42 89H58", "#191B48", 3)
    return Print(horns + helmet + mask, "#18D9ED")


def solar_burst():
    rays = "".join(shape("M50 50 44 2 50 -2 56 2Z", "#FF7633" if i % 2 else "#FFE466", transform=f"rotate({22.5 * i} 50 50)") for i in range(16))
    return Print(rays + shape(circle(50, 50, 27), "#FFE466") + at(50, 50, 46, sign(emblems.PHOENIX, "#FF5A1F", "#FFE466", "#FF5A1F")), "#172850")


def fan_badge():
    blades = "".join(shape("M50 92 40 10Q50 4 60 10Z", "#EC2C9B" if i % 2 else "#F9F4DE", transform=f"rotate({20 * (i - 2.5)} 50 92)") for i in range(6))
    return Print(at(50, 52, 70, blades + shape(circle(50, 90, 7), "#FFD947")), "#191B48")


def ronin_shoe():
    """A sword."""
    blade = shape("M46 64C78 56 106 38 128 10 122 38 96 62 49 75Z", "#18D9ED") + line("M52 70C84 61 106 44 121 25", "#FFFFFF", 2.6)
    return Print(blade + line("M42 56 52 84", "#FFD947", 8) + line("M4 84 44 71", "#EC2C9B", 13) + line("M12 76 16 88M24 72 28 84", "#191B48", 3), "#191B48", 1.3)


# --- arcade -------------------------------------------------------------------------------------------------------

def pixels(rows, colours, size):
    return "".join(rect(x * size, y * size, size + .2, size + .2, colours[mark]) for y, row in enumerate(rows) for x, mark in enumerate(row) if mark in colours)


BALL = ("....KKKKKK....", "..KKWWWWBBKK..", ".KWWWWWBBBBBK.", ".KYYWWBBBBWWK.", "KYYYYWBBBWWWWK", "KYYYYYWBWWWBBK", "KBYYYYWWWBBBBK",
        "KBBBYYWBBBBBYK", "KBBBBWWBBBYYYK", "KWBBWWWWYYYYYK", ".KWWWWBBYYYYK.", ".KWWWBBBBYYYK.", "..KKWBBBBWKK..", "....KKKKKK....")


def rainbow_rush():
    trail = "".join(rect(0, 30 + 6.6 * i, 64 - 3 * abs(i - 2.5), 6.8, colour) for i, colour in
                    enumerate(("#FF4F6D", "#FF9A3C", "#FFE34A", "#4BE08A", "#45B7FF", "#9A6BFF")))
    ball = pixels(BALL, {"W": "#FFF7E6", "Y": "#FFE34A", "B": "#FF6DAC", "K": "#151A4F"}, 4.4)
    return Print(trail + group(ball, transform="translate(38 19)"), "#FFF")


def halftone_cabinet():
    stick = shape("M10 74 20 58H80L90 74V92H10Z", "#2A0F52") + shape("M20 58H80L90 74H10Z", "#FF4FB8") + line("M40 64V30", "#E8E0FF", 7) + shape(circle(40, 22, 15), "#FFE34A") + \
        line("M33 18Q36 12 41 13", "#FFF", 4) + "".join(shape(f"M{x} {y}a5.6 3.6 0 1 0 11.2 0a5.6 3.6 0 1 0 -11.2 0Z", "#67DCEB") for x, y in ((56, 64), (70, 64), (64, 70)))
    dots = "".join(shape(circle(62 + 9 * i, 8 + 9 * j, 3.9 - .5 * (i + j)), "#FF4FB8") for i in range(5) for j in range(5))
    return Print(dots + stick, "#FFF")


def pixel_heart():
    rows = (".RR..RR.", "RWRRRRRR", "RRRRRRRR", "RRRRRRRR", ".RRRRRR.", "..RRRR..", "...RR...")
    return Print(group(pixels(rows, {"R": "#FF4F6D", "W": "#FFF"}, 12.5), transform="translate(0 6)"), "#151A4F")


def prism_court():
    corners = [(60 + 56 * math.cos(a), 50 + 46 * math.sin(a)) for a in (math.tau * (i + .5) / 8 for i in range(8))]
    inner = [(60 + (x - 60) * .46, 50 + (y - 50) * .46) for x, y in corners]
    facets = ("#FF4F6D", "#FF9A3C", "#FFE34A", "#4BE08A", "#37D3E8", "#45B7FF", "#9A6BFF", "#FF6DAC")
    return Print("".join(shape("M{0[0]:.1f} {0[1]:.1f}L{1[0]:.1f} {1[1]:.1f} {2[0]:.1f} {2[1]:.1f} {3[0]:.1f} {3[1]:.1f}Z".format(
        corners[i], corners[i - 1], inner[i - 1], inner[i]), colour) for i, colour in enumerate(facets)) +
        shape("M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in inner) + "Z", "#DFE8F1") + line("M46 44 62 34", "#FFF", 5), "#3070DE", 1.2)


# --- atelier ------------------------------------------------------------------------------------------------------

def laurel(colour, width=3.4):
    leaves = "".join(shape("M0 0C-3 -7 0 -14 4 -16 7 -10 5 -3 0 0Z", colour, transform=f"translate({50 - 41 * math.cos(a):.1f} {50 + 41 * math.sin(a):.1f}) "
                                                                                      f"rotate({math.degrees(a) - 190 + (46 if i % 2 else -46):.0f}) scale(.95)")
                     for i, a in enumerate(1.45 - .17 * k for k in range(15)))
    return flipped(line("M50 92C26 90 8 72 9 46 9 34 14 24 22 16", colour, width / 1.6) + leaves)


def ivory_club():
    monogram = line("M50 26V74M40 26H60M40 74H60", "#173F38", 7) + line("M68 38A22 22 0 1 0 68 62", "#B8A376", 5)
    return Print(laurel("#173F38") + monogram, "#E9E4D5")


def porcelain():
    blue, pale = "#234486", "#6E8FCB"
    petal = shape("M50 50C36 40 36 18 50 8 64 18 64 40 50 50Z", blue) + line("M50 46V20", "#EAE6DC", 2) + shape("M50 50C45 42 45 34 50 30 55 34 55 42 50 50Z", pale)
    flower = "".join(group(petal, transform=f"rotate({60 * i} 50 50)") for i in range(6)) + shape(circle(50, 50, 7), "#CB805A")
    curl = flipped("".join(line(path, blue, 3) for path in ("M22 78C6 74 2 92 14 94 22 94 22 84 15 85", "M22 22C6 26 2 8 14 6 22 6 22 16 15 15")))
    return Print(curl + flower, "#EAE6DC")


def seal():
    return Print(shape("M50 2 60 12 74 8 78 22 92 26 88 40 98 50 88 60 92 74 78 78 74 92 60 88 50 98 40 88 26 92 22 78 8 74 12 60 2 50 12 40 8 26 22 22 26 8 40 12Z", "#B8A376") +
                 shape(circle(50, 50, 32), "#173F38") + at(50, 50, 40, star("#E9E4D5")), "#E9E4D5")


def kintsugi():
    """Gold in the cracks."""
    cracks = "M0 72 22 58 32 70 52 46 63 55 84 28 98 35 126 8M32 70 38 100M52 46 43 22 55 0M63 55 80 74 75 100M98 35 108 58 126 66M80 74 104 88"
    return Print(line(cracks, "#B9872F", 8) + line(cracks, "#F5D98A", 3), "#E5DDC9", 1.26)


# --- coastal ------------------------------------------------------------------------------------------------------

def palmera():
    trunk = line("M46 98C50 72 46 56 54 36", "#DFCAA1", 7) + line("M44 88H52M44.6 78H52.4M45 68H52M46 58H53", "#143F35", 1.8)
    fronds = "".join(shape("M0 0C12 -16 34 -16 46 2 40 -2 36 -1 35 3 30 -4 26 -2 25 2 20 -4 16 -2 15 2 9 -3 4 -1 0 0Z", colour, transform=f"translate(54 36) rotate({turn})")
                     for turn, colour in ((-170, "#82995B"), (-130, "#A9C07A"), (-88, "#82995B"), (-48, "#A9C07A"), (-8, "#82995B"), (32, "#A9C07A"), (148, "#A9C07A")))
    return Print(shape(circle(66, 54, 24), "#F1A25F") + trunk + fronds + "".join(shape(circle(x, y, 4.4), "#8A5A33") for x, y in ((50, 40), (58, 42))), "#F1E4C8")


def tidal():
    wave = shape("M2 92C6 50 26 14 62 12 84 12 98 28 96 46 92 38 86 36 80 38 84 42 84 48 80 52 76 44 66 42 60 48 50 60 62 78 98 76V96H2Z", "#75CEBC")
    foam = line("M14 84C18 54 34 26 62 22M28 86C30 64 40 42 60 34M44 88C42 72 44 60 54 52", "#F5EDDE", 4) + \
        "".join(shape(circle(x, y, r), "#F5EDDE") for x, y, r in ((80, 38, 4), (88, 34, 4.6), (95, 44, 4), (72, 46, 3.6), (90, 20, 3), (98, 28, 2.4)))
    return Print(shape(circle(76, 64, 15), "#F08470") + wave + foam + line("M2 94Q26 84 50 94T98 94", "#123F51", 4), "#123F51")


def shell():
    ribs = "".join(line(f"M50 88 {50 + 44 * math.sin(a):.1f} {58 - 46 * math.cos(a):.1f}", "#C4553F", 3) for a in (-1.1, -.7, -.33, 0, .33, .7, 1.1))
    return Print(shape("M50 94C30 90 4 66 6 42 8 18 32 8 50 10 68 8 92 18 94 42 96 66 70 90 50 94Z", "#F08470") + ribs + shape("M38 88H62L66 98H34Z", "#F08470"), "#F5EDDE")


def riptide():
    return Print("".join(line(f"M4 {26 + 20 * i}Q18 {8 + 20 * i} 32 {26 + 20 * i}T60 {26 + 20 * i}T88 {26 + 20 * i}T116 {26 + 20 * i}", colour, 8)
                         for i, colour in enumerate(("#164951", "#75CEBC", "#F5EDDE", "#164951"))), "#EE7858", 1.2)


# In the order in which the game asks for them: the prints of two kits, of their shorts and of a shoe.
COLLECTIONS = {
    "idol": (stage_star, neon_encore, idol_badge, backstage), "kawaii": (lucky_cat, cloud_bunny, paw, mochi),
    "y2k": (chrome_angel, pink_crush, chrome_star, millennium), "nocturne": (crimson_rose, bone_court, bat, nightfall),
    "orbit": (alien_acid, stardust, saucer, orbit_runner), "candy": (gummy_riot, cherry_pop, lollipop, jelly_court),
    "retro92": (sunset_serve, rally_club, retro_badge, retro_court),
    "curated-animeclub": (neon_ronin, solar_burst, fan_badge, ronin_shoe),
    "curated-arcade": (rainbow_rush, halftone_cabinet, pixel_heart, prism_court),
    "curated-atelier": (ivory_club, porcelain, seal, kintsugi), "curated-coastal": (palmera, tidal, shell, riptide)}


# --- halloween ----------------------------------------------------------------------------------------------------

def pumpkin_riot():
    lobes = "".join(shape(f"M{x} 22C{x - w} 24 {x - w} 90 {x} 92 {x + w} 90 {x + w} 24 {x} 22Z", colour) for x, w, colour in
                    ((22, 24, "#E85A00"), (78, 24, "#E85A00"), (36, 26, "#FF7A14"), (64, 26, "#FF7A14"), (50, 22, "#FF942E")))
    face = flipped(shape("M20 44 42 50 34 60 22 58Z", "#121318")) + shape("M16 66 28 72 34 68 40 76 50 70 60 76 66 68 72 72 84 66C80 84 66 88 50 88S20 84 16 66Z", "#121318")
    return Print(shape("M44 24C46 14 42 8 36 6L44 2C54 8 56 16 56 24Z", "#4B7A2B") + lobes + face, "#FFF0CD")


def moonhex():
    moon = shape(circle(50, 50, 46), "#CBFF3D") + "".join(shape(circle(x, y, r), "#A9DB22") for x, y, r in ((28, 34, 7), (70, 72, 9), (24, 66, 4), (74, 26, 4)))
    hat = shape("M50 14C58 26 62 38 66 58H34C38 40 42 28 34 22 40 16 46 14 50 14Z", "#121318") + shape("M14 62C30 54 70 54 86 62 74 72 26 72 14 62Z", "#121318") + \
        line("M35 54H65", "#7438DF", 7) + shape("M46 49H54V59H46Z", "#FFF0CD")
    return Print(moon + hat, "#121318")


def ghost(colour="#FFF0CD"):
    return shape("M14 96V46C14 18 32 4 50 4S86 18 86 46V96L74 84 62 96 50 84 38 96 26 84Z", colour) + \
        flipped(shape("M30 40a6.5 9 0 1 0 13 0a6.5 9 0 1 0 -13 0Z", "#121318")) + shape("M43 62a7 8 0 1 0 14 0a7 8 0 1 0 -14 0Z", "#121318")


def ghost_badge():
    return Print(ghost(), "#7438DF")


def ghost_step():
    return Print(at(46, 50, 84, ghost("#CBFF3D"), 8) + line("M84 34H150M92 52H164M84 70H142", "#CBFF3D", 7), "#7438DF", 1.7)


# Each in its quarter.
HALLOWEEN = (pumpkin_riot, moonhex, ghost_badge, ghost_step)
HALLOWEEN_PLACES = ((0, .5, .5, .5), (.5, .5, .5, .5), (0, 0, .5, .5), (.5, 0, .5, .5))
