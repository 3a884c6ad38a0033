"""The arena's walls, roof, lamps and boards, modelled where they stand in the hall."""
import math
from itertools import product

from arena_plan import *
from shapes import Corner, Face, Vec, pairs, steps, turn

TRUSSES = (-24, -16, -8, 0, 7, 14)
LAMP_TRUSSES = (-16, -8, 0, 7, 14)
LAMPS = [5.5 * i for i in range(-2, 3)]
LOW, HIGH = 13.7, 15
# The light line that runs around the whole hall, and the band that it edges.
BAND = (9.46, 11.5)
PILASTERS = steps(-SIDE + 0.25, SIDE - 0.25, 9)


def truss(part, z, bays=14, half_width=0.6):
    """Three chords and what braces them."""
    nodes = steps(-SIDE, SIDE, bays + 1)
    part.rod(TRUSS, (-SIDE, LOW, z), (SIDE, LOW, z), 0.075, 5)
    for side in (-half_width, half_width):
        part.rod(TRUSS, (-SIDE, HIGH, z + side), (SIDE, HIGH, z + side), 0.065, 5)
        for left, right in pairs(nodes):
            middle = ((left + right) / 2, LOW, z)
            part.rod(TRUSS, (left, HIGH, z + side), middle, 0.032, 3)
            part.rod(TRUSS, middle, (right, HIGH, z + side), 0.032, 3)
    for x in nodes[1:-1]:
        part.rod(TRUSS, (x, HIGH, z - half_width), (x, HIGH, z + half_width), 0.028, 3)
    for x in steps(-SIDE + 2, SIDE - 2, 5):
        part.rod(PAINTED, (x, HIGH, z), (x, ROOF, z), 0.045, 4)


def floodlight(model, x, z):
    """Three lenses in a long tray that leans towards the court."""
    pitch = 0 if abs(z) < 1 else math.copysign(14, z)
    at = Vec(x, LOW - 0.42, z)
    model["Floodlights"].box(HOUSING, at, (2.1, 0.2, 0.72), soft=0.03, pitch=pitch)
    for i in (-1, 0, 1):
        lens = [Vec(0.66 * i + dx, -0.106, dz).turned(pitch=pitch) + at
                for dx, dz in ((-0.29, -0.27), (0.29, -0.27), (0.29, 0.27), (-0.29, 0.27))]
        model["Lenses"].quad(LENS, lens, (0, -1, 0))
    for side in (-0.8, 0.8):
        model["Floodlights"].box(HOUSING, at + (side, 0.24, 0), (0.06, 0.4, 0.1), skip="-y+y")


def ring_outline(half_x, half_z, corner, middle_z, sides=6):
    """A rectangle with round corners, once around."""
    points = []
    for quarter, (sx, sz) in enumerate(((1, 1), (-1, 1), (-1, -1), (1, -1))):
        for step in range(sides + 1):
            x, z = turn(corner, 0, 90 * (quarter + step / sides))
            points.append((sx * (half_x - corner) + x, middle_z + sz * (half_z - corner) + z))
    return points + points[:1]


def light_ring(model, half_x, half_z, y, corner=2.6, width=0.34, height=0.3):
    """Glows downwards, and inwards as a thin line."""
    part = model["Light ring"]
    outer = ring_outline(half_x, half_z, corner, 1)
    inner = ring_outline(half_x - width, half_z - width, corner - width, 1)
    for (a, b), (c, d) in zip(pairs(outer), pairs(inner)):
        out = Vec((a[0] + b[0]) / 2, 0, (a[1] + b[1]) / 2 - 1)
        at = lambda point, level: (point[0], level, point[1])
        part.quad(LIGHT, [at(a, y), at(b, y), at(d, y), at(c, y)], (0, -1, 0))
        part.quad(ALUMINIUM, [at(a, y), at(b, y), at(b, y + height), at(a, y + height)], out)
        part.quad(ALUMINIUM, [at(c, y), at(d, y), at(d, y + height), at(c, y + height)], out * -1)
    for x, z in product((-half_x + 0.17, half_x - 0.17), (1 - half_z / 2, 1 + half_z / 2)):
        part.rod(SLING, (x, y + height, z), (x, HIGH, z), 0.02, 3)


def roof(model):
    near, far = -33.2, BACK
    model["Roof deck"].rect(DECK, "-y", ROOF, (-SIDE, SIDE), (near, far), 2.1)
    for x in steps(-SIDE + 1, SIDE - 1, 13):
        model["Roof purlins"].box(PAINTED, (x, ROOF - 0.14, (near + far) / 2), (0.14, 0.28, far - near), skip="+y-z+z",
                                  cell=4.2)
    for x in (-12.6, 12.6):
        model["Air ducts"].lathe(GALVANISED, (x, 16.6, 0), [(0.42, z) for z in steps(near, far, 14)], 8, "z")


