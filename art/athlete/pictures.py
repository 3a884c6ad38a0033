"""The pictures of cloth and hair. None holds a colour.

A garment's mask: red is piping, green is panels, blue is the light left in seams and folds.
"""
import numpy as np
from PIL import Image

import charts
from field import ramp, unit
from shoes import SOLE_TOP


def _texels(size):
    """u and v of each, the top row first."""
    v, u = (np.mgrid[size - 1:-1:-1, 0:size] + .5) / size
    return u, v


def _within(distance, half_width, soft):
    return ramp(np.abs(distance), half_width + soft, half_width - soft)


def _ridge(distance, width):
    return np.exp(-(distance / width) ** 2)


def _trunk(degrees, height):
    """Piping, panels and relief in metres; and so the others."""
    aside = np.abs(degrees)
    panel = (15 + 9 * ramp(height, 1.25, .9)) * ramp(height, 1.47, 1.40) - 2
    from_side = np.abs(aside - 90)
    drape = np.sin(degrees * .13 + 9 * height + 1.5 * np.sin(degrees * .05)) * ramp(height, 1.25, .92)
    pull = np.sin((height - from_side * -.0042) * 85) * _ridge(from_side - 30, 24) * _ridge(height - 1.31, .075)
    at_waist = _ridge(from_side - 12, 42) * _ridge(height - 1.07, .06)
    gather = np.sin((height + from_side * .0011) * 105 + np.sin(degrees * .06) * 2) * at_waist
    return (_within(from_side - panel, 1.3, .6) * (panel > 0), ramp(from_side - panel, .6, -.6),
            .0034 * drape + .0019 * pull + .0017 * gather)


def _leg(degrees, height):
    drape = np.sin(degrees * .11 + 14 * height) * ramp(height, .9, .65)
    crease = np.sin((height - degrees * -.0009) * 110) * _ridge(np.abs(degrees) - 115, 38) * _ridge(height - .86, .05)
    return (_within(np.abs(degrees) - 13, 2, .8), _within(degrees, 8, .8),
            .0022 * drape + .0015 * crease)


def _sleeve(degrees, along):
    bunch = np.sin(along * 95 + np.abs(degrees) * .035) * ramp(np.abs(degrees), 50, 130)
    return 0 * along, 0 * along, .0013 * bunch


def _band(degrees, _):
    return 0 * degrees + 1, 0 * degrees, 0 * degrees


def uniform(size):
    """The mask and the normal map of shirts and shorts."""
    u, v = _texels(size)
    mask, normals = np.zeros((2, size, size, 3))
    for chart, painter, girth in ((charts.TRUNK, _trunk, .95), (charts.LEG, _leg, .6), (charts.SLEEVE, _sleeve, .4),
                                  (charts.BAND, _band, 1)):
        degrees, along, here = chart.texels(u, v)
        piping, panels, relief = painter(degrees, along)
        mask[here] = np.stack([piping, panels, np.clip(1 + 38 * relief, 0, 1)], -1)[here]
        normals[here] = _normals(relief, girth / size, along[0, 0] - along[1, 0])[here]
    return mask, normals


def _normals(relief, texel_width, texel_height):
    down, across = np.gradient(relief)
    return .5 + .5 * unit(np.stack([-across / texel_width, down / texel_height, np.ones_like(relief)], -1))


def sock(size):
    degrees, height, _ = charts.SOCK.texels(*_texels(size))
    ribs = np.sin(np.radians(degrees) * 22) * ramp(height, .2, .24)
    mask = np.stack([_within(height - .296, .005, .002), _within(height - .316, .007, .002), .97 + .03 * ribs], -1)
    return mask, _normals(.0003 * ribs, .3 / size, .35 / size)


def arm_sleeve(size):
    _, along, _ = charts.ARM.texels(*_texels(size))
    creases = np.sin(along * 190) * _ridge(along - .338, .04)
    mask = np.stack([0 * along, 1 - _within(along - .366, .185, .003), .95 + .05 * creases], -1)
    return mask, _normals(.0006 * creases, .3 / size, .6 / size)


def shoe(size):
    along, up = _texels(size)
    sole = ramp(up, SOLE_TOP + .006, SOLE_TOP - .006)
    slant = along - .55 * (up - SOLE_TOP)
    flash = _within(slant - .42, .11 * ramp(up, .80, .2), .006) * _within(up - .53, .25, .006)
    heel = ramp(along - .22 * up, .765, .78)
    tread = ramp(up, .05, .035)
    # A cap over the toes, the strips that hold the laces, and a groove round the sole.
    strip = _ridge(up - .72 + .35 * (along - .35), .008) * _within(along - .42, .13, .01)
    seams = (_ridge(along + .16 * up - .27, .006) + .7 * strip) * (1 - sole) + _ridge(up - SOLE_TOP - .01, .012) + .6 * _ridge(up - .155, .010)
    tongue = ramp(up, .86, .88) * _within(along - .42, .13, .01)
    mask = np.stack([np.maximum(flash, heel) * (1 - sole), sole, 1 - .3 * seams - .45 * tread - .25 * tongue], -1)
    return mask, _normals(-.0006 * seams, .3 / size, .15 / size)


def hair(size):
    """Streaks along a lock, around a mean of one half; and their normal map."""
    across, along = _texels(size)
    chance = np.random.RandomState(4)
    streaks = sum(weight * np.sin(2 * np.pi * (count * across + chance.rand()) + np.sin(6.28 * (along + chance.rand())))
                  for count, weight in ((7, .2), (13, .3), (23, .3), (37, .2)))
    gray = (.5 + .2 * streaks) ** (1 / 2.2)
    return np.stack([gray] * 3, -1), _normals(.0004 * streaks, .2 / size, .1 / size)


def save(path, picture):
    path.parent.mkdir(parents=True, exist_ok=True)
    Image.fromarray(np.round(np.clip(picture, 0, 1) * 255).astype("uint8")).save(path, optimize=True)
