/*
 * Loads the modelled ball and net and fits them to the game. Both go through Prepare first, which
 * replaces the model's materials by new ones that belong to the parent's PresentationResources;
 * the steps after it change those materials in place and so rely on it. The ball falls back to a
 * second model and then to a plain sphere, while a missing net is reported to the caller, who
 * builds another.
 */
#include "presentation/venues/court/DownloadedVolleyballArt.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/models/Model.h"
#include "engine/platform/Resources.h"
#include "engine/render/Renderer.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/court/ClubLookArt.h"
#include "presentation/venues/court/CourtEdgeCoverage.h"
#include "presentation/venues/court/CourtEdgeCoverageOrder.h"
#include "presentation/venues/court/CourtMaterials.h"

namespace presentation {

using engine::Inactive;
using engine::Node;
using engine::Renderer;
using engine::Shader;

namespace {

// The net is moved, not scaled, to its height: for a tape at 2.24 it goes down by 0.19.
constexpr float ModelledNetHeight = 2.43f;

// Goes through the indices, since the submeshes share one list of positions. An empty submesh
// gives infinity.
float LowestOf(const engine::MeshData& mesh, std::size_t subMesh) {
    float lowest = std::numeric_limits<float>::infinity();
    for (const std::uint32_t vertex : mesh.SubMeshes[subMesh]) lowest = std::min(lowest, mesh.Positions[vertex].Y);
    return lowest;
}

/// Gives every part a paint of its own.
void Prepare(const Node& model, Node& owner, float smoothness) {
    for (Renderer* part : model.GetAllBelow<Renderer>(Inactive::Include))
        for (auto& material : part->Materials) {
            // Only the colour is taken over from the model, and a part without one turns white.
            const bool isColored = material && material->Has("_Color");
            material = PresentationResources::For(owner).Own(
                CourtMaterials::MakeMaterial(isColored ? material->Color() : engine::Color::White));
            material->Set("_Smoothness", smoothness);
        }
}

void DressPanels(const Node& model, const std::shared_ptr<engine::Texture>& print) {
    const auto panel = Shader::Find("BrimvaleBallPanel");
    // Without the panel shader the ball keeps the materials that Prepare gave it.
    if (!panel || !panel->IsSupported()) return;
    for (const Renderer* part : model.GetAllBelow<Renderer>(Inactive::Include))
        for (const auto& material : part->Materials) {
            material->SetShader(panel);
            if (print) material->Set("_PrintTex", print);
        }
}

/// Only the model that the prepared mesh was made of.
void CoverNet(const Node& net, Node& owner) {
    const auto mesh = CourtEdgeCoverage::Prepared("CourtNetCoverage");
    const auto parts = net.GetAllBelow<engine::MeshRenderer>(Inactive::Include);
    // One part, two submeshes and the same number of vertices are the signs that the prepared mesh
    // fits this model. Otherwise the net stays as loaded.
    if (!mesh || parts.size() != 1 || mesh->Data().SubMeshes.size() != 2) return;
    engine::MeshRenderer& part = *parts.front();
    if (part.Mesh->Data().VertexCount() != mesh->Data().VertexCount() || part.Materials.size() != 2) return;
    part.Mesh = mesh;
    // The prepared mesh has its submeshes in the other order than the model's materials. After the
    // swap, index 1 means the bands in both the mesh and the materials, which the two statements
    // below count on.
    std::swap(part.Materials[0], part.Materials[1]);
    for (const auto& material : part.Materials) CourtEdgeCoverage::Enable(*material, true);
    // Only from below the bands are cords seen before them.
    const engine::Vec3 edge{0.0f, LowestOf(mesh->Data(), 1), 0.0f};
    // The plane lies level through the lowest point of the bands, in the part's own space, so
    // moving or stretching the net later does not upset it.
    CourtEdgeCoverageOrder::Add(owner, part.Materials[1], part.Owner(), edge, engine::Up, true);
    CourtEdgeCoverage::AddInteriorDepth(part, PresentationResources::For(owner));
}

} // namespace

Node& DownloadedVolleyballArt::CreateBall(Node& parent, const std::optional<app::BallColours>& colours) {
    auto model = engine::Model::Load("BrimvaleArt/Ball/BrimvaleBall");
    const auto print = model ? engine::Resources::Load<engine::Texture>("BrimvaleArt/Ball/BrimvaleBallPrint") : nullptr;
    if (!model) model = engine::Model::Load("DownloadedArt/Volleyball");

    Node& ball = Node::Create("Ball", &parent);
    if (!model) {
        const auto leather = std::make_shared<engine::Material>(Shader::Find("BrimvaleBall"), "Ball");
        Node::Create("Plain ball", &ball)
            .Add<engine::MeshRenderer>(engine::Mesh::Sphere(), PresentationResources::For(parent).Own(leather));
        return ball;
    }
    const Node& art = model->Place(&ball);
    // The order matters: new materials first, then the panel shader on them, then the colours.
    Prepare(art, parent, 0.32f);
    DressPanels(art, print);
    ClubLookArt::PaintBall(art, colours.value_or(ClubLookArt::MatchBall));
    return ball;
}

bool DownloadedVolleyballArt::TryCreateNet(Node& parent, float height, float span) {
    const auto model = engine::Model::Load("DownloadedArt/CourtNet");
    if (!model) return false;
    Node& net = model->Place(&parent);
    net.Name = "Net";
    net.SetLocalPosition({0.0f, height - ModelledNetHeight, 0.0f});
    Prepare(net, parent, 0.0f);
    for (Renderer* part : net.GetAllBelow<Renderer>(Inactive::Include)) part->Shadows = engine::ShadowMode::Off;

    if (GraphicsTier::EdgeCoverageOn()) CoverNet(net, parent);

    const auto bounds = engine::Model::Measure(net);
    const float width = bounds ? bounds->Size().X : 0.0f;
    // The net stands already, so without a usable span or width it keeps its own width and still
    // counts as made.
    if (span <= 0.0f || width <= 0.5f) return true;
    const engine::Vec3 scale = net.LocalScale();
    net.SetLocalScale({scale.X * span / width, scale.Y, scale.Z});
    // Stretching works from the net's origin, so a model whose middle lies elsewhere slides
    // sideways. It is measured again and moved back until its middle is over the parent.
    const float aside = engine::Model::Measure(net)->Center.X - parent.Position().X;
    net.SetLocalPosition(net.LocalPosition() - engine::Vec3{aside, 0.0f, 0.0f});
    return true;
}

} // namespace presentation
