"""A pair of court shoes. In their picture the toe is on the left, the sole at the bottom, the instep at the top."""
import numpy as np

from field import mix, ramp
from surface import Surface
from weights import by_side, strongest

# From the heel: place, half width inside and outside, height of the upper and of the sole.
SECTIONS = [(.0800, .002, .002, .050, .033), (.0775, .017, .018, .092, .034), (.0680, .032, .033, .126, .036),
            (.0480, .0405, .0420, .130, .035), (.0150, .0425, .0440, .120, .033), (-.0200, .0415, .0440, .124, .031),
            (-.0500, .0410, .0460, .103, .029), (-.0850, .0430, .0500, .084, .027), (-.1200, .0490, .0550, .069, .026),
            (-.1550, .0510, .0565, .058, .025), (-.1850, .0455, .0520, .051, .026), (-.2080, .0340, .0400, .045, .027),
            (-.2220, .0170, .0210, .038, .028), (-.2260, .002, .002, .031, .028)]
FEW_SECTIONS = (0, 2, 5, 7, 9, 11, 13)
# Up one side: share of the width, of the sole's height, of the upper's height above it, height in the picture.
SIDE = [(1.0, 0, 0, .02), (1.07, .4, 0, .10), (1.03, 1, 0, .24), (.95, 1.04, 0, .26), (.94, 1, .35, .48),
        (.80, 1, .70, .68), (.48, 1, .93, .86), (0, 1, 1, .98)]
FEW_SIDE = (0, 2, 5, 7)
SOLE_TOP = .25
LACE_SPAN, LACE_REACH = (-.128, -.047), .028


def shoes(physique, reduced):
    shoe = _shell(reduced).turn_outward()
    _lace(shoe, reduced)
    x, y, z = shoe.points.T
    shoe.points = np.array([physique.on_foot(*place) for place in zip(x + .002 + .05 * np.maximum(-y, 0), y, z)])
    pair = shoe.mirrored()
    toes = ramp(pair.points[:, 1] - physique.joints["toes"][1], .02, -.02)
    pair["weights"] = strongest(by_side(pair.points, {"foot": 1 - toes, "toes": toes}))
    return pair


def _along(y):
    """The picture repeats, so its edges are left out."""
    return mix(.02, .98, (y - SECTIONS[-1][0]) / (SECTIONS[0][0] - SECTIONS[-1][0]))


def _shell(reduced):
    shoe, rings = Surface(), []
    side = np.array([SIDE[i] for i in FEW_SIDE] if reduced else SIDE)
    width, of_sole, of_upper, in_picture = np.vstack([side, side[-2::-1] * (-1, 1, 1, 1)]).T
    for y, inner, outer, upper, sole in [SECTIONS[i] for i in FEW_SECTIONS] if reduced else SECTIONS:
        rocker = .010 * ramp(y, -.17, -.23) * (1 - np.minimum(of_sole, 1))
        full = mix(width, np.sign(width) * np.abs(width) ** .45, ramp(y, -.05, 0))  # upright around the ankle
        points = np.c_[full * np.where(width > 0, outer, inner), np.full(len(width), y),
                       sole * of_sole + (upper - sole) * of_upper + rocker]
        rings.append(shoe.add_points(points, uv=np.c_[np.full(len(width), _along(y)), in_picture], colour=(1, 1, 1, 1)))
    shoe.add_rings(rings)
    top = len(width) // 2
    for ring in (rings[0], rings[-1]):  # closed from side to side, so that the sole keeps its height in the picture
        shoe.add_faces([(ring[i], ring[i + 1], ring[-2 - i], ring[-1 - i]) for i in range(top - 1)])
        shoe.add_faces([ring[top - 1:top + 2]])
    return shoe


def _lace(shoe, reduced):
    """One ribbon in a zigzag: the game knows a lace as a connected piece across the instep."""
    places, *_, heights, _ = np.array(SECTIONS[::-1]).T
    count = 7 if reduced else 15
    y = np.linspace(*LACE_SPAN, count)
    x = LACE_REACH * np.sin(np.arange(count) * np.pi / 2 + np.pi / 2).round()
    edges = [shoe.add_points(np.c_[x, y + half, np.interp(y + half, places, heights) + .003 - .22 * np.abs(x)],
                             uv=(.5, SOLE_TOP * .7), colour=(1, 1, 1, 1)) for half in (-.0035, .0035)]
    for i in range(count - 1):
        quad = edges[0][i], edges[0][i + 1], edges[1][i + 1], edges[1][i]
        shoe.add_faces([quad if x[i + 1] > x[i] else quad[::-1]])
