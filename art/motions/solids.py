"""Trunk, head and legs as convex solids, to tell how deep a limb is inside them."""
from functools import cache

import numpy as np

from turns import turned, unit

SOLIDS = ("pelvis", "spine", "chest", "upperChest", "head", "thigh_L", "thigh_R", "shin_L", "shin_R")
OF_ARM = ("foreArm", "hand", "thumb2", "index2", "middle2", "little2")
OF_LEG = ("shin", "foot", "toes")
PROBES_A_BONE = 16


def evenly_around(count):
    height, angle = (np.arange(count) + 0.5) / count * 2 - 1, np.arange(count) * 2.39996
    return np.c_[np.sqrt(1 - height**2) * np.cos(angle), height, np.sqrt(1 - height**2) * np.sin(angle)]


FACES = np.r_[np.eye(3), -np.eye(3), evenly_around(60)]


@cache
def extent(body, bone):
    """How far the bone's skin reaches from its joint toward each of the faces."""
    least_share = 0.8 if bone.endswith(("_L", "_R")) else 0.3  # the pieces of the trunk overlap
    own = body.points[body.weights[:, body.bones.index(bone)] > least_share]
    return ((own - body.rest[bone]) @ FACES.T).max(0)


@cache
def probes(body, bone):
    own = body.points[body.owner == bone] - body.rest[bone]
    return own[::max(1, len(own) // PROBES_A_BONE)]


def deepest(body, turn, joint, limb, solids):
    """For each sample: the greatest depth of the limb's skin in the solids, the way out, and which solid it is."""
    points = np.concatenate([joint[bone][:, None] + probes(body, bone) @ turn[bone].swapaxes(1, 2) for bone in limb], 1)
    depths, ways, which = np.zeros(len(points)), np.zeros((len(points), 3)), np.full(len(points), "", object)
    for bone in solids:
        reach, local = extent(body, bone), (points - joint[bone][:, None]) @ turn[bone]
        in_its_box = np.logical_and.reduce([(local[..., axis] < reach[axis]) & (-local[..., axis] < reach[axis + 3])
                                            for axis in range(3)])
        samples, beyond = np.nonzero(in_its_box)[0], local[in_its_box] @ FACES.T - reach
        depth = -beyond.max(1)
        np.maximum.at(depths, samples, depth)
        worst = depth == depths[samples]
        way = unit(np.exp((beyond[worst] + depth[worst, None]) / 0.01) @ FACES)
        ways[samples[worst]], which[samples[worst]] = turned(turn[bone][samples[worst]], way), bone
    return depths, ways, which


def arm_inside(body, turn, joint, side):
    return deepest(body, turn, joint, [f"{bone}_{side}" for bone in OF_ARM], SOLIDS)


def leg_inside(body, turn, joint, side):
    other = "R" if side == "L" else "L"
    return deepest(body, turn, joint, [f"{bone}_{side}" for bone in OF_LEG],
                   ["thigh_" + other, "shin_" + other, "foot_" + other])
