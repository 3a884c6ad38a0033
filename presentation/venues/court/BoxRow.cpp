/*
 * Builds each row as boxes under one parent, box i at Center plus i times Step, and marks those
 * with a Bounce for the loose ball.
 */
#include "presentation/venues/court/BoxRow.h"

#include "engine/render/Renderer.h"
#include "presentation/venues/bounce/BallStop.h"

namespace presentation {

void BoxRow::Build(engine::Node& parent, std::initializer_list<BoxRow> rows) {
    for (const BoxRow& row : rows)
        for (int i = 0; i < row.Count; ++i) {
            engine::Node& box = CourtMaterials::Box(parent, row.Name, row.Center + row.Step * static_cast<float>(i),
                                                    row.Size, row.Material);
            // A Bounce of 0 also holds a value, so this test must come first.
            if (row.Bounce == Ground)
                BallStop::Floor(box);
            else if (row.Bounce)
                BallStop::Mark(box, *row.Bounce);
        }
}

} // namespace presentation
