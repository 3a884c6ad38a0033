/*
 * Lays a sheet over the court after a warm-up, with one way on and one way to repeat. Whether the
 * warm-up was part of the training decides where the way on leads and which of the two gets the
 * primary key.
 */
#include "presentation/screens/career/WarmUpSummary.h"

#include <functional>

#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/training/directors/TrainingDirector.h"
#include "presentation/training/directors/WarmUpDirector.h"

namespace presentation {

namespace {

/// Below the sheet's ground and its handle.
constexpr std::size_t AboveHead = 2;

} // namespace

void WarmUpSummary::Build(Element& content) {
    content.AddMarks(".nav-screen.pause-screen");
    // Read once and copied into the handler, so the way on matches the keys that were built even
    // if the state changes while the sheet is open.
    const bool leadsToMatch = Shell.Training().WarmingUp();
    const std::function<void()> again = [this] { Shell.WarmUp().Again(); };
    const std::function<void()> goOn = [this, leadsToMatch] {
        if (leadsToMatch)
            Shell.Training().FirstMatch();
        else
            Shell.WarmUp().Leave();
    };

    // The sheet itself gets the same handler as the key that goes on.
    Element& sheet = Ui.Sheet("warm-up-summary", Loc::T("warm-up.done.title"), goOn);
    sheet.Insert(AboveHead,
                 engine::menu::Make<Label>(".copy.nav-eyebrow.sheet-eyebrow", Loc::T("warm-up.done.eyebrow")));
    AppVisuals::Text(sheet, Loc::T("warm-up.done.words"), false).AddClass("warm-up-done-words");
    if (leadsToMatch) {
        Ui.NavigationPrimary(sheet, "#warm-up-first-match", Loc::T("warm-up.first-match"), goOn);
        Ui.TextLink(sheet, "#warm-up-again", Loc::T("warm-up.again-link"), again);
    } else {
        // Outside the training the roles are swapped: repeating is the main key and leaving is the
        // link.
        Ui.NavigationPrimary(sheet, "#warm-up-again", Loc::T("warm-up.again"), again);
        Ui.TextLink(sheet, "#warm-up-done", Loc::T("warm-up.done"), goOn);
    }
}

} // namespace presentation
