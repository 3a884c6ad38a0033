/*
 * Checks that validating a profile names the rule that was broken. Each test passes a sound
 * profile and a table of expected messages and changes to ExpectProblems, which first proves the
 * profile sound, then applies each change to its own copy and compares the error text. Validation
 * ends at its first throw, so a row that breaks several rules also fixes which of them is
 * reported. Many rows index straight into lists that BusyClub has filled, so the tables depend on
 * what that club contains.
 */
#include <limits>

#include "base/Errors.h"
#include "tests/ErrorOf.h"
#include "tests/app/profile/PlayedMatches.h"

namespace {

using app::AppMatchMode;
using app::BagType;
using app::MatchDifficulty;
using app::ProfileData;
using app::RewardClaimKind;
using app::RewardClaimState;
using namespace played;

// NaN compares false with every number, so a range test written as "below the minimum or above the
// maximum" lets it through. The rows for volume, active seconds and reaction share use it to prove
// that validation refuses it as well.
constexpr float NoNumber = std::numeric_limits<float>::quiet_NaN();

/// The rule that a profile breaks; empty for none.
std::string Problem(const ProfileData& profile) {
    // The exception's text is the whole result, so a profile with two faults still yields one
    // message.
    return ErrorOf<base::InvalidOperationError>([&] { profile.Validate(); });
}

// One row of a table. An empty Problem says that the profile must still be valid after the change,
// as in the last row for video claims.
struct Change {
    const char* Problem;
    // A plain function pointer, so a row's lambda cannot capture: it may use constants at
    // namespace scope, such as NoNumber, but no locals of the test. The conversion deduces the
    // lambda's auto& parameter as ProfileData&.
    void (*Make)(ProfileData&);
};

void ExpectProblems(const ProfileData& sound, std::initializer_list<Change> changes) {
    // If the starting profile were already broken, the rows would say nothing about their own
    // changes, so stop here. ASSERT leaves only this helper and the calling test goes on, so
    // GuardsTheLastResult would still run its second table.
    ASSERT_EQ(Problem(sound), "");
    // Counted from 0, so "row 2" is the third entry of the table. All rows fail at the same source
    // line, and this number tells them apart.
    int row = 0;
    for (const Change& change : changes) {
        // A fresh copy keeps one row's change from leaking into the next. Without it, the bad
        // SchemaVersion of the first row could hide the messages of all later ones.
        ProfileData profile = sound;
        change.Make(profile);
        // The comparison is for the full text, so rewording a message in validation means changing
        // its rows here. EXPECT lets the remaining rows run after a mismatch.
        EXPECT_EQ(Problem(profile), change.Problem) << "row " << row;
        ++row;
    }
}

// Builds a claim in flight with the id "new". The arguments are not in the order of the record:
// gems come third here but last there, so Claim(GoldVideo, 100, 3) means 100 credits and 3 gems.
app::RewardClaimData Claim(RewardClaimKind kind, std::int32_t credits, std::int32_t gems, const std::string& bagId = {},
                           std::int32_t cutSeconds = 0) {
    // Positional values tie this line to the order of the fields in RewardClaimData. Swapping two
    // fields of the same type there would still compile and put numbers in the wrong place.
    return {"new", "", Day, RewardClaimState::InFlight, credits, kind, bagId, cutSeconds, gems};
}

// Version messages must carry the number that was found, so the value set in a row also appears in
// its text. The date "2024-2-03" is refused for its one-digit month: local days need the padded
// form.
TEST(ProfileValidation, GuardsTheClub) {
    ExpectProblems(
        BusyClub(),
        {
            {"Unsupported save version 2. Original data is preserved.", [](auto& p) { p.SchemaVersion = 2; }},
            {"Unsupported content version 4. Original data is preserved.", [](auto& p) { p.ContentVersion = 4; }},
            {"Unsupported rules version 2. Original data is preserved.", [](auto& p) { p.RulesVersion = 2; }},
            {"Invalid profile counters or identity.", [](auto& p) { p.ProfileId = " "; }},
            {"Invalid profile counters or identity.", [](auto& p) { p.Credits = -1; }},
            {"Invalid profile counters or identity.",
             [](auto& p) {
                 // Both counters are set because the fault lies between them: a streak of 3 cannot
                 // come from 2 claimed gifts.
                 p.DailyGiftsClaimed = 2;
                 p.GiftStreak = 3;
             }},
            {"Invalid camera view.", [](auto& p) { p.Preferences.CameraView = 3; }},
            {"Invalid volume preference.", [](auto& p) { p.Preferences.MusicVolume = NoNumber; }},
            {"Quick match assignment is unavailable.", [](auto& p) { p.QuickMatchDraw.OpponentId = "titans"; }},
            {"Invalid daily Quick reward ledger.", [](auto& p) { p.QuickBagsEarnedToday = 1; }},
            {"Invalid local reward date.", [](auto& p) { p.QuickRewardLocalDay = "2024-2-03"; }},
            {"Invalid hint history.", [](auto& p) { p.SeenHints.resize(65); }},
            {"Invalid warm-up record.", [](auto& p) { p.WarmUpBests = {11}; }},
            {"Invalid training level.", [](auto& p) { p.Training.Precision = 4; }},
            {"Invalid owned shoes.", [](auto& p) { p.OwnedShoeIds = {"court"}; }},
            {"Invalid equipped shoes.", [](auto& p) { p.EquippedShoeId = "studio-hyperwave"; }},
            {"Invalid owned looks.", [](auto& p) { p.OwnedLookIds = {"classic-ball"}; }},
            {"Invalid career progress.", [](auto& p) { p.ClearedFixtureIds.push_back("local-01"); }},
            {"Invalid career titles.",
             [](auto& p) {
                 p.LeagueTitles = {1, -1};
             }},
            {"Invalid rivals met.", [](auto& p) { p.RivalsMet = {"nobody"}; }},
            {"Checkpoint data is missing.", [](auto& p) { p.HasCheckpoint = true; }},
            {"Invalid checkpoint rally.", [](auto& p) { p.CheckpointRallyId = -1; }},
            {"Invalid processed session identity.", [](auto& p) { p.ProcessedSessionIds.push_back(""); }},
            {"Pending result has not been committed.", [](auto& p) { p.ProcessedSessionIds.clear(); }},
            {"Reward count requires its local day.",
             [](auto& p) {
                 // A count for today means nothing without the day it belongs to, so the day is
                 // emptied and the count set to 1 together.
                 p.LastRewardLocalDay.clear();
                 p.RewardClaimsToday = 1;
             }},
        });
}

// The rows need at least two cards, two bags, and a card inside the first bag, or their indexing
// runs past the end. Several rules are relations rather than limits: a cut may not exceed the
// bag's duration, tried at one second over, and neither a card stack nor a bag id may appear
// twice.
TEST(ProfileValidation, GuardsCardsAndBags) {
    ExpectProblems(BusyClub(),
                   {
                       {"Invalid bag counters.", [](auto& p) { p.SlotBagsGranted = 99; }},
                       {"Ad-cut count requires its local day.", [](auto& p) { p.AdCutClaimsToday = 1; }},
                       {"Invalid daily Small-bag count.", [](auto& p) { p.SmallBagsToday = 4; }},
                       {"Invalid card stack.", [](auto& p) { p.Cards[1].Level = 13; }},
                       {"Invalid card stack.", [](auto& p) { p.Cards.push_back(p.Cards[0]); }},
                       {"Training levels do not match their cards.", [](auto& p) { p.Cards.push_back({"precision"}); }},
                       {"Invalid bag.", [](auto& p) { p.Bags[1].Id = p.Bags[0].Id; }},
                       {"Invalid bag.", [](auto& p) { p.Bags[0].LastSeenUtcTicks = 5; }},
                       {"Invalid bag.", [](auto& p) { p.Bags[0].CutSeconds = p.Bags[0].DurationSeconds + 1; }},
                       {"Invalid bag slots.", [](auto& p) { Hold(p, BagType::Small, 1); }},
                       {"Invalid bag slots.", [](auto& p) { p.Bags.back().DurationSeconds = 1; }},
                       {"Invalid bag contents.", [](auto& p) { p.Bags[0].Cards[0].Copies = 0; }},
                   });
}

// Growing the gem ledger to 129 must report its size, not any fault in the default entries that
// resize adds. Setting the lifetime total to 99 works as a fault only while the ledger of BusyClub
// credits more than 99 gems.
TEST(ProfileValidation, GuardsRecordsAndTheStore) {
    ExpectProblems(BusyClub(),
                   {
                       {"Invalid fixture record.", [](auto& p) { p.FixtureRecords[0].BestMargin = 1; }},
                       {"Invalid fixture record.", [](auto& p) { p.FixtureRecords[0].Wins = 0; }},
                       {"Invalid lifetime statistics.", [](auto& p) { p.Lifetime.Wins = 2; }},
                       {"Invalid lifetime statistics.", [](auto& p) { p.Lifetime.ActiveSeconds = NoNumber; }},
                       {"Gem ledger is over its bound.", [](auto& p) { p.GemLedger.resize(129); }},
                       {"Invalid club crest.", [](auto& p) { p.CrestShield = "shield-0"; }},
                       {"Invalid daily match record.", [](auto& p) { p.DailyMatchLocalDay = "today"; }},
                       {"Invalid daily match history.", [](auto& p) { p.DailyHistory[1] = p.DailyHistory[0]; }},
                       {"Invalid trophy offer record.",
                        [](auto& p) {
                            // The id is listed twice on purpose: an offer may be recorded as shown
                            // only once.
                            p.TrophyOffersShown = {"local", "local"};
                        }},
                       {"Invalid earned-gem record.",
                        [](auto& p) {
                            p.GemGrantIds = {"a", "a"};
                        }},
                       {"Invalid gem purchase record.", [](auto& p) { p.GemLedger[0].Gems = 0; }},
                       {"Credited gems exceed the lifetime total.", [](auto& p) { p.GemsPurchasedLifetime = 99; }},
                       {"Invalid first-purchase record.", [](auto& p) { p.BonusPaidProductIds = {"product"}; }},
                       {"A paid first-purchase bonus requires a purchase.",
                        [](auto& p) {
                            // The ledger and the total go together. Zeroing the total alone would
                            // leave credited gems above it, which is a different error, and the
                            // paid bonus would not be what is reported.
                            p.GemLedger.clear();
                            p.GemsPurchasedLifetime = 0;
                            // This has to be a product id that the first-purchase record accepts.
                            // An unknown one, like "product" in the row before, is refused with
                            // another message.
                            p.BonusPaidProductIds = {"com.velbrix.brimvale.gems.crate"};
                        }},
                       {"Invalid ad record.", [](auto& p) { p.LastGiftGold = 1001; }},
                       {"Gold videos require their local day.", [](auto& p) { p.GoldVideosToday = 1; }},
                       {"Invalid ad record.", [](auto& p) { p.GemsVideoNextUtcTicks = -1; }},
                       {"Gems videos require their local day.", [](auto& p) { p.GemsVideosToday = 1; }},
                       {"Invalid bag-gold record.", [](auto& p) { p.LastOpenedBagGold = 5001; }},
                       {"Bag-gold doubles require their local day.", [](auto& p) { p.BagGoldDoublesToday = 1; }},
                       {"A claimed gift requires its local day.", [](auto& p) { p.DailyGiftsClaimed = 1; }},
                       {"Shop offers require their local day.", [](auto& p) { p.ShopLocalDay.clear(); }},
                       {"Invalid shop offer.", [](auto& p) { p.ShopOffers[0].GoldPrice = 1; }},
                       {"Shop purchases exceed the daily cap.",
                        [](auto& p) { p.ShopOffers[0].Purchased = p.ShopOffers[1].Purchased = true; }},
                   });
}

// BusyClub is in the middle of a quick match, so the session must agree with the stored draw:
// raising the seed by one is enough to break it. Rows about other kinds of session therefore drop
// the draw id first.
TEST(ProfileValidation, GuardsTheMatchBeingPlayed) {
    ExpectProblems(
        BusyClub(),
        {
            {"Invalid active session identity or configuration.",
             [](auto& p) { p.ActiveSession.Id = p.ProcessedSessionIds[0]; }},
            {"Quick session does not match its assignment.", [](auto& p) { ++p.ActiveSession.Seed; }},
            {"Invalid timing level.", [](auto& p) { p.ActiveSession.TimingLevelId = "sharp"; }},
            {"Invalid active session reaction share.", [](auto& p) { p.ActiveSession.ReactionShare = NoNumber; }},
            {"Invalid active session rookie help.", [](auto& p) { p.ActiveSession.RookieHelp = 4; }},
            {"Invalid daily match session.",
             [](auto& p) {
                 // With the draw id and the rookie help cleared, the daily date is left as the
                 // setting under test.
                 p.ActiveSession.QuickMatchDrawId.clear();
                 p.ActiveSession.RookieHelp = 0;
                 p.ActiveSession.DailyDay = Day;
             }},
            {"Invalid active session skills.",
             [](auto& p) {
                 p.ActiveSession.SkillLevels = {1, 2};
             }},
            {"Invalid active session player levels.", [](auto& p) { p.ActiveSession.PlayerLevels[6] = 13; }},
            {"Invalid active session opponent skills.", [](auto& p) { p.ActiveSession.OpponentSkillLevels = {1}; }},
            {"Invalid active exhibition session.", [](auto& p) { p.ActiveSession.LessonId = "serve"; }},
            {"Invalid active exhibition session.",
             [](auto& p) {
                 // Dropping the draw id means the opponent is no longer compared with the quick
                 // draw, so the complaint is about the exhibition itself.
                 p.ActiveSession.QuickMatchDrawId.clear();
                 p.ActiveSession.OpponentId = "titans";
             }},
            {"Invalid active career session.",
             [](auto& p) {
                 // The session is built for local-02 and then only its fixture id is changed, so
                 // the rest of it still describes the other fixture.
                 p.ActiveSession = CareerSession(p, "local-02");
                 p.ActiveSession.FixtureId = "local-03";
             }},
            {"Invalid active training session.",
             [](auto& p) {
                 // Only the mode changes, so the session is labelled as practice while its other
                 // settings are still those of a match.
                 p.ActiveSession.QuickMatchDrawId.clear();
                 p.ActiveSession.Mode = AppMatchMode::Practice;
             }},
        });
}

// The casts put numbers into the enums that validation must refuse, as a stored profile could hold
// them. The two rows for bags and the separate ones for credits and plays show that the parts of a
// result are checked against each other as well as alone.
TEST(ProfileValidation, GuardsTheLastResult) {
    ExpectProblems(
        BusyClub(),
        {
            {"Invalid daily Quick bag identity.", [](auto& p) { p.PendingResult.DailyQuickBagId = "bag"; }},
            {"Invalid Quick result identity.", [](auto& p) { p.PendingResult.QuickMatchDrawId = "draw"; }},
            {"Invalid pending result mode.", [](auto& p) { p.PendingResult.Mode = AppMatchMode::Practice; }},
            {"Invalid pending result difficulty.",
             [](auto& p) { p.PendingResult.Difficulty = static_cast<MatchDifficulty>(3); }},
            {"Invalid pending result scores.", [](auto& p) { p.PendingResult.OpponentScore = 6; }},
            {"Invalid pending result rewards.", [](auto& p) { p.PendingResult.BaseCredits = 30; }},
            {"Invalid pending result fresh objectives.", [](auto& p) { p.PendingResult.StarMask = 3; }},
            {"Invalid pending result objectives.", [](auto& p) { p.PendingResult.StarCredits = 51; }},
            {"Invalid pending result daily match.", [](auto& p) { p.PendingResult.DailyDay = Day; }},
            {"Invalid pending result gems.", [](auto& p) { p.PendingResult.GemCredits = 121; }},
            {"Invalid pending result season outcome.",
             [](auto& p) { p.PendingResult.SeasonOutcome = static_cast<app::SeasonOutcome>(6); }},
            {"Invalid pending result bags.", [](auto& p) { p.PendingResult.SlotsFullCredits = 20; }},
            {"Invalid pending result bags.", [](auto& p) { p.PendingResult.KingBagHeld = true; }},
            {"Invalid pending result athlete credits.", [](auto& p) { p.PendingResult.AthleteCredits[0] = 100; }},
            {"Invalid pending result athlete plays.", [](auto& p) { p.PendingResult.AthleteKills = {1}; }},
            {"Invalid pending career result.",
             [](auto& p) {
                 // Both career lists are replaced together, and the expected message is neither
                 // the one for career progress nor the one for rivals met: the fault reported is
                 // that the pending result no longer fits them.
                 p.ClearedFixtureIds = {"local-02"};
                 p.RivalsMet = {"river_hawks"};
             }},
            {"Invalid pending result statistics.", [](auto& p) { p.PendingResult.ActiveSeconds = NoNumber; }},
        });

    // These two rules concern a result from a quick match, so they start from a profile on which
    // Quick has run instead of from BusyClub.
    ProfileData quick;
    Quick(quick);
    ExpectProblems(quick, {{"Daily Quick receipt does not match its awarded bag.",
                            [](auto& p) { p.Bags[0].SessionId = "another match"; }},
                           {"Invalid pending result opponent or fixture.",
                            [](auto& p) { p.PendingResult.OpponentId = "titans"; }}});
}

// The first claim of BusyClub is already awarded and belongs to its pending result. That is why 45
// credits and 30 credits fail differently: 45 is refused for the claim by itself, while 30 passes
// that check and then disagrees with the result.
TEST(ProfileValidation, GuardsVideoClaims) {
    using enum RewardClaimKind;
    // Two different faults share this text: two claims in flight at once, and a second award for
    // the same result.
    const char* duplicate = "Duplicate active or awarded reward claim.";
    ExpectProblems(
        BusyClub(),
        {
            {"Invalid reward claim.", [](auto& p) { p.RewardClaims[0].Id = ""; }},
            {"Invalid reward claim.", [](auto& p) { p.RewardClaims[0].Credits = 45; }},
            {"Invalid reward claim.", [](auto& p) { p.RewardClaims[0].SessionId = "another match"; }},
            {"Invalid bag-gold claim.", [](auto& p) { p.RewardClaims = {Claim(BagGoldDouble, 0, 0, "bag")}; }},
            {"Invalid practice-bag claim.", [](auto& p) { p.RewardClaims = {Claim(PracticeOpen, 0, 5)}; }},
            {"Invalid bag-cut claim.", [](auto& p) { p.RewardClaims = {Claim(BagCut, 0, 0, "bag", 1801)}; }},
            {"Invalid home video claim.", [](auto& p) { p.RewardClaims = {Claim(GoldVideo, 100, 3)}; }},
            {"Invalid home video claim.", [](auto& p) { p.RewardClaims = {Claim(GiftDouble, 0, 0)}; }},
            {"Invalid local reward date.", [](auto& p) { p.RewardClaims[0].StartedLocalDay = "2024-02-30"; }},
            {"Awarded reward claim has an invalid local day relationship.",
             [](auto& p) { p.RewardClaims[0].StartedLocalDay = NextDay; }},
            {"Awarded bag-cut claim has an invalid local day relationship.",
             [](auto& p) {
                 // The cut of 900 seconds is an acceptable size, unlike 1801 above, so the claim
                 // gets as far as the check of its days.
                 p.RewardClaims = {Claim(BagCut, 0, 0, "bag", 900)};
                 p.RewardClaims[0].State = RewardClaimState::Awarded;
             }},
            {duplicate,
             [](auto& p) {
                 // The kinds differ and so do the ids, which shows that one claim in flight blocks
                 // another of any kind, not only its own.
                 p.RewardClaims.push_back(Claim(GoldVideo, 100, 0));
                 p.RewardClaims.push_back(Claim(GemsVideo, 0, 3));
                 p.RewardClaims.back().Id = "newer";
             }},
            {duplicate,
             [](auto& p) {
                 // Copying the awarded claim under a new id would pay the same result twice, so a
                 // distinct id does not save it.
                 p.RewardClaims.push_back(p.RewardClaims[0]);
                 p.RewardClaims.back().Id = "new";
             }},
            {"Reward claim does not match its rewarded result.", [](auto& p) { p.RewardClaims[0].Credits = 30; }},
            {"",
             [](auto& p) {
                 // The same copy as in the duplicate row, but interrupted: it paid nothing, so it
                 // does not count as a duplicate and the profile stays valid.
                 p.RewardClaims.push_back(p.RewardClaims[0]);
                 p.RewardClaims.back().Id = "new";
                 p.RewardClaims.back().State = RewardClaimState::Interrupted;
             }},
        });
}

} // namespace
