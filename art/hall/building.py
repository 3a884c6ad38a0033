"""Walls, windows, doors, gallery and roof. All but the slat panel are modelled where they stand in the hall."""
from itertools import product

from plan import *
from shapes import axis_of, direction, grid, on_axis, pairs, steps

CELL = 1.2
FREE_ZONE_X, FREE_ZONE_Z = (-9, 9.2), (-21, 13)
WINDOW_HEIGHTS = (3.7, 8.4)
CORNER_WINDOW = ((5.2, 8.5), (15.9, FAR))
# From a beam's lower edge upwards.
LAMELLA_BRIGHTNESS = (4.4, 2.9, 3.5, 2.4)
PILASTERS = (-11.2, -9.45, -5.55, 5.55, 9.45, 10.95)
# What slats and cornice hide of an end wall. The strip above it keeps the wall's bounds.
BEHIND_SLATS = ((PILASTERS[0], PILASTERS[-1]), (2.45, ROOF - 0.1))


class Wall:
    """Puts things on an upright plane that is seen from `side`. `along` is z on a side wall and x on an end wall."""

    def __init__(self, side, level):
        self.side, self.level, self.axis = side, level, axis_of(side)
        self.back = ("-" if side[0] == "+" else "+") + side[1]

    def ordered(self, along, height):
        return (height, along) if self.axis == 0 else (along, height)

    def at(self, along, height, out=0):
        return on_axis(self.axis, self.level, *self.ordered(along, height)) + direction(self.side) * out

    def sheet(self, part, surface, along, height, out, cell=CELL):
        part.rect(surface, self.side, self.at(0, 0, out)[self.axis], *self.ordered(along, height), cell)

    def board(self, part, surface, along, height, depth, soft=0, cell=CELL):
        size = on_axis(self.axis, depth, *self.ordered(along[1] - along[0], height[1] - height[0]))
        part.box(surface, self.at(sum(along) / 2, sum(height) / 2, depth / 2), size, soft, self.back, cell)

    def pads(self, part, along, depth):
        """Two rows of padded panels between a skirting and a golden rail."""
        for start, end in pairs(steps(*along, max(1, round((along[1] - along[0]) / 1.25)) + 1)):
            for height in ((0.12, 1.2), (1.22, PAD_TOP)):
                self.board(part, NAVY, (start + 0.01, end - 0.01), height, depth, soft=0.018, cell=2)
        self.board(part, STEEL, along, (0, 0.12), depth - 0.015, cell=4)
        self.board(part, GOLD, along, (PAD_TOP + 0.01, PAD_TOP + 0.07), depth, cell=4)

    def slats(self, part, along, height, out=0.03, pitch=0.28, width=0.2, cell=1.2):
        """Upright timber on a dark backing; each slat shows another piece of the wood."""
        self.sheet(part, STEEL, along, height, out - 0.027, cell=4)
        count = int((along[1] - along[0] + pitch - width) / pitch)
        first = (sum(along) - (count - 1) * pitch - width) / 2
        for i in range(count):
            start = first + i * pitch
            outline = [(start, height[0]), (start + width, height[0]), (start + width, height[1]), (start, height[1])]
            part.quad(TIMBER, [self.at(*each, out) for each in outline], direction(self.side), cell,
                      [(u + i * 0.377 % 1, v + i * 1.833 % 3) for u, v in outline])


LEFT_WALL, RIGHT_WALL = Wall("+x", LEFT), Wall("-x", RIGHT)
FAR_WALL, NEAR_WALL = Wall("-z", FAR), Wall("+z", NEAR_FACE)


