/*
 * Draws the career ladder for one league at a time: its head with progress, the card for what
 * comes next, its fixtures, and rows leading to the other leagues. LeagueInView picks the league
 * from the player's choice or the next fixture, and Build passes it with one profile to all the
 * parts, so they agree. Choosing another league only stores the choice and renders again. Whether
 * something is cleared, open or next is asked of CareerCatalog each time and isn't kept here.
 */
#include "presentation/screens/career/CareerScreen.h"

#include <array>
#include <string>

#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerObjectives.h"
#include "app/profile/career/CareerRestart.h"
#include "base/Lists.h"
#include "engine/menu/ScrollView.h"
#include "gameplay/core/OpponentProfile.h"
#include "presentation/screens/career/CareerAgain.h"
#include "presentation/screens/career/CareerCards.h"
#include "presentation/screens/career/MatchSheet.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::CareerCatalog;
using app::CareerObjectives;
using app::CareerRestart;
using app::CareerStars;

namespace {

constexpr float SmallestLeagueName = 20.0f;
constexpr float LockedCrest = 0.6f;
// The opacity for the trophy of a league not yet won in the rows of other leagues.
constexpr float TrophyToWin = 0.45f;

// Compares addresses, not ids, so the fixture must be the catalogue's own object; a copy would
// never match. When no fixture is left the answer is no for all.
bool IsNext(const app::ProfileData& profile, const app::CareerFixture& fixture) {
    return CareerCatalog::NextFixture(profile) == &fixture;
}

// The first league is open from the start, and testing for it first keeps league - 1 from becoming
// -1. A later one needs the league before it complete and must not be marked as coming soon.
bool LeagueReached(const app::ProfileData& profile, int league) {
    return league == 0 || (!CareerCatalog::ComingSoon(league) && CareerCatalog::ChapterComplete(profile, league - 1));
}

// Adds up the stars of all fixtures, cleared or not. With 10 fixtures of 3 stars, 17 earned ones
// give "★ 17 / 30".
std::string StarsOfLeague(const app::ProfileData& profile, int league) {
    int stars = 0;
    for (const app::CareerFixture* fixture : CareerCatalog::FixturesOf(league))
        stars += CareerObjectives::Count(CareerObjectives::Stars(profile, fixture->Id));
    const int all = CareerObjectives::StarsPerFixture * CareerCatalog::FixtureCount(league);
    return "★ " + std::to_string(stars) + " / " + std::to_string(all);
}

// An uncleared fixture is either next or still coming up. A cleared one shows its best score and
// the goals left: with 2 of 3 stars, 1 is left.
std::string NoteOf(const app::ProfileData& profile, const app::CareerFixture& fixture) {
    if (!CareerCatalog::IsCleared(profile, fixture))
        return Loc::T(IsNext(profile, fixture) ? "league.fixture.up-next" : "league.fixture.coming-up");
    // A fixture can be cleared without a record; then the note says it is completed and gives no
    // score.
    const app::FixtureRecordData* record = CareerObjectives::FindRecord(profile, fixture.Id);
    const int left =
        CareerObjectives::StarsPerFixture - CareerObjectives::Count(CareerObjectives::Stars(profile, fixture.Id));
    return (record ? Loc::F("league.fixture.won", record->BestUserScore, record->BestOpponentScore)
                   : Loc::T("league.fixture.completed")) +
           " · " + (left > 0 ? Loc::P("league.fixture.goals-left", left, left) : Loc::T("league.fixture.all-goals"));
}

// Only for leagues that aren't reached, so league is at least 1 and the one before it exists.
// After a restart the text names that league, instead of using the one written for the first run.
std::string WhatOpens(const app::ProfileData& profile, int league) {
    if (CareerCatalog::ComingSoon(league)) return Loc::T("league.coming-soon");
    if (profile.CareerRuns > 0) return Loc::F("league.opens-again", CareerCatalog::LeagueName(league - 1));
    return Loc::T("league.opens-with." + CareerCatalog::ChapterId(league - 1));
}

void AddWords(engine::menu::Element& row, std::string_view name, std::string_view note) {
    engine::menu::Element& words = row.Add(".career-fixture-words").SetPickable(false);
    AppVisuals::Text(words, name, true);
    AppVisuals::Text(words, note, false).AddClass("career-fixture-note");
}

void AddArrow(engine::menu::Element& row) { AppVisuals::Text(row, "›", false).AddClass("career-fixture-arrow"); }
void AddLock(engine::menu::Element& row) { row.Add<AppArt>(".career-fixture-lock", "lock"); }

// The star's place tells which goal it stands for, so the order is fixed and gaps stay visible:
// Win and Tactical without Margin give filled, open, filled.
void AddStars(engine::menu::Element& row, const std::string& fixture, CareerStars earned) {
    engine::menu::Element& stars = row.Add(".career-bank-stars").SetName("stars-" + fixture).SetPickable(false);
    for (const CareerStars star : {CareerStars::Win, CareerStars::Margin, CareerStars::Tactical})
        stars.Add((earned & star) != CareerStars::None ? ".nav-banked-star" : ".nav-open-star").SetPickable(false);
}

engine::menu::Element& AddSection(engine::menu::Element& list, std::string_view title) {
    engine::menu::Element& section = AppVisuals::Row(list, "career-between").AddClass("career-section");
    AppVisuals::Text(section, title, true).AddClass("career-section-title");
    return section;
}

} // namespace

