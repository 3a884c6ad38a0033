#pragma once

#include <optional>

#include "presentation/athletes/SyncFrame.h"
#include "presentation/athletes/between_rallies/WalkHome.h"
#include "presentation/athletes/motion/ActionExit.h"

namespace presentation {

/// Draws the athlete where the team's interaction has him, lets him walk back from there, and knows how the body moves.
class BetweenRallies {
public:
    TeamInteractionMotion Interaction;

    /// `root` is where the body would be without it. Sets `Root`, `Moved`, `Velocity`, `Social` and `WalkHome`. Answers
    /// the length of a way back that was too long to be walked.
    std::optional<float> Step(SyncFrame& frame, Vec3 root, const ActionExit& exit);
    /// Everybody back to where the match has him; the body now stands at `root`.
    void Recover(Vec3 root);

    bool IsRunning() const { return _running; }
    const TeamInteractionMotion::Frame& Frame() const { return _frame; }
    /// How far the body still is from where it belongs.
    Vec3 Exit() const { return _home.Exit(); }
    /// The way back was long enough to turn round for it.
    bool TurnsHome() const { return _turnsHome; }
    /// Where the body was last drawn, and how fast it moved there.
    const std::optional<Vec3>& Drawn() const { return _drawn; }
    Vec3 Velocity() const { return _velocity; }

private:
    static bool Applies(const SyncFrame& frame, const TeamInteractionMotion::Frame& social, const ActionExit& exit);

    TeamInteractionMotion::Frame _frame;
    bool _running = false;
    WalkHome _home;
    bool _turnsHome = false;
    std::optional<Vec3> _drawn;
    Vec3 _velocity;
};

} // namespace presentation
