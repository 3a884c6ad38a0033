"""The four builds: their numbers, their joints and the field of their skin, in the modelling pose (arms half down)."""
from dataclasses import dataclass
from functools import cached_property

import numpy as np

from field import Field, X, Y, Z, capsule, ellipsoid, length, loft, unit, vec

REACH = 2.4        # from the floor to the wrist of a raised arm
LONGER_LEGS = 1.05
ARM_DROP = np.radians(38)
ALONG_ARM = vec(np.cos(ARM_DROP), 0, -np.sin(ARM_DROP))
ABOVE_ARM = vec(np.sin(ARM_DROP), 0, np.cos(ARM_DROP))
UPPER_ARM, FOREARM = 0.338, 0.288
SHOULDER_HEIGHT, HIP_HEIGHT, HIP_WIDTH = 1.5, 0.955, 0.098
SIZE = REACH / (SHOULDER_HEIGHT + HIP_HEIGHT * (LONGER_LEGS - 1) + UPPER_ARM + FOREARM)

# Along the arm: radius above, below, behind, in front.
ARM = [(-.010, .043, .050, .051, .051), (.060, .0530, .0505, .0555, .0535), (.140, .0490, .0495, .0560, .0555),
       (.230, .0425, .0430, .0500, .0490), (.300, .0370, .0380, .0410, .0390), (.338, .0355, .0365, .0400, .0345),
       (.376, .0425, .0405, .0380, .0400), (.426, .0435, .0395, .0370, .0415), (.498, .0350, .0320, .0330, .0360),
       (.575, .0250, .0240, .0290, .0300), (.626, .0215, .0215, .027, .0275), (.670, .017, .018, .033, .034)]
# Height: radius outside, inside, behind, in front; shift outward and backward.
LEG = [(.090, .0325, .031, .040, .036, .002, .021), (.150, .030, .030, .0375, .035, .002, .019),
       (.230, .0370, .0355, .0460, .038, .002, .016), (.320, .0535, .0510, .0680, .0430, .006, .012),
       (.395, .0620, .0590, .0790, .0475, .006, .008), (.465, .0540, .0520, .0600, .0500, .002, .004),
       (.520, .0535, .0535, .052, .0605, .002, -.002), (.580, .0630, .0620, .0650, .0730, .002, -.006),
       (.660, .0780, .0720, .0790, .0920, 0, -.006), (.740, .0890, .0810, .0890, .1040, 0, -.004),
       (.820, .0950, .0870, .0930, .1060, 0, -.002), (.900, .0930, .0880, .0920, .0990, 0, 0)]
# Where a finger leaves the palm (along the hand, to the thumb), its length, radius and spread in degrees.
FINGERS = {"index": (.089, .034, .078, .0104, 4.5), "middle": (.092, .01125, .088, .0108, 1.0),
           "ring": (.089, -.01075, .081, .0102, -2.5), "little": (.0815, -.032, .063, .0092, -7.5)}


def full_size(points):
    """From the modelling measure to the game's: longer legs, then the size that gives the reach."""
    points = np.array(points, float)
    points[..., 2] += np.minimum(points[..., 2], HIP_HEIGHT) * (LONGER_LEGS - 1)
    return points * SIZE


@dataclass(frozen=True)
class Finger:
    root: np.ndarray
    way: np.ndarray
    length: float
    bend: float  # share of the length at which its second joint lies


