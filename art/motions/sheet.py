"""Many clips on one picture, each a strip of a plainly shaded figure; its left limbs are darker."""
import numpy as np
from PIL import Image, ImageDraw

from turns import UP, pitch, unit, yaw

SHEET_WIDTH = 1800
BALL_RADIUS = 0.105
COLOURS = {"pelvis": (50, 55, 90), "spine": (50, 100, 220), "chest": (50, 100, 220), "upperChest": (50, 100, 220),
           "shoulder": (50, 100, 220), "foot": (250, 250, 250), "toes": (250, 250, 250)}
SKIN, HAIR = (235, 175, 135), (80, 50, 30)


def triangle_colours(body):
    colours = np.array([np.multiply(COLOURS.get(bone.split("_")[0], SKIN), 0.72 if bone.endswith("_L") else 1)
                        for bone in body.owner])
    _, up, forward = (body.points - body.rest["head"]).T
    colours[(body.owner == "head") & (up - 1.1 * forward > 0.11)] = HAIR
    return colours[body.triangles[:, 0]]


def moments(clip, count, span):
    """Evenly spread, with the nearest moved onto the contact."""
    start, end = span or clip.shown or (0, clip.length)
    times = np.linspace(start, min(end, clip.length), count, endpoint=not clip.loop)
    if clip.ball and start <= clip.mark("ContactTime") <= end:
        times[np.abs(times - clip.mark("ContactTime")).argmin()] = clip.mark("ContactTime")
    return times


def draw_figure(pen, points, body, colours, on_sheet):
    corners = points[body.triangles]
    normals = unit(np.cross(corners[:, 2] - corners[:, 0], corners[:, 1] - corners[:, 0]))
    shades = (colours * (0.62 + 0.38 * normals @ unit(np.array([-0.4, 0.7, -0.6])))[:, None]).astype(int)
    seen = np.flatnonzero(normals[:, 2] < 0)
    seen = seen[np.argsort(-corners[seen, :, 2].sum(1))]
    for outline, shade in zip(on_sheet(corners[seen]).reshape(-1, 6).tolist(), shades[seen].tolist()):
        pen.polygon(outline, fill=tuple(shade))


def strip(clip, measured, view, count, span):
    """`view` is the camera's bearing: 0 in front of the athlete, 90 to the right. The floor's dots stay put."""
    cell, body, colours = SHEET_WIDTH // count, measured.body, triangle_colours(measured.body)
    scale = cell / 2.3
    picture = Image.new("RGB", (SHEET_WIDTH, round(scale * (max(measured.heights.max(), 2.0) + 0.45))), (150, 160, 168))
    pen, camera = ImageDraw.Draw(picture), pitch(-8.0) @ yaw(180.0 - view)
    for index, time in enumerate(moments(clip, count, span)):
        sample = [np.abs(measured.times - time).argmin()]
        turn, joint = ({bone: values[sample] for bone, values in table.items()} for table in (measured.turn,
                                                                                              measured.joint))
        root = joint["pelvis"][0] * (1, 0, 1)
        on_sheet = lambda points: points[..., :2] * (scale, -scale) + (cell * (index + 0.5),
                                                                       picture.height - 0.25 * scale)
        dots = np.array([(x, 0, z) for x in np.arange(-4, 5) / 4 for z in np.arange(-4, 5) / 4]) - root % 0.25
        for x, y in on_sheet(dots @ camera.T):
            pen.rectangle((x - 1, y, x + 1, y), fill=(90, 95, 100))
        points = np.stack([body.coordinate(turn, joint, axis)[0] for axis in range(3)], 1)
        draw_figure(pen, (points - root) @ camera.T, body, colours, on_sheet)
        if clip.ball and time == clip.mark("ContactTime"):
            air = measured.bottom[sample] * (clip.mark("TakeoffTime") is not None)
            (x, y), radius = on_sheet(camera @ (clip.ball[1] + air * UP)), BALL_RADIUS * scale
            pen.ellipse((x - radius, y - radius, x + radius, y + radius), outline=(255, 230, 0), width=2)
        pen.text((cell * index + 4, 2), f"{clip.name if index == 0 else ''} {time:.2f}", fill=(0, 0, 0))
    return picture


def save(strips, path):
    sheet, top = Image.new("RGB", (SHEET_WIDTH, sum(one.height + 1 for one in strips))), 0
    for one in strips:
        sheet.paste(one, (0, top))
        top += one.height + 1
    sheet.save(path)
