"""Who the athletes are: the numbers of each face. Lengths are metres on a head 0.23 m high; the rest are factors."""
from dataclasses import dataclass


@dataclass(frozen=True)
class Face:
    female: bool = False
    jaw: float = 1.0            # its width
    jaw_corner: float = 1.0     # how square it is below the ear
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
    mouth_width: float = .0250
    smile: float = .0054
    smirk: float = .0           # how much higher its left corner lies
    grin: float = .0            # how far the lips part
    lips: float = 1.0
    lip_colour: tuple = (.88, .66, .64)
    blush: float = .35
    stubble: float = .0
    freckles: int = 0


def _woman(**numbers):
    return Face(**{**dict(female=True, jaw=.86, jaw_corner=.3, chin=.72,
                          nose_width=.84, nose_reach=-.003, nose_drop=-.002,
                          bridge=-.002, eye_width=.0170, upper_lid=.0102, lower_lid=.0076, eye_slant=.10, lashes=.0026,
                          brow_height=.002, brow_weight=.0046, brow_arch=.0046, mouth_width=.0230, lips=1.2,
                          lip_colour=(.90, .50, .52), blush=.55), **numbers})


MEN = {
    "Captain": Face(jaw=1.03, chin=1.4, long_chin=.003, cheeks=.9, bridge=.003, nose_reach=.002, nose_drop=.001,
                    upper_lid=.0086, brow_weight=.0082, brow_arch=.002, brow_slant=.002, mouth_width=.026, smile=.0066,
                    smirk=.002, lips=1.1, stubble=.5),
    "Sunny": Face(cheeks=1.16, nose_width=1.42, nose_reach=-.002, bridge=-.002, eye_gap=.034, lower_lid=.0058,
                  upper_lid=.0095, brow_arch=.005, brow_height=.002, mouth_width=.027, smile=.006, grin=.0085, lips=1.3),
    "Keen": Face(jaw=.90, chin=.80, long_chin=.004, cheeks=.95, nose_width=.92, nose_reach=-.001, bridge=-.002,
                 eye_width=.0168, upper_lid=.0070, lower_lid=.0052, eye_slant=.15, lashes=.0018, brow_weight=.0062,
                 brow_arch=.0015, brow_slant=.005, mouth_width=.0238, smile=.0052, smirk=-.0018, lips=.9),
    "Rookie": Face(jaw=.94, chin=.9, long_chin=-.005, cheeks=1.08, nose_width=.98, nose_reach=.001, nose_drop=-.003,
                   eye_gap=.0315, upper_lid=.0098, eye_slant=0, brow_weight=.0060, brow_arch=.004, brow_slant=-.0012,
                   brow_height=.003, smile=.006, grin=.0045, lips=.85, blush=.6, freckles=22),
}
WOMEN = {
    "Ace": _woman(chin=.86, jaw=.93, cheeks=.95, bridge=0, nose_reach=-.001, upper_lid=.0090, lower_lid=.0068,
                  brow_weight=.0058, brow_slant=.003, brow_height=0, smirk=.0016),
    "Joy": _woman(jaw=.94, cheeks=1.14, nose_width=1.22, nose_reach=-.004, eye_gap=.034, lower_lid=.0062,
                  brow_arch=.0056, mouth_width=.0255, smile=.006, grin=.008, lips=1.45, lip_colour=(.84, .48, .50)),
    "Calm": _woman(jaw=.86, chin=.70, long_chin=-.002, cheeks=1.05, nose_width=.80, nose_reach=-.005, bridge=-.004,
                   eye_width=.0174, upper_lid=.0080, lower_lid=.0058, eye_slant=.17, brow_arch=.0022, brow_slant=.002,
                   mouth_width=.0208, smile=.0052),
    "Spark": _woman(jaw=.86, long_chin=-.006, cheeks=1.08, nose_drop=-.004, eye_gap=.032, upper_lid=.0108,
                    lower_lid=.0074, eye_slant=.03, brow_height=.004, brow_slant=-.0005, smile=.0055, grin=.0045,
                    lips=1.0, lip_colour=(.94, .58, .56), blush=.75, freckles=20),
}
