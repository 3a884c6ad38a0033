"""Garments: pieces of the body's own cage, laid onto looser fields and finished with bands and hems."""
from dataclasses import dataclass
from functools import partial

import numpy as np

import charts
from body import body
from cage import ARM, LEG, NECK_BASE, cage, fitted
from field import Field, X, Z, grown, length, loft, mix, openness, ramp, settle, unit, vec
from physique import ABOVE_ARM, ALONG_ARM, HIP_WIDTH
from weights import strongest, weigh

SLACK = .003  # by which reduced cloth is wider: its long edges would cut into the skin


@dataclass(frozen=True)
class Shirt:
    sleeve: float  # metres along the arm; 0 for none
    hem: float     # its height
    ease: float    # how loosely it hangs
    fine: bool = False  # with four times the faces, for portraits


def shirt(physique, cut, reduced):
    sleeve_rings = 0 if not cut.sleeve else 3 if cut.sleeve > .12 else 2
    net = cage(physique).only(lambda tag: tag[0] == "trunk" or tag[0] == "arm" and tag[1] < sleeve_rings)
    _level(net, _openings_upward(net)[0], cut.hem)
    _shape_neckline(net)
    if cut.sleeve:
        _lengthen_sleeves(net, physique, cut.sleeve - .016 - ARM[sleeve_rings - 1][0])
    field = _shirt_field(physique, cut)
    cloth = _tailored(net, physique, field, reduced, rounds=2)
    if not cut.sleeve:
        _cling(cloth, body(physique, reduced))
    if cut.fine and not reduced:
        cloth = _refined(cloth)
    bottom, *armholes, neckline = _openings_upward(cloth)
    slack = SLACK * reduced
    cloth.points[neckline] = _evened(cloth.points[neckline])
    cloth["place"][neckline] = cloth.points[neckline]
    cloth["weights"][neckline] = strongest(np.maximum(_evened(cloth["weights"][neckline]), 0))
    _hem(cloth, bottom, reduced, "trunk")
    on_skin = grown(physique.skin, .003 + slack)
    for loop in armholes:
        if cut.sleeve:
            _hem(cloth, _band(cloth, loop, grown(field, slack), .018), reduced, "band")
        else:
            _close_onto_skin(cloth, _band(cloth, loop, on_skin, .012), physique)
    # The game draws a curve of its own through the collar's last ring and tucks the skin in below it: not above the V.
    last_ring = _close_onto_skin(cloth, _band(cloth, neckline, on_skin, .012), physique)
    cloth["place"][last_ring, 2] -= .017
    if not cut.sleeve:
        _measure_widest_at_armpit(cloth)
    by_region = {"trunk": charts.on_trunk, "arm": partial(charts.on_arm, physique=physique), "band": charts.on_band}
    return charts.charted(cloth, lambda tag: by_region[tag[0]])


def shorts(physique, hem, ease, reduced):
    rings = 1 + sum(height > hem + .02 for height, _ in LEG)
    net = cage(physique).only(lambda tag: tag[0] == "trunk" and tag[1] < 2 or tag[0] == "leg" and tag[1] < rings)
    for loop in _openings_upward(net)[:2]:
        _level(net, loop, hem)
    cloth = _tailored(net, physique, _shorts_field(physique, ease), reduced, rounds=2)
    if not ease:
        _cling(cloth, body(physique, reduced))
    for loop in _openings_upward(cloth)[:2]:
        if ease:
            _hem(cloth, loop, reduced, "leg")
        else:
            _close_onto_skin(cloth, loop, physique, "leg")
    return charts.charted(cloth, lambda tag: charts.on_leg)


def socks(physique, reduced):
    net = cage(physique).only(lambda tag: tag[0] == "leg" and tag[1] >= 9 or tag == ("foot", 0))
    cloth = _tailored(net, physique, grown(physique.skin, .003), reduced)
    for loop in _openings_upward(cloth)[2:]:
        _close_onto_skin(cloth, loop, physique)
    return charts.charted(cloth, lambda tag: partial(charts.on_leg, chart=charts.SOCK))


