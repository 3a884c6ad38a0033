#!/usr/bin/python3
"""Makes the athletes' bodies, faces, hair and kits.

    /usr/bin/python3 build.py               everything into assets/
    /usr/bin/python3 build.py Face Bob      only files whose path contains one of the words
"""
import os
os.environ["OPENBLAS_NUM_THREADS"] = "1"
import sys
from functools import partial
from pathlib import Path

sys.dont_write_bytecode = True

import faces
from body import body
from gltf import Part, material, write
from head import head
from physique import MAN, STRONG_MAN, STRONG_WOMAN, WOMAN, full_size
from skeleton import Skeleton

ASSETS = Path(__file__).resolve().parents[2] / "assets"
# The library's key: path, build, the face that it has until it is given another.
BODIES = {"Model": ("Athlete/Male", MAN, faces.Face()),
          "StrongModel": ("Athlete/MaleStrong", STRONG_MAN, faces.MEN["Captain"]),
          "FemaleModel": ("AthleteFemale/FemaleSportsAthlete", WOMAN, faces.WOMEN["Ace"]),
          "FemaleStrongModel": ("Athlete/FemaleStrong", STRONG_WOMAN, faces.WOMEN["Joy"])}
HAIR = material("Hair_1", "BrimvaleHair", (.16, .075, .035))


def body_part(physique, reduced):
    joints = {name: full_size(place).round(4) for name, place in physique.joints.items()}
    lines = dict(_Hip=joints["thigh"][2], _Neck=joints["neck"][2], _Knee=joints["shin"][2],
                 _Shoulder=joints["upperArm"][0], _ShortsLength=.62 if physique.female else .25)
    return Part("Body", body(physique, reduced), material("Team kit", "BrimvaleImportedKit", **lines), measured=True)


def face_parts(face, reduced):
    skin, eyes, brows = head(face, reduced)
    return [Part("Head", skin, material("Skin", "BrimvaleImportedKit")),
            Part("Eyes", eyes, material("Eye", "BrimvaleEye")), Part("Eyebrows", brows, HAIR)]


def whole_body(physique, face):
    return [body_part(physique, False)] + face_parts(face, False)


def models():
    """Path, build, and the function that makes the parts."""
    for path, physique, face in BODIES.values():
        yield path, physique, partial(whole_body, physique, face)
    for name, face in (faces.MEN | faces.WOMEN).items():
        yield f"Athlete/Faces/Face_{name}", WOMAN if face.female else MAN, partial(face_parts, face, False)


def main(words):
    for path, physique, parts in models():
        if not words or any(word in path for word in words):
            write(ASSETS / f"{path}.glb", Skeleton(physique), parts())


if __name__ == "__main__":
    main(sys.argv[1:])
