/*
 * Turns a player's wish for a reward into a saved claim, a video and then a payment. Request
 * begins a claim in the journal, and Present shows the video after that save; the video's signals
 * become steps in a mailbox, which Pump runs one after the other while the journal is not blocked.
 * Complete or Cancel then ends the claim, and both first check that it is still in flight. A table
 * of Rules tells the kinds of reward apart, and the mailbox's lifetime also tells late callbacks
 * whether the controller still exists.
 */
#include "presentation/services/ads/RewardedClaimController.h"

#include <algorithm>
#include <deque>
#include <mutex>
#include <utility>

#include "base/Clock.h"
#include "engine/core/Log.h"

namespace presentation {

using app::ProfileData;
using app::ProgressionService;
using app::RewardClaimData;

namespace {

using Reading = TileClock::Reading;

Reading DeviceTime() {
    base::Clock& clock = base::Clock::Current();
    return {clock.LocalDay(), clock.UtcTicks()};
}

/// Whether what a video pays for is still there.
bool IsAlwaysWanted(const ProfileData&, const RewardClaimData&) { return true; }
bool HoldsBag(const ProfileData& profile, const RewardClaimData& claim) {
    return std::ranges::find(profile.Bags, claim.BagId, &app::BagData::Id) != profile.Bags.end();
}
bool ShowsResult(const ProfileData& profile, const RewardClaimData& claim) {
    return profile.HasPendingResult && profile.PendingResult.SessionId == claim.SessionId;
}
bool HasBagGold(const ProfileData& profile, const RewardClaimData& claim) {
    return profile.LastOpenedBagId == claim.BagId && profile.LastOpenedBagGold > 0;
}
// Compares with the day on which the claim began, so a midnight that passes before the video does
// not change the answer.
bool IsGiftSingle(const ProfileData& profile, const RewardClaimData& claim) {
    return profile.GiftDoubledLocalDay != claim.StartedLocalDay;
}

/// Calls a rule of the club with those of the facts that it asks for.
template <typename Result, typename Profile, typename... Asked>
Result Ask(Result (ProgressionService::*rule)(Profile, Asked...) const, const ProgressionService& rules,
           const ProfileData& profile, const auto& facts) {
    // The rule's own parameter types choose the facts: a rule taking a std::string_view and a
    // std::int64_t gets Id and UtcTicks. Two parameters of the same type would receive the same
    // value.
    return (rules.*rule)(profile, static_cast<Asked>(facts)...);
}
template <typename Result, typename Profile, typename... Asked>
Result Ask(Result (ProgressionService::*rule)(Profile, Asked...), ProgressionService& rules, ProfileData& profile,
           const auto& facts) {
    return (rules.*rule)(profile, static_cast<Asked>(facts)...);
}

} // namespace

/// One kind of reward.
struct RewardedClaimController::Rule {
    /// The club's rules ask for some of these, each by its type.
    struct Facts {
        /// A bag, and later the claim itself.
        std::string_view Id;
        Reading Now;

        explicit operator std::string_view() const { return Id; }
        explicit operator const std::string&() const { return Now.LocalDay; }
        explicit operator std::int64_t() const { return Now.UtcTicks; }
    };

    using Wanted = bool(const ProfileData&, const RewardClaimData&);

    Kind What;
    /// Asked once more before the video shows.
    Wanted* IsWanted;
    /// Counted by a time that the player cannot set.
    bool IsTrusted;
    bool (*CanOffer)(const ProgressionService&, const ProfileData&, const Facts&);
    RewardClaimData (*Begin)(ProgressionService&, ProfileData&, const Facts&);
    /// False when it does not pay after all.
    bool (*Complete)(ProgressionService&, ProfileData&, const Facts&);

