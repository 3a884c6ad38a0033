"""How athletes stand about in the menus: glad, beaten, tired or waiting. All are loops."""
from keys import by_hips, in_turn, key, level, mirror, pose, resting_on
from poses import HANDS_ON_HIPS, breathing, idling

ON_THE_RIGHT_LEG = pose(hips=(0.06, 1.092, 0), tilt=(0, -5, -5))
HANGING_ARMS = pose(hands=level(0.27, -0.68, 0.03), wrists=(25, 8), curls=0.25)


def happy():
    """Bobs from side to side with loose, lifted fists."""
    sway = pose(hips=(0.06, 1.04, 0), tilt=(2, 8, -5), bend=(-2, 6, 9), head=(-4, 6, 7), heelL=16, heelR=0,
                handL=(0.2, -0.26, 0.34), handR=(0.33, -0.42, 0.17))
    return idling("HappyIdle", 2.4, [
        key(0, curls=0.7), *in_turn(0, 0.6, 4, sway, mirror(sway)),
        *in_turn(0.3, 0.6, 4, pose(hips=(0, 1.1, 0), heels=5))])


def happy_other():
    """Rocks onto the toes, chin up, swinging both arms."""
    ahead = pose(hips=(0, 1.15, 0.05), tilt=(-1, 0, 0), bend=(-8, 0, 0), heels=24, hands=(0.17, -0.5, 0.42))
    behind = pose(hips=(0, 1.07, -0.03), tilt=(5, 0, 0), bend=(-3, 0, 0), heels=0, hands=(0.33, -0.63, -0.2))
    return idling("HappyIdleOther", 3.2, [
        *in_turn(0, 0.8, 4, behind, ahead), *in_turn(0, 1.6, 2, pose(head=(-8, 16, 5)), pose(head=(-10, -16, -5)))])


def slumped():
    return idling("SadIdle", 5.0, [
        key(0, HANGING_ARMS, hips=(0.01, 1.08, 0.01), tilt=(-2, 0, 0), head=(46, -6, 0)),
        key(2.4, hips=(-0.025, 1.075, 0.01), head=(52, 9, -4)),
        *breathing(5.0, (27, 0, 0), 2, depth=2.5)])


def hands_on_hips_and_head_down():
    return idling("SadIdleOther", 5.0, [
        key(0, HANDS_ON_HIPS, ON_THE_RIGHT_LEG, head=(44, 0, 0)),
        *in_turn(1.2, 0.38, 4, pose(head=(44, -17, 0)), pose(head=(44, 17, 0))),
        key(3.0, hips=(0.04, 1.092, -0.01), head=(48, 0, 0)),
        *breathing(5.0, (19, 3, 5), 2, depth=2)])


def face_in_hand():
    over_the_eyes = resting_on("head", (0.015, 0.12, 0.12), faces=(-0.1, 0, -1), fingers=(-0.35, 1, 0))
    return idling("SadIdleThird", 5.0, [
        key(0, HANDS_ON_HIPS, mirror(ON_THE_RIGHT_LEG), handR=over_the_eyes, wristR=(-80, -6), elbowR=0,
            curlR=0.25, spreadR=0.7, head=(22, 0, 0), look=0),
        key(1.6, head=(25, -7, 0)),
        key(2.5, hips=(-0.035, 1.09, 0), head=(25, 6, 0)),
        *breathing(5.0, (20, 0, -4), 2, depth=2.5)])


def hands_behind_head():
    """The hands pull the head down, and the elbows close round it."""
    behind = resting_on("head", (0.085, 0.15, -0.125), faces=(-0.6, -0.1, 1), fingers=(-0.9, 0.45, -0.55))
    return idling("SadIdleFourth", 5.0, [
        key(0, hips=(0.015, 1.085, -0.01), tilt=(3, 0, 0), hands=behind, elbows=-12, wrists=(-35, 18), look=0.3,
            head=(26, 6, 0)),
        key(1.4, head=(32, -5, 0), elbows=-20),
        key(3.0, hips=(-0.02, 1.09, 0), tilt=(1, -7, 1), head=(16, -6, 0), elbows=-2),
        *breathing(5.0, (17, 0, 0), 2, depth=3.5)])


