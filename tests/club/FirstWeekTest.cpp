/*
 * Plays a new player's first seven days through the profile, reward and match code, with a
 * calendar moved by hand. Player makes each change through Phone::Save, which writes the club,
 * opens a fresh repository on the same folder and compares the two. Each match runs through Play,
 * which stores the session and its first point, steps the simulation to its end and applies the
 * result. Alongside, Player adds up gold, gems, matches and cards from what the calls announce,
 * and CheckBooks compares these sums with the saved club at the end.
 */
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include <gtest/gtest.h>

#include "app/economy/CardCatalog.h"
#include "app/economy/ReadyRewardRules.h"
#include "app/economy/StoreService.h"
#include "app/profile/AppRouting.h"
#include "app/profile/FirstRun.h"
#include "app/profile/ProfileLifecycle.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/NextStepAdvisor.h"
#include "app/profile/matches/AppMatchConfigFactory.h"
#include "app/profile/matches/DailyMatch.h"
#include "app/profile/matches/QuickMatchRules.h"
#include "app/profile/matches/SessionSummary.h"
#include "app/profile/rewards/ProgressionService.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/ProfileRepository.h"
#include "app/profile/save/SaveFile.h"
#include "base/Clock.h"
#include "base/LocalDay.h"
#include "base/RecordJson.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/simulation/PlaytestMetrics.h"

namespace {

using app::AppMatchMode;
using app::MatchResultData;
using app::MatchSessionData;
using app::ProfileData;
using app::ProfileLifecycle;
using gameplay::MatchSimulation;

constexpr std::int64_t Hour = 3600 * base::TicksPerSecond;

// Time stands still until Live moves it. `Now` and `Day` are not linked, so both have to be moved
// together.
struct Calendar final : base::Clock {
    std::int64_t Now = 638'763'876'000'000'000;
    std::string Day = "2025-03-01";

    std::int64_t UtcTicks() override { return Now; }
    std::string LocalDay() override { return Day; }
};

/// The game on a phone. After every change that is saved, it is closed and opened again.
class Phone {
public:
    Phone() { EXPECT_EQ(Open(), app::ProfileLoadStatus::NewProfile); }
    ~Phone() { std::filesystem::remove_all(_folder); }

    // The reference lies in the snapshot of the game now open. Save replaces that game, so callers
    // copy whatever they need beyond the next save.
    const ProfileData& Club() const { return *_game->Snapshot(); }

    void Save(const app::ProfileRepository::Mutation& change) {
        std::string error;
        // A failed ASSERT returns from Save alone, not from its caller; Play's loop and the test
        // therefore ask for fatal failures themselves.
        ASSERT_TRUE(_game->TryUpdate(change, error)) << error;
        const auto before = _game->Snapshot();
        ASSERT_EQ(Open(), app::ProfileLoadStatus::Loaded) << _game->LastError();
        EXPECT_TRUE(Club() == *before) << "revision " << before->Revision;
        // The file may hold keys of its own ahead of the club's. Without its opening brace, the
        // club's JSON must be the exact tail of the file.
        EXPECT_TRUE(app::SaveFile::Decode(base::Files::Machine().Read(_folder + "/profile.save"))
                        .ends_with(app::JsonProfileCodec().Serialize(Club()).substr(1)))
            << "what was read is written the same, byte for byte";
    }

private:
    app::ProfileLoadStatus Open() {
        _game = std::make_unique<app::ProfileRepository>(_folder, std::make_unique<app::JsonProfileCodec>());
        return _game->Load();
    }

    // A new identifier for each phone gives an empty folder, which the constructor's NewProfile
    // depends on.
    const std::string _folder = testing::TempDir() + "brimvale-" + base::NewIdentifier();
    std::unique_ptr<app::ProfileRepository> _game;
};

/// Whoever follows a match for its result.
struct Follower final : gameplay::IMatchEventSink {
    Follower(MatchSimulation& match, bool fromTheStart)
        : Metrics(match), Summary(match.Config().UserTeam, fromTheStart) {
        Summary.Metrics = &Metrics;
        _measuring = match.Events().AddListener(Metrics);
        _following = match.Events().AddListener(*this);
    }
    void Publish(const gameplay::MatchEventPtr& event) override { Summary.Publish(*event); }