def arm_sleeve(physique, side, reduced):
    net = cage(physique).only(lambda tag: tag[0] == "arm" and 3 <= tag[1] <= 9)
    cloth = _tailored(net, physique, grown(physique.skin, .003), reduced)
    for loop in cloth.borders():
        _close_onto_skin(cloth, loop, physique)
    cloth.tags = [np.sign(cloth.points[face[0], 0]) for face in cloth.faces]
    return charts.charted(cloth.only(lambda tag: tag == side),
                          lambda tag: partial(charts.on_arm, physique=physique, chart=charts.ARM))


def _shorts_field(physique, ease):
    if not ease:
        return lambda points: physique.skin(points) - mix(.006, .011, ramp(points[:, 2], .79, .84))
    girth, hips = ease * physique.thigh, physique.hips
    legs = [(.56, .094, .086, .098, .104), (.70, .095, .090, .100, .106), (.82, .094, .094, .102, .105),
            (.90, .086, .094, .106, .100), (.97, .072, .090, .100, .085)]
    leg = loft(0, Z, X, [(z, out * girth, min(inner * girth, HIP_WIDTH - .005), back * girth, front * girth,
                          HIP_WIDTH, .002) for z, out, inner, back, front in legs], 2.2, 3)
    seat = loft(0, Z, X, [(.88, .165 * hips, .165 * hips, .118, .100), (.95, .167 * hips, .167 * hips, .120, .100),
                          (1.06, .145, .145, .090, .095)], 2.25, 2)
    return Field([(grown(physique.skin, .004), 0), (leg, .012), (seat, .012)], .002)


def _shirt_field(physique, cut):
    """The body a little larger, a tube that hangs from the chest, and the sleeves."""
    chest, arm = physique.chest, physique.arm * mix(.92, 1, cut.ease)
    waist = mix(.150 * physique.waist, .163 * chest, cut.ease)
    tube = [(.86, .176, .124, .112), (1.00, .168, .118, .112),
            (1.14, waist, mix(.088, .108, cut.ease), mix(.108, .122, cut.ease)),
            (1.28, .170 * chest, .109 * chest, .122), (1.37, .174 * chest, .113 * chest, .117),
            (1.45, .12 * chest, .08, .07)]
    rows = [(lambda points: physique.skin(points) - mix(.008, .0055, ramp(points[:, 2], 1.46, 1.54)), 0),
            (loft(0, Z, X, [(z, side, side, back, front) for z, side, back, front in tube], 2.3, 3), .01),
            (_over_shorts(physique), .01)]
    if cut.sleeve:
        sleeve = [(.04, .044, .060, .054, .054), (.12, .053, .064, .060, .060), (.24, .050, .064, .060, .060)]
        rows.append((loft(physique.joints["upperArm"], ALONG_ARM, ABOVE_ARM,
                          [(at, *(vec(*radii) * arm)) for at, *radii in sleeve], 2.1), .012))
    return Field(rows, .002)


def _over_shorts(physique):
    """Loose shorts need more room: they bunch up under the hem when a thigh lifts."""
    shorts_field, room = (_shorts_field(physique, 0), .009) if physique.female else (_shorts_field(physique, 1), .013)
    return lambda points: shorts_field(points) - room * ramp(points[:, 2], 1.2, 1.08)


def _openings_upward(net):
    return sorted(net.borders(), key=lambda loop: net.points[loop, 2].mean())


def _level(net, loop, height):
    net.points[loop, 2], net["plane"][loop] = height, Z


def _shape_neckline(net):
    """A shallow V in front, close to the neck elsewhere."""
    loop = _openings_upward(net)[-1]
    in_front = ramp(np.abs(net.points[loop, 0]), .085, 0) * (net.points[loop, 1] < 0)
    net.points[loop] += np.outer(in_front, (0, -.018, -.036))
    net.points[loop] += np.outer(1 - in_front, (0, 0, -.006))
    _, depth, height = net.points.T
    row_below = net.points_of(lambda tag: tag == ("trunk", NECK_BASE - 2)) & (depth < -.04) & (height > 1.48)
    net.points[row_below] += (0, -.012, -.022)


def _lengthen_sleeves(net, physique, by):
    sleeve = net.points_of(lambda tag: tag[0] == "arm") & ~net.points_of(lambda tag: tag[0] == "trunk")
    sides = np.c_[np.sign(net.points[sleeve, 0]), np.ones((sleeve.sum(), 2))]
    along = (net.points[sleeve] * sides - physique.joints["upperArm"]) @ ALONG_ARM
    net.points[sleeve] += np.outer(along / along.max() * by, ALONG_ARM) * sides


