"""The ball played from the feet: the forearm pass, the set and the platform digs."""
from keys import Clip, key, level, mirrored, pose, step
from poses import PLATFORM, READY, READY_FEET, joined, step_into, timed_as

DIG_CONTACT = 0.418667


def receive():
    """A split step to a broad, staggered base, the platform out early, and the legs lift it while the arms keep still.

    The simulation has the ball at the height of the chest, which leaves little room to lean.
    """
    return Clip("Receive", **timed_as("Receive"), ball=("platform", (-0.039, 1.431, 0.65)), on_the_spot=True, keys=[
        key(0.0, READY, READY_FEET),
        key(0.15, footL=step(-0.44, 0.04, 0.14, 0.03), footR=step(0.42, 0.38, 0.14, 0.04), toes=20),
        key(0.2, joined(-0.02, -0.38, 0.6), hips=(0, 0.83, 0), tilt=(27, 0, 0), bend=(8, 0, 0), head=(-4, 0, 0)),
        key(0.383, joined(-0.04, -0.2, 0.68), hips=(0, 0.955, 0), tilt=(14, 0, 0), bend=(-3, 0, 0), head=(24, 0, 0),
            shrugs=12, heelL=12),
        key(0.52, joined(-0.02, -0.12, 0.7), hips=(0, 0.99, 0.02), tilt=(18, 0, 0), bend=(3, 0, 0), head=(-16, 0, 0),
            shrugs=14, heelL=26),
        key(0.76, joined(0, -0.18, 0.68), hips=(0, 0.96, 0.02), tilt=(21, 0, 0), head=(-44, 0, 0), heelL=16, toes=20),
        key(1.0, step_into(READY_FEET, "L"), hands=level(0.22, -0.42, 0.42), hips=(0, 0.91, 0), tilt=(30, 0, 0),
            head=(-34, 0, 0), heelL=5),
        key(1.22, step_into(READY_FEET, "R"), toes=13),
        key(1.333, READY),
    ])


def overhead_set():
    """A window over the forehead, knees loaded; legs and arms extend together and the wrists flick out."""
    window = pose(elbows=10, wrists=(28, -58), curls=0.24, spreads=1)
    return Clip("Set", **timed_as("Set"), ball=("hands", (-0.005, 2.422, 0.33)), on_the_spot=True, keys=[
        key(0.0, READY, footL=(0.25, 0, 0.03), footR=(0.22, 0, 0.25), hips=(0, 0.99, 0), tilt=(12, 0, 0),
            bend=(2, 0, 0), hands=level(0.24, -0.06, 0.38), head=(-18, 0, 0), wrists=(10, -20)),
        key(0.25, window, hands=level(0.21, 0.44, 0.28), tilt=(10, 0, 0), bend=(-11, 0, 0), head=(-40, 0, 0)),
        key(0.3, window, hips=(0, 0.91, -0.01), hands=level(0.2, 0.47, 0.23), heels=0),
        key(0.416667, window, hips=(0, 1.1, 0.01), tilt=(4, 0, 0), bend=(-2, 0, 0), hands=level(0.17, 0.64, 0.37),
            wrists=(28, -52), heels=14),
        key(0.5, hips=(0, 1.15, 0.03), hands=level(0.15, 0.7, 0.42), wrists=(56, 2), curls=0.04, head=(-34, 0, 0),
            shrugs=4),
        key(0.66, hips=(0, 1.11, 0.025), hands=level(0.16, 0.63, 0.48), wrists=(58, 12), heels=4, tilt=(5, 0, 0)),
        key(0.85, hips=(0, 1.01, 0), tilt=(12, 0, 0), bend=(2, 0, 0), hands=level(0.3, 0.1, 0.46), head=(-20, 0, 0),
            wrists=(35, 4), curls=0.25, spreads=0.4, shrugs=0, elbows=0),
    ])


def ready_again(time):
    """The action outlasts the dig by far: the athlete waits it out on moving knees."""
    end = timed_as("Dig")["length"]
    return [key(time, READY), key((time + end) / 2, hips=(0, 0.895, 0.005), tilt=(34, 0, 0)), key(end, READY)]


def platform_dig(name, ball, keys):
    return Clip(name, **timed_as("Dig"), ball=("platform", ball), shown=(0, 1.5), on_the_spot=True,
                keys=[key(0, READY, READY_FEET), *keys])


