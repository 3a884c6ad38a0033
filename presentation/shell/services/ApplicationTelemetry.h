#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/profile/ProfileData.h"
#include "base/Subscription.h"
#include "presentation/services/ads/ForegroundPlayClock.h"
#include "presentation/services/telemetry/ApplicationTelemetrySink.h"

namespace presentation {

class MatchSessionController;
class TrainingDirector;

/// Tells from the outside what happens in the game: it compares every new state of the session and the profile with the
/// one before.
class ApplicationTelemetry {
public:
    /// The session has loaded a profile.
    ApplicationTelemetry(MatchSessionController& session, TrainingDirector& training, IApplicationTelemetrySink& sink);

    /// Every frame, and whenever the app comes or goes. `now` in seconds since the program started.
    void Sample(double now, bool isForeground);
    /// The player has left the app.
    void Backgrounded();

private:
    enum class Interruption : std::int32_t { Paused = 1, Left = 2, Backgrounded = 3 };
    using Event = ApplicationEvent;
    using Profile = std::shared_ptr<const app::ProfileData>;

    /// What the session shows.
    void Observe();
    void FollowMatch(const app::ProfileData& now);
    void FollowScreens(const app::ProfileData& now);
    void BeginMatch(const app::ProfileData& now);
    void EndMatch(const app::ProfileData& now);
    void OfferCheckpoint(const app::ProfileData& now);
    void RecordInterruption(Interruption reason);

    /// What the profile holds.
    void Committed();
    void CompareResults(const app::ProfileData& now);
    void CompareChoices(const app::ProfileData& now);
    void CompareProgress(const app::ProfileData& now);
    void CompareTraining(const app::ProfileData& now);
    void Describe(const app::ProfileData& profile);

    /// With what is known of the running match.
    TelemetryRecord OfMatch(ApplicationEvent event) const;

    MatchSessionController& _session;
    IApplicationTelemetrySink& _sink;
    ForegroundPlayClock _clock;
    /// The profile as it was last seen.
    Profile _previous;
    /// The match that is being played.
    std::optional<app::MatchSessionData> _match;
    /// The match that can be gone on with; empty for none.
    std::string _offeredCheckpoint;
    /// The result that was looked at last.
    std::string _viewedResult;
    bool _hasSaveFailed = false;
    bool _wasPaused = false;
    app::AppDestination _destination;
    IApplicationTelemetrySink::Properties _described;
    std::vector<base::Subscription> _following;
};

} // namespace presentation
