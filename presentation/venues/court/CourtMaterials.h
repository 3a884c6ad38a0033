#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Color.h"
#include "engine/core/Math.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "engine/scene/Node.h"

namespace presentation {

/// What halls, figures and markers are made of: coloured surfaces and boxes.
class CourtMaterials {
public:
    using MaterialPtr = std::shared_ptr<engine::Material>;

    /// The patterns of the detail picture, one in each of its channels.
    enum class Surface : std::int32_t { Blocks, Vinyl, Ribs, Panels };

    /// A surface of that colour. Opaque ones are lit, and drawn together. Raises when the shader is missing.
    static MaterialPtr MakeMaterial(const engine::Color& color, bool transparent = false);
    /// Null while its file is missing.
    static std::shared_ptr<engine::Texture> DetailAtlas();
    /// Lays a pattern over the material, one repeat `metres` wide. `groundShade` darkens what stands near the ground.
    /// Returns the material.
    static MaterialPtr Textured(MaterialPtr material, Surface surface, float metres, float strength, float groundShade);
    /// Leaves out the patterns' part of the program where the device asks for it and the material has none.
    static void ApplyFloorNoDetail(engine::Material& material);
    /// Shows planks, as strong as "_WoodGrain" says.
    static void ApplyMaple(engine::Material& material);

    /// A box of that size around `center`, within the parent. Without a material it is not seen.
    static engine::Node& Box(engine::Node& parent, std::string name, engine::Vec3 center, engine::Vec3 size,
                             const MaterialPtr& material);
    /// What the shader "BrimvaleMarker" draws a ring on: a square of side 2 that faces up.
    static std::shared_ptr<engine::Mesh> RingSquare();
};

} // namespace presentation
