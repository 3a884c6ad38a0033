/*
 * Empties the safe area for a new screen, adds headers and lists to it, and gives the finished
 * page its ground and edge colours. A screen starts with `Clear`, sets its classes and adds its
 * content, and ends with `Finish`, which reads those classes and looks up elements by name. That
 * is why `Finish` has to come last: what is added later does not count for the wash or the bands
 * until it runs again.
 */
#include <algorithm>
#include <array>

#include "engine/menu/ScrollView.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/NavigationPaint.h"

namespace presentation {

using app::AppDestination;
using engine::Color;
using engine::menu::Label;
using engine::menu::ScrollView;
using engine::menu::Style;

namespace {

/// What a screen may add to the safe area.
constexpr std::array ScreenClasses{
    "scene",          "modal",         "reveal-screen",      "identity-screen",    "home-screen",      "nav-screen",
    "club-screen",    "career-screen", "result-screen",      "store-screen",       "settings-screen",  "pause-screen",
    "sub-page",       "club-open",     "fitting-screen",     "refined-ui",         "setup-screen",     "help-screen",
    "upgrade-screen", "finale-screen", "preparation-screen", "store-stage-screen", "match-menu-screen"};

constexpr float SmallestTitle = 12.0f;

constexpr Color TopBand = Color::Hex(0x08193D);
constexpr Color HomeBand = Color::Hex(0x0C2552, 0.5f);
constexpr Color TabBand = Color::Hex(0x08193D);
constexpr Color PageBand = Color::Hex(0x0C2552);
constexpr Color PreparationBand = Color::Hex(0x081933);
constexpr Color RefinedBand = Color::Hex(0x081B35);
constexpr Color ModalEdge = Color::Hex(0x0A2C6E, 0.86f);
constexpr Color IdentityEdge = Color::Hex(0x2878DC, 0.5f);
constexpr Color ScreenEdge = Color::Hex(0x124AA0, 0.8f);
constexpr Color ScrimBand{0.03f, 0.09f, 0.22f, 1.0f};

} // namespace

void ShellFrame::Clear() {
    // Shuts the input before the old elements go, so that a finger that is still down cannot press
    // what is built in their place.
    Disarm();
    _backAction = nullptr;
    _safe->Clear();
    // The safe area itself outlives the screens, and so do its classes. A screen class that is
    // missing from `ScreenClasses` would stay on and also style the next screen.
    for (const char* name : ScreenClasses) _safe->RemoveClass(name);
    SetShown(true);
}

// ---- Headers and lists

ShellFrame::Element& ShellFrame::Header(std::string_view title, const Action& back) {
    Element& header = _safe->Add(".header");
    if (back)
        _shell.Blocks().Button(header, "#header-back.icon-button", {}, back).Add<AppArt>(".header-back-art", "back");
    // Set even when `back` is empty, so that the Back key and the button on the screen agree:
    // without a button, the key does nothing either.
    SetBackAction(back);
    Label& words = AppVisuals::Text(header, title, true);
    words.AddClass("screen-title");
    AppVisuals::ShrinkToFit(words, SmallestTitle);
    return Bare();
}

ShellFrame::Element& ShellFrame::Bare() { return _safe->Add<ScrollView>("#screen-content.scroll").Content(); }
ShellFrame::Element& ShellFrame::Plain() { return _safe->Add("#screen-content.scene-content"); }

void ShellFrame::SubPage() {
    _safe->AddMarks(".settings-screen.nav-screen.sub-page");
    // `SubPage` has to follow `Header`, which adds this button. A page without a way back only
    // gets the classes.
    auto* back = _safe->Find<engine::menu::Button>("#header-back");
    if (!back) return;
    // Removes the arrow picture that `Header` put in; otherwise it would show together with the
    // sign.
    back->Clear();
    back->AddClass("settings-back");
    back->SetText("‹");
}

void ShellFrame::ShowError(Element& content) {
    if (const std::string& error = _shell.Session().Error(); !error.empty())
        AppVisuals::Panel(content, Loc::T("shell.unable-to-continue"), error);
}

// ---- Grounds

void ShellFrame::Finish() {
    const auto isOne = [this](std::initializer_list<const char*> names) {
        return std::ranges::any_of(names, [this](const char* name) { return _safe->HasClass(name); });
    };
    // The wash goes in at index 0, before the content, so that it lies beneath it. Its name
    // matters as well, because `HidesGym` looks for it.
    if (_safe->HasClass("nav-screen") &&
        !isOne({"refined-ui", "home-screen", "pause-screen", "club-open", "result-screen"}))
        _safe->Insert(0, engine::menu::Make<NavigationPaint>("#page-wash", NavigationPaint::Kind::Page));
    PaintEdges();
}

// Without a wash, only a fully opaque ground hides the gym; at an alpha of 0.9 it still shows
// through.
bool ShellFrame::HidesGym() const { return _safe->Find("#page-wash") || _safe->Resolved().BackgroundColor.A >= 1.0f; }

void ShellFrame::PaintEdges() {
    const Bands bands = EdgeColors();
    // An earlier pass may have left its `ModalStatus` paint here. Without clearing, paints would
    // pile up, or stay after the sheet has closed.
    _top->Clear();
    _top->Set(&Style::BackgroundColor, bands.Top);
    _bottom->Set(&Style::BackgroundColor, bands.Bottom);
    if (_safe->HasClass("home-screen") && _shell.Navigation.HasSheet("Quick"))
        _top->Add<NavigationPaint>({}, NavigationPaint::Kind::ModalStatus);
}

ShellFrame::Bands ShellFrame::EdgeColors() {
    const auto is = [this](std::string_view name) { return _safe->HasClass(name); };
    const auto both = [](const Color& color) { return Bands{color, color}; };
    const bool hasScrim = _safe->Find(".scrim") != nullptr;
    const bool hasTabs = _safe->Find("#menu-tabs") != nullptr;

    // The first match wins, so the order of these tests is part of the result. While a match has
    // the screen, both bands must be clear, whatever classes are still set.
    if (!_isShown) return both(Color::Clear);
    if (is("refined-ui")) return both(RefinedBand.WithAlpha(is("setup-screen") ? 0.9f : 1.0f));
    if (is("preparation-screen")) return both(PreparationBand);
    // This stands before the test for a scrim, so a settings page keeps its bands under a sheet. A
    // fitting screen with a sheet goes on and takes the scrim's colours, unless an earlier case
    // applies.
    if (is("settings-screen") || (is("fitting-screen") && !hasScrim)) return {TopBand, PageBand};
    if (is("pause-screen")) return {Color::Hex(0x030C20, 0.7f), Color::Hex(0x1C4690)};
    if (is("modal")) return both(ModalEdge);
    if (hasScrim) return {ScrimBand, PageBand};
    // With tabs and a top bar both bands are coloured; with tabs alone the upper one stays clear.
    if (hasTabs && _safe->Find("#top-bar")) return {is("home-screen") ? HomeBand : TopBand, TabBand};
    if (hasTabs) return {Color::Clear, TabBand};
    if (is("result-screen")) return {Color::Clear, PageBand};
    if (is("identity-screen")) return both(IdentityEdge);
    // Comes after the tests for tabs, so a scene with tabs still gets a coloured band below.
    if (is("scene")) return both(Color::Clear);
    return both(ScreenEdge);
}

} // namespace presentation
