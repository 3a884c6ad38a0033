/*
 * Builds the settings page: a fixed header above a scrolling list of sections. Rows, switches and
 * sliders share the list, and the switches and sliders work: their callbacks update the thumb's
 * track or the percentage beside them. The values are samples that nothing here stores, so a page
 * built anew starts from them again.
 */
#include "engine/menu/Slider.h"
#include "engine/menu/Toggle.h"
#include "tools/gallery/pages/Pages.h"
#include "tools/gallery/pages/Samples.h"

using namespace engine::menu;

namespace gallery {
namespace {

// An empty `art` or `value` leaves that part out, since null children are skipped. The picture is
// chosen with `?:`, so no drawing is made for an empty name.
Piece Row(const std::string& name, std::string_view label, std::string_view value, std::string_view art) {
    return Key("#" + name + ".setting-row",
               {art.empty() ? nullptr : Art(art), Copy(label, ".setting-name"),
                If(!value.empty(), Copy(value, ".setting-value")), Title("›", ".setting-chevron")});
}

// `show` is called once by hand to draw the starting state, then handed to the toggle for later
// changes. It holds a share of the track, so the track lives as long as the callback.
Piece Switch(std::string_view label, bool isOn, std::string_view note) {
    const Piece track = Box(".supporting-switch", {Box(".supporting-thumb")});
    const auto show = [track](bool value) { track->SetClass("on", value); };
    show(isOn);
    return With(Make<Toggle>(".toggle.noted.supporting-toggle", Samples::Of(label), isOn, show),
                {track, Copy(note, ".supporting-toggle-note")});
}

// The slider counts in tenths from 0 to 10, and the label shows them as percent: 6 reads "60%". As
// with the switch, the first call sets the text before any change.
Piece Volume(const std::string& name, std::string_view label, int tenths) {
    const auto percent = Make<Label>(".copy.volume-value");
    const auto show = [percent](int value) { percent->SetText(std::to_string(value * 10) + "%"); };
    show(tenths);
    return With(Make<Slider>("#" + name + ".volume", Samples::Of(label), 0, 10, tenths, show), {percent});
}

// The last row is marked through `back()`, so `rows` must not be empty and must not end in a null
// piece.
Piece Section(std::string_view title, const Pieces& rows) {
    rows.back()->AddClass("final-row");
    return Box(".settings-section", {Copy(title, ".preference-section-title"), Box(".preferences-group", rows)});
}

Pieces Sections() {
    return {Box(".preference-heading", {Title("Play your way", ".preference-title")}),
            Copy("Every change is saved at once.", ".preference-intro"),
            Section("GENERAL", {Row("settings-language", "Language", "Phone · English", "globe")}),
            Section("GAMEPLAY", {Row("open-difficulty", "Timing", "Standard", "stopwatch"),
                                 Row("open-controls", "Controls", "Taps and swipes", "finger")}),
            Section("SOUND AND TOUCH",
                    {Switch("Sound", true, "Music, crowd and whistle"), Volume("volume-music", "Music", 6),
                     Volume("volume-effects", "Effects", 8), Row("open-music", "Music style", "Evening", ""),
                     Switch("Vibration", false, "A short pulse on every touch")}),
            Section("CAMERA", {Row("open-camera", "Camera", "Mixed", "camera"),
                               Switch("Reduced motion", false, "Calmer camera and menus")}),
            Section("HELP", {Row("open-help-settings", "How to play", "", "help"),
                             Row("open-about", "About and privacy", "", "privacy")}),
            Copy("Version 0.1", ".preference-footnote")};
}

} // namespace

// The room is not used: nothing is drawn in the scene layer, and both edges take one colour. The
// header stays outside the `Scroll`, so it keeps its place while the sections move.
Page SettingsPage(const Room&) {
    const Piece header = Box(".header", {TextKey("#header-back.icon-button.settings-back", "‹"),
                                         Title("Settings", ".screen-title"), Copy("VOLLEYBALL", ".settings-brand")});
    return {".settings-screen.nav-screen.refined-ui",
            QuietNight,
            QuietNight,
            {header, Scroll("#screen-content.scroll", Sections())}};
}

} // namespace gallery
