"""The arena's surfaces, and where the game puts its models."""
from shapes import Vec

SIDE, BACK, ROOF = 16.4, 19.8, 17.7

# The game paints a surface by its name. The colours here are for the light that bounces off it, and for other tools.
PALETTE = {}


def surface(name, *colour):
    PALETTE[name] = colour
    return name


ALUMINIUM = surface("Anodised aluminium", 0.9, 0.91, 0.92)
PLASTIC = surface("Black plastic", 0.15, 0.15, 0.16)
GALVANISED = surface("Galvanised steel", 0.8, 0.81, 0.82)
LAMINATE = surface("Laminate white", 0.93, 0.94, 0.94)
LED_FACE = surface("LED face", 0.11, 0.25, 0.46)
SCREEN = surface("Screen glass", 0.63, 0.77, 0.93)
BOTTLE = surface("Bottle plastic", 0.88, 0.93, 0.98)
CHROME = surface("Chrome", 0.95, 0.95, 0.96)
FABRIC = surface("Seat fabric", 0.2, 0.23, 0.3)
GRAPHITE = surface("Powder-coat graphite", 0.29, 0.3, 0.31)
SHELL = surface("Bench shell near", 0.19, 0.55, 0.81)
TOWEL = surface("Towel", 0.95, 0.95, 0.94)
MODULE = surface("LED module face", 0.35, 0.6, 0.85)
CABINET = surface("Cabinet black", 0.11, 0.12, 0.13)
FOAM = surface("Pad foam PVC", 0.13, 0.13, 0.14)
KICK = surface("Kick rubber", 0.15, 0.15, 0.16)
BOARD = surface("Scoreboard cabinet", 0.11, 0.12, 0.13)
TRIM = surface("Scoreboard trim", 0.77, 0.77, 0.78)
BALL_ORANGE = surface("Game ball orange", 0.56, 0.25, 0.03)
BALL_BLUE = surface("Game ball blue", 0.03, 0.24, 0.56)
BALL_WHITE = surface("Game ball white", 0.8, 0.8, 0.78)
BLOCK = surface("Painted block", 0.045, 0.055, 0.075)
ACOUSTIC = surface("Acoustic fabric", 0.07, 0.1, 0.17)
LIGHT = surface("Opal diffuser", 0.78, 0.89, 0.95)
FASCIA = surface("Perforated fascia", 0.015, 0.025, 0.05)
PAINTED = surface("Painted steel", 0.17, 0.2, 0.26)
PADS = surface("Wall pad vinyl", 0.015, 0.025, 0.05)
TRUSS = surface("Truss aluminium", 0.87, 0.87, 0.88)
SLING = surface("Sling polyester", 0.1, 0.1, 0.12)
HOUSING = surface("Flood housing", 0.12, 0.13, 0.15)
LENS = surface("Flood lens", 1, 0.99, 0.96)
DECK = surface("Roof deck", 0.06, 0.08, 0.1)

# The arena's steel and cloth are nearly black, and the game multiplies all stored light by 8 so that lamps can show
# them at all. What is bright by itself needs only its share of that.
DARK = (BLOCK, ACOUSTIC, FASCIA, PAINTED, PADS, DECK, HOUSING, SLING, BOARD, CABINET)
LIFTED = {name: (0.12, 0.12, 0.12, 1) for name in PALETTE if name not in DARK}

# Each model's origin, in the hall.
ORIGINS = {"Hall/Rig": Vec(0, 1.5, 0), "Hall/FarWall": Vec(0, 0, 3.5), "Hall/IdentityFrame": Vec(0, 0, 3.5),
           "Boards/ScoreboardFrame": Vec(0, 3, 19.77)}
