/*
 * Builds the list of gestures, each with a symbol, a title and a rule, and ends it with one
 * button. That button depends on how the player got here: it starts the warm-up, returns to the
 * settings or returns to the pause.
 */
#include "presentation/screens/pages/HelpScreen.h"

#include <array>
#include <utility>

#include "presentation/screens/pages/PageBlocks.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/training/directors/WarmUpDirector.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

namespace {

/// The end of each text's key, and its symbol.
constexpr std::array<std::pair<std::string_view, std::string_view>, 6> Gestures{{{"serve", "serve"},
                                                                                 {"pass", "receive"},
                                                                                 {"set", "set"},
                                                                                 {"spike", "attack"},
                                                                                 {"block", "wall"},
                                                                                 {"free-ball", "ball"}}};

} // namespace

void HelpScreen::Build(Element& content) {
    PageBlocks page(Shell);
    page.RefinedPage("help");
    Shell.Frame().Safe().AddClass("help-screen");
    page.PreferenceIntro(content, Loc::T("help.intro"), {}, {});
    AppVisuals::Text(content, Loc::T("help.guide"), false).AddClass("preference-section-title");
    // One word gives both text keys: "free-ball" reads "help.free-ball" for the title and
    // "help.free-ball.rule" for the rule. The symbol is a separate name, as "pass" is drawn with
    // "receive", so a new gesture needs two texts and a symbol.
    for (const auto& [gesture, symbol] : Gestures) {
        const std::string key = "help." + std::string(gesture);
        Element& row = AppVisuals::Row(content, "help-gesture");
        AppVisuals::Row(row, "help-gesture-mark").Add<AppArt>({}, symbol, AppVisuals::Rgb(0xFFD23F));
        Element& words = AppVisuals::Row(row, "help-gesture-copy");
        AppVisuals::Text(words, Loc::T(key), true).AddClass("help-gesture-title");
        AppVisuals::Text(words, Loc::T(key + ".rule"), false).AddClass("help-gesture-rule");
    }
    // Practice is offered when the session has no runner, so it can't start over a match that is
    // under way. With a runner, the overlay's name tells whether the page was opened from the
    // settings or from the pause.
    if (!Shell.Session().Runner())
        Ui.Primary(content, "#help-warm-up", Loc::T("help.practice"), [this] {
            // The overlay is closed first, so the warm-up does not begin with this page still set
            // as the open one.
            Shell.OpenOverlay({});
            Shell.WarmUp().Begin();
        });
    else if (Shell.Navigation.Overlay == "SettingsHelp")
        Ui.Primary(content, "#help-back", Loc::T("preferences.back"), [this] { Shell.BackToSettings(); });
    else
        Ui.Primary(content, "#help-back", Loc::T("help.back-to-pause"), [this] { Shell.Back(); });
}

} // namespace presentation
