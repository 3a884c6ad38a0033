"""The hairstyles and the beard. Each function fills a `Hair`."""
import numpy as np

import faces
from field import MIRROR, X, Y, Z, cast, mix, ramp, unit, vec
from head import head_field, on_face, worn
from locks import (CENTRE, Hair, away_from, bearing, combed, curve, direction, hairline, inside_hairline, on_skull,
                   profile, resampled, scattered, towards)
from weights import by_side

WHORL = on_skull(direction(170, 58))[0]
WHITE, CORAL, GOLD = (.85, .85, .82), (.85, .12, .10), (.85, .52, .06)


def _on_top(points):
    return ramp(points[:, 2], .165, .2)


def _along_hairline(first, last, count, inside=0.0):
    around = np.linspace(first, last, count)
    return on_skull(direction(around, hairline(around) + inside))


def _short_sides(hair):
    roots = scattered(hair.count(150))
    roots = roots[(_on_top(roots) < .6) & (inside_hairline(roots) > 9)]
    paths = combed(roots, towards(0, .55, -1), .055, profile(.001, .004, .0042, .0035),
                   until=lambda points: inside_hairline(points) < -2)
    hair.locks(paths, .010, .0015, rings=4, root_shade=.75)


def quiff(hair):
    hair.ground(lambda points: .002 + .012 * _on_top(points))
    _short_sides(hair)
    roots = scattered(hair.count(120))
    roots = np.vstack([roots[_on_top(roots) > .6], _along_hairline(-42, 42, hair.count(10))])
    height = (.015 + .022 * ramp(roots[:, 1], .02, -.07)) * hair.varied(len(roots), .14) * (1 - 5 * np.abs(roots[:, 0]))
    paths = combed(roots, towards(.45, 1, .35), .068, lambda t: np.outer(height, profile(-.05, .72, 1, 1.05, 1.1)(t)))
    hair.locks(paths, .0145, .006, (.8, 1, .95, .65, .04), 7)


def spiky(hair):
    hair.ground(lambda points: .002 + .010 * _on_top(points))
    _short_sides(hair)
    roots = scattered(hair.count(130))
    roots = roots[_on_top(roots) > .15]
    height = (.010 + .027 * _on_top(roots)) * hair.varied(len(roots), .28)
    paths = combed(roots, away_from(WHORL + Y * .02), .036 * hair.varied(len(roots), .2),
                   lambda t: np.outer(height, profile(0, .36, .64, 1)(t)))
    hair.locks(paths, .014, .008, (1, 1, .62, .03), 4)
    fringe = _along_hairline(-40, 40, hair.count(8), 12)
    hair.locks(combed(fringe, towards(-.3, -1, -.5), .032, profile(.004, .010, .011, .010)), .012, .005, rings=4)


def mop(hair):
    hair.ground(lambda points: .008)
    around_whorl = on_skull(unit(WHORL - CENTRE + direction(np.arange(0, 360, 45), 0) * .008))
    roots = np.vstack([scattered(hair.count(70)), around_whorl])
    beyond = (np.where(np.abs(bearing(roots)[0]) < 62, 19, 8)) * hair.varied(len(roots), .3)
    height = (.008 + .012 * _on_top(roots)) * hair.varied(len(roots), .25)
    paths = combed(roots, lambda points: away_from(WHORL)(points) - X * .55 * ramp(points[:, 1:2], 0, -.06), .092,
                   lambda t: np.outer(height, profile(.2, .85, 1, .85, .8)(t)),
                   until=lambda points: inside_hairline(points) < -beyond)
    hair.locks(paths, .016, .005, rings=7)


def curls(hair):
    def height(points):
        return .001 + .027 * ramp(points[:, 2], .105, .215)
    hair.ground(height, .5)
    roots = scattered(hair.count(250))
    for root, lift, inside in zip(roots, height(roots), inside_hairline(roots)):
        up = unit(root - CENTRE)
        radius = (.0076 + .19 * lift) * hair.chance.uniform(.85, 1.2) * (1.45 if hair.reduced else 1)
        hair.curl(root + up * lift * mix(.3, 1, ramp(inside, 0, 15)) * hair.chance.uniform(.95, 1.15), up, radius)


def _drawn_back(hair, knot, bulge):
    hair.ground(lambda points: .002)
    hair.gathered(_along_hairline(-174, 174, hair.count(38), 1), knot, bulge)


