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
    pixels = np.array(picture.resize(size, Image.LANCZOS)).astype(float)
    alpha = pixels[..., 3:] / 255
    pixels[..., :3] = np.clip(pixels[..., :3] / np.maximum(alpha, 1 / 255), 0, 255)
    return Image.fromarray(pixels.round().astype(np.uint8))


def save_tile(picture, name):
    """With 256 colours, a third of the file. The quantizer chooses them well, but gives single pixels a wrong one."""
    picture = bled(picture)
    few = picture.quantize(256, Image.Quantize.LIBIMAGEQUANT, dither=Image.Dither.NONE)
    colours = np.array(few.getpalette("RGBA")).reshape(-1, 4)
    pixels = np.array(picture)
    # Clear pixels keep the colour of their neighbours, which counts for little.
    weight = np.maximum(pixels[..., 3:] / 255, .05)
    grain = np.random.default_rng(1).uniform(-2, 2, pixels.shape[:2])[..., None] * (pixels[..., 3:] > 250)
    wanted = np.concatenate([(pixels[..., :3] + grain) * weight, pixels[..., 3:] * 1.5], -1)
    offered = np.concatenate([colours[:, :3] * np.maximum(colours[:, 3:] / 255, .05), colours[:, 3:] * 1.5], -1)
    few.putdata(cKDTree(offered).query(wanted.reshape(-1, 4))[1].astype("uint8").tolist())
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
