"""Where the garments lie in their pictures. Each chart is a strip of the whole width, unrolled around an axis."""
from dataclasses import dataclass

import numpy as np

from field import Y, mix
from physique import ABOVE_ARM, ALONG_ARM, HIP_WIDTH
from surface import Surface


@dataclass(frozen=True)
class Chart:
    """Shows the stretch `metres` of its axis between the heights `strip` of the picture."""
    metres: tuple
    strip: tuple

    def place(self, angles, along):
        """Of one face's corners. Angle 0 lies in the middle of the picture."""
        middle = np.arctan2(np.sin(angles).sum(), np.cos(angles).sum())
        angles = middle + (angles - middle + np.pi) % (2 * np.pi) - np.pi
        share = np.clip((along - self.metres[0]) / (self.metres[1] - self.metres[0]), .02, .98)
        return np.c_[.5 + angles / (2.2 * np.pi), mix(*self.strip, share)]

    def texels(self, u, v):
        """Degrees, metres, and whether the chart lies there."""
        share = (v - self.strip[0]) / (self.strip[1] - self.strip[0])
        return (u - .5) * 396, mix(*self.metres, share), (share >= 0) & (share < 1)


TRUNK = Chart((.86, 1.60), (.5, 1))       # 0 degrees in front
LEG = Chart((.56, 1.12), (.25, .5))       # 0 degrees outside
SLEEVE = Chart((-.14, .24), (.0625, .25))  # 0 degrees on top
BAND = Chart((0, 1), (0, .0625))          # collars and cuffs
SOCK = Chart((.05, .40), (0, 1))
ARM = Chart((.05, .65), (0, 1))


def on_trunk(points):
    return TRUNK.place(np.arctan2(points[:, 0] * .7, .005 - points[:, 1]), points[:, 2])


def on_leg(points, chart=LEG):
    return chart.place(np.arctan2(.005 - points[:, 1], np.abs(points[:, 0]) - HIP_WIDTH * .8), points[:, 2])


def on_arm(points, physique, chart=SLEEVE):
    local = np.c_[np.abs(points[:, 0]), points[:, 1:]] - physique.joints["upperArm"]
    return chart.place(np.arctan2(-local @ Y, local @ ABOVE_ARM), local @ ALONG_ARM)


def on_band(points):
    return BAND.place(np.zeros(len(points)), np.full(len(points), .5))


def charted(surface, chart_of):
    """With texture coordinates from `chart_of(tag)`; points are doubled along the seams and keep their normals."""
    numbers, faces = {}, []
    for face, tag in zip(surface.faces, surface.tags):
        places = chart_of(tag)(surface.points[list(face)]).round(4)
        faces.append([numbers.setdefault((point, *place), len(numbers)) for point, place in zip(face, places)])
    sources = [key[0] for key in numbers]
    seamed = Surface()
    seamed.add_points(surface.points[sources], uv=[key[1:] for key in numbers], normal=surface.normals()[sources],
                      **{name: value[sources] for name, value in surface.values.items()})
    seamed.add_faces(faces)
    return seamed
