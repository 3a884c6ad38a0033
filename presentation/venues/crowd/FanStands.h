#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Math.h"
#include "engine/render/Material.h"
#include "engine/scene/Node.h"
#include "gameplay/core/TeamSide.h"

namespace presentation {

/// The stands around the court and everybody in them. The same seat always gets the same supporter.
class FanStands {
public:
    /// Shape and people of a stand. Metres; chances from 0 to 1.
    struct Rake {
        /// From one row to the next.
        float Rise = 0.42f;
        float Depth = 0.78f;
        /// From one seat to the next.
        float Pitch = 0.62f;
        float Standing = 0.125f;
        float Flags = 0.0f;
        float Empty = 0.12f;
        /// Distances from the middle of the hall where rows from `ColumnFromRow` on leave room for a column.
        std::span<const float> Columns{};
        int ColumnFromRow = 0;
        /// In the club's gym: the stand itself is a model, and only the people are added.
        bool Local = false;
        bool SideBleacher = false;
        bool Gallery = false;
        /// Two sections share the seats.
        bool Mixed = false;
        /// How large every supporter is drawn.
        float FigureScale = 1.0f;
        /// -1 keeps the seats left of the middle, 1 the others.
        int Half = 0;
        /// How gray and dark the people are.
        float Quiet = 0.0f;
        /// How much darker the rows after the first are.
        float RowShade = 0.0f;
    };

    /// Where a stand is. Its rows rise along its own +Z, away from the court.
    struct Place {
        std::string Name;
        int Rows;
        gameplay::TeamSide Supports;
        int Seed;
        /// The middle of the first row's front edge.
        engine::Vec3 Front;
        /// 0 for a stand whose people look along +Z.
        float Yaw;
        float Width;
    };

    struct Section {
        gameplay::TeamSide Supports;
        /// Moves its people.
        std::shared_ptr<engine::Material> Material;
        int Fans = 0;
    };

    struct Paint {
        std::shared_ptr<engine::Material> Concrete;
        std::shared_ptr<engine::Material> Rail;
    };

    /// All stands of the hall.
    static std::vector<Section> Build(engine::Node& root, const engine::Color& nearKit, const engine::Color& farKit);
    /// Raises when the supporters' shader is missing.
    static Section Stand(engine::Node& root, const Place& place, const Paint& paint, const engine::Color& kit,
                         const Rake& rake);

    /// A number from 0 to 1, the same for the same key.
    static float Hash(int key);
};

} // namespace presentation
