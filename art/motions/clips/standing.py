"""Waiting, in play and between rallies, and the two answers to a point that every figure knows."""
from keys import Clip, by_hips, flight, in_turn, key, level, pose
from poses import (HANDS_ON_HEAD, HANDS_ON_HIPS, HANDS_ON_KNEES, READY, READY_FEET, STANDING, STANDING_FEET,
                   breathing)

CALM = dict(BlendDuration=0.3)


def ready():
    """On the balls of the feet, shoulders over the knees, the weight going from one leg to the other."""
    def over(side):
        return pose(hips=(0.02 * side, 0.885, 0.006), tilt=(35, 3 * side, -2 * side), bend=(14, -3 * side, 3 * side),
                    heelL=7 + 6 * side, heelR=7 - 6 * side)
    return Clip("Ready", 1.6, loop=True, on_the_spot=True, marks=dict(BlendDuration=0.18), keys=[
        key(0.0, READY, READY_FEET), *in_turn(0.4, 0.4, 3, over(1), pose(READY, heels=8), over(-1)),
        key(0.5, handL=level(0.3, -0.44, 0.35), handR=level(0.32, -0.47, 0.31), curls=0.26),
        key(1.3, handL=level(0.32, -0.47, 0.31), handR=level(0.3, -0.44, 0.35), curls=0.26),
    ])


def idle():
    """Watching the other court: feet apart, knees soft, and now and then the hands are shaken loose."""
    loose = pose(hands=level(0.305, -0.645, 0.07), wrists=(20, 8), curls=0.3, spreads=0)
    flicks = (pose(hands=level(0.37, -0.56, 0.2), wrists=(-15, -14), curls=0.12, spreads=0.7),
              pose(hands=level(0.38, -0.6, 0.17), wrists=(55, 26)))
    return Clip("Idle", 6.0, loop=True, marks=CALM, keys=[
        key(0.0, STANDING, loose, hips=(-0.015, 1.088, -0.005), tilt=(4, -3, 1.5), head=(-3, 0, 0),
            footL=(0.26, 0, 0.12), footR=(0.26, 0, 0.18), toes=14),
        key(1.1, head=(-3, -16, -1)), key(1.9, hips=(0.02, 1.086, 0), tilt=(5, 2, -2), head=(-2, -14, 0)),
        key(2.5, head=(-3, 13, 1)), key(3.3, loose, head=(-1, 11, 0), hips=(0.01, 1.088, 0), heels=0),
        *in_turn(3.65, 0.15, 6, *flicks), key(4.8, loose, hips=(0, 1.084, 0), heels=0, head=(0, 0, 0)),
        *in_turn(3.65, 0.2, 5, pose(hips=(0, 1.055, 0), heels=0), pose(hips=(0, 1.1, 0.005), heels=9)),
        *breathing(6.0, (0, 1, 0), 3),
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
        key(0.0, HANDS_ON_KNEES, hips=(0, 0.98, -0.1), tilt=(45, 0, 0), head=(6, 0, 0), feet=(0.27, 0, 0.15), toes=14,
            look=0.7),
        key(1.2, head=(24, 4, 0)),
        key(1.8, hips=(0.012, 0.97, -0.105)),
        key(2.4, head=(2, -8, 0)),
        *breathing(3.6, (16, 0, 0), 3, depth=2.5),
    ])


def social_idle():
    """Among team-mates, with a nod to either neighbour. The gestures start from this stance."""
    def nod(time, side):
        turned = pose(hips=(0.02 * side, 1.098, 0.004), tilt=(1, 5 * side, -2 * side), bend=(-1, 9 * side, 2 * side))
        return [key(time, turned, head=(-5, 32 * side, 3 * side)), key(time + 0.28, head=(13, 33 * side, 4 * side)),
                key(time + 0.55, head=(-3, 31 * side, 3 * side)), key(time + 1.0, turned, head=(0, 27 * side, 0))]
    return Clip("SocialIdle", 6.0, loop=True, marks=dict(BlendDuration=0.25), keys=[
        key(0.0, STANDING, STANDING_FEET), key(0.6, head=(0, 3, 0)), *nod(1.2, 1), *nod(4.0, -1),
        key(1.6, handL=(0.285, -0.62, 0.15), handR=(0.3, -0.65, 0.04), shrugs=2),
        key(3.0, STANDING), key(3.45, head=(1, -3, 0)),
        key(4.4, handL=(0.3, -0.65, 0.04), handR=(0.285, -0.62, 0.15), shrugs=2),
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
