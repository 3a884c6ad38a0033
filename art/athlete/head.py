"""A head with its eyes and eyebrows, from the numbers of a face.

It is made around the head's joint and enlarged afterwards. The skin is a grid cast onto a field; around the eyes and
the mouth, rings take the place of the grid's cells, so that lids, lashes and lips have edges of their own.
A colour multiplies the skin tone, as far as its fourth number says: at 0 it stands for itself.
"""
import numpy as np

from field import Field, X, Y, Z, capsule, cast, ellipsoid, length, loft, mix, openness, ramp, slope, spot, unit, vec
from physique import MAN
from surface import Surface, band
from weights import by_side

EYE_HEIGHT, MOUTH_HEIGHT, BROW_HEIGHT = .109, .045, .1285
EYEBALL, IRIS_PICTURE = .030, .05  # its radius; the width that its texture coordinates span
# Height, half width, front, back.
SKULL = [(.006, .020, -.064, -.024), (.013, .034, -.0725, -.002), (.027, .0490, -.0760, .022),
         (.045, .0595, -.0780, .046), (.065, .0660, -.0785, .068), (.087, .0700, -.0785, .085),
         (.108, .0722, -.0785, .094), (.128, .0735, -.0810, .098), (.147, .0745, -.0815, .098),
         (.168, .0720, -.0780, .094), (.189, .0640, -.0690, .084), (.207, .0510, -.0540, .068),
         (.220, .0340, -.0350, .046), (.226, .0210, -.0210, .029)]
# The grid. Degrees from the middle of the face; heights, with the degrees by which rays point up or down.
COLUMNS = [0, 2.2, 4.5, 7, 9.5, 12.5, 16, 20, 24, 28, 32.5, 37, 42, 47.5, 53, 60, 68, 77, 87,
           99, 113, 129, 146, 163, 180]
ROWS = ([(.026, tilt) for tilt in (-88, -50, -30, -20, -13, -7)]
        + [(z, 0) for z in (.026, .032, .038, .044, .050, .056, .0615, .0645, .0675, .071, .075, .080, .086, .092,
                            .098, .104, .110, .116, .122, .127, .132, .139, .148)]
        + [(.148, tilt) for tilt in (10, 22, 36, 52, 70, 89.9)])
EYE_CELLS = (range(18, 26), range(4, 14))  # rows, columns; even bounds, which the reduced grid has too
MOUTH_CELLS = (range(6, 12), range(-10, 10))

SKIN, LASH, TEETH, THROAT = vec(1, 1, 1, 1), vec(.012, .008, .008, 0), vec(.86, .84, .78, 0), vec(.10, .015, .02, 0)
IN_SHADE, FLUSH = vec(.62, .50, .48, 1), vec(1, .66, .64, 1)
STUBBLE, FRECKLE = vec(.56, .60, .66, 1), vec(.70, .55, .45, 1)


def size_of(female):
    return vec(1.18, 1.14, 1.10) if female else vec(1.21, 1.17, 1.14)


def worn(surface, female):
    """Moves a thing that was made around the head's joint onto the body."""
    surface.points = MAN.joints["head"] + (surface.points - (0, 0, .011)) * size_of(female)
    surface["weights"] = by_side(surface.points, {"head": 1})
    return surface


def skull(jaw=1.0, long_chin=0.0):
    sections = []
    for z, side, front, back in SKULL:
        low, middle = ramp(z, .085, .02), np.interp(z, [0, .05, .1, .23], [-.034, -.012, .004, .002])
        width = side * mix(1, jaw, low)
        sections.append((z - long_chin * ramp(z, .045, .01), width, width, back - middle, middle - front, 0, middle))
    return loft(0, Z, X, sections, 2.2, 5)


