"""From a clip's key poses to the rotation of every bone: trunk and head as keyed, limbs reaching for their places."""
from dataclasses import dataclass, replace

import numpy as np

import body as bodies
import solids
from keys import SIDES, as_place, curve
from turns import (FORWARD, RIGHT, UP, about, axis_times_degrees, basis, from_angles, inverse, length,
                   middle_joint, pitch, roll, share_of, shortest_arc, smoothstep, toward, turned, unit, yaw)

SPINE_SHARES = {"spine": 0.32, "chest": 0.36, "upperChest": 0.32}
FINGERS = {"index": (0.92, -1.0), "middle": (1.0, -0.2), "ring": (1.06, 0.6), "little": (1.14, 1.5)}  # curl, spread
LONGEST_LEG = 0.996   # of thigh and shin: beyond it the heel rises, and then the hips sink
DEEPEST_ANKLE = 32    # degrees of the shin over the foot: beyond it the heel rises
HIGHEST_HEEL = 62
WIDEST_NECK = 68
KNEES_OUT = 5
KNEE_RADIUS = 0.075
WRIST_RADIUS = 0.03
HEEL_BEHIND_ANKLE = 0.07
SKIN_GIVES = dict(Male=0.008, Female=0.016)  # by so much an arm may press into the body before it is led around it


@dataclass
class Take:
    """A solved clip: each bone's rotation against its parent and the pelvis in the hall, for each sample."""
    times: np.ndarray
    rotations: np.ndarray
    pelvis: np.ndarray


@dataclass
class Leg:
    hip: np.ndarray
    knee: np.ndarray
    ankle: np.ndarray
    hinge: np.ndarray
    foot: np.ndarray
    wanted_ankle: np.ndarray


def solve(clip, body):
    return Solver(clip, body).take()


def with_waits(places):
    """Before each step, a key that keeps the foot where it was."""
    keys = []
    for time, place in places:
        if place.swing and keys and time - place.swing > keys[-1][0] + 1e-3:
            keys.append((time - place.swing, replace(keys[-1][1], swing=0)))
        keys.append((time, place))
    return keys


def blurred_peaks(values, reach):
    """A smooth curve that is nowhere below the values."""
    windows = lambda series: np.lib.stride_tricks.sliding_window_view(np.pad(series, reach, "edge"), 2 * reach + 1)
    bell = np.hanning(2 * reach + 3)[1:-1]
    return windows(windows(values).max(1)) @ bell / bell.sum()


