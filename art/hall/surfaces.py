#!/usr/bin/python3
"""Pictures of the hall's surfaces, made from nothing, each of which repeats without a seam; and the mark of a ball.

    apt-get install python3-numpy python3-pil
    ./surfaces.py            writes them into assets/

A surface multiplies its own colour by twice the picture, so every picture has a mean of one half in the light that it
leaves, and any club colour can lie on it.
"""
from pathlib import Path

import numpy as np
from PIL import Image

ASSETS = Path(__file__).resolve().parents[2] / "assets"


def noise(rng, size, along, across, steepness=2.0):
    """Mean 0, deviation 1. The larger the numbers, the finer it is in that direction."""
    y = np.fft.fftfreq(size)[:, None] * size / across
    x = np.fft.fftfreq(size)[None, :] * size / along
    waves = np.hypot(x, y)
    spectrum = np.fft.fft2(rng.standard_normal((size, size))) / (1 + waves**steepness) * (waves > 0)
    field = np.fft.ifft2(spectrum).real
    return (field - field.mean()) / field.std()


def picked(light):
    """Amounts of light as a picture stores them."""
    light = np.clip(light, 0, 1)
    return np.where(light < 0.0031308, light * 12.92, 1.055 * light ** (1 / 2.4) - 0.055)


def around_half(light):
    return light / light.mean(axis=(0, 1)) * 0.5


def bytes_of(values):
    return np.clip(values * 255 + 0.5, 0, 255).astype(np.uint8)


def maple(size=1024, strips=32, cuts=3):
    """A parquet of narrow strips, which run along the picture's width."""
    rng = np.random.default_rng(3)
    grain = noise(rng, size, 4, 110, 1.6) + 0.6 * noise(rng, size, 14, 300, 1.2)
    clouds = noise(rng, size, 5, 5)
    tone = np.ones((size, size, 3))
    height = size // strips
    for strip in range(strips):
        rows = slice(strip * height, (strip + 1) * height)
        ends = np.sort((rng.uniform(0, size) + (np.arange(cuts) + rng.uniform(-0.2, 0.2, cuts)) * size / cuts) % size)
        for board in range(cuts):
            first = int(ends[board])
            length = int(ends[(board + 1) % cuts] - first) % size
            columns = (first + np.arange(length)) % size
            streaks = np.roll(grain, rng.integers(size), axis=1)[rows][:, columns]
            light = 1 + 0.1 * rng.uniform(-1, 1) + 0.03 * streaks
            warmth = 0.03 * rng.uniform(-1, 1)
            tone[rows, columns] = light[..., None] * np.array([1 + warmth, 1, 1 - 1.6 * warmth])
            tone[rows, columns[:2]] *= 0.8
        tone[strip * height] *= 0.84
    return around_half(tone * (1 + 0.015 * clouds)[..., None])


def blocks(u, v, rng):
    """Painted concrete blocks, six across and twelve high."""
    row = np.floor(v * 12)
    across, up = (u * 6 + 0.5 * (row % 2)) % 1, v * 12 % 1
    edge = np.minimum(np.minimum(across, 1 - across) * 2, np.minimum(up, 1 - up))
    joint = np.clip(edge / 0.07, 0, 1)
    tone = rng.uniform(0.93, 1.07, (12, 6))[row.astype(int), np.floor(u * 6 + 0.5 * (row % 2)).astype(int) % 6]
    return (0.62 + 0.38 * joint) * tone * (1 + 0.03 * noise(rng, len(u), 90, 90))


def vinyl(u, v, rng):
    """A floor covering with its speckles, laid in two sheets."""
    size = len(u)
    seam = np.clip(np.abs((u * 2 + 0.5) % 1 - 0.5) / 0.006, 0, 1)
    return (0.9 + 0.1 * seam) * (1 + 0.05 * noise(rng, size, 120, 120, 3) + 0.03 * noise(rng, size, 4, 4))


def ribs(u, v, rng):
    """Folded steel, eight folds across."""
    fold = u * 8 % 1
    flat = np.clip((np.abs(fold - 0.5) - 0.22) / 0.06, 0, 1)
    side = np.where(fold < 0.5, 0.22, -0.18) * (flat > 0) * (flat < 1)
    return 0.8 + 0.25 * flat + side + 0.01 * noise(rng, len(u), 4, 60)


def panels(u, v, rng):
    """Two padded boards side by side, with a seam around each."""
    across = u * 2 % 1
    edge = np.minimum(np.minimum(across, 1 - across) / 2, np.minimum(v, 1 - v))
    seam = np.clip(edge / 0.008, 0, 1)
    cushion = np.clip(edge / 0.07, 0, 1)
    return (0.45 + 0.55 * seam) * (0.88 + 0.12 * cushion) * (1 + 0.02 * noise(rng, len(u), 5, 5))


def arena_detail(size=512):
    """Four patterns, one in each channel."""
    v, u = np.mgrid[0:size, 0:size] / size
    layers = [pattern(u, v, np.random.default_rng(seed)) for seed, pattern in enumerate((blocks, vinyl, ribs, panels))]
    light = around_half(np.stack(layers, axis=-1))
    light[..., :3] = picked(light[..., :3])  # alpha is stored as it is
    return light