@dataclass(frozen=True)
class Physique:
    """Factors on the man's measures, but `shoulder` in metres and `muscle` from 0 to 1."""
    female: bool = False
    muscle: float = 0.5
    shoulder: float = 0.186
    neck: float = 0.94
    chest: float = 1.0
    waist: float = 1.0
    hips: float = 1.0
    arm: float = 1.0
    hand: float = 1.08
    thigh: float = 1.0
    foot: float = 1.04

    @cached_property
    def joints(self):
        """Of the middle and the left side."""
        shoulder = vec(self.shoulder, .018, SHOULDER_HEIGHT)
        return {"pelvis": vec(0, .005, .985), "spine": vec(0, .010, 1.085), "chest": vec(0, .012, 1.205),
                "upperChest": vec(0, .015, 1.335), "neck": vec(0, .026, 1.530), "head": vec(0, .012, 1.615),
                "shoulder": vec(.03, .005, 1.495), "upperArm": shoulder, "foreArm": shoulder + ALONG_ARM * UPPER_ARM,
                "hand": shoulder + ALONG_ARM * (UPPER_ARM + FOREARM), "thigh": vec(HIP_WIDTH, .008, HIP_HEIGHT),
                "shin": vec(HIP_WIDTH + .002, -.004, .520), "foot": vec(HIP_WIDTH + .004, .022, .090),
                "toes": vec(HIP_WIDTH + .012, -.125 * self.foot, .028)}

    def on_hand(self, along, to_thumb, to_back):
        return self.joints["hand"] + self.hand * (ALONG_ARM * along - Y * to_thumb + ABOVE_ARM * to_back)

    @cached_property
    def fingers(self):
        thumb_way = unit(ALONG_ARM * .70 - Y * .62 - ABOVE_ARM * .36)
        found = {"thumb": Finger(self.on_hand(.042, .031, -.001), thumb_way, .066 * self.hand, .56)}
        for name, (along, to_thumb, size, _, spread) in FINGERS.items():
            way = ALONG_ARM * np.cos(np.radians(spread)) - Y * np.sin(np.radians(spread)) - ABOVE_ARM * .03
            found[name] = Finger(self.on_hand(along - .006, to_thumb, .001), way / length(way), size * self.hand, .5)
        return found

    @cached_property
    def skin(self):
        return Field(self._trunk() + self._arm() + self._leg() + self._foot())

    def _trunk(self):
        hips, waist, chest, muscle = self.hips, self.waist, self.chest, self.muscle
        ribs = (waist + chest) / 2
        sections = [(.880, .130 * hips, .095 * hips, .085), (.950, .163 * hips, .112 * hips, .094),
                    (1.020, .157 * hips, .104, .095), (1.100, .142 * waist, .084 * waist, .094 * waist),
                    (1.160, .139 * waist, .080 * waist, .096 * waist), (1.230, .149 * ribs, .088, .103 * ribs),
                    (1.310, .169 * chest, .104 * chest, .118 * chest),
                    (1.385, .181 * chest, .113 * chest, .113 * chest),
                    (1.450, .165 * chest, .108 * chest, .096 * chest), (1.505, .110 * chest, .086 * chest, .056),
                    (1.540, .050, .062, .026)]
        trunk = loft(0, Z, X, [(z, side, side, back, front) for z, side, back, front in sections], 2.25, 2)
        neck = capsule((0, .030, 1.48), (0, .026, 1.67), .054 * self.neck, .050 * self.neck)
        yoke = capsule((.016, .040, 1.568), (.78 * self.shoulder, .026, 1.506), .030 * self.neck, .024 + .014 * muscle)
        breast = ellipsoid((.076 * chest, -.064 * chest, 1.408), (.088 * chest, .027 + .014 * muscle, .066))
        back = ellipsoid((.112 * chest, .040, 1.345), (.050 + .012 * muscle, .062, .150))
        seat = ellipsoid((.072 * hips, .062, .945), (.084 * hips, .072 + .012 * self.female, .088))
        bust = [(ellipsoid((.068, -.084, 1.355), (.062, .056, .060)), .035)] * self.female
        return [(trunk, 0), (neck, .025), (yoke, .04), *bust, (breast, .025), (back, .06), (seat, .035)]

    def _arm(self):
        girth, shoulder = self.arm * (.93 + .14 * self.muscle), self.joints["upperArm"]
        arm = loft(shoulder, ALONG_ARM, ABOVE_ARM, [(at, *(vec(*radii) * girth)) for at, *radii in ARM], 2.1)
        cap = vec(.090, .056 + .010 * self.muscle, .050 + .010 * self.muscle) * (.15 + .85 * girth)
        return [(arm, .025), (ellipsoid(shoulder + ALONG_ARM * .044, cap, (ALONG_ARM, Y, ABOVE_ARM)), .02)]

    def _leg(self):
        girth = self.thigh * (.95 + .1 * self.muscle)
        sections = [(z, *(vec(*radii) * girth), HIP_WIDTH + out, back) for z, *radii, out, back in LEG]
        kneecap = ellipsoid((HIP_WIDTH + .001, -.052 * girth, .525), (.030, .020, .034))
        return [(loft(0, Z, X, sections, 2.05), .03), (kneecap, .03)]

    def on_foot(self, *place):
        return self.joints["foot"] * (1, 1, 0) + vec(*place) * self.foot

    def _foot(self):
        at, size = self.on_foot, self.foot
        return [(ellipsoid(at(0, .022, .040), vec(.034, .046, .040) * size), .03),
                (capsule(at(0, -.010, .060), at(.006, -.115, .034), .036 * size, .030 * size), .03),
                (ellipsoid(at(.008, -.140, .026), vec(.048, .062, .0255) * size), .025),
                (ellipsoid(at(-.012, -.185, .022), vec(.022, .034, .019) * size), .02)]


MAN = Physique()
STRONG_MAN = Physique(muscle=1, shoulder=.190, neck=1.06, chest=1.07, waist=1.05, arm=1.10, thigh=1.07)
WOMAN = Physique(female=True, muscle=.25, shoulder=.160, neck=.78, chest=.88, waist=.87, hips=1.02, arm=.86, hand=.95,
                 thigh=.99, foot=.93)
STRONG_WOMAN = Physique(female=True, muscle=.7, shoulder=.170, neck=.86, chest=.94, waist=.94, hips=1.05, arm=.94,
                        hand=.98, thigh=1.05, foot=.96)
