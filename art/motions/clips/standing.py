"""Waiting, in play and between rallies, and the two answers to a point that every figure knows."""
from keys import Clip, by_hips, flight, in_turn, key, level, pose
from poses import (HANDS_ON_HEAD, HANDS_ON_HIPS, HANDS_ON_KNEES, READY, READY_FEET, STANDING, STANDING_FEET,
                   breathing)

CALM = dict(BlendDuration=0.3)


def ready():
    """On the balls of the feet and never still: the weight rocks from leg to leg, then two quick bounces."""
    def over(side):
        return pose(hips=(0.022 * side, 0.875, 0.006), tilt=(35, 3 * side, 4.5 * side), bend=(14, -2 * side, 2 * side),
                    heelL=7 + 6 * side, heelR=7 - 6 * side, kneeL=4 - 4 * side, kneeR=4 + 4 * side)
    up = pose(hips=(0, 0.93, 0), tilt=READY["tilt"], bend=READY["bend"], heels=6, knees=4)
    low = pose(up, hips=(0, 0.885, 0.004), heels=5, knees=7)
    return Clip("Ready", 3.2, loop=True, on_the_spot=True, marks=dict(BlendDuration=0.18), keys=[
        key(0.0, READY, READY_FEET), key(0.35, over(1)), key(0.7, up), key(1.05, over(-1)), key(1.4, up),
        key(1.75, over(1)), *in_turn(2.05, 0.25, 4, up, low),
        key(0.0, hands=level(0.22, -0.43, 0.38)),
        key(0.5, handL=level(0.19, -0.38, 0.41), handR=level(0.22, -0.46, 0.37), curls=0.3),
        key(1.2, handL=level(0.22, -0.46, 0.37), handR=level(0.19, -0.38, 0.41)),
        key(1.9, handL=level(0.19, -0.4, 0.41), handR=level(0.21, -0.45, 0.38), curls=0.12),
        *in_turn(2.12, 0.25, 4, pose(hands=level(0.21, -0.4, 0.4)), pose(hands=level(0.21, -0.45, 0.38))),
    ])


# All who stand play these loops within a second of one another, so nobody makes a gesture that stands out in chorus.


def idle():
    """Between rallies on loose legs: from foot to foot with swinging arms, looking about."""
    def over(side):
        return pose(hips=(0.022 * side, 1.08, 0), tilt=(4, 6 * side, -3 * side), bend=(1, -7 * side, 10 * side),
                    kneeL=3 + 3 * side, kneeR=3 - 3 * side)
    def swung(side, reach):
        return pose(handL=level(0.3, -0.645 + 0.25 * reach * reach, 0.06 - reach * side),
                    handR=level(0.3, -0.645 + 0.25 * reach * reach, 0.06 + reach * side))
    return Clip("Idle", 5.6, loop=True, marks=CALM, keys=[
        key(0.0, STANDING, footL=(0.24, 0, 0.12), footR=(0.24, 0, 0.18), toes=14, heels=0, wrists=(20, 8), curls=0.3),
        *in_turn(0.0, 0.7, 8, over(1), over(-1)), *in_turn(0.35, 0.7, 8, pose(hips=(0, 1.1, 0))),
        *(key(0.05 + 0.7 * n, swung(1 - 2 * (n % 2), reach))
          for n, reach in enumerate((0.08, 0.09, 0.12, 0.17, 0.2, 0.18, 0.13, 0.09))),
        key(0.3, head=(-3, 4, 0)), key(1.1, head=(-3, -24, -2)), key(1.9, head=(-1, -20, -1)), key(2.7, head=(2, 6, 0)),
        key(3.7, head=(-4, 8, 0)), key(4.4, head=(-3, 26, 2)), key(5.0, head=(8, 14, 0)),
    ])


def idle_relaxed():
    """Hands on the hips, from one leg to the other, with deep breaths."""
    right = pose(hips=(0.022, 1.098, 0), tilt=(0, -7, -4), bend=(-2, 4, 10), kneeL=8, kneeR=0)
    left = pose(hips=(-0.022, 1.09, 0), tilt=(2, 7, 4), bend=(1, -5, -10), kneeL=0, kneeR=8)
    return Clip("IdleRelaxed", 4.8, loop=True, marks=CALM, keys=[
        key(0.0, STANDING, HANDS_ON_HIPS, footL=(0.19, 0, 0.2), footR=(0.17, 0, 0.1), toeL=22, toeR=10),
        *in_turn(0.4, 1.2, 4, right, left),
        key(0.1, head=(4, 6, 2)), key(0.8, head=(-4, 25, 2)), key(1.6, head=(-3, 12, 1)), key(2.2, head=(-4, -24, -2)),
        key(3.0, head=(-2, -8, -1)), key(3.9, head=(15, 3, 0)),
        *in_turn(0.0, 0.8, 6, pose(shrugs=0), pose(shrugs=4)),
    ])


