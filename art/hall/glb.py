"""Writes a model as a binary glTF file: a node without a transform for each part, a primitive for each of its surfaces.

The format is right-handed and counts v downwards, so x is mirrored, triangles are turned round and v is reversed.
"""
import json
import struct
from pathlib import Path

import numpy as np

ASSETS = Path(__file__).resolve().parents[2] / "assets"
COMPONENTS = {np.dtype("<f4"): 5126, np.dtype("<u2"): 5123}
VERTEX_BUFFER, INDEX_BUFFER = 34962, 34963


def linear(colour):
    """The amounts of light of a colour as it is picked."""
    return [c / 12.92 if c <= 0.04045 else ((c + 0.055) / 1.055) ** 2.4 for c in colour]


def welded(faces, colour_of):
    """Rows of position, normal, texture coordinates and colour, without repeats; and the triangles' corners."""
    rows, indices = {}, []
    for face in faces:
        ring = []
        for corner in face.corners:
            (x, y, z), (nx, ny, nz), (u, v) = corner
            row = tuple(round(value, 5) for value in (-x, y, z, -nx, ny, nz, u, 1 - v, *colour_of(face, corner)))
            ring.append(rows.setdefault(row, len(rows)))
        for second, third in zip(ring[1:], ring[2:]):
            indices += [ring[0], third, second]
    assert len(rows) <= 0xFFFF, "too many vertices for one piece"
    return np.array(list(rows), "<f4"), np.array(indices, "<u2")


class Document:
    def __init__(self, palette):
        self.palette = palette
        self.binary = b""
        self.lists = {name: [] for name in ("nodes", "meshes", "materials", "accessors", "bufferViews")}

    def add(self, name, entry):
        if entry not in self.lists[name]:
            self.lists[name].append(entry)
        return self.lists[name].index(entry)

    def accessor(self, values, target=VERTEX_BUFFER, **more):
        view = {"buffer": 0, "byteOffset": len(self.binary), "byteLength": values.nbytes, "target": target}
        self.binary += values.tobytes() + bytes(-values.nbytes % 4)
        kind = "SCALAR" if values.ndim == 1 else f"VEC{values.shape[1]}"
        return self.add("accessors", {"bufferView": self.add("bufferViews", view), "count": len(values), "type": kind,
                                      "componentType": COMPONENTS[values.dtype], **more})

    def material(self, surface):
        colour = [round(c, 5) for c in linear(self.palette[surface])] + [1]
        finish = {"baseColorFactor": colour, "metallicFactor": 0, "roughnessFactor": 0.7}
        return self.add("materials", {"name": surface, "pbrMetallicRoughness": finish})

    def primitive(self, faces, colour_of):
        rows, indices = welded(faces, colour_of)
        places = rows[:, :3]
        attributes = {
            "POSITION": self.accessor(places, min=places.min(0).tolist(), max=places.max(0).tolist()),
            "NORMAL": self.accessor(rows[:, 3:6]),
            "TEXCOORD_0": self.accessor(rows[:, 6:8]),
        }
        if (colours := rows[:, 8:]).size:
            attributes["COLOR_0"] = self.accessor(np.round(colours.clip(0, 1) * 0xFFFF).astype("<u2"), normalized=True)
        return {"attributes": attributes, "indices": self.accessor(indices, INDEX_BUFFER),
                "material": self.material(faces[0].surface)}

    def node(self, name, part, colour_of):
        surfaces = dict.fromkeys(face.surface for face in part.faces)
        primitives = [self.primitive([face for face in part.faces if face.surface == surface], colour_of)
                      for surface in surfaces]
        self.add("nodes", {"name": name, "mesh": self.add("meshes", {"name": name, "primitives": primitives})})

    def bytes(self):
        text = json.dumps({"asset": {"version": "2.0"}, "scene": 0, "buffers": [{"byteLength": len(self.binary)}],
                           "scenes": [{"nodes": list(range(len(self.lists["nodes"])))}], **self.lists},
                          separators=(",", ":")).encode()
        text += b" " * (-len(text) % 4)
        chunks = struct.pack("<I4s", len(text), b"JSON") + text + struct.pack("<I4s", len(self.binary), b"BIN\0")
        return struct.pack("<4sII", b"glTF", 2, 12 + len(chunks) + len(self.binary)) + chunks + self.binary


def write(resource, model, palette, colour_of=lambda part, face, corner: ()):
    """`palette` has each surface's colour; `colour_of(part, face, corner)` gives the four values of a vertex colour."""
    document = Document(palette)
    for name, part in model.items():
        document.node(name, part, lambda face, corner: colour_of(part, face, corner))
    path = ASSETS / f"{resource}.glb"
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_bytes(document.bytes())
    triangles = sum(len(face.corners) - 2 for part in model.values() for face in part.faces)
    print(f"{resource:52}{triangles:7} triangles{path.stat().st_size:9} bytes")
