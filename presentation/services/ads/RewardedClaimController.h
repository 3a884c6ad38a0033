#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "app/profile/rewards/ProgressionService.h"
#include "base/Event.h"
#include "presentation/services/ads/AdPresentation.h"
#include "presentation/services/ads/TileClock.h"

namespace presentation {

/// Turns watched videos into rewards: never twice, and never without a video.
///
/// The profile holds a claim for each. It is saved before the video shows, and paid by a second save once the video has
/// been watched. So whatever is in flight when the program starts was cut off, and the session ends it.
class RewardedClaimController {
public:
    using Kind = app::RewardClaimKind;
    using Mutation = std::function<void(app::ProfileData&)>;

    /// Where the claims are kept.
    struct Journal {
        std::function<std::shared_ptr<const app::ProfileData>()> Read;
        /// A failed write waits for its retry.
        std::function<bool()> IsBlocked;
        /// Changes the profile, then goes on: at once, after a retry, or never when the change was refused.
        std::function<void(const Mutation&, std::function<void()>)> Save;
        /// For the free videos; none while the device's clock cannot be believed.
        std::function<std::optional<TileClock::Reading>()> TrustedTime;
    };

    /// `Granted` and `Interrupted` are on disk by the time they are told.
    enum class Step : std::int32_t { Started, Completed, Granted, Interrupted };

    RewardedClaimController(Journal journal, IRewardedPresentation& videos);
    ~RewardedClaimController();

    base::Event<Step, Kind> StateChanged;

    /// There is a video, whatever it may pay.
    bool AdReady() const { return _videos.CanPresent(); }
    /// `bagId` for the kinds that concern a bag of the rack.
    bool CanOffer(Kind kind, std::string_view bagId = {}) const;
    /// Does nothing while it cannot be offered.
    void Request(Kind kind, std::string_view bagId = {});
    /// Every frame: hears what videos have told meanwhile.
    void Pump();

private:
    struct Rule;
    class Mailbox;

    static const Rule& RuleOf(Kind kind);
    std::optional<TileClock::Reading> Time(const Rule& rule) const;
    /// When it pays, the device's clock will do.
    TileClock::Reading PayTime(const Rule& rule) const;

    void Present(const Rule& rule, const app::RewardClaimData& claim);
    bool IsInFlight(const std::string& claimId) const;
    void Complete(const Rule& rule, const std::string& claimId);
    void Cancel(const Rule& rule, const std::string& claimId);
    /// Goes on only while this lives.
    void Save(const Mutation& change, std::function<void()> then);

    const Journal _journal;
    IRewardedPresentation& _videos;
    app::ProgressionService _progression;
    /// A claim is being saved.
    bool _isReserving = false;
    const std::shared_ptr<Mailbox> _mailbox;
};

} // namespace presentation
