/*
 * Lays out the settings section by section, in the order in which Build calls the Add methods.
 * Rows show the present value and open an overlay by its name, while switches and sliders save in
 * place through PageBlocks. Each section makes its own PageBlocks, which holds nothing but a
 * reference to the shell. While the session has a runner, the rows for difficulty and About are
 * left out.
 */
#include "presentation/screens/pages/SettingsScreen.h"

#include "app/profile/matches/TimingLevels.h"
#include "base/EnumNames.h"
#include "engine/platform/Platform.h"
#include "presentation/ball_and_cameras/cameras/CameraPreferences.h"
#include "presentation/screens/pages/PageBlocks.h"
#include "presentation/screens/pages/PreferenceWords.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/sound/MusicCatalog.h"
#include "presentation/text/Loc.h"
#include "presentation/text/PhoneLanguages.h"
#include "presentation/widgets/AppVisuals.h"
#include "presentation/widgets/PhoneText.h"

namespace presentation {

using app::PlayerPreferences;

namespace {

// An empty language means that the player has chosen none: the phone's own language is then named,
// inside a phrase that says so. A chosen one is shown by its name alone.
std::string LanguageInUse(const PlayerPreferences& preferences) {
    if (!preferences.Language.empty()) return PhoneLanguages::NativeName(preferences.Language);
    return Loc::F("language.phone.value", PhoneLanguages::NativeName(PhoneText::PhoneLocale()));
}

} // namespace

void SettingsScreen::Build(Element& content) {
    PageBlocks page(Shell);
    // Other pages lead back to this one, so it drops the look of a sub page.
    Shell.Frame().Safe().RemoveClass("sub-page");
    page.RefinedPage("settings");
    page.PreferenceIntro(content, Loc::T("settings.title"), Loc::T("settings.intro"), {});
    page.SettingsRow(
        page.SettingsSection(content, Loc::T("settings.section.general")), "#settings-language",
        Loc::T("settings.language"), LanguageInUse(Shell.Profile()->Preferences),
        [this] { Shell.OpenOverlay("Language"); }, "globe");
    AddGameplay(content);
    AddSound(content);
    AddCamera(content);
    AddHelp(content);
    // Has to follow all sections, since the last row can differ: with a runner, the help section
    // ends with how to play, because About is missing.
    page.FinishPreferenceGroups();
    AppVisuals::Text(content, Loc::F("settings.footnote", engine::Platform::Current().Version), false)
        .AddClass("preference-footnote");
}

void SettingsScreen::AddGameplay(Element& content) {
    PageBlocks page(Shell);
    const auto profile = Shell.Profile();
    Element& group = page.SettingsSection(content, Loc::T("settings.section.gameplay"));
    // With a runner the timing level cannot be reached from this list. The controls below stay
    // open to the player at all times.
    if (!Shell.Session().Runner())
        page.SettingsRow(
            group, "#open-difficulty", Loc::T("settings.difficulty.row"),
            app::TimingLevels::Label(app::TimingLevels::Of(*profile, app::AppMatchMode::Exhibition, {})),
            [this] { Shell.OpenOverlay("Difficulty"); }, "stopwatch");
    page.SettingsRow(
        group, "#open-controls", Loc::T("settings.controls.row"),
        PreferenceWords::Controls(ControlStyles::Of(profile->Preferences)), [this] { Shell.OpenOverlay("Controls"); },
        "finger");
}

void SettingsScreen::AddSound(Element& content) {
    PageBlocks page(Shell);
    // Kept in a local for the whole method, because `now` refers into it.
    const auto profile = Shell.Profile();
    const PlayerPreferences& now = profile->Preferences;
    Element& group = page.SettingsSection(content, Loc::T("settings.section.sound"));
    // The setters capture nothing. They receive the preferences to write to at the time of the
    // save, so nothing read while building is written back.
    page.Preference(
        group, Loc::T("settings.sound"), now.Sound, [](PlayerPreferences& to, bool on) { to.Sound = on; },
        Loc::T("settings.sound.note"));
    // Volumes and music style are shown only while sound is on. Preference renders again after
    // each change, so they come and go with the switch; hiding them leaves their stored values as
    // they are.
    if (now.Sound) {
        page.Volume(group, "#volume-music", Loc::T("settings.music"), now.MusicVolume,
                    [](PlayerPreferences& to, float volume) { to.MusicVolume = volume; });
        page.Volume(group, "#volume-effects", Loc::T("settings.effects"), now.EffectsVolume,
                    [](PlayerPreferences& to, float volume) { to.EffectsVolume = volume; });
        page.SettingsRow(group, "#open-music", Loc::T("settings.music-style"),
                         MusicCatalog::Resolve(now.MusicStyle).DisplayName(), [this] { Shell.OpenOverlay("Music"); });
    }
    // Stands outside the condition, so haptics can be set with the sound off. It is also the last
    // row of the group in both cases.
    page.Preference(
        group, Loc::T("settings.haptics"), now.Haptics, [](PlayerPreferences& to, bool on) { to.Haptics = on; },
        Loc::T("settings.haptics.touch-note"));
}

void SettingsScreen::AddCamera(Element& content) {
    PageBlocks page(Shell);
    Element& group = page.SettingsSection(content, Loc::T("settings.section.camera"));
    // The view comes from CameraPreferences, the same source that the camera page uses for its
    // mark, while reduced motion below is read from the profile.
    page.SettingsRow(
        group, "#open-camera", Loc::T("settings.camera.row"), PreferenceWords::Camera(CameraPreferences::LoadView()),
        [this] { Shell.OpenOverlay("Camera"); }, "camera");
    page.Preference(
        group, Loc::T("settings.reduced-motion"), Shell.Profile()->Preferences.ReducedMotion,
        [](PlayerPreferences& to, bool on) { to.ReducedMotion = on; }, Loc::T("settings.reduced-motion.movement-note"));
}

void SettingsScreen::AddHelp(Element& content) {
    PageBlocks page(Shell);
    Element& group = page.SettingsSection(content, Loc::T("settings.section.help"));
    // The empty value leaves out the text at the row's end; the chevron stays.
    page.SettingsRow(
        group, "#open-help-settings", Loc::T("settings.how-to-play"), {}, [this] { Shell.OpenOverlay("SettingsHelp"); },
        "help");
    if (!Shell.Session().Runner())
        page.SettingsRow(
            group, "#open-about", Loc::T("settings.about"), {}, [this] { Shell.OpenOverlay("About"); }, "privacy");
}

} // namespace presentation
