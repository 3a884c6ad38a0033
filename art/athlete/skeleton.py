"""The bones, the way from the modelling pose to the T pose, and the inverse of the game's slimming step."""
import numpy as np

from field import MIRROR
from physique import ARM_DROP, full_size

SLIM = 0.86
FINGER_NAMES = ("thumb", "index", "middle", "ring", "little")
TIPPED = ("index", "middle")  # their last joint is a bone too, which no clip turns: the game aims with it
TIP_JOINT = 0.8


def _parents():
    parents = {"root": None, "pelvis": "root", "spine": "pelvis", "chest": "spine", "upperChest": "chest",
               "neck": "upperChest", "head": "neck"}
    chains = [("upperChest", "shoulder", "upperArm", "foreArm", "hand")]
    chains += [("hand", name + "1", name + "2") + (name + "3",) * (name in TIPPED) for name in FINGER_NAMES]
    chains += [("pelvis", "thigh", "shin", "foot", "toes")]
    for side in ("_L", "_R"):
        for chain in chains:
            for parent, bone in zip(chain, chain[1:]):
                parents[bone + side] = parent if parent in parents else parent + side
    return parents


PARENTS = _parents()
BONES = list(PARENTS)
INDEX = {name: number for number, name in enumerate(BONES)}


def _among(*kinds):
    return np.array([name.split("_")[0].rstrip("123") in kinds for name in BONES])


# After the slimming step: how large each bone is in the world, and whose distance from its parent has shrunk with it.
SLIMMED = np.where(_among("chest", "upperChest", "shoulder", "upperArm", "foreArm", "thigh", "shin"), SLIM, 1.0)
DRAWN_IN = _among("upperChest", "neck", "shoulder", "upperArm")
OF_ARM = _among("upperArm", "foreArm", "hand", *FINGER_NAMES)


def _drop(name):
    """How the modelling pose has turned an arm's bone."""
    angle = ARM_DROP * (1 if name.endswith("_L") else -1) * OF_ARM[INDEX[name]]
    return [[np.cos(angle), 0, np.sin(angle)], [0, 1, 0], [-np.sin(angle), 0, np.cos(angle)]]


class Skeleton:
    """`joints` are the T pose that the game shows; `stored` those of the files, before its slimming step."""

    def __init__(self, physique):
        self._turns = np.array([_drop(name) for name in BONES])
        self._modelled = full_size(_modelled_joints(physique))
        self.joints, self.stored = np.zeros((2, len(BONES), 3))
        for bone, parent in ((INDEX[name], INDEX[parent]) for name, parent in PARENTS.items() if parent):
            offset = (self._modelled[bone] - self._modelled[parent]) @ self._turns[parent]
            self.joints[bone] = self.joints[parent] + offset
            self.stored[bone] = self.stored[parent] + offset / (SLIM if DRAWN_IN[bone] else 1)

    def to_t_pose(self, points, weights):
        """The full-sized points which, with the arms lowered again, are exactly the modelled ones."""
        shifts = self._modelled - np.einsum("bij,bj->bi", self._turns, self.joints)
        turns = np.einsum("vb,bij->vij", weights, self._turns)
        return np.linalg.solve(turns, (full_size(points) - weights @ shifts)[..., None])[..., 0]

    def normals_to_t_pose(self, normals, weights):
        return np.einsum("vb,bji,vj->vi", weights, self._turns, normals)

    def before_slimming(self, points, weights):
        """The points on the stored joints which the slimming step brings to the given ones."""
        shifts = self.joints - SLIMMED[:, None] * self.stored
        return (points - weights @ shifts) / (weights @ SLIMMED)[:, None]


def _modelled_joints(physique):
    places = {"root": np.zeros(3), **physique.joints}
    for name, finger in physique.fingers.items():
        for number, share in (("1", 0), ("2", finger.bend), ("3", TIP_JOINT)):
            places[name + number] = finger.root + finger.way * finger.length * share
    return [places[name.split("_")[0]] * (MIRROR if name.endswith("_R") else 1) for name in BONES]
