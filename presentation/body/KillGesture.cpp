/*
 * Finds which part of which clip the scorer of a point plays. The match's CelebrationDirector
 * names the scorer and gesture, the gesture may be exchanged for a women's team, and a table turns
 * it into a clip and a window of seconds.
 */
#include "presentation/body/KillGesture.h"

#include "presentation/hud/rules/CelebrationDirector.h"

namespace presentation {
namespace {

struct Window {
    ScorerGesture Gesture;
    ImportedMotion Take;
    float From;
    float To;
};
// The first row with the gesture wins, and a gesture without a row yields no kill gesture.
constexpr Window Windows[] = {
    {ScorerGesture::FistPump, ImportedMotion::Victory, 1.0f, 3.0f},
    {ScorerGesture::BothArms, ImportedMotion::VictoryOther, 0.45f, 2.35f},
    {ScorerGesture::PalmUp, ImportedMotion::HappyGesture, 0.15f, 1.25f},
    {ScorerGesture::Excited, ImportedMotion::Excited, 0.6f, 2.4f},
    {ScorerGesture::Flex, ImportedMotion::FlexCheer, 1.6f, 3.4f},
    {ScorerGesture::Cheering, ImportedMotion::Cheering, 0.3f, 2.4f},
    {ScorerGesture::Battlecry, ImportedMotion::Battlecry, 0.4f, 1.9f},
    {ScorerGesture::Spin, ImportedMotion::SpinCheer, 0.2f, 1.8f},
    {ScorerGesture::HipHop, ImportedMotion::DanceHipHop, 1.0f, 3.0f},
    {ScorerGesture::Twist, ImportedMotion::DanceTwist, 2.4f, 4.4f},
    {ScorerGesture::Swing, ImportedMotion::DanceSwing, 2.2f, 4.2f},
};

// Applied before the table is searched, so the replacements need rows of their own. Twist becomes
// FistPump, which plays Victory from 1.0 to 3.0.
ScorerGesture OnWomensBody(ScorerGesture gesture) {
    if (gesture == ScorerGesture::Twist) return ScorerGesture::FistPump;
    if (gesture == ScorerGesture::Excited) return ScorerGesture::Flex;
    return gesture;
}

} // namespace

std::optional<KillGesture> KillGesture::Of(const gameplay::MatchSimulation& match,
                                           const gameplay::RallyEndedEvent& ended, bool womensTeam) {
    CelebrationDirector* director = CelebrationDirector::For(match);
    if (!director) return std::nullopt;
    const PointCelebration& point = director->PointFor(ended);
    if (!point.ScorerAthlete) return std::nullopt;
    const ScorerGesture gesture = womensTeam ? OnWomensBody(point.Gesture) : point.Gesture;
    // Length is not set here and stays 0, its value for unknown.
    for (const Window& window : Windows)
        if (window.Gesture == gesture) return KillGesture{*point.ScorerAthlete, window.Take, window.From, window.To};
    return std::nullopt;
}

} // namespace presentation
