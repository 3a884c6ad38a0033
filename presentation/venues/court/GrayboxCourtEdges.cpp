/*
 * Gives the court's thin pieces (painted lines, net, tapes and antennas) meshes annotated with
 * their edges, and materials with edge coverage enabled to match. Lines and tapes take copied
 * meshes from a cache, the net is edited in place, and the antenna pieces are joined into new
 * meshes. A failed annotation throws, except for the net, which then keeps its plain material.
 */
#include <array>

#include "base/Errors.h"
#include "engine/render/Renderer.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/court/CourtEdgeCoverage.h"
#include "presentation/venues/court/CourtEdgeCoverageOrder.h"
#include "presentation/venues/court/GrayboxCourtBuilder.h"

namespace presentation {

using engine::MeshRenderer;

// Enables coverage on the shared material itself, so every piece that wears it must get an edge
// mesh here. Pieces are matched by that very material, not by name or colour.
void GrayboxCourtBuilder::CoverLines(const MaterialPtr& lines) {
    CourtEdgeCoverage::Enable(*lines, false);
    for (auto* piece : _root.GetAllBelow<MeshRenderer>())
        if (piece->Material() == lines) piece->Mesh = EdgeMesh(piece->Mesh, true);
}

void GrayboxCourtBuilder::CoverNet() {
    auto& net = *_root.Child("Net")->Get<MeshRenderer>();
    // The material is switched only once the mesh has its annotation, because the two must agree.
    if (CourtEdgeCoverage::Annotate(net.Mesh->Edit())) CourtEdgeCoverage::Enable(*net.Material(), true);
    CourtEdgeCoverage::AddInteriorDepth(net, PresentationResources::For(_root));
}

void GrayboxCourtBuilder::CoverTape(const char* name) {
    auto& resources = PresentationResources::For(_root);
    auto& tape = *_root.Child(name)->Get<MeshRenderer>();
    tape.Mesh = EdgeMesh(tape.Mesh, false);
    // The tape gets a material of its own, so that neither the coverage nor the drawing order
    // added below reaches other pieces that wear the same one.
    tape.SetMaterial(resources.Own(tape.Material()->Copy()));
    CourtEdgeCoverage::Enable(*tape.Material(), true);
    // The net hangs below the top tape and above the bottom one.
    const bool isBottom = tape.Owner().Name == "BottomTape";
    // Measured in the tape's own space, for a box from -0.5 to 0.5: the bottom tape meets the net
    // at its upper face, any other tape at its lower one.
    const engine::Vec3 edge{0.0f, isBottom ? 0.5f : -0.5f, 0.0f};
    CourtEdgeCoverageOrder::Add(_root, tape.Material(), tape.Owner(), edge, engine::Up, !isBottom);
    CourtEdgeCoverage::AddInteriorDepth(tape, resources);
}

void GrayboxCourtBuilder::CoverAntennas(const char* name, const MaterialPtr& material) {
    static constexpr std::array<std::string_view, 2> Rods{"Antenna+", "Antenna-"};
    const bool isStripes = std::string_view(name) == "AntennaStripe";
    engine::MeshData whole;
    for (const auto* piece : _root.GetAllBelow<MeshRenderer>()) {
        engine::Node& node = piece->Owner();
        if (isStripes ? node.Name != name : node.Name != Rods[0] && node.Name != Rods[1]) continue;
        // From the piece's space through the world into that of the root, so that the joined mesh
        // can hang directly below the root and still lie where the pieces were.
        whole.Append(piece->Mesh->Data(), _root.WorldToLocal() * node.LocalToWorld(), true);
        node.SetActive(false);
        node.Destroy();
    }
    if (!CourtEdgeCoverage::Annotate(whole)) throw base::InvalidOperationError("Antenna faces could not be prepared.");
    auto& resources = PresentationResources::For(_root);
    const auto mesh = std::make_shared<engine::Mesh>(std::string(name) + " coverage", std::move(whole));
    // Rods and stripes need different queues, so each call works on its own copy.
    const auto paint = resources.Own(material->Copy());
    CourtEdgeCoverage::Enable(*paint, true);
    // White bands lie over the red rod, and both before the net.
    paint->SetQueue(isStripes ? CourtEdgeCoverage::AfterAntennas : CourtEdgeCoverage::AfterNet);
    auto& antennas = engine::Node::Create(name, &_root).Add<MeshRenderer>(resources.Own(mesh), paint);
    antennas.Shadows = engine::ShadowMode::Off;
    CourtEdgeCoverage::AddInteriorDepth(antennas, resources);
}

GrayboxCourtBuilder::MeshPtr GrayboxCourtBuilder::EdgeMesh(const MeshPtr& source, bool isPaint) {
    // The slot is held by reference and filled at the end. If the preparation throws, it stays
    // null and a later call tries again. The flag belongs to the key because a paint copy has lost
    // all but its top.
    MeshPtr& mesh = _edgeMeshes[{source, isPaint}];
    if (mesh) return mesh;
    const MeshPtr copy = source->Copy();
    if (isPaint) CourtEdgeCoverage::KeepTopSurface(copy->Edit());
    if (!CourtEdgeCoverage::Annotate(copy->Edit()))
        throw base::InvalidOperationError("Court edge face coverage could not be prepared.");
    return mesh = PresentationResources::For(_root).Own(copy);
}

} // namespace presentation
