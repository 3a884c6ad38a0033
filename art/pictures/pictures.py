#!/usr/bin/python3
"""Writes crests, shields, emblems, the warm-up's pictures, prints and the windows' views into assets/.

Arguments keep only files whose path contains one of the words.
"""
import sys
from pathlib import Path

from PIL import Image, ImageFilter

import crests
import emblems
import moves
import prints
import views
from svg import bled, render

ASSETS = Path(__file__).resolve().parents[2] / "assets"
OPAQUE = {"BrimvaleArt/Ball/BrimvaleBallPrint.png"}


def wanted(file):
    return any(word in file for word in sys.argv[1:] or [""])


def badges():
    yield "crest", crests.club_crest(crests.FIRST_CLUB)
    yield from ((f"crest-{club}", crests.club_crest(rival)) for club, rival in crests.RIVALS.items())
    yield from ((f"shield-{i}", crests.white_shield(shield)) for i, shield in enumerate(crests.SHIELDS, 1))
    yield from ((f"emblem-{name}", crests.white_emblem(strokes)) for name, strokes in emblems.EMBLEMS.items())


def drawings():
    """File, drawing, pixels, and the drawing's own size."""
    yield from ((f"UiArt/{name}.png", badge, (256, 256), (100, 100)) for name, badge in badges())
    yield from ((f"WarmUp/icon-{name}.png", move, (512, 512), (100, 100)) for name, move in moves.MOVES.items())
    yield "WarmUp/footprints.png", moves.FOOTPRINTS, (256, 256), (100, 100)
    yield "WarmUp/arrow.png", moves.ARROW, (440, 198), (220, 99)
    yield "WarmUp/chevron.png", moves.CHEVRON, (200, 124), (100, 62)
    yield "WarmUp/cart-net.png", moves.MESH, (64, 64), (64, 64)
    yield "BrimvaleArt/Sponsors/SponsorAtlas.png", prints.sponsor_atlas(), (1024, 1024), None
    yield "BrimvaleArt/Ball/BrimvaleBallPrint.png", prints.ball_print(), (384, 512), None
    for name, hour in (("Afternoon", views.AFTERNOON), ("Evening", views.EVENING)):
        yield f"BrimvaleArt/Local/WindowView{name}.jpg", views.view(hour), (2048, 320), (views.WIDTH, views.HEIGHT)


def shadow(crest):
    """Soft and black, of the same outline."""
    soft = render(crest, (128, 128), (100, 100)).getchannel("A").filter(ImageFilter.GaussianBlur(3))
    return Image.merge("LA", (Image.new("L", soft.size), soft))


def main():
    for club, rival in crests.RIVALS.items():
        file = f"UiArt/nav-shadow-crest-{club}.png"
        if wanted(file):
            shadow(crests.club_crest(rival)).save(ASSETS / file, optimize=True)
    for file, drawing, size, view in drawings():
        if not wanted(file):
            continue
        path = ASSETS / file
        path.parent.mkdir(parents=True, exist_ok=True)
        picture = render(drawing, size, view)
        if path.suffix == ".jpg":
            picture.convert("RGB").save(path, quality=88, subsampling=0, optimize=True)
        elif file in OPAQUE:
            picture.convert("RGB").save(path, optimize=True)
        else:
            bled(picture).save(path, optimize=True)


if __name__ == "__main__":
    main()
