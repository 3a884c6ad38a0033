"""A supporter's body from a few rings of points. It faces along +x, and its sides lie along z."""
import math
from collections import namedtuple

from shapes import Vec, mean, steps

SHIRT, SKIN, HAIR, TROUSERS, DARK = "Fan shirt", "Fan skin", "Fan hair", "Fan trousers", "Fan shoes"
NO_PICTURE = [(0, 0)] * 4

# Points in a ring of head and trunk, and of a limb; whether fists, shoes, noses and brows are there; and whether it is
# only what can be told from across a hall: a trunk, a head with hair, arms and legs.
Detail = namedtuple("Detail", "round limb fine far", defaults=(False,))
FULL, REDUCED, LOW = Detail(8, 5, True), Detail(6, 3, False), Detail(5, 3, False, True)

# Half widths of hips, waist, chest and shoulders; depth of the chest; how far out the arms hang, and their radius.
Build = namedtuple("Build", "hips waist chest shoulders bust arm_out arm sleeves")
MAN = Build(0.188, 0.172, 0.19, 0.198, 0.125, 0.208, 0.052, True)
WOMAN = Build(0.19, 0.142, 0.165, 0.18, 0.135, 0.182, 0.045, False)

# When it swings a sitter's arms, the game takes for shoulders what lies 0.3 below the highest point, and for sleeves
# all of the shirt that is more than 0.2 from the middle.
HEAD_ABOVE_SHOULDERS, SLEEVE_INSIDE = 0.3, 0.203
TRUNK, UPPER_ARM, FOREARM = 0.47, 0.26, 0.25


def cover(part, rings, surface_at):
    """A smooth skin over rings of equally many points; a ring that is one point closes it."""
    count, middles = len(rings[0]), [mean(ring) for ring in rings]

    def normal(i, k):
        before, after = max(i - 1, 0), min(i + 1, len(rings) - 1)
        around = rings[i][(k + 1) % count] - rings[i][k - 1]
        if around.length() < 1e-6:
            return (middles[i] * 2 - middles[before] - middles[after]).unit()
        normal = around.cross(rings[after][k] - rings[before][k]).unit()
        return normal * math.copysign(1, normal.dot(rings[i][k] - middles[i]))

    for i in range(len(rings) - 1):
        for k in range(count):
            cell = ((i, k), (i, (k + 1) % count), (i + 1, (k + 1) % count), (i + 1, k))
            corners = {rings[a][b]: normal(a, b) for a, b in cell}
            part.polygon(surface_at(i, k), list(corners), list(corners.values()), NO_PICTURE)


def oval(height, forward, depth, width, count):
    """A level ring; between its last point and its first lies the face that looks ahead."""
    angles = [math.tau * (k + 0.5) / count for k in range(count)]
    widest = max(map(math.sin, angles))
    return [Vec(forward + depth * math.cos(a), height, width * math.sin(a) / widest) for a in angles]


def limb_rings(path, count):
    """Rings around a path of (point, radius), each turned as little as can be from the one before."""
    points, rings, aside = [Vec(*point) for point, _ in path], [], Vec(0.05, 0, math.copysign(1, path[0][0][2]))
    for i, (point, (_, radius)) in enumerate(zip(points, path)):
        along = ((points[min(i + 1, len(path) - 1)] - point).unit() + (point - points[max(i - 1, 0)]).unit()).unit()
        aside = (aside - along * aside.dot(along)).unit()
        rings.append([point + (aside * math.cos(a) + along.cross(aside) * math.sin(a)) * radius
                      for a in steps(0, math.tau, count + 1)[:-1]])
    return rings


def limb(part, path, surfaces, count):
    """One surface for each stretch of the path."""
    cover(part, limb_rings(path, count), lambda stretch, _: surfaces[stretch])


