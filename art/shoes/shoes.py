#!/usr/bin/python3
"""Writes what is printed on shoes into assets/: BrimvaleShoeAtlas and BrimvaleRivalShoeArt."""
import sys
from pathlib import Path

sys.dont_write_bytecode = True
ART = Path(__file__).resolve().parents[1]
sys.path += [str(ART / "pictures"), str(ART / "kits")]

from PIL import Image

import sides
from distances import FINER, inked
from svg import rect, render

VIEW, TILE, REACH = (100, 43), (200, 86), 4
# Tiles of the atlas: its columns, and where each family of designs begins.
COLUMNS, FAMILIES = 8, ((801, 47), (501, 45), (401, 39), (201, 29), (1, 15))


def tile_of(design):
    return next(tile + design - first for first, tile in FAMILIES if design >= first)


def drawn(side):
    size = [length * FINER for length in TILE]
    picture = Image.new("RGB", size)
    picture.paste(render(rect(0, 0, *VIEW, "#000") + side, size, VIEW).convert("RGB"))
    return inked(picture, REACH * FINER)


def sheet(sides_by_tile, columns, rows):
    whole = Image.new("RGB", (columns * TILE[0], rows * TILE[1]))
    for tile, side in sides_by_tile.items():
        whole.paste(drawn(side()), (tile % columns * TILE[0], tile // columns * TILE[1]))
    return whole


def main():
    atlas = dict(enumerate(sides.BASIC)) | {tile_of(design): side for design, side in sides.DESIGNS.items()}
    assets = ART.parent / "assets"
    sheet(atlas, COLUMNS, 6).save(assets / "BrimvaleShoeAtlas.png", optimize=True)
    sheet(dict(enumerate(sides.CLUBS)), 6, 3).save(assets / "BrimvaleRivalShoeArt.png", optimize=True)


if __name__ == "__main__":
    main()
