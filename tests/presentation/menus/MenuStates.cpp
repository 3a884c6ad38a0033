/*
 * Builds the table of screens that the tests of the menus visit one after the other. Each row
 * pairs a change to the club, which the program starts with, and a way, which drives the running
 * program by taps, passing time and failures until the screen is there. Both are functions that an
 * operator+ joins from left to right, so that a long row is a sum of short parts. One function
 * makes the rows of each area of the menus, and All gathers them once. No change or way runs while
 * the table is built, so a control that has gone shows only when a test reaches its state.
 */
#include "tests/presentation/menus/MenuStates.h"

#include <algorithm>
#include <ranges>
#include <set>

#include "app/catalogues/ClubLooks.h"
#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/CardStacks.h"
#include "app/economy/StoreCatalog.h"
#include "app/profile/FirstRun.h"
#include "app/profile/career/CareerRestart.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/SaveFile.h"
#include "base/EnumNames.h"
#include "base/Lists.h"
#include "presentation/screens/career/TrainingIntro.h"
#include "presentation/screens/career/WarmUpSummary.h"
#include "presentation/training/directors/TrainingDirector.h"
#include "tests/app/profile/PlayedMatches.h"

using namespace std::chrono_literals;
using app::BagRules;
using app::BagType;
using app::CardCatalog;
using app::CareerCatalog;
using app::ProfileData;
using Change = MenuProgram::Change;
using Way = std::function<void(MenuProgram&)>;