def trunk(part, person, hips, detail):
    build = person.build
    hem = (-0.07, 0, 0.135, build.hips)
    waist = (0.13, 0.005, 0.118 + person.belly, build.waist + person.belly / 2)
    band = (0.23, 0.01, build.bust + person.belly / 2, build.chest - 0.008)
    chest = (0.32, 0.012, build.bust, build.chest)
    shoulders = (TRUNK - 0.005, 0, 0.095, build.shoulders)
    neck = (TRUNK + 0.075, 0, 0, 0)
    levels = ((hem, waist, band, chest, shoulders, neck) if detail.fine else
              (hem, shoulders, neck) if detail.far else (hem, chest, shoulders, neck))
    rings = [[point.turned(roll=-person.lean) + hips for point in oval(*level, detail.round)] for level in levels]
    cover(part, rings, lambda i, _: TROUSERS if "hoop" in person.looks and levels[i] is band else SHIRT)


def beside_trunk(rings, side):
    return [[Vec(x, y, side * max(abs(z), SLEEVE_INSIDE)) for x, y, z in ring] for ring in rings]


def arm(part, build, shoulder, directions, side, detail):
    """`directions` are those of upper arm and forearm, with z pointing outwards."""
    upper, lower = (Vec(*each).unit().scaled((1, 1, side)) for each in directions)
    elbow = shoulder + upper * UPPER_ARM
    wrist, radius = elbow + lower * FOREARM, build.arm * (1 if detail.fine else 1.18)
    if detail.far:
        path = [(shoulder, radius), (elbow, radius * 0.8), (wrist + lower * 0.1, 0)]
        *sleeve_rings, hand = limb_rings(path, detail.limb)
        # Flat, one that is drawn in front of the chest would fold over.
        hangs_beside = upper.z * side > 0
        sleeve_rings = beside_trunk(sleeve_rings, side) if hangs_beside else sleeve_rings
        return cover(part, [*sleeve_rings, hand], lambda stretch, _: (SHIRT, SKIN)[stretch])
    cuff = shoulder + upper * 0.14
    fist = [(wrist - lower * 0.02, radius * 0.62)] * detail.fine + [(wrist + lower * 0.04, radius * 0.95)]
    bare_shoulder = [(shoulder - upper * 0.015 - (0, 0, 0.02 * side), 0), (shoulder + upper * 0.04, radius * 1.15)]
    start = [(cuff - upper * 0.03, radius * 0.9)] if build.sleeves else bare_shoulder
    limb(part, [*start, (elbow, radius * 0.9), *fist, (wrist + lower * 0.1, 0)], [SKIN] * 5, detail.limb)
    if build.sleeves:
        sleeve(part, shoulder, cuff, radius * 1.22, side, detail)


def sleeve(part, shoulder, cuff, radius, side, detail):
    """One that hangs is flat against the trunk and ends below the shoulder, so that all of it swings."""
    along = (cuff - shoulder).unit()
    if along.y > 0:
        return limb(part, [(shoulder - (0, 0.07, 0.07 * side), radius), (cuff, radius)], [SHIRT], detail.limb)
    rings = limb_rings([(shoulder - along * 0.02, 0), (shoulder + along * 0.025, radius), (cuff, radius)], detail.limb)
    rings = [[Vec(x, min(y, shoulder.y + 0.012), z) for x, y, z in ring] for ring in rings]
    cover(part, beside_trunk(rings, side), lambda *_: SHIRT)


def leg(part, hips, joints, side, detail):
    knee, ankle = (Vec(*joint).scaled((1, 1, side)) for joint in joints)
    path = [(hips + (0, 0, 0.08 * side), 0.098), (knee, 0.078), (ankle, 0.055)]
    limb(part, path, [TROUSERS] * 2, detail.limb if detail.far else max(detail.limb, 4))
    if detail.fine:
        heel = Vec(ankle.x - 0.07, 0.05, ankle.z)
        limb(part, [(heel, 0.05), (heel + (0.17, 0, 0.01 * side), 0.05), (heel + (0.25, -0.03, 0.02 * side), 0)],
             [DARK] * 2, 4)


def head_surface(looks, level, backwards):
    """`backwards` is 0 for the face and 1 for the back of the head."""
    if level >= 2:
        return SHIRT if "cap" in looks or "bobble hat" in looks else HAIR
    if level == 1:
        return HAIR if backwards > (0.4 if "long hair" in looks else 0.55) else SKIN
    if "beard" in looks and backwards < 0.55:
        return HAIR
    return HAIR if "long hair" in looks and backwards > 0.55 else SKIN


