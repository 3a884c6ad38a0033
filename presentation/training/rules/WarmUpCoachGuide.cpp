/*
 * Chooses the teaching hint for the current ball: which gesture to show, its captions, and the
 * court spot or athlete it points at. Guide changes nothing; it reads the rep's stored events, the
 * lit target and the control style. OwnPrompt acts as the gate, so a hint is shown only while the
 * match waits for the player's answer.
 */
#include "base/Text.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/rules/ControlStyles.h"
#include "presentation/text/Loc.h"
#include "presentation/training/rules/WarmUpCoach.h"

namespace presentation {

namespace {

std::string GuideWords(std::string_view key) { return Loc::T("warm-up.coach.guide." + std::string(key)); }

// Needs a column from 0 to 2, as the index is not checked. "set-swipe." with column 1 gives
// "set-swipe.up".
std::string WithWay(std::string_view key, int column) {
    constexpr std::array<std::string_view, 3> Ways{"left", "up", "right"};
    return std::string(key) + std::string(Ways[static_cast<std::size_t>(column)]);
}

} // namespace

std::optional<TeachingGuide> WarmUpCoach::Guide(std::int32_t controlStyle) const {
    using enum TeachingGuideKind;
    // OwnPrompt also proves that _playing equals _exercise and that the event of this exercise is
    // held, so the cases below may dereference _rep.Receive and _rep.Attack without a test.
    if (_match.Clock().IsPaused() || _awaitingReady || !_teach.contains(_exercise) || _ball >= TaughtBalls ||
        !OwnPrompt())
        return std::nullopt;
    // With both styles on, the earlier taught balls show the gesture and the last one, index
    // TaughtBalls - 1, shows the chip.
    const bool chips =
        controlStyle == ControlStyles::Chips || (controlStyle == ControlStyles::Both && _ball == TaughtBalls - 1);
    const int column = Target().Column;
    // A lane of -1 goes with the gestures that are not tied to a screen column.
    const auto guide = [](TeachingGuideKind kind, std::string_view caption, std::string_view sub, int lane,
                          std::optional<gameplay::AthleteId> athlete = {}) {
        return TeachingGuide{.Kind = kind,
                             .Caption = GuideWords(caption),
                             .Sub = GuideWords(sub),
                             .ScreenLane = lane,
                             .Athlete = athlete};
    };
    const auto aimed = [this](TeachingGuide aims) {
        const CourtAim aim = AimOf(Target());
        aims.TargetU = aim.U;
        aims.TargetV = aim.V;
        return aims;
    };

    switch (_exercise) {
        case WarmUpExercise::Serve: {
            // An open serve prompt is not enough: outside the aiming phase there is no hint.
            if (_match.Phase() != gameplay::MatchPhase::ServeAim) return std::nullopt;
            if (chips) return aimed(guide(TapChip, "serve-chip", "serve-chip.sub", column));
            return aimed(guide(ServeDrag, "serve-swipe", "serve-swipe.sub", -1));
        }
        case WarmUpExercise::Pass:
            return chips ? guide(TapChip, "pass-chip", "pass-chip.sub", 1, _rep.Receive->Receiver)
                         : guide(TapAnywhere, "tap-ring", "tap-ring.sub", -1, _rep.Receive->Receiver);
        case WarmUpExercise::Set:
            return chips ? guide(TapChip, "set-chip", "set-chip.sub", column)
                         : guide(SwipeLane, WithWay("set-swipe.", column), "set-swipe.sub", column);
        case WarmUpExercise::Spike: {
            const gameplay::AthleteId hitter = _rep.Attack->Hitter;
            if (!chips) return aimed(guide(SpikeDrag, "spike-swipe", "spike-swipe.sub", column, hitter));
            // The caption set here is replaced below by the same text with the button's name
            // filled in.
            TeachingGuide spike = aimed(guide(TapChip, "spike-chip", "spike-chip.sub", column, hitter));
            // The zone has its button's name.
            const std::string button = Loc::T("hud.spike-chip." + base::Lower(Target().Name));
            spike.Caption = Loc::F("warm-up.coach.guide.spike-chip", button);
            return spike;
        }
        case WarmUpExercise::Block: {
            TeachingGuide block =
                chips ? guide(TapChip, "block-chip", "block.sub", column, RivalHitter())
                      : guide(SwipeLane, WithWay("block-swipe.", column), "block.sub", column, RivalHitter());
            // The athlete's id belongs to the rival team, so it has to be looked up there.
            block.AthleteIsOpponent = true;
            return block;
        }
        case WarmUpExercise::Dive:
            break;
    }
    // Dives end up here. The ball may be within reach without a dive, so the chip's caption
    // follows _rep.Diving.
    return chips ? guide(TapChip, _rep.Diving ? "dive-chip" : "pass-chip", "dive.sub", 1, _rep.Receive->Receiver)
                 : guide(TapAnywhere, "tap-ring", "dive.sub", -1, _rep.Receive->Receiver);
}

} // namespace presentation
