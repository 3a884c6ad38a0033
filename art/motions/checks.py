"""Faults that a solved clip can have, each told in a line."""
import numpy as np

import solids
from turns import UP, axis_times_degrees, inverse, length, turned, unit

POP = 17            # degrees by which a bone's turn from one sample to the next may change
JOLT = 0.035        # metres, the same for the pelvis
SLIDE = 0.025
SLIDE_UNDER_PINNED_HIPS = 0.05
THROUGH_THE_BODY = 0.035
UNDER_FLOOR = 0.03
BALL_MISSED = 0.09
STANDING_AGAIN = 0.93  # of the first height of the hips: below it the game takes the athlete for still rising


def pops(clip, measured):
    around = (lambda steps: np.concatenate([steps, steps[:1]])) if clip.loop else (lambda steps: steps)
    for bone, turn in measured.turn.items():
        changes = length(np.diff(around(axis_times_degrees(turn[1:] @ inverse(turn[:-1]))), axis=0))
        if changes.max() > POP and not bone.startswith("toes") and not any(letter.isdigit() for letter in bone):
            yield f"{bone} pops by {changes.max():.0f} degrees at {measured.times[changes.argmax() + 1]:.2f}"
    changes = length(np.diff(around(np.diff(measured.joint["pelvis"], axis=0)), axis=0))
    if changes.max() > JOLT:
        yield f"the hips jolt by {changes.max():.3f} m at {measured.times[changes.argmax() + 1]:.2f}"


def slides(clip, measured):
    for side in "LR":
        ball = measured.joint["toes_" + side]
        seen, most = (ball - measured.joint["pelvis"], SLIDE_UNDER_PINNED_HIPS) if clip.on_the_spot else (ball, SLIDE)
        down = ball[:, 1] < measured.body.rest["toes_" + side][1] + 0.004
        for start, end in clip.skids:
            down &= (measured.times < start) | (measured.times > end)
        for samples in np.split(np.arange(len(down)), np.flatnonzero(np.diff(down)) + 1):
            slid = length(np.ptp(seen[samples][:, [0, 2]], axis=0))
            if down[samples[0]] and slid > most:
                yield f"foot {side} slides {slid:.2f} m after {measured.times[samples[0]]:.2f}"


def sinks(clip, measured):
    sample, point = np.unravel_index(measured.heights.argmin(), measured.heights.shape)
    if measured.bottom[sample] < -UNDER_FLOOR:
        bone, time = measured.body.owner[point], measured.times[sample]
        yield f"{bone} is {-measured.bottom[sample]:.2f} m in the floor at {time:.2f}"


def pierces(clip, measured):
    for limb, inside in (("arm", solids.arm_inside), ("leg", solids.leg_inside)):
        for side in "LR":
            depth, _, solid = inside(measured.body, measured.turn, measured.joint, side)
            if depth[worst := depth.argmax()] > THROUGH_THE_BODY:
                yield f"{limb} {side} is {depth[worst]:.3f} m in {solid[worst]} at {measured.times[worst]:.2f}"


def ends(clip, measured):
    if clip.loop:
        gap = max(length(axis_times_degrees(turn[-1] @ turn[0].T)) for turn in measured.turn.values())
        if gap > 1:
            yield f"the loop has a seam of {gap:.0f} degrees"
    elif measured.joint["pelvis"][-1, 1] < STANDING_AGAIN * measured.joint["pelvis"][0, 1]:
        if measured.joint["pelvis"][:, 1].min() < 0.8 * measured.joint["pelvis"][0, 1]:
            yield "the hips do not rise again to where they began"


def touching_skin(measured, part):
    """Where the part meets a ball: "platform", "hands", or "palm" or "fingers" with L or R."""
    joint = measured.joint
    if part == "platform":
        return sum(0.7 * joint["hand_" + side] + 0.3 * joint["foreArm_" + side] for side in "LR") / 2 + 0.04 * UP
    if part == "hands":
        return (joint["middle1_L"] + joint["middle1_R"]) / 2
    side = part[-1]
    if part.startswith("palm"):
        return (joint["hand_" + side] + joint["index1_" + side] + joint["little1_" + side]) / 3
    last = "middle2_" + side
    return joint[last] + turned(measured.turn[last], 0.04 * unit(measured.body.offset(last)))


def misses(clip, measured):
    if clip.ball:
        part, wanted = clip.ball
        found = measured.from_root(clip.mark("ContactTime"), touching_skin(measured, part))
        if clip.mark("TakeoffTime") is None:
            found[1] += measured.at(clip.mark("ContactTime"), measured.bottom)[0]
        if length(found - wanted) > BALL_MISSED:
            yield f"{part} must move by {np.round(wanted - found, 2)} to meet the ball"


def faults(clip, measured):
    return [fault for check in (pops, slides, sinks, pierces, ends, misses) for fault in check(clip, measured)]