def kneeling_dig():
    return platform_dig("DigPlatform", (0.091, 0.66, 0.492), [
        key(0.22, footL=step(-0.26, -0.42, 0.2), footR=step(0.38, 0.46, 0.17, heel=-6)),
        key(0.25, joined(0.06, -0.6, 0.4), hips=(0.01, 0.68, 0), tilt=(24, 0, 0), bend=(16, 0, 0), head=(10, 0, 0),
            kneeR=14),
        key(DIG_CONTACT, joined(0.1, -0.55, 0.42), hips=(0.02, 0.56, 0.01), tilt=(10, 0, 0), bend=(16, 0, 0),
            head=(22, 0, 0)),
        key(0.62, joined(0.08, -0.3, 0.64), hips=(0.02, 0.57, 0.02), tilt=(6, 0, 0), bend=(6, 0, 0), head=(-22, 0, 0)),
        key(0.85, joined(0.05, -0.36, 0.6), hips=(0.02, 0.64, 0.02), tilt=(22, 0, 0), head=(-28, 0, 0)),
        key(1.25, step_into(READY_FEET, "L", seconds=0.26), hips=(0.02, 0.89, 0.02), hands=level(0.22, -0.45, 0.36),
            kneeR=0),
        key(1.5, step_into(READY_FEET, "R")),
        *ready_again(1.6),
    ])


def absorbing_dig():
    """A hard ball at the chest: the athlete sits back from it and takes it on bent arms."""
    cushion = pose(PLATFORM, elbows=-4)
    return platform_dig("DigAbsorb", (-0.002, 1.292, 0.145), [
        key(0.2, cushion, hands=level(0.045, -0.36, 0.5), hips=(0, 0.88, 0), tilt=(12, 0, 0),
            footR=step(0.3, -0.16, 0.17)),
        key(DIG_CONTACT, cushion, hands=level(0.045, -0.12, 0.43), hips=(0, 0.86, 0.0), tilt=(-20, 0, 0),
            bend=(4, 0, 0), head=(14, 0, 0)),
        key(0.56, cushion, hands=level(0.045, 0.02, 0.44), hips=(0, 0.8, -0.02), tilt=(-22, 0, 0), bend=(2, 0, 0),
            head=(-22, 0, 0)),
        key(0.85, hands=level(0.2, -0.2, 0.46), hips=(0, 0.87, -0.02), tilt=(6, 0, 0), bend=(8, 0, 0),
            head=(-30, 0, 0)),
        key(1.2, step_into(READY_FEET, "R", seconds=0.24)),
        *ready_again(1.35),
    ])


def beside_the_body(x, up, forward):
    """To the right: a split step, the inner shoulder dropped, the platform angled back into the court."""
    return [
        key(0.24, joined(0.7 * x, -0.55, 0.4), hips=(0.01, 0.84, 0), tilt=(24, 10, 2), footR=step(0.52, 0.24, 0.2),
            toeR=28),
        key(0.17, footL=step(-0.54, 0.2, 0.15, 0.025)),
        key(DIG_CONTACT, joined(x, up, forward), hips=(0.03, 0.9, 0), tilt=(4, 16, -2), bend=(8, 22, -14),
            head=(16, 26, 0)),
        key(0.62, joined(x, up + 0.2, forward + 0.16), hips=(0.035, 0.91, 0), tilt=(6, 14, -2), bend=(4, 16, -14),
            head=(-20, 4, 0)),
        key(0.85, joined(0.5 * x, -0.42, 0.55), hips=(0.02, 0.9, 0), head=(-26, -4, 0)),
        key(1.0, step_into(READY_FEET, "L")), key(1.22, step_into(READY_FEET, "R"), toeR=13),
        *ready_again(1.3),
    ]


def ahead_of_the_body(x, up):
    """The right foot lunges under a short ball."""
    return [
        key(0.27, joined(x, -0.6, 0.4), hips=(0.01, 0.78, 0.01), tilt=(31, -4, 0), bend=(14, 4, 0), head=(6, 0, 0),
            footR=step(0.3, 0.58, 0.23, heel=-12), kneeR=10),
        key(0.25, footL=step(-0.29, -0.38, 0.23, 0.04)),
        key(DIG_CONTACT, joined(x, up, 0.5), hips=(0.02, 0.75, 0.02), tilt=(15, -4, 0), bend=(14, 4, 0),
            head=(16, 0, 0)),
        key(0.62, joined(x, -0.25, 0.66), hips=(0.02, 0.81, 0.035), tilt=(12, -4, 0), bend=(6, 4, 0), head=(-22, 0, 0)),
        key(0.85, joined(x, -0.34, 0.6), hips=(0.01, 0.85, 0.02), head=(-28, 0, 0)),
        key(1.1, step_into(READY_FEET, "L", seconds=0.22), kneeR=0),
        key(1.36, step_into(READY_FEET, "R", seconds=0.22)),
        *ready_again(1.45),
    ]


CLIPS = [
    receive(), overhead_set(), kneeling_dig(), absorbing_dig(),
    platform_dig("DigStepRight", (0.416, 1.165, 0.289), beside_the_body(0.45, -0.38, 0.24)),
    platform_dig("DigStepLeft", (-0.343, 1.139, 0.347), mirrored(beside_the_body(0.38, -0.41, 0.3))),
    platform_dig("DigStepForwardRight", (-0.004, 0.898, 0.635), ahead_of_the_body(0, -0.5)),
    platform_dig("DigStepForwardLeft", (-0.065, 0.927, 0.63), mirrored(ahead_of_the_body(0.065, -0.47))),
]
