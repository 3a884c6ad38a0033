"""The record of a motion: its marks, and the curves by which the game carries each body through the clip."""
import numpy as np

import body as bodies
from glb import keys_worth_keeping
from turns import length, smoothstep

SUPPORTS = {"RegularSupport": "Male", "StrongSupport": "MaleStrong",
            "FemaleSupport": "Female", "FemaleStrongSupport": "FemaleStrong"}
IN_THE_AIR = 0.012     # metres under the lowest point
PLANTED_SOLE = 0.02
PLANTED_ANKLE = 0.07   # above its height in a flat foot
PLANTED_SPEED = 0.9    # metres a second
JUMP_SERVE_TOSS = 0.98  # seconds before the contact


class Measured:
    """A take on one body."""

    def __init__(self, take, name):
        self.body, self.times = bodies.load(name), take.times
        self.turn, self.joint = self.body.posed(take)
        self.heights = self.body.coordinate(self.turn, self.joint, 1)
        self.bottom = self.heights.min(1)

    def sole(self, side):
        return self.heights[:, np.isin(self.body.owner, ("foot_" + side, "toes_" + side))].min(1)

    def planted(self, side, offset):
        """The game pins a planted ankle, so a foot that is still arriving, or rolling off, does not count."""
        ankle = self.joint["foot_" + side]
        speed = length(np.gradient(ankle[:, [0, 2]], self.times, axis=0))
        raised = ankle[:, 1] + offset - self.body.rest["foot_" + side][1]
        return (self.sole(side) + offset < PLANTED_SOLE) & (raised < PLANTED_ANKLE) & (speed < PLANTED_SPEED)

    def at(self, time, values):
        return np.array([np.interp(time, self.times, column) for column in values.reshape(len(values), -1).T])

    def from_root(self, time, points):
        """As the game has it: from the floor under the hips, with the lowest point on that floor."""
        return self.at(time, points - self.joint["pelvis"] * (1, 0, 1)) - (0, self.at(time, self.bottom)[0], 0)


def own_lift(clip, male):
    """The game lifts a jump that has marks. Any other flight, a running stride, a hop or a dive, keeps its height."""
    if clip.mark("TakeoffTime") is not None:
        return 0
    return male.bottom * smoothstep(male.bottom / IN_THE_AIR - 0.5)


def thinned(times, values, tolerance):
    kept = keys_worth_keeping(times, values[:, None].astype(float), tolerance)
    return [round(float(number), 3) + 0 for index in kept for number in (times[index], values[index])]


def support(clip, measured, lift):
    times, pelvis = measured.times, measured.joint["pelvis"]
    offset = lift - measured.bottom
    standing = np.maximum(offset, -PLANTED_SOLE / 2)
    found = dict(RootOffset=thinned(times, offset, 0.003), HipHeight=thinned(times, pelvis[:, 1], 0.003),
                 LeftPlant=thinned(times, measured.planted("L", standing), 0.1),
                 RightPlant=thinned(times, measured.planted("R", standing), 0.1))
    if any(clip.stride):
        found["StrideMeters"] = round(float(length((pelvis[-1] - pelvis[0])[[0, 2]])), 3)
    elif np.ptp(pelvis[:, 2]) > 0.5:
        found["Run"] = thinned(times, pelvis[:, 2] - pelvis[0, 2], 0.002)
    if clip.name.startswith(("BlockStep", "BlockSwing")):
        found["LateralTravel"] = thinned(times, pelvis[:, 0] - pelvis[0, 0], 0.002)
    if clip.name == "JumpServe":
        hand = measured.from_root(clip.mark("ContactTime") - JUMP_SERVE_TOSS, measured.joint["hand_R"])
        found["TossReleaseHand"] = dict(zip("XYZ", np.round(hand, 3).tolist()))
    return found


def records(clip, take):
    measured = {field: Measured(take, name) for field, name in SUPPORTS.items()}
    lift = own_lift(clip, measured["RegularSupport"])
    supports = {field: support(clip, one, lift) for field, one in measured.items()}
    for kind, marks in clip.records().items():
        begin = marks.get("SegmentBegin", 0)
        marks = dict(SegmentBegin=begin, ContactTime=begin, FollowThroughEnd=clip.length,
                     SegmentEnd=clip.length) | marks
        yield dict(Kind=kind, Clip=f"Athlete/Motions/{clip.name}", Loop=clip.loop,
                   **{name: round(seconds, 6) for name, seconds in marks.items()}, **supports)
