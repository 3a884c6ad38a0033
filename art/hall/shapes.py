"""Builds models from boxes, rods and turned shapes.

Everything is in the game's axes and in metres: x to the right, y up, z forward. A face (a, b, c) is seen from the side
to which cross(b - a, c - a) points. Sides are named "+x", "-y" and so on.
"""
import math
from collections import namedtuple
from itertools import product


class Vec(namedtuple("Vec", "x y z")):
    def __add__(self, other):
        return Vec(*(a + b for a, b in zip(self, other)))

    def __sub__(self, other):
        return Vec(*(a - b for a, b in zip(self, other)))

    def __mul__(self, factor):
        return Vec(*(a * factor for a in self))

    def scaled(self, factors):
        return Vec(*(a * b for a, b in zip(self, factors)))

    def dot(self, other):
        return sum(self.scaled(other))

    def cross(self, other):
        x, y, z = other
        return Vec(self.y * z - self.z * y, self.z * x - self.x * z, self.x * y - self.y * x)

    def length(self):
        return math.sqrt(self.dot(self))

    def unit(self):
        return self * (1 / (self.length() or 1))

    def turned(self, yaw=0, pitch=0, roll=0):
        """By degrees. Roll turns +x towards +y, pitch lowers +z, yaw turns +z towards +x; in that order."""
        x, y, z = self
        x, y = turn(x, y, roll)
        y, z = turn(y, z, pitch)
        z, x = turn(z, x, yaw)
        return Vec(x, y, z)


ZERO = Vec(0, 0, 0)
Corner = namedtuple("Corner", "at normal uv")
Face = namedtuple("Face", "surface corners")


def turn(a, b, degrees):
    cos, sin = math.cos(math.radians(degrees)), math.sin(math.radians(degrees))
    return a * cos - b * sin, a * sin + b * cos


def pairs(values):
    return list(zip(values, values[1:]))


def steps(first, last, count):
    """`count` values, evenly from `first` to `last`."""
    return [first + (last - first) * i / (count - 1) for i in range(count)]


def mean(points):
    return sum(points, ZERO) * (1 / len(points))


def axis_of(side):
    return "xyz".index(side[-1])


def on_axis(axis, along, first=0, second=0):
    """The point `along` an axis whose other two coordinates are given in their order."""
    point = [first, second]
    point.insert(axis, along)
    return Vec(*point)


def direction(side):
    return on_axis(axis_of(side), 1 if side[0] == "+" else -1)


def side_name(axis, sign):
    return ("+" if sign > 0 else "-") + "xyz"[axis]


def projected(point, normal):
    """Texture coordinates in metres, as seen along the normal."""
    x, y, z = point
    return ((z, y), (x, z), (x, y))[max(range(3), key=lambda axis: abs(normal[axis]))]


def between(corners, s, t):
    """The place (s, t) within four corners."""
    return tuple((1 - t) * (a + (b - a) * s) + t * (d + (c - d) * s) for a, b, c, d in zip(*corners))


def grid(across, along):
    """The four corners (s, t) of every cell of a unit square."""
    for (s0, s1), (t0, t1) in product(pairs(steps(0, 1, across + 1)), pairs(steps(0, 1, along + 1))):
        yield (s0, t0), (s1, t0), (s1, t1), (s0, t1)


def on_ball(axis, sign, across, along):
    """A direction on one of a volleyball's six sides; `across` its three panels and `along` them run from -1 to 1."""
    point = [0, 0, 0]
    point[axis] = sign
    point[(axis + 1) % 3] = math.tan(across * math.pi / 4)
    point[(axis + 2) % 3] = math.tan(along * math.pi / 4)
    return Vec(*point).unit()


