"""Spike, tip, decoy and the serves, all right-handed.

In a jump the game sets the clip's lowest point at the height of the simulated jump, so legs that tuck would pull the
body down: one leg always stays long.
"""
import numpy as np

from keys import Clip, at, by_hips, flight, in_turn, key, later, level, moved, pose, step
from poses import READY, READY_FEET, STANDING, step_into, timed_as

OPEN_HANDS = pose(curls=0.1, spreads=0.6)
DRAWN_BOW = pose(OPEN_HANDS, handR=(0.38, 0.37, -0.05), elbowR=52, wristR=(45, -25), handL=level(0.04, 0.7, 0.58),
                 elbowL=0, wristL=(50, 10))
ELBOW_LEADS = pose(handR=(0.27, 0.47, -0.14), elbowR=14, wristR=(35, -42), handL=level(0.2, 0.06, 0.58))
LEFT_ARM_TUCKED = pose(handL=(0.19, -0.3, 0.3), elbowL=22, curlL=0.6, wristL=(0, 10))


def step_close(pace, late=0.0):
    """The last two steps, for a take-off at time 0 over the origin; `pace` is 1 for a full approach, 0 for none.

    The faster the hips, the later the feet: landing too far ahead of them, he would seem to sit.
    """
    return [
        key(-0.55, toes=6),
        key(late - 0.38, toeR=28, footR=step(0.16, 0.05 - 0.3 * pace, 0.17 + 0.3 * pace, 0.05 + 0.1 * pace, -20),
            tilt=(13, 20, 0), bend=(14, -10, 0), head=(-20, 0, 0)),
        key(late - 0.24, toeL=-30, footL=step(-0.15, 0.13 + 0.1 * pace, 0.16 + 0.2 * pace, 0.09, -4), tilt=(27, 26, 0),
            bend=(18, -14, -6)),
        key(0.0, footR=at(0.16, 0, 0.05 - 0.3 * pace), footL=at(-0.15, 0, 0.13 + 0.1 * pace), tilt=(0, 24, 0),
            bend=(-6, 8, 0), head=(-28, 0, 0), toeL=-30, toeR=28, heels=48),
        key(-0.14, heels=0),
    ]


def gathering(pace):
    return [key(-0.38, hips=(0, 0.89, -0.82 * pace)), key(-0.21, hips=(0, 0.76, -0.36 * pace)),
            key(-0.1, hips=(0, 0.89, -0.15 * pace))]


ARM_SWING = [
    key(-0.52, hands=(0.36, -0.66, -0.12), elbows=0, wrists=(10, 0), curls=0.2),
    key(-0.38, hands=(0.36, -0.42, -0.52)),
    key(-0.2, hands=(0.42, -0.64, 0.06)),
    key(-0.07, hands=(0.32, -0.3, 0.56)),
    key(0.09, OPEN_HANDS, hands=(0.24, 0.36, 0.54), elbows=0),
    key(0.2, handL=level(0.1, 0.74, 0.48)),
]


def hanging(seconds, drift):
    """Hips and legs from the take-off, through the arch, to the landing `drift` metres on."""
    return [
        *flight(0, seconds, (0, 1.16, 0), (0, 1.13, drift)),
        key(0.14 * seconds, footL=by_hips(0.12, -1.12, -0.06), footR=by_hips(0.13, -1.07, -0.28), points=42),
        key(0.38 * seconds, footL=by_hips(0.15, -1.11, -0.3), footR=by_hips(0.1, -0.78, -0.62)),
        key(seconds, footL=at(-0.28, 0, drift + 0.26), footR=at(0.28, 0, drift + 0.2), points=25, toes=10, heels=36),
    ]


def landing(seconds, drift, end):
    """Toes first, the knees take the weight, the eyes stay with the ball, and the athlete is ready again."""
    return later(seconds, moved(0, drift, [
        key(0.0, tilt=(12, -8, 0), bend=(14, -6, 0), head=(-6, 0, 0)),
        key(0.08, hips=(0, 0.92, 0.02), heels=2),
        key(0.2, hips=(0, 0.81, 0.02), tilt=(28, -4, 0), bend=(13, 0, 0), hands=level(0.4, -0.44, 0.32), elbows=0,
            wrists=(20, 10), curls=0.3, shrugs=0, head=(-14, 0, 0)),
        key(0.48, hips=(0, 0.98, 0.02), tilt=(17, 0, 0), bend=(7, 0, 0), head=(-16, 0, 0)),
        key(end - seconds, READY, hips=(0, 0.94, 0.01)),
    ]))


