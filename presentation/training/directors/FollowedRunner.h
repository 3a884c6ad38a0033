#pragma once

#include <utility>

#include "engine/scene/Object.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/match/session/MatchSessionController.h"

namespace presentation {

/// The match that somebody last saw in the session, once it was drawn. It may have been destroyed since.
class FollowedRunner {
public:
    /// False while it is still the same one.
    bool Update(const MatchSessionController& session) {
        MatchRunner* const runner = session.Runner();
        MatchRunner* const now = runner && runner->PresentationReady() ? runner : nullptr;
        if (now == _runner.Get() && (now != nullptr) == _follows) return false;
        _runner = now;
        _follows = now != nullptr;
        return true;
    }
    /// Null when there is none, or none any more.
    MatchRunner* Get() const { return _runner; }
    /// With its display; null when it lacks one of the two.
    MatchHud* Hud() const { return _runner && _runner->Simulation() ? _runner->Hud() : nullptr; }

private:
    engine::Ref<MatchRunner> _runner;
    bool _follows = false;
};

} // namespace presentation
