"""Waiting, in play and between rallies, and the two answers to a point that every figure knows."""
from keys import Clip, at, flight, key, level
from poses import HANDS_ON_HEAD, HANDS_ON_HIPS, READY, READY_FEET, STANDING, STANDING_FEET, breathing

CALM = dict(BlendDuration=0.3)


def ready():
    return Clip("Ready", 1.6, loop=True, marks=dict(BlendDuration=0.18), keys=[
        key(0.0, READY, READY_FEET),
        key(0.4, hips=(0.018, 0.895, 0.008), tilt=(34, 2, -1), bend=(14, -2, 1), heels=2,
            hands=level(0.29, -0.475, 0.28)),
        key(0.8, READY, heels=6),
        key(1.2, hips=(-0.018, 0.895, 0.008), tilt=(34, -2, 1), bend=(14, 2, -1), heels=2,
            hands=level(0.29, -0.475, 0.28)),
    ])


def idle():
    return Clip("Idle", 4.0, loop=True, marks=CALM, keys=[
        key(0.0, STANDING, hips=(-0.02, 1.098, 0), tilt=(1, -3, 1.5), footL=(0.16, 0, 0.10), footR=(0.17, 0, 0.16),
            toes=13),
        key(1.3, head=(0, -9, -1), handL=(0.275, -0.65, 0.08)),
        key(1.9, hips=(0.018, 1.097, 0.006), tilt=(1.5, 1, -1.5), handR=(0.275, -0.65, 0.09)),
        key(2.2, head=(1, -6, 0)),
        key(3.2, head=(2, 6, 1)),
        *breathing(4.0, (2, 1, 0), 2),
    ])


def idle_relaxed():
    return Clip("IdleRelaxed", 5.0, loop=True, marks=CALM, keys=[
        key(0.0, STANDING, HANDS_ON_HIPS, hips=(0.055, 1.095, 0), tilt=(0, -6, -4), footL=(0.21, 0, 0.21),
            footR=(0.15, 0, 0.10), toeL=22, toeR=10),
        key(1.4, head=(-2, 12, 2)),
        key(2.5, hips=(0.035, 1.097, 0.01), tilt=(0, -3, -2.5), head=(0, 10, 1)),
        key(3.6, head=(4, -9, -2)),
        *breathing(5.0, (-1, 4, 5), 2),
    ])


def idle_rest():
    """Hands on the knees, out of breath."""
    return Clip("IdleRest", 3.6, loop=True, marks=dict(BlendDuration=0.45), keys=[
        key(0.0, hips=(0, 1.0, -0.1), tilt=(43, 0, 0), head=(6, 0, 0), feet=(0.27, 0, 0.15), toes=14, look=0.7,
            handL=at(-0.235, 0.79, 0.175), handR=at(0.235, 0.79, 0.175), elbows=22, wrists=(75, -32), curls=0.3),
        key(1.2, head=(24, 4, 0)),
        key(1.8, hips=(0.012, 0.99, -0.105)),
        key(2.4, head=(2, -8, 0)),
        *breathing(3.6, (16, 0, 0), 3, depth=2.5),
    ])


def social_idle():
    """The stance from which the gestures start."""
    return Clip("SocialIdle", 4.0, loop=True, marks=dict(BlendDuration=0.25), keys=[
        key(0.0, STANDING, STANDING_FEET),
        key(1.0, hips=(0.022, 1.098, 0.004), tilt=(1, 2, -1.5), head=(3, 7, 1), hands=(0.27, -0.635, 0.11)),
        key(2.0, head=(-1, 2, 0)),
        key(3.0, hips=(-0.022, 1.098, 0.004), tilt=(1, -2, 1.5), head=(2, -7, -1), hands=(0.275, -0.645, 0.08)),
        *breathing(4.0, (1, 0, 0), 2),
    ])


def celebrate():
    """Both fists up with a hop, then a pump. In the jump cheer the game lifts the figure during the first 0.8 s."""
    return Clip("Celebrate", 1.666667, keys=[
        key(0.0, STANDING, STANDING_FEET),
        key(0.14, hips=(0, 0.94, -0.03), tilt=(17, 0, 0), bend=(10, 0, 0), hands=(0.25, -0.33, 0.27), curls=1,
            head=(6, 0, 0)),
        *flight(0.28, 0.62, (0, 1.15, 0), (0, 1.13, 0)),
        key(0.28, STANDING_FEET, tilt=(0, 0, 0), hands=(0.32, 0.2, 0.33)),
        key(0.45, feet=(0.16, 0.13, 0.04), tilt=(-3, 0, 0), bend=(-13, 0, 0), head=(-20, 0, 0), hands=(0.44, 0.68, 0.1),
            wrists=(10, 5)),
        key(0.62, STANDING_FEET, hands=(0.45, 0.62, 0.14)),
        key(0.8, hips=(0, 0.92, -0.03), tilt=(15, 0, 0), bend=(14, 0, 0), head=(4, 0, 0), hands=(0.29, -0.13, 0.27),
            wrists=(-45, 15)),
        key(1.0, hips=(0, 1.05, 0), tilt=(4, 0, 0), bend=(-4, 0, 0), head=(-10, 0, 0), hands=(0.33, 0.17, 0.3)),
        key(1.2, hips=(0, 0.99, -0.015), tilt=(9, 0, 0), bend=(8, 0, 0), head=(2, 0, 0), hands=(0.27, -0.2, 0.27),
            curls=1),
        key(1.666667, STANDING),
    ])


def disappointed():
    """Hands to the head, a look at the roof, and everything drops."""
    return Clip("Disappointed", 2.8, marks=dict(BlendDuration=0.2), keys=[
        key(0.0, STANDING, STANDING_FEET),
        key(0.3, hands=(0.24, -0.1, 0.36), hips=(0, 1.06, 0), bend=(5, 0, 0)),
        key(0.62, HANDS_ON_HEAD, hips=(0, 1.08, 0.03), tilt=(-3, 0, 0), bend=(-13, 0, 0), head=(-26, 0, 0)),
        key(1.15, HANDS_ON_HEAD, bend=(-9, 5, 0), head=(-20, 10, 0)),
        key(1.45, hands=(0.24, -0.12, 0.33), elbows=0),
        key(1.75, hips=(0, 1.06, -0.03), tilt=(7, 0, 0), bend=(21, 0, 0), head=(40, -12, 0), shrugs=-5,
            hands=level(0.24, -0.67, 0.03), wrists=(20, 8)),
        key(2.0, head=(40, 14, 0)),
        key(2.25, head=(34, -8, 0), bend=(17, 0, 0)),
        key(2.8, STANDING),
    ])


CLIPS = [ready(), idle(), idle_relaxed(), idle_rest(), social_idle(), celebrate(), disappointed()]
