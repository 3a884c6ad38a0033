"""Joy over a point. After a kill the game plays only a window of a clip, `shown` here, so each peaks inside it.

A match blends the window in from SocialIdle and out again: in its takes, feet step apart and back within the window.
"""
from keys import by_hips, flight, in_turn, key, level, mirror, pose
from poses import STANDING, STANDING_FEET, feet_apart, from_standing

FISTS_IN_FRONT = pose(hands=(0.26, -0.26, 0.31), wrists=(-35, 12), curls=1, elbows=8)
DIPPED = pose(hips=(0, 0.95, -0.02), tilt=(16, 0, 0), bend=(12, 0, 0), head=(8, 0, 0))
ARMS_HIGH = pose(hands=(0.5, 0.68, 0.08), wrists=(0, 0), hips=(0, 1.13, 0.02), tilt=(-2, 0, 0), bend=(-14, 0, 0),
                 head=(-24, 0, 0))
BICEPS = pose(hands=(0.5, 0.3, 0.06), wrists=(-75, 32), elbows=-22, curls=1)


def hop(takeoff, landing, in_the_air):
    return [*flight(takeoff, landing, (0, 1.14, 0), (0, 1.12, 0)), key(takeoff, STANDING_FEET, heels=34),
            key((takeoff + landing) / 2, in_the_air),
            key(landing, STANDING_FEET, heels=26), key(landing + 0.09, heels=0)]


def fist_pump():
    raised = pose(handR=(0.4, 0.32, 0.3), hips=(0, 1.08, 0), tilt=(0, -6, 0), bend=(-6, -8, -3), head=(-8, 0, 0))
    pulled = pose(hips=(0, 0.89, -0.02), handR=(0.29, -0.28, 0.22), tilt=(17, 12, 0), bend=(20, 20, 7), head=(18, 6, 0))
    punched = pose(ARMS_HIGH, handL=(0.3, -0.42, 0.16), handR=(0.33, 0.77, 0.14), bend=(-10, -8, -9))
    return from_standing("Victory", 3.7, shown=(1.0, 3.0), keys=[
        *feet_apart(1.45, 2.56), key(0.45, FISTS_IN_FRONT, hips=(0, 1.05, 0), bend=(8, 0, 0), head=(10, 0, 0)),
        key(0.95, handL=(0.3, -0.44, 0.14), handR=(0.24, -0.1, 0.34), wristR=(-55, 18)),
        *in_turn(1.25, 0.23, 4, raised, pulled),
        key(2.05, pulled, wristR=(-55, 18)),
        key(2.17, handR=(0.36, 0.22, 0.3)),
        key(2.35, punched), key(2.85, punched, hips=(0, 1.1, 0.02), head=(-14, 0, 0)),
        key(3.25, FISTS_IN_FRONT, handL=(0.28, -0.55, 0.14), hips=(0, 1.07, 0), bend=(3, 0, 0))])


def both_arms():
    shaken = pose(ARMS_HIGH, hands=(0.5, 0.5, 0.12), hips=(0, 1.07, 0.02), bend=(-9, 0, 0))
    return from_standing("VictoryOther", 3.1, shown=(0.45, 2.35), keys=[
        key(0.62, FISTS_IN_FRONT, DIPPED), key(0.78, hands=(0.33, 0.22, 0.3)),
        *in_turn(1.0, 0.24, 5, ARMS_HIGH, shaken),
        key(2.3, ARMS_HIGH, hips=(0, 1.1, 0.02), head=(-14, 10, 0), curls=1),
        key(2.7, hands=(0.36, -0.2, 0.3), hips=(0, 1.07, 0), bend=(2, 0, 0))])


def palms_up():
    """As if to say: that was easy."""
    offered = pose(hands=(0.56, -0.26, 0.3), wrists=(-85, -24), elbows=-22, curls=0.08, spreads=1, shrugs=12,
                   bend=(-8, 0, 3), head=(-10, 6, 12), hips=(0.02, 1.1, 0.02))
    return from_standing("HappyGesture", 2.0, shown=(0.15, 1.25), keys=[
        key(0.3, hands=(0.27, -0.44, 0.32), wrists=(-45, 5), hips=(0, 1.05, 0), bend=(6, 0, 0), head=(6, 0, 0)),
        key(0.62, offered), key(0.86, offered, hands=(0.56, -0.32, 0.3), shrugs=6, hips=(0.02, 1.08, 0.02)),
        key(1.12, offered, hands=(0.6, -0.22, 0.28))])


