/*
 * Moves one advertisement from loading through `_loaded` to `_shown` and back to nothing. A
 * subclass calls Keep from its Tick, which discards what is too old and asks for a new one when
 * the waiting time is over; Present and End frame the show.
 */
#include "presentation/services/ads/AdSlot.h"

#include <algorithm>
#include <array>

#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace presentation {
namespace {

/// Seconds for which an advertisement may be shown.
constexpr double AdLife = 3500.0;
/// Seconds after the first failure in a row, the second and so on.
constexpr std::array RetrySeconds{60.0, 120.0, 300.0, 600.0};

} // namespace

double AdSlot::Now() { return engine::Time::Real(); }

bool AdSlot::IsReady() const { return !_shown && _loaded && _loaded->CanShow() && Now() - _loadedAt < AdLife; }

void AdSlot::Keep(bool mayLoad) {
    if (_shown) return;
    if (!SdkReady()) return Forget();
    if (_loaded && !IsReady()) Expire();
    if (mayLoad && !_loaded && !_isLoading && Wanted && Now() >= _retryAt) Load();
}

void AdSlot::Expire() {
    if (!_loaded) return;
    _loaded.reset();
    Changed.Raise();
}

void AdSlot::Forget() {
    // An answer still on its way carries the old number, so Load's callback drops it.
    if (_isLoading) ++_request;
    _isLoading = false;
    Expire();
}

void AdSlot::Load() {
    // It may answer at once.
    _isLoading = true;
    Client().Load([this, request = ++_request](std::unique_ptr<NativeAd> ad, std::int32_t code) {
        if (request == _request) Take(std::move(ad), code);
    });
}

void AdSlot::Take(std::unique_ptr<NativeAd> ad, std::int32_t code) {
    _isLoading = false;
    if (!SdkReady()) return;
    _retryAt = Now();
    if (ad) {
        _loaded = std::move(ad);
        _loadedAt = Now();
        _failures = 0;
    } else {
        // Failures in a row wait 60, 120, 300 and then 600 seconds; the index stops at 3, so a
        // fifth failure waits 600 too.
        _retryAt +=
            RetrySeconds[static_cast<std::size_t>(std::min<std::int32_t>(_failures++, RetrySeconds.size() - 1))];
        LoadFailed.Raise(code);
    }
    Changed.Raise();
}

void AdSlot::Present(const AdSignals& signals) {
    if (!IsReady()) return signals.Closed();
    _shown = std::move(_loaded);
    Changed.Raise();
    const auto end = [this, closed = signals.Closed] { End(closed); };
    if (!engine::Guarded("Showing an advertisement", [&] { _shown->Show({signals.Opened, signals.Earned, end}); }))
        end();
}

void AdSlot::End(const std::function<void()>& closed) {
    // The slot is free before `closed` runs, so the callee already finds Showing false; Tick may
    // then start on the next one.
    _shown.reset();
    OnClosed();
    closed();
    Tick();
    Changed.Raise();
}

void AdSlot::Abandon() {
    if (!_shown) return;
    _shown.reset();
    OnClosed();
    Changed.Raise();
}

} // namespace presentation
