"""Measures with Blender what light falls on faces. Blender's axes are the game's (-x, -z, y)."""
import bpy
import numpy as np
from mathutils import Matrix, Vector

from glb import linear
from shapes import mean

SAMPLES = 192
# A stored light of 1 is this many times white.
HEADROOM = 4


def to_blender(point):
    return Vector((-point[0], -point[2], point[1]))


def add_object(name, data):
    thing = bpy.data.objects.new(name, data)
    bpy.context.scene.collection.objects.link(thing)
    return thing


def add_polygons(name, polygons, colour):
    """Every corner is a vertex of its own, in the order given."""
    points, faces = [], []
    for polygon in polygons:
        faces.append(list(range(len(points), len(points) + len(polygon)))[::-1])
        points += map(to_blender, polygon)
    mesh = bpy.data.meshes.new(name)
    mesh.from_pydata(points, [], faces)
    material = bpy.data.materials.new(name)
    material.use_nodes = True
    paint = material.node_tree.nodes["Principled BSDF"].inputs
    paint["Base Color"].default_value = (*linear(colour), 1)
    paint["Specular"].default_value = 0
    mesh.materials.append(material)
    return add_object(name, mesh)


def add_lamp(lamp):
    light = bpy.data.lights.new("Lamp", "AREA")
    light.shape, light.color, light.energy = "RECTANGLE", lamp.colour, lamp.watts
    light.size, light.size_y = lamp.size
    back = -to_blender(lamp.towards).normalized()
    across = back.cross(Vector((1, 0, 0))).normalized() if abs(back.x) < 1 else Vector((0, 1, 0))
    thing = add_object("Lamp", light)
    thing.location = to_blender(lamp.at)
    thing.rotation_euler = Matrix((across.cross(back), across, back)).transposed().to_euler()


def measuring_points(face):
    """Its corners, drawn a little into it and lifted off it, so that none lies within a neighbour."""
    middle = mean([corner.at for corner in face.corners])
    lift = mean([corner.normal for corner in face.corners]).unit() * 0.003
    return [at + (middle - at) * min(0.12, 0.12 / (middle - at).length()) + lift for at, _, _ in face.corners]


def add_probe(faces):
    probe = add_polygons("Probe", map(measuring_points, faces), (1, 1, 1))
    for ray in ("diffuse", "glossy", "transmission", "volume_scatter", "shadow"):
        setattr(probe, "visible_" + ray, False)
    probe.data.color_attributes.active_color = probe.data.color_attributes.new("Light", "FLOAT_COLOR", "POINT")
    probe.select_set(True)
    bpy.context.view_layer.objects.active = probe
    return probe


def baked(probe, **what):
    bpy.ops.object.bake(target="VERTEX_COLORS", **what)
    values = np.empty(len(probe.data.vertices) * 4, np.float32)
    probe.data.color_attributes["Light"].data.foreach_get("color", values)
    return values.reshape(-1, 4)


def start_scene():
    bpy.ops.wm.read_factory_settings(use_empty=True)
    scene = bpy.context.scene
    scene.render.engine = "CYCLES"
    scene.cycles.samples, scene.cycles.diffuse_bounces = SAMPLES, 3
    # With denoising, colours baked to vertices come out black.
    scene.cycles.use_denoising = scene.cycles.use_adaptive_sampling = False
    scene.world = bpy.data.worlds.new("Night")
    scene.world.light_settings.distance = 3


def light_on(faces, surroundings, palette, lamps):
    """A row for each corner of `faces`: red, green and blue of the lamps' light, and how open it lies."""
    start_scene()
    for surface, colour in palette.items():
        polygons = [[corner.at for corner in face.corners] for face in surroundings if face.surface == surface]
        add_polygons(surface, polygons, colour)
    for lamp in lamps:
        add_lamp(lamp)
    probe = add_probe(faces)
    light = baked(probe, type="DIFFUSE", pass_filter={"DIRECT", "INDIRECT"})
    return np.column_stack([light[:, :3] / HEADROOM, baked(probe, type="AO")[:, 0]])
