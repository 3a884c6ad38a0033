"""Dives, sprawls and falls, and getting up. The game keeps the hips over the athlete's spot, so a rise stays on one."""
import numpy as np

from keys import Clip, at, by_hips, key, later, level, mirrored, moved, pose, resting_on, step
from poses import READY, READY_FEET, joined, step_into, timed_as

ON_THE_FLOOR = 0.1  # hips this low lie down: the solver keeps the trunk's skin out of the floor
FREE_LEGS = pose(looses=1, points=40)
PRONE = pose(FREE_LEGS, tilt=(88, 0, 0), bend=(-24, 0, 0), head=(4, 0, 0), feet=by_hips(0.2, -0.05, -1.17), shrugs=0)
PROPPED = pose(hands=by_hips(0.37, -0.2, 0.52), elbows=8, wrists=(60, -40))


def get_up(times, facing=0):
    """From prone over the origin, head toward `facing`: push up, the left foot under the body, the right, stand."""
    lying, kneeling, crouching, standing, ready = times
    sin, cos = np.sin(np.radians(facing)), np.cos(np.radians(facing))
    spot = lambda x, z: at(x * cos + z * sin, 0, z * cos - x * sin)
    palms = pose(handL=spot(-0.37, 0.52), handR=spot(0.37, 0.52))
    return [
        key(lying, PRONE, PROPPED, palms, hips=(0, ON_THE_FLOOR, 0), facing=facing, heels=0),
        key(kneeling, palms, hips=(0, 0.48, 0), tilt=(76, 0, 0), bend=(-6, 0, 0), footL=spot(-0.2, -0.72),
            footR=spot(0.2, -0.76), looses=0, heels=62, facing=facing, points=20, head=(10, 0, 0)),
        key((kneeling + crouching) / 2, palms, kneeL=22),
        key(crouching, step_into(READY_FEET, "L", seconds=crouching - kneeling, lift=0.07), hips=(0, 0.62, 0),
            tilt=(60, 0, 0), bend=(12, 0, 0), facing=0.7 * facing, heelL=5, heelR=55, hands=level(0.33, -0.62, 0.14),
            head=(-4, 0, 0)),
        key(standing, step_into(READY_FEET, "R", seconds=standing - crouching), hips=(0, 0.89, 0), tilt=(36, 0, 0),
            facing=0.1 * facing, heelR=5, kneeL=0, wrists=(10, 0)),
        key(ready, READY, facing=0, toes=13),
    ]


def lying_at(x, z, *poses, **channels):
    return pose(PRONE, PROPPED, *poses, hips=(x, ON_THE_FLOOR, z), **channels)