// A stored choice counts only while that league is reached. If it isn't, the choice is passed over
// but not erased, and the next fixture decides.
int CareerScreen::LeagueInView(const app::ProfileData& profile) const {
    if (_chosenLeague && LeagueReached(profile, *_chosenLeague)) return *_chosenLeague;
    const app::CareerFixture* next = CareerCatalog::NextFixture(profile);
    // With no fixture left to play, the last league is shown.
    return next ? CareerCatalog::LeagueOf(*next) : CareerCatalog::MaxLeague;
}

void CareerScreen::Build(Element& content) {
    const auto profile = Shell.Profile();
    const int inView = LeagueInView(*profile);
    Shell.Frame().Safe().AddClass("career-screen");
    Element& list = content.Add<engine::menu::ScrollView>("#career-list.career-scroll").Content();
    // Shared by the button and the shell's back action, so both ways out do the same.
    const auto goHome = [this] {
        ShowNextLeague();
        Shell.GoTo(app::AppDestination::Home);
    };
    Ui.Button(list, "#career-back.career-back", Loc::T("league.back"), goHome);
    Shell.Frame().SetBackAction(goHome);
    AddHead(list, *profile, inView);
    AddWhatComesNext(list, *profile, inView);
    AddFixtures(list, *profile, inView);
    AddSection(list, Loc::T("league.other-leagues")).AddClass("apart");
    // Walks all chapters, including those still to come, and leaves out the one already shown
    // above.
    for (int league = 0; league < static_cast<int>(CareerCatalog::ChapterIds().size()); ++league)
        if (league != inView) CareerLeagueRow(list, *profile, league);
}

// ---- How far the player has come

void CareerScreen::AddHead(Element& list, const app::ProfileData& profile, int league) {
    const int clears = CareerCatalog::ChapterClears(profile, league), count = CareerCatalog::FixtureCount(league);
    Element& head = AppVisuals::Row(list, "career-head");
    Element& words = head.Add(".career-head-words");
    Label& name = AppVisuals::Text(words, CareerCatalog::LeagueName(league), true);
    name.AddClass("career-title").SetPickable(false);
    AppVisuals::ShrinkToFit(name, SmallestLeagueName);
    Element& counts = AppVisuals::Row(words, "career-progress-counts");
    AppVisuals::Text(counts, Loc::F("league.wins", clears, count), false).AddClass("career-wins");
    AppVisuals::Text(counts, StarsOfLeague(profile, league), false).AddClass("career-stars");
    // Empty while past careers have brought no rival bonus; then no label is added.
    if (const std::string harder = CareerAgain::RestartLine(profile); !harder.empty())
        AppVisuals::Text(words, harder, false).AddClass("career-rivals-stronger");
    CareerAgain::TitleCount(head.Add<AppArt>(".career-cup", "trophy"), CareerRestart::Titles(profile, league));

    Element& bar = AppVisuals::Row(list, "career-segbar").SetName("career-progress");
    Element& segments = AppVisuals::Row(bar, "career-segs");
    // One segment per fixture, in the catalogue's order. The number beside the bar counts cleared
    // fixtures, such as "3/10".
    for (const app::CareerFixture* fixture : CareerCatalog::FixturesOf(league)) {
        const bool isCleared = CareerCatalog::IsCleared(profile, *fixture);
        segments.Add(".career-seg").SetClass("won", isCleared).SetClass("now", IsNext(profile, *fixture));
    }
    AppVisuals::Text(bar, std::to_string(clears) + "/" + std::to_string(count), false).AddClass("career-seg-count");
}

