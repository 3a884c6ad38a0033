#!/usr/bin/python3
"""Writes the eight supporters, each in full, reduced and low, and the arena's seat."""
import sys
from collections import namedtuple
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1] / "hall"))
import glb
from figure import DARK, FULL, HAIR, LOW, MAN, REDUCED, SHIRT, SKIN, TROUSERS, WOMAN, supporter
from shapes import Model

FOLDER = "BrimvaleArt/Crowd"
SEAT, STEEL = "Stadium seat", "Painted steel"
# For other tools: the game colours every supporter by itself.
PALETTE = {SHIRT: (0.1, 0.55, 0.6), SKIN: (0.79, 0.54, 0.36), HAIR: (0.3, 0.19, 0.1), TROUSERS: (0.22, 0.3, 0.45),
           DARK: (0.05, 0.05, 0.06), SEAT: (0.05, 0.2, 0.3), STEEL: (0.05, 0.05, 0.06)}

# A leg is a knee and an ankle. A seat's top is at 0.48.
Stance = namedtuple("Stance", "hips leg")
SPRAWLED = Stance((-0.02, 0.56, 0), ((0.37, 0.55, 0.15), (0.36, 0.08, 0.14)))
SEATED = Stance((-0.02, 0.56, 0), ((0.36, 0.54, 0.075), (0.3, 0.08, 0.085)))
ASTRIDE = Stance((0, 0.95, 0), ((0.02, 0.5, 0.115), (0, 0.08, 0.135)))
UPRIGHT = Stance((0, 0.88, 0), ((0.02, 0.47, 0.08), (0, 0.08, 0.075)))

# Directions of upper arm and forearm: forward, up, outwards.
# The game's shader swings the first forward by about 43 degrees to lay the hands in the lap, and further for a cheer.
SWINGING = ((-0.5, -0.87, 0.06), (0.62, -0.78, -0.06))
VICTORY = ((0.2, 0.75, 0.55), (0.1, 1, 0.12))
FIST = ((0.5, -0.45, 0.4), (0.25, 1, -0.1))
WAVING = ((0.1, 0.65, 0.7), (0.05, 1, 0.3))
FOLDED = ((0.4, -1, 0.08), (0.35, 0.22, -1))
ON_HIP = ((-0.15, -0.8, 0.6), (0.3, -0.6, -0.75))
OVER_EYES = ((1, -0.3, -0.12), (-0.42, 0.85, -0.4))
CLASPED = ((0.4, -1, -0.05), (0.4, 0.7, -0.62))

Person = namedtuple("Person", "build stance arms looks lean gaze belly", defaults=(0, {}, 0))
PEOPLE = {
    "Fan_Male_Sitting": Person(MAN, SPRAWLED, (SWINGING, SWINGING), ("hoop",), 5, {"yaw": 6}),
    "Fan_Female_Sitting": Person(WOMAN, SEATED, (SWINGING, SWINGING), ("long hair",), 2, {"yaw": -7}),
    "Fan_Male_Sitting_Cheering": Person(MAN, SPRAWLED, (VICTORY, VICTORY), ("cap", "shouting"), -3, {"roll": 10}),
    "Fan_Female_Sitting_Cheering": Person(WOMAN, SEATED, (VICTORY, FIST), ("ponytail", "shouting"), 4, {"pitch": 7}),
    "Fan_Male_Standing": Person(MAN, ASTRIDE, (FOLDED, FOLDED), ("beard", "bobble hat"), -2, belly=0.03),
    "Fan_Male_Standing_Waving": Person(MAN, ASTRIDE, (WAVING, ON_HIP), ("hoop", "shouting"), 0, {"pitch": 6}),
    "Fan_Female_Standing_CoveringEyes": Person(WOMAN, UPRIGHT, (OVER_EYES, OVER_EYES), ("bun",), 4, {"roll": -8}),
    "Fan_Female_LookingUp": Person(WOMAN, UPRIGHT, (CLASPED, CLASPED), ("long hair",), -3, {"roll": 20}),
}


def stadium_seat(part):
    part.box(SEAT, (0.04, 0.45, 0), (0.4, 0.06, 0.46), skip="-y-x")
    part.box(SEAT, (-0.2, 0.65, 0), (0.05, 0.42, 0.46), skip="-y", roll=8)
    part.box(STEEL, (-0.06, 0.21, 0), (0.14, 0.42, 0.08), skip="-y+y-x")


def write(name, draw, *how):
    model = Model()
    draw(model[Path(name).name], *how)
    glb.write(f"{FOLDER}/{name}", model, PALETTE)


def main():
    for name, person in PEOPLE.items():
        write(name, supporter, person, FULL)
        write("Lod/" + name, supporter, person, REDUCED)
        write("Low/" + name, supporter, person, LOW)
    write("StadiumSeat", stadium_seat)


if __name__ == "__main__":
    main()
