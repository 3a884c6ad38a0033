#!/usr/bin/python3
"""Solves, checks and measures the clips of clips/ and writes them into assets/. See README.md."""
import argparse
import importlib
import json
import os
import sys
from dataclasses import replace
from pathlib import Path

os.environ["OPENBLAS_NUM_THREADS"] = "1"  # the matrices are small: more threads only wait for each other

import body as bodies
import checks
import glb
import measure
import sheet
import solver

MOTIONS = bodies.ASSETS / "Athlete/Motions"
SIGNALS = bodies.ASSETS / "Athlete/Signals"  # the referee's, which are clips without a record
VARIANTS = """FakeJump SpikeForward BlockReaction Pancake DigLeft DigRight DigPlatform DigStepLeft DigStepRight
    DigStepForwardLeft DigStepForwardRight DigAbsorb HitByBall FallDown FallDownOther ServeIdleOther""".split()
MOODS = """HappyIdle HappyIdleOther HappyGesture Victory VictoryOther SadIdle SadIdleOther SadIdleThird SadIdleFourth
    BreathingIdle Excited FlexCheer SpinCheer DanceCheer YellCheer LookAroundIdle Greeting Beckon Cheering Clapping
    Battlecry Defeat Rejected ShakeHead LookingIdle Chatting DanceHipHop DanceTwist DanceSwing DanceSoulSpin Salute
    LookOverShoulder StretchSide StretchDown WeightShiftIdle""".split()
GESTURES = "Victory VictoryOther Excited FlexCheer DanceHipHop".split()


def chosen_clips(words):
    """A word in small letters is a family, one with a capital a clip of those families."""
    families = [word for word in words if word.islower()]
    names = [word for word in words if not word.islower()]
    families = families or sorted(path.stem for path in (Path(__file__).parent / "clips").glob("*.py"))
    clips = [clip for family in families for clip in importlib.import_module(f"clips.{family}").CLIPS]
    if unknown := set(names) - {clip.name for clip in clips}:
        sys.exit(f"no such clip: {unknown}")
    return [clip for clip in clips if not names or clip.name in names]


def in_place(clip, take):
    """A loop's file stays on the spot; how far it would go is in its record."""
    return replace(take, pelvis=take.pelvis - take.times[:, None] / clip.length * (clip.stride[0], 0, clip.stride[1]))


def write_signal(clip, take):
    SIGNALS.mkdir(parents=True, exist_ok=True)
    glb.write_clip(SIGNALS / f"{clip.name}.glb", take, bodies.load("Male"))


def write_motion(clip, take):
    MOTIONS.mkdir(parents=True, exist_ok=True)
    glb.write_clip(MOTIONS / f"{clip.name}.glb", in_place(clip, take), bodies.load("Male"))
    for record in measure.records(clip, take):
        lines = (f"{json.dumps(name)}:{json.dumps(value, separators=(',', ':'))}" for name, value in record.items())
        (MOTIONS / f"{record['Kind']}.json").write_text("{\n" + ",\n".join(lines) + "\n}\n")


def write_lists():
    kinds = sorted(path.stem for path in MOTIONS.glob("*.json"))
    members = {"": set(kinds) - {*VARIANTS, *MOODS}, "Variants": VARIANTS, "Moods": MOODS, "Gestures": GESTURES}
    for ending, own in members.items():
        path = bodies.ASSETS / f"ImportedAthlete{ending}.json"
        library = json.loads(path.read_text()) if path.exists() else {}
        library["Motions"] = [f"Athlete/Motions/{kind}" for kind in kinds if kind in own]
        path.write_text(json.dumps(library, indent=2) + "\n")
    signals = [dict(Key=path.stem, Clip=f"Athlete/Signals/{path.stem}") for path in sorted(SIGNALS.glob("*.glb"))]
    (bodies.ASSETS / "CourtsideClips.json").write_text(json.dumps(dict(Entries=signals), indent=2) + "\n")


def arguments():
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("words", nargs="*", help="families (files of clips/) and, among them, clips; none: all")
    parser.add_argument("--sheet", type=Path, help="draw strips into this picture, and write nothing else")
    parser.add_argument("--body", nargs="+", default=["Male"], choices=list(bodies.FILES))
    parser.add_argument("--view", nargs="+", type=float, default=[55], help="0 from the front, 90 from the right")
    parser.add_argument("--count", type=int, default=8, help="pictures in a strip")
    parser.add_argument("--span", nargs=2, type=float, help="the seconds between which a strip is drawn")
    return parser.parse_args()


def main():
    options, strips, sound = arguments(), [], True
    for clip in chosen_clips(options.words):
        take = solver.solve(clip, bodies.load("Male"))
        on_a_woman = [f"{fault} (woman)" for fault in checks.pierces(clip, measure.Measured(take, "Female"))]
        for fault in checks.faults(clip, measure.Measured(take, "Male")) + on_a_woman:
            print(f"{clip.name}: {fault}")
            sound = False
        if options.sheet:
            strips += [sheet.strip(clip, measure.Measured(take, body), view, options.count, options.span)
                       for body in options.body for view in options.view]
        else:
            (write_signal if clip.name.startswith("Referee_") else write_motion)(clip, take)
    if options.sheet:
        sheet.save(strips, options.sheet)
    else:
        write_lists()
    return 0 if sound else 1


if __name__ == "__main__":
    sys.exit(main())
