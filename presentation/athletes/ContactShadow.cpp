/*
 * Draws a soft spot on the floor under an athlete that narrows as the athlete rises. Its mesh and
 * material are made on first use and shared by all the spots, so a change to either shows on each
 * of them. Only the width varies; the height above the athlete's node is set once.
 */
#include "presentation/athletes/ContactShadow.h"

#include "engine/render/Renderer.h"

namespace presentation {
namespace {

constexpr float Width = 0.62f;
constexpr float WidthInTheAir = 0.36f;
constexpr float HighJump = 1.1f;
/// Above the floor and its lines.
constexpr float AboveFloor = 0.006f;

const std::shared_ptr<engine::Material>& SpotMaterial() {
    static const std::shared_ptr<engine::Material> material = [] {
        auto spot = std::make_shared<engine::Material>(engine::Shader::Find("BrimvaleContactShadow"),
                                                       "Brimvale contact shadow");
        spot->SetColor({0.02f, 0.04f, 0.08f, 0.24f});
        spot->Switch("ROUND", true);
        spot->Instanced = true;
        return spot;
    }();
    return material;
}

const std::shared_ptr<engine::Mesh>& SpotMesh() {
    static const std::shared_ptr<engine::Mesh> mesh = [] {
        engine::MeshData square;
        square.Positions = {{-0.5f, 0.0f, -0.5f}, {0.5f, 0.0f, -0.5f}, {0.5f, 0.0f, 0.5f}, {-0.5f, 0.0f, 0.5f}};
        square.Uv[0] = {{0.0f, 0.0f}, {1.0f, 0.0f}, {1.0f, 1.0f}, {0.0f, 1.0f}};
        // Corners are ordered so that both triangles face up; the reverse order would turn them to
        // the floor.
        square.SubMeshes = {{0, 2, 1, 0, 3, 2}};
        return std::make_shared<engine::Mesh>("Brimvale contact shadow", std::move(square));
    }();
    return mesh;
}

} // namespace

ContactShadow::ContactShadow(engine::Node& athlete) : _spot(engine::Node::Create("Contact shadow", &athlete)) {
    auto& renderer = _spot.Add<engine::MeshRenderer>(SpotMesh(), SpotMaterial());
    renderer.Shadows = engine::ShadowMode::Off;
    renderer.ReceivesShadows = false;
    _spot.SetLocalPosition({0.0f, AboveFloor, 0.0f});
    Sync(0.0f);
}

void ContactShadow::Sync(float air) {
    // 0.62 on the floor, 0.49 at 0.55 m, and 0.36 from 1.1 m up, where the clamp stops it
    // shrinking.
    const float width = base::Lerp(Width, WidthInTheAir, base::Clamp01(air / HighJump));
    _spot.SetLocalScale({width, 1.0f, width});
}

} // namespace presentation
