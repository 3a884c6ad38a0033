"""Vectors and rotation matrices, one for each sample of a clip, in the game's axes: x right, y up, z forward."""
import numpy as np

RIGHT, UP, FORWARD = np.eye(3)


def length(vectors):
    return np.linalg.norm(vectors, axis=-1)


def unit(vectors):
    return vectors / np.maximum(length(vectors), 1e-9)[..., None]


def dot(a, b):
    return (a * b).sum(-1)


def smoothstep(x):
    x = np.clip(x, 0, 1)
    return x * x * (3 - 2 * x)


def turned(rotations, vectors):
    return (rotations @ np.asarray(vectors, float)[..., None])[..., 0]


def inverse(rotations):
    return np.swapaxes(rotations, -1, -2)


def about(axis, degrees):
    x, y, z = np.moveaxis(unit(np.asarray(axis, float)), -1, 0)
    zero = np.zeros_like(x)
    cross = np.stack([zero, -z, y, z, zero, -x, -y, x, zero], -1).reshape(x.shape + (3, 3))
    angle = np.radians(degrees)[..., None, None]
    return np.eye(3) + np.sin(angle) * cross + (1 - np.cos(angle)) * cross @ cross


def pitch(degrees):
    """Tips the top forward."""
    return about(RIGHT, degrees)


def yaw(degrees):
    """Turns the front to the right."""
    return about(UP, degrees)


def roll(degrees):
    """Tips the top to the right."""
    return about(-FORWARD, degrees)


def from_angles(angles):
    return yaw(angles[..., 1]) @ pitch(angles[..., 0]) @ roll(angles[..., 2])


def quaternions(rotations):
    """As x, y, z, w, with w not negative."""
    (a, b, c), (d, e, f), (g, h, i) = np.moveaxis(rotations, (-2, -1), (0, 1))
    products = np.moveaxis(np.array([[1 + a - e - i, b + d, c + g, h - f],
                                     [b + d, 1 - a + e - i, f + h, c - g],
                                     [c + g, f + h, 1 - a - e + i, d - b],
                                     [h - f, c - g, d - b, 1 + a + e + i]]), (0, 1), (-2, -1))
    largest = np.diagonal(products, axis1=-2, axis2=-1).argmax(-1)
    found = unit(np.take_along_axis(products, largest[..., None, None], -2)[..., 0, :])
    return np.where(found[..., 3:] < 0, -found, found)


def axis_times_degrees(rotations):
    q = quaternions(rotations)
    return unit(q[..., :3]) * np.degrees(2 * np.arctan2(length(q[..., :3]), q[..., 3]))[..., None]


def share_of(rotations, share):
    whole = axis_times_degrees(rotations)
    return about(whole, length(whole) * share)


def toward(start, end, share):
    return start @ share_of(inverse(start) @ end, share)


def shortest_arc(start, end):
    axis = np.cross(start, end)
    return about(axis, np.degrees(np.arctan2(length(axis), dot(start, end))))


def basis(first, second):
    """Axes of which the first is as given and the second as near as it can be."""
    first = unit(first)
    second = unit(second - dot(second, first)[..., None] * first)
    return np.stack([first, second, np.cross(first, second)], -1)


def middle_joint(start, end, upper, lower, bulge):
    """The elbow or knee of a limb that bends toward `bulge`, and the end, pulled in when it is out of reach."""
    along = unit(end - start)
    span = np.clip(length(end - start), 0.2 * (upper + lower), 0.999 * (upper + lower))[..., None]
    across = unit(bulge - dot(bulge, along)[..., None] * along)
    ahead = (upper**2 - lower**2 + span**2) / (2 * span)
    return start + along * ahead + across * np.sqrt(np.maximum(upper**2 - ahead**2, 0)), start + along * span
