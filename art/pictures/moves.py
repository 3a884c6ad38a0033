"""The warm-up's pictures: an athlete in each move, and what is printed on the floor, the carts and above them."""
from math import acos, cos, degrees, hypot, atan2, radians, sin

from svg import circle, group, line, rect, shape, tag

WHITE, FAR, GOLD, NAVY = "#FFFFFF", "#8FB8F5", "#FFC430", "#0B1F47"
EDGE = 2.4

TORSO, NECK, ARM, FOREARM, THIGH, SHIN, FOOT = 19, 11.5, 12.5, 13, 16, 16, 6


def at(start, angle, length):
    """Angles run clockwise from straight up, in degrees."""
    return start[0] + sin(radians(angle)) * length, start[1] - cos(radians(angle)) * length


def limb(start, end, first, last, colour=WHITE):
    """Tapers from one radius to the other, and keeps clear of what it covers."""
    along = degrees(atan2(end[1] - start[1], end[0] - start[0]))
    lean = degrees(acos((first - last) / hypot(end[0] - start[0], end[1] - start[1])))

    def rim(middle, radius, angle):
        return f"{middle[0] + radius * cos(radians(angle)):.2f} {middle[1] + radius * sin(radians(angle)):.2f}"

    outline = (f"M{rim(start, first, along + lean)}A{first} {first} 0 1 1 {rim(start, first, along - lean)}"
               f"L{rim(end, last, along - lean)}A{last} {last} 0 0 1 {rim(end, last, along + lean)}Z")
    return shape(outline, colour)


def edged(*parts):
    """One silhouette with a dark edge."""
    return group(*parts, stroke=NAVY, stroke_width=2 * EDGE) + group(*parts)


def arm(shoulder, upper, lower, colour=WHITE):
    elbow = at(shoulder, upper, ARM)
    return edged(limb(shoulder, elbow, 3.9, 3.1, colour), limb(elbow, at(elbow, lower, FOREARM), 3.1, 2.5, colour))


def leg(hip, thigh, shin, foot, colour=WHITE):
    knee = at(hip, thigh, THIGH)
    ankle = at(knee, shin, SHIN)
    return edged(limb(hip, knee, 5.2, 4, colour), limb(knee, ankle, 4, 2.7, colour),
                 limb(ankle, at(ankle, foot, FOOT), 2.8, 2.3, colour))


def athlete(hip, torso, head, arms, legs):
    """Seen from the side, looking right. The far arm and leg come first."""
    shoulder = at(hip, torso, TORSO)
    middle = at(shoulder, head, NECK)
    return (arm(shoulder, *arms[0], FAR) + leg(hip, *legs[0], FAR) + leg(hip, *legs[1])
            + edged(limb(hip, shoulder, 5.6, 6.6)) + edged(shape(circle(*middle, 6.4), WHITE)) + arm(shoulder, *arms[1]))


def ball(x, y, radius=8.5):
    seams = "M-1-9.5C-5-3-4 3 1 9.500M-9.500 1C-5-3-2-4-3.500-2.500M1.500-3.500C5-4 8-2 9.500 1M-3 4C-6 4-7.500 5-8 6.500"
    return group(edged(shape(circle(0, 0, 10), GOLD)), line(seams, NAVY, 1.7), transform=f"translate({x} {y}) scale({radius / 10})")


def floor(left, right):
    return line(f"M{left} 96.500H{right}", FAR, 3)


def side_net(x, top):
    return line(f"M{x} {top + 2}V96.500", FAR, 3) + line(f"M{x} {top}V{top + 13}", WHITE, 5)


def blocker():
    """Seen from behind the own court, with the net ahead."""
    meshes = "".join(f"M{x} 50V76" for x in range(8, 97, 12)) + "M4 59H96M4 68H96"
    net = line(meshes, FAR, 1.6) + line("M4 76H96", FAR, 2.4) + line("M4 49H96", WHITE, 4.6)
    arms = "".join(arm((50 + 7 * side, 45), side * 24, side * 4) for side in (-1, 1))
    legs = "".join(edged(limb((50 + 4 * side, 70), (50 + 7 * side, 83), 5.2, 4),
                         limb((50 + 7 * side, 83), (50 + 6 * side, 94), 4, 2.8)) for side in (-1, 1))
    back = edged(limb((46, 47), (48, 69), 6.6, 5.6), limb((54, 47), (52, 69), 6.6, 5.6))
    return net + legs + back + arms + edged(shape(circle(50, 33, 6.6), WHITE)) + ball(50, 11)


def grown(size, *parts):
    """From the middle of the floor."""
    return group(*parts, transform=f"translate(50 96.500) scale({size}) translate(-50 -96.500)")


MOVES = {
    "serve": floor(10, 90) + grown(1.1, athlete(
        (42, 59.5), 354, 12, [(44, 32), (286, 4)], [(158, 184, 90), (198, 208, 100)]) + ball(71, 19)),
    "pass": floor(6, 94) + grown(1.3, athlete(
        (36, 68), 38, 30, [(118, 106), (124, 110)], [(92, 196, 90), (126, 214, 95)]) + ball(79, 44)),
    "set": floor(14, 86) + grown(1.1, athlete(
        (43, 64.5), 358, 4, [(78, 350), (64, 346)], [(146, 200, 90), (170, 210, 95)]) + ball(54, 17.5)),
    "spike": side_net(92, 36) + grown(1.08, athlete(
        (35, 59), 16, 350, [(108, 66), (40, 52)], [(168, 236, 215), (196, 264, 240)]) + ball(72, 21.5)),
    "block": blocker(),
    "dive": floor(4, 96) + grown(1.04, athlete(
        (35, 76), 72, 40, [(84, 88), (100, 95)], [(282, 352, 0), (260, 324, 330)]) + ball(86.5, 65)),
}


def footprint():
    """A right sole, its toe at the top."""
    sole = "M2-38C13-38 18-28 16.500-15C15-4 10 1 10 10C10 19 9 28 0 28C-9 28-10 19-10 10C-10-1-13-6-13-17C-13-30-8-38 2-38Z"
    treads = line("M-6-25H10M-7-15H10M-6-5H8M-4 15H4", NAVY, 3)
    return edged(shape(sole, WHITE)) + treads


# Worn paint: on an opaque one, an athlete seems to wear huge white shoes.
FOOTPRINTS = group(group(footprint(), transform="translate(73 55) rotate(6)")
                   + group(footprint(), transform="translate(27 55) rotate(-6) scale(-1 1)"), opacity=0.4)
# 220 by 99.
ARROW = edged(shape("M122 10 208 49.500 122 89V65H78V34H122Z", WHITE), shape("M44 34H66V65H44ZM18 34H32V65H18Z", WHITE))
# 100 by 62; it points down at what it marks.
CHEVRON = edged(shape("M12 8 50 32 88 8V30L50 54 12 30Z", GOLD))
# 64 by 64, a mesh of which many stand side by side.
MESH = line("M-9-9 73 73M73-9-9 73", WHITE, 5)
