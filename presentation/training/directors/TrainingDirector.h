#pragma once

#include <string_view>

#include "base/Event.h"
#include "engine/scene/Component.h"
#include "presentation/training/directors/FollowedRunner.h"
#include "presentation/training/rules/WarmUpExercise.h"

namespace presentation {

class WarmUpDirector;

/// A newcomer's way: the warm-up, then his first match, which waits for him behind a card.
class TrainingDirector final : public engine::Component {
public:
    TrainingDirector(MatchSessionController& session, WarmUpDirector& warmUp) : _session(session), _warmUp(warmUp) {}

    base::Event<> Changed;
    /// The hint of a move that has been practised for the first time.
    base::Event<std::string_view> MomentFinished;

    /// Starts the first warm-up when no match runs.
    void BeginTraining();
    /// From the warm-up to the first match.
    void FirstMatch();
    /// Any warm-up. Leaving the first one counts as a skip.
    void LeaveWarmUp();
    /// Lets the match begin after its card.
    void Begin();
    void Skip() { _session.SkipTraining(); }

    /// The warm-up that runs is a newcomer's first.
    bool WarmingUp() const { return _warmingUp; }
    /// The card before the first match is due.
    bool IntroVisible() const { return _introVisible; }

protected:
    void OnCreated() override;
    void OnTick() override;
    void OnDestroyed() override;

private:
    void Reconcile();
    bool IntroDue() const;

    MatchSessionController& _session;
    WarmUpDirector& _warmUp;
    FollowedRunner _runner;
    bool _warmingUp = false;
    bool _introVisible = false;
    base::Subscription _following;
    base::Subscription _series;
};

} // namespace presentation
