/*
 * Builds the parts that the quiet pages share: headings, groups, rows, switches, sliders, choices
 * and the full-screen setup card. New elements go into a parent from the caller, or for the setup
 * card into the shell's frame, and several methods hand the new element back for further marks.
 * Switches and sliders pass their change to a setter inside the shell's save, and apply it in the
 * callback that goes with that save. RefinedPage works on the frame around the content, while
 * FinishPreferenceGroups searches the finished rows and so has to come last.
 */
#include "presentation/screens/pages/PageBlocks.h"

#include <algorithm>
#include <string>

#include "base/Numbers.h"
#include "engine/menu/ScrollView.h"
#include "engine/menu/Slider.h"
#include "engine/menu/Toggle.h"
#include "engine/platform/Platform.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using engine::menu::Label;
using engine::menu::ScrollView;

namespace {

// Serves both as the number of steps and as the percent that one step is worth. That fits only 10,
// since 10 steps of 10 make 100; with 20 the label would end at 400%.
constexpr int VolumeSteps = 10;
constexpr int SetupSteps = 3;

// The art is not pickable, so a tap on it is left to the row or button around it.
void AddSymbol(engine::menu::Element& parent, std::string_view symbol) {
    if (!symbol.empty()) parent.Add<AppArt>({}, symbol).SetPickable(false);
}

} // namespace

void PageBlocks::RefinedPage(std::string_view key) {
    Element& safe = _shell.Frame().Safe().AddClass("refined-ui");
    auto* list = safe.Find<ScrollView>("#screen-content");
    // "music" turns the list into "preferences-music". The settings list keeps the name it has.
    if (list && key != "settings") list->SetName("preferences-" + std::string(key));
    // Looked for first, so that a header that is still there from an earlier build does not get
    // the brand twice.
    if (Element* header = safe.Find(".header"); header && !header->Find(".settings-brand"))
        AppVisuals::Text(*header, "BRIMVALE", false).AddClass("settings-brand");
}

void PageBlocks::PreferenceIntro(Element& parent, std::string_view title, std::string_view copy,
                                 std::string_view symbol) {
    Element& heading = parent.Add(".preference-heading");
    AddSymbol(heading, symbol);
    AppVisuals::Text(heading, title, true).AddClass("preference-title");
    if (!copy.empty()) AppVisuals::Text(parent, copy, false).AddClass("preference-intro");
}

// Searches each group from its end, because its last child need not be a row: a volume slider has
// neither class, so a group that ended in one would mark the row before it. The class is only
// added here and never taken away, so a row added later would leave the mark in the wrong place. A
// group without rows stays as it is.
void PageBlocks::FinishPreferenceGroups() {
    const auto isRow = [](const auto& child) {
        return child->HasClass("setting-row") || child->HasClass("supporting-toggle");
    };
    for (Element* group : _shell.Frame().Safe().FindAll(".preferences-group")) {
        const auto rows = group->Children();
        const auto last = std::find_if(rows.rbegin(), rows.rend(), isRow);
        if (last != rows.rend()) (*last)->AddClass("final-row");
    }
}

// The title sits in the section, outside the returned group, so the group holds nothing but what
// the caller adds.
PageBlocks::Element& PageBlocks::SettingsSection(Element& parent, std::string_view title) {
    Element& section = parent.Add(".settings-section");
    AppVisuals::Text(section, Loc::Upper(title), false).AddClass("preference-section-title");
    return section.Add(".preferences-group");
}

PageBlocks::Button& PageBlocks::SettingsRow(Element& group, std::string_view marks, std::string_view label,
                                            std::string_view value, Action action, std::string_view symbol,
                                            std::string_view note) {
    Button& row = _shell.Blocks().Button(group, marks, {}, std::move(action));
    row.AddClass("setting-row");
    AddSymbol(row, symbol);
    // With a note, name and note share a box of their own; without one, the name goes straight
    // into the row. Value and chevron follow in the row in both cases.
    Element& words = note.empty() ? row : row.Add(".setting-copy");
    AppVisuals::Text(words, label, false).AddClass("setting-name");
    if (!note.empty()) AppVisuals::Text(words, note, false).AddClass("row-description");
    if (!value.empty()) AppVisuals::Text(row, value, false).AddClass("setting-value");
    AppVisuals::Text(row, "›", true).AddClass("setting-chevron");
    return row;
}

void PageBlocks::Preference(Element& group, std::string_view label, bool value, Setter<bool> setter,
                            std::string_view note, std::string_view symbol) {
    // Holds the shell and not `this`: pages make their PageBlocks as a local, which is gone by the
    // time the player taps.
    const auto change = [&shell = _shell, setter = std::move(setter)](bool wanted) {
        // The edit borrows `setter` and `wanted` by reference, so it relies on running before this
        // call returns.
        shell.Save([&](app::ProfileData& profile) { setter(profile.Preferences, wanted); },
                   [&shell] {
                       shell.Session().ApplyPreferences();
                       shell.Services().ApplyPreferences();
                       shell.Render();
                   });
    };
    auto& toggle = group.Add<engine::menu::Toggle>(".toggle.supporting-toggle", label, value, change);
    if (!symbol.empty()) {
        toggle.AddClass("with-mark");
        // Place 0 puts the symbol ahead of what the toggle has already made for itself.
        toggle.Insert(0, engine::menu::Make<AppArt>({}, symbol)).SetPickable(false);
    }
    // "on" is set from the value at build time; after a change it is the new Render that brings it
    // up to date.
    toggle.Switch().AddClass("supporting-switch").SetClass("on", value).Add(".supporting-thumb").SetPickable(false);
    if (note.empty()) return;
    toggle.AddClass("noted");
    AppVisuals::Text(toggle, note, false).AddClass("supporting-toggle-note");
}

