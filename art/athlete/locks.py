"""What hair is made of: a dark ground on the scalp, and locks that are combed over it or hang from it.

Everything is made around the head's joint, as the head is. A path is an array of points.
"""
import numpy as np

from field import Z, cast, dot, length, mix, ramp, settle, slope, unit, vec
from head import skull
from surface import Surface

SKULL = skull()
CENTRE = vec(0, .006, .125)
# Degrees from the middle of the forehead, and how far above the head's centre the hair begins there, in degrees.
HAIRLINE = [(0, 35), (22, 36), (40, 34), (52, 23), (64, 10), (73, -6), (78, -22), (85, -22), (90, -5), (100, -2),
            (110, -8), (120, -32), (135, -48), (155, -55), (180, -57)]
ROOT_SHADE = .42


def direction(around, above):
    around, above = np.radians(np.broadcast_arrays(around, above))
    return np.stack([np.sin(around) * np.cos(above), -np.cos(around) * np.cos(above), np.sin(above)], -1).reshape(-1, 3)


def on_skull(ways):
    return cast(SKULL, CENTRE, ways)


def hairline(around):
    return np.interp(np.abs(around), *np.array(HAIRLINE).T)


def bearing(points):
    """Degrees around and above the head's centre."""
    x, y, z = unit(points - CENTRE).T
    return np.degrees(np.arctan2(x, -y)), np.degrees(np.arcsin(z))


def inside_hairline(points):
    """By how many degrees."""
    around, above = bearing(points)
    return above - hairline(around)


def scattered(count):
    """Points evenly over the scalp."""
    number = np.arange(count * 1.85) + .5
    points = on_skull(direction(number * 137.508, np.degrees(np.arcsin(1 - 2 * number / len(number)))))
    return points[inside_hairline(points) > 2]


def combed(roots, aim, reach, lift, until=None, steps=24):
    """Paths that follow `aim(points)` over the skull for `reach` metres, or `until(points)` holds; `lift(share)` is
    their height above it."""
    paths = [roots]
    for _ in range(steps):
        up, way = unit(slope(SKULL, paths[-1])), aim(paths[-1])
        paths.append(settle(SKULL, paths[-1] + unit(way - up * dot(way, up)) * np.reshape(reach, (-1, 1)) / steps))
    paths = np.stack(paths, 1)
    if until:
        ended = np.stack([until(paths[:, step]) | (step == steps) for step in range(steps + 1)], 1)
        paths = np.array([resampled(path[:max(end, 1) + 1], steps + 1) for path, end in zip(paths, ended.argmax(1))])
    return lifted(paths, lift)


def lifted(paths, lift):
    shares = np.linspace(0, 1, paths.shape[1])
    up = unit(slope(SKULL, paths.reshape(-1, 3))).reshape(paths.shape)
    return paths + up * np.broadcast_to(lift(shares), paths.shape[:2])[..., None]


def profile(*values):
    """A function of the share of the way that runs through evenly spaced values."""
    return lambda shares: np.interp(shares, np.linspace(0, 1, len(values)), values)


def resampled(path, count):
    """With even steps."""
    way = np.r_[0, length(np.diff(path, axis=0)).cumsum()]
    return np.stack([np.interp(np.linspace(0, way[-1], count), way, column) for column in path.T], 1)


def curve(*corners):
    """A path from the first corner to the last that the others draw towards them."""
    rows, shares = [np.asarray(corner, float) for corner in corners], np.linspace(0, 1, 25)[:, None]
    while len(rows) > 1:
        rows = [mix(a, b, shares) for a, b in zip(rows, rows[1:])]
    return rows[0]


