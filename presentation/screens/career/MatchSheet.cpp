/*
 * Shows a career match before it is played and leads into it. ShowFixture stores the fixture's id
 * and opens the sheet; Build then reads that id, asks ProgressionService for a reward preview, and
 * hands both to the helpers that add the rival, goals, bags and play button. The amounts and bags
 * shown come from that preview and from CareerObjectives, so the sheet changes no rewards itself.
 * The play button calls PlayFixture, which waits for the ad break and then lets PlayFixtureNow
 * decide between a saved match, an unacknowledged result and a fresh start.
 */
#include "presentation/screens/career/MatchSheet.h"

#include <utility>

#include "app/economy/BagRules.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerObjectives.h"
#include "app/profile/rewards/ProgressionService.h"
#include "base/EnumNames.h"
#include "engine/menu/ScrollView.h"
#include "gameplay/core/OpponentProfile.h"
#include "gameplay/core/TeamCatalog.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::AppDestination;
using app::BagRules;
using app::CareerCatalog;
using app::CareerObjectives;
using app::CareerStars;

namespace {

// Opacity of the bag picture in a row marked IsDim; other rows are drawn at 1.0.
constexpr float MissedBag = 0.45f;

/// "Block twice (stuffs only)" as what to do and the note in its brackets.
std::pair<std::string, std::string> SplitNote(const std::string& goal) {
    // In the example above, " (" is found at 11 and the text is 25 long, so the note starts at 13
    // and takes 25 - 11 - 3 = 11 characters, "stuffs only". The 3 stands for the space and both
    // brackets. A goal without " (", with nothing before it, or with words after the bracket stays
    // whole and gets an empty note.
    const std::size_t bracket = goal.find(" (");
    if (bracket == std::string::npos || bracket == 0 || !goal.ends_with(")")) return {goal, {}};
    return {goal.substr(0, bracket), goal.substr(bracket + 2, goal.size() - bracket - 3)};
}

/// A win always pays; the other stars only once.
int PayOf(CareerStars star, bool isEarned, const app::RewardPreview& preview) {
    // The win is answered before isEarned is looked at, so a win star that is already held still
    // shows its credits. An earned margin or tactical star gives 0, which AddGoal turns into the
    // "earned" text.
    if (star == CareerStars::Win) return preview.WinCredits + preview.FirstClearCredits;
    if (isEarned) return 0;
    return star == CareerStars::Margin ? CareerObjectives::MarginCredits : CareerObjectives::TacticalCredits;
}

// The star picture follows isEarned and the right-hand side follows pay, independently of each
// other. A repeated win can therefore show a full star next to a coin amount.
void AddGoal(engine::menu::Element& goals, std::string_view goal, std::string_view note, bool isEarned, int pay) {
    engine::menu::Element& row = AppVisuals::Row(goals, "match-goal").SetClass("earned", isEarned);
    row.Add<AppArt>({}, isEarned ? "star" : "star-empty");
    engine::menu::Element& words = row.Add(".match-goal-words");
    AppVisuals::Text(words, goal, false).AddClass("match-goal-text");
    if (!note.empty()) AppVisuals::Text(words, note, false).AddClass("match-goal-note");

    engine::menu::Element& gold = AppVisuals::Row(row, "match-goal-pay");
    if (pay < 1) {
        AppVisuals::Text(gold, Loc::T("shell.match.earned"), true).AddClass("match-goal-earned");
        return;
    }
    gold.Add<AppArt>({}, "coin");
    AppVisuals::Text(gold, Loc::Amount(pay), true);
}

// One row about a bag: the name of its picture, its title, and the line below that says when it
// comes or why it does not.
struct BagLine {
    std::string Art;
    std::string What;
    std::string When;
    bool IsDim = false;
};

void MatchBagRow(engine::menu::Element& list, const BagLine& line) {
    engine::menu::Element& row = AppVisuals::Row(list, "match-bag");
    row.Add<AppArt>({}, line.Art, engine::Color::White.WithAlpha(line.IsDim ? MissedBag : 1.0f));
    engine::menu::Element& words = row.Add(".match-bag-words");
    AppVisuals::Text(words, line.What, true);
    AppVisuals::Text(words, line.When, false);
}

/// The bag for a win, or why there is none.
BagLine BagForWin(const app::RewardPreview& preview) {
    // The order decides which reason the player sees. A granted bag wins over the rest, then the
    // daily limit of small bags, then a king bag that is still held. With none of these set, the
    // row falls back to the coins paid when the slots are full.
    if (preview.GrantsBag)
        return {"bag-" + std::string(base::NameOf(preview.BagType)), BagRules::DisplayName(preview.BagType),
                Loc::T("shell.match.for-a-win")};
    if (preview.SmallBagLimitReached)
        return {"bag-Small", Loc::T("shell.match.no-bag"),
                Loc::F("shell.match.small-bag-limit", BagRules::SmallBagsPerDay), true};
    if (preview.KingBagHeld)
        return {"bag-King", BagRules::DisplayName(app::BagType::King), Loc::T("shell.match.king-waits")};
    return {"coin", Loc::F("shell.match.slots-coins", preview.SlotsFullCredits), Loc::T("shell.match.slots-full")};
}

} // namespace

// ---- The sheet

void MatchSheet::ShowFixture(const std::string& id) {
    // Build ignores its own id parameter and reads _fixture, so the id has to be stored before the
    // sheet opens. PreviewFromCareer is also noted first, while the destination still tells where
    // the player came from.
    _fixture = id;
    Shell.Navigation.PreviewFromCareer = Shell.Session().Destination() == AppDestination::Career;
    Shell.OpenSheet("Match");
}