namespace {

/// The day on which the programs of all tests start.
const std::string Today = "2025-11-29";
// Both count frames, not time: five times ASecond make UntilLoaded.
constexpr int ASecond = 60, UntilLoaded = 300;

// ---- Ways

/// Taps these controls, one after the other, with spaces between their names.
Way Tap(std::string controls) {
    // The way runs long after this call, so it takes the string with it. Ten frames pass before
    // every tap, also before the first, so that a screen opened by the last tap is there; after
    // the final tap none pass. Exactly one space may stand between two names, as a second would
    // make an empty name.
    return [controls = std::move(controls)](MenuProgram& game) {
        for (const auto control : std::views::split(controls, ' ')) {
            game.Frames(10);
            game.Hand.Tap(std::string(control.begin(), control.end()));
        }
    };
}
/// The first control whose name begins so.
engine::menu::Element& FindFirst(const MenuProgram& game, const std::string& name) {
    // Only names are compared here, so a hidden element that comes earlier in the tree would be
    // found too.
    for (engine::menu::Element* element : game.Shell->Frame().Safe().FindAll())
        if (element->Name().starts_with(name)) return *element;
    // Thrown instead of returning null, so that callers get a plain reference and the tests that
    // catch exceptions can report the state as one that was not reached.
    throw std::runtime_error("nothing is called " + name + "...");
}
// For controls whose names end in something that the program decides. The search waits until the
// way runs, because the elements do not exist before.
Way TapFirst(const std::string& name) {
    return [name](MenuProgram& game) {
        game.Frames(10);
        game.Hand.TapAt(game.Hand.Reach(FindFirst(game, name)));
    };
}
/// Beside the key that lies in its middle.
void TapSetOfWeek(MenuProgram& game) {
    // The place that Reach returns is not used, as it would be on that key. The box is read only
    // after Reach, which may have scrolled the poster. A poster whose corner is then at 20, 400 is
    // tapped at 50, 460.
    game.Frames(10);
    engine::menu::Element& poster = FindFirst(game, "store-week-set-");
    game.Hand.Reach(poster);
    game.Hand.TapAt(poster.WorldBox().Position() + engine::Vec2{30.0f, 60.0f});
}
// The clock jumps in one step, and the frames after it give the screens time to notice. Thirteen
// hours cost no more frames than a minute does.
Way Wait(std::chrono::seconds time) {
    return [time](MenuProgram& game) {
        game.Clock.Pass(time);
        game.Frames(ASecond);
    };
}
Way Frames(int count) {
    return [count](MenuProgram& game) { game.Frames(count); };
}
// Opens the sheet without the controls that lead to it, and lets no frames pass. What follows in a
// sum has to wait by itself, as Tap does.
Way Sheet(std::string kind, std::string id = {}) {
    return [=](MenuProgram& game) { game.Shell->OpenSheet(kind, id); };
}
// Both parts are copied, so sums of temporaries may be kept. One side has to be a Way already,
// since C++ allows no operator for two plain functions; hence Way(BeginMatch) + Pause in the
// tables. An empty Way must not be added, as calling it throws.
Way operator+(const Way& first, const Way& then) {
    return [=](MenuProgram& game) {
        first(game);
        then(game);
    };
}

/// The program starts again with such a save.
Way StartWith(const std::string& save) {
    // Replaces all that is on the disk by this one file, and must do so before the restart that
    // reads it. The text goes there as it is: one that should count as a well-formed file has to
    // pass through SaveFile::Encode first, as the one with schema 999 does.
    return [save](MenuProgram& game) {
        game.Disk.Contents = {{game.SaveName, save}};
        game.Restart();
    };
}
// Starts from the club on the disk, so both agree in all that is not changed here. The disk itself
// stays as it was, and the number of wins lets a caller tell one version in the cloud from the
// next.
void PutIntoCloud(MenuProgram& game, int wins) {
    ProfileData other = game.Saved();
    other.ClubName = "Old Phone Club";
    other.CrestEmblem = "emblem-lion";
    other.Lifetime.Wins = other.Lifetime.TrackedMatches = wins;
    other.Gems = 12'403;
    game.Services.Cloud = app::SaveFile::Encode(app::JsonProfileCodec().Serialize(other));
}
// The cloud is filled first, because the restarted program has to meet both clubs at its start:
// the one of the row, with five matches won, and this one with 1353.
void FindAnotherClub(MenuProgram& game) {
    PutIntoCloud(game, 1353);
    game.Restart();
}
/// That one has been played on when the player has chosen.
void ChooseTooLate(MenuProgram& game) {
    // 1354 wins instead of 1353, and no restart between: the program still offers the older
    // version when the tap comes. The row lets a second of frames pass before this, so that the
    // choice is on the screen.
    PutIntoCloud(game, 1354);
    game.Hand.Tap("play-club-device");
}
void BreakDisk(MenuProgram& game) { game.BreakDisk(); }
// The rows for a full and for a broken disk differ in nothing but this flag, which is set before
// the disk starts to fail.
void FillDisk(MenuProgram& game) {
    game.Disk.IsFull = true;
    game.BreakDisk();
}
// A change that returns false is refused, and the second argument names the reason to show. So the
// refusal appears without a purchase, whatever the club owns.
void Refuse(MenuProgram& game) {
    game.Shell->Save([](ProfileData&) { return false; }, "purchase.not-enough-gems");
}
void BeginMatch(MenuProgram& game) {
    game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
    game.Frames(2);
}
/// As phones do it, which build it step by step.
void BeginMatchOnAPhone(MenuProgram& game) {
    // Has to be set before the match starts, as it decides how the match is built. BeginMatch
    // leaves it alone and gets by with two frames; here 150 pass, and the preparation is still to
    // be seen after them.
    game.Session().StagePresentation = true;
    game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
    game.Frames(150);
}
void Pause(MenuProgram& game) { game.Session().Pause(); }
/// A newcomer's, which leads to his first match.
void BeginFirstWarmUp(MenuProgram& game) {
    game.Shell->Training().BeginTraining();
    game.Frames(5);
}
// Takes the same road as a newcomer, through the warm-up, so the club of the row should be one.
void BeginTeachingMatch(MenuProgram& game) {
    BeginFirstWarmUp(game);
    game.Shell->Training().FirstMatch();
    game.Frames(5);
}
/// A card that lies over a match, without the match.
template <typename Card>
void ShowCard(MenuProgram& game) {
    // Does by hand what a rebuild of the shell does, and in its order: the shell is told before
    // the old elements go, then the frame is emptied, filled and finished. Card can be any screen
    // that the shell hands out by type and that builds itself into an element.
    presentation::ShellFrame& frame = game.Shell->Frame();
    game.Shell->BeforeRebuild();
    frame.Clear();
    game.Shell->Of<Card>().Build(frame.Safe().AddClass("modal"));
    frame.Finish();
}
// A match of the career, not an exhibition. Leaving with true keeps it, so that the home screen
// can offer to go on with it or to discard it.
void LeaveMatchForLater(MenuProgram& game) {
    game.Session().StartCareer("local-01");
    game.Frames(2);
    game.Session().ExitMatch(true);
}

// ---- Clubs

Change operator+(const Change& first, const Change& then) {
    // The order matters, since many changes overwrite. In Won(6) + Card("player-1", 3, 60) +
    // Has(5000, 900) the gold that six wins may have brought is replaced, and the club has exactly
    // 5000.
    return [=](ProfileData& club) {
        first(club);
        then(club);
    };
}
// Sets both amounts and adds to neither, gold first. Has(900, 0) therefore also takes all gems
// away.
Change Has(std::int32_t gold, std::int32_t gems) {
    return [=](ProfileData& club) { club.Credits = gold, club.Gems = gems; };
}
/// The first matches of the ladder, and their results seen.
Change Won(std::size_t matches) {
    // Fixtures are taken by index without a check, so matches must not exceed their number. The
    // result is acknowledged after the last one, so that the program does not open with it.
    return [=](ProfileData& club) {
        for (std::size_t i = 0; i < matches; ++i) played::Career(club, CareerCatalog::Fixtures()[i].Id, 7, 3);
        app::ProfileLifecycle::AcknowledgeResult(club);
    };
}
// Has to equal the number of fixtures in the catalogue. A larger number would read past their end,
// a smaller one would leave matches open in the rows where all are won.
const std::size_t AllMatches = 18;

/// Of the last match against a league, with all before it won.
Change FinalOf(int league, int own = 7) {
    // The last match is played after Won and not acknowledged, so its trophy and result still wait
    // when the program starts.
    return [=](ProfileData& club) {
        // Takes every league to be as long as the first. With six fixtures in each, league 2 has
        // 12 before it; 12 + 6 - 1 = 17 are won, and the eighteenth is the final.
        const std::int32_t before = static_cast<std::int32_t>(CareerCatalog::FixturesOf(0).size()) * league;
        Won(static_cast<std::size_t>(before) + CareerCatalog::FixturesOf(league).size() - 1)(club);
        played::Career(club, played::FinalOf(league), own, 4);
    };
}
// Grants in the order of the list. StatesOfBags picks bags by their place, so the order there is
// part of the meaning.
Change Holds(std::vector<BagType> types) {
    return [types](ProfileData& club) {
        for (const BagType type : types) BagRules::Grant(club, type, {}, 7, {});
    };
}
// With no duration there is nothing to wait for, and a bag can be opened without unlocking it or
// moving the clock. Only bags that are there already are changed, so this comes after Holds in a
// sum.
void AllReady(ProfileData& club) {
    for (app::BagData& bag : club.Bags) bag.DurationSeconds = 0;
}
// Counts the bags that are there, so after Won it adds only what is missing. The loop ends only
// because a small bag takes up a slot.
void FullRack(ProfileData& club) {
    while (BagRules::SlotBags(club) < BagRules::Slots) BagRules::Grant(club, BagType::Small, {}, 7, {});
}
Change Card(const std::string& id, int level, int copies) {
    // Replaces all cards, so of two such changes in a sum only the last leaves its card. The id
    // must be in the catalogue, as the result of Find is used unchecked. ApplyTeamCard follows
    // because setting a level in the list alone does not pass its effect on to the club.
    return [=](ProfileData& club) {
        club.Cards = {{id, level, copies}};
        app::CardStacks::ApplyTeamCard(club, *CardCatalog::Find(id), level);
    };
}
void Champions(ProfileData& club) {
    club.CareerRuns = 1;
    // Player 0 gets level 12 for the row of a champion at the top; the six others get 9, and each
    // as many copies as its number.
    for (int i = 0; i < 7; ++i) club.Cards.push_back({CardCatalog::PlayerId(i), i == 0 ? 12 : 9, i});
}
/// Every card is as good as it gets.
void FinishCards(ProfileData& club) {
    club.Cards.clear();
    for (const app::CardDefinition& card : CardCatalog::All()) {
        // The level is the top that counts for this club, not MaxLevel as in Complete. No copies
        // are left over.
        club.Cards.push_back({card.Id, CardCatalog::UsefulTop(club, card), 0});
        app::CardStacks::ApplyTeamCard(club, card, club.Cards.back().Level);
    }
}
/// All but the last copies of one player.
void FinishAllButOne(ProfileData& club) {
    FinishCards(club);
    // Keeps the old level and lowers the card by one in the same step. If the top is 9 and takes
    // 60 copies, the card ends at level 8 with 57, three short. This relies on the last card of
    // the catalogue being a player's.
    const std::int32_t top = club.Cards.back().Level--;
    club.Cards.back().Copies = CardCatalog::CopiesForLevel(*CardCatalog::Find(club.Cards.back().CardId), top) - 3;
}
/// Nothing is left to win or to buy, and every number is large.
void Complete(ProfileData& club) {
    // The matches come first, because all numbers and lists that they touch are overwritten or
    // filled up below.
    Won(AllMatches)(club);
    club.CareerRuns = 1;
    club.Cards.clear();
    for (const app::CardDefinition& card : CardCatalog::All()) {
        club.Cards.push_back({card.Id, card.MaxLevel, 0});
        app::CardStacks::ApplyTeamCard(club, card, card.MaxLevel);
    }
    // A club may own some of these from its start or from its wins, so only missing ones are added
    // and no id stands twice. Shoes ask the catalogue and looks use AddOnce to the same end.
    for (const app::KitDefinition* kit : app::KitCatalog::All()) base::AddOnce(club.OwnedKitIds, kit->Id);
    for (const app::ShoeDefinition* shoe : app::ShoeCatalog::All())
        if (!app::ShoeCatalog::Owns(club, shoe->Id)) club.OwnedShoeIds.push_back(shoe->Id);
    // Looks without a price in gems are left out, as they cannot be bought.
    for (const app::LookSlot slot : {app::LookSlot::Court, app::LookSlot::Ball})
        for (const app::LookDefinition* look : app::ClubLooks::OfSlot(slot))
            if (look->GemPrice) base::AddOnce(club.OwnedLookIds, look->Id);
    club.StarterPackBought = true;
    club.Credits = 1'234'567, club.Gems = 54'321;
    // The numbers have to fit together, because screens may work out shares from them: 1250 wins
    // and 1050 losses make 2300 matches, attacks and blocks stay below the points scored, and
    // 19500 of 24000 receptions are 81.25 percent.
    app::LifetimeStatsData& all = club.Lifetime;
    all.Wins = 1'250, all.Losses = 1'050, all.TrackedMatches = all.TrackedDetailMatches = 2'300;
    all.PointsScored = 31'400, all.PointsConceded = 29'800, all.AttackPoints = 18'200, all.BlockPoints = 4'100;
    all.ReceptionAttempts = 24'000, all.SuccessfulReceptions = 19'500;
}

// ---- The table

std::vector<MenuState> StatesOfTheShell() {
    // A row holds the name with its family before the slash, the change, the way, a number of
    // frames, and true when the screen does not last, like loading or the reel. What is left out
    // at the end keeps its default.
    const Way settings = Tap("open-settings"), paused = Way(BeginMatch) + Pause;
    return {
        {"start/loading", {}, {}, 60, true},
        {"start/privacy", MenuProgram::Newcomer, {}, UntilLoaded},
        {"start/difficulty", MenuProgram::Newcomer, Tap("first-run-accept"), UntilLoaded},
        {"start/controls", MenuProgram::Newcomer, Tap("first-run-accept first-run-next"), UntilLoaded},
        {"start/identity-offer", [](ProfileData& club) { club.ClubIdentityOffered = false; }, {}, UntilLoaded},
        {"start/welcome", [](ProfileData& club) { club.TutorialSkipped = club.TeachingMatchComplete = false; }},
        {"start/two-clubs", Won(5), FindAnotherClub, UntilLoaded},
        {"start/two-clubs-again", Won(5), Way(FindAnotherClub) + Frames(ASecond) + ChooseTooLate, UntilLoaded},
        {"start/damaged-save", {}, StartWith("no save")},
        {"start/newer-save", {}, StartWith(app::SaveFile::Encode("{\"SchemaVersion\": 999}"))},

        {"home/new"},
        {"home/news", Won(6) + Card("player-1", 3, 60) + Has(5000, 900)},
        {"home/saved-match", {}, LeaveMatchForLater},
        {"home/discard", {}, Way(LeaveMatchForLater) + Tap("discard-checkpoint")},
        {"home/refusal", {}, Refuse},
        {"home/full-disk", {}, settings + Tap("open-difficulty") + FillDisk + Tap("timing-level-Sharp")},
        {"home/broken-disk", {}, settings + Tap("open-difficulty") + BreakDisk + Tap("timing-level-Sharp")},
        {"home/record", Won(5), Tap("open-record")},
        {"home/gift", {}, {}, UntilLoaded},
        {"home/gift-collected", {}, Tap("store-gift-claim"), UntilLoaded},
        {"home/gift-claimed", {}, Tap("store-gift-claim video-paid-close") + Sheet("DailyGift"), UntilLoaded},
        {"home/trophy", FinalOf(0)},
        {"home/complete", Complete},
        {"home/complete-record", Complete, Tap("open-record")},

        {"settings/all", {}, settings},
        {"settings/music", {}, settings + Tap("open-music")},
        {"settings/language", {}, settings + Tap("settings-language")},
        {"settings/difficulty", {}, settings + Tap("open-difficulty")},
        {"settings/controls", {}, settings + Tap("open-controls")},
        {"settings/camera", {}, settings + Tap("open-camera")},
        {"settings/help", {}, settings + Tap("open-help-settings")},
        {"settings/about", {}, settings + Tap("open-about")},
        {"settings/reset", {}, settings + Tap("open-about open-reset")},

        {"match/paused", {}, paused},
        {"match/settings", {}, paused + Tap("open-settings")},
        {"match/help", {}, paused + Tap("open-help")},
        {"match/leave", {}, paused + Tap("exit-match")},
        {"match/preparation", {}, BeginMatchOnAPhone, {}, true},
        {"match/lesson", {}, ShowCard<presentation::TrainingIntro>},
        {"match/warm-up-over", {}, ShowCard<presentation::WarmUpSummary>},
        {"match/paused-warm-up", MenuProgram::Newcomer, Way(BeginFirstWarmUp) + Pause},
        {"match/paused-teaching", MenuProgram::Newcomer, Way(BeginTeachingMatch) + Pause},
        {"match/reel", {}, Tap("home-quick") + Frames(30), {}, true},
    };
}

std::vector<MenuState> StatesOfTheCareer() {
    const Way career = Tap("home-career"), details = career + Tap("fixture-details-local-01");
    // Hands the deed on unchanged and only marks the rows whose match nobody has acknowledged. The
    // program opens with such a result, which is why many of them need no way.
    const auto result = [](auto play) { return [play](ProfileData& club) { play(club); }; };
    const std::string first = "local-01";
    return {
        {"career/new", {}, career},
        {"career/midway", Won(9), career},
        {"career/finished-league", Won(9), career + Tap("career-league-local")},
        {"career/all-won", Won(AllMatches), career},
        {"career/second", Won(AllMatches) + app::CareerRestart::Start, career},
        {"career/again", Won(AllMatches), career + Tap("career-again-open")},
        {"career/finale", FinalOf(2), Tap("moment-next result-primary")},
        {"career/finale-with-a-match-left", Won(AllMatches),
         Way(LeaveMatchForLater) + [](MenuProgram& game) { game.Shell->GoTo(app::AppDestination::CareerComplete); }},
        {"match-sheet/bag", {}, details},
        {"match-sheet/rack-full", FullRack, details},
        {"match-sheet/no-bag",
         [](ProfileData& club) {
             // Uses up the small bags of the day. It has to be the day of the program's clock, or
             // the count would belong to another one.
             for (int i = 0; i < BagRules::SmallBagsPerDay; ++i) BagRules::CountSmallBag(club, Today);
         },
         details},
        {"match-sheet/king-bag", Won(5) + FullRack, career + Tap("fixture-details-local-06")},

        {"result/won", result([=](ProfileData& club) { played::Career(club, first, 7, 3); })},
        {"result/lost", result([=](ProfileData& club) { played::Career(club, first, 5, 7); })},
        {"result/next-league", FinalOf(0), Tap("moment-next")},
        {"result/champions", FinalOf(2), Tap("moment-next")},
        {"result/all-played", Won(AllMatches) + result([=](ProfileData& club) { played::Career(club, first, 7, 3); })},
        {"result/quick-won", result([](ProfileData& club) { played::Quick(club, 7, 5); })},
        {"result/quick-lost", result([](ProfileData& club) { played::Quick(club, 2, 7); })},
        {"result/training", result([](ProfileData& club) { played::Tutorial(club); })},
        {"result/doubled", result([=](ProfileData& club) {
             // The claim needs a result that is still open, so the match comes first. Beginning
             // returns the claim whose id completes it, both on the same day.
             played::Career(club, first, 7, 3);
             app::ProgressionService service;
             service.CompleteResultDoubleClaim(club, service.BeginResultDoubleClaim(club, Today).Id, Today);
         })},
        {"result/no-small-bag", result([=](ProfileData& club) {
             // Counted before the match, and the match is played on the same day, so that it finds
             // no small bag left.
             for (int i = 0; i < BagRules::SmallBagsPerDay; ++i) BagRules::CountSmallBag(club, Today);
             played::Career(club, first, 7, 3, Today);
         })},
        {"result/no-quick-bag", result([](ProfileData& club) {
             for (int i = 0; i < 5; ++i) {
                 played::Quick(club, 7, 5, Today);
                 // Removed after each match, so that a lack of room is never the reason why the
                 // last one brings no bag. The row with full practice room shows that other
                 // reason.
                 std::erase_if(club.Bags, [](const app::BagData& bag) { return bag.Type == BagType::Practice; });
             }
         })},
        {"result/king-waits", Won(5) + FullRack + result([](ProfileData& club) { played::Career(club, "local-06"); }),
         Tap("moment-next")},
        {"result/practice-full", result([](ProfileData& club) {
             while (BagRules::PracticeRoom(club)) BagRules::Grant(club, BagType::Practice, {}, 7, {});
             played::Quick(club, 7, 5, Today);
         })},
        {"result/fullest", Won(5) + result([](ProfileData& club) {
                               // Five wins may have filled the rack; emptied, it has room for all
                               // that the final brings.
                               club.Bags.clear();
                               // One match short of a practice bag, so the next one completes it.
                               // If a bag took three matches, the count would stand at two. It
                               // must be set before the match is played.
                               club.MatchesTowardPracticeBag = BagRules::MatchesPerPracticeBag - 1;
                               played::Career(club, "local-06");
                           }),
         Tap("moment-next")},
        {"result/rewards", result([=](ProfileData& club) { played::Career(club, first, 7, 3); }), Tap("result-reward")},
        {"result/stats", result([=](ProfileData& club) { played::Career(club, first, 7, 3); }),
         Tap("open-result-stats")},
        {"result/stats-of-a-loss", result([=](ProfileData& club) {
             for (int i = 0; i < 3; ++i) played::Career(club, first, 2, 7);
         }),
         Tap("open-result-stats")},
    };
}

std::vector<MenuState> StatesOfTheClub() {
    const Way club = Tap("tab-Club");
    // Refers to the local way, which is fine as the lambda is used only in this function; the sums
    // it returns hold copies.
    const auto card = [&](const std::string& id) { return club + Sheet("Card", id); };
    return {
        {"club/team", {}, club},
        {"club/team-of-champions", Champions, club},
        {"club/edit", {}, club + Tap("club-edit")},
        {"club/kits", {}, club + Tap("open-kit")},
        {"club/all-kits", Has(0, 5000), club + Tap("open-kit club-chip-All")},
        {"club/earned-kits", {}, club + Tap("open-kit club-chip-Earned")},
        {"club/kit-tried", Has(0, 5000), club + Tap("open-kit club-chip-All kit-safari-tiger-rush")},
        {"club/earned-kit-tried", {}, club + Tap("open-kit club-chip-Earned kit-midnight")},
        {"club/complete-kits", Complete, club + Tap("open-kit")},
        {"club/shoes", {}, club + Tap("open-shoes")},
        {"club/all-shoes", Has(0, 5000), club + Tap("open-shoes club-chip-All")},
        {"club/court", {}, club + Tap("open-court")},
        {"club/court-tried", {}, club + Tap("open-court look-midnight-court")},
        {"club/weekly-try", Has(0, 5000), Tap("tab-Store store-chip-Kits") + Sheet("Weekly") + Tap("store-weekly-try")},

        {"card/tactics", Card("tactics", 1, 60) + Has(9000, 0), card("tactics")},
        {"card/training", Card("reception", 1, 0), card("reception")},
        {"card/not-found", {}, card("player-1")},
        {"card/ready", Card("player-1", 3, 60) + Has(5000, 0), card("player-1")},
        {"card/copies-short", Card("player-1", 3, 1) + Has(5000, 0), card("player-1")},
        {"card/gold-short", Card("player-1", 3, 60), card("player-1")},
        {"card/capped", Card("player-1", 5, 90) + Has(9000, 0), card("player-1")},
        {"card/champion", Champions, card("player-1")},
        {"card/champion-at-top", Champions, card("player-0")},
    };
}

std::vector<MenuState> StatesOfBags() {
    const Change one = Holds({BagType::Small, BagType::Medium});
    const auto open = [](MenuProgram& game, std::size_t bag) {
        // The id exists only in the program's save, so it is read when the way runs. A missing bag
        // throws here instead of leading to a wrong control.
        game.Hand.Tap("bag-slot-" + game.Saved().Bags.at(bag).Id);
    };
    const Way first = [=](MenuProgram&game) { open(game, 0); }, second = [=](MenuProgram&game) { open(game, 1); };
    const Way unlock = first + Tap("start-unlock"), close = Tap("sheet-close");
    const Way untilFree = [](MenuProgram& game) {
        // Works only after the first bag has begun to unlock. With 3600 seconds left the clock
        // moves on by 3500, so the last moments remain and the bag is not ready yet. More than 100
        // must be left, or the time would run backwards.
        const int left = BagRules::RemainingSeconds(game.Saved().Bags[0], game.Clock.UtcTicks());
        Wait(std::chrono::seconds(left - 100))(game);
    };
    const auto reveal = [](BagType type) { return Holds({type}) + AllReady; };
    const Way tapBag = Tap("open-bag reveal-next");
    return {
        {"rack/waiting", one},
        {"rack/unlocking", one, unlock + close},
        {"rack/ready", one, unlock + close + Wait(13h)},
        {"rack/full",
         Holds({BagType::Small, BagType::Medium, BagType::Big, BagType::King, BagType::Practice, BagType::Practice})},
        {"bag/waiting", one + Has(900, 0), first},
        {"bag/too-dear", one, first},
        {"bag/another-unlocking", one + Has(900, 0), unlock + close + second},
        {"bag/unlocking", one + Has(900, 0), unlock},
        {"bag/free", one, unlock + untilFree},
        {"bag/ready", one, unlock + Wait(13h)},
        {"bag/practice", Holds({BagType::Practice}), Tap("open-bag")},

        {"reveal/closed", reveal(BagType::Big), Tap("open-bag")},
        {"reveal/opening", reveal(BagType::Big), tapBag + Frames(30), {}, true},
        {"reveal/small", reveal(BagType::Small), tapBag + Frames(600)},
        {"reveal/king", reveal(BagType::King), tapBag + Frames(600)},
        {"reveal/practice", Holds({BagType::Practice}), Tap("open-bag open-practice-free reveal-next") + Frames(600)},
        {"reveal/converted", Change(FinishCards) + reveal(BagType::Medium), tapBag + Frames(600)},
    };
}

std::vector<MenuState> StatesOfTheStore() {
    const Way store = Tap("tab-Store");
    const auto section = [&](const std::string& name) { return store + Tap("store-chip-" + name); };
    const Change rich = Has(50'000, 50'000);
    // Sets and posters are tapped by the beginning of their names, and a second such tap finds
    // what the first has left for sale. In the row for the ready weekly set the riches come
    // through Alter, while the sheet is already open; given at the start, they would have let the
    // first tap buy.
    std::vector<MenuState> states{
        {"store/today", {}, store},
        {"store/today-rich", rich, store},
        {"store/trophy-offer", Won(6) + Has(0, 900), store},
        {"store/pick-bought", rich, store + Tap("store-buy-0")},
        {"store/gold-kept", Card("player-1", 3, 60) + Has(150, 0), store},
        {"store/bags", {}, section("Bags")},
        {"store/bags-complete", FinishCards, section("Bags")},
        {"store/complete", Complete, store},
        {"store/complete-kits", Complete, section("Kits")},
        {"store/bags-one-player-left", FinishAllButOne, section("Bags")},
        {"store/kits", rich, section("Kits")},
        {"store/kits-one-poster", rich, section("Kits") + TapFirst("store-set-buy-")},
        {"store/kits-no-poster", rich, section("Kits") + TapFirst("store-set-buy-") + TapFirst("store-week-set-buy-")},
        {"store/week-set", rich, section("Kits") + TapSetOfWeek},
        {"short/weekly", {}, section("Kits") + TapFirst("store-set-buy-")},
        {"short/weekly-ready",
         {},
         section("Kits") + TapFirst("store-set-buy-") + [=](MenuProgram& game) { game.Alter(rich); }},
        {"store/gems", {}, section("Gems")},
        {"store/gold", {}, section("Gold")},
        {"store/odds-calculating", {}, store + Tap("store-bag-odds-King")},
        {"store/odds", {}, store + Tap("store-bag-odds-King") + Frames(5 * ASecond)},
        {"store/odds-complete", FinishCards, store + Tap("store-bag-odds-King") + Frames(ASecond)},
        {"store/odds-one-player-left", FinishAllButOne, store + Tap("store-bag-odds-King") + Frames(5 * ASecond)},
        {"store/odds-of-the-trophy", Won(6), store + Tap("store-trophy-odds") + Frames(5 * ASecond)},
        {"store/starter", {}, store + Sheet("Starter")},
        {"store/weekly", rich, section("Kits") + Sheet("Weekly")},
    };
    // Each way to want something, first without the price and then with it.
    static constexpr std::pair<std::string_view, std::string_view> Wanted[]{{"bag", "bag:King"},
                                                                            {"trophy", "trophy:0"},
                                                                            {"kit", "kit:safari-tiger-rush"},
                                                                            {"shoe", "shoe:safari-tiger-rush"},
                                                                            {"look", "look:midnight-court"},
                                                                            {"set", "set:Safari"},
                                                                            {"pick", "pick:0"},
                                                                            {"upgrade", "upgrade:player-1"}};
    // Made once and kept for the whole run, so that states can refer to these names without owning
    // them. The pair for "bag" is "short/bag" and "short/bag-ready".
    static const std::vector<std::pair<std::string, std::string>> names = [] {
        std::vector<std::pair<std::string, std::string>> made;
        for (const auto& [kind, key] : Wanted)
            made.emplace_back("short/" + std::string(kind), "short/" + std::string(kind) + "-ready");
        return made;
    }();
    for (std::size_t i = 0; i < std::size(Wanted); ++i) {
        // A card that could be improved comes before the day's picks.
        const Change wants = Wanted[i].first == "upgrade" ? Card("player-1", 3, 60) : Has(0, 0);
        // Poor and rich open the same sheet, and the id tells what is wanted, such as "bag:King".
        const Way open = store + Sheet("Short", std::string(Wanted[i].second));
        states.push_back({names[i].first, wants, open});
        // The riches are added last and so replace the empty purse of the first row; the card for
        // an upgrade stays.
        states.push_back({names[i].second, wants + rich, open});
    }
    return states;
}

} // namespace

// The list is made at the first call and never changed after it. Tests keep pointers and
// references to its states, which a rebuilt or growing list would break.
std::span<const MenuState> MenuState::All() {
    static const std::vector<MenuState> all = [] {
        std::vector<MenuState> states;
        for (const auto& family :
             {StatesOfTheShell(), StatesOfTheCareer(), StatesOfTheClub(), StatesOfBags(), StatesOfTheStore()})
            states.insert(states.end(), family.begin(), family.end());
        return states;
    }();
    return all;
}

// The set drops repeated names and sorts the rest. The tests take their parameters from here, so a
// new family in a table is tested without being listed elsewhere.
std::vector<std::string> MenuState::Families() {
    std::set<std::string> families;
    for (const MenuState& state : All()) families.emplace(state.Family());
    return {families.begin(), families.end()};
}

// GoogleTest accepts no hyphens in the names of parameters, so "match-sheet" becomes "matchsheet".
// Two families must not differ by hyphens alone, since names have to be unique.
std::string MenuState::TestName(const testing::TestParamInfo<std::string>& family) {
    std::string name = family.param;
    std::erase(name, '-');
    return name;
}