def whip(hit, hand=level(0.07, 0.78, 0.24), legs=1.12):
    """The hitting arm about the contact at time `hit`: bow, elbow first, a high hand, and down across the body."""
    return [
        key(hit - 0.24, DRAWN_BOW, tilt=(-12, 30, 4), bend=(-24, 28, 6), head=(-32, 0, 0)),
        key(hit - 0.125, ELBOW_LEADS, tilt=(-11, 14, -3), bend=(-20, 8, -10)),
        key(hit, LEFT_ARM_TUCKED, handR=hand, elbowR=0, wristR=(30, 0), shrugR=3,
            tilt=(0, -6, -3), bend=(2, -14, -14), head=(-26, 0, 0)),
        key(hit, footL=by_hips(0.18, -legs, 0.2), footR=by_hips(0.16, 0.04 - legs, -0.06), points=36),
        key(hit + 0.1, handR=level(0.03, 0.32, 0.69), wristR=(60, 52), tilt=(11, -16, -2), bend=(28, -28, -6),
            shrugR=0, footL=by_hips(0.2, -1.08, 0.36), footR=by_hips(0.2, -1.12, 0.16)),
        key(hit + 0.21, handR=level(-0.02, -0.5, 0.44), wristR=(60, 20), handL=(0.38, -0.42, 0.1)),
    ]


def soft_touch(hit):
    """Shows the bow, then a straight arm, and the fingers push the ball over."""
    return [
        key(hit - 0.3, DRAWN_BOW, tilt=(-9, 26, 3), bend=(-16, 22, 4), head=(-32, 0, 0)),
        key(hit - 0.13, handR=level(0.14, 0.66, 0.06), elbowR=8, wristR=(25, -35), handL=level(0.26, 0.1, 0.46),
            curlR=0.15, spreadR=1, tilt=(-5, 10, -2), bend=(-8, 4, -9)),
        key(hit, LEFT_ARM_TUCKED, handR=level(0.1, 0.86, 0.25), elbowR=0, wristR=(20, -6), shrugR=16, tilt=(0, -2, -3),
            bend=(1, -10, -13), head=(-30, 0, 0)),
        key(hit, footL=by_hips(0.16, -1.2, 0.04), footR=by_hips(0.15, -1.12, -0.14), points=40),
        key(hit + 0.11, handR=level(0.1, 0.72, 0.4), wristR=(20, 48), shrugR=4, bend=(7, -10, -8)),
        key(hit + 0.26, handR=level(0.22, 0.06, 0.48), wristR=(40, 20), handL=(0.3, -0.42, 0.16), spreadR=0.4),
    ]


def empty_swing(hit):
    """The decoy draws the bow, and with no ball coming lets the arms sink."""
    return [
        key(hit - 0.2, DRAWN_BOW, tilt=(-11, 28, 4), bend=(-20, 24, 6), head=(-32, 0, 0)),
        key(hit - 0.04, DRAWN_BOW, handR=(0.38, 0.36, 0.0), handL=level(0.16, 0.34, 0.5), tilt=(-6, 20, 0),
            bend=(-10, 16, -4), head=(-22, -20, 0)),
        key(hit, footL=by_hips(0.18, -1.13, 0.06), footR=by_hips(0.16, -1.1, -0.12), points=36),
        key(hit + 0.19, handR=level(0.4, -0.06, 0.34), handL=level(0.36, -0.22, 0.36), elbowR=5, wristR=(30, 10)),
    ]


def jump(marks, over, drift, arms):
    """Everything from the take-off, which is `over` metres down the hall."""
    takeoff = marks["TakeoffTime"]
    seconds = marks["LandingTime"] - takeoff
    return later(takeoff, moved(0, over, [*hanging(seconds, drift),
                                          *landing(seconds, drift, marks["SegmentEnd"] - takeoff),
                                          *arms(marks["ContactTime"] - takeoff)]))