class Hair:
    """Reduced hair has fewer, wider locks with fewer rings. A colour multiplies the hair's tone as far as its fourth
    number says; texture coordinates run across a lock and along it."""

    def __init__(self, reduced):
        self.surface, self.reduced = Surface(), reduced
        self.slack = .004 if reduced else 0  # long straight edges need room, or they cut into the skull
        self.chance = np.random.RandomState(7)

    def count(self, full):
        return round(full * .45) if self.reduced else full

    def varied(self, count, by):
        return 1 + self.chance.uniform(-by, by, count)

    def ground(self, thickness, shade=.62):
        """`thickness(points)` thins out towards the hairline."""
        half = np.array(HAIRLINE)[:, 0]
        half = half if self.reduced else np.union1d(half, [11, 31, 145, 167])
        around = np.concatenate([half, -half[-2:0:-1]])
        rings = []
        for share in (1, .94, .75, .5, .25, 0) if self.reduced else (1, .97, .88, .75, .6, .45, .3, .15, 0):
            ways = direction(around, mix(89.9, hairline(around), share))
            points = on_skull(ways)
            height = -.001 if share == 1 else .002 + self.slack + thickness(points) * ramp(share, 1, .72)
            rings.append(self.surface.add_points(
                points + ways * np.reshape(height, (-1, 1)), colour=(shade, shade, shade, 1),
                uv=np.c_[np.abs(around) / 180, np.full(len(around), 1 - share)]))
        self.surface.add_rings(rings)

    def locks(self, paths, width, thickness=.004, taper=(.55, 1, .95, .7, .04), rings=6, root_shade=ROOT_SHADE):
        """Flat locks with a ridge that faces away from the head."""
        width = np.broadcast_to(width, len(paths)) * (1.45 if self.reduced else 1)
        for path, own_width in zip(paths, width):
            path = resampled(path, max(3, round(rings * .62)) if self.reduced else rings)
            away = path - np.c_[np.zeros(len(path)), np.full(len(path), CENTRE[1]), np.minimum(path[:, 2], CENTRE[2])]
            path = path + unit(away) * self.slack * 1.5 * (np.arange(len(path)) > 0)[:, None]
            section = [(-own_width, -.3 * thickness, .62), (0, thickness, 1), (own_width, -.3 * thickness, .62)]
            self._swept(path, away, section, taper, root_shade)

    def rope(self, path, radius, taper, sides=6, rings=8, ribs=0.0, colour=None):
        """A round strand; with `ribs` it looks like a bundle of locks."""
        if self.reduced:
            sides, rings, ribs = max(3, sides // 2), max(2, rings // 2 + 1), 0
        path = resampled(path, rings)
        section = [(-np.cos(angle) * size, np.sin(angle) * size, .6 if ribs and side % 2 else 1)
                   for side, angle in enumerate(np.linspace(0, 2 * np.pi, sides, endpoint=False))
                   for size in [radius * (1 + ribs * (-1) ** side)]]
        flat = np.linalg.svd(path - path.mean(0))[2][-1] if rings > 2 else np.cross(path[1] - path[0], vec(.3, .5, .8))
        self._swept(path, np.tile(flat, (rings, 1)), section, taper, .8, colour)

    def _swept(self, path, up, section, taper, root_shade, colour=None):
        along = unit(np.gradient(path, axis=0))
        across = unit(np.cross(up, along))
        up = np.cross(along, across)
        shares, (aside, above, light) = np.linspace(0, 1, len(path)), np.array(section).T
        tone, strip = self.chance.uniform(.74, 1), self.chance.uniform(0, .85)
        rings = []
        for i, (share, size) in enumerate(zip(shares, profile(*taper)(shares))):
            shade = light * tone * mix(root_shade, 1, ramp(share, 0, .45))
            points = path[i] + size * (np.outer(aside, across[i]) + np.outer(above, up[i]))
            rings.append(self.surface.add_points(
                points, colour=(*colour, 0) if colour else np.c_[shade, shade, shade, np.ones(len(shade))],
                uv=np.c_[strip + .075 * (1 + aside / np.abs(aside).max()), np.full(len(shade), share)]))
        self.surface.add_rings(rings[::-1])

    def curl(self, centre, up, radius):
        """A small dome."""
        tone = self.chance.uniform(.72, 1)
        across = unit(np.cross(up, self.chance.normal(size=3)))
        angles = np.linspace(0, 2 * np.pi, 4 if self.reduced else 6, endpoint=False)[:, None]
        circle = np.cos(angles) * across + np.sin(angles) * np.cross(up, across)
        dome = [(1.1, -.5, .35), (.85, .3, .8), (0, .7, 1)]
        rings = [self.surface.add_points(centre + radius * (circle[:None if size else 1] * size + up * height),
                                         colour=(tone * light,) * 3 + (1,), uv=(tone, light))
                 for size, height, light in (dome[::2] if self.reduced else dome)]
        self.surface.add_rings(rings[:-1])
        self.surface.add_faces([(a, b, rings[-1][0]) for a, b in zip(rings[-2], np.roll(rings[-2], -1))])

    def gathered(self, roots, knot, bulge, width=.013):
        """Locks drawn tight from their roots to a knot."""
        ends = unit(roots - CENTRE), unit(knot - CENTRE)
        over_top = Z * ramp(length(ends[0] - ends[1]), 1.2, 2)[:, None] * .5
        ways = np.array([unit(curve(start, unit(start + ends[1]) * 1.3 + top, ends[1]))
                         for start, top in zip(ends[0], over_top)])
        paths = on_skull(ways.reshape(-1, 3)).reshape(ways.shape)
        heights = np.outer(self.varied(len(roots), .25) * np.where(roots[:, 1] < -.03, bulge, .005),
                           profile(-.2, .8, 1, 1, .9, .8, .8)(np.linspace(0, 1, ways.shape[1])))
        self.locks(lifted(paths, lambda _: heights), width, .0035, (.75, 1, 1, .8, .35), 8, .75)

    def bun(self, way, radius, tie):
        foot = on_skull(way[None])[0]
        self.rope(curve(foot, foot + way * radius * .5), radius, (.6, .6), 8, 2)
        middle, across = foot + way * radius * 1.1, unit(np.cross(way, vec(.2, 1, .1)))
        turns = np.linspace(0, 1, 25)[:, None]
        for start in np.linspace(0, 2 * np.pi, self.count(11), endpoint=False):
            angle, climb = start + 2.2 * turns, np.pi * mix(.12, .99, turns)
            ring = np.cos(angle) * across + np.sin(angle) * np.cross(way, across)
            self.rope(middle + radius * .76 * (ring * np.sin(climb) - way * np.cos(climb) * .8),
                      radius * (.52 if self.reduced else .36), (.7, 1, 1, .85, .3), 4, 7)
        self.rope(curve(foot + way * .004, foot + way * .016), radius * .76, (.85, 1, 1, .85), 10, 4, colour=tie)


def away_from(whorl):
    return lambda points: unit(points - whorl)


def towards(*way):
    return lambda points: np.tile(vec(*way), (len(points), 1))
