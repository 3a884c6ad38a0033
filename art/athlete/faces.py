"""Who the athletes are: the numbers of each face. Lengths are metres on a head 0.23 m high; the rest are factors."""
from dataclasses import dataclass


@dataclass(frozen=True)
class Face:
    female: bool = False
    jaw: float = 1.0            # its width
    chin: float = 1.0           # its width
    long_chin: float = 0.0
    cheeks: float = 1.0
    nose_width: float = 1.0
    nose_reach: float = 0.0
    nose_drop: float = 0.0
    bridge: float = 0.0         # how far the back of the nose stands out
    eye_gap: float = .0325      # from the middle to the pupil
    eye_width: float = .0160
    upper_lid: float = .0088    # above the eye's middle
    lower_lid: float = .0068
    eye_slant: float = .06
    lashes: float = .0014
    brow_height: float = .0
    brow_weight: float = .0070
    brow_arch: float = .0035
    brow_slant: float = .0      # how much higher its outer end lies
    mouth_width: float = .0235
    smile: float = .0045
    smirk: float = .0           # how much higher its left corner lies
    grin: float = .0            # how far the lips part
    lips: float = 1.0
    lip_colour: tuple = (.88, .66, .64)
    blush: float = .35
    stubble: float = .0
    freckles: int = 0


def _woman(**numbers):
    return Face(**{**dict(female=True, jaw=.90, chin=.80, nose_width=.84, nose_reach=-.003, nose_drop=-.002,
                          bridge=-.002, eye_width=.0170, upper_lid=.0102, lower_lid=.0076, eye_slant=.10, lashes=.0026,
                          brow_height=.002, brow_weight=.0046, brow_arch=.0046, mouth_width=.0215, lips=1.2,
                          lip_colour=(.90, .50, .52), blush=.55), **numbers})


MEN = {
    "Captain": Face(jaw=1.08, chin=1.25, long_chin=.002, cheeks=.9, bridge=.001, upper_lid=.0080, brow_weight=.0082,
                    brow_arch=.002, brow_slant=.002, brow_height=-.0015, smirk=.002, stubble=.5),
    "Sunny": Face(jaw=1.03, cheeks=1.22, nose_width=1.32, nose_reach=-.002, bridge=-.002, eye_gap=.034,
                  lower_lid=.0058, upper_lid=.0095, brow_arch=.005, brow_height=.002, mouth_width=.027, smile=.006,
                  grin=.0085, lips=1.3),
    "Keen": Face(jaw=.94, chin=.85, long_chin=.003, cheeks=.95, nose_width=.92, nose_reach=-.001, bridge=-.002,
                 eye_width=.0168, upper_lid=.0070, lower_lid=.0052, eye_slant=.15, lashes=.0018, brow_weight=.0062,
                 brow_arch=.0015, brow_slant=.005, mouth_width=.022, smile=.004, smirk=-.0018, lips=.9),
    "Rookie": Face(jaw=.96, chin=.95, long_chin=-.003, cheeks=1.08, nose_width=.98, nose_reach=.001, nose_drop=-.003,
                   eye_gap=.0315, upper_lid=.0105, lower_lid=.0080, eye_slant=0, brow_weight=.0060, brow_arch=.004,
                   brow_slant=-.003, brow_height=.003, mouth_width=.0235, smile=.0055, grin=.0045, lips=.85, blush=.6,
                   freckles=22),
}
WOMEN = {
    "Ace": _woman(chin=.86, jaw=.93, cheeks=.95, bridge=0, nose_reach=-.001, upper_lid=.0090, lower_lid=.0068,
                  brow_weight=.0058, brow_slant=.003, brow_height=0, smirk=.0016),
    "Joy": _woman(jaw=.94, cheeks=1.2, nose_width=1.14, nose_reach=-.004, eye_gap=.034, lower_lid=.0062,
                  brow_arch=.0056, mouth_width=.0255, smile=.006, grin=.008, lips=1.45, lip_colour=(.84, .48, .50)),
    "Calm": _woman(jaw=.90, chin=.70, cheeks=1.05, nose_width=.80, nose_reach=-.005, bridge=-.004, eye_width=.0174,
                   upper_lid=.0080, lower_lid=.0058, eye_slant=.17, brow_arch=.0022, brow_slant=.002,
                   mouth_width=.0190, smile=.0036),
    "Spark": _woman(jaw=.87, long_chin=-.003, cheeks=1.08, nose_drop=-.004, eye_gap=.032, upper_lid=.0116,
                    lower_lid=.0086, eye_slant=.03, brow_height=.004, brow_slant=-.002, smile=.0055, grin=.0045,
                    lips=1.0, lip_colour=(.94, .58, .56), blush=.75, freckles=20),
}
