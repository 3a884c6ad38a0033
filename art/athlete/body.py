"""The bare body from the neck down."""
import numpy as np

from cage import cage, fitted
from field import mix, openness, spot, vec
from weights import weigh

FLUSH = vec(1, .80, .76)
IN_SHADE = vec(.74, .64, .62)


def body(physique, reduced):
    skin = fitted(cage(physique), physique.skin, reduced)
    skin.points[:, 2] = np.maximum(skin.points[:, 2], 0)
    skin["weights"] = weigh(skin, physique, reduced)
    skin["colour"] = np.c_[_complexion(skin, physique), np.ones(len(skin.points))]
    return skin


def _complexion(skin, physique):
    """Factors on the skin tone: darker in folds and under the jaw, warmer at the joints."""
    left = np.c_[np.abs(skin.points[:, 0]), skin.points[:, 1:]]
    joints = physique.joints
    in_light = np.maximum(openness(physique.skin, skin.points, skin.normals(), (.012, .03, .06)), skin["fixed"][:, 0])
    in_light *= 1 - .8 * spot(left, joints["head"] + (0, -.03, .01), (.08, .07, .04))
    flushed = [(joints["foreArm"] + (0, .035, 0), .035), (joints["shin"] + (0, -.05, 0), .05)]
    flushed += [(finger.root + finger.way * finger.length * share, .015)
                for finger in physique.fingers.values() for share in (finger.bend, 1)]
    warmth = np.max([spot(left, centre, radius) for centre, radius in flushed], 0)
    return mix(IN_SHADE, 1, in_light[:, None]) * mix(1, FLUSH, .5 * warmth[:, None])
