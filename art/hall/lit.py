"""Measures the light on a hall's models and writes them with it in their vertex colours.

A scene is a module with `placements()`, `lamps()`, `WITHOUT_SHADOW` and `UNSEEN`, such as evening.py. Names after "--"
on the command line keep only models whose name contains one of them.
"""
import sys
from collections import defaultdict

import numpy as np

import bake
import glb
from shapes import Corner, Face, Model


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


def spot(face, corner):
    """Corners of neighbouring faces that share this have one light."""
    return face.surface, *(round(c * 500) for c in corner.at), *(round(c * 8) for c in corner.normal)


def write_model(path, model, rows, palette, lifted):
    """Takes a row of light for each of the model's corners from `rows`."""
    measured = defaultdict(list)
    for face in faces_of(model):
        for corner in face.corners:
            measured[spot(face, corner)].append(next(rows))
    light = {key: np.mean(values, axis=0) for key, values in measured.items()}

    def colour_of(part, face, corner):
        return (light[spot(face, corner)] * (part.tint or lifted.get(face.surface, 1))).tolist()

    glb.write(path, model, palette, colour_of)


ASKED = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []


def is_asked_for(name):
    return not ASKED or any(word in name for word in ASKED)


def write_hall(folder, makers, scene, palette, lifted, floor, texels=()):
    """`floor` throws light back, and `texels` are faces that are measured too: their rows are returned."""
    models = {name: made(maker) for name, maker in makers.items()}
    standing = {placement.model: placement for placement in reversed(list(scene.placements()))}
    wanted = {name: model for name, model in models.items() if is_asked_for(name)}
    faces = [face for name, model in wanted.items() for face in placed(model, standing[name])]
    around = floor + [face for placement in scene.placements() if placement.model not in scene.WITHOUT_SHADOW
                      for face in placed(models[placement.model], placement) if face.surface not in scene.UNSEEN]
    rows = iter(bake.light_on(faces + list(texels), around, palette, scene.lamps()))
    for name, model in wanted.items():
        write_model(f"{folder}/{name}", model, rows, palette, lifted)
    return rows
