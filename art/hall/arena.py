"""Writes the arena's models, with the light of a match in their vertex colours.

    blender -b --factory-startup -noaudio --python-exit-code 1 -P arena.py
"""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parent))
import arena_building
import arena_night
import arena_props
import glb
from arena_plan import LIFTED, PALETTE
from lit import made, write_hall
from shapes import Part


def court():
    floor = Part()
    floor.rect("Game ball orange", "+y", -0.01, (-9, 9), (-21, 15))
    return floor.faces


write_hall("BrimvaleArt", {**arena_building.MODELS, **arena_props.MODELS}, arena_night, PALETTE, LIFTED, court())
for path, maker in arena_props.LOOSE.items():
    glb.write(path, made(maker), PALETTE)
