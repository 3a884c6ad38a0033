#include "presentation/body/GestureStage.h"

#include <algorithm>

#include "gameplay/simulation/MatchSimulation.h"

namespace presentation {
namespace {

// Seconds: for the fade out of the gesture, for a breath after it, and for the camera to stay.
constexpr float LeaveBlend = 0.45f;
constexpr float AfterLeave = 0.25f;
constexpr float HoldAfter = 0.6f;
/// Without a word for longer than this, the gesture was broken off.
constexpr float Silence = 0.15f;

struct StagedGesture {
    const gameplay::MatchSimulation* Match = nullptr;
    engine::Vec3 Chest;
    float Until = 0.0f;
    float Drawn = 0.0f;

    bool Lasts(const gameplay::MatchSimulation& match, float longer) const {
        if (Match != &match || match.Phase() != gameplay::MatchPhase::DeadBall) return false;
        const float now = match.Clock().SimTime();
        const float end = now > Drawn + Silence ? std::min(Until, Drawn) : Until;
        return now < end + LeaveBlend + AfterLeave + longer;
    }
};

StagedGesture& OnStage() {
    static StagedGesture gesture;
    return gesture;
}

} // namespace

void GestureStage::Playing(const gameplay::MatchSimulation& match, engine::Vec3 chest, float until) {
    OnStage() = {&match, chest, until, match.Clock().SimTime()};
}

bool GestureStage::Holding(const gameplay::MatchSimulation& match) { return OnStage().Lasts(match, 0.0f); }

std::optional<engine::Vec3> GestureStage::Framing(const gameplay::MatchSimulation& match) {
    return OnStage().Lasts(match, HoldAfter) ? std::optional(OnStage().Chest) : std::nullopt;
}

void GestureStage::Clear() { OnStage() = {}; }

} // namespace presentation
