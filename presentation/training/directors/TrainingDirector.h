#pragma once

#include "presentation/match/session/MatchSessionController.h"
#include "presentation/training/directors/WarmUpDirector.h"

namespace presentation {

/// A newcomer's way from the warm-up to the first match. Unbuilt: without a warm-up, it begins with the match.
class TrainingDirector {
public:
    TrainingDirector(MatchSessionController& session, WarmUpDirector& warmUp) : _session(session), _warmUp(warmUp) {}

    base::Event<> Changed;
    /// With the hint that a series of a newcomer's warm-up has taught.
    base::Event<const std::string&> MomentFinished;

    void BeginTraining() { _session.StartTraining(); }
    /// Lets the match begin after its lesson card.
    void Begin() {}
    /// From the warm-up to the first match.
    void FirstMatch() {}
    void LeaveWarmUp() { _warmUp.Leave(); }
    void Skip() { _session.SkipTraining(); }
    /// The warm-up that runs is a newcomer's first.
    bool WarmingUp() const { return false; }
    /// The card before the first match is due.
    bool IntroVisible() const { return false; }

private:
    MatchSessionController& _session;
    WarmUpDirector& _warmUp;
};

} // namespace presentation
