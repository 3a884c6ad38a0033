"""Which bones move a point of skin or cloth, and how much."""
import numpy as np

from field import ramp
from physique import ALONG_ARM, FOREARM, UPPER_ARM
from skeleton import BONES, FINGER_NAMES, INDEX, TIP_JOINT


def weigh(net, physique, reduced, rounds=1):
    """For a surface made from the cage. More rounds of smoothing let cloth slide over shoulders and hips."""
    left = np.c_[np.abs(net.points[:, 0]), net.points[:, 1:]]
    of_body = net.points_of(lambda tag: tag[0] in ("trunk", "neck", "leg", "foot"))
    of_arm = net.smoothed((~of_body)[:, None].astype(float), 2 if reduced else 9, .6)[:, 0]
    shares = {bone: share * of_arm for bone, share in _arm(left, physique).items()}
    shares |= {bone: share * (1 - of_arm) for bone, share in _body(left, physique, of_body).items()}
    for name in FINGER_NAMES:
        inside = net.points_of(lambda tag: tag[0] == name) & ~net.points_of(
            lambda tag: tag[0] in FINGER_NAMES and tag[0] != name)
        first, second = _finger(left, physique.fingers[name]) * inside
        shares[name + "1"], shares[name + "2"] = shares["hand"] * first * (1 - second), shares["hand"] * first * second
        shares["hand"] = shares["hand"] * (1 - first)
    shares["middle3"] = shares["middle2"] * _fingertip(left, physique.fingers["middle"])
    shares["middle2"] = shares["middle2"] - shares["middle3"]
    weights = by_side(net.points, shares)
    height = left[:, 2:]
    near_joints = np.maximum(ramp(np.abs(height - 1.42), .2, .1), ramp(np.abs(height - .95), .15, .07))
    return strongest(net.smoothed(weights, rounds, .5 * near_joints * (1 - net["fixed"])))


def by_side(points, shares):
    """A column for each bone, from shares by the names without side. The crotch belongs to both legs."""
    weights = np.zeros((len(points), len(BONES)))
    for bone, share in shares.items():
        if bone in INDEX:
            weights[:, INDEX[bone]] = share
        else:
            on_left = ramp(points[:, 0], -.02, .02)
            weights[:, INDEX[bone + "_L"]], weights[:, INDEX[bone + "_R"]] = share * on_left, share * (1 - on_left)
    return weights


def strongest(weights):
    """At most four bones, none with next to nothing."""
    weights = np.where(weights < .02, 0, weights)
    np.put_along_axis(weights, np.argsort(-weights, 1, kind="stable")[:, 4:], 0, 1)
    return weights / weights.sum(1, keepdims=True)


def _chain(bones, passes):
    """Each bone hands its share on to the next as far as the pass between them says."""
    shares, left_over = {}, 1.0
    for bone, passed in zip(bones, passes + [0]):
        shares[bone], left_over = left_over * (1 - passed), left_over * passed
    return shares


def _arm(points, physique):
    along, wrist = (points - physique.joints["upperArm"]) @ ALONG_ARM, UPPER_ARM + FOREARM
    # The hand takes over early, so that a turned palm twists a stretch of the forearm and does not pinch the wrist.
    twist = .3 * ramp(along, wrist - .17, wrist - .04) + .7 * ramp(along, wrist - .05, wrist + .02)
    return _chain(("upperArm", "foreArm", "hand"), [ramp(along, UPPER_ARM - .036, UPPER_ARM + .036), twist])


def _finger(points, finger):
    along = (points - finger.root) @ finger.way / finger.length
    return np.array([ramp(along, -.10, .20), ramp(along, finger.bend - .12, finger.bend + .12)])


def _fingertip(points, finger):
    """A tip meets the ball with the skin of this joint, so it needs whole triangles in the reduced body too."""
    return ramp((points - finger.root) @ finger.way / finger.length, TIP_JOINT - .2, TIP_JOINT - .08)


def _body(points, physique, of_body):
    x, y, z = points.T
    joints = physique.joints
    up_neck = z - .45 * (y - joints["neck"][1])  # the neck's rings lean forward
    spine = _chain(("pelvis", "spine", "chest", "upperChest", "neck", "head"),
                   [ramp(z, 1.015, 1.145), ramp(z, 1.145, 1.265), ramp(z, 1.26, 1.39),
                    ramp(up_neck, 1.505, 1.58) * ramp(x, .12, .06), ramp(up_neck, 1.587, 1.647)])
    collarbone = .85 * ramp(x, .045, .13) * ramp(z, 1.415, 1.485) * ramp(up_neck, 1.605, 1.555)
    # The groin runs obliquely, and the seat stays longer with the pelvis.
    down_leg = joints["thigh"][2] - z + .42 * (x - joints["thigh"][0]) - .18 * np.maximum(y - .01, 0)
    of_leg = np.maximum(ramp(down_leg, -.05, .075) * (z < 1.03), z < .84) * of_body
    shares = {bone: share * (1 - collarbone) * (1 - of_leg) for bone, share in spine.items()}
    return shares | {"shoulder": collarbone} | {bone: share * of_leg for bone, share in _leg(points, physique).items()}


def _leg(points, physique):
    _, y, z = points.T
    knee, ankle, toes = (physique.joints[name] for name in ("shin", "foot", "toes"))
    instep = .9 * np.clip(ankle[1] - .035 - y, 0, .1)
    return _chain(("thigh", "shin", "foot", "toes"),
                  [ramp(z - .1 * (y - knee[1]), knee[2] + .038, knee[2] - .042),
                   ramp(z - instep, ankle[2] + .05, ankle[2]), ramp(y, toes[1] + .022, toes[1] - .022)])
