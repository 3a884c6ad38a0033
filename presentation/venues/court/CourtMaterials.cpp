/*
 * Makes the plain materials and simple shapes that courts are built from. MakeMaterial gives a new
 * material at each call; Textured, ApplyFloorNoDetail and ApplyMaple then change it in place, so a
 * change shows on everything that shares it. Textured and ApplyFloorNoDetail both steer the same
 * keyword by the detail strength.
 */
#include "presentation/venues/court/CourtMaterials.h"

#include <utility>

#include "base/Errors.h"
#include "engine/platform/Resources.h"
#include "engine/render/Renderer.h"
#include "presentation/device/GraphicsTier.h"

namespace presentation {

using engine::Resources;
using engine::Shader;
using engine::Texture;

namespace {
constexpr const char* NoDetail = "BRIMVALE_NO_DETAIL";
}

CourtMaterials::MaterialPtr CourtMaterials::MakeMaterial(const engine::Color& color, bool transparent) {
    const auto shader = transparent ? Shader::Sprite() : Shader::Find("BrimvaleGraybox");
    if (!shader) throw base::InvalidOperationError("Required Brimvale presentation shader is missing");
    auto material = std::make_shared<engine::Material>(shader);
    material->SetColor(color);
    material->Instanced = !transparent;
    if (auto detail = transparent ? nullptr : DetailAtlas()) material->Set("_Detail", detail);
    return material;
}

std::shared_ptr<Texture> CourtMaterials::DetailAtlas() { return Resources::Load<Texture>("ArenaDetail"); }

CourtMaterials::MaterialPtr CourtMaterials::Textured(MaterialPtr material, Surface surface, float metres,
                                                     float strength, float groundShade) {
    // One channel is 1 and the others 0: Ribs gives (0, 0, 1, 0).
    const auto mask = [&](Surface channel) { return surface == channel ? 1.0f : 0.0f; };
    material->Set("_DetailMask", engine::Vec4{mask(Surface::Blocks), mask(Surface::Vinyl), mask(Surface::Ribs),
                                              mask(Surface::Panels)});
    material->Set("_DetailScale", metres);
    material->Set("_DetailStrength", strength);
    material->Set("_GroundShade", groundShade);
    // With the keyword still on from an earlier ApplyFloorNoDetail, the new pattern would be left
    // out.
    if (strength != 0.0f) material->Switch(NoDetail, false);
    return material;
}

void CourtMaterials::ApplyFloorNoDetail(engine::Material& material) {
    // Has is asked before Float, so the strength is read only where the shader knows it. The
    // keyword is written either way, so a later call can also switch it off again.
    material.Switch(NoDetail, GraphicsTier::FloorNoDetailOn() && material.Has("_DetailStrength") &&
                                  material.Float("_DetailStrength") == 0.0f);
}

void CourtMaterials::ApplyMaple(engine::Material& material) {
    const auto planks = Resources::Load<Texture>("BrimvaleFloorWood");
    // Without the picture or the property, the material stays as it was.
    if (!planks || !material.Has("_WoodTex")) return;
    material.Set("_WoodTex", planks);
    material.Switch("WOOD_TEX", true);
}

engine::Node& CourtMaterials::Box(engine::Node& parent, std::string name, engine::Vec3 center, engine::Vec3 size,
                                  const MaterialPtr& material) {
    engine::Node& box = engine::Node::Create(std::move(name), &parent);
    box.SetLocalPosition(center);
    box.SetLocalScale(size);
    if (material) box.Add<engine::MeshRenderer>(engine::Mesh::Cube(), material);
    return box;
}

std::shared_ptr<engine::Mesh> CourtMaterials::RingSquare() {
    engine::MeshData square;
    square.Positions = {{-1.0f, 0.0f, -1.0f}, {1.0f, 0.0f, -1.0f}, {1.0f, 0.0f, 1.0f}, {-1.0f, 0.0f, 1.0f}};
    square.Uv[0] = {{0.0f, 0.0f}, {1.0f, 0.0f}, {1.0f, 1.0f}, {0.0f, 1.0f}};
    // The order of the corners decides which way the square faces: for 0, 2, 1 the edges (2, 0, 2)
    // and (2, 0, 0) have the cross product (0, 4, 0), which points up.
    square.SubMeshes = {{0, 2, 1, 0, 3, 2}};
    return std::make_shared<engine::Mesh>("Ring square", std::move(square));
}

} // namespace presentation