def head_field(face):
    tip = vec(0, -.0905 - face.nose_reach, .0755 - face.nose_drop)
    wide, neck = face.nose_width, (.028, .037) if face.female else (.033, .043)
    return Field([
        (skull(face.jaw, face.long_chin), 0),
        (capsule((0, .0135, .012), (0, .016, .07), *neck), .010),
        (ellipsoid((.032, -.046, .071), vec(.023, .022, .024) * face.cheeks), .020),
        (ellipsoid((.028, -.071, .128), (.028, .004 if face.female else .0125, .0075)), .014),   # brow
        (ellipsoid((.0435 * face.jaw, -.012, .030), vec(.012, .030, .020) * face.jaw_corner), .022),
        (ellipsoid((face.eye_gap, -.094, EYE_HEIGHT), (.021, .016, .012)), -.014),               # socket
        (ellipsoid((0, -.068, .046), (.026, .0125, .016)), .012),                                # over the teeth
        (ellipsoid((0, -.064, .017 - face.long_chin), (.018 * face.chin, .0135, .0115)), .012),
        (capsule((0, -.0755 - face.bridge, .110), tip + (0, .002, .003), .0050, .0062 * wide ** .5), .009),
        (capsule(tip + Y * .014, tip, *[.0070 * wide ** .7] * 2), .005),
        (ellipsoid((.0098 * wide, -.0825, tip[2] - .0025), (.0062 * wide, .0070, .0052)), .004),  # wing of the nose
    ], seam=.002)


def on_face(field, x, z):
    """The points of the face that are seen at these places from the front."""
    return cast(field, np.c_[x, np.full(len(x), -.02), z], np.tile(-Y, (len(x), 1)))


def head(face, reduced):
    """Skin, eyes, eyebrows."""
    field = head_field(face)
    skin = Surface()
    eye_holes, mouth_hole = _grid(skin, field, face, 2 if reduced else 1)
    eyes, brows = Surface(), Surface()
    for side, hole in eye_holes.items():
        _lids(skin, field, face, side, hole, reduced)
        eyes.add(_eyeball(field, face, side, reduced))
        brows.add(_brow(field, face, side, reduced))
    _lips(skin, field, face, mouth_hole, reduced)
    skin = skin.only().turn_outward().add(_ear(field, face, reduced).mirrored().turn_outward())
    if not reduced and face.freckles:
        skin.add(_freckles(field, face))
    return [worn(part, face.female) for part in (skin, eyes, brows)]


def _complexion(field, face, points):
    left = np.c_[np.abs(points[:, 0]), points[:, 1:]]
    _, y, z = left.T
    outward = slope(field, points)
    shade = 1 - openness(field, points, unit(outward), (.004, .009, .018)) / np.clip(length(outward), .5, 1)
    nostril = spot(left, (.0065 * face.nose_width, -.087, .067 - face.nose_drop), (.005, .008, .003))
    warmth = face.blush * spot(left, (.043, -.066, .078), (.021, .03, .016)) + .45 * spot(left, (0, -.098, .076), .013)
    shaven = ramp(z - .5 * np.maximum(left[:, 0] - .03, 0), .068, .054) * ramp(y, .02, 0) * face.stubble
    colour = mix(SKIN, IN_SHADE, np.clip(shade * .8 + nostril * 1.1, 0, 1.3)[:, None])
    return colour * mix(SKIN, FLUSH, warmth[:, None]) * mix(SKIN, STUBBLE, shaven[:, None])