def attack(name, timing, run_up, over, pace, arms, ball):
    marks = timing["marks"]
    arms_back = ARM_SWING if pace else ARM_SWING[1:]
    plant = later(marks["TakeoffTime"], moved(0, over, [*step_close(pace), *gathering(pace), *arms_back]))
    return Clip(name, **timing, ball=ball, on_the_spot=not pace,
                shown=(max(0, marks["TakeoffTime"] - 0.55), marks["LandingTime"] + 0.2),
                keys=[*run_up, *plant, *jump(marks, over, 0.6 * pace, arms)])


ON_THE_SPOT = [key(0.0, READY, feet=(0.3, 0, 0.22), hands=level(0.34, -0.52, 0.26))]
APPROACH_SECONDS, APPROACH_METRES = 0.75, 3.25
APPROACH = [
    key(0.0, READY, hips=(0, 0.98, 0), tilt=(19, 0, 0), footL=(0.13, 0, -0.15), footR=(0.13, 0, 0.3), toes=5,
        hands=level(0.26, -0.52, 0.22), head=(-12, 0, 0)),
    key(0.25, hips=(0.02, 0.97, 0.3), tilt=(22, -4, 0), handL=(0.28, -0.58, 0.0), handR=(0.24, -0.42, 0.34)),
    key(0.44, footL=step(-0.1, 1.25, 0.32, 0.16, -8)),
    key(0.52, hips=(-0.02, 0.95, 1.0), tilt=(20, 8, 0), bend=(10, -6, 0)),
    key(0.64, hands=(0.32, -0.42, 0.45)),
    key(0.75, hips=(0, 0.99, 1.8), tilt=(12, 6, 0)),
]
SPIKE_BALL = ("palmR", (-0.068, 2.581, 0.187))

# The server stands side-on, left foot ahead, with the ball on the left palm and the right hand on the ball.
SERVE_FEET = pose(footL=(0.1, 0, 0.33), footR=(0.19, 0, -0.14), toeL=-8, toeR=42)
HOLDING = pose(STANDING, hips=(0.01, 1.08, 0), tilt=(3, 22, 0), bend=(3, 2, 0), head=(0, 0, 0),
               handL=level(0.04, -0.34, 0.46), wristL=(-88, -14), elbowL=-4, curlL=0.2, spreadL=0.8,
               handR=level(0.08, -0.1, 0.42), wristR=(62, 12), elbowR=6, curlR=0.2, spreadR=0.8)


def serve_idle():
    """Rocks from the back foot to the front one, lifts the ball before the eyes, and looks where it is to go."""
    def ball_at(up, ahead):
        return pose(handL=level(0.04, up, ahead), handR=level(0.08, up + 0.24, ahead - 0.04))
    behind = pose(hips=(0.02, 1.068, -0.02), tilt=(0, 24, 2), bend=(-2, 3, -1), heelL=3, heelR=0)
    ahead = pose(hips=(0, 1.078, 0.022), tilt=(6, 18, -1), bend=(5, 1, 1), heelL=0, heelR=3)
    return Clip("ServeIdle", 3.2, loop=True, marks=dict(BlendDuration=0.3), keys=[
        key(0.0, HOLDING, SERVE_FEET), *in_turn(0.4, 0.8, 4, behind, ahead),
        key(0.0, ball_at(-0.34, 0.46), head=(2, 0, 0)), key(0.55, ball_at(-0.4, 0.46), head=(14, 3, 0)),
        key(1.15, ball_at(-0.16, 0.5), head=(10, 0, 0)), key(1.6, ball_at(-0.18, 0.5), head=(-4, -3, 0), shrugs=4),
        key(2.15, ball_at(-0.39, 0.45), head=(-5, 8, 0), shrugs=0), key(2.65, ball_at(-0.3, 0.47), head=(-3, -6, 0)),
    ])


