#pragma once

#include <string>
#include <string_view>

#include "engine/Rect.h"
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
    };

    static engine::Rect Place(const HudSkin& skin, const Content& content);

    void Draw(const HudSkin& skin, const Content& content, RealMoment now, bool reducedMotion);
    /// Gone at once.
    void Clear() { _prompt.clear(); }

private:
    std::string _prompt;
    bool _overChips = false;
    CourtHudReveal _reveal;
};

} // namespace presentation
