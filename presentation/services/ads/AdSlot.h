#pragma once

#include <cstdint>
#include <memory>

#include "base/Event.h"
#include "presentation/services/ads/AdSdkClient.h"

namespace presentation {

/// Keeps one advertisement ready: asks for it, asks again ever later while there is none, throws it away when it is
/// old, and shows it.
class AdSlot {
public:
    virtual ~AdSlot() = default;
    AdSlot(const AdSlot&) = delete;
    AdSlot& operator=(const AdSlot&) = delete;

    /// Something that the player can see is different.
    base::Event<> Changed;
    /// With the service's code for the reason.
    base::Event<std::int32_t> LoadFailed;
    /// Nothing is asked for otherwise.
    bool Wanted = false;

    bool Showing() const { return _shown != nullptr; }
    /// Throws away what is loaded.
    void Expire();

protected:
    AdSlot() = default;

    /// The player has agreed, and the service runs.
    virtual bool SdkReady() const = 0;
    virtual AdSdkClient& Client() = 0;
    /// Every frame.
    virtual void Tick() = 0;
    virtual void OnClosed() {}

    static double Now();
    void Keep(bool mayLoad = true);
    /// Also what is on its way: it was asked for under a consent that may no longer hold.
    void Forget();
    void RetryNow() { _retryAt = Now(); }

    bool IsReady() const;
    bool IsLoading() const { return _isLoading; }
    bool IsBackingOff() const { return _failures > 0 && Now() < _retryAt; }
    void Present(const AdSignals& signals);
    /// Ends the show without a word to whoever asked for it.
    void Abandon();

private:
    void Load();
    void Take(std::unique_ptr<NativeAd> ad, std::int32_t code);
    void End(const std::function<void()>& closed);

    std::unique_ptr<NativeAd> _loaded, _shown;
    bool _isLoading = false;
    /// Number of the request whose answer counts.
    std::int32_t _request = 0;
    std::int32_t _failures = 0;
    double _loadedAt = 0.0;
    double _retryAt = 0.0;
};

} // namespace presentation