def dive_and_get_up():
    """One clip for two motions. The game plays 1.6 to 3 s, cuts to 6.6 s and hurries through the rise."""
    slid_to = 2.15
    dive = [
        key(0.0, READY, heels=5),
        key(0.17, hips=(0, 0.74, 0.36), tilt=(54, 0, 0), bend=(8, 0, 0), footR=step(0.18, 0.36, 0.12, 0.03),
            hands=level(0.14, -0.5, 0.44), footL=READY_FEET["footL"], looses=0),
        key(0.3, footL=by_hips(0.2, -0.5, -0.85)), key(0.33, footR=at(0.18, 0, 0.36)), key(0.28, looseR=0),
        key(0.383333, joined(0, -0.08, 0.7), FREE_LEGS, looseR=0.5, hips=(0, 0.8, 1.2), tilt=(76, 0, 0),
            bend=(-14, 0, 0), head=(-8, 0, 0)),
        key(0.47, joined(0, -0.05, 0.7), footL=by_hips(0.17, -0.15, -1.08)),
        key(0.5, hips=(0, 0.76, 1.5), looseR=1, footR=by_hips(0.15, -0.45, -1.06)),
        key(0.67, hips=(0, 0.52, 1.78), tilt=(106, 0, 0), bend=(-26, 0, 0), handL=at(-0.36, 0, 2.6),
            handR=at(0.36, 0, 2.6), elbows=8, wrists=(60, -40), feet=by_hips(0.17, 0.36, -1.04), head=(0, 0, 0),
            shrugs=0),
        key(0.84, hips=(0, 0.22, 2.0), tilt=(104, 0, 0), bend=(-36, 0, 0), handL=at(-0.36, 0, 2.6),
            handR=at(0.36, 0, 2.6), feet=by_hips(0.18, 0.66, -0.82)),
        key(1.0, hips=(0, ON_THE_FLOOR, 2.11), tilt=(92, 0, 0), feet=by_hips(0.19, 0.42, -0.98)),
        key(1.2, lying_at(0, slid_to)),
        key(1.4, lying_at(0, slid_to)),
    ]
    marks = timed_as("Dive", begin=1.6)["marks"] | dict(SegmentEnd=10.3, SkipBegin=3.0, SkipEnd=6.6, SkipBlend=0.2)
    return Clip("Dive_GetUp", 10.3, kinds=dict(Dive=marks, Recovery=dict(SegmentBegin=6.6)), shown=(1.6, 2.9),
                ball=("platform", (0, 0.952, 1.207)), skids=[(2.5, 7.5)], keys=[
        key(0.0, READY, READY_FEET), *later(1.6, dive), *moved(0, slid_to, get_up((6.6, 7.5, 8.7, 9.25, 10.3)))])


def pancake():
    """Flat out, with the right hand slid under the ball."""
    flat_hand = pose(handR=by_hips(0.297, -0.3, 1.21), wristR=(75, -10), elbowR=0, spreadR=1)
    return Clip("Pancake", **timed_as("Dive"), ball=("palmR", (0.297, 0.033, 1.266)), skids=[(0.25, 1.7)], keys=[
        key(0.0, READY, READY_FEET),
        key(0.17, hips=(0, 0.66, 0.3), tilt=(62, 0, 0), bend=(14, 0, 0), footR=step(0.3, 0.3, 0.12, 0.03),
            hands=level(0.28, -0.55, 0.36), footL=READY_FEET["footL"], looses=0),
        key(0.28, footR=at(0.3, 0, 0.3), kneeR=25, looseR=0),
        key(0.383333, FREE_LEGS, flat_hand, hips=(0, 0.3, 1.0), tilt=(88, 0, 0), bend=(-6, -8, 0), head=(14, 8, 0),
            handL=at(-0.4, 0, 1.7), wristL=(60, -40), footL=by_hips(0.22, -0.14, -1.1),
            footR=by_hips(0.3, -0.16, -0.92)),
        key(0.55, lying_at(0, 1.3, flat_hand, handR=by_hips(0.297, -0.2, 1.3), bend=(-10, -6, 0),
                           feet=by_hips(0.22, 0.2, -1.1), kneeR=0)),
        key(0.85, lying_at(0, 1.45, flat_hand, handR=by_hips(0.297, -0.2, 1.28), bend=(-16, -4, 0), head=(-16, 0, 0))),
        key(1.08, handR=by_hips(0.42, 0.02, 0.9), elbowR=30),
        *moved(0, 1.45, get_up((1.3, 1.62, 1.95, 2.22, 2.745))),
    ])


def sprawl(name, ball, keys):
    end = timed_as("Dig")["length"]
    return Clip(name, **timed_as("Dig"), ball=ball, skids=[(0.5, 1.5)], shown=(0, 2.1), keys=[
        key(0.0, READY, READY_FEET, facing=0), *keys, key(end, tilt=(34, 0, 0))])