def serve_idle_other():
    """The game puts the ball on the palm that alone faces up, so it hops as the other hand turns over."""
    def weighing(side, other, up):
        return {"hand" + side: level(0.13, up, 0.42), "wrist" + side: (-88, -12),
                "hand" + other: level(0.2, -0.33, 0.38), "wrist" + other: (15, 0)}
    return Clip("ServeIdleOther", 3.6, loop=True, marks=dict(BlendDuration=0.3), keys=[
        key(0.0, HOLDING, SERVE_FEET, weighing("L", "R", -0.36), curls=0.2, spreads=0.8, tilt=(3, 14, 0)),
        key(0.6, weighing("L", "R", -0.43), hips=(0, 1.055, 0.01), head=(22, 0, 0)),
        key(0.82, handL=level(0.1, -0.27, 0.43), wrists=(-85, -10), handR=level(0.13, -0.32, 0.42),
            hips=(0.01, 1.08, 0)),
        key(1.08, weighing("R", "L", -0.43), hips=(0.03, 1.06, -0.02)),
        key(1.45, weighing("R", "L", -0.34), hips=(0.03, 1.08, -0.02), head=(18, 6, 0)),
        key(1.8, weighing("R", "L", -0.43), hips=(0.025, 1.055, -0.015)),
        key(2.02, handR=level(0.1, -0.27, 0.43), wristR=(-70, -10), wristL=(-60, -10), handL=level(0.13, -0.32, 0.42),
            hips=(0.01, 1.08, 0)),
        key(2.28, weighing("L", "R", -0.43), hips=(0, 1.06, 0.01), head=(20, 0, 0)),
        key(2.8, weighing("L", "R", -0.35), hips=(0.005, 1.08, 0), head=(-2, 0, 0)),
    ])


def serve():
    """A standing float: a low toss, a short step, and a firm hand that stops behind the ball."""
    return Clip("Serve", **timed_as("Serve"), ball=("palmR", (0.087, 2.455, 0.351)), shown=(0, 1.6), on_the_spot=True,
                keys=[
        key(0.0, HOLDING, SERVE_FEET),
        key(0.11, hips=(0.015, 1.04, -0.01), handL=level(0.0, -0.39, 0.48), handR=level(0.26, -0.04, 0.34)),
        key(0.3, hips=(0.02, 1.08, -0.015), handL=level(-0.06, 0.0, 0.68), wristL=(-88, -32), handR=(0.46, 0.22, 0.2),
            elbowR=34, tilt=(0, 30, 0), bend=(-4, 8, 0), head=(-14, 0, 0)),
        key(0.55, DRAWN_BOW, handR=(0.41, 0.37, 0.02), handL=level(-0.04, 0.56, 0.68), wristL=(-30, -10),
            head=(-36, 0, 0), hips=(0.02, 1.04, -0.02), tilt=(-4, 35, 1), bend=(-11, 18, 4)),
        key(0.82, DRAWN_BOW, hips=(0.01, 1.02, 0), tilt=(-5, 38, 0), bend=(-17, 26, 2),
            footL=step(-0.12, 0.42, 0.3, 0.04, -10), heelR=0, toeR=42),
        key(0.96, ELBOW_LEADS, tilt=(-2, 18, 0), bend=(-12, 6, -5)),
        key(1.05, LEFT_ARM_TUCKED, hips=(0, 1.06, 0.015), handR=level(0.12, 0.77, 0.27), elbowR=0, wristR=(42, -22),
            shrugR=4, tilt=(4, 0, -1), bend=(3, -12, -9), head=(-28, 0, 0), toeR=18, heelR=30),
        key(1.16, handR=level(0.1, 0.56, 0.54), wristR=(55, -26), tilt=(11, -10, 0), bend=(10, -14, -4), shrugR=0,
            head=(-12, 0, 0), heelR=38),
        key(1.3, handR=level(0.12, 0.42, 0.6), wristR=(58, -14)),
        key(1.62, hips=(-0.01, 1.02, 0.015), handR=level(0.24, -0.2, 0.52), wristR=(45, 8), tilt=(16, -6, 0),
            bend=(8, -4, 0), head=(-4, 0, 0)),
        key(1.72, step_into(READY_FEET, "R", seconds=0.36), toeR=13, heelR=4),
        key(2.05, step_into(READY_FEET, "L", seconds=0.22), toeL=13),
        key(2.5, READY, hips=(0, 0.98, 0), tilt=(20, 0, 0)),
    ])


# From 1 s on, the simulation's own table: how far the hips have come at every tenth of a second.
SERVE_RUN = (0, 0.01, 0.04, 0.09, 0.16, 0.26, 0.38, 0.52, 0.68, 0.86,
             1.07, 1.32, 1.62, 1.89, 2.2, 2.57, 2.92, 3.19, 3.48)
