#!/usr/bin/python3
"""Writes the match ball: eighteen swept panels on a sphere of diameter 1.

The game tells the three surfaces apart by their colours. Seams and lettering are in the print, whose three columns are
a plain panel and two lettered ones.
"""
import math
from itertools import product

import glb
from shapes import Model, Vec, grid, on_ball

PALETTE = {"Ball first": (0.7991, 0.3467, 0.0065), "Ball second": (0.0097, 0.3325, 0.7991),
           "Ball third": (0.8, 0.8, 0.8)}
# The three panels of a side: surface, from and to across the side, faces across.
PANELS = (("Ball first", -1, -1 / 3, 3), ("Ball second", -1 / 3, 1 / 9, 2), ("Ball third", 1 / 9, 1, 4))
LETTERED = {("Ball third", 0, 1): 1, ("Ball third", 2, -1): 1, ("Ball first", 1, 1): 2}
SWEEP_AXIS, SWEEP = Vec(1, 1, 1).unit(), 0.55


def swept(point):
    """Twists the sphere about an axis, which bends the straight panels."""
    height = point.dot(SWEEP_AXIS)
    flat = point - SWEEP_AXIS * height
    return SWEEP_AXIS * height + flat * math.cos(SWEEP * height) + SWEEP_AXIS.cross(flat) * math.sin(SWEEP * height)


def ball():
    model = Model()
    for axis, sign, (surface, first, last, across) in product(range(3), (-1, 1), PANELS):
        column = LETTERED.get((surface, axis, sign), 0)
        for places in grid(across, 9):
            normals = [swept(on_ball(axis, sign, -sign * (first + (last - first) * s), 2 * t - 1)) for s, t in places]
            model["Panels"].polygon(surface, [normal * 0.5 for normal in normals], normals,
                                    [((column + s) / 3, t) for s, t in places])
    return model


if __name__ == "__main__":
    glb.write("BrimvaleArt/Ball/BrimvaleBall", ball(), PALETTE)
