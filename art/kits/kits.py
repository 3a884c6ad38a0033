#!/usr/bin/python3
"""Writes the numbers and prints of all kits, and the pictures of skin, into assets/.

    art/kits/kits.py                everything
    art/kits/kits.py idol digits    only files whose path contains one of the words
"""
import sys
from pathlib import Path

sys.dont_write_bytecode = True
sys.path.append(str(Path(__file__).resolve().parents[1] / "pictures"))

import numpy as np
from PIL import Image
from scipy.ndimage import distance_transform_edt

import collection_prints
import collection_shirts
import digits
import rivals
import shirts
import skin
from distances import FINER, inked
from svg import bled, group, rect, render, tag

ASSETS = Path(__file__).resolve().parents[2] / "assets"
# Of a shirt that is printed all over; and the centimetres within which a distance is told.
PIXELS_PER_CM, REACH = 3.2, 3
ATLAS = 768

# From the picture's bottom left: place and size, as the game has them.
PLACES = {
    "idol": ((.0167464, .437799, .4856459, .5111643), (.5023923, .469697, .4752791, .4744817),
             (.0135566, .0414673, .4051037, .3931419), (.4186603, .0877193, .5669856, .2679426)),
    "kawaii": ((.0326954, .4752791, .4330144, .4242424), (.5358852, .4968102, .4362041, .391547),
               (.0940989, .0709729, .3110048, .3110048), (.4856459, .1331738, .4992026, .1913876)),
    "y2k": ((.023126, .523126, .453748, .4346093), (.5191388, .5486443, .4625199, .3787879),
            (.0685805, .0486443, .3628389, .4154705), (.5151515, .1634769, .469697, .1913876)),
    "nocturne": ((.0079745, .4880383, .5007974, .4425837), (.5629984, .4880383, .3795853, .4641148),
                 (.0901116, .0414673, .3102073, .4282297), (.4425837, .1435407, .5366826, .2105263)),
    "orbit": ((.046252, .5326954, .4513557, .3787879), (.5079745, .5295056, .4704944, .3803828),
              (.0374801, .076555, .4290271, .3684211), (.4665072, .0845295, .5183413, .284689)),
    "candy": ((.0271132, .4944179, .4649123, .414673), (.5326954, .5087719, .4441786, .4114833),
              (.1339713, .0526316, .2583732, .3795853), (.5127592, .0917065, .4736842, .2814992)),
    "retro92": ((.0406699, .5047847, .4354067, .4298246), (.5350877, .5191388, .4202552, .3787879),
                (.0909091, .108453, .3125997, .3062201), (.4960128, .15311, .4784689, .1913876)),
    "curated-animeclub": ((.015949, .5, .476874, .4577352), (.5031898, .5, .4920255, .4441786),
                          (.0526316, .0318979, .4473684, .4681021), (.5, .0917065, .4736842, .4082935)),
    "curated-arcade": ((.0247209, .5, .4728868, .4282297), (.5039872, .5, .4744817, .4170654),
                       (.039075, .0470494, .460925, .4529506), (.5, .0550239, .4752791, .4449761)),
    "curated-atelier": ((.0175439, .5, .4824561, .4274322), (.5, .5, .4832536, .4330144),
                        (.0829346, .1236045, .4170654, .3763955), (.5, .1172249, .4864434, .3827751)),
    "curated-coastal": ((.0095694, .5, .4904306, .4298246), (.5183413, .5, .4792663, .4338118),
                        (.039075, .0757576, .4401914, .4242424), (.5015949, .0933014, .4816587, .4066986)),
}


def flat(sides, size):
    """Drawings beside each other, as distances."""
    pixels = tuple(round(length * PIXELS_PER_CM) * FINER for length in size)
    drawn = [render(rect(0, 0, *size, "#000") + side, pixels, size) for side in sides]
    sheet = Image.new("RGB", (pixels[0] * len(drawn), pixels[1]))
    for i, side in enumerate(drawn):
        sheet.paste(side.convert("RGB"), (i * pixels[0], 0))
    return inked(sheet, REACH * PIXELS_PER_CM * FINER)


