#pragma once

#include <array>
#include <memory>

#include "engine/core/Rect.h"
#include "presentation/hud/rules/Moment.h"
#include "presentation/training/rules/WarmUpExercise.h"

namespace engine {
class Texture;
} // namespace engine

namespace presentation {

struct HudSkin;
class HudState;
struct LessonStyles;
class Sketch;
struct WarmUpBriefing;
struct WarmUpPanel;

/// The card that explains an exercise, and the demonstration above it, until the player is ready.
class BriefingCard {
public:
    BriefingCard(HudState& state, const Sketch& sketch) : _state(state), _sketch(sketch) {}

    /// Also when there is no briefing: its return begins the demonstration anew.
    void Draw(const HudSkin& skin, const LessonStyles& styles, const WarmUpPanel& panel);

private:
    void DrawWords(const HudSkin& skin, const LessonStyles& styles, const WarmUpBriefing& briefing,
                   engine::Rect card) const;
    /// Null while its file is missing.
    const std::shared_ptr<engine::Texture>& Icon(WarmUpExercise exercise) const;

    HudState& _state;
    const Sketch& _sketch;
    std::shared_ptr<const WarmUpBriefing> _shown;
    RealMoment _since;
};

} // namespace presentation