def _grid(skin, field, face, step):
    """Returns the loops around the holes of the eyes (by side) and of the mouth."""
    angles = np.radians(COLUMNS + [-degrees for degrees in COLUMNS[-2:0:-1]])
    heights, tilts = np.repeat(ROWS, len(angles), 0).T
    around, tilts = np.tile(angles, len(ROWS)), np.radians(tilts)
    ways = np.c_[np.sin(around) * np.cos(tilts), -np.cos(around) * np.cos(tilts), np.sin(tilts)]
    points = cast(field, np.c_[0 * heights, np.interp(heights, [.026, .06], [-.016, -.006]), heights], ways)
    numbers = np.reshape(skin.add_points(points, colour=_complexion(field, face, points)), (len(ROWS), -1))

    rows, columns = EYE_CELLS
    holes = [EYE_CELLS, (rows, range(-columns.stop, -columns.start)), MOUTH_CELLS]
    for row in range(0, len(ROWS) - 1, step):
        for column in range(-len(angles) // 2, len(angles) // 2, step):
            if not any(row in rows and column in columns for rows, columns in holes):
                skin.add_rings([numbers[at, [column, column + step]] for at in (row, row + step)], closed=False)
    left, right, mouth = ([numbers[cell] for cell in _outline(*hole, step)] for hole in holes)
    return {1: left, -1: right}, mouth


def _outline(rows, columns, step):
    return ([(rows.start, column) for column in columns[::step]] + [(row, columns.stop) for row in rows[::step]]
            + [(rows.stop, column + step) for column in columns[::step]][::-1]
            + [(row + step, columns.start) for row in rows[::step]][::-1])


def _round_hole(hole, cells):
    """For each point of a hole's outline, its place on a circle: the middles of the short sides become its ends."""
    rows, columns = map(len, cells)
    angles = 2 * np.pi * (np.arange(len(hole)) / len(hole) - (columns + rows / 2) / (2 * (rows + columns)))
    return np.cos(angles), np.sin(angles).round(9)


def _eyeball_depth(field, face, x, z):
    """The ball is flatter than a real one and turned a little outward, as the face is."""
    front = on_face(field, [face.eye_gap], [EYE_HEIGHT])[0, 1] - .0002
    aside, above = np.abs(x) - face.eye_gap, z - EYE_HEIGHT
    return front + .24 * aside + (aside ** 2 + above ** 2) / (2 * EYEBALL)


def _lid_edge(face, outward, upward, grown=0.0):
    """Sideways place and height of the eye's opening, an almond."""
    aside = outward * (face.eye_width + grown)
    open_by = np.where(upward > 0, face.upper_lid * (1 - .16 * outward), face.lower_lid * (1 + .14 * outward))
    height = np.sign(upward) * np.abs(upward) ** 1.2 * open_by + upward * grown
    return face.eye_gap + aside, EYE_HEIGHT - .001 + height + face.eye_slant * aside


def _lids(skin, field, face, side, hole, reduced):
    across, upward = _round_hole(hole, EYE_CELLS)
    outward = across * side
    upper = ramp(upward + .25 * outward, -.15, .2)
    lashes = mix(.0004, face.lashes * (1 + .45 * outward), upper)
    line = mix(vec(.52, .36, .34, 1), LASH, upper[:, None])
    crease = mix(SKIN, IN_SHADE, mix(.2, .6, upper)[:, None])
    # From the outside in: how far beyond the opening and before the eyeball, share of the face's own depth, colour.
    rings = [(lashes + .0036, .0016, .75, crease), (lashes + .0004, .0022, .15, vec(.93, .86, .84, 1)),
             (lashes, .0025, .1, line), (0, .0016, 0, line), (-.0003, -.0006, 0, line)]
    loops = [hole]
    for grown, lift, own, colour in [rings[1], rings[4]] if reduced else rings:
        x, z = _lid_edge(face, outward, upward, grown)
        points = on_face(field, x * side, z)
        points[:, 1] = mix(_eyeball_depth(field, face, x, z) - lift, points[:, 1], own)
        loops.append(skin.add_points(points, colour=colour))
    skin.add_rings(loops)


def _eyeball(field, face, side, reduced):
    """Its normals are those of a ball that looks straight ahead; the pupil lies in the middle of its picture."""
    eye, angles = Surface(), np.linspace(0, 2 * np.pi, 8 if reduced else 16, endpoint=False)
    rim = np.array(_lid_edge(face, np.cos(angles) * side, np.sin(angles), .002)).T
    pupil = vec(face.eye_gap - .0004, EYE_HEIGHT + .0003)
    loops = []
    for share in (1, 0) if reduced else (1, .7, .35, 0):
        x, z = mix(pupil, rim[:None if share else 1], share).T
        away = np.c_[(x - pupil[0]) * side, z - pupil[1]]
        under_lid = 1 - .55 * ramp(away[:, 1], 0, face.upper_lid) - .25 * ramp(np.abs(away[:, 0]), .008, .018)
        loops.append(eye.add_points(np.c_[x * side, _eyeball_depth(field, face, x, z), z], uv=.5 + away / IRIS_PICTURE,
                                    normal=unit(np.c_[away[:, 0], np.full(len(x), -EYEBALL), away[:, 1]]),
                                    colour=np.c_[np.outer(under_lid, (1, 1, 1)), np.ones(len(x))]))
    eye.add_rings(loops[:-1])
    eye.add_faces([quad[:3] for quad in band(loops[-2], loops[-1] * len(angles))])
    return eye


def _brow(field, face, side, reduced):
    brow, t = Surface(), np.linspace(0, 1, 4 if reduced else 10)
    x = face.eye_gap - .0195 + .042 * t
    z = BROW_HEIGHT + face.brow_height + face.brow_arch * np.sin(np.pi * t ** 1.35 * .95) + face.brow_slant * (t - .4)
    weight = face.brow_weight * np.interp(t, [0, .1, .62, 1], [.7, 1, .88, .16])
    rows = [brow.add_points(on_face(field, (x + .002 * across * (1 - t)) * side, z - .001 + weight * across) - Y * lift,
                            colour=(.8, .8, .8, 1), uv=np.c_[np.full(len(t), .1 * across + .5), t])
            for across, lift in ((-.5, .0005), (0, .0020), (.5, .0005))]
    brow.add_rings(rows[::side], closed=False)
    return brow


def _lips(skin, field, face, hole, reduced):
    across, upward = _round_hole(hole, MOUTH_CELLS)
    upper, full = upward > 0, np.abs(upward)
    bow = 1 - .22 * np.exp(-(across / .16) ** 2)
    thick = face.lips * np.where(upper, .0036 * bow, -.0052) * full ** 1.3
    parted = np.where(upper, .12, -.88) * (face.grin + .0011) * full ** 1.1
    line = MOUTH_HEIGHT - .001 + face.grin * .25 + face.smile * np.abs(across) ** 2.2 + face.smirk * across ** 3
    lip = vec(*face.lip_colour, 1) * np.where(upper[:, None], (.88, .86, .86, 1), 1)
    corner = mix(SKIN, IN_SHADE, (1 - full[:, None]) ** 3 * .8)
    # From the outside in: how much wider, how much of the lip's height, how far before the face, colour.
    rings = [(.0032, thick + .0022 * upward, .0002 * full, None), (.0012, thick, .0012 * full, mix(lip, corner, .35)),
             (.0006, thick * .55, .0024 * full * face.lips - .0004, lip),
             (0, thick * .1, .0012 * full - .001, lip * (.8, .7, .7, 1)),
             (-.0002, 0, -.0016, THROAT if not face.grin else lip * (.4, .3, .3, 1)), (-.0004, 0, -.0045, THROAT)]
    loops = [hole]
    for wider, height, lift, colour in [rings[0], rings[2], rings[5]] if reduced else rings:
        points = on_face(field, across * (face.mouth_width + wider), line + parted + height) - np.outer(lift, Y)
        if colour is None:
            colour = _complexion(field, face, points) * corner
        loops.append(skin.add_points(points, colour=colour))
    teeth = mix(THROAT, TEETH, ramp(full, .1, .7)[:, None] * (face.grin > 0))
    for height in (line + parted, line - .38 * face.grin * full):  # from behind the lips to where the two rows meet
        loops.append(skin.add_points(on_face(field, across * face.mouth_width, height) + Y * .0035, colour=teeth))
    skin.add_rings(loops)


def _ear(field, face, reduced):
    ear, angles = Surface(), np.linspace(0, 2 * np.pi, 6 if reduced else 12, endpoint=False)
    root = cast(field, vec(0, .012, .096)[None], X[None])[0]
    size = .9 if face.female else 1
    # From the hollow over the rim to the back: share of the outline, how far it stands out, shade.
    rings = [(.02, -.001, .9), (.42, .0005, .8), (.62, .0045, .15), (.72, .0035, .5), (.86, .0072, 0), (1, .0052, 0),
             (.92, 0, .2), (.55, -.011, .5)]
    loops = []
    for share, out, shade in [rings[0], rings[4], rings[6], rings[7]] if reduced else rings:
        up = share * np.sin(angles) * .0235
        back = share * np.cos(angles) * .0140 * (1 + .22 * np.sin(angles)) + .2 * up
        points = root + size * np.c_[out + .002 + .52 * back + .08 * up, back + .003, up]
        loops.append(ear.add_points(points, colour=mix(mix(SKIN, FLUSH, .4), IN_SHADE, shade)))
    ear.add_rings(loops)
    ear.add_faces([loops[0]])
    return ear


def _freckles(field, face):
    dots, chance = Surface(), np.random.RandomState(face.freckles)
    angles = np.linspace(0, 2 * np.pi, 5, endpoint=False)
    for number in range(face.freckles):
        x, radius = chance.uniform(.016, .048) * (-1) ** number, chance.uniform(.0006, .0011)
        z = chance.uniform(.079, .093) - .1 * (abs(x) - .02)
        points = on_face(field, x + radius * np.cos(angles), z + radius * np.sin(angles)) - Y * .0005
        dots.add_faces([dots.add_points(points, colour=_complexion(field, face, points) * FRECKLE)])
    return dots