def lunge_ahead():
    """A long step, the left arm under the ball, and down onto the chest."""
    return sprawl("Dig", ("palmL", (-0.211, 0.788, 1.333)), [
        key(0.24, hips=(0.02, 0.74, 0.42), tilt=(50, 6, 0), bend=(10, 4, 0), footR=step(0.28, 0.62, 0.2, 0.06, -8),
            kneeR=16, handL=level(0.16, -0.48, 0.52), handR=level(0.36, -0.5, 0.12)),
        key(0.3, footL=READY_FEET["footL"], looseL=0),
        key(0.418667, hips=(0.02, 0.66, 0.92), tilt=(70, 0, 0), bend=(-2, 18, 0), handL=by_hips(0.21, 0.12, 1.3),
            wristL=(-50, -5), curlL=0.7, footR=at(0.28, 0, 0.62), looseR=0, head=(0, -6, 0)),
        key(0.55, hips=(0.02, 0.5, 1.24), handL=level(0.2, 0.1, 0.68), handR=at(0.4, 0, 2.0), wristR=(60, -40),
            tilt=(80, 0, 0), footL=by_hips(0.2, -0.25, -1.08), looseL=1),
        key(0.72, lying_at(0.02, 1.46, handL=level(0.3, -0.14, 0.6), handR=at(0.4, 0, 2.0),
                           feet=by_hips(0.22, 0.12, -1.08), kneeR=0, curlL=0.2)),
        key(0.95, lying_at(0.02, 1.56, head=(-14, 0, 0))),
        *moved(0.02, 1.56, get_up((1.08, 1.4, 1.72, 2.0, 2.4))),
    ])


def lunge_left(out, up, forward):
    """A wide step, the body laid out over it with one arm long, and a turn onto the chest."""
    return [
        key(0.22, hips=(-0.3, 0.76, 0), facing=-18, tilt=(30, 0, -20), footL=step(-0.8, 0.16, 0.2, 0.06), toeL=40,
            handL=level(0.66, -0.38, 0.22), handR=level(0.2, -0.45, 0.3), head=(0, -30, 0)),
        key(0.25, footR=READY_FEET["footR"], looseR=0),
        key(0.418667, hips=(-0.86, 0.76, 0), facing=-32, tilt=(38, 0, -42), bend=(0, 0, -8),
            handL=at(-0.82 - out, up, forward), wristL=(-30, -5), curlL=0.7, footL=at(-0.8, 0, 0.16), looseL=0),
        key(0.56, hips=(-1.18, 0.54, 0), facing=-62, tilt=(66, 0, -28), handL=level(0.42, 0.14, 0.58),
            handR=level(0.16, -0.55, 0.3), footR=by_hips(0.5, -0.28, -0.95), looseR=1),
        key(0.74, lying_at(-1.4, 0, facing=-80, tilt=(88, 0, -8), handL=level(0.36, -0.14, 0.58),
                           feet=by_hips(0.22, 0.1, -1.06), curlL=0.2, toeL=13)),
        key(0.95, lying_at(-1.5, 0, facing=-80, head=(-12, 25, 0))),
        *moved(-1.5, 0, get_up((1.05, 1.36, 1.68, 1.98, 2.35), facing=-80)),
    ]


# The game shows HitByBall for 0.3 s and then changes to a fall, so all four begin alike. It does not move the athlete:
# the hips stay over their spot, and it is the feet that stumble or fly out from under them.
STRUCK = [
    key(0.0, READY, READY_FEET, hips=(0, 0.97, 0), tilt=(16, 0, 0), facing=0, look=0.85),
    key(0.1, hips=(0, 1.0, -0.01), tilt=(2, 0, 0), bend=(-16, 6, 0), head=(-30, 12, 8), hands=level(0.36, -0.26, 0.42),
        look=0.3, spreads=1, curls=0.1),
    key(0.3, hips=(0, 0.96, -0.02), tilt=(-13, 4, 0), bend=(-14, 8, 0), head=(-14, 10, 6),
        hands=level(0.42, 0.06, 0.42), footR=step(0.28, -0.12, 0.2)),
]
HAND_TO_HEAD = pose(handR=resting_on("head", (0.105, 0.17, 0.06), faces=(-1, -0.15, -0.55), fingers=(-0.15, 1, -0.3)),
                    wristR=(-45, 12), elbowR=6, curlR=0.2)


