"""Reads the bodies and writes the clips. The format has +x to the athlete's left, the game to the right."""
import json
import struct

import numpy as np

from turns import length, quaternions, unit

NUMBER_TYPES = {5120: "i1", 5121: "u1", 5122: "i2", 5123: "u2", 5125: "u4", 5126: "f4"}
WIDTHS = {"SCALAR": 1, "VEC2": 2, "VEC3": 3, "VEC4": 4, "MAT4": 16}
MIRROR = np.array([-1, 1, 1])
PELVIS_TOLERANCE = 0.0015  # metres


class File:
    def __init__(self, path):
        data = path.read_bytes()
        text_length, = struct.unpack_from("<I", data, 12)
        self.json, self.binary = json.loads(data[20:20 + text_length]), data[28 + text_length:]

    def numbers(self, index):
        accessor = self.json["accessors"][index]
        view = self.json["bufferViews"][accessor["bufferView"]]
        kind, width = np.dtype(NUMBER_TYPES[accessor["componentType"]]), WIDTHS[accessor["type"]]
        found = np.ndarray((accessor["count"], width), kind, self.binary,
                           view.get("byteOffset", 0) + accessor.get("byteOffset", 0),
                           (view.get("byteStride", kind.itemsize * width), kind.itemsize))
        return found / np.iinfo(kind).max if accessor.get("normalized") else found


def keys_worth_keeping(times, values, tolerance, finish=lambda values: values):
    """The samples between which straight lines stay within the tolerance."""
    if length(values - values[0]).max() <= tolerance:
        return [0]
    kept, spans = {0, len(times) - 1}, [(0, len(times) - 1)]
    while spans:
        first, last = spans.pop()
        share = (times[first:last + 1, None] - times[first]) / (times[last] - times[first])
        errors = length(finish(values[first] + (values[last] - values[first]) * share) - values[first:last + 1])
        if errors.max() > tolerance:
            worst = first + int(errors.argmax())
            kept.add(worst)
            spans += [(first, worst), (worst, last)]
    return sorted(kept)


def tolerance_in_degrees(bone):
    if any(letter.isdigit() for letter in bone):
        return 2.0
    return 0.2 if bone.startswith(("pelvis", "thigh", "shin")) else 0.45


def unbroken(turns):
    """Quaternions with the sign that leads the short way from each to the next."""
    flips = np.where((turns[1:] * turns[:-1]).sum(1) < 0, -1, 1)
    return turns * np.cumprod(np.r_[1, flips])[:, None]


class Animation:
    def __init__(self):
        self.binary, self.accessors, self.samplers, self.channels, self.known = b"", [], [], [], {}

    def accessor(self, values, **fields):
        data = values.tobytes()
        if data not in self.known:
            self.known[data] = len(self.accessors)
            self.accessors.append(dict(bufferView=0, byteOffset=len(self.binary), count=len(values), **fields))
            self.binary += data
        return self.known[data]

    def add(self, node, path, times, values):
        times = times.astype("f4")
        source = self.accessor(times, componentType=5126, type="SCALAR", min=[float(times[0])], max=[float(times[-1])])
        if path == "rotation":
            output = self.accessor(np.round(values * 32767).astype("i2"), componentType=5122, type="VEC4",
                                   normalized=True)
        else:
            output = self.accessor(values.astype("f4"), componentType=5126, type="VEC3")
        self.channels.append(dict(sampler=len(self.samplers), target=dict(node=node, path=path)))
        self.samplers.append(dict(input=source, output=output))


def bone_nodes(body):
    bones = list(body.parents)
    nodes = [dict(name=bone, translation=np.round(body.offset(bone) * MIRROR, 5).tolist()) for bone in bones]
    for index, parent in enumerate(body.parents.values()):
        if parent:
            nodes[bones.index(parent)].setdefault("children", []).append(index)
    return nodes + [dict(name="root", children=[0])]


def write_clip(path, take, body):
    animation, times = Animation(), take.times
    kept = sorted({*keys_worth_keeping(times, take.pelvis, PELVIS_TOLERANCE), len(times) - 1})  # it gives the length
    animation.add(0, "translation", times[kept], take.pelvis[kept] * MIRROR)
    for node, bone in enumerate(body.parents):
        turns = unbroken(quaternions(take.rotations[:, node]) * (*-MIRROR, 1))
        kept = keys_worth_keeping(times, turns, np.radians(tolerance_in_degrees(bone)) / 2, unit)
        animation.add(node, "rotation", times[kept], turns[kept])
    nodes, size = bone_nodes(body), len(animation.binary)
    text = json.dumps(dict(
        asset=dict(version="2.0"), scene=0, scenes=[dict(nodes=[len(nodes) - 1])], nodes=nodes,
        animations=[dict(name=path.stem, channels=animation.channels, samplers=animation.samplers)],
        accessors=animation.accessors, bufferViews=[dict(buffer=0, byteLength=size)], buffers=[dict(byteLength=size)]),
        separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    path.write_bytes(struct.pack("<4sIII4s", b"glTF", 2, 28 + len(text) + size, len(text), b"JSON") + text
                     + struct.pack("<I4s", size, b"BIN\0") + animation.binary)
