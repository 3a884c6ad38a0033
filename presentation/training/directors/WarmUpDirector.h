#pragma once

#include "base/Event.h"

namespace presentation {

class MatchSessionController;

/// Leads from one warm-up series to the next. Unbuilt: there is no warm-up yet, so beginning one does nothing.
class WarmUpDirector {
public:
    explicit WarmUpDirector(MatchSessionController& session) : _session(session) {}

    base::Event<> Changed;

    /// Starts the warm-up when no match runs.
    void Begin() {}
    /// From the first exercise again.
    void Again() {}
    void Leave() {}
    /// A series has ended and its summary is due.
    bool SummaryVisible() const { return false; }

private:
    [[maybe_unused]] MatchSessionController& _session;
};

} // namespace presentation