def ball(size=256, finer=4):
    """A volleyball as a white mark: six sides of three panels each, apart by their seams."""
    y, x = (np.mgrid[0 : size * finer, 0 : size * finer] + 0.5) / (size * finer / 2) - 1
    radius = np.hypot(x, y) / 0.96
    around = np.stack([x, -y, np.sqrt(np.clip(1 - radius**2, 0, 1))], axis=-1)
    tilt, turn = np.radians(28), np.radians(-35)
    around = around @ np.array([[1, 0, 0], [0, np.cos(tilt), -np.sin(tilt)], [0, np.sin(tilt), np.cos(tilt)]])
    around = around @ np.array([[np.cos(turn), 0, np.sin(turn)], [0, 1, 0], [-np.sin(turn), 0, np.cos(turn)]])

    side = np.abs(around).argmax(axis=-1)[..., None]
    part = [np.take_along_axis(around, (side + i) % 3, axis=-1)[..., 0] for i in range(3)]
    along, across = (np.arctan2(part[i], np.abs(part[0])) / (np.pi / 4) for i in (1, 2))
    seam = np.minimum(np.abs(np.abs(across) - 1 / 3), np.minimum(1 - np.abs(along), 1 - np.abs(across)))
    alpha = ((radius < 1) & ((seam > 0.045) | (radius > 0.95))).astype(float)
    alpha = alpha.reshape(size, finer, size, finer).mean(axis=(1, 3))
    return np.dstack([np.ones((size, size, 3)), alpha])


def wood(rng, size=512):
    """Oiled oak, its grain upright."""
    rings = np.sin(np.arange(size) / size * 2 * np.pi * 22 + 2.2 * noise(rng, size, 5, 1.5, 3))
    return 0.1 * rings + 0.2 * noise(rng, size, 7, 1.2) + 0.1 * noise(rng, size, 130, 7, 1.5)


def plaster(rng, size=256):
    return 0.1 * noise(rng, size, 5, 5) + 0.1 * noise(rng, size, 50, 50, 3)


def leather(rng, size=256, cells=700):
    """Small cushions with creases between them."""
    offsets = np.abs(np.arange(size)[:, None] - rng.uniform(0, size, (2, 1, cells)).astype(np.float32))
    down, across = np.minimum(offsets, size - offsets)
    nearest = np.partition(np.hypot(down[:, None], across[None, :]), 1, axis=-1)
    return 0.25 * np.sqrt(np.clip((nearest[..., 1] - nearest[..., 0]) / 5, 0, 1))


def twill(rng, size=256, threads=32):
    v, u = np.mgrid[0:size, 0:size] / size * 2 * np.pi * threads
    return 0.12 * (np.sin(u) + np.sin(u + v)) + 0.04 * (noise(rng, size, 4, 60) + noise(rng, size, 60, 4))


def normal_map(height, steepness=2.5):
    """Green points up the picture."""
    to_right = np.roll(height, 1, axis=1) - np.roll(height, -1, axis=1)
    to_top = np.roll(height, -1, axis=0) - np.roll(height, 1, axis=0)
    normal = np.dstack([to_right * steepness, to_top * steepness, np.ones_like(height)])
    return normal / np.linalg.norm(normal, axis=-1, keepdims=True) * 0.5 + 0.5


# What can be made of a relief whose mean is 0.
MAPS = {
    "Color": lambda relief: picked(around_half(1 + relief[..., None] * np.array([0.9, 1, 1.15]))),
    "NormalGL": normal_map,
    "Roughness": lambda relief: 0.5 - 0.4 * relief,
    "AmbientOcclusion": lambda relief: 0.9 + 0.4 * relief,
}
GYM_SURFACES = (
    ("Textures/Wood049", wood, ("Color", "NormalGL", "Roughness")),
    ("Textures/PaintedPlaster001", plaster, ("Color", "NormalGL", "Roughness")),
    ("Textures/Leather030", leather, ("Color", "NormalGL", "Roughness")),
    ("Fabric030", twill, ("NormalGL", "Roughness", "AmbientOcclusion")),
)


def write_gym_surfaces():
    for seed, (name, pattern, maps) in enumerate(GYM_SURFACES):
        relief = pattern(np.random.default_rng(seed))
        for kind in maps:
            path = ASSETS / "BrimvaleArt" / "Local" / f"{name}_{kind}.jpg"
            path.parent.mkdir(parents=True, exist_ok=True)
            Image.fromarray(bytes_of(MAPS[kind](relief - relief.mean()))).save(path, quality=88, subsampling=0)


def main():
    write_gym_surfaces()
    Image.fromarray(bytes_of(picked(maple()))).save(ASSETS / "BrimvaleFloorWood.jpg", quality=88, subsampling=0)
    Image.fromarray(bytes_of(arena_detail())).save(ASSETS / "ArenaDetail.png", optimize=True)
    (ASSETS / "UiArt").mkdir(exist_ok=True)
    Image.fromarray(bytes_of(ball())).save(ASSETS / "UiArt" / "ball.png", optimize=True)


if __name__ == "__main__":
    main()
