"""Gaits, their starts and their stops. Every gait begins as the left foot lands, for the game shares one phase."""
from dataclasses import dataclass, replace

import numpy as np

from keys import Clip, key, level, pose, step
from poses import READY, READY_FEET, STANDING, STANDING_FEET, step_into


@dataclass(frozen=True)
class Gait:
    stride: float        # metres in a round of two steps
    seconds: float
    stance: float        # the share of the round for which a foot is down
    hips: float
    bounce: float        # how far the hips sink over a foot; below 0 they vault over it, as in walking
    lean: float
    lift: float
    width: float         # of each foot from the middle
    arm_ahead: tuple     # a hand at the two ends of its swing and between them
    arm_passing: tuple
    arm_behind: tuple
    twist: float = 8
    sway: float = 2.5    # degrees by which the pelvis drops on the side of the swinging leg
    curl: float = 0.55
    heel: float = 0      # as the foot lands
    ahead: float = 0.04  # the middle of the stance, ahead of the hips
    bank: float = 0      # how far the trunk leans to the right, into a sideways run
    heading: float = 0   # of the travel, to the right of the front
    turned: float = 0    # of the hips and feet; the chest turns back to the front


# Also seen in play, up to the pace at which others would jog: hence the lean, and the arms that are never quite long.
WALK = Gait(1.7, 1.0, 0.56, 1.072, -0.018, 10, 0.085, 0.095, (0.21, -0.45, 0.34), (0.3, -0.58, 0.16),
            (0.33, -0.58, -0.13), twist=8, sway=4, curl=0.42, heel=-15, ahead=0.09)
JOG = Gait(2.3, 0.733333, 0.33, 1.045, 0.04, 10, 0.27, 0.085, (0.17, -0.22, 0.33), (0.29, -0.42, 0.2),
           (0.33, -0.44, -0.03), heel=-4)
SPRINT = Gait(3.3, 0.6, 0.25, 1.035, 0.035, 27, 0.44, 0.08, (0.16, -0.02, 0.38), (0.34, -0.42, 0.2),
              (0.35, -0.38, -0.22), twist=11, curl=0.65, heel=6, ahead=0.03)
COURT_RUN = Gait(2.1, 0.633333, 0.35, 0.975, 0.03, 26, 0.19, 0.13, (0.2, -0.2, 0.42), (0.3, -0.36, 0.3),
                 (0.35, -0.43, 0.06), curl=0.35, heel=4, ahead=0.09)
BACKPEDAL = replace(COURT_RUN, stride=1.7, seconds=0.566667, stance=0.4, hips=0.96, bounce=0.022, lean=24, lift=0.11,
                    width=0.16, heel=20, ahead=0.13, heading=180, twist=5)
SHUFFLE = replace(COURT_RUN, stride=1.3, seconds=0.5, stance=0.38, hips=0.895, bounce=0.025, lean=38, lift=0.08,
                  width=0.37, arm_ahead=(0.33, -0.14, 0.5), arm_passing=(0.37, -0.18, 0.48),
                  arm_behind=(0.43, -0.22, 0.43), twist=3, curl=0.25, heel=8, ahead=0.19)


def carriage(gait, side="L", vigour=1.0):
    """Trunk and arms as the foot of this side lands."""
    sign = (1 if side == "L" else -1) * (1 if abs(gait.heading) <= 90 else -1)
    behind, ahead = ("handL", "handR")[::sign]
    twist = sign * gait.twist * vigour
    swung = lambda end: tuple(np.add(gait.arm_passing, np.subtract(end, gait.arm_passing) * vigour))
    return pose({behind: swung(gait.arm_behind), ahead: swung(gait.arm_ahead)},
                tilt=(0.6 * gait.lean, gait.turned + twist, gait.bank),
                bend=(0.4 * gait.lean, -0.75 * gait.turned - 2 * twist, 0))


def passing(gait, over):
    """Trunk and arms as the free leg swings by; `over` is -1 on the left foot and 1 on the right."""
    return pose(hands=gait.arm_passing, tilt=(0.6 * gait.lean, gait.turned, gait.bank - over * gait.sway),
                bend=(0.4 * gait.lean + 50 * gait.bounce, -0.75 * gait.turned, 1.6 * over * gait.sway))


def cycle(name, gait):
    way = np.array([np.sin(np.radians(gait.heading)), np.cos(np.radians(gait.heading))]) * gait.stride
    right, front = (np.array([np.sin(angle), np.cos(angle)]) for angle in np.radians([gait.turned + 90, gait.turned]))
    keys = [key(0, curls=gait.curl, elbows=4, wrists=(-5, 4), look=0.92, toeL=6 - gait.turned, toeR=6 + gait.turned)]
    for side, out, phase in (("L", -1, 0), ("R", 1, 0.5)):
        over_foot = phase + gait.stance / 2
        x, z = way * over_foot + right * out * gait.width + front * gait.ahead
        keys += [key(phase * gait.seconds, carriage(gait, side),
                     {"foot" + side: step(x, z, (1 - gait.stance) * gait.seconds, gait.lift, gait.heel)}),
                 key((phase + 0.25) * gait.seconds, passing(gait, out))]
        for share in np.arange(6) / 12:
            wave = np.cos(4 * np.pi * share)
            x, z = way * (over_foot + share) + right * out * 0.015 * np.cos(2 * np.pi * share)
            keys.append(key((over_foot + share) * gait.seconds, hips=(x, gait.hips - gait.bounce * wave, z)))
    return Clip(name, gait.seconds, keys, loop=True, stride=tuple(way), marks=dict(BlendDuration=0.15))


