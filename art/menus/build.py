"""Turns the drawings in symbols/ and loading/ into the menus' pictures. Arguments keep only names that contain one."""

import io
import re
import subprocess
import sys
from pathlib import Path

import numpy as np
from PIL import Image
from scipy.ndimage import distance_transform_edt

HERE = Path(__file__).resolve().parent
ASSETS = HERE.parents[1] / "assets"
FOLDERS = {"symbols": "UiArt", "loading": "Loading"}
# These stand on cards too, where the menus ask for them as "nav-card-" and the name.
CARD_SYMBOLS = {"attack", "cannon", "dive", "jumpserve", "receive", "tactics", "wall", "whistle"}
# These are as large as photos, and have a second cut for windows that are wider than high.
PHOTO_SIZED = {"Plate": 'viewBox="-690 0 1920 1080" width="1920" height="1080"'}


def render(drawing):
    made = subprocess.run(["rsvg-convert"], input=drawing.encode(), check=True, capture_output=True).stdout
    return Image.open(io.BytesIO(made)).convert("RGBA")


def bled(picture):
    """Clear pixels take the colour of the nearest one that shows, or a shrunken picture would get a dark seam."""
    pixels = np.array(picture)
    rows, columns = distance_transform_edt(pixels[..., 3] < 8, return_distances=False, return_indices=True)
    pixels[..., :3] = pixels[rows, columns, :3]
    return Image.fromarray(pixels)


def make(drawing, folder):
    name, drawn = drawing.stem, drawing.read_text()
    folder.mkdir(exist_ok=True)
    if name in PHOTO_SIZED:
        wide = re.sub("viewBox.*?(?=>)", PHOTO_SIZED[name], drawn, count=1)
        for file, cut in {name: drawn, f"{name}Wide": wide}.items():
            render(cut).convert("RGB").save(folder / f"{file}.jpg", quality=90, subsampling=0, optimize=True)
        return
    picture = bled(render(drawn))
    for file in [name, f"nav-card-{name}"] if name in CARD_SYMBOLS else [name]:
        picture.save(folder / f"{file}.png", optimize=True)


if __name__ == "__main__":
    for source, target in FOLDERS.items():
        for drawing in sorted((HERE / source).glob("*.svg")):
            if any(word in drawing.stem for word in sys.argv[1:] or [""]):
                make(drawing, ASSETS / target)
