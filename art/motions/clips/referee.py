"""The first referee: how he watches, and his hand signals. Each signal exists twice, named for the team it is about: the
point, or the serve, is that of the team on his left (_L) or right (_R). What explains a point is shown on the half that
lost it."""
from keys import Clip, in_turn, key, level, mirrored, pose
from poses import STANDING

# Those of Idle, between which he signals.
FEET = pose(footL=(0.26, 0, 0.12), footR=(0.26, 0, 0.18), toes=14, heels=0)
STILL = pose(STANDING, FEET, hips=(-0.015, 1.088, -0.005), tilt=(3, 0, 0), hands=level(0.305, -0.645, 0.07),
             wrists=(20, 8), curls=0.3)
FLAT = dict(curlR=0, spreadR=0)


def signal(name, length, keys):
    """`keys` are those of the team on his right."""
    def clip(side, own):
        return Clip(f"{name}{side}", length, [key(0, STILL), *own, key(length, STILL)])
    return [clip("_L", mirrored(keys)), clip("_R", keys)]


def authorization_to_serve():
    """The arm goes out to the server, and the forearm beckons the ball across."""
    out = pose(FLAT, handR=(0.86, 0.06, 0.16), wristR=(0, 0), elbowR=0, head=(0, 38, 0), bend=(0, 6, 0))
    across = pose(FLAT, handR=(0.06, -0.02, 0.38), wristR=(0, 12), elbowR=32, head=(0, 4, 0), bend=(0, -4, 0))
    return signal("Referee_Authorization_to_Serve", 1.7, [
        key(0.16, handR=(0.5, -0.38, 0.22)), key(0.42, out), key(0.72, out), key(1.08, across), key(1.26, across)])


def team_to_serve():
    out = pose(FLAT, handR=(0.88, 0.03, 0.1), wristR=(60, 0), elbowR=0, head=(0, 34, 0), bend=(0, 5, 1))
    return signal("Referee_Team_to_Serve", 1.1, [key(0.28, out), key(0.82, out)])


def ball_in():
    """Arm and fingers towards the floor on which the ball fell."""
    down = pose(curlL=0, spreadL=0, handL=(0.46, -0.44, 0.44), wristL=(70, 0), elbowL=0, head=(16, -30, 0),
                bend=(7, -8, 0))
    return signal("Referee_Ball_In", 1.4, [key(0.28, down), key(1.08, down)])


def ball_out():
    """Both forearms upright, palms towards himself."""
    up = pose(hands=(0.36, 0.16, 0.34), wrists=(-90, 0), elbows=-25, curls=0, spreads=0, head=(-2, -16, 0),
              bend=(-3, 0, 0))
    return signal("Referee_Ball_Out", 1.4, [key(0.3, up), key(1.08, up)])


def ball_touched():
    """One palm brushes over the fingertips of the other hand, which stands upright."""
    upright = pose(handL=(0.27, -0.1, 0.36), wristL=(0, 0), elbowL=-20, curlL=0, spreadL=0, head=(0, -18, 0))
    before = pose(upright, FLAT, handR=(-0.02, 0.07, 0.43), wristR=(90, 0), elbowR=60)
    after = pose(upright, FLAT, handR=(-0.17, 0.07, 0.42), wristR=(90, 0), elbowR=60)
    return signal("Referee_Ball_Touched", 1.4, [
        key(0.3, before), key(0.5, after), key(0.7, before), key(0.9, after), key(1.08, before)])


def net_touched():
    """The hand on the side of the fault pats the tape, which is as high as his hips."""
    over_the_tape = pose(curlL=0, spreadL=0, handL=level(0.17, -0.36, 0.56), wristL=(85, 0), elbowL=0, head=(20, -12, 0),
                         bend=(8, 6, 0), tilt=(8, 0, 0))
    return signal("Referee_Net_Touched_by_Player", 1.4, [
        key(0.28, over_the_tape), key(0.46, handL=level(0.17, -0.46, 0.53)), key(0.64, over_the_tape),
        key(0.82, handL=level(0.17, -0.46, 0.53)), key(1.08, over_the_tape, head=(0, -20, 0))])


def end_of_set():
    """Forearms crossed before the chest, hands open."""
    crossed = pose(handL=(-0.1, -0.1, 0.27), handR=(-0.1, -0.1, 0.34), wrists=(-75, 0), elbows=5, curls=0, spreads=0,
                   head=(0, 0, 0), bend=(-2, 0, 0))
    return Clip("Referee_End_of_Set", 2.6, [key(0, STILL), key(0.4, crossed), key(2.1, crossed),
                                              key(2.32, hands=(0.24, -0.35, 0.34)), key(2.6, STILL)])


def watching():
    """While nothing is to be signalled: upright, the eyes on one half and then on the other."""
    def towards(side, down=2):
        return pose(head=(down, 44 * side, 0), bend=(0, 12 * side, 0), tilt=(3, 3 * side, 0),
                    hips=(0.012 * side, 1.09, -0.005))
    return Clip("Referee_Watching", 9.0, loop=True, keys=[
        key(0, STILL, towards(1)), key(1.3, towards(1, -8)), key(2.2, towards(-1, -3)), key(3.6, towards(-1, 6)),
        key(4.3, towards(0.2)), key(5.0, towards(0.9, -6)), key(6.2, towards(0.6, 5)), key(7.0, towards(-0.8)),
        key(8.1, towards(-0.5, 4)), *in_turn(0, 1.5, 6, pose(shrugs=0), pose(shrugs=3))])


CLIPS = [watching(), *authorization_to_serve(), *team_to_serve(), *ball_in(), *ball_out(), *ball_touched(),
         *net_touched(), end_of_set()]