    // The rules come in as template arguments, so the lambdas below capture nothing and turn into
    // the plain function pointers of Rule.
    template <auto CanOffer, auto Begin, auto Complete>
    static constexpr Rule Of(Kind kind, Wanted* isWanted, bool isTrusted = false) {
        return {kind,
                isWanted,
                isTrusted,
                [](const auto& rules, const auto& profile, const auto& facts) {
                    return Ask(CanOffer, rules, profile, facts);
                },
                [](auto& rules, auto& profile, const auto& facts) { return Ask(Begin, rules, profile, facts); },
                [](auto& rules, auto& profile, const auto& facts) { return Ask(Complete, rules, profile, facts); }};
    }
};

const RewardedClaimController::Rule& RewardedClaimController::RuleOf(Kind kind) {
    using Club = ProgressionService;
    // Static, because the callbacks of a claim hold a reference to its rule long after RuleOf has
    // returned.
    static constexpr Rule All[] = {
        Rule::Of<&Club::CanOfferResultDouble, &Club::BeginResultDoubleClaim, &Club::CompleteResultDoubleClaim>(
            Kind::ResultDouble, ShowsResult),
        Rule::Of<&Club::CanOfferBagCut, &Club::BeginBagCutClaim, &Club::CompleteBagCutClaim>(Kind::BagCut, HoldsBag),
        Rule::Of<&Club::CanOfferPracticeOpen, &Club::BeginPracticeOpenClaim, &Club::CompletePracticeOpenClaim>(
            Kind::PracticeOpen, HoldsBag),
        Rule::Of<&Club::CanOfferBagGoldDouble, &Club::BeginBagGoldDoubleClaim, &Club::CompleteBagGoldDoubleClaim>(
            Kind::BagGoldDouble, HasBagGold),
        Rule::Of<&Club::CanOfferGiftDouble, &Club::BeginGiftDoubleClaim, &Club::CompleteGiftDoubleClaim>(
            Kind::GiftDouble, IsGiftSingle),
        Rule::Of<&Club::CanOfferGoldVideo, &Club::BeginGoldVideoClaim, &Club::CompleteGoldVideoClaim>(
            Kind::GoldVideo, IsAlwaysWanted, true),
        Rule::Of<&Club::CanOfferGemsVideo, &Club::BeginGemsVideoClaim, &Club::CompleteGemsVideoClaim>(
            Kind::GemsVideo, IsAlwaysWanted, true),
    };
    // The result of the search is used unchecked, so a new Kind needs its row in the table.
    return *std::ranges::find(All, kind, &Rule::What);
}

/// What videos have told, from any thread, for the main thread to act upon.
class RewardedClaimController::Mailbox {
public:
    using Message = std::function<void()>;

