#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "presentation/hud/rules/Moment.h"

namespace presentation {

class ContactFeedback;
struct HudSkin;
class HudState;

/// What the display says across the court: pause and countdown, the cue line, the banners of a point and of the match.
class CenterMessages {
public:
    CenterMessages(const HudState& state, const HudSkin& skin, const ContactFeedback& feedback)
        : _state(state), _skin(skin), _feedback(feedback) {}

    void Draw();

private:
    void DrawMessage(std::string_view words) const;
    void DrawCue() const;
    /// A point's banner gives way to the next serve: its gauge and its aim are drawn there. A mere tap leaves it.
    void FollowServe();
    bool ResultStands() const;
    std::string_view AmbientCue() const;

    const HudState& _state;
    const HudSkin& _skin;
    const ContactFeedback& _feedback;
    /// The last frame of a countdown. The match goes on only in the frame after the next.
    std::optional<std::int64_t> _countedIn;
    std::optional<RealMoment> _finishShownAt;
    /// When the point was made whose banner has given way.
    std::optional<RealMoment> _dismissed;
};

} // namespace presentation
