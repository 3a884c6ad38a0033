"""At the net: the posture, the jump, and the steps along the net."""
from keys import Clip, by_hips, flight, in_turn, key, level, mirrored, pose, step
from poses import AT_THE_NET, NET_FEET, READY, READY_FEET, step_into, timed_as

OVER_THE_NET = pose(hands=level(0.16, 0.74, 0.32), wrists=(14, 10), curls=0.04, spreads=1, shrugs=10, elbows=0)


def posture():
    """Hands up before the chest, bouncing lightly, and the eyes go from one attacker to the next."""
    def over(side):
        return pose(hips=(0.022 * side, 0.955, 0), tilt=(15, 3 * side, 4 * side), bend=(-5, -2 * side, 2 * side),
                    heels=2, handL=level(0.33, 0.13 - 0.03 * side, 0.3),
                    handR=level(0.33, 0.13 + 0.03 * side, 0.3))
    up = pose(AT_THE_NET, hips=(0, 1.0, 0), heels=5)
    low = pose(AT_THE_NET, hips=(0, 0.965, 0), heels=3, hands=level(0.34, 0.11, 0.3))
    return Clip("BlockPosture", 3.0, loop=True, marks=dict(BlendDuration=0.18), keys=[
        key(0.0, AT_THE_NET, NET_FEET), key(0.35, over(1)), key(0.7, up), key(1.05, over(-1)), key(1.4, up),
        *in_turn(1.65, 0.25, 5, low, up),
        key(0.0, head=(-10, 0, 0)), key(0.5, head=(-11, 20, 1)), key(1.1, head=(-11, 16, 1)),
        key(1.6, head=(-12, -19, -1)), key(2.3, head=(-11, -15, -1)),
    ])


def change_of_stance(name, start, start_feet, end, end_feet):
    return Clip(name, 0.5, keys=[
        key(0.0, start, start_feet),
        key(0.22, step_into(end_feet, "L", seconds=0.18), hands=level(0.28, -0.16, 0.38), hips=(0.015, 0.965, 0)),
        key(0.44, step_into(end_feet, "R", seconds=0.18)),
        key(0.5, end, toes=end_feet["toeL"]),
    ])


def block_jump(name, own_keys, **own_marks):
    """Straight up with the hands in front, a pike to press over, and the arms stay high until the fall."""
    timing = timed_as("Block")
    takeoff, contact, landing = (timing["marks"][mark] for mark in ("TakeoffTime", "ContactTime", "LandingTime"))
    timing["marks"] |= own_marks
    return Clip(name, **timing, shown=(0.4, 1.8), on_the_spot=True, keys=[
        *flight(takeoff, landing, (0, 1.16, 0), (0, 1.13, 0)),
        key(takeoff, NET_FEET, tilt=(2, 0, 0), bend=(-3, 0, 0), hands=level(0.22, 0.48, 0.27), points=42, heels=48),
        key(takeoff - 0.14, heels=4),
        key(takeoff + 0.12, feet=by_hips(0.17, -1.19, 0.03)),
        key(takeoff + 0.17, OVER_THE_NET, hands=level(0.18, 0.77, 0.2), wrists=(16, -8)),
        key(contact, OVER_THE_NET, tilt=(4, 0, 0), bend=(14, 0, 0), feet=by_hips(0.22, -1.13, 0.33), head=(-10, 0, 0)),
        key(contact + 0.14, OVER_THE_NET, bend=(8, 0, 0)),
        key(landing - 0.1, feet=by_hips(0.22, -1.16, 0.13), hands=level(0.27, 0.62, 0.22), wrists=(30, -5), shrugs=3,
            bend=(0, 0, 0)),
        key(landing, NET_FEET, tilt=(6, 0, 0), points=25, heels=36),
        key(landing + 0.07, hips=(0, 0.92, -0.02), heels=4),
        key(landing + 0.16, hips=(0, 0.83, -0.03), tilt=(24, 0, 0), bend=(2, 0, 0), hands=level(0.31, 0.02, 0.27),
            head=(-14, 0, 0)),
        key(timing["length"], AT_THE_NET, hips=(0, 0.97, 0)),
        *own_keys,
    ])


def block():
    return block_jump("Block", [
        key(0.0, AT_THE_NET, NET_FEET),
        key(0.3, AT_THE_NET, hips=(0, 0.97, 0)),
        key(0.57, hips=(0, 0.76, -0.035), tilt=(27, 0, 0), bend=(-6, 0, 0), hands=level(0.27, 0.04, 0.26),
            head=(-18, 0, 0)),
    ])