def out_of_breath():
    """The chest heaves, and the back of a hand wipes the brow."""
    def on_the_brow(out):
        return resting_on("head", (out, 0.205, 0.14), faces=(0.2, -0.2, 1), fingers=(-1, 0.3, 0.1))
    hanging = pose(hands=level(0.31, -0.66, 0.05), wrists=(10, 5), elbows=0)
    return idling("BreathingIdle", 6.3, [
        key(0, hanging, hips=(0, 1.07, -0.04), tilt=(10, 0, 0), look=0.45, head=(4, 0, 0)),
        key(2.0, hanging, hips=(0.02, 1.075, -0.03), head=(-14, 8, 0)),
        key(2.55, handR=(0.24, -0.12, 0.38), handL=hanging["handL"]),
        key(3.0, handR=on_the_brow(-0.06), wristR=(75, -10), elbowR=14, head=(10, 6, 0)),
        key(3.7, handR=on_the_brow(0.12), wristR=(75, -10), head=(6, -14, 0)),
        key(4.15, handR=(0.44, -0.14, 0.3)), key(4.7, hanging),
        *breathing(6.3, (8, 0, 0), 6, depth=5)])


def looking_around():
    right = pose(head=(-2, 62, 0), bend=(1, 20, 0), tilt=(1, 8, -1), hips=(0.025, 1.097, 0))
    return idling("LookAroundIdle", 6.0, [
        key(0.5, head=(0, 0, 0), bend=(2, 0, 0)), key(1.2, right), key(2.2, right, head=(-8, 56, 0)),
        key(3.3, mirror(right)), key(4.5, mirror(right), head=(-10, -54, 0)), key(5.3, head=(0, 0, 0), bend=(2, 0, 0))])


def looking_afar():
    """A hand shades the eyes."""
    shading = resting_on("head", (0.04, 0.175, 0.16), faces=(0, -1, 0), fingers=(-1, 0.12, 0.1))
    return idling("LookingIdle", 5.0, [
        key(0, HANDS_ON_HIPS, handR=shading, wristR=(-12, 34), elbowR=26, curlR=0.1, look=0, head=(-4, 0, 0),
            hips=(0.02, 1.09, -0.02), tilt=(6, 8, 0), bend=(0, 18, 0)),
        key(2.5, hips=(-0.02, 1.09, -0.02), tilt=(6, -8, 0), bend=(0, -20, 0))])


def shifting_weight():
    right = pose(hips=(0.085, 1.085, 0), tilt=(0, -9, -8), bend=(2, 6, 12), head=(2, 8, -4), heelL=20, heelR=0,
                 handR=level(0.36, -0.64, 0.0), handL=level(0.27, -0.66, 0.1))
    return idling("WeightShiftIdle", 6.0, [
        key(0, right), key(2.0, right, hips=(0.095, 1.082, 0.005)), key(3.0, mirror(right)),
        key(5.0, mirror(right), hips=(-0.095, 1.082, 0.005))])


def chatting():
    offering = pose(handR=(0.36, -0.36, 0.36), wristR=(-65, -15), head=(-4, 6, 4), bend=(0, -5, 0))
    stressing = pose(handR=(0.22, -0.45, 0.33), wristR=(-15, 8), head=(8, 2, 0), bend=(4, -2, 0))
    return idling("Chatting", 6.0, [
        key(0, ON_THE_RIGHT_LEG, curls=0.2, spreads=0.6, handL=by_hips(0.26, 0.0, 0.1)),
        *in_turn(0.5, 0.4, 5, offering, stressing),
        key(2.2, handL=by_hips(0.26, 0.0, 0.1), wristL=(8, 6), shrugs=0, hips=(0.05, 1.092, 0)),
        key(2.9, hands=(0.42, -0.36, 0.3), wrists=(-75, -18), shrugs=11, head=(-3, -6, -9), bend=(-3, 0, 0)),
        key(3.5, mirror(ON_THE_RIGHT_LEG), hands=(0.24, -0.46, 0.3), wrists=(-25, 4), shrugs=0),
        *in_turn(3.9, 0.36, 4, mirror(offering), mirror(stressing)),
        key(4.4, handR=(0.3, -0.64, 0.1), wristR=(8, 6))])


CLIPS = [happy(), happy_other(), slumped(), hands_on_hips_and_head_down(), face_in_hand(), hands_behind_head(),
         out_of_breath(), looking_around(), looking_afar(), shifting_weight(), chatting()]
