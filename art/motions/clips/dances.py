"""Short dances, on the beat from first to last, so that any window of them can be shown."""
from keys import at, by_hips, in_turn, key, level, mirror, pose, step
from poses import HANDS_ON_HIPS, STANDING_FEET, from_standing, step_into


def raise_the_roof():
    pushed = pose(hands=(0.32, 0.66, 0.12), hips=(0.08, 1.09, 0), tilt=(0, 6, -7), bend=(-6, 0, 9), head=(-10, 8, 6),
                  heelL=22, heelR=0)
    sunk = pose(hands=(0.42, 0.3, 0.14), hips=(0, 0.99, 0), tilt=(6, 0, 0), bend=(0, 0, 0), head=(4, 0, 0), heels=0)
    return from_standing("DanceCheer", 4.0, [
        *in_turn(0.45, 2.95, 2, pose(wrists=(10, -70), curls=0.08, spreads=0.8)),
        key(0.22, hands=(0.32, -0.25, 0.32)), *in_turn(0.45, 0.245, 13, sunk, pushed, sunk, mirror(pushed)),
        key(3.7, hands=(0.32, -0.3, 0.3))])


def hip_hop():
    """Sinks on every beat, a heel dug out to the side and an arm thrown across."""
    right = pose(hips=(-0.02, 0.93, -0.015), tilt=(16, 16, -7), bend=(14, 16, 10), head=(14, 22, 6),
                 handL=level(-0.3, -0.3, 0.52), handR=(0.46, -0.28, 0.05), elbowL=25, elbowR=25, wrists=(55, 15),
                 toeR=42, toeL=10)
    between = pose(hips=(0, 1.06, 0), tilt=(4, 0, 0), bend=(-3, 0, 0), head=(-8, 0, 0), hands=(0.26, 0.04, 0.3),
                   elbows=5, wrists=(0, 5))
    keys = [key(0.25, between, curls=0.85), *in_turn(0.5, 0.25, 12, right, between, mirror(right), between),
            key(3.25, curls=0.85)]
    for beat in range(6):
        side, x = ("R", 0.52) if beat % 2 == 0 else ("L", -0.52)
        time = 0.5 + 0.5 * beat
        keys += [key(time, {"foot" + side: step(x, 0.3, 0.2, heel=-24)}),
                 key(time + 0.28, step_into(STANDING_FEET, side, seconds=0.19))]
    return from_standing("DanceHipHop", 3.7, keys, shown=(1.0, 3.0))


def twist():
    """Hips and knees one way, arms the other, down toward the floor and up again."""
    right = pose(tilt=(13, 34, 0), bend=(6, -52, 0), toeR=40, toeL=-22, handR=(0.2, -0.3, 0.38),
                 handL=(0.46, -0.3, 0.14), head=(2, -6, 4))
    heights = ((0.4, 1.02), (1.4, 0.84), (2.4, 1.04), (3.3, 0.74), (4.3, 1.03))
    return from_standing("DanceTwist", 5.0, shown=(2.4, 4.4), keys=[
        *in_turn(0.3, 4.25, 2, pose(heels=20, curls=0.7, elbows=22, wrists=(45, 0))),
        *in_turn(0.4, 0.26, 17, right, mirror(right)), *(key(time, hips=(0, height, 0)) for time, height in heights)])


def swing():
    """A Charleston: a kick ahead with the right foot, a tap behind with the left, the arms swinging against them."""
    kick = pose(hips=(-0.08, 1.05, -0.02), tilt=(-7, -8, 0), bend=(-4, 20, 0), handL=level(0.3, 0.1, 0.66),
                handR=level(0.5, -0.46, -0.3), head=(-4, 0, -6))
    tap = pose(hips=(0.08, 0.97, 0), tilt=(25, -8, 0), bend=(6, -12, 0), handR=level(0.26, -0.16, 0.68),
               handL=level(0.55, -0.3, -0.36), head=(4, 0, 6))
    passing = pose(hips=(0, 1.0, 0), hands=level(0.42, -0.58, 0.14))
    keys = [*in_turn(0.3, 4.2, 2, pose(curls=0.05, spreads=1, wrists=(70, -42))),
            *in_turn(0.55, 0.26, 15, kick, passing, tap, passing)]
    for bar in range(4):
        time = 0.55 + 1.04 * bar
        keys += [key(time - 0.24, footR=STANDING_FEET["footR"]), key(time, footR=at(0.14, 0.4, 0.82)),
                 key(time + 0.25, footR=STANDING_FEET["footR"]),
                 key(time + 0.52, footL=step(-0.16, -0.34, 0.24, heel=30)),
                 key(time + 0.79, step_into(STANDING_FEET, "L", seconds=0.22))]
    return from_standing("DanceSwing", 4.9, keys, shown=(2.2, 4.2))


def soul_spin():
    """Two slides of the shoulders, a turn on the ball of the left foot, and a finger to the roof."""
    groove = pose(hips=(0.07, 1.01, 0), tilt=(6, 12, -5), bend=(4, 10, 10), handL=(0.1, -0.2, 0.34),
                  handR=(0.42, -0.24, 0.2), curls=0.8)
    turning = pose(hips=(-0.14, 1.1, 0.11), tilt=(0, 0, 0), bend=(0, 0, 0), hands=(0.15, -0.18, 0.3), elbows=16,
                   footR=by_hips(0.17, -0.85, -0.12), heelL=30)
    pointing = pose(HANDS_ON_HIPS, hips=(0.1, 1.04, 0), tilt=(0, -8, -9), bend=(-8, 6, 4), head=(-26, 28, 0),
                    handR=(0.6, 0.62, 0.16), wristR=(20, 0), elbowR=0, curlR=1, fingerR=1, heelL=26)
    return from_standing("DanceSoulSpin", 3.8, [
        *in_turn(0.35, 0.4, 3, mirror(groove), groove), *in_turn(0.55, 0.4, 2, pose(hips=(0, 1.08, 0))),
        key(1.25, facing=0, footR=STANDING_FEET["footR"], heelL=5),
        key(1.5, turning, facing=95), key(1.85, turning, facing=290),
        key(2.1, facing=360, footR=STANDING_FEET["footR"], hips=(0, 0.98, 0.02), handR=(0.25, -0.05, 0.32)),
        key(2.4, pointing), key(3.0, pointing, hips=(0.09, 1.06, 0)), key(3.4, handR=(0.4, -0.2, 0.32))])


CLIPS = [raise_the_roof(), hip_hop(), twist(), swing(), soul_spin()]
