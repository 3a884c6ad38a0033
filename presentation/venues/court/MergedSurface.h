#pragma once

#include <span>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

namespace presentation {

/// Draws in one call what many still pieces have of one material. The pieces stay where they are, to be found by name:
/// one that is switched off or destroyed drops out, but moving or repainting it no longer shows.
class MergedSurface final : public engine::MeshRenderer {
public:
    /// One for each material of the pieces, below `root`; one more for those behind the cameras. They cast no shadows.
    static void Merge(engine::Node& root, std::span<engine::MeshRenderer* const> pieces);

    /// One sub-mesh with the vertices that it uses.
    static engine::MeshData Cut(const engine::MeshData& whole, std::size_t subMesh);

    void Collect(engine::DrawList& list) override;

private:
    struct Part {
        engine::Ref<engine::MeshRenderer> Piece;
        std::size_t SubMesh;
        bool Merged = false;

        bool IsShown() const { return Piece && Piece->IsActive(); }
    };

    void Rebuild();

    std::vector<Part> _parts;
};

} // namespace presentation
