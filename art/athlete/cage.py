"""The coarse net of rings from which skin and garments are made, and how it is laid onto a field.

Faces are tagged (region, number of the band). Points carry "plane", the normal of the plane in which their ring
stays (zero: they slide freely), and "fixed" (1: the hand, which only subdivision shapes).
"""
import numpy as np

from field import X, Y, Z, dot, length, slope, unit, vec
from physique import ABOVE_ARM, ALONG_ARM, FINGERS, FOREARM, UPPER_ARM
from surface import Surface

FREE = (0, 0, 0)
COLUMNS = np.radians([0, 30, 62, 92, 120, 150, 180])  # from the middle of the front to that of the back
# Half width, front, back, and the height of the ring or of each of its columns.
TRUNK = [(.165, .090, .115, (.898, .908, .940, .972, .945, .905, .880)),
         (.160, .100, .110, 1.005), (.150, .100, .095, 1.065), (.140, .100, .085, 1.130),
         (.145, .105, .090, 1.200), (.155, .110, .100, 1.270), (.165, .120, .110, 1.335),
         (.165, .120, .120, (1.395, 1.395, 1.392, 1.378, 1.392, 1.400, 1.400)),
         (.170, .115, .120, (1.450, 1.450, 1.455, 1.455, 1.460, 1.460, 1.460)),
         (.150, .085, .110, (1.490, 1.495, 1.525, 1.545, 1.530, 1.510, 1.510)),
         (.088, .058, .085, (1.520, 1.528, 1.548, 1.562, 1.562, 1.556, 1.556)),
         (.055, .042, .070, 1.590), (.048, .034, .066, 1.630), (.044, .030, .062, 1.690)]
ARMPIT, NECK_BASE = 7, 10  # rows of TRUNK
# Along the arm, radius.
ARM = [(.055, .07), (.105, .06), (.165, .05), (.225, .045), (UPPER_ARM - .045, .04), (UPPER_ARM, .04),
       (UPPER_ARM + .045, .042), (UPPER_ARM + .105, .042), (UPPER_ARM + .17, .036), (UPPER_ARM + .23, .03),
       (UPPER_ARM + FOREARM - .006, .026)]
# Height, radius.
LEG = [(.825, .085), (.745, .08), (.665, .07), (.595, .06), (.555, .058), (.515, .055), (.475, .055), (.415, .058),
       (.345, .055), (.270, .045), (.200, .037), (.135, .034)]
# The rings fan from level to upright around the instep: centre, tilt in degrees, half width, half height.
FOOT = [((0, .012, .085), 20, .040, .045), ((0, 0, .060), 48, .036, .055), ((.002, -.035, .046), 78, .034, .045),
        ((.005, -.095, .034), 88, .040, .033), ((.007, -.150, .025), 90, .044, .024),
        ((.003, -.190, .022), 92, .034, .018)]
# Along the hand, to the thumb (five columns), back, palm; and how far each column stands out.
PALM = [(.026, (.040, .020, 0, -.018, -.034), .0165, .0185, (0, 0, 0, 0, 0)),
        (.058, (.046, .0235, .001, -.0205, -.041), .0165, .0165, (0, 0, 0, 0, 0)),
        (.090, (.0455, .0225, 0, -.0215, -.0425), .0145, .0125, (-.004, .002, .002, -.004, -.013))]
# Share of the length, share of the radius.
FINGER_RINGS = [(.23, 1.0), (.50, 1.05), (.80, .97), (1.07, .80)]
THUMB_RINGS = [(.36, 1.28), (.68, 1.06), (1.02, 1.0), (1.32, .78)]


def cage(physique):
    half = Surface()
    rows = _trunk(half)
    lower, middle, upper = rows[ARMPIT:ARMPIT + 3]
    armhole = [lower[2], lower[3], lower[4], middle[4], upper[4], upper[3], upper[2], middle[2]]
    _hand(half, physique, _arm(half, physique, armhole))
    _foot(half, physique, _leg(half, physique, rows[0] + _ring(half, (0, .012, .868))))
    return half.mirrored().turn_outward()


def _ring(half, points, plane=FREE, fixed=0):
    return half.add_points(points, plane=plane, fixed=fixed)


def _circle(centre, first, second, degrees):
    angles = np.radians(degrees)[:, None]
    return centre + np.cos(angles) * first + np.sin(angles) * second


def _trunk(half):
    rows = []
    for side, front, back, heights in TRUNK:
        depth = .01 - np.cos(COLUMNS) * np.where(COLUMNS < np.pi / 2, front, back)
        points = np.c_[side * np.sin(COLUMNS), depth, np.broadcast_to(heights, 7)]
        rows.append(_ring(half, points, Z if np.isscalar(heights) else FREE))
    for number, pair in enumerate(zip(rows, rows[1:])):
        beside_arm = number in (ARMPIT, ARMPIT + 1)
        for columns in (slice(0, 3), slice(4, 7)) if beside_arm else (slice(0, 7),):
            half.add_rings([row[columns] for row in pair], ("trunk" if number < NECK_BASE else "neck", number), False)
    return rows