def skull(part, looks, detail):
    """From the chin up, about the pit of the neck."""
    chin, cheeks, brow = (0.025, 0.025, 0.075, 0.065), (0.1, 0.012, 0.114, 0.108), (0.21, 0.006, 0.124, 0.122)
    levels = (chin, cheeks, brow, (0.275, -0.003, 0.097, 0.092), (HEAD_ABOVE_SHOULDERS, -0.01, 0, 0))
    kept = (0, 2, 4) if detail.far else range(5)
    count = detail.round
    cover(part, [oval(*levels[i], count) for i in kept],
          lambda i, k: head_surface(looks, kept[i], 2 * min(k + 1, count - k - 1) / count))


def features(part, looks, detail):
    def patch(surface, forward, heights, across):
        (low, high), (near, far) = heights, across
        outline = [(forward, y, z) for y, z in ((low, near), (low, far), (high, far), (high, near))]
        part.polygon(surface, outline, [(1, 0, 0)] * 4, NO_PICTURE)

    for side in (-1, 1):
        patch(DARK, 0.122, (0.15, 0.176), (0.03 * side, 0.052 * side))
        if detail.fine:
            patch(HAIR, 0.124, (0.187, 0.196), (0.02 * side, 0.058 * side))
    if "shouting" in looks:
        patch(DARK, 0.121, (0.072, 0.11), (-0.024, 0.024))
    elif detail.fine:
        part.polygon(DARK, [(0.121, 0.1, -0.03), (0.121, 0.1, 0.03), (0.12, 0.084, 0)], [(1, 0, 0)] * 3, NO_PICTURE)
    if detail.fine:
        limb(part, [((0.11, 0.14, 0), 0.024), ((0.146, 0.128, 0), 0)], [SKIN], 3)


# What sticks out from a head: surface, and a path of (point, radius).
TUFTS = {
    "ponytail": (HAIR, [((-0.08, 0.245, 0), 0.03), ((-0.175, 0.19, 0.02), 0.055), ((-0.18, 0, 0.04), 0)]),
    "bun": (HAIR, [((-0.04, 0.25, 0), 0.03), ((-0.085, 0.32, 0), 0.065), ((-0.115, 0.375, 0), 0)]),
    "bobble hat": (TROUSERS, [((-0.01, 0.29, 0), 0.01), ((-0.015, 0.33, 0), 0.045), ((-0.02, 0.37, 0), 0)]),
}


def headgear(part, looks, detail):
    for surface, path in (TUFTS[look] for look in looks if look in TUFTS):
        limb(part, path, [surface] * 2, detail.limb)
    if "long hair" in looks:
        cover(part, [oval(-0.04, -0.055, 0.09, 0.15, detail.round), oval(0.215, -0.015, 0.118, 0.13, detail.round)],
              lambda *_: HAIR)
    if "cap" in looks:
        peak = [(0.09, 0.228, -0.085), (0.21, 0.205, -0.06), (0.21, 0.205, 0.06), (0.09, 0.228, 0.085)]
        for up in (-1, 1):
            part.polygon(SHIRT, peak, [Vec(0.2, up, 0).unit()] * 4, NO_PICTURE)


def head(part, person, neck, detail):
    first = len(part.faces)
    for piece in (skull,) if detail.far else (skull, features, headgear):
        piece(part, person.looks, detail)
    for face in part.faces[first:]:
        face.corners[:] = [corner._replace(at=corner.at.turned(**person.gaze) + neck,
                                           normal=corner.normal.turned(**person.gaze)) for corner in face.corners]


def supporter(part, person, detail):
    hips = Vec(*person.stance.hips)
    neck = Vec(0, TRUNK, 0).turned(roll=-person.lean) + hips
    trunk(part, person, hips, detail)
    head(part, person, neck, detail)
    for side, directions in zip((-1, 1), person.arms):
        arm(part, person.build, neck + (0, -0.012, side * person.build.arm_out), directions, side, detail)
        leg(part, hips, person.stance.leg, side, detail)