def late_block():
    """Off a last hurried step, with the arms thrown up from below, close to the body, and the legs apart."""
    return block_jump("BlockReaction", [
        key(0.0, READY, NET_FEET),
        key(0.35, READY),
        key(0.58, hips=(0, 0.8, -0.04), tilt=(30, 0, 0), hands=level(0.3, -0.3, 0.2), head=(-20, 0, 0),
            wrists=(20, 0)),
        key(0.7483, hands=level(0.27, 0.28, 0.22)),
        key(1.0817, tilt=(3, 0, 3), bend=(9, 0, 7), footL=by_hips(0.36, -1.1, 0.16), footR=by_hips(0.2, -1.15, 0.06)),
    ], BlendDuration=0.28)


def shuffle():
    """Side steps go to the right here. The game plays them by the share of the way, so the hips never turn back."""
    return 0.55, [
        key(0.0, AT_THE_NET, NET_FEET),
        key(0.15, hips=(0.2, 0.92, 0), tilt=(17, 4, 9), bend=(-4, 3, 5), head=(-10, 30, 0),
            handL=level(0.24, 0.08, 0.3), handR=level(0.44, 0.08, 0.26)),
        key(0.3, hips=(0.56, 0.94, 0), tilt=(15, 3, 6), head=(-10, 24, 0)),
        key(0.31, step_into(NET_FEET, "R", x=0.9, seconds=0.28, lift=0.06)),
        key(0.47, step_into(NET_FEET, "L", x=0.9, seconds=0.27, lift=0.06), tilt=(18, 0, -4)),
        key(0.55, AT_THE_NET, hips=(0.9, 0.94, 0)),
    ]


def crossover():
    """Open, cross, close; the shoulders stay nearly square and the hands high."""
    return 0.85, [
        key(0.0, AT_THE_NET, NET_FEET),
        key(0.2, hips=(0.26, 0.94, 0), tilt=(17, 30, 5), bend=(0, -14, 0), footR=step(0.7, -0.02, 0.18), toeR=62,
            toeL=-10, head=(-10, 20, 0)),
        key(0.38, hips=(0.85, 0.99, 0), tilt=(14, 58, 0), bend=(0, -32, 0), hands=(0.28, -0.02, 0.29), toeR=62),
        key(0.55, hips=(1.42, 0.93, 0), footL=step(1.67, 0.15, 0.33, 0.12, around=0.24), toeL=-35, tilt=(15, 34, -6),
            bend=(0, -20, 0)),
        key(0.72, step_into(NET_FEET, "R", x=1.9, seconds=0.29, lift=0.08, around=-0.26), toeR=7, tilt=(20, 6, -5)),
        key(0.85, AT_THE_NET, hips=(1.9, 0.92, 0), toeL=7),
    ]


def swing():
    """Turns and runs, both arms swung back, and comes square on the last two steps."""
    return 1.1, [
        key(0.0, AT_THE_NET, NET_FEET, facing=0),
        key(0.2, hips=(0.28, 0.94, 0), facing=48, tilt=(22, 0, 4), footR=step(0.72, -0.06, 0.18), toeR=30, toeL=25,
            head=(-8, -10, 0), hands=(0.26, -0.25, 0.36), wrists=(10, 0)),
        key(0.44, hips=(1.12, 0.99, 0), facing=84, footL=step(1.6, 0.16, 0.27, 0.16, -6, around=0.08), toeL=6,
            tilt=(18, 0, 0), bend=(8, 0, 0), hands=(0.38, -0.62, 0.1), head=(-10, -35, 0), toeR=6),
        key(0.66, hips=(2.02, 0.96, 0), facing=74, hands=(0.38, -0.48, -0.46)),
        key(0.8, footR=step(3.23, 0.15, 0.42, 0.13, -14, around=-0.2), hips=(2.56, 0.87, 0), tilt=(20, 0, -4), toeR=0),
        key(0.86, hands=(0.48, -0.54, 0.24)),
        key(0.95, step_into(NET_FEET, "L", x=3.0, seconds=0.28), facing=14, tilt=(26, 0, -5), head=(-14, 0, 0)),
        key(1.1, AT_THE_NET, hips=(3.0, 0.92, 0), facing=0, toes=7),
    ]


def both_ways(name, seconds, keys):
    return Clip(name + "Right", seconds, keys), Clip(name + "Left", seconds, mirrored(keys))


CLIPS = [
    posture(), change_of_stance("BlockPostureIn", READY, READY_FEET, AT_THE_NET, NET_FEET),
    change_of_stance("BlockPostureOut", AT_THE_NET, NET_FEET, READY, READY_FEET), block(), late_block(),
    *both_ways("BlockStepTwo", *shuffle()), *both_ways("BlockStepThree", *crossover()),
    *both_ways("BlockSwing", *swing()),
]