    void Put(Message message) {
        const std::lock_guard guard(_lock);
        _waiting.push_back(std::move(message));
    }
    // An empty Message means that nothing waits. The step is handed out to run after the lock is
    // released, so it may itself put another one.
    Message Take() {
        const std::lock_guard guard(_lock);
        if (_waiting.empty()) return nullptr;
        Message first = std::move(_waiting.front());
        _waiting.pop_front();
        return first;
    }

private:
    std::mutex _lock;
    std::deque<Message> _waiting;
};

RewardedClaimController::RewardedClaimController(Journal journal, IRewardedPresentation& videos)
    : _journal(std::move(journal)), _videos(videos), _mailbox(std::make_shared<Mailbox>()) {}
RewardedClaimController::~RewardedClaimController() = default;

// ---- What can be offered

std::optional<Reading> RewardedClaimController::Time(const Rule& rule) const {
    return rule.IsTrusted ? _journal.TrustedTime() : DeviceTime();
}

Reading RewardedClaimController::PayTime(const Rule& rule) const {
    // CanOffer insisted on a trusted time where the rule needs one, but it may be gone when the
    // claim begins or is paid; the device's time then takes its place.
    const auto time = Time(rule);
    return time ? *time : DeviceTime();
}

bool RewardedClaimController::CanOffer(Kind kind, std::string_view bagId) const {
    if (_isReserving || _journal.IsBlocked() || !AdReady()) return false;
    const Rule& rule = RuleOf(kind);
    const auto time = Time(rule);
    return time && rule.CanOffer(_progression, *_journal.Read(), {bagId, *time});
}

// ---- From the wish to the video

void RewardedClaimController::Save(const Mutation& change, std::function<void()> then) {
    // `then` uses the controller, and the save may finish after its death; the mailbox has no
    // other lasting owner, so its expiry tells.
    _journal.Save(change, [alive = std::weak_ptr(_mailbox), then = std::move(then)] {
        if (!alive.expired()) then();
    });
}

void RewardedClaimController::Request(Kind kind, std::string_view bagId) {
    if (!CanOffer(kind, bagId)) return;
    const Rule& rule = RuleOf(kind);
    const auto claim = std::make_shared<RewardClaimData>();
    _isReserving = true;
    // The change refers to `bagId` in this frame, so it has to run before Save returns. What
    // follows the save may come later and holds the claim by shared pointer.
    Save(
        [&, claim](ProfileData& profile) {
            *claim = rule.Begin(_progression, profile, {bagId, PayTime(rule)});
        },
        [this, &rule, claim] {
            _isReserving = false;
            Present(rule, *claim);
        });
    // A refused claim is never heard of again.
    if (!_journal.IsBlocked()) _isReserving = false;
}

void RewardedClaimController::Present(const Rule& rule, const RewardClaimData& claim) {
    // Wraps a step so that calling it, from any thread, merely queues it for Pump. Once the
    // controller is gone, the lock fails and the signal is dropped.
    const auto later = [mailbox = std::weak_ptr(_mailbox)](std::function<void()> step) {
        return [mailbox, step = std::move(step)] {
            if (const auto open = mailbox.lock()) open->Put(step);
        };
    };
    const auto cancel = later([this, &rule, id = claim.Id] { Cancel(rule, id); });
    // The profile may have changed while the claim was being saved, so the reward's object is
    // looked up again. Even here the cancelling waits for Pump.
    if (!AdReady() || !rule.IsWanted(*_journal.Read(), claim)) return cancel();

    struct Told {
        bool Opened = false, Earned = false;
    };
    // Shared by the three signals and touched just inside queued steps, so it needs no lock.
    const auto told = std::make_shared<Told>();
    AdSignals signals;
    signals.Opened = later([this, &rule, told, id = claim.Id] {
        // Opened, Opened, Earned, Closed raises Started once, then Completed and, when the rule
        // pays, Granted; Closed finds Earned set and does nothing.
        if (told->Opened || !IsInFlight(id)) return;
        told->Opened = true;
        StateChanged.Raise(Step::Started, rule.What);
    });
    signals.Earned = later([this, &rule, told, id = claim.Id] {
        told->Earned = true;
        Complete(rule, id);
    });
    signals.Closed = later([this, &rule, told, id = claim.Id] {
        if (!told->Earned) Cancel(rule, id);
    });
    if (!engine::Guarded("Showing a video", [&] { _videos.Show(signals); })) cancel();
}

void RewardedClaimController::Pump() {
    // Asked again before every step, since a step may save and block the journal; the rest keep
    // their order and wait for a later call.
    while (!_journal.IsBlocked()) {
        const auto step = _mailbox->Take();
        if (!step) return;
        step();
    }
}

// ---- From the video to the reward

bool RewardedClaimController::IsInFlight(const std::string& claimId) const {
    const auto profile = _journal.Read();
    const auto claim = std::ranges::find(profile->RewardClaims, claimId, &RewardClaimData::Id);
    return claim != profile->RewardClaims.end() && claim->State == app::RewardClaimState::InFlight;
}

void RewardedClaimController::Complete(const Rule& rule, const std::string& claimId) {
    if (!IsInFlight(claimId)) return;
    // Tells that the video was watched; whether it paid is known after the save, as Granted or
    // Interrupted.
    StateChanged.Raise(Step::Completed, rule.What);
    const auto isPaid = std::make_shared<bool>(false);
    Save(
        [&, isPaid](ProfileData& profile) {
            *isPaid = rule.Complete(_progression, profile, {claimId, PayTime(rule)});
        },
        [this, &rule, isPaid] { StateChanged.Raise(*isPaid ? Step::Granted : Step::Interrupted, rule.What); });
}

void RewardedClaimController::Cancel(const Rule& rule, const std::string& claimId) {
    if (!IsInFlight(claimId)) return;
    // `claimId` is held by reference, so this change too must run before Save returns.
    Save([&](ProfileData& profile) { _progression.CancelRewardClaim(profile, claimId); },
         [this, &rule] { StateChanged.Raise(Step::Interrupted, rule.What); });
}

} // namespace presentation