def knocked_down(name, keys, skids=()):
    return Clip(name, **timed_as("KnockedDown"), skids=skids, on_the_spot=True, keys=[*STRUCK, *keys])


def stagger():
    return knocked_down("HitByBall", [
        key(0.56, HAND_TO_HEAD, footL=step(-0.42, -0.02, 0.22), hips=(0, 0.92, -0.02), tilt=(8, 0, 0), bend=(12, 0, 0),
            handL=level(0.45, -0.4, 0.2), head=(12, 0, 0)),
        key(0.85, step_into(READY_FEET, "R"), hips=(0.02, 0.9, 0), tilt=(28, 0, 6), bend=(24, 0, 4), head=(20, -12, 0)),
        key(1.3, step_into(READY_FEET, "L", seconds=0.26), hips=(-0.02, 0.92, 0), tilt=(26, 0, -7), bend=(22, 0, -5),
            head=(18, 16, -8), handL=level(0.36, -0.56, 0.1)),
        key(1.8, HAND_TO_HEAD, hips=(0.02, 0.95, 0), tilt=(20, 0, 3), bend=(16, 0, 0), head=(10, -16, 6)),
        key(2.1, head=(4, 20, 0), handR=level(0.34, -0.05, 0.36)),
        key(2.3, head=(2, -18, 0)),
        key(2.9, READY, hips=(0, 0.94, 0), look=0.85),
    ])


def fall_back():
    """The feet fly out: onto the seat and the back, legs flung up; sits dazed, and pushes off the left hand."""
    knees_up = pose(footL=at(-0.24, 0, 0.78), footR=at(0.26, 0, 0.63), looses=0)
    left_palm = pose(handL=at(-0.44, 0, -0.16), wristL=(50, -30))
    return knocked_down("FallBack", [
        key(0.3, footL=READY_FEET["footL"], looses=0),
        key(0.5, hips=(0, 0.62, 0), tilt=(-20, 0, 0), bend=(16, 0, 0), hands=level(0.5, -0.15, 0.36),
            footL=by_hips(0.27, -0.3, 0.78), footR=by_hips(0.28, -0.52, 0.42)),
        key(0.66, FREE_LEGS, hips=(0, ON_THE_FLOOR, 0), tilt=(-48, 0, 0), bend=(28, 0, 0), head=(16, 0, 0),
            points=10, footL=by_hips(0.22, 0.34, 0.98), footR=by_hips(0.25, 0.12, 0.85)),
        key(0.86, tilt=(-98, 0, 0), bend=(12, 0, 0), footL=by_hips(0.22, 0.85, 0.62), footR=by_hips(0.26, 0.66, 0.62),
            hands=(0.52, -0.2, 0.36), head=(14, 0, 0), look=0, looses=1),
        key(1.12, knees_up, tilt=(-90, 0, 0), bend=(3, 0, 0), head=(6, 24, 0), handL=(0.2, -0.4, 0.27),
            handR=(0.3, 0.12, 0.3), elbowL=55),
        key(1.3, handL=(0.2, -0.42, 0.28), tilt=(-88, 0, 0), bend=(6, 0, 0), head=(10, -12, 0)),
        key(1.55, handL=(0.38, -0.45, 0.22), elbowL=40),
        key(1.7, HAND_TO_HEAD, tilt=(-42, 0, -4), bend=(32, 0, 0), elbowL=0, head=(14, 0, 0), look=0.4),
        key(1.92, HAND_TO_HEAD, left_palm, hips=(0, ON_THE_FLOOR, 0), tilt=(-30, 0, -8), footL=step(-0.34, 0.42, 0.22)),
        key(2.1, left_palm, footR=step(0.34, 0.42, 0.18), hips=(-0.02, 0.24, 0.01), tilt=(-4, 0, -14),
            handR=level(0.24, -0.1, 0.6), knees=12),
        key(2.38, hips=(0, 0.6, 0.02), tilt=(46, 0, 0), bend=(24, 0, 0), handR=level(0.26, -0.36, 0.5),
            handL=level(0.56, -0.42, 0.2), head=(0, 0, 0), look=0.85),
        key(2.66, step_into(READY_FEET, "R", seconds=0.18)), key(2.86, step_into(READY_FEET, "L", seconds=0.18)),
        key(2.9, READY, hips=(0, 0.95, 0), knees=0),
    ])


