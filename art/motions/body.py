"""The four bodies of assets/Athlete/ in their shoes, in the shape in which the game draws them."""
from functools import cache
from pathlib import Path

import numpy as np

import glb
from turns import turned

ASSETS = Path(__file__).resolve().parents[2] / "assets"
FILES = {"Male": ("Athlete/Male", "AthleteKit/AthleteKitMobile"),
         "MaleStrong": ("Athlete/MaleStrong", "AthleteKit/AthleteKitMobile"),
         "Female": ("AthleteFemale/FemaleSportsAthlete", "AthleteKit/AthleteKitMobileFemale"),
         "FemaleStrong": ("Athlete/FemaleStrong", "AthleteKit/AthleteKitMobileFemale")}
FINGERTIPS = ("index3", "middle3")  # they are not animated: their skin goes with the joint before them
TRUNK = ("pelvis", "spine", "chest", "upperChest")


def skinned_mesh(file, node, bones):
    """Points, their weights by bone, and triangles."""
    names = [file.json["nodes"][joint]["name"] for joint in file.json["skins"][node["skin"]]["joints"]]
    names = [name.replace("3", "2") if name.startswith(FINGERTIPS) else name for name in names]
    column = np.array([bones.index(name) if name in bones else 0 for name in names])
    for part in file.json["meshes"][node["mesh"]]["primitives"]:
        points, joints, shares = (file.numbers(part["attributes"][name]) for name in ("POSITION", "JOINTS_0",
                                                                                      "WEIGHTS_0"))
        weights = np.zeros((len(points), len(bones)))
        np.add.at(weights, (np.arange(len(points))[:, None], column[joints]), shares)
        yield points * glb.MIRROR, weights, file.numbers(part["indices"]).reshape(-1, 3).astype(int)


def skeleton(file):
    """Each bone's parent, parents first, and its joint once the game has shaped the body."""
    nodes, skin = file.json["nodes"], file.json["skins"][0]
    binds = file.numbers(skin["inverseBindMatrices"]).reshape(-1, 4, 4)
    joints = {nodes[node]["name"]: np.linalg.inv(bind)[3, :3] * glb.MIRROR for node, bind in zip(skin["joints"], binds)}

    def descend(node, parent):
        yield node["name"], parent
        for child in node.get("children", []):
            if not nodes[child]["name"].startswith(FINGERTIPS):
                yield from descend(nodes[child], node["name"])
    return dict(descend(next(node for node in nodes if node["name"] == "pelvis"), None)), joints


class Body:
    def __init__(self, name):
        figure, kit = (glb.File(ASSETS / f"{path}.glb") for path in FILES[name])
        self.parents, self.rest = skeleton(figure)
        self.bones = list(self.parents)
        meshes = [mesh for file, wanted in ((figure, ("Body", "Head")), (kit, ("Kit_Shoes",)))
                  for node in file.json["nodes"] if node["name"] in wanted and "mesh" in node
                  for mesh in skinned_mesh(file, node, self.bones)]
        points, weights, triangles = zip(*meshes)
        starts = np.cumsum([0, *map(len, points)])
        self.points, self.weights = np.concatenate(points), np.concatenate(weights)
        self.triangles = np.concatenate([own + start for own, start in zip(triangles, starts)])
        self.owner = np.array(self.bones)[self.weights.argmax(1)]
        self.trunk = self.weights[:, [self.bones.index(bone) for bone in TRUNK]].sum(1) > 0.9
        # Each point as it lies from each joint, times its weight: skinning is then one product of matrices.
        arms = self.points[:, None] - np.array([self.rest[bone] for bone in self.bones])
        self.levers = (np.dstack([arms, np.ones(arms.shape[:2])]) * self.weights[..., None]).astype("f4")

    def offset(self, bone):
        return self.rest[bone] - self.rest[self.parents[bone]] if self.parents[bone] else self.rest[bone]

    def posed(self, take):
        """Each bone's turn and joint in the hall."""
        turn = {}
        for index, (bone, parent) in enumerate(self.parents.items()):
            turn[bone] = turn[parent] @ take.rotations[:, index] if parent else take.rotations[:, index]
        return turn, self.joints(turn, take.pelvis)

    def joints(self, turn, pelvis):
        """Of the bones that have a turn. As in the game, the pelvis' track grows with the hips."""
        joint = {"pelvis": pelvis * self.rest["pelvis"][1] / load("Male").rest["pelvis"][1]}
        for bone, parent in self.parents.items():
            if parent and bone in turn:
                joint[bone] = joint[parent] + turned(turn[parent], self.offset(bone))
        return joint

    def coordinate(self, turn, joint, axis, chosen=slice(None), bones=None):
        """One coordinate of the chosen points of the skin, by sample and point."""
        bones = bones or self.bones
        rows = np.concatenate([np.c_[turn[bone][:, axis], joint[bone][:, axis]] for bone in bones], 1).astype("f4")
        levers = self.levers[chosen][:, [self.bones.index(bone) for bone in bones]]
        share = levers[..., 3].sum(1)
        return rows @ levers.reshape(len(levers), -1).T / share

    def lowest_of_trunk(self, turn, joint):
        return self.coordinate(turn, joint, 1, self.trunk, TRUNK).min(1)


@cache
def load(name):
    return Body(name)
