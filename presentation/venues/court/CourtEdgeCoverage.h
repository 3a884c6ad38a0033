#pragma once

#include <limits>
#include <memory>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "presentation/device/PresentationResources.h"

namespace presentation {

/// Draws thin flat pieces (lines, cords, tapes, slats) as see-through as the share of each pixel that they cover, so
/// that one sample a pixel is enough. Such a piece hides nothing by itself: a second one writes its depth.
class CourtEdgeCoverage {
public:
    using MaterialPtr = std::shared_ptr<engine::Material>;

    static constexpr const char* Keyword = "BRIMVALE_EDGE_COVERAGE";
    static constexpr const char* DepthName = "Court edge interior depth";

    /// Places in the drawing order.
    enum Queue { Surfaces = 2450, Slats = 2460, BeforeNet = 2989, Net = 2990, AfterNet = 2991, AfterAntennas = 2992 };

    static void Enable(engine::Material& material, bool net);
    /// A copy that covers edges, the same one each time.
    static MaterialPtr MaterialFor(const MaterialPtr& source, PresentationResources& resources, int queue);
    static void AddInteriorDepth(const engine::MeshRenderer& piece, PresentationResources& resources);
    /// What neither merges with other pieces nor is seen by itself.
    static bool Draws(const engine::MeshRenderer& piece);

    /// Leaves the triangles that face up.
    static void KeepTopSurface(engine::MeshData& mesh);
    /// Tells the shader, in texture channels 1 to 3 of each flat rectangular face, its middle, its size and what joins
    /// it at each edge. False when there is no such face. Edges at the two depths are joined to something unseen.
    static bool Annotate(engine::MeshData& mesh, float buriedBelowZ = -std::numeric_limits<float>::infinity(),
                         float buriedAboveZ = std::numeric_limits<float>::infinity());

    /// "CourtNetCoverage", "FarSlatsCoverage" or "NearSlatsCoverage": a model's thin pieces in one annotated mesh. Null
    /// without the model.
    static std::shared_ptr<engine::Mesh> Prepared(const char* name);
};

} // namespace presentation