// The order of the tests matters. A next match in this league comes first, then the offer of a new
// career, then the line for a finished league. If none applies, nothing is added.
void CareerScreen::AddWhatComesNext(Element& list, const app::ProfileData& profile, int league) {
    const app::CareerFixture* next = CareerCatalog::NextFixture(profile);
    if (next && CareerCatalog::LeagueOf(*next) == league)
        Shell.Of<CareerCards>().CareerCurrent(list, *next);
    else if (CareerRestart::Offered(profile))
        Shell.Of<CareerCards>().CareerAgainCard(list);
    else if (CareerCatalog::ChapterComplete(profile, league))
        AppVisuals::Text(list, Loc::F("league.complete", CareerCatalog::LeagueName(league)), false)
            .AddMarks(".career-count.career-all-won");
}

// ---- Its matches, and the other leagues

void CareerScreen::AddFixtures(Element& list, const app::ProfileData& profile, int league) {
    Element& section = AddSection(list, Loc::T("league.your-fixtures"));
    // The hint to review matches makes sense only once at least one has been cleared.
    if (CareerCatalog::ChapterClears(profile, league) > 0)
        AppVisuals::Text(section, Loc::T("league.tap-to-review"), false).AddClass("career-count");
    for (const app::CareerFixture* fixture : CareerCatalog::FixturesOf(league))
        CareerFixtureRow(list, profile, *fixture);
}

// The press handler is the same for cleared and uncleared fixtures; MatchSheet gets the id, copied
// because the handler runs later.
void CareerScreen::CareerFixtureRow(Element& list, const app::ProfileData& profile, const app::CareerFixture& fixture) {
    const bool isOpen = CareerCatalog::IsAvailable(profile, fixture.Id);
    Button& row = Ui.Button(list, "#fixture-" + fixture.Id + ".career-fixture", {},
                            [this, id = fixture.Id] { Shell.Of<MatchSheet>().PlayFixture(id); });
    row.SetEnabled(isOpen).SetClass("locked", !isOpen).SetClass("next", IsNext(profile, fixture));

    // Slots start at 0 and are shown from 1 with two digits: slot 0 becomes "01", slot 9 becomes
    // "10".
    const int place = CareerCatalog::SlotOf(fixture) + 1;
    AppVisuals::Text(row, (place < 10 ? "0" : "") + std::to_string(place), true).AddClass("career-fixture-number");
    row.Add<AppArt>({}, "crest-" + fixture.OpponentId, engine::Color::White.WithAlpha(isOpen ? 1.0f : LockedCrest));
    AddWords(row, CareerCatalog::Opponent(fixture.OpponentId).DisplayName, NoteOf(profile, fixture));
    // Stars come before the other signs, so a cleared fixture shows neither arrow nor lock.
    if (CareerCatalog::IsCleared(profile, fixture))
        AddStars(row, fixture.Id, CareerObjectives::Stars(profile, fixture.Id));
    else if (isOpen)
        AddArrow(row);
    else
        AddLock(row);
}

// Also used for leagues that can't be opened yet; their rows stay visible but disabled, and say
// what opens them instead of the progress.
void CareerScreen::CareerLeagueRow(Element& list, const app::ProfileData& profile, int league) {
    const bool isOpen = LeagueReached(profile, league);
    const std::string& id = CareerCatalog::ChapterId(league);
    // The choice is stored before rendering, since LeagueInView reads it. The scroll goes back to
    // the top so that the new league's head is in view. The list must lie inside a ScrollView,
    // because the result of the search is used without a test.
    Button& row = Ui.Button(list, "#career-league-" + id + ".career-fixture.career-league", {}, [this, league, &list] {
        _chosenLeague = league;
        list.FindAbove<engine::menu::ScrollView>()->SetOffset(0.0f);
        Shell.Render();
    });
    row.SetEnabled(isOpen).SetClass("locked", !isOpen);

    // The trophy follows the earned ids and not whether the league is open, so a locked league can
    // still show a bright one.
    const bool isWon = base::Contains(profile.EarnedTrophyIds, id);
    CareerAgain::TitleCount(row.Add<AppArt>({}, "trophy", engine::Color::White.WithAlpha(isWon ? 1.0f : TrophyToWin)),
                            CareerRestart::Titles(profile, league));
    if (isOpen) {
        AddWords(row, CareerCatalog::LeagueName(league),
                 Loc::F("league.row-progress", CareerCatalog::ChapterClears(profile, league),
                        CareerCatalog::FixtureCount(league), StarsOfLeague(profile, league)));
        AddArrow(row);
    } else {
        AddWords(row, CareerCatalog::LeagueName(league), WhatOpens(profile, league));
        AddLock(row);
    }
}

} // namespace presentation