    gameplay::PlaytestMetrics Metrics;
    app::SessionSummary Summary;

private:
    // Declared last and so destroyed first: both subscriptions go before the Metrics and Summary
    // they feed.
    base::Subscription _measuring;
    base::Subscription _following;
};

// Keeps the rally number next to the JSON, so Play can tell a new point from the saved one without
// reading the JSON.
void StorePoint(ProfileData& club, const MatchSimulation& match) {
    const gameplay::PointStartCheckpoint& point = *match.LatestPointStartCheckpoint();
    club.HasCheckpoint = true;
    club.CheckpointRallyId = point.RallyId;
    club.CheckpointJson = base::ToJson(point);
}

/// A new player, who keeps books of his own.
class Player {
public:
    void Begin() {
        EXPECT_EQ(app::AppRouting::Boot(Club()), app::AppDestination::Tutorial);
        _phone.Save(app::FirstRun::AcceptPrivacy);
        _phone.Save([](ProfileData& club) { app::FirstRun::Complete(club, app::FirstRun::RecommendedLevel, 0); });
        const MatchResultData lesson =
            Play(Session(AppMatchMode::Tutorial, {}, "local_club", app::MatchDifficulty::Introductory, 5));
        EXPECT_FALSE(lesson.BagId.empty());
        EXPECT_TRUE(app::AppRouting::OffersClubIdentity(Club()));
        _phone.Save([](ProfileData& club) {
            club.ClubName = "Küste 🏐";
            club.ClubIdentityOffered = true;
        });
    }

    // The order matters: the bag whose unlocking starts at the end of one day has 24 hours to get
    // ready for CollectRewards on the next, and money comes in before Shop and Train spend it.
    // Days count from 0, so the starter pack falls on the third day and the videos on the fifth.
    void Live(int day) {
        SCOPED_TRACE(_calendar.Day);
        CollectRewards();
        PlayCareer(day);
        PlayQuick();
        PlayDaily();
        OpenPracticeBags();
        if (day == 2) BuyStarterPack();
        if (day == 4) WatchVideos();
        Shop();
        Train();
        UnlockBag();
        _calendar.Now += 24 * Hour;
        _calendar.Day = base::LocalDay::Next(_calendar.Day);
    }

    void CheckBooks() const {
        const ProfileData& club = Club();
        EXPECT_EQ(club.Credits, _gold);
        EXPECT_EQ(club.Gems, _gems);
        EXPECT_EQ(club.CompletedMatches, _matches);
        EXPECT_EQ(club.CareerWins + club.ExhibitionWins, _wins);
        EXPECT_EQ(club.Lifetime.TrackedMatches, _matches);
        EXPECT_EQ(club.DailyGiftsClaimed, 7);
        EXPECT_EQ(club.GiftStreak, 7);
        EXPECT_EQ(club.DailyHistory.size(), 7u);
        EXPECT_EQ(club.ClubName, "Küste 🏐");
        EXPECT_TRUE(club.TeachingMatchComplete && club.StarterPackBought);
        EXPECT_EQ(app::AppRouting::Boot(club), app::AppDestination::Home);
        EXPECT_GT(_wins, 0);
        EXPECT_GT(_upgrades, 0);
        EXPECT_GT(_bagsOpened, 7);
        EXPECT_GT(_cardsBought, 0);
    }

private:
    const ProfileData& Club() const { return _phone.Club(); }

    MatchSessionData Session(AppMatchMode mode, const std::string& fixture, const std::string& rival,
                             app::MatchDifficulty difficulty, std::int64_t seed, const std::string& day = {}) const {
        return ProfileLifecycle::CreateSession(Club(), mode, fixture, rival, difficulty, seed, day);
    }

