/*
 * Keeps a clock that is set by a server's answers. Ask sends one question at a time, Answered
 * sorts out failed and late replies, and Take sets the clock and, where it is worthwhile, stores
 * the time in the profile. Now needs that profile too, because the reading is worked out from its
 * snapshot.
 */
#include "presentation/shell/services/TrustedTime.h"

#include <utility>

#include "engine/core/Time.h"
#include "presentation/match/session/MatchSessionController.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/services/PlatformServiceConfiguration.h"
#include "presentation/services/platform/ServerDate.h"

namespace presentation {
namespace {

// Seconds.
constexpr double ServerTimeEvery = 1800.0;
constexpr double RetryAfter = 120.0;
constexpr double OldestAnswer = 15.0;

} // namespace

TrustedTime::TrustedTime(MatchSessionController& session, IApplicationServices& services, Action changed)
    : _session(session),
      _services(services),
      _changed(std::move(changed)),
      _serverUrl(PlatformServiceConfiguration::Load().ServerTimeUrl) {}

void TrustedTime::Ask(bool now) {
    const double time = engine::Time::Real();
    if (_serverUrl.empty() || _isAsking || (!now && time < _nextAt)) return;
    _isAsking = true;
    // Holds if the answer is good; Answered shortens the wait after a failed or late one.
    _nextAt = time + ServerTimeEvery;
    ServerDate::Current().Ask(_serverUrl,
                              _inbox.Once([sent = time](TrustedTime& self, std::optional<std::int64_t> utcTicks) {
                                  self.Answered(sent, utcTicks);
                              }));
}

void TrustedTime::Answered(double sent, std::optional<std::int64_t> utcTicks) {
    _isAsking = false;
    const double time = engine::Time::Real();
    // An answer that took more than 15 seconds, say asked at 100 and back at 116, is dropped
    // without a report and asked for again, since the time in it may be that far behind.
    const bool isStale = utcTicks && time - sent > OldestAnswer;
    if (!isStale && !std::exchange(_isReported, true))
        _services.Track(ApplicationEvent::ServerTimeChecked, utcTicks.has_value());
    if (utcTicks && !isStale)
        Take(*utcTicks);
    else
        _nextAt = time + RetryAfter;
}

void TrustedTime::Take(std::int64_t utcTicks) {
    const bool wasOnline = _clock.Online();
    _clock.ServerSaid(utcTicks);
    // IsReady has to come first, because the snapshot is dereferenced right after it.
    const bool isRemembered =
        _session.IsReady() && TileClock::WorthSaving(*_session.Repository()->Snapshot(), utcTicks) &&
        _session.Remember([utcTicks](app::ProfileData& profile) { TileClock::Remember(profile, utcTicks); });
    // An answer that is neither saved nor the first to bring the clock online does not disturb the
    // screens.
    if (isRemembered || !wasOnline) _changed();
}

std::optional<TileClock::Reading> TrustedTime::Now() const {
    if (!_session.IsReady()) return std::nullopt;
    return _clock.Now(*_session.Repository()->Snapshot());
}

} // namespace presentation
