/*
 * Plays a club at random for thousands of steps and demands that its profile stays valid and can
 * be stored. Each step moves the time, copies the club and lets one deed change the copy:
 * finishing a match, finishing a video, or anything from a long list. The copy replaces the club
 * only if the deed was not refused and the result validates. At the end the club goes through the
 * codec and has to come back equal.
 */
#include <functional>
#include <random>

#include "app/catalogues/ClubLooks.h"
#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/ReadyRewardRules.h"
#include "app/economy/StoreService.h"
#include "app/economy/WeeklyLook.h"
#include "app/profile/career/CareerRestart.h"
#include "app/profile/matches/DailyMatch.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "base/Clock.h"
#include "base/Errors.h"
#include "base/LocalDay.h"
#include "tests/app/profile/PlayedMatches.h"

namespace {

using app::AppMatchMode;
using app::MatchDifficulty;
using app::ProfileData;
using app::ProfileLifecycle;
using app::WeeklyLook;

/// Does anything at any moment, as far as the rules allow it.
class RestlessPlayer {
public:
    // The seed fixes the whole stream of random numbers, so a failing walk can be repeated from
    // the seed in the trace.
    explicit RestlessPlayer(std::uint32_t seed) : _random(seed) {}

    const ProfileData& Club() const { return _club; }

    void Act() {
        PassTime();
        // Deeds work on a copy, because one that throws halfway may already have changed
        // something.
        ProfileData changed = _club;
        try {
            // An open match is finished in about half the steps and an open video in a quarter of
            // the rest. Otherwise any deed may come, so matches and claims also meet deeds that do
            // not expect them.
            if (!_club.ActiveSession.Id.empty() && Below(2) == 0)
                FinishMatch(changed);
            else if (!_club.RewardClaims.empty() && Below(4) == 0)
                FinishVideo(changed);
            else
                Any(_acts)(changed);
        } catch (const base::InvalidOperationError&) {
            return; // refused, and then nothing changes
        }
        // Only InvalidOperationError counts as a refusal; other exceptions leave Act and fail the
        // test. If validation fails, the assertion returns here, before the broken copy can become
        // the club.
        ASSERT_NO_THROW(changed.Validate()) << "on " << _day;
        _club = std::move(changed);
    }

private:
    using Deed = std::function<void(ProfileData&)>;

    // Gives a number from 0 to count - 1. The count must not be 0, as the remainder would then be
    // undefined.
    std::int32_t Below(std::size_t count) { return static_cast<std::int32_t>(_random() % count); }

    template <typename List>
    const typename List::value_type& Any(const List& list) {
        // The list must not be empty, and the reference lasts only as long as the list does.
        return list.at(static_cast<std::size_t>(Below(list.size())));
    }

    // Without bags the id is empty, so the bag deeds are also tried with nothing to work on.
    std::string AnyBag(const ProfileData& club) { return club.Bags.empty() ? "" : Any(club.Bags).Id; }

    /// Now and then somebody sets the clock or the calendar back.
    void PassTime() {
        // Usually up to two hours pass, but one step in 300 goes back a whole day. The clock and
        // the calendar day move independently, so rules must not rely on the two agreeing.
        _now += (Below(300) == 0 ? -86400 : Below(7200)) * base::TicksPerSecond;
        // About one step in twelve changes the day, and one in sixty of those changes returns to
        // the first day.
        if (Below(12) == 0) _day = Below(60) == 0 ? played::Day : base::LocalDay::Next(_day);
    }

    void Start(ProfileData& club, AppMatchMode mode, const std::string& fixture, const std::string& rival,
               MatchDifficulty difficulty, std::int64_t seed, const std::string& day = {}) {
        // Half the time an earlier result is left unacknowledged, so that sessions are also
        // requested in that state.
        if (Below(2) == 0) ProfileLifecycle::AcknowledgeResult(club);
        club.ActiveSession = ProfileLifecycle::CreateSession(club, mode, fixture, rival, difficulty, seed, day);
        // The checkpoint flag and its text are set together with the session, as for a match in
        // progress.
        club.HasCheckpoint = true;
        club.CheckpointJson = "{}";
    }

