"""The arena as the game puts it together, and its lamps: what is needed to work out its light."""
from itertools import product

from arena_building import BAND, HIGH, LAMP_TRUSSES, LAMPS, LOW
from arena_plan import *
from evening import Lamp, Placement
from shapes import steps

WITHOUT_SHADOW, UNSEEN = (), (LIGHT, LENS)
WHITE, COOL, BLUE = (1, 0.93, 0.84), (0.62, 0.8, 1), (0.25, 0.5, 1)


def placements():
    """A model that stands in several places takes the light of the first of them."""
    yield from (Placement(name, at) for name, at in ORIGINS.items())
    yield Placement("Boards/BoardModule", (0, 0, 15.64))
    yield Placement("Courtside/ScorersTable", (7.6, 0, 0))
    yield from (Placement("Courtside/OfficialsChair", (8.35, 0, z)) for z in (0, -0.85, 0.85))
    yield Placement("Courtside/TeamBench", (8.25, 0, -2.1))


def lamps():
    """Floodlights and the ring light the court, and throw a little up onto trusses and roof; lines edge the walls."""
    for x, z in product(LAMPS, LAMP_TRUSSES):
        yield Lamp((x, LOW - 0.6, z), (0, -1, 0), (1.9, 0.6), WHITE, 420)
        yield Lamp((x, LOW - 0.2, z), (0, 1, 0), (2.4, 1.2), WHITE, 260)
    for x in (-8, 8):
        yield Lamp((x, 13.1, 1), (0, 1, 0), (0.3, 14), COOL, 200)
    for z in (-7.4, 9.4):
        yield Lamp((0, 13.1, z), (0, 1, 0), (14, 0.3), COOL, 200)
    for x in steps(-14.4, 14.4, 8):
        yield Lamp((x, BAND[1] + 0.3, BACK - 0.5), (0, 1, 0.35), (2.4, 0.2), BLUE, 150)
        yield Lamp((x, BAND[0] - 0.3, BACK - 0.5), (0, -1, 0.35), (2.4, 0.2), BLUE, 130)
        yield Lamp((x, BAND[1] - 0.15, BACK - 0.7), (0, -1, 0.8), (2.4, 0.2), COOL, 50)
    for side, z in product((-1, 1), steps(-30, 17, 10)):
        yield Lamp((side * (SIDE - 0.6), BAND[1] + 0.3, z), (0.35 * side, 1, 0), (0.2, 3), BLUE, 140)
        yield Lamp((side * (SIDE - 0.6), BAND[0] - 0.3, z), (0.35 * side, -1, 0), (0.2, 3), BLUE, 120)
        yield Lamp((side * (SIDE - 0.8), BAND[1] - 0.15, z), (0.8 * side, -1, 0), (0.2, 3), COOL, 45)