def aprons(model):
    """The floor around the free zone, which lies a centimetre lower: so each has a skirt."""
    (x0, x1), (z0, z1) = FREE_ZONE_X, FREE_ZONE_Z
    for name, across, along, inner_side, edge in (("left", (LEFT, x0), (NEAR, FAR), "+x", x0),
                                                  ("right", (x1, RIGHT), (NEAR, FAR), "-x", x1),
                                                  ("near", (x0, x1), (NEAR, z0), "+z", z0),
                                                  ("far", (x0, x1), (z1, FAR), "-z", z1)):
        apron = model["Timber apron " + name]
        apron.rect(TIMBER, "+y", 0, across, along, 1.75)
        span = FREE_ZONE_Z if "x" in inner_side else FREE_ZONE_X
        Wall(inner_side, edge).sheet(apron, TIMBER, span, (-0.03, 0), 0, cell=40)


def shell(model):
    """The bounds of every part with "wall" in its name stop the loose ball: each must be flat."""
    aprons(model)
    model["Left wall"].rect(PLASTER, "+x", LEFT, (0, ROOF), (NEAR, FAR), CELL,
                            [(WINDOW_HEIGHTS, (z - 1.6, z + 1.6)) for z in WINDOW_BAYS])
    model["Far wall"].rect(PLASTER, "-z", FAR, (LEFT, RIGHT), (0, ROOF), 2.5,
                           [((x - 0.845, x + 0.845), (0, 1.82)) for x in DOORS] + [BEHIND_SLATS])
    model["Near wall"].rect(PLASTER, "+z", NEAR_FACE, (LEFT, RIGHT), (0, ROOF), 2.5, [BEHIND_SLATS])
    model["Right wall"].rect(PLASTER, "-x", RIGHT, (2.35, ROOF), (NEAR, FAR), 1.75, [CORNER_WINDOW])
    model["Right wall lower near"].rect(PLASTER, "-x", RIGHT, (0, 2.35), (NEAR, ALCOVE[0]), CELL)
    model["Right wall lower far"].rect(PLASTER, "-x", RIGHT, (0, 2.35), (ALCOVE[1], FAR), CELL)
    model["Pillars"].tint = (0.42, 0.34, 0.28, 0.6)
    for z in PILLARS:
        model["Pillars"].box(FRAME, (10.815, ROOF / 2, z), (0.37, ROOF, 0.55), skip="+x-y+y", cell=0.55)
        RIGHT_WALL.board(model["Pillar pads"], NAVY, (z - 0.3, z + 0.3), (0.02, 2), 0.39, soft=0.02)
        RIGHT_WALL.board(model["Pillars"], GOLD, (z - 0.295, z + 0.295), (2, 2.06), 0.385)
    for start, end in pairs(PILLARS[3:] + [ALCOVE[0] + 0.2]):
        RIGHT_WALL.slats(model["Right finish"], (start + 0.3, end - 0.3), (0.1, 2.35), out=0.06, pitch=0.2, width=0.15)
    RIGHT_WALL.pads(model["Right pads"], (ALCOVE[1] + 0.1, FAR - 0.15), 0.07)


def window(part, wall, along, height, panes):
    """Reveal, frame, bars and sill; the game puts in the glass."""
    outline = [(along[0], height[0]), (along[1], height[0]), (along[1], height[1]), (along[0], height[1])]
    middle = wall.at(sum(along) / 2, sum(height) / 2)
    for a, b in pairs(outline + outline[:1]):
        part.quad(FRAME, [wall.at(*a), wall.at(*b), wall.at(*b, -0.3), wall.at(*a, -0.3)], middle - wall.at(*a))
    for at in steps(*along, panes[0] + 1):
        wall.board(part, METAL, (at - 0.035, at + 0.035), height, 0.05, cell=2.4)
    for at in steps(*height, panes[1] + 1):
        wall.board(part, METAL, along, (at - 0.035, at + 0.035), 0.04, cell=4)
    wall.board(part, FRAME, (along[0] - 0.1, along[1] + 0.1), (height[0] - 0.12, height[0] - 0.04), 0.16, cell=4)