def _beside_face(hair, side, lowest):
    path = curve((.012, -.066, .192), (.062, -.088, .185), (.083, -.056, .12), (.068, -.050, lowest))
    hair.locks([path * (side, 1, 1)], .0075, .004, (.6, 1, .9, .6, .05), 8, .8)


def topknot(hair):
    way = direction(180, 58)[0]
    _drawn_back(hair, CENTRE + way, .011)
    hair.bun(way, .028, WHITE)
    _beside_face(hair, 1, .105)


def ponytail(hair):
    way = direction(180, 36)[0]
    _drawn_back(hair, CENTRE + way, .010)
    knot = on_skull(way[None])[0]
    hair.rope(curve(knot, knot + way * .022), .0175, (.85, 1, 1, .85), 10, 4, colour=CORAL)
    spine = knot + np.array([way * -.005, way * .085, (0, .105, -.045), (0, .035, -.13), (0, .062, -.21)])
    hair.rope(curve(*spine), .028, (.45, .55, .95, 1, .88, .6, .03), 12, 12, .1)
    for stray in ((.03, .004, .03), (-.032, 0, .015), (.008, .036, .05)):
        hair.rope(curve(*(spine + np.outer((0, 0, .5, .8, 1), stray))), .014, (.4, .7, 1, .9, .03), 5, 9)
    roots = on_skull(direction(np.linspace(34, 22, hair.count(5)), np.linspace(42, 66, hair.count(5))))
    hair.locks(combed(roots, lambda points: -X - Z * (.16 + 1.4 * ramp(points[:, :1], -.01, -.06)) - Y * .2, .135,
                      profile(.003, .015, .015, .011, .006)), .014, .004, rings=8, root_shade=.7)
    _beside_face(hair, 1, .062)


def _bangs(hair, lowest):
    around = np.linspace(-44, 44, hair.count(11))
    ends = lowest * hair.varied(len(around), .025) - .012 * (around / 44) ** 2
    paths = combed(on_skull(direction(around * .9, 72)), away_from(CENTRE + Z * .12), .13,
                   profile(.004, .013, .015, .013, .007), until=lambda points: points[:, 2] < ends)
    hair.locks(paths, .0115, .0035, (.4, .85, 1, 1, 1, .45), 7, .7)


def buns(hair):
    hair.ground(lambda points: .002)
    for side in (1, -1):
        way = direction(side * 112, 46)[0]
        parting = on_skull(direction(0, np.linspace(50, 210, hair.count(9))))
        roots = np.vstack([_along_hairline(4, 176, hair.count(17), 1), parting])
        hair.gathered(roots * (side, 1, 1), CENTRE + way, .006)
        hair.bun(way, .033, GOLD)
        _beside_face(hair, side, .075)
    _bangs(hair, .146)


