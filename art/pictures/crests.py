"""The shields that a player can choose, and the clubs' crests."""
from collections import namedtuple

import emblems
from emblems import CUT, INK, LIGHT, MARK, drawn
from svg import circle, gradient, group, line, mixed, placed, rect, shape, tag

# `middle` is the height at which the game puts an emblem.
Shield = namedtuple("Shield", "outline middle")
HEATER = Shield("M9 7H91V52C91 74 72 88 50 96 28 88 9 74 9 52Z", 46.5)
ROUNDEL = Shield(circle(50, 49, 46), 48.8)
PENNANT = Shield("M8 6H92V66L50 96 8 66Z", 44.4)
SCALLOP = Shield("M9 9C26 13 38 11 50 3 62 11 74 13 91 9 98 48 90 80 50 97 10 80 2 48 9 9Z", 46.5)
HEXAGON = Shield("M50 3 93 24V75L50 96 7 75V24Z", 49.7)
GABLE = Shield("M26 5H74Q78 16 92 17V54C92 76 70 86 50 96 30 86 8 76 8 54V17Q22 16 26 5Z", 47.3)
SHIELDS = (HEATER, ROUNDEL, PENNANT, SCALLOP, HEXAGON, GABLE)

HALF = "M50 0H100V100H50Z"
SASH = "M0 100 100 0V100Z"
STRIPES = "".join(f"M{x} 0h12v100h-12Z" for x in (20, 44, 68))
CHEVRON = "M0 36 50 66 100 36V100H0Z"
QUARTERS = "M50 0H100V48H0V100H50Z"
RAYS = "M50 48 40 -10H60ZM50 48 40 110H60ZM50 48 -10 38V58ZM50 48 110 38V58Z" \
       "M50 48 0 14 14 -2ZM50 48 100 14 86 -2ZM50 48 0 84 14 100ZM50 48 100 84 86 100Z"

# The colours are those of the club's kit.
Club = namedtuple("Club", "shield division field accent emblem")
# The player's, until another crest is chosen.
FIRST_CLUB = Club(GABLE, HALF, "#1F5FC4", "#FFC430", emblems.ANCHOR)
RIVALS = {
    "local_club": Club(HEATER, STRIPES, "#6B1F26", "#F3E3C3", emblems.STAR),
    "river_hawks": Club(SCALLOP, SASH, "#245570", "#38DED3", emblems.RIVER_HAWK),
    "heavy_hitters": Club(ROUNDEL, RAYS, "#AD3328", "#FF9A2E", emblems.FIREBALL),
    "floor_defense": Club(ROUNDEL, CHEVRON, "#2368AB", "#63F3F0", emblems.WAVE),
    "thunder": Club(HEXAGON, RAYS, "#3B2F7A", "#FFD83A", emblems.THUNDER),
    "foxes": Club(PENNANT, HALF, "#8F3A18", "#FFA23F", emblems.FOX),
    "net_wall": Club(GABLE, STRIPES, "#3A4651", "#80DFD9", emblems.BEAR),
    "vipers": Club(SCALLOP, CHEVRON, "#285338", "#BFFF34", emblems.COBRA),
    "guardians": Club(HEATER, QUARTERS, "#214E70", "#EFD080", emblems.TOWER),
    "falcons": Club(PENNANT, CHEVRON, "#7A293D", "#FF726D", emblems.FALCON),
    "storm": Club(HEATER, SASH, "#31366B", "#9AEBFF", emblems.STORM),
    "shadows": Club(HEXAGON, HALF, "#2E3147", "#BE91FF", emblems.HOOD),
    "titans": Club(GABLE, RAYS, "#3A3F47", "#FFC947", emblems.HELMET),
    "phoenix": Club(SCALLOP, RAYS, "#AC3A47", "#FFAF45", emblems.PHOENIX),
    "quick_tempo": Club(ROUNDEL, QUARTERS, "#146C71", "#54F6B2", emblems.CYCLONE),
    "wolves": Club(HEATER, HALF, "#536777", "#DCECF8", emblems.WOLF),
    "dragons": Club(GABLE, SASH, "#8C2731", "#FFCE58", emblems.DRAGON),
    "monarchs": Club(SCALLOP, STRIPES, "#612D78", "#F6B7EB", emblems.CROWN),
    "balanced_finalist": Club(HEXAGON, CHEVRON, "#205842", "#B9FFDA", emblems.APEX),
}


def inset(shield, size, *content):
    return group(*content, transform=f"translate(50 {shield.middle}) scale({size}) translate(-50 {-shield.middle})")


def divided(shield, division, opacity):
    """Darkens a part of the field."""
    return tag("clipPath", shape(shield.outline, "#000"), id="field") + \
        shape(division, "#000", opacity=opacity, clip_path="url(#field)")


def white_shield(shield):
    """Its greys become darker tones of the tint."""
    return shape(shield.outline, "#FFFFFF", stroke="#FFFFFF", stroke_width=2) + \
        inset(shield, 0.89, divided(shield, HALF, 0.1), line(shield.outline, "#B0B0B0", 2.4))


def white_emblem(strokes):
    mask = tag("mask", drawn(strokes, {INK: "#FFF", LIGHT: "#FFF", CUT: "#000", MARK: "#000"}), id="figure")
    return placed(50, 50, 97, mask, rect(-5, -5, 110, 110, "#FFF", mask="url(#figure)"))


def club_crest(club):
    shield, dark = club.shield, mixed(club.field, "#05070F", 0.75)
    colours = {INK: club.accent, LIGHT: "#FFFBF0", MARK: "#FFFBF0", CUT: dark}
    return "".join((
        gradient("cloth", mixed(club.field, "#FFFFFF", 0.12), mixed(club.field, dark, 0.25)),
        gradient("rim", mixed(club.accent, "#FFFFFF", 0.4), club.accent, mixed(club.accent, dark, 0.25)),
        shape(shield.outline, "url(#rim)", stroke=dark, stroke_width=3),
        inset(shield, 0.87, shape(shield.outline, "url(#cloth)"), divided(shield, club.division, 0.2),
              line(shield.outline, dark, 2)),
        placed(50, shield.middle + 0.5, 64, drawn(club.emblem, dict.fromkeys(colours, dark), swell=7),
               drawn(club.emblem, colours)),
    ))
