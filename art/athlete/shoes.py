"""A pair of court shoes. In their picture the toe is on the left, the sole at the bottom, the instep at the top."""
import numpy as np

from field import mix, ramp
from surface import Surface
from weights import by_side, strongest

# From the heel: place, half width inside and outside, height of the upper and of the sole.
SECTIONS = [(.0800, .012, .012, .1120, .030), (.0765, .022, .023, .1215, .030), (.0680, .030, .031, .1215, .030),
            (.0550, .0370, .0380, .1150, .030), (.0380, .0405, .0415, .1070, .029), (.0170, .0415, .0430, .1020, .028),
            (-.0030, .0410, .0435, .1030, .027), (-.0200, .0405, .0440, .1090, .026), (-.0340, .0405, .0450, .1250, .026),
            (-.0470, .0405, .0460, .1160, .025), (-.0660, .0415, .0475, .1010, .024), (-.0920, .0445, .0505, .0850, .023),
            (-.1220, .0490, .0550, .0710, .022), (-.1520, .0505, .0560, .0610, .022), (-.1770, .0470, .0530, .0555, .022),
            (-.1960, .0400, .0460, .0505, .023), (-.2090, .0322, .0374, .0460, .024), (-.2180, .0235, .0275, .0415, .025),
            (-.2240, .0135, .0155, .0365, .025), (-.2260, .003, .003, .031, .026)]
FEW_SECTIONS = (0, 2, 5, 8, 11, 14, 16, 19)
# Up one side: share of the width, of the sole's height, of the upper's height above it, height in the picture.
VAMP = [(.98, 0, 0, .02), (1.08, .22, 0, .08), (1.07, .86, 0, .21), (1.00, 1.02, 0, .25), (.97, 1, .24, .42), (.91, 1, .50, .58),
        (.76, 1, .76, .73), (.46, 1, .94, .87), (0, 1, 1, .98)]
# Around the ankle the wall stands upright; behind the tongue it turns in, down to the lining.
COLLAR = [*VAMP[:4], (.98, 1, .28, .42), (.96, 1, .66, .58), (.88, 1, 1, .73), (.60, 1, 1, .87), (0, 1, 1, .98)]
OPEN = [*COLLAR[:7], (.72, 1, .88, .87), (0, 1, .5, .98)]
LINING = np.array([1, 1, 1, 1, 1, 1, 1, .2, .08])
FEW_SIDE = (0, 2, 3, 6, 7, 8)
SOLE_TOP = .25
LACE_SPAN, LACE_REACH = (-.137, -.064), .028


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
    chosen = FEW_SIDE if reduced else range(len(VAMP))
    for y, inner, outer, upper, sole in [SECTIONS[i] for i in FEW_SECTIONS] if reduced else SECTIONS:
        ankle, open_ = ramp(y, -.0520, -.0200), ramp(y, -.0345, -.0200) * ramp(y, .0765, .0680)
        profile = mix(np.array(VAMP), mix(np.array(COLLAR), np.array(OPEN), open_), ankle)
        side = np.c_[profile, mix(1, LINING, open_)][list(chosen)]
        width, of_sole, of_upper, in_picture, light = np.vstack([side, side[-2::-1] * (-1, 1, 1, 1, 1)]).T
        rocker = .010 * ramp(y, -.17, -.23) * (1 - np.minimum(of_sole, 1))
        lean = .021 * ramp(y, -.010, .080) * of_upper  # the heel closes round the ankle
        points = np.c_[width * np.where(width > 0, outer, inner), y - lean,
                       sole * of_sole + (upper - sole) * of_upper + rocker]
        rings.append(shoe.add_points(points, uv=np.c_[np.full(len(width), _along(y)), in_picture],
                                     colour=np.c_[light, light, light, np.ones(len(width))]))
    shoe.add_rings(rings)
    top = len(chosen) - 1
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
                             uv=(.5, SOLE_TOP * .7), colour=(1, 1, 1, 1)) for half in (-.0042, .0042)]
    for i in range(count - 1):
        quad = edges[0][i], edges[0][i + 1], edges[1][i + 1], edges[1][i]
        shoe.add_faces([quad if x[i + 1] > x[i] else quad[::-1]])
