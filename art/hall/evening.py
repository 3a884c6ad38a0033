"""The furnished hall as the game puts it together, and its fixed lamps: what is needed to work out its light."""
from collections import namedtuple
from itertools import product

from plan import *
from shapes import pairs, steps

Placement = namedtuple("Placement", "model at yaw scale", defaults=((0, 0, 0), 0, (1, 1, 1)))
# A glowing rectangle; `size` is its length along x, then across that.
Lamp = namedtuple("Lamp", "at towards size colour watts")

WARM, SOFT = (1, 0.62, 0.3), (1, 0.82, 0.58)


def slat_panels():
    edges = [NEAR] + [z + side for z in PILLARS for side in (-0.275, 0.275)] + [15.9]
    for start, end in zip(edges[::2], edges[1::2]):
        for low, high in pairs(steps(start, end, max(1, round((end - start) / 2.95)) + 1)):
            yield Placement("slat-panel", (11.03, 2.35, (low + high) / 2), 90, ((high - low) / 2.95, 1, 1))


def placements():
    """A model that stands in several places takes the light of the first of them."""
    yield from map(Placement, ("Shell", "Windows", "Doors", "Acoustics", "Banners", "ceiling", "near-wall", "ball-rack",
                               "equipment-cases", "storage-alcove", "bleacher-seats", "left-bleachers",
                               "right-gallery"))
    # The one just beyond the gallery has neither its shadow nor a beam's.
    yield from sorted(slat_panels(), key=lambda panel: abs(panel.at[2] - 6.4))
    yield from (Placement("wall-light", (10.63, 6.2, z), 90) for z in PILLARS)
    yield from (Placement("chair", (8.3, 0, side * (2.126 + 0.715 * i)), 90) for side, i in product((-1, 1), range(8)))
    yield from (Placement("club-flag", (side * x, 7.55, 18.46), 0, (0.94,) * 3)
                for side, x in product((-1, 1), steps(1.45, 10.3, 9)))
    yield from (Placement("plant", (x, 0, 17.85)) for x in (-10.15, 10.15))
    yield from (Placement("ball-cart", (9.6, 0, z), 90) for z in (-9.6, 9.6))
    yield from (
        Placement("left-bleachers", (1.66, 0, -10.45), -90),
        Placement("bleacher-rails", (0, 0, -4)),
        Placement("near-stand-back", (0, 0, -4)),
        Placement("scorer-table", (0, 0, 0.15)),
        Placement("flip-score", (9.5, 0.8175, 0.95), 90),
        Placement("bench-towel", (8.3, 0, 7.781), 98),
        Placement("water-bottle", (8.48, 0, 7.5)),
        Placement("waste-bin", (-8.15, 0, -4.8)),
        Placement("trophy-cabinet", (10.68, 0, -21.5)),
        Placement("notice-board", (10.9, 1.65, -18)),
        Placement("wall-clock", (4.2, 9.3, -29.78)),
        Placement("scoreboard", (0, 4.14, 18.23), 0, (1.12, 1.6, 1.6)),
        Placement("league-banner", (0, -0.832, -11.15), 180, (1.6, 1.6, 1)),
        Placement("league-emblem", (0, 3.35, 18.275)),
        Placement("pennant-rod", (1.45, 8.315, 18.456)),
    )


# They come and go or are too small, so they leave no shadow on what is behind them.
WITHOUT_SHADOW = ("pennant-rod", "league-emblem", "Banners", "water-bottle", "bench-towel")
# The glow in the air around lamps throws none either.
UNSEEN = (HALO,)


def end_wall_lamps(z, inwards, cornice):
    """Cones of light on the slats, from the cornice down and from the pads up, with little between them."""
    for x in steps(-9.9, 9.9, 7):
        yield Lamp((x, cornice - 0.05, z + 0.45 * inwards), (0, -1, -0.3 * inwards), (0.2, 0.1), WARM, 80)
    for x in (-10.2, -7.3, -4.4, 4.4, 7.3, 10.2):
        yield Lamp((x, 2.42, z + 0.5 * inwards), (0, 1, -0.25 * inwards), (0.2, 0.1), WARM, 60)
    yield Lamp((0, 7, z + 6 * inwards), (0, -0.25, -inwards), (18, 2), WARM, 380)
    yield Lamp((0, 5, z + 2.5 * inwards), (0, -0.8, -inwards), (5, 0.3), SOFT, 70)
    yield Lamp((0, cornice + 0.2, z + 0.3 * inwards), (0, 1, -0.25 * inwards), (21.5, 0.08), SOFT, 160)


def side_wall_lamps():
    for z in WINDOW_BAYS:
        yield Lamp((LEFT + 0.7, 3.55, z), (-0.55, -1, 0), (0.1, 0.4), WARM, 75)
        yield Lamp((LEFT + 3.5, 5, z), (-1, -0.1, 0), (1, 2), WARM, 90)
    for z in PILLARS:
        for up in (-1, 1):
            yield Lamp((10.4, 6.2 + 0.3 * up, z), (0.35, up, 0), (0.1, 0.1), WARM, 22)
        yield Lamp((10.2, 3.05, z - 1.75), (0.2, -1, 0), (0.25, 0.25), WARM, 60)
    for z in LAMP_BAYS:
        yield Lamp((RIGHT - 3.5, 6.5, z), (1, 0, 0), (1, 2), WARM, 130)
    yield Lamp((11.6, 2.1, 9.4), (0, -1, 0), (0.2, 3), SOFT, 60)
    yield Lamp((10.3, 1.85, -21.5), (0.5, -1, 0), (0.05, 2.2), SOFT, 18)


def roof_lamps():
    """Each shines down on the court and a little up, which draws a pool on the roof and warms the beams."""
    for x, z in product(LAMP_ROWS, LAMP_BAYS):
        yield Lamp((x, 10.1, z), (0, -1, 0), (0.4, 2), SOFT, 60)
        yield Lamp((x, 10.27, z), (0, 1, 0), (0.4, 2), SOFT, 26)
        yield Lamp((x, 9.0, z), (0, 1, 0), (1.6, 2), SOFT, 70)


def lamps():
    return [*end_wall_lamps(FAR, -1, 9.06), *end_wall_lamps(NEAR_FACE, 1, 8.75), *side_wall_lamps(), *roof_lamps()]