def wall_bars(part, start, count):
    """Climbing frames side by side, each 0.9 m wide."""
    for i in range(count + 1):
        z = start + 0.9 * i
        LEFT_WALL.board(part, GOLD, (z - 0.025, z + 0.025), (0, 2.75), 0.13)
    for height in steps(0.2, 2.3, 13) + [2.62]:
        part.rod(GOLD, LEFT_WALL.at(start, height, 0.09), LEFT_WALL.at(start + 0.9 * count, height, 0.09), 0.019, 4)


def windows(model):
    """And all that is fixed to the wall between and below them."""
    for z in WINDOW_BAYS:
        window(model["Window frames"], LEFT_WALL, (z - 1.6, z + 1.6), WINDOW_HEIGHTS, (3, 3))
    window(model["Window frames"], RIGHT_WALL, CORNER_WINDOW[1], CORNER_WINDOW[0], (2, 2))
    finish = model["Left finish"]
    for z in BEAMS:
        LEFT_WALL.board(finish, TIMBER, (z - 0.12, z + 0.12), (PAD_TOP + 0.07, 9.4), 0.18)
    for along in ((NEAR_FACE, -18.2), (-10.6, 10), (14, FAR - 0.15)):
        LEFT_WALL.pads(model["Left pads"], along, 0.045)
    for start, end in pairs([NEAR_FACE] + BEAMS):
        LEFT_WALL.slats(finish, (start + 0.14, end - 0.14), (PAD_TOP + 0.1, 3.55), pitch=0.2, width=0.14)
    LEFT_WALL.slats(finish, (BEAMS[-1] + 0.14, FAR), (PAD_TOP + 0.1, 8.6))
    model["Climbing frames"].tint = (0.45, 0.45, 0.9, 0.7)
    LEFT_WALL.sheet(finish, NAVY, (NEAR_FACE, FAR), (8.6, ROOF), 0.01)
    LEFT_WALL.board(finish, GOLD, (NEAR_FACE, FAR), (8.57, 8.62), 0.04, cell=3.5)
    wall_bars(model["Climbing frames"], -18, 8)
    wall_bars(model["Climbing frames"], 10.2, 4)


def doors(model):
    part, leaves = model["Exit doors"], Wall("-z", FAR + 0.05)
    for x in DOORS:
        for middle in (x - 0.42, x + 0.42):
            leaves.board(part, NAVY, (middle - 0.41, middle + 0.41), (0.01, 1.79), 0.05, soft=0.012)
            leaves.board(part, METAL, (middle - 0.17, middle + 0.17), (1.05, 1.59), 0.058)
            leaves.board(part, STEEL, (middle - 0.14, middle + 0.14), (1.08, 1.56), 0.062)
            leaves.board(part, FRAME, (middle - 0.31, middle + 0.31), (0.88, 0.93), 0.1)
            leaves.board(part, METAL, (middle - 0.38, middle + 0.38), (0.04, 0.26), 0.056)
        for post in (x - 0.88, x + 0.88):
            FAR_WALL.board(part, FRAME, (post - 0.045, post + 0.045), (0, 1.83), 0.16)
        FAR_WALL.board(part, FRAME, (x - 0.925, x + 0.925), (1.8, 1.88), 0.16)
        FAR_WALL.board(part, NAVY, (x - 0.84, x + 0.84), (1.88, PAD_TOP), 0.11)
        FAR_WALL.board(part, GOLD, (x - 0.84, x + 0.84), (PAD_TOP + 0.01, PAD_TOP + 0.07), 0.15)


