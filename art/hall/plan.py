"""The gym's measures and its surfaces, on which all of its models agree with the game."""

LEFT, RIGHT, NEAR, FAR, ROOF = -11.3, 11.0, -30.1, 18.5, 10.7
# The near wall's finish stands in front of the building's end: there the game hangs its clock and flags.
NEAR_FACE = -29.8
PAD_TOP = 2.3
WINDOW_BAYS = [3.5 * i - 28.5 for i in range(13)]
PILLARS = [3.5 * i - 26.75 for i in range(10)]
BEAMS = [3.5 * i - 26.75 for i in range(13)]
LAMP_ROWS = (-7.2, -2.4, 2.4, 7.2)
LAMP_BAYS = [3.5 * i - 28.5 for i in range(14)]
DOORS = (-8.5, 8.5)
ALCOVE = (7.2, 11.6)

# The game paints a surface by its name. The colours here are for the light that bounces off it, and for other tools.
PALETTE = {}


def surface(name, *colour):
    PALETTE["Local " + name] = colour
    return "Local " + name


NAVY = surface("navy", 0.065, 0.12, 0.22)
TIMBER = surface("timber", 0.28, 0.23, 0.2)
PLASTER = surface("plaster", 0.42, 0.5, 0.6)
FRAME = surface("frame", 0.56, 0.62, 0.7)
METAL = surface("window metal", 0.42, 0.47, 0.54)
SHADOW = surface("acoustic shadow", 0.07, 0.08, 0.1)
STEEL = surface("steel", 0.055, 0.063, 0.074)
GOLD = surface("gold", 0.84, 0.57, 0.15)
CERAMIC = surface("ceramic", 0.46, 0.45, 0.42)
LEAF = surface("leaf", 0.14, 0.29, 0.025)
PAPER = surface("paper", 0.84, 0.82, 0.72)
ORANGE = surface("orange", 0.95, 0.38, 0.08)
CLOTH = surface("cloth", 0.085, 0.14, 0.24)
DIFFUSER = surface("diffuser", 1, 0.93, 0.8)
HALO = surface("halo", 1, 0.82, 0.55)

# Factors for the light on surfaces that would be nearly black in what really reaches them.
LIFTED = {NAVY: (1.8, 2, 2.6, 1), CLOTH: (2, 2.3, 3, 1)}
