"""What stands beside the arena's court. Officials and reserves look along -x."""
from itertools import product

from arena_building import lit_face
from arena_plan import *
from shapes import Vec, steps

BALL = (BALL_WHITE, BALL_BLUE, BALL_ORANGE)


def bottle(part, at):
    profile = [(0.034, 0), (0.036, 0.14), (0.032, 0.18), (0.014, 0.2), (0.014, 0.235), (0, 0.235)]
    part.lathe([BOTTLE] * 3 + [PLASTIC] * 2, at, profile, 7)


def scorers_table(model, top=0.79):
    """Its lit front takes the colour of the boards."""
    part, things = model["Table"], model["Table things"]
    part.box(LAMINATE, (0, top - 0.02, 0), (0.76, 0.04, 2.72), soft=0.012)
    bars = [-1, -0.9, -0.82, -0.75, -0.69, -0.65, 0.5, 0.54, 0.6, 0.67, 0.75, 0.85]
    lit_face(model, LED_FACE, 1.28, (0.15, 0.71), bars, 0.2, lambda z, y: (-0.35, y, z), (-1, 0, 0))
    part.box(GRAPHITE, (-0.31, 0.38, 0), (0.05, 0.74, 2.66), skip="-y")
    part.box(ALUMINIUM, (-0.34, 0.735, 0), (0.04, 0.03, 2.68), skip="+x")
    part.box(KICK, (-0.335, 0.07, 0), (0.04, 0.14, 2.68), skip="+x-y")
    for side in (-1, 1):
        part.box(GRAPHITE, (0.02, 0.38, 1.31 * side), (0.66, 0.76, 0.04), skip="-y+y")
    for z in (-0.85, 0, 0.85):
        things.box(PLASTIC, (0.12, top + 0.2, z), (0.03, 0.34, 0.54), soft=0.008, roll=-10)
        things.box(SCREEN, Vec(0.017, 0, 0).turned(roll=-10) + (0.12, top + 0.2, z), (0.004, 0.3, 0.5), skip="-x",
                   roll=-10)
        things.box(ALUMINIUM, (0.1, top + 0.01, z), (0.16, 0.02, 0.2), skip="-y")
        things.box(PLASTIC, (0.27, top + 0.01, z), (0.14, 0.02, 0.4), skip="-y")
        bottle(things, (-0.12, top, z + 0.36))
    things.box(LAMINATE, (0.2, top + 0.004, 0.43), (0.3, 0.008, 0.21), skip="-y", yaw=8)
    things.rod(PLASTIC, (-0.1, top, -0.42), (0.08, top + 0.27, -0.42), 0.008, 4)
    things.rod(PLASTIC, (0.08, top + 0.27, -0.42), (0.14, top + 0.31, -0.42), 0.02, 5)


def officials_chair(model):
    part = model["Chair"]
    part.box(FABRIC, (0, 0.46, 0), (0.46, 0.08, 0.46), soft=0.03)
    part.box(FABRIC, (0.225, 0.78, 0), (0.06, 0.46, 0.43), soft=0.026, roll=-8)
    part.box(PLASTIC, (0.24, 0.56, 0), (0.03, 0.26, 0.07), skip="-y+y")
    part.rod(CHROME, (0, 0.07, 0), (0, 0.42, 0), 0.025, 6)
    for i in range(5):
        foot = Vec(0.29, 0.07, 0).turned(yaw=72 * i)
        part.rod(CHROME, (0, 0.1, 0), foot, 0.016, 4)
        part.lathe(PLASTIC, foot, [(0, -0.02), (0.032, -0.02), (0.032, 0.02), (0, 0.02)], 6, "z")


def team_bench(model, seats=5, pitch=0.58):
    """Runs from the scorers outwards; the game mirrors the other team's."""
    part, first = model["Bench"], 0.35
    last = first - pitch * (seats - 1)
    middle = (first + last) / 2
    part.box(GRAPHITE, (0, 0.36, middle), (0.09, 0.08, pitch * seats), soft=0.01)
    for z in (first - 0.12, middle, last + 0.12):
        part.box(GRAPHITE, (0, 0.18, z), (0.07, 0.32, 0.06), skip="-y+y")
        part.box(GRAPHITE, (0, 0.02, z), (0.5, 0.04, 0.07), soft=0.01, skip="-y")
    for i in range(seats):
        z = first - pitch * i
        part.box(SHELL, (-0.02, 0.435, z), (0.46, 0.05, 0.5), soft=0.022)
        part.box(SHELL, (0.235, 0.64, z), (0.05, 0.42, 0.49), soft=0.022, roll=-10)
        part.box(LAMINATE, Vec(-0.028, 0.13, 0).turned(roll=-10) + (0.235, 0.64, z), (0.004, 0.05, 0.3), skip="+x",
                 roll=-10)
        bottle(model["Bench things"], (-0.33, 0, z + 0.2))
    model["Bench things"].box(TOWEL, (-0.02, 0.475, last), (0.3, 0.04, 0.36), soft=0.016, skip="-y", yaw=7)
    model["Bench things"].box(TOWEL, (0.24, 0.8, first - pitch), (0.1, 0.2, 0.3), soft=0.02, roll=-10)


def ball_cart(model, half=0.27, bed=0.3, rim=0.9):
    """The game heaps balls between its bed and a little above its rim."""
    part = model["Cart"]
    for x, z in product((-half, half), repeat=2):
        part.rod(GALVANISED, (x, 0.1, z), (x, rim, z), 0.014, 6)
        part.lathe(PLASTIC, (x, 0.05, z), [(0, -0.02), (0.05, -0.02), (0.05, 0.02), (0, 0.02)], 8, "z")
    for side, y in product((-half, half), (bed, 0.5, 0.7, rim)):
        part.rod(GALVANISED, (side, y, -half), (side, y, half), 0.01, 5)
        part.rod(GALVANISED, (-half, y, side), (half, y, side), 0.01, 5)
    for side, along in product((-half, half), steps(-half, half, 7)[1:-1]):
        part.rod(GALVANISED, (side, bed, along), (side, rim, along), 0.005, 3)
        part.rod(GALVANISED, (along, bed, side), (along, rim, side), 0.005, 3)
    part.box(PLASTIC, (0, bed, 0), (2 * half, 0.02, 2 * half))


def cart_ball(model):
    """As wide as 1; the game makes it a ball's size."""
    model["Ball"].ball(BALL, (0, 0, 0), 0.5)


def speaker(model):
    """A loudspeaker on a stand, looking along -z."""
    part = model["Speaker"]
    for i in range(3):
        part.rod(PLASTIC, (0, 0.35, 0), Vec(0.42, 0.02, 0).turned(yaw=120 * i + 30), 0.014, 4)
    part.rod(PLASTIC, (0, 0.1, 0), (0, 1.1, 0), 0.02, 6)
    part.box(GRAPHITE, (0, 1.45, 0), (0.42, 0.7, 0.36), soft=0.03)
    for y, radius in ((1.3, 0.15), (1.63, 0.07)):
        part.lathe([ALUMINIUM, PLASTIC, PLASTIC], (0, y, 0),
                   [(radius, -0.18), (radius * 0.92, -0.192), (radius * 0.3, -0.183), (0, -0.188)], 14, "z")


MODELS = {"Courtside/ScorersTable": scorers_table, "Courtside/OfficialsChair": officials_chair,
          "Courtside/TeamBench": team_bench}
LOOSE = {"BrimvaleArt/Courtside/BallCart": ball_cart, "BrimvaleArt/Ball/BallCartBall": cart_ball,
         "DownloadedArt/speaker": speaker}
