"""Poses that several families begin or end in, and the times of the simulation's actions."""
import math

from keys import Clip, key, level, pose, resting_on, step

# Bodies without feet: the feet of a clip stay where they are until it steps.
STANDING = pose(hips=(0, 1.1, 0), tilt=(1, 0, 0), bend=(2, 0, 0), head=(1, 0, 0), hands=(0.295, -0.655, 0.06),
                elbows=0, wrists=(8, 6), curls=0.35, spreads=0, shrugs=0)
READY = pose(hips=(0, 0.92, 0), tilt=(32, 0, 0), bend=(13, 0, 0), head=(-8, 0, 0), hands=level(0.3, -0.44, 0.35),
             elbows=0, wrists=(-38, -8), curls=0.16, spreads=0.5, shrugs=0)
AT_THE_NET = pose(hips=(0, 0.99, 0), tilt=(13, 0, 0), bend=(-5, 0, 0), head=(-10, 0, 0), hands=level(0.34, 0.15, 0.28),
                  elbows=-20, wrists=(62, -14), curls=0.08, spreads=0.9, shrugs=0)

STANDING_FEET = pose(feet=(0.15, 0, 0.13), toes=10)
READY_FEET = pose(feet=(0.34, 0, 0.25), toes=13, heels=5)
NET_FEET = pose(feet=(0.23, 0, 0.15), toes=7, heels=4)

# Arms
PLATFORM = pose(elbows=-12, wrists=(-55, -14), curls=0.62, spreads=0, shrugs=5)
HANDS_ON_HIPS = pose(
    hands=resting_on("pelvis", (0.18, 0.06, 0.035), faces=(-1, -0.25, -0.3), fingers=(-0.2, -0.6, 0.8)),
    elbows=42, wrists=(40, -22), curls=0.25)
HANDS_ON_KNEES = pose(
    hands=resting_on("thigh", (0.02, -0.37, 0.085), faces=(-0.1, 0, -1), fingers=(-0.45, -1, 0)),
    elbows=22, wrists=(75, -32), curls=0.3, spreads=0.5)
HANDS_ON_HEAD = pose(
    hands=resting_on("head", (0.1, 0.235, -0.01), faces=(-0.75, -0.65, 0), fingers=(-0.55, 0.65, -0.5)),
    elbows=20, wrists=(-55, 14), curls=0.22, spreads=0.7)


def joined(x, up, forward):
    """Both arms straight, with the hands together in this direction from the shoulders."""
    x, up, forward = (0.715 * part / math.hypot(x, up, forward) for part in (x, up, forward))
    return pose(PLATFORM, handL=level(0.042 - x, up, forward), handR=level(0.042 + x, up, forward))


def step_into(feet, side, x=0, z=0, seconds=0.2, **how):
    """A step of one foot to its place in a stance that stands at x, z."""
    out, _, ahead = feet["foot" + side]
    return {"foot" + side: step(x + (out if side == "R" else -out), z + ahead, seconds, **how)}


def breathing(length, bend, breaths, depth=1.0):
    """The chest lifts and sinks, and the shoulders with it."""
    forward, twist, side = bend
    return [one for n in range(breaths) for one in (
        key(n * length / breaths, bend=(forward + depth, twist, side), shrugs=0),
        key((n + 0.42) * length / breaths, bend=(forward - depth, twist, side), shrugs=2.2 * depth))]


def from_standing(name, length, keys, shown=None, springy=True):
    """A gesture that begins and ends in the stance of SocialIdle."""
    still = pose(STANDING, STANDING_FEET, heels=0, fingers=0, knees=0)
    return Clip(name, length, [key(0, still), *keys, key(length, still)], marks=dict(BlendDuration=0.25), shown=shown,
                springy=springy)


def feet_apart(start, end):
    """Two steps from the stance of SocialIdle to a broad one, done at `start`, and two back, begun at `end`."""
    broad = pose(feet=(0.33, 0, 0.14))
    return [key(start - 0.16, step_into(broad, "L", seconds=0.16), toeL=22),
            key(start, step_into(broad, "R", seconds=0.16), toeR=22), key(end, toes=22),
            key(end + 0.2, step_into(STANDING_FEET, "L"), toeL=10),
            key(end + 0.42, step_into(STANDING_FEET, "R"), toeR=10)]


def idling(name, length, keys):
    return Clip(name, length, [key(0, STANDING, STANDING_FEET), *keys], loop=True, marks=dict(BlendDuration=0.4))


# As in gameplay/physics/AthleteActionProfile.cpp; tests/assets/MotionsTest.cpp holds the two together.
ACTIONS = {
    "Serve": dict(TossReleaseTime=0.3, ContactTime=1.05, FollowThroughEnd=2.1, SegmentEnd=2.5),
    "JumpServe": dict(TakeoffTime=1.85, ContactTime=2.316667, LandingTime=2.65, FollowThroughEnd=3.15, SegmentEnd=3.54),
    "Receive": dict(ContactTime=0.383, FollowThroughEnd=1.0, SegmentEnd=1.333),
    "Dig": dict(ContactTime=0.418667, LandingTime=0.697, FollowThroughEnd=1.742, SegmentEnd=3.1353),
    "Set": dict(ContactTime=0.416667, FollowThroughEnd=0.65, SegmentEnd=0.85),
    "Spike": dict(TakeoffTime=0.5637, ContactTime=1.013667, LandingTime=1.2303, FollowThroughEnd=1.817,
                  SegmentEnd=2.424),
    "Tip": dict(TakeoffTime=0.733, ContactTime=1.316333, LandingTime=1.533, FollowThroughEnd=2.0, SegmentEnd=2.666),
    "Block": dict(TakeoffTime=0.7483, ContactTime=1.0817, LandingTime=1.4817, FollowThroughEnd=1.4817,
                  SegmentEnd=1.848333),
    "Dive": dict(ContactTime=0.383333, LandingTime=1.2, FollowThroughEnd=1.4, SegmentEnd=2.745),
    "Landing": dict(ContactTime=0, FollowThroughEnd=0.5867, SegmentEnd=1.1937),
    "KnockedDown": dict(ContactTime=0, FollowThroughEnd=1.0, SegmentEnd=2.9),
}


def timed_as(action, begin=0):
    """The length and the marks of a clip in which the action starts at `begin`."""
    marks = {name: begin + seconds for name, seconds in ACTIONS[action].items()}
    return dict(length=marks["SegmentEnd"], marks=dict(marks, SegmentBegin=begin))
