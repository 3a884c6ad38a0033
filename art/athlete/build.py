#!/usr/bin/python3
"""Makes the athletes' bodies, faces, hair and kits.

    /usr/bin/python3 build.py               everything into assets/
    /usr/bin/python3 build.py Face Bob      only files whose path contains one of the words
"""
import os
os.environ["OPENBLAS_NUM_THREADS"] = "1"
import json
import sys
from functools import partial
from pathlib import Path

sys.dont_write_bytecode = True

import faces
import hairstyles
import pictures
from body import body
from garments import Shirt, arm_sleeve, shirt, shorts, socks
from gltf import Part, material, write
from head import head
from physique import MAN, STRONG_MAN, STRONG_WOMAN, WOMAN, full_size
from shoes import shoes
from skeleton import Skeleton

ASSETS = Path(__file__).resolve().parents[2] / "assets"
# The library's key: path, build, the face that it has until it is given another.
BODIES = {"Model": ("Athlete/Male", MAN, faces.Face()),
          "StrongModel": ("Athlete/MaleStrong", STRONG_MAN, faces.MEN["Captain"]),
          "FemaleModel": ("AthleteFemale/FemaleSportsAthlete", WOMAN, faces.WOMEN["Ace"]),
          "FemaleStrongModel": ("Athlete/FemaleStrong", STRONG_WOMAN, faces.WOMEN["Joy"])}
# Each makes two: the picture with this ending, and the one with "_Normal".
PICTURES = [("AthleteKit/VolleyKit", "_Mask", partial(pictures.uniform, 512)),
            ("AthleteKit/Kit_top", "_BaseColor", partial(pictures.uniform, 256)),
            ("AthleteKit/Kit_short", "_BaseColor", partial(pictures.uniform, 256)),
            ("AthleteKit/Kit_sock", "_BaseColor", partial(pictures.sock, 128)),
            ("AthleteKit/Kit_sleeve", "_BaseColor", partial(pictures.arm_sleeve, 128)),
            ("AthleteKit/Kit_shoe", "_BaseColor", partial(pictures.shoe, 256)),
            ("Athlete/T_AthleteHair", "_Detail", partial(pictures.hair, 128))]
HAIR = material("Hair_1", "BrimvaleHair", (.16, .075, .035))


def body_part(physique, reduced):
    joints = {name: full_size(place).round(4) for name, place in physique.joints.items()}
    lines = dict(_Hip=joints["thigh"][2], _Neck=joints["neck"][2], _Knee=joints["shin"][2],
                 _Shoulder=joints["upperArm"][0], _ShortsLength=.62 if physique.female else .40)
    return Part("Body", body(physique, reduced), material("Team kit", "BrimvaleImportedKit", **lines), measured=True)


def face_parts(face, reduced):
    skin, eyes, brows = head(face, reduced)
    return [Part("Head", skin, material("Skin", "BrimvaleImportedKit")),
            Part("Eyes", eyes, material("Eye", "BrimvaleEye")), Part("Eyebrows", brows, HAIR)]


def whole_body(physique, face):
    return [body_part(physique, False)] + face_parts(face, False)


def reduced_body(physique):
    return [body_part(physique, True)]


def hair_parts(name, style, female, reduced):
    return [Part(name, hairstyles.grown(style, female, reduced), HAIR)]


def volley_kit(physique, reduced):
    hem, ease = (.970, .3) if physique.female else (.948, 1)
    cuts = {"Kit_Jersey": Shirt(.15 if physique.female else .19, hem, ease, fine=True),
            "Kit_JerseyCap": Shirt(.10, hem, ease), "Kit_JerseyTank": Shirt(0, hem, ease, fine=True)}
    cloth = {name: shirt(physique, cut, reduced) for name, cut in cuts.items()}
    cloth["Kit_VShorts"] = shorts(physique, .79, 0, reduced) if physique.female else shorts(physique, .685, 1, reduced)
    return [Part(name, surface, material(name, "BrimvaleVolleyKit"), measured=True) for name, surface in cloth.items()]


def modelled_kit(physique, reduced):
    cloth = {"Kit_Top": shirt(physique, Shirt(0, .93, 1), reduced), "Kit_Shorts": shorts(physique, .585, 1, reduced),
             "Kit_Socks": socks(physique, reduced), "Kit_Shoes": shoes(physique, reduced),
             "Kit_SleeveL": arm_sleeve(physique, 1, reduced), "Kit_SleeveR": arm_sleeve(physique, -1, reduced)}
    return [Part(name, surface, material(name, "BrimvaleFabKit"), measured=True) for name, surface in cloth.items()]


def pieces():
    """What is put on a head: the library's key, the path, whether for women, what makes the parts."""
    for key, table in (("Faces", faces.MEN), ("FemaleFaces", faces.WOMEN)):
        for name, face in table.items():
            yield key, f"Athlete/Faces/Face_{name}", face.female, partial(face_parts, face)
    for key, folder, female, table in (("Hairstyles", "Athlete/Hair", False, hairstyles.MEN),
                                       ("Beard", "Athlete/Hair", False, {"Hair_Beard": hairstyles.beard}),
                                       ("FemaleHairstyles", "AthleteFemale", True, hairstyles.WOMEN)):
        for name, style in table.items():
            yield key, f"{folder}/{name}", female, partial(hair_parts, name, style, female)


def models():
    """Path, build, and what makes the parts."""
    for path, physique, face in BODIES.values():
        yield path, physique, partial(whole_body, physique, face)
        yield f"AthleteLod/{Path(path).name}Body", physique, partial(reduced_body, physique)
    for _, path, female, parts in pieces():
        yield path, WOMAN if female else MAN, partial(parts, False)
        yield f"AthleteLod/{Path(path).name}", WOMAN if female else MAN, partial(parts, True)
    for name, kit in (("AthleteKitMobile", modelled_kit), ("VolleyKit", volley_kit)):
        for ending, physique in (("", MAN), ("Female", WOMAN)):
            yield f"AthleteKit/{name}{ending}", physique, partial(kit, physique, False)
            yield f"AthleteKit/{name}{ending}Lod", physique, partial(kit, physique, True)


def write_library():
    """Only the keys of the models: the motions have their own script."""
    path = ASSETS / "ImportedAthlete.json"
    keys = {key: body[0] for key, body in BODIES.items()}
    for key, piece, *_ in pieces():
        keys[key] = piece if key == "Beard" else keys.get(key, []) + [piece]
    library = json.loads(path.read_text())
    if library | keys != library:
        path.write_text(json.dumps(library | keys, indent=1) + "\n")


def main(words):
    def wanted(path):
        return not words or any(word in path for word in words)

    for path, physique, parts in models():
        if wanted(path):
            write(ASSETS / f"{path}.glb", Skeleton(physique), parts(), rebound=path.startswith("AthleteKit/"))
    for stem, first_ending, paint in PICTURES:
        if wanted(stem + first_ending):
            for ending, picture in zip((first_ending, "_Normal"), paint()):
                pictures.save(ASSETS / f"{stem}{ending}.png", picture)
    write_library()


if __name__ == "__main__":
    main(sys.argv[1:])
