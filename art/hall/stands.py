"""The bleachers. Their seats lie where the game seats its supporters and stops the loose ball."""
from plan import *
from shapes import Vec, steps

CELL = 1.75
SIDE_STAND = (-4.78, 8.1)
AISLES = (4, 13, 22)


def seat(part, at, width, depth, yaw=0):
    """Looks along -z; `at` is the middle of its pan."""
    part.box(NAVY, at, (width, 0.07, depth), skip="-y", yaw=yaw)
    part.box(NAVY, Vec(0, 0.11, depth / 2 - 0.015).turned(yaw) + at, (width, 0.2, 0.05), skip="-y", yaw=yaw)


def sloping_rail(part, front, back, posts):
    """A handrail and a knee rail over the steps between two feet."""
    front, back = Vec(*front), Vec(*back)
    for height, radius in ((0.95, 0.022), (0.5, 0.012)):
        part.rod(METAL, front + (0, height, 0), back + (0, height, 0), radius)
    for share in steps(0, 1, posts):
        foot = front + (back - front) * share
        part.rod(METAL, foot - (0, 0.1, 0), foot + (0, 0.95, 0), 0.017)


def far_bleachers(model):
    stairs, half = model["Far bleacher steps"], 7.46
    for row in range(5):
        top, front = 0.15 + 0.18 * row, 16.4 + 0.4 * row
        stairs.rect(CERAMIC, "-z", front, (-half, half), (max(0, top - 0.18), top), CELL)
        stairs.rect(CERAMIC, "+y", top, (-half, half), (front, front + 0.4), CELL)
        stairs.box(GOLD, (0, top - 0.012, front - 0.002), (2 * half, 0.024, 0.012), skip="+z")
        for x, side in ((-half, "-x"), (half, "+x")):
            stairs.rect(CERAMIC, side, x, (0, top), (front, front + 0.4))
        for column in range(31):
            seat(model["Far bleacher cushions"], (0.48 * column - 7.2, top + 0.31, front + 0.16), 0.42, 0.3)
        supports = model["Far bleacher supports"]
        supports.box(STEEL, (0, top + 0.25, front + 0.2), (14.8, 0.05, 0.05))
        for x in steps(-7.2, 7.2, 7):
            supports.box(STEEL, (x, top + 0.12, front + 0.2), (0.05, 0.24, 0.05), skip="-y+y")


def slot_z(slot):
    return 0.56 * slot - 4.5


def side_row(model, row):
    stairs, supports = model["Bleacher steps"], model["Bleacher supports"]
    top, front = 0.15 + 0.24 * row, -8.55 - 0.4 * row
    stairs.rect(CERAMIC, "+x", front, (max(0, top - 0.24), top), SIDE_STAND, CELL)
    stairs.rect(CERAMIC, "+y", top, (front - 0.4, front), SIDE_STAND, CELL)
    for z, side in zip(SIDE_STAND, ("-z", "+z")):
        stairs.rect(NAVY, side, z, (front - 0.4, front), (0, top))
    for slot in range(23):
        if slot in AISLES:
            stairs.box(GOLD, (front - 0.02, top + 0.003, slot_z(slot)), (0.04, 0.008, 0.5), skip="-y")
        else:
            seat(model["Bleacher cushions"], (front - 0.19, top + 0.38, slot_z(slot)), 0.5, 0.34, yaw=-90)
    for first, last in ((0, 3), (5, 12), (14, 21)):
        middle, length = slot_z((first + last) / 2), 0.56 * (last - first) + 0.4
        supports.box(STEEL, (front - 0.22, top + 0.32, middle), (0.05, 0.05, length))
        for z in (slot_z(first), middle, slot_z(last)):
            supports.box(STEEL, (front - 0.22, top + 0.15, z), (0.05, 0.3, 0.05), skip="-y+y")


def side_bleachers(model):
    """Stands on the left, and once more, turned, behind the near end."""
    for row in range(6):
        side_row(model, row)
    for i, slot in enumerate(AISLES[:2]):
        z = slot_z(slot) + 0.24
        sloping_rail(model[f"Bleacher aisle handrail {i}"], (-8.6, 0.15, z), (-10.7, 1.35, z), 2)
    for i, z in enumerate((SIDE_STAND[0] + 0.02, SIDE_STAND[1] - 0.02)):
        sloping_rail(model[f"Bleacher rail infill {i}"], (-8.6, 0.1, z), (-10.9, 1.45, z), 5)


def near_stand_rail(model):
    part = model["Near stand rail"]
    for height, radius in ((2.4, 0.022), (2.15, 0.012)):
        part.rod(METAL, (-6.45, height, -17.44), (6.45, height, -17.44), radius)
    for x in steps(-6.45, 6.45, 10):
        part.rod(METAL, (x, 1.85, -17.44), (x, 2.4, -17.44), 0.017)


def near_stand_back(model):
    part = model["Near stand back"]
    part.box(NAVY, (0, 0.95, -17.44), (12.9, 1.9, 0.06), skip="-y", cell=CELL)
    for x in steps(-5.4, 5.4, 6):
        part.box(GOLD, (x, 1.5, -17.48), (1.9, 0.03, 0.02), skip="+z")


MODELS = {"bleacher-seats": far_bleachers, "left-bleachers": side_bleachers, "bleacher-rails": near_stand_rail,
          "near-stand-back": near_stand_back}
