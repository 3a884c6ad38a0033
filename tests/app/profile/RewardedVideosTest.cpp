/*
 * Follows rewarded videos from offer to payment. A claim is begun, which fixes its reward, and is
 * then completed, cancelled or interrupted; completion alone pays, and only once. One table drives
 * all kinds of video through the same steps, and the later tests cover what differs: growing
 * rewards and waits, day changes, shortened bags and vanished ones. Times and days are passed in,
 * so no test depends on the real clock.
 */
#include "base/Clock.h"
#include "base/Errors.h"
#include "tests/app/profile/PlayedMatches.h"

namespace {

using app::BagType;
using app::ProfileData;
using app::ProgressionService;
using app::RewardClaimData;
using app::RewardClaimState;
using namespace played;

constexpr std::int64_t Now = 638'000'000'000'000'000;
constexpr std::int64_t HalfAnHour = 1800 * base::TicksPerSecond;

/// A club for which every kind of video is on offer.
ProfileData Club() {
    ProfileData profile;
    Career(profile, "local-01");
    // Empties whatever the career match left, so that "slot" is Bags[0], as later tests assume
    // when they edit or erase it.
    profile.Bags.clear();
    for (const auto& [id, type, seconds] :
         {std::tuple{"slot", BagType::Small, 7200}, {"practice", BagType::Practice, 0}}) {
        app::BagData bag;
        bag.Id = id;
        bag.Type = type;
        bag.DurationSeconds = seconds;
        profile.Bags.push_back(bag);
    }
    // The gift and bag amounts set here return as the rewards in the table: 50 gold and 2 gems for
    // the gift, 40 for the opened bag.
    profile.LastDailyGiftLocalDay = Day;
    profile.DailyGiftsClaimed = 1;
    profile.LastGiftGold = 50;
    profile.LastGiftGems = 2;
    profile.LastOpenedBagId = "opened";
    profile.LastOpenedBagGold = 40;
    // Any value but 0 will do; it lets the test see that a watched video resets the count.
    profile.MatchesSinceAd = 5;
    return profile;
}

// One kind of video behind a common set of calls, so that a single loop can test them all. Credits
// and Gems are the expected gains, without the bonus gems of a doubled result.
struct Video {
    const char* Name;
    std::int32_t Credits, Gems;
    bool (*CanOffer)(const ProfileData&);
    RewardClaimData (*Begin)(ProfileData&);
    bool (*Complete)(ProfileData&, const std::string& claimId);
};

// Has static storage because the lambdas in the table convert to function pointers and so cannot
// capture a local service.
ProgressionService Service;

const Video Videos[] = {
    {"result", 150, 0, [](const ProfileData& p) { return Service.CanOfferResultDouble(p, Day); },
     [](ProfileData& p) { return Service.BeginResultDoubleClaim(p, Day); },
     [](ProfileData& p, const std::string& id) { return Service.CompleteResultDoubleClaim(p, id, Day); }},
    {"bag's wait", 0, 0, [](const ProfileData& p) { return Service.CanOfferBagCut(p, "slot", Day, Now); },
     [](ProfileData& p) { return Service.BeginBagCutClaim(p, "slot", Day, Now); },
     [](ProfileData& p, const std::string& id) { return Service.CompleteBagCutClaim(p, id, Day, Now); }},
    {"practice bag", 0, 5, [](const ProfileData& p) { return Service.CanOfferPracticeOpen(p, "practice"); },
     [](ProfileData& p) { return Service.BeginPracticeOpenClaim(p, "practice", Day); },
     [](ProfileData& p, const std::string& id) { return Service.CompletePracticeOpenClaim(p, id); }},
    {"gold", 100, 0, [](const ProfileData& p) { return Service.CanOfferGoldVideo(p, Day, Now); },
     [](ProfileData& p) { return Service.BeginGoldVideoClaim(p, Day, Now); },
     [](ProfileData& p, const std::string& id) { return Service.CompleteGoldVideoClaim(p, id, Day, Now); }},
    {"gems", 0, 3, [](const ProfileData& p) { return Service.CanOfferGemsVideo(p, Day, Now); },
     [](ProfileData& p) { return Service.BeginGemsVideoClaim(p, Day, Now); },
     [](ProfileData& p, const std::string& id) { return Service.CompleteGemsVideoClaim(p, id, Day, Now); }},
    {"gift", 50, 2, [](const ProfileData& p) { return Service.CanOfferGiftDouble(p, Day); },
     [](ProfileData& p) { return Service.BeginGiftDoubleClaim(p, Day); },
     [](ProfileData& p, const std::string& id) { return Service.CompleteGiftDoubleClaim(p, id); }},
    {"bag's gold", 40, 0, [](const ProfileData& p) { return Service.CanOfferBagGoldDouble(p, Day); },
     [](ProfileData& p) { return Service.BeginBagGoldDoubleClaim(p, Day); },
     [](ProfileData& p, const std::string& id) { return Service.CompleteBagGoldDoubleClaim(p, id, Day); }},
};

TEST(RewardedVideos, PayOnceAndOnlyWhenWatched) {
    for (const Video& video : Videos) {
        SCOPED_TRACE(video.Name);
        ProfileData profile = Club();
        const ProfileData before = profile;
        // The bonus depends on the session id, so it is computed rather than written in the table.
        // Comparing with a std::string compares the text, not the pointers.
        const std::int32_t bonus = video.Name == std::string("result")
                                       ? ProgressionService::ResultDoubleBonusGems(profile.PendingResult.SessionId)
                                       : 0;
        ASSERT_TRUE(video.CanOffer(profile));
        const RewardClaimData cancelled = video.Begin(profile);
        EXPECT_NO_THROW(profile.Validate());
        Service.CancelRewardClaim(profile, cancelled.Id);
        // Neither a cancelled claim nor an interrupted one can be completed later, and both leave
        // the way free for a new claim.
        EXPECT_FALSE(video.Complete(profile, cancelled.Id));
        const RewardClaimData killed = video.Begin(profile);
        Service.InterruptRewardClaims(profile);
        EXPECT_FALSE(video.Complete(profile, killed.Id));
        EXPECT_EQ(profile.Credits, before.Credits);

        const RewardClaimData claim = video.Begin(profile);
        // An open claim blocks every kind of video, its own included.
        for (const Video& other : Videos) {
            EXPECT_FALSE(other.CanOffer(profile)) << other.Name;
            EXPECT_THROW(other.Begin(profile), base::InvalidOperationError) << other.Name;
            // The comparison comes first so that the loop never completes the claim through its
            // own video, which would pay it before the real check below.
            EXPECT_TRUE(&other == &video || !other.Complete(profile, claim.Id)) << other.Name;
        }
        EXPECT_TRUE(video.Complete(profile, claim.Id));
        EXPECT_FALSE(video.Complete(profile, claim.Id));
        EXPECT_EQ(profile.Credits - before.Credits, video.Credits);
        EXPECT_EQ(profile.Gems - before.Gems, video.Gems + bonus);
        EXPECT_EQ(profile.MatchesSinceAd, 0);
        EXPECT_NO_THROW(profile.Validate());
    }
}

TEST(RewardedVideos, FreeGoldGrowsThroughTheDayAndRests) {
    ProfileData profile = Club();
    std::int64_t now = Now;
    // Watches one video, checks the half hour of rest down to its last tick, and moves the
    // captured clock to the end of that rest, so the next call is not refused for waiting.
    const auto watch = [&](const std::string& day) {
        const RewardClaimData claim = Service.BeginGoldVideoClaim(profile, day, now);
        EXPECT_TRUE(Service.CompleteGoldVideoClaim(profile, claim.Id, day, now));
        EXPECT_EQ(ProgressionService::GoldVideoWaitUntil(profile, now), now + HalfAnHour);
        EXPECT_FALSE(Service.CanOfferGoldVideo(profile, day, now + HalfAnHour - 1));
        now += HalfAnHour;
        return claim.Credits;
    };
    EXPECT_EQ(watch(Day), 100);
    EXPECT_EQ(watch(Day), 125);
    EXPECT_EQ(watch(Day), 175);
    // The rest is over by now, so it is the daily limit of three that refuses the fourth.
    EXPECT_FALSE(Service.CanOfferGoldVideo(profile, Day, now));
    EXPECT_EQ(ProgressionService::NextGoldVideo(profile, Day), 175);
    EXPECT_TRUE(Service.CanOfferGemsVideo(profile, Day, now)) << "gems count by themselves";
    EXPECT_EQ(watch(NextDay), 100);
    // Four videos have put the clock at Now plus four half hours, so this asks at half an hour
    // before the first one. The wait would then look longer than a rest can be, and it is ignored.
    EXPECT_TRUE(Service.CanOfferGoldVideo(profile, NextDay, now - 5 * HalfAnHour)) << "a clock that was turned back";
}

TEST(RewardedVideos, CountForTheDayOnWhichTheyEnd) {
    ProfileData profile = Club();
    profile.GoldVideoLocalDay = Day;
    // Two videos already count for Day, so this claim is worth the third amount, 175. It ends on
    // the next day and becomes that day's first.
    profile.GoldVideosToday = 2;
    const RewardClaimData claim = Service.BeginGoldVideoClaim(profile, Day, Now);
    EXPECT_TRUE(Service.CompleteGoldVideoClaim(profile, claim.Id, NextDay, Now));
    EXPECT_EQ(claim.Credits, 175);
    EXPECT_EQ(profile.GoldVideoLocalDay, NextDay);
    EXPECT_EQ(profile.GoldVideosToday, 1);
    EXPECT_EQ(ProgressionService::GoldVideosLeft(profile, Day), 2) << "a calendar turned back gives nothing";
}

TEST(RewardedVideos, AResultIsDoubledOnce) {
    ProfileData profile = Club();
    const RewardClaimData claim = Service.BeginResultDoubleClaim(profile, Day);
    ASSERT_TRUE(Service.CompleteResultDoubleClaim(profile, claim.Id, Day));
    EXPECT_FALSE(Service.CanOfferResultDouble(profile, NextDay));
    // A new claim on a later day must not drop the awarded one while its result is still shown.
    Service.BeginPracticeOpenClaim(profile, "practice", NextDay);
    EXPECT_TRUE(ProgressionService::ResultDoubled(profile)) << "remembered as long as the result is shown";
    // The practice claim is still open and would block the next one.
    Service.InterruptRewardClaims(profile);
    app::ProfileLifecycle::AcknowledgeResult(profile);
    Service.BeginPracticeOpenClaim(profile, "practice", "2025-03-03");
    EXPECT_EQ(profile.RewardClaims.size(), 1u) << "old claims are forgotten";
    EXPECT_EQ(ProgressionService::ResultDoubleBonusGems(""), 2);
}

TEST(RewardedVideos, FinishABagWithLittleLeft) {
    // A cut takes 900 seconds, and a rest of 180 or less is dropped: 1081 leaves 181, while 1080
    // would leave 180 and becomes 0. With 500 the result stops at 0.
    for (const auto& [seconds, left] : {std::pair{1000, 0}, {1081, 181}, {1080, 0}, {500, 0}}) {
        ProfileData profile = Club();
        profile.Bags[0].DurationSeconds = seconds;
        const RewardClaimData claim = Service.BeginBagCutClaim(profile, "slot", Day, Now);
        EXPECT_TRUE(Service.CompleteBagCutClaim(profile, claim.Id, Day, Now));
        EXPECT_EQ(app::BagRules::RemainingSeconds(profile.Bags[0], Now), left);
    }
}

TEST(RewardedVideos, PayNothingForABagThatIsGone) {
    ProfileData profile = Club();
    const RewardClaimData cut = Service.BeginBagCutClaim(profile, "slot", Day, Now);
    // The bag goes while its video is running. Completing then returns false and closes the claim,
    // so the next one can begin.
    profile.Bags.erase(profile.Bags.begin());
    EXPECT_FALSE(Service.CompleteBagCutClaim(profile, cut.Id, Day, Now));

    const RewardClaimData gold = Service.BeginBagGoldDoubleClaim(profile, Day);
    profile.LastOpenedBagId = "another";
    EXPECT_FALSE(Service.CompleteBagGoldDoubleClaim(profile, gold.Id, Day));
    for (const RewardClaimData& claim : profile.RewardClaims) EXPECT_EQ(claim.State, RewardClaimState::Interrupted);
    // A video that paid nothing must not use up the day's allowance either.
    EXPECT_EQ(profile.AdCutClaimsToday + profile.BagGoldDoublesToday, 0);
}

TEST(RewardedVideos, FreeOnesOpenWithTheFirstMatchOrTheSecondDay) {
    // No match has been played here, so the free videos depend on the club's day alone.
    ProfileData profile;
    EXPECT_EQ(ProgressionService::ClubDay(profile, Day), 1);
    EXPECT_TRUE(ProgressionService::NoteFirstDay(profile, "2025-02-28"));
    // The first day is written once; a later call leaves it alone, so Day counts as the second.
    EXPECT_FALSE(ProgressionService::NoteFirstDay(profile, Day));
    EXPECT_FALSE(Service.CanOfferGoldVideo(profile, "2025-02-28", Now));
    EXPECT_EQ(ProgressionService::ClubDay(profile, Day), 2);
    // A date before the first day still counts as day 1, not as zero or less.
    EXPECT_EQ(ProgressionService::ClubDay(profile, "2025-01-01"), 1);
    EXPECT_TRUE(Service.CanOfferGemsVideo(profile, Day, Now));
    EXPECT_THROW(Service.CanOfferGoldVideo(profile, "today", Now), base::ArgumentError);
}

} // namespace
