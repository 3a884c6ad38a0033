/*
 * Steers a `FingerPlayer` through a warm-up by turning the coach's lit target into habits and by
 * tapping the coach's buttons. `FollowCoach` is to be called before each frame, since the target
 * can move and a button is found only among the pieces that `Reader` holds.
 */
#pragma once

#include <optional>
#include <string_view>

#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/text/Loc.h"
#include "presentation/training/directors/WarmUpDirector.h"
#include "tests/presentation/hud/FingerPlayer.h"
#include "tests/presentation/hud/ScreenReader.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {

/// Plays warm-ups too: does what the lit target and the buttons say, with one finger.
class WarmUpPlayer final : public FingerPlayer {
public:
    explicit WarmUpPlayer(const MenuProgram& game) : _game(game) {}

    ScreenReader Reader;

    const WarmUpCoach* Coach() const { return _game.Shell->WarmUp().Coach(); }

    /// Before each frame.
    void FollowCoach() {
        // There is no coach outside a drill, and `Aim` relies on this check.
        if (!Coach()) return;
        Aim();
        const std::string next = Coach()->NextTitle();
        if (Coach()->AwaitingReady())
            Press(Loc::T("warm-up.brief.ready"));
        else if (Coach()->AwaitingChoice())
            Press(next.empty() ? Loc::T("warm-up.hud.finish") : Loc::F("warm-up.hud.next-exercise", Loc::Upper(next)));
    }

private:
    void Aim() {
        const WarmUpCoach& coach = *Coach();
        const int column = coach.Target().Column;
        const bool isShort = coach.Target().Center.Z < 5.5f;
        Habits.ServeColumn = Habits.SetLane = Habits.AttackColumn = column;
        Habits.ServePower = isShort ? 0.66f : 0.85f;
        Habits.ServeLength = isShort ? 0.1f : 0.6f;
        // Without a lit target there is no lane to block, so an old one must not linger.
        Habits.BlockLane = coach.TargetLit() ? std::optional(column) : std::nullopt;
        Habits.PassLead = _game.Session().Runner()->Simulation()->ReceptionWindow() - 0.05f;
    }
    // Gives false if the button is not shown or the finger is busy; the next frame simply tries
    // again.
    bool Press(std::string_view words) {
        const ScreenReader::Piece* button = Reader.Find(words);
        if (!button || !Finger.Idle()) return false;
        Finger.Tap(button->Area.Center());
        return true;
    }

    // Not owned: the game must outlive this player.
    const MenuProgram& _game;
};

} // namespace presentation
