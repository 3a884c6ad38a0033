/*
 * Offers the music styles of the catalog as choices and marks the one in use. A tap writes the
 * style's id into the profile; the save's callback then has the session apply it and draws the
 * screen anew, which moves the mark.
 */
#include "presentation/screens/pages/MusicSettingsScreen.h"

#include "presentation/screens/pages/PageBlocks.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/sound/MusicCatalog.h"
#include "presentation/text/Loc.h"

namespace presentation {

void MusicSettingsScreen::Build(Element& content) {
    PageBlocks page(Shell);
    page.RefinedPage("music");
    page.PreferenceIntro(content, Loc::T("music.intro.title"), Loc::T("music.intro.copy"), "sound");
    // The stored style goes through the catalog first, so the mark follows the style that it
    // settles on and not the stored text.
    const std::string_view now = MusicCatalog::Resolve(Shell.Profile()->Preferences.MusicStyle).Id();
    for (const MusicStyle& style : MusicCatalog::All()) {
        // The callbacks run after this loop has ended, so they keep an id of their own.
        const std::string id(style.Id());
        page.PreferenceChoice(content, "#music-" + id, style.DisplayName(), style.Note(), id == now, [this, id] {
            Shell.Save([id](app::ProfileData& profile) { profile.Preferences.MusicStyle = id; },
                       [this] {
                           Shell.Session().ApplyPreferences();
                           Shell.Render();
                       });
        });
    }
    AppVisuals::Text(content, Loc::T(Shell.Session().Runner() ? "music.match-note" : "music.menu-note"), false)
        .AddClass("preference-note");
    Ui.Primary(content, "#back-to-settings", Loc::T("preferences.back"), [this] { Shell.BackToSettings(); });
}

} // namespace presentation
