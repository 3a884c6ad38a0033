"""The numbers on shirts: ten digits side by side, as distances. The shaders know how wide each of them is."""
import numpy as np
from PIL import Image, ImageDraw, ImageFont
from scipy.ndimage import distance_transform_edt, label

from distances import FINER, distances, packed
from svg import FONTS, group, line, render

# All but the margins counts the height of a digit.
CELL = (.8, 1.24)
REACH = .12
WIDTH, NARROW = .60, .34
PIXELS = 64

# Strokes through a box of 40 by 80 that begins at (10, 10).
BLOCK = ("M22 10H38L50 22V78L38 90H22L10 78V22Z", "M15 26 31 10V90",
         "M10 28V22L22 10H38L50 22V38L10 77V90H52", "M10 26V22L22 10H38L50 22V39L39 50H24M39 50 50 61V78L38 90H22L10 78V74",
         "M39 91V12L9 62V68H56", "M51 10H12V45H38L50 57V78L38 90H22L10 78V74",
         "M50 26V22L38 10H22L10 22V78L22 90H38L50 78V58L38 46H12", "M7 10H50V24L28 91",
         "M22 10H38L50 22V39L39 50 50 61V78L38 90H22L10 78V61L21 50 10 39V22ZM21 50H39",
         "M10 74V78L22 90H38L50 78V22L38 10H22L10 22V42L22 54H48")
DRIPS = ("M30 95V108M20 92V99", "M35 86V106M26 86V98", "M40 95V107M18 95V101", "M26 95V108M36 93V100", "M43 86V107M34 86V98",
         "M34 95V107M22 92V100", "M26 95V109M37 93V100", "M32 86V107M23 86V98", "M32 95V109M21 92V99", "M34 95V106M24 93V99")


def block(digit, drips=False):
    strokes = line(BLOCK[digit], "#FFF", 20, stroke_linejoin="miter", stroke_linecap="butt")
    if drips:
        strokes += line(DRIPS[digit], "#FFF", 6)
    scale = PIXELS * FINER
    picture = render(group(strokes), (round(CELL[0] * scale), round(CELL[1] * scale)), (80, 124))
    return np.asarray(picture)[..., 3] > 127


def placed_block(digit, drips):
    """Moves the box of a digit to the middle of its cell."""
    drawn = block(digit, drips)
    columns = np.flatnonzero(drawn[:round(drawn.shape[0] * .8)].any(0))
    shift = drawn.shape[1] // 2 - (columns[0] + columns[-1]) // 2
    return np.roll(drawn, (round(.12 * PIXELS * FINER), shift), (0, 1))


def printed(digit, face, bolder=0):
    """From a font, brought to the common size. `bolder` widens its strokes; what stands free of them is left out."""
    font = ImageFont.truetype(str(FONTS / f"{face}.ttf"), 1000)
    box = font.getbbox(str(digit))
    glyph = Image.new("L", (box[2] - box[0], box[3] - box[1]))
    ImageDraw.Draw(glyph).text((-box[0], -box[1]), str(digit), 255, font)
    scale = PIXELS * FINER
    widest = NARROW if digit == 1 else WIDTH
    size = (round(min(widest, glyph.width / glyph.height) * scale), scale)
    cell = Image.new("L", (round(CELL[0] * scale), round(CELL[1] * scale)))
    cell.paste(glyph.resize(size, Image.LANCZOS), ((cell.width - size[0]) // 2, round(.12 * scale)))
    drawn = np.asarray(cell) > 127
    if not bolder:
        return drawn
    parts, _ = label(drawn)
    drawn = parts == np.bincount(parts[parts > 0]).argmax()
    return distance_transform_edt(~drawn) < bolder * scale


def sheet(draw):
    return packed(distances(np.hstack([draw(digit) for digit in range(10)]), REACH * PIXELS * FINER)).getchannel(0)


def sheets():
    yield "UiArt/JerseyDigits", sheet(lambda digit: placed_block(digit, False))
    yield "HalloweenArt/digits", sheet(lambda digit: placed_block(digit, True))
    for name, *look in (("athletic", "BarlowCondensed-ExtraBoldItalic"), ("bold", "BarlowCondensed-Bold"),
                        ("varsity", "Graduate-Regular", .035)):
        yield f"SevenCollectionArt/digits-{name}", sheet(lambda digit: printed(digit, *look))
