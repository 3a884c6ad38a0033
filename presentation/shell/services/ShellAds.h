#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "engine/menu/Button.h"
#include "presentation/services/ads/AdOfferGate.h"
#include "presentation/services/ads/RewardedClaimController.h"
#include "presentation/services/ads/SimulatedAds.h"
#include "presentation/services/telemetry/ApplicationEvent.h"
#include "presentation/shell/services/AdBreaks.h"
#include "presentation/shell/services/AdCurtain.h"

namespace presentation {

class ApplicationShell;
class InterstitialAdProvider;
class RewardedAdProvider;
class TrustedTime;

/// Videos that the player watches for a reward, and the advertisements between matches. They come from the phone's ads
/// service. Without one, a development build simulates them, and the players' build has none.
class ShellAds {
public:
    using Kind = app::RewardClaimKind;
    using Action = std::function<void()>;
    using Offer = AdOffer;
    /// Hears whether the reward was paid; by then it is on disk.
    using Ended = std::function<void(bool isPaid)>;

    explicit ShellAds(ApplicationShell& shell);
    ~ShellAds();

    // --- For the shell

    /// Once the profile is there.
    void InitializeAds();
    /// Every frame, in matches too.
    void TickAds();
    /// At the start of every rebuild. `screen` tells this visit from others.
    void NoteAdVisits(std::string screen);
    void NoteAdAbsence(bool isPaused);
    void AskServerTime(bool now);
    /// The preparation screen, whose intro ended so many seconds ago, may leave.
    bool PreparationExitReady(std::optional<double> sinceIntroEnd) const;
    /// An advertisement is on the screen, or has not told yet how it ended.
    bool IsShowing() const;
    void DisposeAds();

    // --- For screens

    /// On the way into a match. `next` may run later, or never when the player taps again.
    void AtBreak(const Action& next) { _breaks.AtBreak(next); }

    /// There is anybody who shows videos.
    bool HasVideos() const { return _native || !_simulated.NoFill; }
    /// How this visit of the screen shows an offer. `offer` tells one offer of a kind from the next, `isCapped` that
    /// the day's last one is used up. Whether it is shown at all is decided once for each visit and `place`, which is
    /// the offer itself unless one is given. Ask only where it is really offered: this counts, and has a video loaded.
    Offer AdShown(Kind kind, std::string_view offer, bool isCapped, bool isInSheet = false,
                  std::optional<std::string_view> place = {});
    /// A video of this kind can be watched now; `bagId` for the kinds that concern a bag of the rack.
    bool CanOffer(Kind kind, std::string_view bagId = {}) const;
    /// Shows it, and builds the menus anew when it has ended. `ended` may never be called.
    void Request(Kind kind, std::string_view bagId = {}, Ended ended = {});
    /// The sky-blue key with the play mark.
    engine::menu::Button& AdButton(engine::menu::Element& parent, std::string_view marks, std::string_view title,
                                   std::string_view subtitle, Action action);
    void TrackAdOffered(Kind kind, std::string_view offer);
    /// A time that the player cannot set; nothing while it is unknown.
    std::optional<TileClock::Reading> TileNow() const;

    /// The player must be able to change his mind about advertisements.
    bool PrivacyOptionsRequired() const;
    void PrivacyOptions();

private:
    void AddProviders();
    void AddClaims();
    void TickProviders();
    void AdStateChanged(RewardedClaimController::Step step, Kind kind);
    bool AdComing() const;
    std::string AdStateLabel() const;
    std::string SheetVisit() const;
    void TrackAd(ApplicationEvent event, Kind kind, std::string_view adState = {});
    /// Only the first time that this offer is concerned.
    void TrackOnce(ApplicationEvent event, Kind kind, std::string_view offer, std::string_view adState = {});

    ApplicationShell& _shell;
    TestRewardedAd _simulated;
    TestInterstitialAd _simulatedInterstitial;
    AdCurtain _curtain;
    AdBreaks _breaks;
    AdOfferGate _gate;
    std::string _screenVisit;
    std::unique_ptr<TrustedTime> _time;
    /// Null without an ads service.
    std::unique_ptr<RewardedAdProvider> _native;
    std::unique_ptr<InterstitialAdProvider> _nativeInterstitials;
    /// Null before there is a profile.
    std::unique_ptr<RewardedClaimController> _claims;

    /// Of the video that was asked for last.
    Ended _ended;
    /// A screen has offered a video: from then on, one is kept ready during matches too.
    bool _wasOffered = false;
    bool _hasChanged = false;
    std::set<std::string> _tracked;
    /// In 100 ns intervals; 0 while the player is here.
    std::int64_t _leftAt = 0;
    /// Both in seconds since the program started.
    std::optional<double> _lastEnded;
    double _nextCheck = 0.0;
};

} // namespace presentation