# The game times a start by the distance covered, through these very tables: an entry every fifteenth of a second.
SPRINT_START = (0, 0.067, 0.157, 0.267, 0.377, 0.517, 0.693, 0.894, 1.075, 1.306, 1.558, 1.836, 1.966, 2.263, 2.413)
WALK_START = (0, 0.001, 0.003, 0.008, 0.03, 0.055, 0.096, 0.151, 0.197, 0.248, 0.314, 0.385, 0.469, 0.571, 0.68, 0.79,
              0.885, 1.022, 1.154, 1.22)


def hips_along(distances, seconds, sideways, heights):
    """`sideways` and `heights` are pairs of a time and a value."""
    times = [*np.minimum(np.arange(len(distances)) / 15, seconds), seconds + 1 / 30]
    distances = [*distances, 2 * distances[-1] - distances[-2]]  # the clip ends at full pace
    return [key(time, hips=(np.interp(time, *zip(*sideways)), np.interp(time, *zip(*heights)), distance))
            for time, distance in zip(times, distances)]


def sprint_start():
    driving = replace(SPRINT, lean=40)
    return Clip("SprintStart", 0.9, marks=dict(BlendDuration=0.1), keys=[
        key(0.0, READY, footL=(0.2, 0, 0.0), footR=(0.2, 0, 0.2), toes=5, look=0.92),
        key(0.3, carriage(driving, "L", 0.9), footL=step(-0.12, 0.6, 0.24, 0.13, 8), curls=0.65, wrists=(-5, 4)),
        key(0.45, hands=SPRINT.arm_passing),
        key(0.6, carriage(replace(SPRINT, lean=34), "R"), footR=step(0.09, 1.6, 0.37, 0.27, 8)),
        key(0.75, hands=SPRINT.arm_passing),
        key(0.9, carriage(SPRINT, "L"), footL=step(-0.08, 2.85, 0.41, 0.4, 6)),
        key(1.2, footR=step(0.08, 3.5, 0.45, SPRINT.lift, 6)),
        *hips_along(SPRINT_START, 0.9, [(0, 0)], [(0, 0.92), (0.13, 0.9), (0.27, 0.95), (0.4, 0.92), (0.53, 1.0),
                                                  (0.67, 0.96), (0.83, 1.06), (0.9, 1.035)]),
    ])


def walk_start():
    return Clip("WalkStart", 1.233333, marks=dict(BlendDuration=0.15), keys=[
        key(0.0, STANDING, STANDING_FEET, look=0.92),
        key(0.35, tilt=(5, 0, 1), bend=(4, 0, -1)),
        key(0.76, carriage(WALK, "R", 0.7), footR=step(0.1, 0.95, 0.44, 0.06, -14), toes=6),
        key(1.0, hands=WALK.arm_passing),
        key(1.233333, carriage(WALK, "L"), footL=step(-0.095, 1.8, 0.4, WALK.lift, WALK.heel)),
        key(1.733333, footR=step(0.095, 2.65, 0.42, WALK.lift, WALK.heel)),
        *hips_along(WALK_START, 1.233333, [(0, 0), (0.4, -0.045), (0.95, 0.02), (1.24, 0)],
                    [(0, 1.1), (0.45, 1.095), (0.76, 1.065), (1.0, 1.1), (1.24, 1.064)]),
    ])


def sprint_stop():
    """The game plays a stop when the athlete has come to rest, so the hips hardly travel."""
    return Clip("SprintStop", 0.6, on_the_spot=True, marks=dict(BlendDuration=0.1), keys=[
        key(0.0, hips=(0, 0.95, -0.03), tilt=(6, 14, 0), bend=(6, -16, 0), footL=(0.26, 0, 0.46),
            footR=(0.16, 0.14, -0.3), handL=(0.36, -0.42, 0.08), handR=(0.25, -0.22, 0.4), toes=8, curls=0.45),
        key(0.16, step_into(READY_FEET, "R", seconds=0.16, lift=0.03)),
        key(0.22, hips=(0, 0.84, 0), tilt=(30, 4, 0), bend=(16, -4, 0), hands=level(0.33, -0.42, 0.36)),
        key(0.48, step_into(READY_FEET, "L", seconds=0.18)),
        key(0.6, READY, toes=13),
    ])


def walk_stop():
    return Clip("WalkStop", 0.6, on_the_spot=True, marks=dict(BlendDuration=0.15), keys=[
        key(0.0, carriage(WALK, "L", 0.5), hips=(-0.01, 1.06, -0.03), footL=(0.15, 0, 0.13), footR=(0.12, 0, -0.3),
            toes=9),
        key(0.22, hips=(-0.02, 1.075, -0.01), tilt=(3, 0, 1)),
        key(0.34, step_into(STANDING_FEET, "R", seconds=0.3, lift=0.05), handL=(0.3, -0.64, 0.11),
            handR=(0.305, -0.65, 0)),
        key(0.6, STANDING),
    ])


CLIPS = [
    cycle("Walk", WALK), cycle("Jog", JOG), cycle("Sprint", SPRINT), cycle("Forward", COURT_RUN),
    cycle("Back", BACKPEDAL),
    cycle("Left", replace(SHUFFLE, heading=-90, bank=-8)),
    cycle("Right", replace(SHUFFLE, heading=90, bank=8)),
    cycle("ForwardLeft", replace(COURT_RUN, heading=-45, turned=-32, bank=-4, width=0.15)),
    cycle("ForwardRight", replace(COURT_RUN, heading=45, turned=32, bank=4, width=0.15)),
    cycle("BackLeft", replace(BACKPEDAL, heading=-135, turned=30, width=0.18)),
    cycle("BackRight", replace(BACKPEDAL, heading=135, turned=-30, width=0.18)),
    sprint_start(), walk_start(), sprint_stop(), walk_stop(),
]