def excited():
    """Three quick hops, fists shaking, heels kicked up."""
    landed = pose(FISTS_IN_FRONT, hips=(0, 0.97, -0.02), tilt=(10, 0, 0), bend=(8, 0, 0), head=(4, 0, 0),
                  hands=(0.2, -0.1, 0.29))
    flying = pose(feet=by_hips(0.16, -0.98, -0.26), hands=(0.48, 0.58, 0.2), tilt=(0, 0, 0), bend=(-10, 0, 0),
                  head=(-14, 0, 0))
    return from_standing("Excited", 3.1, shown=(0.6, 2.4), keys=[
        key(0.35, FISTS_IN_FRONT, hips=(0, 1.08, 0), heels=0),
        *in_turn(0.72, 0.58, 4, pose(landed, heels=0)),
        *(one for n in range(3) for one in hop(0.83 + 0.58 * n, 1.19 + 0.58 * n, flying))])


def flex():
    """One arm is shown and admired, then both."""
    tensed = pose(BICEPS, hands=(0.45, 0.27, 0.07), hips=(0, 1.0, 0), tilt=(4, 0, 0), bend=(-8, 0, 0), knees=14,
                  shrugs=4)
    return from_standing("FlexCheer", 4.1, shown=(1.6, 3.4), keys=[
        *feet_apart(2.1, 2.96), key(0.35, handR=(0.55, -0.2, 0.3), handL=(0.3, -0.64, 0.06)),
        key(0.7, BICEPS, handL=(0.29, -0.6, 0.06), wristL=(8, 6), elbowL=0, head=(6, 48, 0), bend=(0, 8, -5)),
        key(1.15, handR=(0.44, 0.27, 0.07), handL=(0.29, -0.6, 0.08), head=(8, 52, 0), hips=(0, 1.08, 0)),
        key(1.6, FISTS_IN_FRONT, DIPPED, hands=(0.3, -0.36, 0.3)),
        key(1.92, hands=(0.82, 0.26, 0.14), hips=(0, 1.1, 0), tilt=(0, 0, 0), bend=(-8, 0, 0), head=(-12, 0, 0)),
        key(2.2, tensed, head=(-4, 0, 0)),
        key(2.6, tensed, bend=(-7, 16, -3), head=(4, 50, 0), hands=(0.48, 0.3, 0.06)),
        key(3.05, tensed, bend=(-7, -16, 3), head=(4, -50, 0)),
        key(3.4, tensed, head=(-8, 0, 0), hips=(0, 1.04, 0)),
        key(3.75, hands=(0.42, -0.36, 0.24))])


def spin():
    """A jump with a whole turn, and the arms thrown open."""
    wrapped = pose(feet=by_hips(0.07, -1.14, 0.02), hands=(0.14, -0.14, 0.29), elbows=18, tilt=(0, 0, 0),
                   bend=(-2, 10, 0), head=(-4, 10, 0))
    return from_standing("SpinCheer", 2.4, shown=(0.2, 1.8), keys=[
        key(0.2, facing=0),
        key(0.45, DIPPED, hips=(0, 0.88, -0.03), tilt=(18, -18, 0), bend=(10, -26, 0), handL=(0.62, -0.35, -0.05),
            handR=(0.08, -0.3, 0.48), elbows=18, curls=0.8, heels=0),
        key(0.58, facing=0),
        *hop(0.63, 1.2, wrapped),
        *in_turn(0.75, 0.33, 2, pose(feet=by_hips(0.1, -1.15, 0.04))),
        key(0.75, facing=62), key(1.08, facing=305), key(1.24, facing=360),
        key(1.36, DIPPED, hips=(0, 0.88, -0.03), hands=(0.55, -0.2, 0.3)),
        key(1.65, ARMS_HIGH, hands=(0.7, 0.52, 0.1), curls=0.05, spreads=1, hips=(0, 1.1, 0.02)),
        key(1.85, hands=(0.72, 0.48, 0.12), head=(-16, 0, 0)),
        key(2.12, hands=(0.5, -0.35, 0.22))])


