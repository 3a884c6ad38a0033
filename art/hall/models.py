"""Writes the gym's models, with the evening's light in their vertex colours, and the picture of the floor's light.

    blender -b --factory-startup -noaudio --python-exit-code 1 -P models.py
"""
import sys
from collections import defaultdict
from pathlib import Path

import numpy as np
from PIL import Image

sys.path.insert(0, str(Path(__file__).resolve().parent))
import bake
import building
import cloths
import evening
import glb
import plan
import props
import stands
from shapes import Corner, Face, Model, Part, pairs, steps

FOLDER = "BrimvaleArt/Local"
MAKERS = {**building.MODELS, **stands.MODELS, **cloths.MODELS, **props.MODELS}
FLOOR_COLUMNS, FLOOR_ROWS = 64, 128


def made(maker):
    model = Model()
    maker(model)
    return model


def faces_of(model):
    return [face for part in model.values() for face in part.faces]


def placed(model, placement):
    def moved(corner):
        at = corner.at.scaled(placement.scale).turned(placement.yaw) + placement.at
        return Corner(at, corner.normal.turned(placement.yaw), corner.uv)

    return [Face(face.surface, [moved(corner) for corner in face.corners]) for face in faces_of(model)]


def first_placement(name):
    return next(placement for placement in evening.placements() if placement.model == name)


def surroundings(models):
    court = Part()
    court.rect(plan.CERAMIC, "+y", -0.01, building.FREE_ZONE_X, building.FREE_ZONE_Z)
    return court.faces + [face for placement in evening.placements() if placement.model not in evening.WITHOUT_SHADOW
                          for face in placed(models[placement.model], placement) if face.surface != plan.HALO]


def floor_texels():
    floor = Part()
    for along in pairs(steps(plan.FAR, plan.NEAR, FLOOR_ROWS + 1)):
        for across in pairs(steps(plan.LEFT, plan.RIGHT, FLOOR_COLUMNS + 1)):
            floor.rect(plan.TIMBER, "+y", 0.002, across, along)
    return floor.faces


def spot(face, corner):
    """Corners of neighbouring faces that share this have one light."""
    return face.surface, *(round(c * 500) for c in corner.at), *(round(c * 8) for c in corner.normal)


def write_model(name, model, rows):
    """Takes a row of light for each of the model's corners from `rows`."""
    measured = defaultdict(list)
    for face in faces_of(model):
        for corner in face.corners:
            measured[spot(face, corner)].append(next(rows))
    light = {key: np.mean(values, axis=0) for key, values in measured.items()}

    def colour_of(part, face, corner):
        return (light[spot(face, corner)] * (part.tint or plan.LIFTED.get(face.surface, 1))).tolist()

    glb.write(f"{FOLDER}/{name}", model, plan.PALETTE, colour_of)


def write_floor_light(rows):
    light = np.array(list(rows)).reshape(FLOOR_ROWS, FLOOR_COLUMNS, 4, 4).mean(axis=2)
    picture = Image.fromarray(np.round(light.clip(0, 1) * 255).astype(np.uint8))
    picture.save(glb.ASSETS / FOLDER / "FloorLight_Mask.png")


def main():
    models = {name: made(maker) for name, maker in MAKERS.items()}
    faces = [face for name, model in models.items() for face in placed(model, first_placement(name))]
    rows = iter(bake.light_on(faces + floor_texels(), surroundings(models), plan.PALETTE, evening.lamps()))
    for name, model in models.items():
        write_model(name, model, rows)
    write_floor_light(rows)


main()