def _falling(hair, parting, first, lowest, lift, rings):
    """Two layers from a parting at x = `parting` down to the height `lowest(around)`, from `first` degrees beside the
    face all around the head."""
    hair.ground(lambda points: .005)
    count = hair.count(18)
    for layer, ends in ((-.004, np.linspace(first + 6, 177, count // 2)), (0, np.linspace(first, 174, count * 2 // 3))):
        for side in (1, -1):
            paths = [_fall(side * around, parting, first, lowest(around) + hair.chance.normal() * .007,
                           lambda t: lift(t) + layer + .001 * (number % 2)) for number, around in enumerate(ends)]
            hair.locks(paths, .0165 - layer, .0035, (.6, 1, 1, 1, 1, .85, .1), rings - 3 * (layer < 0), .7)


def _fall(around, parting, first, lowest, lift):
    root = unit(direction(0, np.interp(abs(around), (first, 125, 180), (41, 105, 120)))[0] + X * parting * 11)
    beside_face = ramp(abs(around), 110, first)
    control = around * mix(1, .55, beside_face), mix(46, 20, beside_face)
    ways = unit(curve(root, direction(*control)[0] * 1.2, direction(around, 4)[0]))
    over_skull = on_skull(ways)
    path = resampled(np.vstack([over_skull, (*over_skull[-1, :2], lowest)]), 25)
    outward = unit(path - np.c_[np.tile(CENTRE[:2], (25, 1)), np.minimum(path[:, 2], CENTRE[2])])
    return path + outward * lift(np.linspace(0, 1, 25))[:, None]


def bob(hair):
    _falling(hair, 0, 56, lambda around: .016 + around * .00012, profile(.005, .012, .014, .016, .018, .013, -.008), 9)
    _bangs(hair, .144)


def long(hair):
    _falling(hair, .010, 60, lambda around: np.interp(around, (54, 100, 135, 180), (-.005, -.025, -.11, -.14)),
             profile(.002, .016, .015, .014, .014, .006, .008, .012), 11)


def long_dreads(hair):
    way = direction(180, 48)[0]
    hair.ground(lambda points: .002, .4)
    knot = on_skull(way[None])[0]
    for root in _along_hairline(-168, 168, hair.count(20)):
        start = unit(root - CENTRE)
        ways = unit(curve(start, unit(start + way) * 1.3, way))
        hair.rope(on_skull(ways) + ways * (.003 + hair.slack), .0088 + hair.slack, (.45, 1, 1, 1, .8), 5, 8)
    hair.rope(curve(knot, knot + way * .028), .029, (.9, 1, 1, .9), 10, 4, colour=GOLD)
    for number in range(hair.count(17)):
        aside, back = direction(number * 137.5, 0)[0, :2] * np.sqrt((number + .5) / hair.count(17))
        start, spread = knot + vec(aside, back * .7, -back * .7) * .017, vec(aside * .052, back * .03, 0)
        hair.rope(curve(start, start + way * .085, start + spread + (0, .095, .02), start + spread + (0, .062, -.12),
                        start + spread * 1.1 + (0, .066, -.24 * hair.chance.uniform(.85, 1.1))),
                  .008 + hair.slack, (1, 1, 1, 1, 1, 1, 1, 1, .15), 5, 10)


# Degrees around the face; between which degrees above and below a point in the mouth the beard grows there.
BEARD = [(0, -21, -66), (7, -22, -66), (16, -21, -66), (24, -15, -66), (29, -1, -65), (40, 0, -63), (54, 5, -58),
         (68, 14, -54), (80, 27, -48), (88, 46, -38), (98, 46, -8)]


def beard(hair):
    """It stands on the fullest of the men's faces, and its edges reach into the leanest."""
    fields = [head_field(face) for face in (faces.Face(), *faces.MEN.values())]
    half = np.array(BEARD[::2] if hair.reduced else BEARD)
    around, top, bottom = np.vstack([half[:0:-1] * MIRROR, half]).T
    inner = (np.abs(around) < around.max())[:, None]
    rows = []
    for share, height in ((0, 0), (.07, .0012), (.25, .003), (.45, .0045), (.65, .0055), (.85, .004), (1, 0)):
        ways, origin = direction(around, mix(top, bottom, share)), vec(0, -.01, .06)
        reaches = np.array([np.linalg.norm(cast(field, origin, ways) - origin, axis=1) for field in fields])[..., None]
        reach = np.where(inner & (height > 0), reaches.max(0) + height, reaches.min(0) - .001)
        shade = hair.chance.uniform(.6, 1, len(around))
        rows.append(hair.surface.add_points(origin + ways * reach, colour=np.c_[shade, shade, shade, shade * 0 + 1],
                                            uv=np.c_[np.abs(around) / 90, np.full(len(around), share)]))
    hair.surface.add_rings(rows[::-1], closed=False)
    x, _, z = curve((-.001, 0, .0575), (.016, 0, .0580), (.031, 0, .058), (.037, 0, .046)).T
    moustache = on_face(fields[0], x, z) - Y * .002
    hair.locks([moustache, moustache * MIRROR], .0034 if hair.reduced else .0050, .0026, (.8, 1, .9, .9, 1), 7, 1)


MEN = {"Hair_Quiff": quiff, "Hair_Curls": curls, "Hair_Mop": mop, "Hair_Spiky": spiky, "Hair_Topknot": topknot}
WOMEN = {"Hair_Bob": bob, "Hair_Buns": buns, "Hair_Long": long, "Hair_LongDreads": long_dreads,
         "Hair_Ponytail_2": ponytail}


def grown(style, female, reduced):
    """What hangs below the jaw behind the head stays more and more with the shoulders."""
    hair = Hair(reduced)
    style(hair)
    _, back, height = hair.surface.points.T
    hanging = .8 * ramp(height, .06, -.12) * ramp(back, 0, .04)
    surface = worn(hair.surface, female)
    surface["weights"] = by_side(surface.points, {"head": 1 - hanging, "upperChest": hanging})
    return surface