def idle_rest():
    """Hands on the knees, out of breath."""
    return Clip("IdleRest", 3.6, loop=True, marks=dict(BlendDuration=0.45), keys=[
        key(0.0, HANDS_ON_KNEES, hips=(0, 0.985, -0.1), tilt=(45, 0, 0), feet=(0.27, 0, 0.15), toes=14, look=0.7),
        key(0.9, hips=(0.02, 0.96, -0.1), tilt=(46, 0, -3)), key(1.8, hips=(0, 0.985, -0.1), tilt=(44, 0, 0)),
        key(2.7, hips=(-0.02, 0.96, -0.1), tilt=(46, 0, 3)),
        key(0.0, head=(4, 0, 0)), key(0.8, head=(30, 5, 0)), key(1.5, head=(26, -4, 0)), key(2.2, head=(-4, -14, 0)),
        key(3.0, head=(0, 12, 0)),
        *breathing(3.6, (16, 0, 0), 4, depth=4.5),
    ])


def social_idle():
    """Among team-mates, on springy knees, with a nod to either neighbour. The gestures start from this stance."""
    def nod(time, side):
        turned = pose(tilt=(1, 6 * side, -1 * side), bend=(-1, 10 * side, 6 * side))
        return [key(time, turned, head=(-5, 32 * side, 3 * side)), key(time + 0.28, head=(14, 33 * side, 4 * side)),
                key(time + 0.55, head=(-4, 31 * side, 3 * side)), key(time + 1.0, turned, head=(0, 27 * side, 0))]
    return Clip("SocialIdle", 6.0, loop=True, marks=dict(BlendDuration=0.25), keys=[
        key(0.0, STANDING, STANDING_FEET, heels=0), key(0.6, head=(0, 3, 0)), *nod(1.2, 1), *nod(4.0, -1),
        *in_turn(0.3, 0.3, 19, pose(hips=(0, 1.068, 0), heels=0), pose(hips=(0, 1.102, 0.004), heels=4)),
        key(1.6, handL=(0.285, -0.6, 0.17), handR=(0.3, -0.64, 0.02), shrugs=2),
        key(3.0, hands=STANDING["handL"], shrugs=0), key(3.45, head=(1, -3, 0)),
        key(4.4, handL=(0.3, -0.64, 0.02), handR=(0.285, -0.6, 0.17), shrugs=2),
    ])


def celebrate():
    """Both fists up with a hop, then a pump. In the jump cheer the game lifts the figure during the first 0.8 s."""
    return Clip("Celebrate", 1.666667, springy=True, on_the_spot=True, keys=[
        key(0.0, STANDING, STANDING_FEET, hips=(0, 1.06, 0), tilt=(6, 0, 0), hands=(0.3, -0.52, 0.22), heels=0),
        key(0.07, hips=(0, 1.01, 0), tilt=(11, 0, 0), bend=(8, 0, 0), hands=(0.3, -0.3, 0.32), curls=1, head=(4, 0, 0)),
        *flight(0.17, 0.68, (0, 1.14, 0), (0, 1.12, 0)),
        key(0.17, STANDING_FEET, tilt=(0, 0, 0), hands=(0.34, 0.15, 0.36), heels=34),
        key(0.36, tilt=(-3, 0, 0), bend=(-14, 0, 0), head=(-22, 0, 0), hands=(0.46, 0.68, 0.1), wrists=(10, 5)),
        key(0.42, footL=by_hips(0.15, -1.08, -0.1), footR=by_hips(0.16, -0.92, -0.36)),
        key(0.62, hands=(0.48, 0.62, 0.14)), key(0.68, STANDING_FEET, heels=26), key(0.76, heels=0),
        key(0.84, hips=(0, 0.9, -0.03), tilt=(17, 0, 0), bend=(16, 0, 0), head=(6, 0, 0), hands=(0.31, -0.15, 0.28),
            wrists=(-45, 15)),
        key(1.05, hips=(0, 1.05, 0), tilt=(4, -5, 0), bend=(-4, -8, -3), head=(-10, 0, 0), handR=(0.36, 0.24, 0.3),
            handL=(0.32, -0.3, 0.26)),
        key(1.25, hips=(0, 0.99, -0.015), tilt=(9, 5, 0), bend=(10, 9, 3), head=(6, 0, 0), handR=(0.29, -0.24, 0.27),
            curls=1),
        key(1.666667, STANDING),
    ])


def disappointed():
    """Hands to the head, a look at the roof, and everything drops."""
    return Clip("Disappointed", 2.8, springy=True, marks=dict(BlendDuration=0.2), keys=[
        key(0.0, STANDING, STANDING_FEET),
        key(0.3, hands=(0.3, -0.05, 0.36), hips=(0, 1.06, 0), bend=(5, 0, 0)),
        key(0.62, HANDS_ON_HEAD, hips=(0, 1.08, 0.02), tilt=(-3, 0, 0), bend=(-13, 0, 0), head=(-26, 0, 0)),
        key(1.15, HANDS_ON_HEAD, bend=(-9, 5, 0), head=(-20, 10, 0)),
        key(1.45, hands=(0.3, -0.08, 0.36), elbows=0),
        key(1.75, hips=(0, 1.06, -0.02), tilt=(7, 0, 0), bend=(21, 0, 0), head=(40, -12, 0), shrugs=-5,
            hands=level(0.24, -0.67, 0.03), wrists=(20, 8)),
        key(2.0, head=(40, 14, 0)),
        key(2.25, head=(34, -8, 0), bend=(17, 0, 0)),
        key(2.8, STANDING),
    ])


CLIPS = [ready(), idle(), idle_relaxed(), idle_rest(), social_idle(), celebrate(), disappointed()]
