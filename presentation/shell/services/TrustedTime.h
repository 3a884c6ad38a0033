#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "presentation/services/ads/TileClock.h"
#include "presentation/services/platform/Inbox.h"

namespace presentation {

class IApplicationServices;
class MatchSessionController;

/// Asks a server for the time now and then, so that free videos cannot be hurried by setting the device's clock. The
/// profile keeps the last answer for the next start.
class TrustedTime {
public:
    using Action = std::function<void()>;

    /// `changed` is called when screens may show something else; the two others outlive this.
    TrustedTime(MatchSessionController& session, IApplicationServices& services, Action changed);

    /// Call it every frame; it asks every half hour, and two minutes after a failure. With `now` at once.
    void Ask(bool now);
    /// Nothing without a profile, and while the device's clock cannot be believed.
    std::optional<TileClock::Reading> Now() const;

private:
    /// `sent` is when it was asked for, in seconds since the program started.
    void Answered(double sent, std::optional<std::int64_t> utcTicks);
    void Take(std::int64_t utcTicks);

    MatchSessionController& _session;
    IApplicationServices& _services;
    const Action _changed;
    const std::string _serverUrl;
    TileClock _clock;
    /// When the next question is due without being asked for, in the same seconds.
    double _nextAt = 0.0;
    bool _isAsking = false;
    /// Whether there is an answer was told once in this run.
    bool _isReported = false;
    Inbox<TrustedTime> _inbox{*this};
};

} // namespace presentation
