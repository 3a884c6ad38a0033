#!/usr/bin/python3
"""Writes crests, shields, emblems, the sponsors' atlas, the ball's print and the windows' views into assets/."""
from pathlib import Path

import crests
import emblems
import prints
import views
from svg import bled, render

ASSETS = Path(__file__).resolve().parents[2] / "assets"


def path_of(file):
    path = ASSETS / file
    path.parent.mkdir(parents=True, exist_ok=True)
    return path


def badges():
    yield "crest", crests.club_crest(crests.FIRST_CLUB)
    yield from ((f"crest-{club}", crests.club_crest(rival)) for club, rival in crests.RIVALS.items())
    yield from ((f"shield-{i}", crests.white_shield(shield)) for i, shield in enumerate(crests.SHIELDS, 1))
    yield from ((f"emblem-{name}", crests.white_emblem(strokes)) for name, strokes in emblems.EMBLEMS.items())


def main():
    for name, drawing in badges():
        bled(render(drawing, (256, 256), (100, 100))).save(path_of(f"UiArt/{name}.png"), optimize=True)
    atlas = bled(render(prints.sponsor_atlas(), (1024, 1024)))
    atlas.save(path_of("BrimvaleArt/Sponsors/SponsorAtlas.png"), optimize=True)
    ball = render(prints.ball_print(), (384, 512)).convert("RGB")
    ball.save(path_of("BrimvaleArt/Ball/BrimvaleBallPrint.png"), optimize=True)
    for name, hour in (("Afternoon", views.AFTERNOON), ("Evening", views.EVENING)):
        view = render(views.view(hour), (2048, 320), (views.WIDTH, views.HEIGHT)).convert("RGB")
        view.save(path_of(f"BrimvaleArt/Local/WindowView{name}.jpg"), quality=88, subsampling=0, optimize=True)


if __name__ == "__main__":
    main()