class Solver:
    def __init__(self, clip, body):
        self.clip, self.body, self.times = clip, body, clip.times
        self.turn, self.joint = {}, {}
        self.heading = yaw(clip.sampled("facing"))
        self.hips = clip.sampled("hips")
        self.upright = np.broadcast_to(np.eye(3), self.heading.shape)

    def take(self):
        self.pose_trunk()
        self.raise_hips(np.maximum(0, -self.body.lowest_of_trunk(self.turn, self.joint)))
        feet = {side: self.foot_track(side) for side in SIDES}
        self.raise_hips(-self.sinking(feet))
        self.pose_head()
        for side in SIDES:
            self.pose_leg(side, *feet[side])
        for side in SIDES:
            self.pose_arm_clear_of_the_body(side)
        own = [inverse(self.turn[parent]) @ self.turn[bone] if parent else self.turn[bone]
               for bone, parent in self.body.parents.items()]
        return Take(self.times, np.stack(own, 1), self.joint["pelvis"])

    def attach(self, bone, turn):
        parent = self.body.parents[bone]
        self.turn[bone] = turn
        self.joint[bone] = self.joint[parent] + turned(self.turn[parent], self.body.offset(bone))

    def hinge(self, bone, own_turn):
        self.attach(bone, self.turn[self.body.parents[bone]] @ own_turn)

    def raise_hips(self, metres):
        self.hips = self.hips + metres[:, None] * UP
        self.pose_trunk()

    def pose_trunk(self):
        rest = self.body.rest
        self.turn["pelvis"] = self.heading @ from_angles(self.clip.sampled("tilt"))
        self.joint["pelvis"] = self.hips + UP * turned(self.turn["pelvis"],
                                                       rest["pelvis"] - rest["thigh_R"] * (0, 1, 1))
        for bone, share in SPINE_SHARES.items():
            self.hinge(bone, from_angles(self.clip.sampled("bend") * share))

    def pose_head(self):
        chest = self.turn["upperChest"]
        steadied = toward(chest, self.heading, self.clip.sampled("look"))
        nod = axis_times_degrees(inverse(chest) @ steadied @ from_angles(self.clip.sampled("head")))
        nod = about(nod, WIDEST_NECK * np.tanh(length(nod) / WIDEST_NECK))
        self.hinge("neck", share_of(nod, 0.45))
        self.attach("head", chest @ nod)

    def track(self, keys, frames, between=curve):
        """Points in the hall. Between two keys of one frame the point keeps to that frame, else it changes over."""
        key_times = np.array([time for time, _ in keys])
        rounds = np.floor(key_times / self.clip.length) if self.clip.loop else np.zeros(len(keys))
        samples = np.abs(self.times - (key_times - rounds * self.clip.length)[:, None]).argmin(1)
        carried = rounds[:, None] * (self.clip.stride[0], 0, self.clip.stride[1])

        def seen_from(frame, place, sample, shift):
            if place.frame == frame:
                return place.point
            (origin, axes), (own_origin, own_axes) = frames[frame], frames[place.frame]
            shift = shift * ((frame == "hall") - (place.frame == "hall"))
            return axes[sample].T @ (own_origin[sample] + own_axes[sample] @ place.point + shift - origin[sample])

        found = 0
        for frame in sorted({place.frame for _, place in keys}):
            points = np.array([seen_from(frame, place, *when) for (_, place), *when in zip(keys, samples, carried)])
            weight = curve(self.times, key_times, [place.frame == frame for _, place in keys])
            origin, axes = frames[frame]
            path = (between if frame in ("chest", "level") else curve)(self.times, key_times, points)
            found = found + weight[:, None] * (origin + turned(axes, path))
        return found

    def places(self, channel):
        return [(time, as_place(channel, value)) for time, value in self.clip.keys_of(channel)]

    def floor_frames(self):
        return dict(hall=(np.zeros_like(self.hips), self.upright), hips=(self.hips, self.heading))

    # Legs

    def foot_track(self, side):
        """The ball of the foot, the lift of the heel and the turn of the toes, with the roll and arc of each step."""
        keys = with_waits(self.places("foot" + side))
        ball, heel = self.track(keys, self.floor_frames()), self.clip.sampled("heel" + side)
        for (landed, _), (start, before), (end, place) in zip([(-np.inf, None), *keys], keys, keys[1:]):
            if not place.swing:
                continue
            way = np.subtract(place.point, before.point) if before.frame == "hall" else np.zeros(3)
            u = np.clip((self.times - start) / (end - start), 0, 1)
            lift = min(0.035 + 0.09 * length(way), 0.2) if place.lift is None else place.lift
            ball[:, 1] += lift * u**1.25 * (1 - u)**1.6 / 0.1417
            ball[:, 2] += place.around * np.sin(np.pi * u)**2
            push = np.clip(12 + 28 * way[2], 12, 48)
            rolling = min(0.45 * place.swing, max(0.6 * (start - landed), 0.09))
            heel += curve(self.times, [start - rolling, start, end], [0, push, 0])
            heel += curve(self.times, [(start + end) / 2, end, end + 0.11], [0, place.heel, 0])
        ball[:, 1] = np.maximum(ball[:, 1], 0)
        return ball, heel, SIDES[side] * self.clip.sampled("toe" + side) + self.clip.sampled("facing")

    def ankle_over(self, side, ball, foot):
        """The foot rolls about its ball, or about its heel when the toes are up."""
        rest = self.body.rest
        to_ankle = rest["foot_" + side] - rest["toes_" + side]
        heel = np.array([to_ankle[0], -rest["toes_" + side][1], to_ankle[2] - HEEL_BEHIND_ANKLE])
        flat = basis(turned(foot, RIGHT), UP)
        rocked = np.where(turned(foot, FORWARD)[:, 1:2] > 0, turned(flat, heel) - turned(foot, heel), 0)
        on_floor = 1 - smoothstep(ball[:, 1:2] / 0.2)
        return ball + rest["toes_" + side][1] * UP + turned(foot, to_ankle) + rocked * on_floor

    def hip_of(self, side):
        return self.joint["pelvis"] + turned(self.turn["pelvis"], self.body.offset("thigh_" + side))

    def leg_bones(self, side):
        return length(self.body.offset("shin_" + side)), length(self.body.offset("foot_" + side))

    def heel_to_reach(self, side, ball, heel, toe):
        """On tiptoe where the leg is too short, if that helps."""
        hip, longest = self.hip_of(side), LONGEST_LEG * sum(self.leg_bones(side))
        for _ in range(16):
            span, higher = (length(self.ankle_over(side, ball, yaw(toe) @ pitch(heel + more)) - hip) for more in (0, 1))
            gain = span - higher
            wanted = np.clip((span - longest) / np.maximum(gain, 1e-4), 0, 5) * smoothstep((gain - 0.001) / 0.001)
            heel = heel + np.minimum(wanted, np.maximum(HIGHEST_HEEL - heel, 0)) * smoothstep(heel / 4 + 1)
        return heel

    def sinking(self, feet):
        """How far the hips must come down for the planted feet to stay on the floor."""
        needed = np.zeros(len(self.times))
        for side, (ball, heel, toe) in feet.items():
            foot = yaw(toe) @ pitch(self.heel_to_reach(side, ball, heel, toe))
            x, y, z = (self.hip_of(side) - self.ankle_over(side, ball, foot)).T
            excess = y - np.sqrt(np.maximum((0.998 * sum(self.leg_bones(side)))**2 - x * x - z * z, 0.25))
            needed = np.maximum(needed, excess * (ball[:, 1] < 0.003))
        return self.eased(needed)

    def eased(self, needed):
        if not self.clip.loop:
            return blurred_peaks(needed, 5)
        return blurred_peaks(np.tile(needed[:-1], 3), 5)[len(needed) - 1:2 * len(needed) - 1]

    def leg_reaching(self, side, ball, foot, toe):
        hip, (thigh, shin) = self.hip_of(side), self.leg_bones(side)
        wanted = self.ankle_over(side, ball, foot)
        free = self.clip.sampled("loose" + side)[:, None]
        across = turned(self.turn["pelvis"], RIGHT) * (0.3 + free) + turned(yaw(toe), RIGHT) * 0.7 * (1 - free)
        along = unit(wanted - hip)
        bulge = turned(about(along, -SIDES[side] * (KNEES_OUT + self.clip.sampled("knee" + side))),
                       np.cross(along, across))
        knee, ankle = middle_joint(hip, wanted, thigh, shin, bulge)
        knee = self.off_the_floor(hip, knee, thigh)
        return Leg(hip, knee, knee + unit(ankle - knee) * shin, unit(np.cross(bulge, along)), foot, wanted)

    @staticmethod
    def off_the_floor(hip, knee, thigh):
        drop = np.minimum(hip[:, 1] - np.maximum(knee[:, 1], KNEE_RADIUS), thigh)[:, None]
        return hip - drop * UP + unit((knee - hip) * (1, 0, 1)) * np.sqrt(np.maximum(thigh**2 - drop**2, 0))

    def bone_along(self, child, direction, hinge):
        return basis(direction, hinge) @ basis(self.body.offset(child), RIGHT).T

    def pose_leg(self, side, ball, heel, toe):
        heel = self.heel_to_reach(side, ball, heel, toe)
        hanging = np.maximum(smoothstep(ball[:, 1] / 0.22), self.clip.sampled("loose" + side))
        foot = yaw(toe) @ pitch(heel)
        for _ in range(6):
            leg = self.leg_reaching(side, ball, foot, toe)
            _, up, forward = turned(inverse(yaw(toe)), leg.knee - leg.ankle).T
            planted = yaw(toe) @ pitch(np.maximum(heel, np.minimum(np.degrees(np.arctan2(forward,
                                                                                         up)) - DEEPEST_ANKLE, 85)))
            shin = self.bone_along("foot_" + side, leg.ankle - leg.knee, leg.hinge)
            foot = toward(foot, toward(planted, shin @ pitch(self.clip.sampled("point" + side)), hanging), 0.7)
        leg = self.leg_reaching(side, ball, foot, toe)
        self.attach("thigh_" + side, self.bone_along("shin_" + side, leg.knee - leg.hip, leg.hinge))
        self.attach("shin_" + side, self.bone_along("foot_" + side, leg.ankle - leg.knee, leg.hinge))
        self.attach("foot_" + side, foot)
        raised = np.degrees(np.arcsin(np.clip(-turned(foot, FORWARD)[:, 1], 0, 1)))
        self.hinge("toes_" + side, pitch(-np.minimum(raised, 78) * (1 - smoothstep(ball[:, 1] / 0.16))))

    # Arms

    def hand_frames(self, side):
        rest, chest = self.body.rest, self.turn["upperChest"]
        origin = self.joint["upperChest"] + turned(chest, rest["upperArm_R"] * (0, 1, 1) - rest["upperChest"])
        bones = dict(head="head", pelvis="pelvis", thigh="thigh_" + side)
        return (self.floor_frames() | dict(chest=(origin, chest), level=(origin, self.heading))
                | {frame: (self.joint[bone], self.turn[bone]) for frame, bone in bones.items()})

    def wrist_track(self, side):
        """A hand that is keyed from the shoulders swings about its own shoulder."""
        shoulder = self.body.rest["upperArm_" + side] * RIGHT

        def in_arcs(times, key_times, points):
            arms = points - shoulder
            way, reach = (self.clip.followed("hand", curve(times, key_times, of)) for of in (unit(arms), length(arms)))
            return shoulder + unit(way) * reach[:, None]

        wrist = self.track(self.places("hand" + side), self.hand_frames(side), in_arcs)
        wrist[:, 1] = np.maximum(wrist[:, 1], WRIST_RADIUS)
        return wrist

    def elbow_bulge(self, side, arm):
        """Carried over from an arm held out and ahead, so that it can flip only behind the back."""
        chest, out = self.turn["upperChest"], SIDES[side]
        home, direction = unit(np.array([0.8 * out, -0.1, 0.6])), turned(inverse(chest), unit(arm))
        bulge = turned(shortest_arc(home, direction), -UP)
        flare = 40 - 26 * np.maximum(direction[:, 2], 0) + self.clip.sampled("elbow" + side)
        return turned(chest @ about(direction, out * flare), bulge)

    def collar_following(self, side, arm):
        out, (x, y, z) = SIDES[side], turned(inverse(self.turn["upperChest"]), arm).T
        rise = np.interp(y, [-0.7, -0.25, 0.2, 0.7], [-3, 0, 9, 30]) + self.clip.sampled("shrug" + side)
        ahead = np.interp(z - 0.5 * out * x, [-0.6, 0, 0.25, 0.75], [-14, 0, 3, 22])
        return yaw(-out * ahead) @ roll(-out * rise)

    def pose_arm_clear_of_the_body(self, side):
        wrist = self.wrist_track(side)
        for _ in range(5):
            self.pose_arm(side, wrist)
            self.pose_fingers(side)
            push = self.push_out_of_the_body(side)
            if length(push).max() < 0.004:
                return
            wrist = wrist + np.stack([self.eased(np.maximum(part, 0)) - self.eased(np.maximum(-part, 0))
                                      for part in push.T], 1)

    def push_out_of_the_body(self, side):
        """One clip serves all builds, and narrower shoulders bring the same arm closer in."""
        push = np.zeros_like(self.hips)
        for name, gives in SKIN_GIVES.items():
            body = bodies.load(name)
            depth, way_out, _ = solids.arm_inside(body, self.turn, body.joints(self.turn, self.joint["pelvis"]), side)
            push = np.where((depth - gives > length(push))[:, None], way_out * (depth - gives)[:, None], push)
        return push

    def turned_as_keyed(self, side, palm):
        """Toward the keys that say where the palm faces."""
        (key_times, places), frames = zip(*self.places("hand" + side)), self.hand_frames(side)
        held = [place for place in dict.fromkeys(places) if place.palm]
        if not held:
            return palm
        weights = [curve(self.times, key_times, [other == place for other in places])[:, None] for place in held]
        faces, fingers = (sum((weight + 1e-6) * turned(frames[place.frame][1], unit(np.array(place.palm[which], float)))
                              for place, weight in zip(held, weights)) for which in (0, 1))
        keyed = basis(fingers, faces) @ basis(SIDES[side] * RIGHT, -UP).T
        return toward(palm, keyed, curve(self.times, key_times, [bool(place.palm) for place in places]))

    def pose_arm(self, side, wrist):
        out = SIDES[side]
        collar, upper, fore, hand = (name + side for name in ("shoulder_", "upperArm_", "foreArm_", "hand_"))
        self.hinge(collar, self.upright)
        self.hinge(upper, self.upright)
        self.hinge(collar, self.collar_following(side, wrist - self.joint[upper]))
        self.hinge(upper, self.upright)
        shoulder = self.joint[upper]
        bulge = self.elbow_bulge(side, wrist - shoulder)
        elbow, wrist = middle_joint(shoulder, wrist, length(self.body.offset(fore)), length(self.body.offset(hand)),
                                    bulge)
        hinge = np.cross(bulge, wrist - shoulder)
        along = lambda child, direction: basis(direction, hinge) @ basis(self.body.offset(child), -out * UP).T
        self.attach(upper, along(fore, elbow - shoulder))
        forearm = along(hand, wrist - elbow)
        twist, flex = self.clip.sampled("wrist" + side).T
        palm = self.turned_as_keyed(side, forearm @ pitch(twist) @ roll(out * flex))
        palm = self.flat_near_floor(side, palm, wrist, wrist - elbow)
        thumb = turned(inverse(forearm) @ palm @ inverse(shortest_arc(
            turned(inverse(palm), unit(wrist - elbow)), out * RIGHT)), FORWARD)
        self.attach(fore, forearm @ pitch(0.6 * np.degrees(np.unwrap(np.arctan2(-thumb[:, 1], thumb[:, 2])))))
        self.attach(hand, palm)

    @staticmethod
    def nearness_to_floor(wrist):
        return 1 - smoothstep((wrist[:, 1] - WRIST_RADIUS - 0.02) / 0.3)

    def flat_near_floor(self, side, palm, wrist, forearm):
        chest = self.turn["upperChest"]
        ahead = turned(chest, UP + FORWARD + 0.3 * SIDES[side] * RIGHT) + unit(forearm)
        flat = basis(SIDES[side] * ahead * (1, 0, 1), UP)
        return toward(palm, flat, self.nearness_to_floor(wrist))

    def pose_fingers(self, side):
        out = SIDES[side]
        flat = self.nearness_to_floor(self.joint["hand_" + side])
        curl = self.clip.sampled("curl" + side) * (1 - flat)
        spread, pointing = self.clip.sampled("spread" + side), self.clip.sampled("finger" + side)
        for finger, (share, fan) in FINGERS.items():
            own = curl * share * (1 - pointing if finger == "index" else 1)
            self.hinge(f"{finger}1_{side}", yaw(out * 11 * fan * spread) @ roll(out * 78 * own))
            self.hinge(f"{finger}2_{side}", roll(out * 98 * own))
        self.hinge("thumb1_" + side, yaw(out * (10 + 26 * curl - 28 * spread)) @ pitch(6 + 22 * curl - 26 * flat))
        self.hinge("thumb2_" + side, yaw(out * (4 + 34 * curl)) @ pitch(18 * curl))