    void StartCareer(ProfileData& club) {
        const app::CareerFixture* next = app::CareerCatalog::NextFixture(club);
        // Three times in four the next fixture is played, or else the walk would hardly climb the
        // ladder. Otherwise, or when nothing is left to clear, any fixture is tried, even one that
        // is still closed.
        const app::CareerFixture& fixture = next && Below(4) > 0 ? *next : Any(app::CareerCatalog::Fixtures());
        Start(club, AppMatchMode::Career, fixture.Id, fixture.OpponentId, fixture.Difficulty, Below(1000));
    }

    void StartQuick(ProfileData& club) {
        const app::QuickMatchDrawData draw = app::QuickMatchRules::Redraw(club, Below(1000));
        // Rival, difficulty and seed all come from the draw just made, so the session agrees with
        // it.
        Start(club, AppMatchMode::Exhibition, {}, draw.OpponentId, draw.Difficulty, draw.Seed);
    }

    void FinishMatch(ProfileData& club) {
        const bool tutorial = club.ActiveSession.Mode == AppMatchMode::Tutorial;
        std::int32_t own = tutorial ? 3 : 7;
        // The loser stays below the target of 3 or 7: at most 2 in a tutorial and 5 elsewhere. The
        // swap then turns one match in four into a loss.
        std::int32_t rival = Below(tutorial ? 3 : 6);
        if (Below(4) == 0) std::swap(own, rival);
        _service.ApplyResult(club, played::Result(club.ActiveSession, own, rival), _day);
    }

    void FinishVideo(ProfileData& club) {
        // The id is copied, since the calls below change the club and the claim may be gone after
        // the first of them.
        const std::string id = club.RewardClaims.back().Id;
        if (Below(5) == 0) _service.CancelRewardClaim(club, id);
        // The kind of claim is not looked up; its id is offered to one completion after another.
        // If one of them throws, Act drops the whole copy, including what the earlier calls did.
        _service.CompleteResultDoubleClaim(club, id, _day);
        _service.CompleteBagCutClaim(club, id, _day, _now);
        _service.CompletePracticeOpenClaim(club, id);
        _service.CompleteGoldVideoClaim(club, id, _day, _now);
        _service.CompleteGemsVideoClaim(club, id, _day, _now);
        _service.CompleteGiftDoubleClaim(club, id);
        _service.CompleteBagGoldDoubleClaim(club, id, _day);
    }

    void BuyWeeklyLook(ProfileData& club) {
        const std::int32_t week = WeeklyLook::WeekOf(_day);
        // The week is pinned before the look is fetched, and both use the same number, so the
        // purchase concerns the pinned week.
        WeeklyLook::Pin(club, week);
        WeeklyLook::For(club, week).TryBuy(club, _store);
    }

    std::mt19937 _random;
    ProfileData _club;
    std::string _day = played::Day;
    std::int64_t _now = 638'000'000'000'000'000;
    app::ProgressionService _service;
    app::StoreService _store;

