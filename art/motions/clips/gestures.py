"""Signs to others, ways to take a loss, and stretches."""
from keys import in_turn, key, level, mirror, pose, resting_on
from poses import HANDS_ON_HEAD, HANDS_ON_HIPS, HANDS_ON_KNEES, feet_apart, from_standing

HALF_RAISED = pose(handR=(0.32, -0.25, 0.36))


def greeting():
    outward = pose(handR=(0.66, 0.42, 0.16), wristR=(10, -12), bend=(-2, 0, -5))
    inward = pose(handR=(0.36, 0.52, 0.18), wristR=(20, -12), bend=(-2, 0, -6))
    return from_standing("Greeting", 2.7, [
        key(0.28, HALF_RAISED), *in_turn(0.55, 0.24, 7, outward, inward),
        *in_turn(0.55, 1.45, 2, pose(curlR=0.04, spreadR=1, elbowR=-14, head=(-4, 0, 6), hips=(-0.03, 1.097, 0))),
        key(2.35, HALF_RAISED)])


def beckon():
    reaching = pose(handR=(0.3, -0.2, 0.68), wristR=(-85, -12), curlR=0.1, bend=(7, -14, 0), head=(4, 0, 0))
    drawing = pose(handR=(0.32, 0.1, 0.32), wristR=(-85, 42), curlR=0.45, bend=(-4, -2, 0), head=(-9, 0, 5))
    return from_standing("Beckon", 2.7, [*in_turn(0.5, 0.31, 6, reaching, drawing), key(1.2, hips=(0.02, 1.08, 0))])


def salute():
    at_the_brow = resting_on("head", (0.2, 0.11, 0.1), faces=(-0.45, -0.8, 0.3), fingers=(-0.85, 0.5, 0))
    saluting = pose(handR=at_the_brow, wristR=(22, 0), elbowR=22, curlR=0, bend=(-6, 0, 0), head=(-5, 0, 0),
                    handL=(0.285, -0.68, 0))
    return from_standing("Salute", 2.5, [
        key(0.3, HALF_RAISED), key(0.6, saluting), key(1.45, saluting),
        key(1.68, handR=(0.58, 0.24, 0.4), wristR=(35, -5), elbowR=5),
        key(2.05, handR=(0.42, -0.45, 0.28))])


def look_over_shoulder():
    looking = pose(tilt=(1, 20, -1), bend=(-2, 44, 2), head=(2, 80, 0), look=0.15, hips=(0.03, 1.095, 0), heelL=14,
                   handL=(0.22, -0.63, 0.16))
    return from_standing("LookOverShoulder", 3.0, [
        key(0.35, head=(0, 30, 0), bend=(2, 4, 0)), key(0.95, looking), key(1.9, looking, head=(-4, 88, 0))])


def shake_head():
    left = pose(head=(18, -36, -4), bend=(10, -6, 0))
    return from_standing("ShakeHead", 2.4, [*in_turn(0.35, 0.27, 6, left, mirror(left)),
                                            key(1.0, shrugs=-4, hips=(0, 1.09, -0.015))])


def defeat():
    """Hands to the head, then folded over onto the knees."""
    folded = pose(HANDS_ON_KNEES, hips=(0, 0.95, -0.13), tilt=(48, 0, 0), bend=(28, 0, 0), head=(62, 0, 0))
    return from_standing("Defeat", 4.4, [
        key(0.3, hands=(0.3, -0.06, 0.36)),
        *in_turn(0.65, 0.4, 2, pose(HANDS_ON_HEAD, bend=(-15, 0, 0), head=(-30, 0, 0),
                                    hips=(0, 1.09, 0.04), tilt=(-3, 0, 0))),
        key(1.42, hands=(0.3, -0.06, 0.4)), key(1.85, folded),
        key(2.4, head=(66, 14, 0), bend=(32, 0, 0)), key(2.8, head=(66, -14, 0)), key(3.25, folded),
        key(3.9, hips=(0, 1.08, -0.02), tilt=(6, 0, 0), bend=(12, 0, 0), head=(26, 0, 0),
            hands=level(0.25, -0.66, 0.05))])


def rejected():
    """Appeals with open arms, is refused, and waves it all away."""
    appealing = pose(hands=(0.46, -0.26, 0.44), wrists=(-80, -18), curls=0.1, spreads=1, shrugs=9, tilt=(7, 0, 0),
                     bend=(4, 0, 0), head=(-10, 0, 6))
    return from_standing("Rejected", 3.6, [
        key(0.45, appealing), key(0.72, hands=(0.46, -0.33, 0.42)), key(1.0, appealing, hands=(0.5, -0.22, 0.44)),
        key(1.5, handR=(0.26, 0.2, 0.3), wristR=(60, -35), handL=(0.28, -0.62, 0.1), wristL=(10, 5), tilt=(-1, 0, 0),
            bend=(-7, 0, 0), head=(-12, -8, 0), shrugs=2),
        key(1.78, handR=(0.42, -0.48, 0.42), wristR=(70, 42), tilt=(4, -12, 0), bend=(15, -18, 0), head=(30, -42, 0),
            hips=(-0.04, 1.07, 0)),
        key(2.3, hands=level(0.25, -0.68, 0.02), wrists=(20, 8), curls=0.3, bend=(21, -14, 0), head=(42, -30, 0),
            shrugs=-5),
        key(2.9, bend=(17, -6, 0), head=(36, -12, 0))])


def stretch_side():
    to_the_left = pose(HANDS_ON_HIPS, handR=(0.02, 0.72, 0.05), wristR=(-30, 15), elbowR=0, curlR=0.1,
                       hips=(0.08, 1.085, 0), tilt=(0, 0, -7), bend=(-2, 0, -32), look=0.2)
    further = pose(to_the_left, bend=(-2, 0, -40), hips=(0.095, 1.08, 0))
    return from_standing("StretchSide", 5.6, [
        *feet_apart(0.5, 4.95), key(0.5, handR=(0.8, 0.05, 0.2)), key(1.15, to_the_left), key(1.9, further),
        key(2.75, hands=(0.78, 0.05, 0.22), elbows=0),
        key(3.6, mirror(to_the_left)), key(4.35, mirror(further)), key(5.05, handL=(0.8, 0.0, 0.2))])


def stretch_down():
    """Up tall, then down to the toes on straight legs."""
    folded = pose(hips=(0, 1.075, -0.17), tilt=(92, 0, 0), bend=(56, 0, 0), look=0, head=(8, 0, 0),
                  hands=level(0.16, -0.6, -0.08), wrists=(70, 0), curls=0.1)
    return from_standing("StretchDown", 5.2, [
        key(0.45, hands=(0.28, -0.1, 0.55)),
        key(1.0, hands=(0.17, 0.79, 0.08), hips=(0, 1.13, 0.03), tilt=(-2, 0, 0), bend=(-12, 0, 0), head=(-22, 0, 0),
            curls=0.05, wrists=(30, 0)),
        key(1.65, hands=(0.2, 0.42, 0.6), hips=(0, 1.09, -0.1), tilt=(46, 0, 0), bend=(14, 0, 0)),
        *in_turn(2.3, 0.36, 4, folded, pose(folded, tilt=(86, 0, 0), bend=(50, 0, 0))),
        key(4.3, hips=(0, 1.07, -0.08), tilt=(26, 0, 0), bend=(34, 0, 0), hands=level(0.24, -0.67, 0.02), look=0.3)])


CLIPS = [greeting(), beckon(), salute(), look_over_shoulder(), shake_head(), defeat(), rejected(), stretch_side(),
         stretch_down()]
