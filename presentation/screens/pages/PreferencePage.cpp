/*
 * One class serves three pages: Build reads the open overlay and turns it into a key, which
 * selects the texts, the choices and the closing note. It leaves the given content alone and fills
 * the list that the frame's header call returns. Timing levels and control styles are saved in the
 * profile, while the camera view goes through CameraPreferences and the live camera director. Each
 * list marks the value that was in use when it was built.
 */
#include "presentation/screens/pages/PreferencePage.h"

#include <array>

#include "presentation/ball_and_cameras/cameras/CameraPreferences.h"
#include "presentation/screens/pages/PageBlocks.h"
#include "presentation/screens/pages/PreferenceWords.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"

namespace presentation {

using app::TimingLevel;
using app::TimingLevels;
using StillView = LiveCameraDirector::StillView;

void PreferencePage::Build(Element& /*content*/) {
    PageBlocks page(Shell);
    const std::string& open = Shell.Navigation.Overlay;
    // "Difficulty" becomes "difficulty", and so the title key "preferences.difficulty.page". Any
    // overlay other than the first two gets the camera page.
    const std::string key = open == "Difficulty" ? "difficulty" : open == "Controls" ? "controls" : "camera";
    Element& list = Shell.Frame().Header(Loc::T("preferences." + key + ".page"), [this] { Shell.BackToSettings(); });
    Shell.Frame().ShowError(list);
    Shell.Frame().SubPage();
    // Comes after Header, because it looks for the header and the list in the frame.
    page.RefinedPage(key);
    const auto addIntro = [&](std::string_view symbol) {
        page.PreferenceIntro(list, Loc::T("preferences." + key + ".title"), Loc::T("preferences." + key + ".copy"),
                             symbol);
    };
    // Holds a text key and not the text. A view is enough, as each key is a literal that lives as
    // long as the program.
    std::string_view note;
    if (key == "difficulty") {
        addIntro("stopwatch");
        AddLevels(list);
        note = "preferences.difficulty.applies";
    } else if (key == "controls") {
        addIntro("finger");
        AddControls(list);
        note = "preferences.controls.practice";
    } else {
        addIntro("camera");
        AddCameras(list);
        note = "preferences.camera.reduced-motion";
    }
    AppVisuals::Text(list, Loc::T(note), false).AddClass("preference-note");
    Ui.Primary(list, "#back-to-settings", Loc::T("preferences.back"), [this] { Shell.BackToSettings(); });
}

void PreferencePage::AddLevels(Element& list) {
    // Asks for the level of an exhibition with the same arguments as the difficulty row in the
    // settings, so that row and this mark agree.
    const TimingLevel now = TimingLevels::Of(*Shell.Profile(), app::AppMatchMode::Exhibition, {});
    for (const TimingLevel level : {TimingLevel::Relaxed, TimingLevel::Standard, TimingLevel::Sharp})
        PageBlocks(Shell).PreferenceChoice(
            list, "#timing-level-" + std::string(base::NameOf(level)), TimingLevels::Label(level),
            PreferenceWords::LevelNote(level), level == now, [this, level] {
                Shell.Save([level](app::ProfileData& profile) { TimingLevels::Choose(profile.Preferences, level); });
            });
}

// A style is a plain number. Its name from ControlStyles goes into the button's id and the text
// keys, so the order of the list can change without touching either.
void PreferencePage::AddControls(Element& list) {
    const std::int32_t now = ControlStyles::Of(Shell.Profile()->Preferences);
    for (const std::int32_t style : ControlStyles::InOrder)
        PageBlocks(Shell).PreferenceChoice(
            list, "#settings-controls-" + std::string(ControlStyles::Name(style)), PreferenceWords::Controls(style),
            PreferenceWords::ControlsNote(style), style == now, [this, style] {
                // The profile changes first; the callback then applies the style to the session
                // and builds the page again, which moves the mark.
                Shell.Save([style](app::ProfileData& profile) { profile.Preferences.ControlStyle = style; },
                           [this] {
                               Shell.Session().ApplyPreferences();
                               Shell.Render();
                           });
            });
}

// The view is not part of the profile edits here, so there is no Shell.Save: it is loaded and
// stored through CameraPreferences alone.
void PreferencePage::AddCameras(Element& list) {
    const StillView now = CameraPreferences::LoadView();
    for (const StillView view : {StillView::Standard, StillView::Mixed, StillView::Action})
        PageBlocks(Shell).PreferenceChoice(list, "#settings-camera-" + std::string(base::NameOf(view)),
                                           PreferenceWords::Camera(view), PreferenceWords::CameraNote(view),
                                           view == now, [this, view] {
                                               // Stored before Render, because the new build asks
                                               // LoadView which choice to mark. The director's
                                               // shared View is set as well, so that it holds the
                                               // new view without loading it.
                                               CameraPreferences::StoreView(view);
                                               LiveCameraDirector::View = view;
                                               Shell.Render();
                                           });
}

} // namespace presentation
