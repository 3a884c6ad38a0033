"""Shapes as distance fields: lofts, ellipsoids and capsules that melt into one another.

Metres; z is up, -y the front, +x the athlete's left. Only the left half is described: a Field mirrors it.
"""
import numpy as np


def vec(*values):
    return np.array(values, float)


X, Y, Z = np.eye(3)
MIRROR = vec(-1, 1, 1)


def length(v):
    return np.linalg.norm(v, axis=-1)


def unit(v):
    v = np.asarray(v, float)
    return v / np.maximum(length(v), 1e-12)[..., None]


def dot(a, b):
    return (a * b).sum(-1, keepdims=True)


def mix(a, b, share):
    return a + (b - a) * share


def ramp(x, start, end):
    """0 at start, 1 at end, smooth between them and held outside."""
    t = np.clip((x - start) / (end - start), 0, 1)
    return t * t * (3 - 2 * t)


def spot(points, centre, radii):
    """1 at the centre, fading over the radii."""
    return np.exp(-1.4 * length((points - np.asarray(centre)) / radii) ** 2)


def melt(a, b, width):
    """The union of two distances, with a fillet."""
    share = np.clip(0.5 + 0.5 * (b - a) / width, 0, 1)
    return mix(b, a, share) - width * share * (1 - share)


def through(x, keys, rows):
    """A curve through rows of values that never overshoots them."""
    steps = np.diff(keys)[:, None]
    rise = np.diff(rows, axis=0) / steps
    before, after = 2 * steps[1:] + steps[:-1], steps[1:] + 2 * steps[:-1]
    with np.errstate(divide="ignore", invalid="ignore"):
        inner = np.where(rise[:-1] * rise[1:] > 0, (before + after) / (before / rise[:-1] + after / rise[1:]), 0)
    slopes = np.vstack([rise[0], inner, rise[-1]])
    x = np.clip(x, keys[0], keys[-1])
    i = np.clip(np.searchsorted(keys, x) - 1, 0, len(steps) - 1)
    t = (x - keys[i])[:, None] / steps[i]
    return (mix(rows[i], rows[i + 1], t * t * (3 - 2 * t))
            + steps[i] * t * (1 - t) * ((1 - t) * slopes[i] - t * slopes[i + 1]))


def loft(origin, axis, across, sections, squareness=2.0, flat_ends=1.0):
    """Sections along an axis: (place, radius along `across`, against it, back, front, shift across, shift back)."""
    sections = np.array([tuple(row) + (0,) * (7 - len(row)) for row in sections], float)

    def distance(points):
        local = points - origin
        along = local @ axis
        plus, minus, back, front, shift_across, shift_back = through(along, sections[:, 0], sections[:, 1:]).T
        a, b = local @ across - shift_across, local @ Y - shift_back
        away = np.hypot(a, b) + 1e-9
        share = (np.abs(a / np.where(a > 0, plus, minus)) ** squareness
                 + np.abs(b / np.where(b > 0, back, front)) ** squareness) ** (1 / squareness) + 1e-9
        beyond = np.maximum(np.maximum(sections[0, 0] - along, along - sections[-1, 0]), 0)
        return np.hypot(away, beyond * flat_ends) - away / share
    return distance


def ellipsoid(centre, radii, axes=np.eye(3)):
    radii = np.asarray(radii)

    def distance(points):
        local = (points - np.asarray(centre)) @ np.asarray(axes).T
        share = length(local / radii) + 1e-9
        return share * (share - 1) / (length(local / radii ** 2) + 1e-9)
    return distance


def capsule(start, end, start_radius, end_radius):
    start, way = np.asarray(start), np.subtract(end, start)

    def distance(points):
        t = np.clip((points - start) @ way / (way @ way), 0, 1)
        return length(points - start - t[:, None] * way) - mix(start_radius, end_radius, t)
    return distance


def grown(shape, by):
    return lambda points: shape(points) - by


class Field:
    """Rows of (shape, fillet), melted in their order; a negative fillet carves the shape out."""

    def __init__(self, rows, seam=0.006):
        self.rows, self.seam = rows, seam

    def __call__(self, points):
        points = points.copy()
        points[:, 0] = np.hypot(points[:, 0], self.seam) - self.seam / 2  # no crease where the halves meet
        distance = self.rows[0][0](points)
        for shape, fillet in self.rows[1:]:
            if fillet > 0:
                distance = melt(distance, shape(points), fillet)
            else:
                distance = -melt(-distance, shape(points), -fillet)
        return distance


def slope(field, points, step=1e-3):
    return np.stack([field(points + axis * step) - field(points - axis * step) for axis in np.eye(3)], 1) / (2 * step)


def settle(field, points, height=0.0):
    """The nearest points at a height above the surface."""
    for _ in range(6):
        way = slope(field, points)
        points = points - way * (field(points) - height)[:, None] / np.maximum(dot(way, way), 0.3)
    return points


def cast(field, origins, ways, far=0.2):
    """Where rays that start inside leave the surface."""
    inside, outside = np.zeros((len(ways), 1)), np.full((len(ways), 1), far)
    for _ in range(18):
        middle = (inside + outside) / 2
        left = field(origins + ways * middle)[:, None] > 0
        inside, outside = np.where(left, inside, middle), np.where(left, middle, outside)
    return origins + ways * outside


def openness(field, points, normals, reaches):
    """1 where nothing is in front of a point, less in folds."""
    base = field(points)
    return np.mean([np.clip((field(points + normals * reach) - base) / reach, 0, 1) for reach in reaches], 0)