    /// With `closing`, every point is played by a game that was started for it.
    MatchResultData Play(const MatchSessionData& session, bool closing = false) {
        gameplay::MatchConfig config = app::AppMatchConfigFactory::Create(session, 1);
        config.UserTeamAutopilot = true;
        auto match = std::make_unique<MatchSimulation>(std::move(config));
        auto follower = std::make_unique<Follower>(*match, true);
        // Session and first point are saved before any step, so the match can be resumed from its
        // very start.
        _phone.Save([&](ProfileData& club) {
            club.ActiveSession = session;
            StorePoint(club, *match);
        });
        while (match->Phase() != gameplay::MatchPhase::MatchOver && !testing::Test::HasFatalFailure()) {
            match->Step();
            // The match is restarted only when a new rally has begun. With rally 3 saved, steps go
            // on while the checkpoint says 3; once it says 4, that point is saved and the match is
            // rebuilt from the saved text.
            if (!closing || match->LatestPointStartCheckpoint()->RallyId == Club().CheckpointRallyId) continue;
            _phone.Save([&](ProfileData& club) { StorePoint(club, *match); });
            EXPECT_EQ(app::AppRouting::Boot(Club()), app::AppDestination::Resume);
            // The follower refers to the match and listens to its events, so it goes before the
            // match is replaced.
            follower.reset();
            match = MatchSimulation::RestorePointStart(
                base::FromJson<gameplay::PointStartCheckpoint>(Club().CheckpointJson));
            // This follower has missed the points already played, which is why a closed match is
            // expected to have no metrics below.
            follower = std::make_unique<Follower>(*match, false);
        }
        const MatchResultData played = follower->Summary.Result(session, *match);
        EXPECT_EQ(played.MetricsAvailable, !closing);
        _phone.Save([&](ProfileData& club) { EXPECT_TRUE(_service.ApplyResult(club, played)); });
        EXPECT_EQ(app::AppRouting::Boot(Club()), app::AppDestination::Results);
        _phone.Save(ProfileLifecycle::AcknowledgeResult);

        // Read back from the saved club, so the books count what was stored and not what the
        // summary handed in.
        const MatchResultData& result = Club().PendingResult;
        _gold += app::ProgressionService::MatchGold(result);
        _gems += result.GemCredits;
        // Rewards of the lesson enter the books too, but it counts neither as a match nor as a
        // win.
        if (session.Mode != AppMatchMode::Tutorial) {
            ++_matches;
            _wins += result.Won();
        }
        return result;
    }

    void PlayCareer(int day) {
        const app::CareerFixture& next = *app::CareerCatalog::NextFixture(Club());
        Play(Session(AppMatchMode::Career, next.Id, next.OpponentId, next.Difficulty, day));
    }

    void PlayQuick() {
        _phone.Save([&](ProfileData& club) { app::QuickMatchRules::Redraw(club, _calendar.Now); });
        const app::QuickMatchDrawData& draw = Club().QuickMatchDraw;
        Play(Session(AppMatchMode::Exhibition, {}, draw.OpponentId, draw.Difficulty, draw.Seed), true);
    }

    void PlayDaily() {
        const std::string& day = _calendar.Day;
        Play(Session(AppMatchMode::Exhibition, {}, app::DailyMatch::RivalFor(day), app::MatchDifficulty::Introductory,
                     app::DailyMatch::SeedFor(day), day));
    }

    /// The daily gift, and the bag that became ready over night.
    void CollectRewards() {
        app::ReadyRewardSummary rewards;
        _phone.Save(
            [&](ProfileData& club) { rewards = app::ReadyRewardRules::Collect(club, _calendar.Day, _calendar.Now); });
        EXPECT_TRUE(rewards.GiftClaimed);
        _gold += rewards.Coins;
        _gems += rewards.Gems;
        _bagsOpened += rewards.BagsOpened;
    }

    void OpenPracticeBags() {
        // A copy, since each opened bag is a save that replaces the club being looped over.
        const std::vector<app::BagData> bags = Club().Bags;
        for (const app::BagData& bag : bags) {
            if (bag.Type != app::BagType::Practice) continue;
            _phone.Save([&](ProfileData& club) { EXPECT_TRUE(_service.TryOpenPracticeWithoutAd(club, bag.Id)); });
            _gold += bag.Gold;
            ++_bagsOpened;
        }
    }