def side_wall(model, side):
    """Behind the side stands; the far wall's band goes on above them."""
    x, towards = side * SIDE, "-x" if side > 0 else "+x"
    wall = model["Side walls"]
    for height in ((2, BAND[0]), (BAND[1], ROOF)):
        wall.rect(BLOCK, towards, x, height, (-33.2, BACK), 2.2)
    for z in steps(-32, 19, 52):
        wall.box(ACOUSTIC, (x - side * 0.08, (BAND[1] + ROOF) / 2, z), (0.16, ROOF - BAND[1] - 0.3, 0.3),
                 skip="-y+y" + ("+x" if side > 0 else "-x"), cell=1.6)
    band = model["Side bands"]
    band.rect(FASCIA, towards, x - side * 0.03, BAND, (-33.2, BACK), 2.1)
    for y in BAND:
        band.rect(LIGHT, towards, x - side * 0.09, (y - 0.05, y + 0.05), (-33.2, BACK))
    for z in steps(-31, 17, 13):
        band.box(PAINTED, (x - side * 0.12, (BAND[1] + ROOF) / 2, z), (0.24, ROOF - BAND[1], 0.35), skip="-y+y",
                 cell=1.6)
        band.box(PAINTED, (x - side * 0.12, BAND[0] / 2, z), (0.24, BAND[0], 0.35), skip="-y+y", cell=1.9)


def rig(model):
    for z in TRUSSES:
        truss(model["Trusses"], z)
    for x, z in product(LAMPS, LAMP_TRUSSES):
        floodlight(model, x, z)
    light_ring(model, 8.2, 8.6, 12.7)
    roof(model)
    for side in (-1, 1):
        side_wall(model, side)


def far_wall(model):
    """Also the near wall, turned round. The game writes on the band, at 19.74."""
    wall, trim = model["Wall"], model["Wall trim"]
    wall.rect(BLOCK, "-z", BACK, (-SIDE, SIDE), (0, ROOF), 1.9)
    for left, right in pairs(PILASTERS):
        for low, high in pairs(steps(2.1, BAND[0] - 0.15, 4)):
            wall.box(ACOUSTIC, ((left + right) / 2, (low + high) / 2, BACK - 0.03),
                     (right - left - 0.5, high - low - 0.1, 0.06), skip="+z", cell=1.3)
        for x in steps(left + 0.45, right - 0.45, 5):
            wall.box(ACOUSTIC, (x, (BAND[1] + ROOF) / 2, BACK - 0.08), (0.3, ROOF - BAND[1] - 0.3, 0.16),
                     skip="+z-y+y", cell=1.5)
    for x in PILASTERS:
        trim.box(PAINTED, (x, BAND[0] / 2, BACK - 0.1), (0.4, BAND[0], 0.2), skip="+z-y+y", cell=1.9)
        trim.box(PAINTED, (x, (BAND[1] + ROOF) / 2, BACK - 0.1), (0.4, ROOF - BAND[1], 0.2), skip="+z-y+y", cell=1.6)
    trim.rect(FASCIA, "-z", BACK - 0.03, (-SIDE, SIDE), BAND, 1.1)
    for y in BAND:
        trim.box(LIGHT, (0, y, BACK - 0.11), (2 * SIDE, 0.1, 0.22), skip="+z-x+x")
    for left, right in pairs(steps(-SIDE, SIDE, 14)):
        trim.box(PADS, ((left + right) / 2, 1, BACK - 0.06), (right - left - 0.02, 1.98, 0.12), skip="+z-y-x+x")


def identity_frame(model):
    """Holds the long board behind the far end: the game draws its frame from 17.31 to 17.71, up to 2.72."""
    part, half, depth = model["Board frame"], 8.84, (17.28, 17.72)
    middle, thick = sum(depth) / 2, depth[1] - depth[0]
    part.box(ALUMINIUM, (0, 2.785, middle), (2 * half + 0.5, 0.13, thick + 0.08), soft=0.02, cell=2.4)
    part.box(LIGHT, (0, 2.865, middle), (2 * half + 0.3, 0.03, 0.16), skip="-y")
    for side in (-1, 1):
        part.box(ALUMINIUM, (side * (half + 0.125), 1.36, middle), (0.25, 2.72, thick + 0.08), soft=0.03, skip="-y",
                 cell=1.4)
        part.box(FOAM, (side * (half + 0.125), 0.9, depth[0] - 0.07), (0.27, 1.8, 0.06), soft=0.02, skip="-y")
    part.box(KICK, (0, 0.05, depth[0] - 0.04), (2 * half + 0.5, 0.1, 0.12), soft=0.01, skip="-y+z")
    # Dim bars at both ends of the middle field, on which the game writes the competition.
    bars, low, high = model["Board bars"], 0.36, 2.32
    bars.tint = (0.35, 0.7, 2, 1)
    for side, (x, width) in product((-1, 1), ((2.1, 0.1), (2.4, 0.18), (2.78, 0.3))):
        lean = 0.3
        bars.quad(PAINTED, [(side * (x + dx), y, 17.235) for dx, y in ((0, low), (width, low), (width + lean, high),
                                                                     (lean, high))], (0, 0, -1))
    for x in steps(-8, 8, 7):
        part.rod(GALVANISED, (x, 2.4, depth[1]), (x, 0, depth[1] + 0.9), 0.03, 4)