def _tailored(net, physique, field, reduced, rounds=1):
    cloth = fitted(net, grown(field, SLACK * reduced), reduced)
    cloth["weights"] = weigh(cloth, physique, reduced, 1 if reduced else rounds)
    light = mix(.6, 1, openness(field, cloth.points, cloth.normals(), (.015, .04, .08)))
    cloth["colour"] = np.c_[light, light, light, np.ones(len(light))]
    cloth["place"] = cloth.points.copy()
    return cloth


def _cling(cloth, skin):
    """Close cloth moves as the skin under it does."""
    distances = length(cloth.points[:, None] - skin.points)
    nearest = np.argsort(distances, 1, kind="stable")[:, :3]
    pull = np.take_along_axis(distances, nearest, 1)[..., None] ** -3.0
    cloth["weights"] = strongest((skin["weights"][nearest] * pull).sum(1) / pull.sum(1))


def _refined(cloth):
    cloth = cloth.subdivided()
    cloth.points += cloth.normals() * .0015  # what the rounding has taken away
    cloth["weights"], cloth["place"] = strongest(cloth["weights"]), cloth.points.copy()
    return cloth


def _extend(cloth, loop, points, region, light=1.0, measured=False):
    """A further ring on an open edge. Unless `measured`, it counts as lying where the edge does."""
    values = {name: value[loop] for name, value in cloth.values.items()}
    values["colour"] *= (light, light, light, 1)
    if measured:
        values["place"] = points
    ring = cloth.add_points(points, **values)
    cloth.add_rings([ring, loop], (region, 0))
    return ring


def _evened(ring, waves=4):
    """Keeps the large forms of a closed edge, not the small waves that a coarse net leaves along it."""
    forms = np.fft.rfft(ring, axis=0)
    forms[waves + 1:] = 0
    return np.fft.irfft(forms, len(ring), axis=0)


def _beyond(cloth, loop):
    """The directions in which the cloth would go on at an open edge, and its normals there."""
    normals, ring = cloth.normals()[loop], cloth.points[loop]
    return unit(_evened(np.cross(np.roll(ring, -1, 0) - np.roll(ring, 1, 0), normals))), normals


def _band(cloth, loop, field, width):
    """A strip of trim that stands a little proud of the cloth."""
    onward, normals = _beyond(cloth, loop)
    edge = cloth.points[loop]
    ring = _extend(cloth, loop, edge + normals * .0012 + onward * .001, "band")
    return _extend(cloth, ring, _evened(settle(field, edge + onward * width, .003)), "band", measured=True)


def _hem(cloth, loop, reduced, region):
    """Turns an edge inward, so that the cloth has a thickness and no one looks through it."""
    onward, normals = _beyond(cloth, loop)
    edge = cloth.points[loop]
    if not reduced:
        loop = _extend(cloth, loop, edge - normals * .003 + onward * .001, region, .85)
    _extend(cloth, loop, edge - normals * .024 - onward * .022, region, .3)


def _close_onto_skin(cloth, loop, physique, region="band"):
    """Leads an edge over a narrow lip into the body: no slit opens, however the skin under it moves."""
    onward, _ = _beyond(cloth, loop)
    edge = cloth.points[loop]
    lip = _extend(cloth, loop, settle(physique.skin, edge + onward * .003, .0005), region, .95)
    return _extend(cloth, lip, settle(physique.skin, edge + onward * .004, -.012), region, .8)


def _measure_widest_at_armpit(cloth):
    """The game finds the armpit where a sleeveless shirt is widest, so the hips must measure less than that."""
    place = cloth["place"]
    armholes = cloth.points_of(lambda tag: tag[0] == "band") & (np.abs(place[:, 0]) > .11)
    armpit = place[armholes][place[armholes, 2].argmin()]
    below = place[:, 2] < armpit[2] - .001
    kept, squeezed = abs(armpit[0]) - .042, .03
    beyond = np.maximum(np.abs(place[below, 0]) - kept, 0)
    place[below, 0] -= np.sign(place[below, 0]) * (beyond - squeezed * np.tanh(beyond / squeezed))