def yell():
    """Bent over both fists, shouting at the floor."""
    roaring = pose(hips=(0, 0.88, -0.04), tilt=(27, 0, 0), bend=(20, 0, 0), head=(-6, 0, 0), hands=(0.27, -0.36, 0.3),
                   wrists=(-70, 22), elbows=18, curls=1, knees=14, shrugs=7)
    return from_standing("YellCheer", 2.6, [
        *feet_apart(0.6, 1.95),
        key(0.4, FISTS_IN_FRONT, hands=(0.34, 0.12, 0.26), hips=(0, 1.11, 0.02), tilt=(-2, 0, 0), bend=(-13, 0, 0),
            head=(-18, 0, 0)),
        *in_turn(0.68, 0.13, 9, roaring, pose(roaring, hands=(0.26, -0.32, 0.3), hips=(0, 0.895, -0.04),
                                              head=(-9, 5, 0))),
        key(2.1, FISTS_IN_FRONT, hands=(0.28, -0.42, 0.24), hips=(0, 1.08, 0), tilt=(3, 0, 0), bend=(-3, 0, 0))])


def cheering():
    """Punches the air with one fist after the other, on springy knees."""
    right = pose(handR=(0.33, 0.76, 0.16), handL=(0.33, 0.1, 0.26), bend=(-9, -6, -8), head=(-16, 0, 0),
                 hips=(0.025, 1.13, 0.01))
    return from_standing("Cheering", 3.1, shown=(0.3, 2.4), keys=[
        key(0.35, FISTS_IN_FRONT, hands=(0.28, -0.06, 0.3), hips=(0, 1.0, 0), wrists=(0, 5)),
        *in_turn(0.64, 0.42, 5, right, mirror(right)),
        *in_turn(0.85, 0.42, 4, pose(hips=(0, 1.02, 0))),
        key(2.7, FISTS_IN_FRONT, hips=(0, 1.06, 0), bend=(3, 0, 0))])


def battlecry():
    """Gathers, then the chest out and the head back, fists wide and low."""
    roaring = pose(hips=(0, 0.95, 0.03), tilt=(-5, 0, 0), bend=(-27, 0, 0), head=(-44, 0, 0), hands=(0.66, -0.3, 0.04),
                   wrists=(-60, 22), elbows=-10, curls=1, knees=16)
    return from_standing("Battlecry", 2.7, shown=(0.4, 1.9), keys=[
        *feet_apart(0.6, 2.1), key(0.3, hands=(0.28, -0.4, 0.33), elbows=14),
        key(0.62, FISTS_IN_FRONT, elbows=20, hips=(0, 0.92, -0.02), tilt=(21, 0, 0), bend=(27, 0, 0), head=(34, 0, 0),
            hands=(0.1, -0.14, 0.31)),
        *in_turn(0.95, 0.14, 7, roaring, pose(roaring, hands=(0.64, -0.27, 0.05), bend=(-25, 0, 0))),
        key(2.25, STANDING, hands=(0.36, -0.55, 0.14), curls=0.9, bend=(-5, 0, 0), hips=(0, 1.07, 0.01))])


def clapping():
    apart = pose(hands=level(0.21, -0.2, 0.37), wrists=(0, -24), hips=(0, 1.1, 0))
    together = pose(hands=level(0.04, -0.17, 0.39), wrists=(0, -32), hips=(0, 1.09, 0))
    return from_standing("Clapping", 3.0, springy=False, keys=[
        *in_turn(0.25, 2.2, 2, pose(curls=0.08)), *in_turn(0.36, 0.15, 15, apart, together), key(1.4, head=(-5, 8, 3))])


CLIPS = [fist_pump(), both_arms(), palms_up(), excited(), flex(), spin(), yell(), cheering(), battlecry(), clapping()]
