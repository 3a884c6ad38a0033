#pragma once

#include <string_view>

#include "engine/core/Math.h"
#include "engine/scene/Node.h"
#include "presentation/venues/boards/HallArt.h"

namespace presentation {

/// What is printed in the club's gym: sponsors on the floor, the stands, the posts and below the scoreboard, and the
/// club's crest on the court. `GraphicsTier` says how much of it shows; what has no picture or no place is left out.
class HallSponsors {
public:
    static constexpr std::string_view Presenting = "";
    /// The words of a pennant that a sponsor has taken.
    static std::string_view Banner(bool /*left*/) { return Presenting; }

    static void Dress(engine::Node& hall);
    /// In the half of the user.
    static void FloorCrest(engine::Node& hall, const CrestArt& crest, bool userNear);

    /// The hall's right and forward on the ground, as a floor's shader reads them.
    static engine::Vec4 Axes(const engine::Node& hall);
};

} // namespace presentation
