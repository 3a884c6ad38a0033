#pragma once

#include "engine/scene/Node.h"
#include "presentation/venues/boards/HallBoards.h"
#include "presentation/venues/court/CourtMaterials.h"

namespace presentation {

/// The arena around the court, made of boxes.
class ArenaHall {
public:
    /// Colours that court and hall share.
    struct Paint {
        CourtMaterials::MaterialPtr Blue, Coral, Dark, Cream;
    };

    ArenaHall(engine::Node& root, HallBoards& boards) : _root(root), _boards(boards) {}

    void BuildShell(const Paint& paint);
    /// Boards along the free zone: from the middle of the court to its left, right and end.
    void BuildSideBoards(float left, float right, float end, const Paint& paint);

private:
    CourtMaterials::MaterialPtr Painted(const engine::Color& color, float glow = 0.0f);

    engine::Node& _root;
    HallBoards& _boards;
};

} // namespace presentation
