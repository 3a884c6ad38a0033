"""Pieces of SVG, and their way into a picture."""
import io
import os
import subprocess
import tempfile
from pathlib import Path

import numpy as np
from PIL import Image
from scipy.ndimage import distance_transform_edt

# Where the game's build puts the fonts that it fetches.
FONTS = Path.home() / ".cache" / "brimvale" / "Fonts"
FACES = {
    "sport": {"font_family": "Barlow Condensed", "font_weight": 800, "font_style": "italic"},
    "narrow": {"font_family": "Barlow Condensed", "font_weight": 700},
    "plain": {"font_family": "Barlow", "font_weight": 700},
    "college": {"font_family": "Graduate"},
}


def tag(name, *content, **attributes):
    listed = "".join(f' {key.replace("_", "-")}="{value}"' for key, value in attributes.items())
    return f"<{name}{listed}>{''.join(content)}</{name}>"


def group(*content, **attributes):
    return tag("g", *content, **attributes)


def shape(outline, colour, **attributes):
    return tag("path", d=outline, fill=colour, **attributes)


def line(outline, colour, width, **attributes):
    return shape(outline, "none", stroke=colour, stroke_width=width, **attributes)


def rect(x, y, width, height, colour, **attributes):
    return tag("rect", x=x, y=y, width=width, height=height, fill=colour, **attributes)


def circle(x, y, radius):
    """Its outline."""
    return f"M{x - radius} {y}a{radius} {radius} 0 1 0 {2 * radius} 0a{radius} {radius} 0 1 0 {-2 * radius} 0Z"


def words(text, x, y, size, face, colour, spacing=0, anchor="start"):
    return tag("text", text, x=x, y=y, font_size=size, fill=colour, letter_spacing=spacing, text_anchor=anchor,
               **FACES[face])


def placed(x, y, size, *content):
    """Puts a drawing of 100 by 100 with its middle at (x, y)."""
    return group(*content, transform=f"translate({x} {y}) scale({size / 100}) translate(-50 -50)")


def gradient(name, *colours):
    """From the top down, evenly; used as the colour url(#name)."""
    stops = (tag("stop", offset=i / (len(colours) - 1), stop_color=colour) for i, colour in enumerate(colours))
    return tag("linearGradient", *stops, id=name, x2=0, y2=1)


def mixed(first, second, share):
    channels = (round(a + (b - a) * share) for a, b in zip(bytes.fromhex(first[1:]), bytes.fromhex(second[1:])))
    return "#" + bytes(channels).hex()


def render(drawing, size, view=None):
    """`view` is the drawing's own width and height, where they are not the picture's."""
    document = tag("svg", drawing, xmlns="http://www.w3.org/2000/svg", width=size[0], height=size[1],
                   viewBox="0 0 {} {}".format(*view or size), stroke_linejoin="round", stroke_linecap="round")
    with tempfile.NamedTemporaryFile("w") as settings:
        print(tag("fontconfig", tag("dir", str(FONTS)), tag("cachedir", "fontconfig", prefix="xdg")), file=settings,
              flush=True)
        made = subprocess.run(["rsvg-convert"], input=document.encode(), stdout=subprocess.PIPE, check=True,
                              env={**os.environ, "FONTCONFIG_FILE": settings.name})
    return Image.open(io.BytesIO(made.stdout)).convert("RGBA")


def bled(picture):
    """Clear pixels take the colour of the nearest one that shows, or a shrunken picture would get a dark seam."""
    pixels = np.array(picture)
    rows, columns = distance_transform_edt(pixels[..., 3] < 8, return_distances=False, return_indices=True)
    pixels[..., :3] = pixels[rows, columns, :3]
    return Image.fromarray(pixels)
