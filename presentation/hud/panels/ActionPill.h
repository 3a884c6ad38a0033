#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/core/Rect.h"
#include "presentation/hud/rules/CourtHudReveal.h"

namespace presentation {

struct HudSkin;

/// The glass pill low on the screen that says what to do next.
class ActionPill {
public:
    struct Content {
        /// In English; empty lets the pill fade out with its last words.
        std::string_view Prompt;
        bool OverChips = false;
        /// Prompts for a swipe show its three directions.
        bool SwipeHints = true;
        /// Where a spike crosses the court: 1 to the right, -1 to the left, 0 from the middle, which has no cross.
        int Inwards = 1;
        /// The lanes of the screen, from the left, in which a rival can be blocked.
        std::array<bool, 3> Blockable{true, true, true};
    };
    struct Arrow {
        std::string_view Direction;
        /// From the middle of the arrow's icon to its point, in halves of the icon.
        engine::Vec2 Heading;
    };
    using Arrows = std::array<Arrow, 3>;

    /// The three swipes that spike.
    static Arrows SpikeArrows(int inwards);
    static engine::Rect Place(const HudSkin& skin, const Content& content);

    void Draw(const HudSkin& skin, const Content& content, RealMoment now, bool reducedMotion);
    /// Gone at once.
    void Clear() { _prompt.clear(); }

private:
    std::string _prompt;
    /// What went with it.
    Content _content;
    CourtHudReveal _reveal;
};

} // namespace presentation