class Part:
    """What the game sees as one renderer. `cell` cuts large faces into a grid, on whose corners light is stored."""

    def __init__(self):
        self.faces = []
        # Factors for the four values of the light that is stored on it.
        self.tint = None

    def polygon(self, surface, points, normals, uvs=None):
        """Seen from where its normals point."""
        points, normals = [Vec(*point) for point in points], [Vec(*normal) for normal in normals]
        facing = mean(normals)
        corners = list(map(Corner, points, normals, uvs or [projected(point, facing) for point in points]))
        if (points[1] - points[0]).cross(points[-1] - points[0]).dot(facing) < 0:
            corners.reverse()
        self.faces.append(Face(surface, corners))

    def flat(self, surface, points, side):
        self.polygon(surface, points, [direction(side)] * len(points))

    def quad(self, surface, points, towards, cell=math.inf, uvs=None):
        a, b, _, d = points = [Vec(*point) for point in points]
        normal = (b - a).cross(d - a).unit()
        normal *= math.copysign(1, normal.dot(towards))
        uvs = uvs or [projected(point, normal) for point in points]
        for places in grid(*(max(1, math.ceil((end - a).length() / cell - 0.01)) for end in (b, d))):
            self.polygon(surface, [between(points, *at) for at in places], [normal] * 4,
                         [between(uvs, *at) for at in places])

    def rect(self, surface, side, level, first, second, cell=math.inf, holes=()):
        """Lies at `level` on the axis of `side`; it and each of its holes have a span on the other two axes."""
        cuts = [sorted({*span, *(end for hole in holes for end in hole[i])}) for i, span in enumerate((first, second))]
        for (u0, u1), (v0, v1) in product(*map(pairs, cuts)):
            if not any(u[0] <= u0 < u[1] and v[0] <= v0 < v[1] for u, v in holes):
                points = [on_axis(axis_of(side), level, u, v) for u, v in ((u0, v0), (u1, v0), (u1, v1), (u0, v1))]
                self.quad(surface, points, direction(side), cell)

    def box(self, surface, centre, size, soft=0, skip="", cell=math.inf, **turns):
        """`soft` is the width of its rounded edges; `skip` names the sides that nobody sees, as in "-y+z"."""
        inner = Vec(*(length / 2 - soft for length in size))
        grain = max(range(3), key=lambda axis: size[axis])
        shift = Vec(*centre).dot((7.31, 3.17, 5.03)) % 1

        def corner(signs, axis):
            normal = on_axis(axis, signs[axis])
            local = inner.scaled(signs) + normal * soft
            u, v = sorted((other for other in range(3) if other != axis), key=lambda other: other == grain)
            return local.turned(**turns) + centre, normal.turned(**turns), (local[u] + shift, local[v] + 3 * shift)

        for outline in box_outlines(rounded=soft > 0):
            if any(side_name(axis, signs[axis]) in skip for signs, axis in outline):
                continue
            points, normals, uvs = zip(*(corner(*each) for each in outline))
            if len(set(normals)) == 1:
                self.quad(surface, points, normals[0], cell, uvs)
            else:
                self.polygon(surface, points, normals, uvs)

    def lathe(self, surfaces, centre, profile, sides=10, axis="y"):
        """Turns a profile of (radius, along) about an axis. One surface, or a list with one for each stretch."""
        def around(radius, along, side):
            return on_axis(axis_of(axis), along, *turn(radius, 0, 360 * side / sides))

        for stretch, ((r0, t0), (r1, t1)) in enumerate(pairs(profile)):
            surface = surfaces if isinstance(surfaces, str) else surfaces[stretch]
            for side in range(sides):
                ring = [(r0, t0, side), (r0, t0, side + 1), (r1, t1, side + 1), (r1, t1, side)]
                ring = ring[1:] if r0 == 0 else ring[:3] if r1 == 0 else ring
                self.polygon(surface, [around(*each) + centre for each in ring],
                             [around(t1 - t0, r0 - r1, k).unit() for _, _, k in ring],
                             [(math.tau * max(r0, r1) * k / sides, t) for _, t, k in ring])

    def rod(self, surface, start, end, radius, sides=6):
        start, end = Vec(*start), Vec(*end)
        along = (end - start).unit()
        u = along.cross((0, 1, 0) if abs(along.y) < 0.9 else (1, 0, 0)).unit()
        outwards = [u * math.cos(a) + along.cross(u) * math.sin(a) for a in steps(0, math.tau, sides + 1)]
        for a, b in pairs(outwards):
            self.polygon(surface, [start + a * radius, start + b * radius, end + b * radius, end + a * radius],
                         [a, b, b, a])

    def disc(self, surface, centre, radius, side, sides=16):
        rim = [on_axis(axis_of(side), 0, *turn(radius, 0, 360 * k / sides)) + centre for k in range(sides)]
        self.flat(surface, rim, side)

    def ball(self, surfaces, centre, radius):
        """A small volleyball of eighteen panels, each of which is three faces."""
        for axis, sign, (index, places) in product(range(3), (-1, 1), enumerate(grid(3, 3))):
            normals = [on_ball(axis, sign, 2 * s - 1, 2 * t - 1) for s, t in places]
            surface = surfaces[1 + axis % 2 if index // 3 == 1 else 0]
            self.polygon(surface, [normal * radius + centre for normal in normals], normals)


def box_outlines(rounded):
    """The faces of a box. A face's corner is (the signs of one of the eight corners, the axis of the side it is on)."""
    for axis, sign in product(range(3), (-1, 1)):
        yield [(on_axis(axis, sign, u, v), axis) for u, v in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    if not rounded:
        return
    for axis, u, v in product(range(3), (-1, 1), (-1, 1)):
        first, second = (other for other in range(3) if other != axis)
        low, high = on_axis(axis, -1, u, v), on_axis(axis, 1, u, v)
        yield [(low, first), (high, first), (high, second), (low, second)]
    for signs in product((-1, 1), repeat=3):
        yield [(signs, axis) for axis in range(3)]


class Model(dict):
    """Parts by name; a part is there once it is named."""

    def __missing__(self, name):
        return self.setdefault(name, Part())