def collapse(facing, buckling):
    """After the knees give way: out flat, a dazed rest on the forearms, and up."""
    return [
        *buckling,
        key(0.98, lying_at(0, 0, facing=facing, bend=(-8, 0, 0), head=(4, 40, 0), look=0.3,
                           feet=by_hips(0.22, 0.22, -1.08), hands=by_hips(0.46, -0.2, 0.78))),
        key(1.25, lying_at(0, 0, facing=facing, bend=(-6, 0, 0), head=(4, 46, 0), hands=by_hips(0.46, -0.2, 0.78))),
        key(1.7, look=0.85),
        *get_up((1.7, 2.05, 2.36, 2.62, 2.9), facing),
    ]


def fall_forward():
    """Sways back from the blow, drops to the knees and tips onto the face."""
    return knocked_down("FallDown", collapse(0, [
        key(0.5, hips=(0, 0.86, -0.01), tilt=(4, 0, 0), bend=(12, 0, 0), head=(18, 0, 0), hands=level(0.38, -0.5, 0.2),
            footL=step(-0.24, -0.45, 0.2), looses=0),
        key(0.7, footL=at(-0.24, 0, -0.45), footR=step(0.28, -0.42, 0.19, 0.03), hips=(0, 0.56, 0), tilt=(24, 0, 0),
            bend=(20, 0, 0), hands=level(0.38, -0.5, 0.34), looses=0),
        key(0.85, looses=0.5, hips=(0, 0.38, 0), tilt=(70, 0, 0), bend=(0, 0, 0), hands=level(0.42, -0.44, 0.3),
            wrists=(60, -40)),
    ]), skids=[(0.7, 2.1)])


def fall_sideways():
    """Spun round by the blow, and down over the left hip."""
    return knocked_down("FallDownOther", collapse(-85, [
        key(0.5, hips=(-0.02, 0.82, -0.01), facing=-24, tilt=(4, 0, -20), bend=(8, -10, -14), head=(10, -10, -14),
            handL=level(0.6, -0.3, 0.1), handR=level(0.3, 0.2, 0.4), footL=step(-0.05, -0.3, 0.2),
            looses=0),
        key(0.62, footR=step(0.62, 0.16, 0.22), footL=at(0.3, 0.1, -0.62)),
        key(0.76, FREE_LEGS, hips=(0, 0.3, 0), facing=-50, tilt=(42, 0, -52), bend=(6, 0, 8),
            handL=level(0.55, -0.4, 0.4), handR=level(0.1, -0.2, 0.5), footL=at(0.72, 0.16, -0.68),
            footR=at(0.92, 0.16, -0.12), wrists=(60, -30)),
    ]), skids=[(0.5, 2.1)])


CLIPS = [
    dive_and_get_up(), pancake(), lunge_ahead(),
    sprawl("DigLeft", ("palmL", (-1.336, 1.105, 0.016)), lunge_left(1.336, 1.105, 0.016)),
    sprawl("DigRight", ("palmR", (1.271, 1.018, 0.159)), mirrored(lunge_left(1.271, 1.018, 0.159))),
    stagger(), fall_back(), fall_forward(), fall_sideways(),
]
