"""Polygon meshes whose points carry named values and whose faces carry a tag."""
from collections import defaultdict

import numpy as np

from field import MIRROR, mix, unit


def edges_of(face):
    return zip(face, face[1:] + face[:1])


def band(first, second, closed=True):
    """The quads between two rows of point numbers."""
    count = len(first)
    return [(first[i], first[(i + 1) % count], second[(i + 1) % count], second[i])
            for i in range(count if closed else count - 1)]


class Surface:
    def __init__(self):
        self.points = np.zeros((0, 3))
        self.faces, self.tags = [], []
        self.values = {}

    def __getitem__(self, name):
        return self.values[name]

    def __setitem__(self, name, value):
        self.values[name] = np.asarray(value, float)

    def add_points(self, points, **values):
        """Returns their numbers. A value is one row for all or a row for each; every call gives the same names."""
        points, first = np.atleast_2d(points), len(self.points)
        self.points = np.vstack([self.points, points])
        for name, value in values.items():
            value = np.atleast_2d(np.asarray(value, float))
            rows = np.broadcast_to(value, (len(points), value.shape[1]))
            self[name] = np.vstack([self[name], rows]) if first else rows.copy()
        return list(range(first, len(self.points)))

    def add_faces(self, faces, tag=None):
        self.faces += [tuple(face) for face in faces]
        self.tags += [tag] * len(faces)

    def add_rings(self, rings, tag=None, closed=True):
        for first, second in zip(rings, rings[1:]):
            self.add_faces(band(first, second, closed), tag)

    def add(self, other):
        numbers = self.add_points(other.points, **other.values)
        self.faces += [tuple(numbers[i] for i in face) for face in other.faces]
        self.tags += other.tags
        return self

    def only(self, wanted=lambda tag: True):
        """A copy with the faces whose tag is wanted, and no loose points."""
        kept = [i for i, tag in enumerate(self.tags) if wanted(tag)]
        used = sorted({point for i in kept for point in self.faces[i]})
        number = {old: new for new, old in enumerate(used)}
        part = Surface()
        part.add_points(self.points[used], **{name: value[used] for name, value in self.values.items()})
        part.faces = [tuple(number[point] for point in self.faces[i]) for i in kept]
        part.tags = [self.tags[i] for i in kept]
        return part

    def points_of(self, wanted):
        """For each point: does it belong to a face whose tag is wanted?"""
        found = np.zeros(len(self.points), bool)
        found[[point for face, tag in zip(self.faces, self.tags) if wanted(tag) for point in face]] = True
        return found

    def mirrored(self):
        """Both halves; points on the middle plane are shared. A value named "plane" is a direction."""
        whole = self.only()
        aside = np.flatnonzero(np.abs(whole.points[:, 0]) > 1e-6)
        values = {name: value[aside] * (MIRROR if name == "plane" else 1) for name, value in whole.values.items()}
        twin = dict(zip(aside, whole.add_points(whole.points[aside] * MIRROR, **values)))
        whole.faces += [tuple(twin.get(point, point) for point in face[::-1]) for face in whole.faces]
        whole.tags += whole.tags
        return whole

    def faces_by_edge(self):
        found = defaultdict(list)
        for number, face in enumerate(self.faces):
            for edge in edges_of(face):
                found[tuple(sorted(edge))].append(number)
        return found

    def borders(self):
        """The open edges as loops of point numbers."""
        edges = {edge for face in self.faces for edge in edges_of(face)}
        following = {a: b for a, b in sorted(edges) if (b, a) not in edges}
        loops = []
        while following:
            loop = [min(following)]
            while (point := following.pop(loop[-1])) != loop[0]:
                loop.append(point)
            loops.append(loop)
        return loops

    def averager(self):
        """A function that gives each point the mean of its neighbours' values."""
        edges = np.array(list(self.faces_by_edge()))
        here, there = np.vstack([edges, edges[:, ::-1]]).T
        return lambda values: gathered(here, values[there], len(self.points))

    def smoothed(self, values, rounds, share=0.5):
        average = self.averager()
        for _ in range(rounds):
            values = mix(values, average(values), share)
        return values

    def triangles(self):
        """Quads are split along their shorter diagonal."""
        found = []
        for face in self.faces:
            corners = self.points[list(face)]
            if len(face) == 4 and np.linalg.norm(corners[0] - corners[2]) > np.linalg.norm(corners[1] - corners[3]):
                face = face[1:] + face[:1]
            found += [(face[0], face[i], face[i + 1]) for i in range(1, len(face) - 1)]
        return np.array(found)

    def normals(self):
        corners = np.array([(face[i - 1], face[i], face[(i + 1) % len(face)])
                            for face in self.faces for i in range(len(face))])
        before, here, after = self.points[corners.T]
        normals = gathered(corners[:, 1], np.cross(unit(after - here), unit(before - here)), len(self.points))
        return unit(normals + .01 * self.smoothed(normals, 2))  # the neighbours decide where faces have no area

    def turn_outward(self):
        """Makes neighbouring faces agree, and each connected piece face away from its own middle."""
        by_edge, waiting = self.faces_by_edge(), set(range(len(self.faces)))
        while waiting:
            piece = [min(waiting)]
            waiting.remove(piece[0])
            for number in piece:
                for edge in edges_of(self.faces[number]):
                    for other in waiting.intersection(by_edge[tuple(sorted(edge))]):
                        if edge in edges_of(self.faces[other]):
                            self.faces[other] = self.faces[other][::-1]
                        waiting.remove(other)
                        piece.append(other)
            corners = self.points[[self.faces[number][:3] for number in piece]]
            if np.linalg.det(corners - corners.mean((0, 1))).sum() < 0:
                for number in piece:
                    self.faces[number] = self.faces[number][::-1]
        return self

    def subdivided(self):
        """One rounding step: every face becomes as many quads as it has corners."""
        by_edge = self.faces_by_edge()
        edges = np.array(list(by_edge))
        finer = Surface()
        finer.add_points(self._rounded(by_edge), **{
            name: np.vstack([value, value[edges].mean(1), [value[list(face)].mean(0) for face in self.faces]])
            for name, value in self.values.items()})
        on_edge = {edge: len(self.points) + i for i, edge in enumerate(by_edge)}
        for number, (face, tag) in enumerate(zip(self.faces, self.tags)):
            middles = [on_edge[tuple(sorted(edge))] for edge in edges_of(face)]
            centre = len(self.points) + len(edges) + number
            finer.add_faces([(point, middles[i], centre, middles[i - 1]) for i, point in enumerate(face)], tag)
        return finer

    def _rounded(self, by_edge):
        """The old points, one for each edge and one for each face."""
        count, edges = len(self.points), np.array(list(by_edge))
        centres = np.array([self.points[list(face)].mean(0) for face in self.faces])
        middles = self.points[edges].mean(1)
        beside = np.array([centres[faces].mean(0) for faces in by_edge.values()])
        is_open = np.array([len(faces) == 1 for faces in by_edge.values()])
        valence = np.bincount(edges.ravel())[:, None]
        pull = gathered(edges.ravel(), np.repeat(beside + 2 * middles, 2, 0), count)
        corners = (pull + (valence - 3) * self.points) / valence
        for loop in self.borders():
            ring = self.points[loop]
            corners[loop] = 0.75 * ring + 0.125 * (np.roll(ring, 1, 0) + np.roll(ring, -1, 0))
        return np.vstack([corners, np.where(is_open[:, None], middles, (middles + beside) / 2), centres])


def gathered(owners, rows, count):
    """For each of `count` owners, the mean of its rows."""
    total = np.zeros((count, rows.shape[1]))
    np.add.at(total, owners, rows)
    return total / np.maximum(np.bincount(owners, minlength=count), 1)[:, None]