def _arm(half, physique, last):
    for number, (along, radius) in enumerate(ARM):
        plane = unit(ALONG_ARM + Z * .21 * max(0, 1 - number / 2))  # the first rings lean with the shoulder
        points = _circle(physique.joints["upperArm"] + ALONG_ARM * along, -Y * radius, np.cross(plane, Y) * radius,
                         [-45, -90, -135, 180, 135, 90, 45, 0])
        ring = _ring(half, points, plane if number else FREE)
        half.add_rings([last, ring], ("arm", number))
        last = ring
    return last


def _hand(half, physique, wrist):
    backs, palms = [], []
    for along, columns, back, palm, ahead in PALM:
        for rows, height, arch in ((backs, back, .125), (palms, -palm, .075)):
            points = [physique.on_hand(along + ahead[i], side, height * (1 - arch * abs(i - 1.85)))
                      for i, side in enumerate(columns)]
            rows.append(_ring(half, points, fixed=1))
    tag, back, palm = ("hand", 0), backs[0], palms[0]
    for (a, b, c), row in ((wrist[6:3:-1], back), (wrist[:3], palm)):
        half.add_faces([(a, row[0], row[1]), (a, row[1], row[2], b), (b, row[2], row[3], c), (c, row[3], row[4])], tag)
    half.add_faces([(wrist[0], wrist[7], palm[0]), (wrist[7], wrist[6], back[0], palm[0]),
                    (wrist[4], wrist[3], back[4]), (wrist[3], wrist[2], palm[4], back[4])], tag)
    half.add_rings([back + palm[::-1] for back, palm in zip(backs, palms)], tag, False)
    half.add_faces([(backs[1][0], backs[2][0], palms[2][0], palms[1][0])], tag)
    for i, (name, (_, _, _, radius, _)) in enumerate(FINGERS.items()):
        knuckle = [backs[2][i], backs[2][i + 1], palms[2][i + 1], palms[2][i]]
        _finger(half, physique, name, knuckle, ABOVE_ARM, radius, FINGER_RINGS)
    ball = [backs[0][0], backs[1][0], palms[1][0], palms[0][0]]
    _finger(half, physique, "thumb", ball, ABOVE_ARM - Y - ALONG_ARM * .36, .012, THUMB_RINGS)


def _finger(half, physique, name, last, up, radius, rings):
    finger = physique.fingers[name]
    side = unit(np.cross(up, finger.way))
    up = np.cross(finger.way, side)
    side = side * np.sign(side @ (half.points[last[0]] - half.points[last[1]]))
    for share, girth in rings:
        size = 1.5 * radius * girth * physique.hand
        ring = _ring(half, _circle(finger.root + finger.way * finger.length * share, side * size, up * size * .96,
                                   [45, 135, 225, 315]), fixed=1)
        half.add_rings([last, ring], (name, 0))
        last = ring
    half.add_faces([last], (name, 0))


AROUND_LEG = [135, 90, 45, 0, -45, -90, -135, 180]


def _leg(half, physique, last):
    line = np.array([physique.joints[name] for name in ("foot", "shin", "thigh")])
    for number, (height, radius) in enumerate(LEG):
        centre = vec(*(np.interp(height, line[:, 2], line[:, axis]) for axis in range(3)))
        ring = _ring(half, _circle(centre, X * radius + Z * .012 * (number == 0), -Y * radius, AROUND_LEG), Z)
        half.add_rings([last, ring], ("leg", number))
        last = ring
    return last


def _foot(half, physique, last):
    for number, (centre, tilt, width, height) in enumerate(FOOT):
        sine, cosine = np.sin(np.radians(tilt)), np.cos(np.radians(tilt))
        points = _circle(physique.on_foot(*centre), X * width * physique.foot,
                         vec(0, -cosine, sine) * height * physique.foot, AROUND_LEG)
        ring = _ring(half, points, vec(0, sine, cosine))
        half.add_rings([last, ring], ("foot", number))
        last = ring
    tip, = _ring(half, physique.on_foot(.002, -.222, .021))
    half.add_faces([(last[i], last[i + 1], last[(i + 2) % 8], tip) for i in range(0, 8, 2)], ("foot", len(FOOT)))


def fitted(net, field, reduced):
    """The net on the field's surface; unless reduced, with four times the faces."""
    _lay(net, field)
    if not reduced:
        net = net.subdivided()
        _lay(net, field)
    return net


def _lay(net, field, evening_rounds=11, closing_rounds=4):
    """Rings keep their planes, open edges their course; all else evens out."""
    in_plane = length(net["plane"])[:, None] > .7
    plane = unit(net["plane"]) * in_plane
    movable = 1 - net["fixed"]
    evening = np.where(in_plane, .17, .35) * movable
    evening[sum(net.borders(), [])] = 0
    side = np.sign(net.points[:, 0].round(6))
    average = net.averager()
    for round_ in range(evening_rounds + closing_rounds):
        if round_ < evening_rounds:
            pull = average(net.points) - net.points
            net.points += (pull - plane * dot(pull, plane)) * evening
        way = slope(field, net.points)
        way -= plane * dot(way, plane)
        step = -field(net.points)[:, None] * way / np.maximum(dot(way, way), .15)
        net.points += unit(step) * np.minimum(length(step), .03)[:, None] * movable
        net.points[:, 0] = side * np.maximum(side * net.points[:, 0], .0008)
