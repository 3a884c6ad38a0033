"""Banners and flags. The game finds their parts by name, to dye them in a league's colours or to take them down."""
from itertools import product

from plan import *
from shapes import Vec, grid, on_ball, pairs, steps

BANNER_Z = 18.35
FLAG_WIDTH, FLAG_HEIGHT = 1.05, 1.5


def stripe(part, surface, start, end, width):
    """A line on a cloth that looks along -z."""
    start, end = Vec(*start), Vec(*end)
    aside = (end - start).cross((0, 0, 1)).unit() * (width / 2)
    part.flat(surface, [start - aside, end - aside, end + aside, start + aside], "-z")


def ball_seams():
    """The seams of three sides of a volleyball, each a list of directions."""
    for axis in range(3):
        for across in (-1 / 3, 1 / 3, 1):
            yield [on_ball(axis, 1, across, along) for along in steps(-1, 1, 9)]
        yield [on_ball(axis, 1, across, 1) for across in steps(-1, 1, 9)]


def printed_ball(model, centre, radius):
    model["Gold volleyball printed disc export"].disc(GOLD, centre, radius, "-z", 24)
    towards = Vec(1, 1, 1).unit()
    right = towards.cross((0, 1, 0.25)).unit()
    up = right.cross(towards)
    for seam in ball_seams():
        seen = [Vec(at.dot(right) * radius, at.dot(up) * radius, -0.003) + centre for at in seam
                if at.dot(towards) > 0.12]
        for start, end in pairs(seen):
            stripe(model["Gold volleyball printed seam export"], CLOTH, start, end, 0.07 * radius)


def league_banner(model):
    model["League banner export"].rect(CLOTH, "-z", BANNER_Z, (-2.5, 2.5), (2.47, 3.57), 0.6)
    for y in (2.49, 3.55):
        model["League banner stitched hem export"].box(CLOTH, (0, y, 18.345), (5, 0.04, 0.012), skip="+z", cell=1.25)
    for y in (2.56, 3.48):
        model["Banner gold rule export"].rect(GOLD, "-z", 18.342, (-2.42, 2.42), (y - 0.018, y + 0.018), 1.25)


def league_emblem(model):
    printed_ball(model, (0, 0.1, 0), 0.19)


def pennant(model, x, half=0.775, top=5.345, shoulder=3.5, tip=3.215):
    cloth, front = model["Motivation banner export"], BANNER_Z - 0.008
    cloth.rect(CLOTH, "-z", BANNER_Z, (x - half, x + half), (shoulder, top), 0.8)
    hem = model["Motivation banner stitched hem export"]
    hem.box(CLOTH, (x, top - 0.02, 18.345), (2 * half, 0.04, 0.012), skip="+z")
    stripe(model["Pennant gold top export"], GOLD, (x - half + 0.04, top - 0.07, front),
           (x + half - 0.04, top - 0.07, front), 0.03)
    for side in (-1, 1):
        edge, inner = x + side * half, x + side * (half - 0.055)
        cloth.flat(CLOTH, [(edge, shoulder, BANNER_Z), (x, shoulder, BANNER_Z), (x, tip, BANNER_Z)], "-z")
        bend = (inner, shoulder + 0.035, front)
        stripe(model["Pennant gold side export"], GOLD, bend, (inner, top - 0.07, front), 0.03)
        stripe(model["Pennant gold pointed hem export"], GOLD, bend, (x, tip + 0.06, front), 0.03)
        model["Motivation banner corner fastener export"].disc(STEEL, (edge - side * 0.02, top - 0.02, 18.337), 0.018,
                                                              "-z", 8)
    printed_ball(model, (x, 3.6, front), 0.15)


def banners(model):
    league_banner(model)
    for x in (-7.3, 7.3):
        pennant(model, x)
    side = model["Left side banner"]
    side.rect(CLOTH, "+x", -11.0, (2.1, 5.2), (15.4, 17.0), 0.8)
    for z in (15.46, 16.94):
        side.rect(GOLD, "+x", -10.99, (2.15, 5.15), (z - 0.015, z + 0.015))
    for y in (2.1, 5.2):
        side.rod(GOLD, (-11.0, y, 15.33), (-11.0, y, 17.07), 0.02)
    for y, z in product((2.1, 5.2), (15.36, 17.04)):
        side.rod(STEEL, (LEFT, y, z), (-11.0, y, z), 0.012, 4)


def club_flag(model):
    """Flat, because a name is sewn 7 mm before it: the game's cloth draws the folds."""
    part = model["Club flag export"]
    # The lamps are so warm that they would turn every club's colours brown.
    part.tint = (0.75, 0.86, 1.2, 1)
    for places in grid(2, 3):
        points = [(FLAG_WIDTH * (u - 0.5), FLAG_HEIGHT * (v - 0.5), 0) for u, v in places]
        part.polygon(CLOTH, points, [(0, 0, -1)] * 4, places)


def pennant_rod(model):
    part = model["Pennant rod export"]
    part.rod(GOLD, (-0.57, 0, 0), (0.57, 0, 0), 0.014)
    for side in (-1, 1):
        part.lathe(GOLD, (0.57 * side, 0, 0), [(0, -0.03), (0.03, 0), (0, 0.03)], 6, "x")
        part.box(GOLD, (0.47 * side, 0.03, 0), (0.02, 0.07, 0.03), skip="+z")


MODELS = {"Banners": banners, "league-banner": league_banner, "league-emblem": league_emblem, "club-flag": club_flag,
          "pennant-rod": pennant_rod}