def end_wall(model, name, wall, cornice):
    """Fields of slats between pilasters, at most 3 cm thick because flags hang before them; above, a dark frieze.

    The gaps are narrow, because the ball must be found in front of them.
    """
    for i, (start, end) in enumerate(pairs(PILASTERS)):
        wall.slats(model[f"{name} acoustic slat {i}"], (start + 0.14, end - 0.14), (2.4, cornice),
                   width=0.245, cell=0.56)
    trim = model[name + " trim"]
    wall.sheet(trim, NAVY, (LEFT, RIGHT), (cornice, ROOF), 0.004, cell=0.6)
    for x in PILASTERS:
        wall.board(trim, NAVY, (x - 0.14, x + 0.14), (2.4, cornice), 0.034, cell=0.95)
    wall.board(trim, STEEL, (LEFT, RIGHT), (cornice, cornice + 0.16), 0.08)
    wall.board(trim, GOLD, (LEFT, RIGHT), (cornice, cornice + 0.04), 0.09)


def acoustics(model):
    end_wall(model, "Far", FAR_WALL, cornice=9.06)
    for along in ((-11.25, -9.34), (-7.66, 7.66), (9.34, 10.95)):
        FAR_WALL.pads(model["Far pads"], along, 0.15)


def near_wall(model):
    end_wall(model, "Near", NEAR_WALL, cornice=8.75)
    NEAR_WALL.pads(model["Near pads"], (-11.25, 10.95), 0.045)
    NEAR_WALL.board(model["Near sign case"], STEEL, (-4.1, 4.1), (3.02, 4.98), 0.28, soft=0.02)


def slat_panel(model):
    """Its origin lies 3 cm within the wall."""
    Wall("-z", 0).slats(model["Slat panel"], (-1.475, 1.475), (0, 8.35), out=0.1, pitch=0.295, width=0.21)


def beam_underside(x):
    return 10.12 - 0.85 * abs((x + 0.15) / 11.15) ** 2.2


def arched_beam(model, z, thickness=0.26):
    """Timber would be black under the roof's blue shade; orange in a cool light becomes the brown of glued wood."""
    def point(x, share, level):
        return x, beam_underside(x) + share * (ROOF - beam_underside(x)), level

    front, back = z - thickness / 2, z + thickness / 2
    for i, ((low, high), brightness) in enumerate(zip(pairs((0, 0.1, 0.34, 0.58, 1)), LAMELLA_BRIGHTNESS)):
        part = model[f"Roof beam lamellae {i}"]
        part.tint = (0.3 * brightness, 0.56 * brightness, 2.4 * brightness, 0.15)
        for (x0, x1), (level, side) in product(pairs(steps(LEFT, RIGHT, 15)), ((front, "-z"), (back, "+z"))):
            points = [point(x0, low, level), point(x1, low, level), point(x1, high, level), point(x0, high, level)]
            # The grain follows the beam, and each lamella is another piece of wood.
            part.polygon(ORANGE, points, [direction(side)] * 4,
                         [(y + 0.37 * i, x + 1.3 * i + 0.7 * level) for x, y, _ in points])
    soffit = model["Roof beam soffits"]
    soffit.tint = (0.4, 0.75, 3, 0.15)
    for x0, x1 in pairs(steps(LEFT, RIGHT, 15)):
        soffit.flat(ORANGE, [point(x0, 0, front), point(x1, 0, front), point(x1, 0, back), point(x0, 0, back)], "-y")


def lamp(model, x, z):
    """Two long tubes in a hanging tray, and a card on which the game draws their glow."""
    length = min(2.3, 2 * (FAR - z) - 0.5)
    model["Lamp housings"].box(STEEL, (x, 10.2, z), (0.56, 0.09, length + 0.14), skip="+y")
    for offset in (-0.125, 0.125):
        model["Lamp covers"].box(DIFFUSER, (x + offset, 10.14, z), (0.17, 0.04, length), skip="+y")
    for end in (-0.4, 0.4):
        model["Lamp housings"].rod(STEEL, (x, 10.24, z + end * length), (x, ROOF, z + end * length), 0.014, 3)
    square = next(grid(1, 1))
    glow = [(x + 1.9 * (u - 0.5), 10.1, z + 1.4 * length * (v - 0.5)) for u, v in square]
    model["Lamp halos"].quad(HALO, glow, (0, -1, 0), uvs=square)


