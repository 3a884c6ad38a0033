/*
 * Draws the rival of a quick match on a turning reel and then starts the match without another
 * press. OpenQuickMatch has the session prepare a draw, ShowPreparedQuickMatch decides whether it
 * spins, and Build lays out the reel from the draw stored in the profile. Spin moves the row until
 * its time is up and hands over to Land, which shows the name and schedules the start. The rival
 * is settled before the reel moves, so the animation only reveals it. Closing the sheet stops both
 * timers, which is what cancels the match.
 */
#include "presentation/screens/career/QuickMatchSheet.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "app/profile/career/CareerCatalog.h"
#include "app/profile/matches/QuickMatchRules.h"
#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "engine/core/Time.h"
#include "gameplay/core/OpponentProfile.h"
#include "gameplay/core/TeamCatalog.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/AppVisuals.h"
#include "presentation/widgets/NavigationPaint.h"

namespace presentation {

namespace {

/// How often the reel shows every rival before it lands, and once more behind the landing.
constexpr int TurnsBefore = 5;
/// Cells beyond the last turn, so that the window's right side is never empty.
constexpr int SpareCells = 2;
// Place turns cell numbers into offsets with this width, so the cells have to be laid out at the
// same width for the reel to stop centred.
constexpr float CellWidth = 130.0f;
constexpr double SpinSeconds = 1.8;
// Sets only how often the row moves. Spin works out its progress from the clock, so a late tick
// skips ahead and does not lengthen the turn.
constexpr double SpinInterval = 16.0;
/// Milliseconds in which the drawn rival can be read, and the match still cancelled.
constexpr double LandingHold = 900.0;

std::string TraitLineOf(const std::string& rival) {
    const gameplay::TeamDefinition* team = gameplay::TeamCatalog::Find(rival);
    // A rival without a team in the catalog gets an empty line; the reel still works without it.
    if (!team) return {};
    return Loc::TOr("quick.trait." + std::string(base::NameOf(team->Trait())),
                    gameplay::TeamTraitRules::Line(team->Trait()));
}

std::string RivalNameOf(const std::string& id) { return app::CareerCatalog::Opponent(id).DisplayName; }

void AddRival(engine::menu::Element& cell, const std::string& id) {
    engine::menu::Element& crest = cell.Add(".quick-crest").SetPickable(false);
    crest.Add<AppArt>(".quick-crest-shadow", "nav-shadow-crest-" + id);
    crest.Add<AppArt>({}, "crest-" + id);
    AppVisuals::Text(cell, RivalNameOf(id), true);
}

} // namespace

void QuickMatchSheet::OpenQuickMatch() {
    // A second call while the sheet is open would prepare again under a reel that is already
    // turning.
    if (Shell.Navigation.HasSheet("Quick")) return;
    Shell.Session().PrepareQuickMatch([this](bool isNew) { ShowPreparedQuickMatch(isNew); });
}

void QuickMatchSheet::ShowPreparedQuickMatch(bool isNew) {
    // Set before the sheet opens, because Build reads it to choose between Spin and Land. A draw
    // that is not new, or a player who wants reduced motion, goes straight to the landing.
    _spins = isNew && !Shell.Profile()->Preferences.ReducedMotion;
    Shell.OpenSheet("Quick");
}

void QuickMatchSheet::StopQuickAnimation() {
    _turning.Stop();
    _start.Stop();
    _spins = false;
}

void QuickMatchSheet::Build(const std::string& /*id*/) {
    const std::string drawn = Shell.Profile()->QuickMatchDraw.OpponentId;
    // Without a prepared draw there is nothing to show, but the back action is still set so that
    // the empty sheet can be closed.
    if (Shell.Profile()->QuickMatchDraw.Id.empty()) return Shell.Frame().SetBackAction([this] { Shell.CloseSheet(); });
    Element& scrim = AddScrim();
    const Reel reel = AddReel(scrim.Add("#quick-match-sheet.quick-card"), drawn);
    if (_spins)
        Spin(scrim, reel);
    else
        Land(scrim, reel);
}

QuickMatchSheet::Element& QuickMatchSheet::AddScrim() {
    ShellFrame& frame = Shell.Frame();
    // This runs before the scrim is added to the same parent; afterwards it would disable the
    // scrim too, and with it the way to cancel.
    for (const auto& covered : frame.Safe().Children()) covered->SetEnabled(false);
    const auto cancel = [this] { Shell.CloseSheet(); };
    Element& scrim = frame.Safe().Add<Button>("#quick-cancel.scrim.quick-overlay", "", cancel);
    scrim.Add<NavigationPaint>({}, NavigationPaint::Kind::ModalStage);
    frame.SetBackAction(cancel);
    return scrim;
}

QuickMatchSheet::Reel QuickMatchSheet::AddReel(Element& card, const std::string& drawn) {
    const std::vector<std::string> rivals = app::QuickMatchRules::AvailableOpponents(*Shell.Profile());
    const int count = static_cast<int>(rivals.size());
    const int place = static_cast<int>(std::ranges::find(rivals, drawn) - rivals.begin());

    // With 4 rivals and the drawn one at index 2, the landing is cell 2 + 5 * 4 = 22. The row then
    // has 6 * 4 + 2 = 26 cells, and cell 22 shows rival 22 % 4 = 2, the drawn one. Even the last
    // possible landing, cell 23, keeps two cells to its right.
    const int landing = place + TurnsBefore * count;

    Element& window = card.Add(".quick-reel-band").Add("#quick-reel.quick-reel-window");
    Element& row = window.Add(".quick-reel-row");
    for (int cell = 0; cell < (TurnsBefore + 1) * count + SpareCells; ++cell) {
        Element& team = row.Add(".quick-reel-team");
        // Who is the only one comes alone.
        if (count > 1 || cell == landing) AddRival(team, rivals[static_cast<std::size_t>(cell % count)]);
    }
    window.Add<NavigationPaint>({}, NavigationPaint::Kind::ReelEdges);
    window.Add(".quick-selection").SetPickable(false);

    Label& rival = AppVisuals::Text(card, {}, true);
    rival.AddMarks("#quick-rival.quick-rival");
    Label& trait = AppVisuals::Text(card, {}, false);
    trait.AddClass("quick-trait");
    return {row, rival, trait, RivalNameOf(drawn), TraitLineOf(drawn), landing};
}

void QuickMatchSheet::Reel::Place(float cell) const {
    // The row starts at the middle of the window and is pulled left by the cells before the wanted
    // one plus half a cell, which centres it. Cell 0 gives -65 and cell 22 gives -2925. Fractions
    // are allowed and place the row between two cells.
    Row.Set(&Style::Left, engine::menu::Percent(50)).Set(&Style::MarginLeft, -CellWidth * (cell + 0.5f));
}

void QuickMatchSheet::Spin(Element& scrim, const Reel& reel) {
    reel.Rival.SetText(Loc::T("quick.finding-rival"));
    reel.Place(0.0f);
    _turning = scrim.Every(SpinInterval, [this, &scrim, reel, start = engine::Time::Real()] {
        // Cleared on the first tick, so a rebuild of the sheet from then on lands at once and does
        // not spin again.
        _spins = false;
        const auto share = static_cast<float>((engine::Time::Real() - start) / SpinSeconds);
        if (share < 1.0f) {
            // The cube of the remaining share makes the reel start fast and slow down towards the
            // end. After half the time, left is 0.5 and the reel has covered 1 - 0.125 = 0.875 of
            // the way, cell 19.25 of 22.
            const float left = 1.0f - base::Clamp01(share);
            return reel.Place((1.0f - left * left * left) * static_cast<float>(reel.Landing));
        }
        // The landing works on its own copy, because the captured reel belongs to the timer's
        // action, which is stopped on the next line.
        const Reel landed = reel;
        _turning.Stop();
        Land(scrim, landed);
    });
}

void QuickMatchSheet::Land(Element& scrim, const Reel& reel) {
    // Places the row on the exact cell, both for a reel that never turned and for one whose last
    // tick stopped just short.
    reel.Place(static_cast<float>(reel.Landing));
    reel.Rival.SetText(reel.RivalName);
    reel.Trait.SetText(reel.TraitLine);
    // The schedule is kept in _start so that closing the sheet during the hold can stop it before
    // the match begins.
    _start = scrim.After(LandingHold, [this] {
        StopQuickAnimation();
        Shell.Session().StartPreparedQuickMatch();
    });
}

} // namespace presentation
