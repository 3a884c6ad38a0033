"""Writes skinned parts and their bones as one .glb file."""
import json
import struct
from dataclasses import dataclass

import numpy as np

from field import unit
from skeleton import BONES, INDEX, PARENTS, SLIMMED

NUMBER_KINDS = {"uint8": 5121, "uint16": 5123, "float32": 5126}
SHAPES = {1: "SCALAR", 2: "VEC2", 3: "VEC3", 4: "VEC4", 16: "MAT4"}


@dataclass
class Part:
    """A surface in the modelling pose with the values "weights" and "colour", and perhaps "uv" and "normal"."""
    name: str
    surface: object
    material: dict
    measured: bool = False  # carries its place on the standing body in texture channel 1


def material(name, shader, colour=(1, 1, 1), **values):
    linear = [round(channel ** 2.2, 4) for channel in colour]
    return {"name": name, "pbrMetallicRoughness": {"baseColorFactor": linear + [1], "metallicFactor": 0},
            "extras": {"shader": shader, **values}}


def write(path, skeleton, parts, rebound=False):
    """The inverse of the slimming step lies in the bind poses; in the points for parts whose bind poses the game
    replaces (`rebound`)."""
    file = _File()
    file.add_bones(skeleton)
    if rebound:
        file.add_skin(skeleton.stored, np.ones(len(BONES)))
    else:
        file.add_skin(skeleton.joints, SLIMMED)
    for part in parts:
        file.add_part(part, _attributes(part, skeleton, rebound))
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_bytes(file.packed())


def _upright(points):
    """The file's axes: y up, +z front."""
    return (points[..., [0, 2, 1]] * (1, 1, -1)).round(6).astype("float32")


def _attributes(part, skeleton, rebound):
    surface, weights = part.surface, part.surface["weights"]
    shown = skeleton.to_t_pose(surface.points, weights)
    normals = surface["normal"] if "normal" in surface.values else surface.normals()
    bones = np.argsort(-weights, 1, kind="stable")[:, :4]
    shares = np.round(np.take_along_axis(weights, bones, 1) * 255)
    shares[:, 0] += 255 - shares.sum(1)
    found = {"POSITION": _upright(skeleton.before_slimming(shown, weights) if rebound else shown),
             "NORMAL": _upright(unit(skeleton.normals_to_t_pose(normals, weights))),
             "COLOR_0": np.round(np.clip(surface["colour"], 0, 1) * 255).astype("uint8"),
             "JOINTS_0": (bones * (shares > 0)).astype("uint8"), "WEIGHTS_0": shares.astype("uint8")}
    if "uv" in surface.values or part.measured:
        uv = surface.values.get("uv", shown[:, [0, 2]] / 2.4 + (.5, 0))
        found["TEXCOORD_0"] = np.round(np.clip(uv * (1, -1) + (0, 1), 0, 1) * 65535).astype("uint16")
    if part.measured:
        place = skeleton.to_t_pose(surface["place"], weights) if "place" in surface.values else shown
        found["TEXCOORD_1"] = (place[:, [0, 2]] * (-1, 1)).round(6).astype("float32")
    return found


class _File:
    def __init__(self):
        self.bytes = b""
        self.json = {"asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": [0]}]}

    def _append(self, kind, entry):
        self.json.setdefault(kind, []).append(entry)
        return len(self.json[kind]) - 1

    def _accessor(self, rows, **more):
        view = self._append("bufferViews", {"buffer": 0, "byteOffset": len(self.bytes), "byteLength": rows.nbytes})
        self.bytes += rows.tobytes() + b"\0" * (-rows.nbytes % 4)
        return self._append("accessors", {"bufferView": view, "componentType": NUMBER_KINDS[rows.dtype.name],
                                          "count": len(rows), "type": SHAPES[rows.shape[1]], **more})

    def add_bones(self, skeleton):
        for name, parent in PARENTS.items():
            offset = skeleton.stored[INDEX[name]] - skeleton.stored[INDEX[parent or name]]
            node = self._append("nodes", {"name": name, "translation": [round(float(x), 6) for x in _upright(offset)]})
            if parent:
                self.json["nodes"][INDEX[parent]].setdefault("children", []).append(node)

    def add_skin(self, joints, sizes):
        columns = np.zeros((len(BONES), 4, 4))
        columns[:, :3, :3] = np.eye(3) / sizes[:, None, None]
        columns[:, 3] = np.c_[-_upright(joints) / sizes[:, None], np.ones(len(BONES))]
        self._append("skins", {"joints": list(range(len(BONES))),
                               "inverseBindMatrices": self._accessor(columns.reshape(-1, 16).astype("float32"))})

    def add_part(self, part, attributes):
        accessors = {}
        for name, rows in attributes.items():
            more = {"min": rows.min(0).tolist(), "max": rows.max(0).tolist()} if name == "POSITION" else {}
            if rows.dtype != "float32" and name != "JOINTS_0":
                more["normalized"] = True
            accessors[name] = self._accessor(rows, **more)
        corners = self._accessor(part.surface.triangles().reshape(-1, 1).astype("uint16"))
        primitive = {"attributes": accessors, "indices": corners, "material": self._append("materials", part.material)}
        mesh = self._append("meshes", {"name": part.name, "primitives": [primitive]})
        self.json["scenes"][0]["nodes"].append(self._append("nodes", {"name": part.name, "mesh": mesh, "skin": 0}))

    def packed(self):
        text = json.dumps({**self.json, "buffers": [{"byteLength": len(self.bytes)}]}, separators=(",", ":")).encode()
        text += b" " * (-len(text) % 4)
        return (struct.pack("<4sII", b"glTF", 2, 28 + len(text) + len(self.bytes))
                + struct.pack("<I4s", len(text), b"JSON") + text
                + struct.pack("<I4s", len(self.bytes), b"BIN") + self.bytes)