    // The lambdas hold this object's address, so a player must not be copied or moved. Career
    // matches stand three times in the list to be drawn more often. Return values are dropped: a
    // deed that merely reports false still has to leave a valid club.
    const std::vector<Deed> _acts = {
        [this](ProfileData& club) {
            Start(club, AppMatchMode::Tutorial, {}, "local_club", MatchDifficulty::Introductory, 1);
        },
        [this](ProfileData& club) { StartCareer(club); },
        [this](ProfileData& club) { StartCareer(club); },
        [this](ProfileData& club) { StartCareer(club); },
        [this](ProfileData& club) { StartQuick(club); },
        [this](ProfileData& club) {
            // Rival, seed and day are all taken from the same calendar day, which makes the
            // exhibition a daily match.
            Start(club, AppMatchMode::Exhibition, {}, app::DailyMatch::RivalFor(_day), MatchDifficulty::Introductory,
                  app::DailyMatch::SeedFor(_day), _day);
        },
        ProfileLifecycle::AcknowledgeResult,
        ProfileLifecycle::AbandonMatchForgettingProgress,
        app::CareerRestart::Start,
        [this](ProfileData& club) { ProfileLifecycle::ResetCareer(club, Below(100) == 0); },

        [this](ProfileData& club) { _service.BeginResultDoubleClaim(club, _day); },
        [this](ProfileData& club) { _service.BeginBagCutClaim(club, AnyBag(club), _day, _now); },
        [this](ProfileData& club) { _service.BeginPracticeOpenClaim(club, AnyBag(club), _day); },
        [this](ProfileData& club) { _service.BeginGoldVideoClaim(club, _day, _now); },
        [this](ProfileData& club) { _service.BeginGemsVideoClaim(club, _day, _now); },
        [this](ProfileData& club) { _service.BeginGiftDoubleClaim(club, _day); },
        [this](ProfileData& club) { _service.BeginBagGoldDoubleClaim(club, _day); },

        [this](ProfileData& club) { _service.TryStartUnlock(club, AnyBag(club), _now); },
        [this](ProfileData& club) { _service.TryCutBagWithGold(club, AnyBag(club), app::GoldCut::Hour, _now); },
        [this](ProfileData& club) { _store.TryFinishBagWithGems(club, AnyBag(club), _now); },
        [this](ProfileData& club) { _service.TryOpenBag(club, AnyBag(club), _now); },
        [this](ProfileData& club) { _service.TryOpenPracticeWithoutAd(club, AnyBag(club)); },
        [this](ProfileData& club) { app::ReadyRewardRules::Collect(club, _day, _now); },
        [this](ProfileData& club) { _service.TryUpgradeCard(club, Any(app::CardCatalog::All()).Id); },

        [this](ProfileData& club) { _store.ClaimGift(club, _day); },
        [this](ProfileData& club) { _store.RefreshShop(club, _day); },
        [this](ProfileData& club) { _store.TryBuyShopOffer(club, Below(3)); },
        [this](ProfileData& club) {
            const std::string product = Any(app::StoreCatalog::ConsumableProductIds(true));
            // With only 500 possible numbers the same transaction can turn up again, so repeated
            // purchases are tried too.
            _store.CreditGemPurchase(club, "transaction-" + std::to_string(Below(500)), product, _day);
        },
        [this](ProfileData& club) { _store.TryBuyGoldWithGems(club, Below(3)); },
        [this](ProfileData& club) { _store.TryBuyBag(club, Any(app::StoreCatalog::BagOffers()).Type, _now); },
        [this](ProfileData& club) { _store.TryBuyTrophyOffer(club, Below(3), _now); },
        [this](ProfileData& club) { _store.TryBuyKit(club, Any(app::KitCatalog::All())->Id); },
        [this](ProfileData& club) { _store.TryBuyShoe(club, Any(app::ShoeCatalog::All())->Id); },
        [this](ProfileData& club) { _store.TryBuyLook(club, Any(app::ClubLooks::All()).Id); },
        [this](ProfileData& club) { _store.TryBuySet(club, Any(app::StoreCatalog::SetOffers()).Set); },
        [this](ProfileData& club) { BuyWeeklyLook(club); },
    };
};

TEST(ClubLife, CanAlwaysBeSaved) {
    std::int32_t restarts = 0;
    for (std::uint32_t seed = 0; seed < 3; ++seed) {
        SCOPED_TRACE(seed);
        RestlessPlayer player(seed);
        for (int i = 0; i < 4000; ++i) {
            // An assertion inside Act ends only Act, so the loop has to check for it and stop the
            // test.
            ASSERT_NO_FATAL_FAILURE(player.Act());
            restarts = std::max(restarts, player.Club().CareerRuns);
        }
        app::JsonProfileCodec codec;
        EXPECT_EQ(codec.Deserialize(codec.Serialize(player.Club())), player.Club());
    }
    // A restart needs a finished ladder. Without one the walk would have passed while seeing only
    // the early career.
    EXPECT_GT(restarts, 0) << "nobody got far";
}

} // namespace
