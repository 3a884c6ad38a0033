"""Writes the gym's models, with the evening's light in their vertex colours, and the picture of the floor's light.

    blender -b --factory-startup -noaudio --python-exit-code 1 -P models.py
"""
import sys
from pathlib import Path

import numpy as np
from PIL import Image

sys.path.insert(0, str(Path(__file__).resolve().parent))
import building
import cloths
import evening
import glb
import plan
import props
import stands
from lit import is_asked_for, write_hall
from shapes import Part, pairs, steps

FOLDER = "BrimvaleArt/Local"
MAKERS = {**building.MODELS, **stands.MODELS, **cloths.MODELS, **props.MODELS}
FLOOR_COLUMNS, FLOOR_ROWS = 64, 128


def court():
    floor = Part()
    floor.rect(plan.CERAMIC, "+y", -0.01, building.FREE_ZONE_X, building.FREE_ZONE_Z)
    return floor.faces


def floor_texels():
    floor = Part()
    for along in pairs(steps(plan.FAR, plan.NEAR, FLOOR_ROWS + 1)):
        for across in pairs(steps(plan.LEFT, plan.RIGHT, FLOOR_COLUMNS + 1)):
            floor.rect(plan.TIMBER, "+y", 0.002, across, along)
    return floor.faces


def write_floor_light(rows):
    light = np.array(list(rows)).reshape(FLOOR_ROWS, FLOOR_COLUMNS, 4, 4).mean(axis=2)
    picture = Image.fromarray(np.round(light.clip(0, 1) * 255).astype(np.uint8))
    picture.save(glb.ASSETS / FOLDER / "FloorLight_Mask.png")


floor = floor_texels() if is_asked_for("FloorLight") else []
light = write_hall(FOLDER, MAKERS, evening, plan.PALETTE, plan.LIFTED, court(), floor)
if floor:
    write_floor_light(light)