def ceiling(model):
    model["Roof deck"].rect(PLASTER, "-y", ROOF, (LEFT, RIGHT), (NEAR, FAR), 0.9)
    for x in steps(-10.2, 10.2, 18):
        model["Roof purlins"].box(FRAME, (x, ROOF - 0.05, (NEAR + FAR) / 2), (0.09, 0.1, FAR - NEAR), skip="+y-z+z",
                                  cell=1.75)
    for z in BEAMS:
        arched_beam(model, z)
        for x in (LEFT + 0.25, RIGHT - 0.5):
            low = beam_underside(x) - 0.05
            model["Roof fittings"].box(STEEL, (x, (low + ROOF) / 2, z), (0.2, ROOF - low, 0.28), skip="+y")
    for x in LAMP_ROWS:
        for z in LAMP_BAYS:
            lamp(model, x, z)
    for x in (-9.7, 9.4):
        model["Air ducts"].lathe(FRAME, (x, 10.22, 0), [(0.3, z) for z in steps(NEAR, FAR, 15)], 8, "z")


def gallery(model):
    middle, length, front = -12.45, 35, 9.39
    start, end = middle - length / 2, middle + length / 2
    model["Gallery deck"].box(CERAMIC, (10.17, 3.2, middle), (1.66, 0.2, length), skip="+x", cell=CELL)
    model["Gallery deck"].box(CERAMIC, (10.51, 3.4, middle), (0.98, 0.2, length), skip="+x-y", cell=1.75)
    fascia = model["Gallery fascia"]
    fascia.box(TIMBER, (9.36, 3.1, middle), (0.08, 0.46, length), cell=CELL)
    fascia.box(GOLD, (9.315, 2.93, middle), (0.01, 0.04, length), skip="+x", cell=3.5)
    parapet = model["Gallery parapet"]
    parapet.rod(GOLD, (front, 4.33, start), (front, 4.33, end), 0.035)
    parapet.rod(GOLD, (front, 4.33, end), (RIGHT, 4.33, end), 0.035)
    for height in (3.55, 3.8, 4.05):
        parapet.rod(METAL, (front, height, start), (front, height, end), 0.013, 4)
        parapet.rod(METAL, (front, height, end), (RIGHT, height, end), 0.013, 4)
    for z in steps(start + 0.02, end - 0.02, 26):
        parapet.box(STEEL, (front, 3.82, z), (0.05, 1, 0.04), skip="-y+y")
    for z in PILLARS:
        model["Gallery brackets"].box(STEEL, (10.05, 2.98, z), (1.3, 0.24, 0.14), skip="+x+y")
        model["Gallery lamps"].disc(DIFFUSER, (10.2, 3.095, z - 1.75), 0.14, "-y", 10)


def storage_alcove(model):
    part, depth, height = model["Alcove"], (RIGHT, 12.8), (0, 2.15)
    part.rect(PLASTER, "-x", depth[1], height, ALCOVE, 0.75)
    part.rect(TIMBER, "+y", 0, depth, ALCOVE, CELL)
    part.rect(PLASTER, "-y", height[1], depth, ALCOVE, CELL)
    for z, side in zip(ALCOVE, ("+z", "-z")):
        part.rect(PLASTER, side, z, depth, height, 0.75)
        part.box(FRAME, (10.97, 1.07, z), (0.12, 2.15, 0.1), skip="-y")
    part.box(FRAME, (RIGHT, 2.25, 9.4), (0.3, 0.2, 4.55), soft=0.02)


MODELS = {"Shell": shell, "Windows": windows, "Doors": doors, "Acoustics": acoustics, "near-wall": near_wall,
          "slat-panel": slat_panel, "ceiling": ceiling, "right-gallery": gallery, "storage-alcove": storage_alcove}