void PageBlocks::Volume(Element& group, std::string_view marks, std::string_view label, float value,
                        Setter<float> setter) {
    // Made before the slider, because the slider takes its callback on creation and that callback
    // writes into this label. It joins the slider at the end.
    const auto percent = engine::menu::Make<Label>(".copy.volume-value");
    const auto show = [percent](int steps) { percent->SetText(std::to_string(steps * VolumeSteps) + "%"); };
    // Brings the stored value to the nearest step: 0.34 becomes 3.4, so step 3, shown as 30%.
    // Values outside 0 to 1 land on the first or last step.
    const int now = static_cast<int>(base::RoundHalfEven(base::Clamp01(value) * VolumeSteps));
    // Step 7 shows "70%" at once and stores 0.7. Unlike Preference, this does not render again, so
    // the slider is not replaced while the finger is still on it.
    const auto change = [&shell = _shell, show, setter = std::move(setter)](int steps) {
        show(steps);
        shell.Save(
            [&](app::ProfileData& profile) { setter(profile.Preferences, static_cast<float>(steps) / VolumeSteps); },
            [&shell] { shell.Session().ApplyPreferences(); });
    };
    show(now);
    auto& slider = group.Add<engine::menu::Slider>(".volume", label, 0, VolumeSteps, now, change);
    slider.AddMarks(marks);
    slider.Add(percent).SetPickable(false);
}

PageBlocks::Button& PageBlocks::Choice(Element& parent, std::string_view marks, std::string_view title,
                                       std::string_view note, Action action) {
    Button& choice = _shell.Blocks().Button(parent, marks, {}, std::move(action));
    choice.AddClass("camera-choice");
    AppVisuals::Text(choice, title, true).AddClass("choice-title");
    AppVisuals::Text(choice, note, false).AddClass("choice-note");
    return choice;
}

PageBlocks::Button& PageBlocks::PreferenceChoice(Element& parent, std::string_view marks, std::string_view title,
                                                 std::string_view note, bool selected, Action choose,
                                                 bool recommended) {
    Button& choice = Choice(parent, marks, title, note, std::move(choose));
    choice.AddClass("preference-choice").SetClass("selected", selected);
    // The tag's place is counted among the children, so it depends on the order in which Choice
    // adds title and note.
    if (recommended)
        choice.Insert(1, engine::menu::Make<Label>(".copy.first-run-tag", Loc::T("first-run.recommended")))
            .SetPickable(false);
    // Each choice gets mark and dot, chosen or not; the "selected" class on the button is what
    // tells them apart.
    choice.Add(".choice-mark").SetPickable(false).Add(".choice-dot").SetPickable(false);
    return choice;
}

PageBlocks::Element& PageBlocks::InformationBlock(Element& parent, std::string_view title, std::string_view copy,
                                                  bool danger) {
    Element& block = parent.Add(".information-block").SetClass("information-loss", danger);
    AppVisuals::Text(block, title, true).AddClass("information-title");
    AppVisuals::Text(block, copy, false).AddClass("information-copy");
    return block;
}

void PageBlocks::AddMissing(Element& parent, std::string_view text) {
    if (engine::Platform::Current().IsDevelopment)
        AppVisuals::Text(parent, Loc::T(text), false).AddClass("service-missing");
}

PageBlocks::Card PageBlocks::SetupCard(std::string_view name, std::string_view symbol, int step, std::string_view title,
                                       std::string_view copy) {
    // The footer is added to the card and not to the scrolling list, so it does not move with the
    // body. Both returned references point to elements that the frame's tree holds.
    Element& card = _shell.Frame().Safe().AddMarks(".refined-ui.setup-screen").Add(".setup-card").SetName(name);
    auto& list = card.Add<ScrollView>(".setup-body");
    list.SetName(std::string(name) + "-body");
    Element& body = list.Content();

    Element& top = AppVisuals::Row(body, "setup-topline");
    AppVisuals::Text(top, "BRIMVALE", true).AddClass("setup-brand");
    if (step > 0) {
        AppVisuals::Text(top, Loc::F("first-run.step", step, SetupSteps), false)
            .AddMarks("#first-run-step.first-run-step");
        Element& progress = AppVisuals::Row(body, "setup-progress");
        // At step 2 the segments 1 and 2 are complete and 3 is not; the third also carries
        // "final-segment". Step 0 leaves out the bar and the step text together.
        for (int segment = 1; segment <= SetupSteps; ++segment)
            progress.Add(".setup-segment")
                .SetClass("complete", step >= segment)
                .SetClass("final-segment", segment == SetupSteps);
    }
    PreferenceIntro(body, title, copy, symbol);
    return {body, card.Add(".setup-footer")};
}

bool PageBlocks::ValidWeb(std::string_view url) {
    static constexpr std::string_view Scheme = "https://";
    // The start is limited to the text's length, since substr throws when it begins beyond the
    // end. A text shorter than the scheme gives an empty rest and is refused.
    const std::string_view rest = url.substr(std::min(url.size(), Scheme.size()));
    // After the scheme something must follow that is not a slash, so the scheme alone fails. The
    // cast matters where char is signed: bytes above 127 would be negative there and count as
    // blanks or control signs.
    return url.starts_with(Scheme) && !rest.empty() && rest.front() != '/' &&
           std::ranges::none_of(url, [](char sign) { return static_cast<unsigned char>(sign) <= ' '; });
}

} // namespace presentation