def tiles(drawings, size):
    """Six to a row."""
    made = [flat([drawing], size) for drawing in drawings]
    width, height = made[0].size
    sheet = Image.new("RGB", (6 * width, 3 * height))
    for i, tile in enumerate(made):
        sheet.paste(tile, (i % 6 * width, i // 6 * height))
    return sheet


def bordered(picture, colour, width):
    """Widens what is drawn by a line in one colour."""
    pixels = np.asarray(picture).astype(float) / 255
    alpha = pixels[..., 3:]
    away = distance_transform_edt(alpha[..., 0] < .5)
    border = np.clip(width + .5 - away, 0, 1)[..., None]
    line = np.array([int(colour[i:i + 2], 16) if len(colour) == 7 else 17 * int(colour[i // 2 + 1], 16) for i in (1, 3, 5)]) / 255
    whole = np.maximum(alpha, border)
    colours = (pixels[..., :3] * alpha + line * (whole - alpha)) / np.maximum(whole, 1e-6)
    return Image.fromarray(np.round(np.concatenate([colours, whole], -1) * 255).astype("uint8"))


def atlas(prints, places):
    sheet = Image.new("RGBA", (ATLAS, ATLAS))
    for draw, (left, bottom, width, height) in zip(prints, places):
        print_, border = draw(), .011 * ATLAS
        room = (width * ATLAS - 2 * border - 4, height * ATLAS - 2 * border - 4)
        high = 142 if draw is collection_prints.lollipop else 100
        scale = min(room[0] / (100 * print_.wide), room[1] / high)
        left, top = left * ATLAS, (1 - bottom - height) * ATLAS
        x = left + (width * ATLAS - 100 * print_.wide * scale) / 2
        y = top + (height * ATLAS - high * scale) / 2
        corners = [round(left), round(top), round(left + width * ATLAS), round(top + height * ATLAS)]
        drawing = tag("svg", group(print_.drawing, transform=f"translate({x - corners[0]} {y - corners[1]}) scale({scale})"))
        size = (corners[2] - corners[0], corners[3] - corners[1])
        sheet.alpha_composite(bordered(render(drawing, size), print_.border, border * .8), tuple(corners[:2]))
    return bled(sheet).quantize(255, method=Image.Quantize.FASTOCTREE)


def files():
    """Path, and what makes the picture."""
    for path, sheet in (*digits.sheets(), *skin.sheets()):
        yield path, lambda sheet=sheet: sheet
    for design, draw in {**shirts.SHIRTS, **collection_shirts.SHIRTS}.items():
        yield f"KitArt/shirt-{design}", lambda draw=draw: flat(draw(), shirts.SIZE)
    yield "BrimvaleRivalKitArt", lambda: tiles([club()[0] for club in rivals.CLUBS], rivals.SHIRT)
    yield "BrimvaleRivalShortArt", lambda: tiles([club()[1] for club in rivals.CLUBS], rivals.SHORTS)
    yield "BrimvaleOpponentAtlas", lambda: flat([rivals.thunder()], rivals.SHIRT)
    for name, prints in collection_prints.COLLECTIONS.items():
        yield f"SevenCollectionArt/{name}", lambda name=name, prints=prints: atlas(prints, PLACES[name])
    yield "HalloweenArt/prints", lambda: atlas(collection_prints.HALLOWEEN, collection_prints.HALLOWEEN_PLACES)


def main(wanted):
    for path, make in files():
        if not wanted or any(word in path for word in wanted):
            file = ASSETS / f"{path}.png"
            file.parent.mkdir(parents=True, exist_ok=True)
            make().save(file, optimize=True)


if __name__ == "__main__":
    main(sys.argv[1:])