def scoreboard_frame(model):
    """Hood, cheeks and loudspeakers around the board. The game draws its frame: 11.65 m by 3.05, from 19.555."""
    part, half, top = model["Scoreboard cabinet"], 5.83, 9.43
    part.box(BOARD, (0, top + 0.13, 19.6), (2 * half + 0.72, 0.24, 0.74), soft=0.05, cell=2.4)
    part.box(TRIM, (0, top + 0.13, 19.215), (2 * half + 0.6, 0.05, 0.04), skip="+z")
    for side in (-1, 1):
        part.box(BOARD, (side * (half + 0.18), 7.95, 19.66), (0.34, 2.98, 0.6), soft=0.05, skip="+z", cell=1.5)
        part.box(LIGHT, (side * (half + 0.18), 7.95, 19.35), (0.05, 2.5, 0.03), skip="+z")
        for i in range(6):
            lean = 3 * i
            y, z = 9.2 - 0.47 * i, 19.3 + 0.012 * i * i
            speakers = model["Loudspeakers"]
            speakers.box(CABINET, (side * 7.15, y, z), (1.1, 0.44, 0.6), soft=0.03, skip="+z", pitch=lean)
            face = Vec(0, 0, -0.306).turned(pitch=lean) + (side * 7.15, y, z)
            speakers.box(TRIM, face, (0.96, 0.03, 0.012), skip="+z", pitch=lean)
        part.rod(TRIM, (side * 4.6, top + 0.2, 19.55), (side * 4.6, ROOF, 19.55), 0.03, 4)
        part.rod(TRIM, (side * 7.15, 9.4, 19.3), (side * 7.15, ROOF, 19.3), 0.025, 4)


def lit_face(model, surface, half, height, cuts, lean, at, towards):
    """A lit board with slanted bars of brighter light between the cuts. `at(along, y)` is a place on it."""
    face, bars = model["Lit face"], model["Lit bars"]
    face.tint, bars.tint = (0.3, 0.3, 0.3, 1), (9, 9, 9, 1)

    def edge(along):
        return at(along, height[0]), at(along + (lean if abs(along) < half else 0), height[1])

    for i, (left, right) in enumerate(pairs([-half, *cuts, half])):
        (a, b), (c, d) = edge(left), edge(right)
        (bars if i % 2 else face).quad(surface, [a, c, d, b], towards)


def board_module(model, half=0.48):
    """A metre of advertising board below a padded edge."""
    low, high = 0.1, 0.735
    lit_face(model, MODULE, half, (low, high), [-0.34, -0.25, -0.18, -0.12, -0.07, -0.04], 0.24,
             lambda x, y: (x, y, 0.008), (0, 0, -1))
    case = model["Module case"]
    case.rect(LIGHT, "-z", 0.002, (-half, half), (high, high + 0.022))
    case.rect(KICK, "-z", 0, (-half, half), (0, low))
    case.box(FOAM, (0, 0.79, 0.06), (2 * half, 0.065, 0.14), soft=0.02, skip="-x+x")
    case.rect(CABINET, "+z", 0.12, (-half, half), (0, 0.76))
    for side in ("-x", "+x"):
        case.rect(CABINET, side, half if side[0] == "+" else -half, (0, 0.76), (0, 0.12))


def at_origin(maker, name):
    """The same model, from the place where the game puts it."""
    def moved(model):
        maker(model)
        for part in model.values():
            part.faces = [Face(surface, [Corner(at - ORIGINS[name], normal, uv) for at, normal, uv in corners])
                          for surface, corners in part.faces]

    return moved


STANDING = {"Hall/Rig": rig, "Hall/FarWall": far_wall, "Hall/IdentityFrame": identity_frame,
            "Boards/ScoreboardFrame": scoreboard_frame}
MODELS = {**{name: at_origin(maker, name) for name, maker in STANDING.items()}, "Boards/BoardModule": board_module}