    void UnlockBag() {
        for (const app::BagData& bag : Club().Bags) {
            if (!app::ProgressionService::CanStartUnlock(Club(), bag.Id, _calendar.Now)) continue;
            // Copied because `bag` lies in the club that Save replaces. Returning right after
            // keeps the loop from going on in it, and starts at most one bag a day.
            const std::string id = bag.Id;
            _phone.Save([&](ProfileData& club) { EXPECT_TRUE(_service.TryStartUnlock(club, id, _calendar.Now)); });
            return;
        }
    }

    /// The store tells of the same purchase twice.
    void BuyStarterPack() {
        const app::StarterPack& pack = app::StoreCatalog::Starter();
        // The first report must be credited and the second, with the same order, refused, so gold
        // and gems enter the books once.
        for (const bool first : {true, false}) {
            _phone.Save([&](ProfileData& club) {
                EXPECT_EQ(_store.CreditGemPurchase(club, "order-1", pack.ProductId, _calendar.Day), first);
            });
        }
        _gold += pack.Gold;
        _gems += pack.Gems;
        _phone.Save([&](ProfileData& club) {
            EXPECT_TRUE(_service.TryEquipKit(club, app::StoreCatalog::StarterKitIds().front()));
            EXPECT_TRUE(_store.TryBuyKit(club, "retro-hoops"));
        });
        _gems -= app::StoreCatalog::KitPrice;
    }

    /// The game is closed during the first one, which therefore pays nothing.
    void WatchVideos() {
        // Read before any claim. The first claim is interrupted and must complete as false, the
        // second as true, so this amount is owed exactly once.
        const std::int32_t reward = app::ProgressionService::NextGoldVideo(Club(), _calendar.Day);
        for (const bool watched : {false, true}) {
            std::string claim;
            _phone.Save([&](ProfileData& club) {
                claim = _service.BeginGoldVideoClaim(club, _calendar.Day, _calendar.Now).Id;
            });
            if (!watched) _phone.Save([&](ProfileData& club) { _service.InterruptRewardClaims(club); });
            _phone.Save([&](ProfileData& club) {
                EXPECT_EQ(_service.CompleteGoldVideoClaim(club, claim, _calendar.Day, _calendar.Now), watched);
            });
        }
        _gold += reward;
    }

    void Shop() {
        _phone.Save([&](ProfileData& club) { _store.RefreshShop(club, _calendar.Day); });
        for (std::int32_t slot = 0; slot < static_cast<std::int32_t>(Club().ShopOffers.size()); ++slot) {
            if (!app::StoreService::ShopRefusal(Club(), slot).empty()) continue;
            _phone.Save([&](ProfileData& club) { EXPECT_TRUE(_store.TryBuyShopOffer(club, slot)); });
            // Read after the purchase, so this relies on the offer staying in its slot with its
            // price.
            _gold -= Club().ShopOffers[static_cast<std::size_t>(slot)].GoldPrice;
            ++_cardsBought;
        }
    }

    void Train() {
        while (const app::CardDefinition* card = app::NextStepAdvisor::BestAffordableUpgrade(Club())) {
            _phone.Save([&](ProfileData& club) { EXPECT_TRUE(_service.TryUpgradeCard(club, card->Id)); });
            // The club is already upgraded here, so Level gives the level reached: going from 2 to
            // 3 books GoldForLevel for 3.
            _gold -= app::CardCatalog::GoldForLevel(*card, app::CardCatalog::Level(Club(), card->Id));
            ++_upgrades;
        }
    }

    Calendar _calendar;
    const base::Clock::StandIn _standIn{_calendar};
    Phone _phone;
    app::ProgressionService _service;
    app::StoreService _store;
    // Sums built from single amounts and not copied from the club's own totals, or CheckBooks
    // would compare the club with itself.
    std::int32_t _gold = 0;
    std::int32_t _gems = 0;
    std::int32_t _matches = 0;
    std::int32_t _wins = 0;
    std::int32_t _upgrades = 0;
    std::int32_t _bagsOpened = 0;
    std::int32_t _cardsBought = 0;
};

TEST(FirstWeek, TellsTheSameStoryAfterEveryRestart) {
    Player player;
    ASSERT_NO_FATAL_FAILURE(player.Begin());
    for (int day = 0; day < 7; ++day) ASSERT_NO_FATAL_FAILURE(player.Live(day));
    player.CheckBooks();
}

} // namespace
