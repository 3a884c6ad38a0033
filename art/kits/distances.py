"""Pictures that hold, instead of colours, how deep each place lies within a shape. The game draws sharp edges from them
at any size: one half is the edge, and 1 or 0 is `reach` or more inside or outside. They are stored as colours are, which
the game turns back into amounts."""
import numpy as np
from PIL import Image
from scipy.ndimage import distance_transform_edt

FINER = 4


def distances(inside, reach):
    """`inside` is FINER times as large as the result, `reach` counts its pixels."""
    depth = distance_transform_edt(inside) - distance_transform_edt(~inside)
    rows, columns = (length // FINER for length in inside.shape)
    depth = depth[:rows * FINER, :columns * FINER].reshape(rows, FINER, columns, FINER).mean((1, 3))
    return as_colour(np.clip(.5 + .5 * depth / reach, 0, 1))


def as_colour(amount):
    return np.where(amount < .0031308, 12.92 * amount, 1.055 * amount ** (1 / 2.4) - .055)


def packed(*channels):
    """Up to three shapes in one picture."""
    channels = list(channels) + [np.zeros_like(channels[0])] * (3 - len(channels))
    return Image.fromarray(np.round(np.stack(channels, -1) * 255).astype("uint8"))


def inked(drawing, reach):
    """Of a drawing in pure red, green and blue on black."""
    pixels = np.asarray(drawing.convert("RGB"))
    return packed(*(distances(pixels[..., i] > 127, reach) for i in range(3)))
