#pragma once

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
        /// The directions of a spike run to the left.
        bool Leftwards = false;
    };

    /// From the middle of a direction's icon to the point of its arrow, in halves of the icon.
    static engine::Vec2 Heading(std::string_view direction, bool leftwards);
    static engine::Rect Place(const HudSkin& skin, const Content& content);

    void Draw(const HudSkin& skin, const Content& content, RealMoment now, bool reducedMotion);
    /// Gone at once.
    void Clear() { _prompt.clear(); }

private:
    std::string _prompt;
    bool _overChips = false;
    bool _leftwards = false;
    CourtHudReveal _reveal;
};

} // namespace presentation