void MatchSheet::Build(const std::string& /*id*/) {
    const auto profile = Shell.Profile();
    const app::CareerFixture* fixture = CareerCatalog::Find(_fixture);
    // An id that the catalog does not know falls back to the next fixture of the career. If there
    // is none either, no sheet is built and the player is sent home.
    if (!fixture) fixture = CareerCatalog::NextFixture(*profile);
    if (!fixture) return Shell.GoTo(AppDestination::Home);

    Element& sheet = Ui.Sheet("match-sheet", CareerCatalog::Opponent(fixture->OpponentId).DisplayName);
    AddRival(sheet, *fixture);
    // Goals and bags go into the scrolling list, while the rival and the play button are added to
    // the sheet itself and stay in place when the list scrolls.
    auto& list = sheet.Add<engine::menu::ScrollView>("#match-detail.scroll").Content();
    const app::RewardPreview preview = app::ProgressionService::PreviewRewards(
        *profile, app::AppMatchMode::Career, fixture->Id, ApplicationShell::LocalDay(), false);
    AddGoals(list, *fixture, preview, *profile);
    AddBags(list, preview);
    AddPlay(sheet, *fixture, *profile);
}

// Relies on the sheet having been built with a ".sheet-head" whose first child is the title; both
// are used without a check.
void MatchSheet::AddRival(Element& sheet, const app::CareerFixture& fixture) {
    Element& head = *sheet.Find(".sheet-head");
    const std::string where =
        Loc::F("shell.match.where", CareerCatalog::LeagueName(fixture), CareerCatalog::RoundText(fixture.Id));
    // The name moves from the head to the crest, and makes room for the occasion.
    const std::shared_ptr<Element> name = head.Children().front();
    // The shared pointer holds the title element while it changes parents, so the same label lives
    // on under the crest instead of a second one being made.
    name->SetName("match-rival");
    Element& row = AppVisuals::Row(sheet, "match-rival-row");
    row.Add<AppArt>({}, "crest-" + fixture.OpponentId);
    Element& words = row.Add(".match-rival-words");
    words.Add(name);
    // The occasion goes in at index 0, the place that the name has just left, so it leads whatever
    // else the head holds.
    head.Insert(0, engine::menu::Make<Label>(".copy.nav-eyebrow.sheet-eyebrow", Loc::Upper(where)));
    // The identity line is left out for an opponent without a team in the catalog. Otherwise the
    // translated text is used, with the team's own text as the fallback.
    if (const gameplay::TeamDefinition* team = gameplay::TeamCatalog::Find(fixture.OpponentId))
        AppVisuals::Text(words, Loc::TOr("league.identity." + team->Id(), team->Identity()), false)
            .AddClass("match-identity");
}

void MatchSheet::AddGoals(Element& list, const app::CareerFixture& fixture, const app::RewardPreview& preview,
                          const app::ProfileData& profile) {
    const CareerStars earned = CareerObjectives::Stars(profile, fixture.Id);
    AppVisuals::Text(list, Loc::T("shell.match.goals"), false).AddMarks(".nav-eyebrow.sheet-eyebrow");
    Element& goals = list.Add("#match-goals.match-goals");
    for (const CareerStars star : {CareerStars::Win, CareerStars::Margin, CareerStars::Tactical}) {
        // Stars are bit flags, so one value holds all that the player has earned here. With Win
        // and Margin set, masking with Tactical gives None, and that goal alone is shown as open.
        const bool isEarned = (earned & star) != CareerStars::None;
        const auto [goal, note] = SplitNote(CareerObjectives::Describe(star, fixture.OpponentId));
        AddGoal(goals, goal, note, isEarned, PayOf(star, isEarned, preview));
    }
}

void MatchSheet::AddBags(Element& list, const app::RewardPreview& preview) {
    MatchBagRow(list, BagForWin(preview));
    // The practice bag is an extra row below the one for a win and does not replace it.
    if (preview.GrantsPracticeBag)
        MatchBagRow(list, {"bag-Practice", Loc::T("shell.match.practice-bag"), Loc::T("shell.match.after-this-match")});
}

void MatchSheet::AddPlay(Element& sheet, const app::CareerFixture& fixture, const app::ProfileData& profile) {
    const std::string rival = Loc::UpperName(CareerCatalog::Opponent(fixture.OpponentId).DisplayName);
    const std::string title =
        profile.HasCheckpoint ? Loc::T("shell.match.resume-saved") : Loc::F("shell.match.play", rival);
    // The id is copied into the button's action, because the press comes long after the fixture
    // reference of this call is gone. A saved match keeps the button enabled even for a fixture
    // that is not available, since the press then leads to the saved match and does not start this
    // one.
    Ui.NavigationPrimary(sheet, "#start-match", title, [this, id = fixture.Id] {
          PlayFixture(id);
      }).SetEnabled(profile.HasCheckpoint || CareerCatalog::IsAvailable(profile, fixture.Id));
}

// ---- Into the match

void MatchSheet::PlayFixture(const std::string& id) {
    // The id is captured by value, so the action does not depend on the caller's string if the
    // break ends later.
    Shell.Ads().AtBreak([this, id] { PlayFixtureNow(id); });
}

void MatchSheet::PlayFixtureNow(const std::string& id) {
    // The profile is read here, after the break, so the choice below rests on its state at that
    // moment.
    const auto profile = Shell.Profile();
    const auto start = [this, id] { Shell.Session().StartCareer(id); };
    // A saved match comes before everything else, so it is never replaced by a new start from
    // here. A pending result is acknowledged first and gets the start as its follow-up action;
    // only without either does the match start directly.
    if (profile->HasCheckpoint)
        Shell.GoTo(AppDestination::Home);
    else if (profile->HasPendingResult)
        Shell.Session().AcknowledgeResult(AppDestination::Career, start);
    else
        start();
}

} // namespace presentation
