#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "app/catalogues/ClubLooks.h"
#include "engine/core/Color.h"
#include "engine/render/Texture.h"
#include "engine/scene/Node.h"

namespace presentation {

/// The club's looks on the drawn court and ball, and their small pictures.
class ClubLookArt {
public:
    /// The court's colours in the present match.
    static inline app::CourtColours MatchCourt = app::ClubLooks::HarborCourt;
    static inline app::BallColours MatchBall = app::ClubLooks::ClassicBall;
    /// Before the match is staged.
    static void UseForMatch(const app::ProfileData& profile);

    /// By the names of the floor's pieces; nothing for all others.
    static std::optional<engine::Color> FloorColour(std::string_view piece, const app::CourtColours& court);
    /// Changes the floor's own materials.
    static void PaintFloor(const engine::Node& hall, const app::CourtColours& court);
    /// Any number of times. When it is first painted, a ball wears the classic colours, or nearly.
    static void PaintBall(const engine::Node& ball, const app::BallColours& design);

    /// `id` is the look's. Drawn once.
    static std::shared_ptr<engine::Texture> CourtTile(const std::string& id, const app::CourtColours& court);
    static std::shared_ptr<engine::Texture> BallTile(const std::string& id, const app::BallColours& ball);

    /// The first of the most similar ones.
    static std::size_t Nearest(const engine::Color& color, std::span<const engine::Color> options);
};

} // namespace presentation
