#!/usr/bin/python3
"""Makes the menus' pictures of the studio's photographs: portraits, tiles of kits and shoes, posters.

    art/photos/photos.py FOLDER [WORD...]    words keep those whose name contains one
"""
import sys
from pathlib import Path

import numpy as np
from PIL import Image, ImageFilter
from scipy.spatial import cKDTree

import grounds
from svg import bled, render

UI_ART = Path(__file__).resolve().parents[2] / "assets" / "UiArt"
TILE = (224, 224)
FACE = (256, 256)
# A share of the tile that stays free on each side.
MARGIN = 0.02


def trimmed(picture):
    """A square that the subject fills."""
    left, top, right, bottom = picture.getbbox()
    side = round(max(right - left, bottom - top) * (1 + 2 * MARGIN))
    x, y = (left + right - side) // 2, (top + bottom - side) // 2
    return picture.crop((x, y, x + side, y + side))


def small(picture, size):
    """Edges of a photograph hold the share of colour that covers them; a file wants the whole colour."""
    pixels = np.array(picture).astype(float)
    pixels[..., :3] = np.clip(pixels[..., :3] * 255 / np.maximum(pixels[..., 3:], 1), 0, 255)
    return Image.fromarray(pixels.round().astype(np.uint8)).resize(size, Image.LANCZOS)


def weighed(pixels):
    """Colours count as far as they show; clear ones, which bleed into their neighbours, a little."""
    alpha = pixels[..., 3:]
    return np.concatenate([pixels[..., :3] * np.maximum(alpha / 255, .05), alpha * 1.5], -1)


def save_tile(picture, name):
    """With 256 colours, a third of the file. The quantizer chooses them well, but gives single pixels a wrong one."""
    picture = bled(picture)
    few = picture.quantize(256, Image.Quantize.LIBIMAGEQUANT, dither=Image.Dither.NONE)
    colours = np.array(few.getpalette("RGBA"), "uint8").reshape(-1, 4)
    colours[colours[:, 3] < 6, 3] = 0
    few.putpalette(colours.tobytes(), "RGBA")
    pixels = np.array(picture).astype(float)
    pixels[..., :3] += np.random.default_rng(1).uniform(-1.5, 1.5, pixels.shape[:2])[..., None] * (pixels[..., 3:] > 250)
    _, nearest = cKDTree(weighed(colours.astype(float))).query(weighed(pixels).reshape(-1, 4))
    few.putdata(nearest.astype("uint8").tolist())
    few.save(UI_ART / f"{name}.png", optimize=True)


def save_photo(picture, name):
    picture.convert("RGB").save(UI_ART / f"{name}.jpg", quality=86, optimize=True)


def behind(athletes, colour, blur, strength, offset=(0, 0)):
    """Their outline, soft."""
    soft = Image.new("L", athletes.size)
    soft.paste(athletes.getchannel("A"), offset)
    soft = soft.filter(ImageFilter.GaussianBlur(blur)).point(lambda value: round(value * strength))
    layer = Image.new("RGBA", athletes.size, colour)
    layer.putalpha(soft)
    return layer


def poster(photograph, theme):
    size = (grounds.WIDTH, grounds.HEIGHT)
    far, near = (render(drawing, size) for drawing in grounds.GROUNDS[theme]())
    athletes = small(photograph, size)
    for layer in (behind(athletes, "#FFFFFF", 16, 0.55), behind(athletes, "#10061E", 9, 0.5, (7, 10)), athletes, near):
        far.alpha_composite(layer)
    return far


def main(folder, *words):
    if any(word in "store-halloween-backdrop" for word in words or [""]):
        size, drawing = grounds.halloween()
        save_photo(render(drawing, size), "store-halloween-backdrop")
    for path in sorted(Path(folder).glob("*.png")):
        name, photograph = path.stem, Image.open(path)
        if not any(word in name for word in words or [""]):
            continue
        if name.startswith("hero-"):
            save_photo(poster(photograph, name.split("-")[-1]), name)
        elif name.startswith("face-"):
            save_tile(small(photograph, FACE), name)
        else:
            save_tile(small(trimmed(photograph), TILE), name)


if __name__ == "__main__":
    main(*sys.argv[1:])