SERVE_RUN_HEIGHTS = (1.08, 1.08, 1.08, 1.08, 1.07, 1.06, 1.06, 1.07, 1.07, 1.05,
                     1.03, 1.0, 0.99, 1.02, 0.98, 0.87, 0.78, 0.82, 1.02)


def jump_serve():
    """The ball goes over to the right hand, which tosses it at 1.337 s, in full run."""
    timing = timed_as("JumpServe")
    return Clip("JumpServe", **timing, ball=("palmR", (-0.133, 2.458, 0.329)), shown=(1.15, 2.85), keys=[
        key(0.0, HOLDING, SERVE_FEET),
        *(key(time, hips=(0, height, metres))
          for time, height, metres in zip(np.arange(len(SERVE_RUN)) / 10, SERVE_RUN_HEIGHTS, SERVE_RUN)),
        key(0.3, handR=level(0.14, -0.12, 0.44), wristR=(50, 8)),
        key(0.7, handR=level(0.2, -0.32, 0.44), wristR=(-10, 0)),
        key(0.72, footR=step(0.13, 1.0, 0.45, 0.07, -14), toes=6, tilt=(7, 0, 0)),
        key(1.1, footL=step(-0.11, 1.85, 0.38, 0.12, -10), tilt=(15, 8, 0), bend=(8, 0, 0),
            handL=level(0.08, -0.42, 0.42), handR=level(0.12, -0.5, 0.38), wrists=(-85, -12), curls=0.2,
            head=(4, 0, 0)),
        key(1.19, handL=level(0.08, -0.4, 0.43), handR=level(0.1, -0.43, 0.45), wristL=(-85, -12)),
        key(1.337, handR=level(0.13, 0.06, 0.66), wristR=(-80, -12), handL=level(0.27, -0.4, 0.36), tilt=(17, -2, 0),
            bend=(4, -6, 0), head=(-24, 0, 0)),
        key(1.41, handR=level(0.17, 0.14, 0.63)),
        key(1.52, handR=(0.38, -0.55, 0.36), handL=(0.38, -0.66, -0.05), wrists=(0, 0)),
        key(1.62, hands=(0.38, -0.58, -0.33)),
        key(1.71, hands=(0.42, -0.63, 0.16)),
        *later(1.85, ARM_SWING[3:]),
        *later(1.85, moved(0, 3.33, step_close(1, late=0.04))),
        *jump(timing["marks"], 3.61, 0.9, lambda hit: whip(hit, level(-0.01, 0.66, 0.355), legs=1.08)),
        key(3.2, hips=(0, 1.02, 4.55)),
        key(timing["length"], hips=(0, 1.02, 4.55), tilt=(16, 0, 0)),
    ])


def landing_alone():
    """The hop before the segment is never played: it lets the clip begin with standing hips."""
    timing = timed_as("Landing", begin=0.6)
    return Clip("Landing", **timing, on_the_spot=True, shown=(0.6, 1.8), keys=[
        key(0.0, READY, feet=(0.24, 0, 0.22)),
        key(0.12, hips=(0, 0.88, 0), heels=0),
        *flight(0.26, 0.6, (0, 1.14, 0), (0, 1.13, 0)),
        key(0.26, feet=(0.24, 0, 0.22), tilt=(6, 0, 0)),
        key(0.43, feet=(0.24, 0.12, 0.16)),
        key(0.6, feet=(0.24, 0, 0.22), hands=level(0.42, -0.15, 0.36)),
        *landing(0.6, 0, timing["length"]),
        key(0.6, tilt=(10, 0, 0), bend=(8, 0, 0), heels=30),
    ])


CLIPS = [
    attack("Spike", timed_as("Spike"), ON_THE_SPOT, 0, 0, whip, SPIKE_BALL),
    attack("SpikeForward", timed_as("Spike", APPROACH_SECONDS), APPROACH, APPROACH_METRES, 1, whip, SPIKE_BALL),
    attack("FakeJump", timed_as("Spike", APPROACH_SECONDS), APPROACH, APPROACH_METRES, 1, empty_swing, None),
    attack("Tip", timed_as("Tip"), ON_THE_SPOT, 0, 0, soft_touch, ("fingersR", (-0.009, 2.818, 0.277))),
    serve_idle(), serve_idle_other(), serve(), jump_serve(), landing_alone(),
]
