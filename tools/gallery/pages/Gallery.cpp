/*
 * Shows one sample page at a time in a headless panel and lets clicks lead from page to page. The
 * constructor sets the insets, registers the pictures, styles the root and chooses English, so
 * that a later show finds all of it ready. Showing a page empties the root, adds a layer for the
 * scene, builds the page from the room's size and lays its content between two bands that cover
 * the insets. A click caught at the root is matched against a table of marks, and a match shows
 * the next page the same way.
 */
#include "tools/gallery/pages/Gallery.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "base/Errors.h"
#include "engine/platform/Resources.h"
#include "engine/platform/Screen.h"
#include "engine/render/Texture.h"
#include "presentation/widgets/AppVisuals.h"
#include "presentation/widgets/Gradients.h"
#include "presentation/widgets/MenuStyles.h"
#include "presentation/widgets/PhoneFonts.h"
#include "tools/gallery/pages/Pages.h"
#include "tools/gallery/pages/Samples.h"

using engine::Resources;
using engine::Screen;
using engine::Texture;
using namespace engine::menu;

namespace gallery {
namespace {

/// In the order of `PageNames`.
constexpr std::array Builders{HomePage, CareerPage, ResultsPage,  ClubPage,
                              CardPage, StorePage,  SettingsPage, RevealPage};

// Searched from the top, and the first entry whose marks fit the clicked element wins. Each page
// named here must stand in `PageNames`, or the click ends in the error that `Show` throws.
constexpr std::pair<std::string_view, std::string_view> PageBehindKey[] = {
    {"#tab-Store", "store"},        {"#tab-Play", "home"},      {"#tab-Club", "club"},
    {"#open-settings", "settings"}, {"#home-career", "career"}, {"#home-quick", "results"},
    {"#open-bag", "reveal"},        {".nav-balance", "store"},  {"#career-play", "results"},
    {".career-fixture", "career"},  {"#career-back", "home"},   {".player-card-button", "card"},
    {"#sheet-close", "club"},       {".upgrade-arrow", "card"}, {"#header-back", "home"},
    {"#result-primary", "career"},  {"#result-main", "home"},   {"#reveal-done", "home"},
    {"#reveal-cards", "card"}};

/// Texts that the screens keep on one line, with their smallest size.
constexpr std::pair<std::string_view, float> Shrinking[] = {
    {".screen-title", 12},   {".career-title", 20},        {".home-quick-title", 14},   {".home-tile-words", 11},
    {".slot-ribbon", 8},     {".store-chip-label", 8},     {".store-pick-name", 11},    {".store-banner-what", 8},
    {".store-value-tag", 8}, {".upgrade-player-name", 16}, {".upgrade-rating-name", 8}, {".team-summary-word", 7},
    {".reveal-name", 8},     {".reveal-ready", 8},         {".reveal-title-bag", 20},   {".player-card-name", 8}};

// With 65 pixels a side, pixel 32 is the exact centre. The opacity falls in a straight line from
// there: 0.5 at the centre, 0.25 at 16 pixels, 0 at 32. The corners lie about 45 pixels out, where
// the value would be negative without the clamp.
std::shared_ptr<Texture> FloorShadow() {
    return presentation::GradientPicture("Floor shadow", 65, 65, [](float column, float row) {
        return Color::Hex(0x140800, 0.5f * base::Clamp01(1 - std::hypot(column - 32, row - 32) / 32));
    });
}

void AddOwnPictures() {
    Resources::Add<Texture>("Gallery/shadow", FloorShadow);
    // The folder is relative, so the program has to run in the project's top folder; the iterator
    // throws if the folder is missing. A file hall.png becomes "Gallery/hall": the extension is
    // dropped, so two files that differ just in it would claim one name.
    for (const auto& entry : std::filesystem::directory_iterator("tools/gallery/pictures"))
        Resources::Add<Texture>("Gallery/" + entry.path().stem().string(), [path = entry.path()] {
            std::ifstream file(path, std::ios::binary);
            return std::make_shared<Texture>(engine::Picture::Decode(std::string(std::istreambuf_iterator(file), {})));
        });
}

// The side named by `freeEdge` goes to Auto after `Cover`, so that the height decides where the
// band ends: the top band frees its bottom, the bottom band its top.
void AddEdge(Element& root, std::string_view marks, Length Style::*freeEdge, float height, const Color& color) {
    root.Add(marks).Cover().Set(freeEdge, Auto).Set(&Style::Height, height).Set(&Style::BackgroundColor, color);
}

void FitTexts(Element& page) {
    for (Label* label : page.FindAll<Label>())
        for (const auto& [marks, smallest] : Shrinking)
            if (label->Is(marks)) presentation::AppVisuals::ShrinkToFit(*label, smallest);
}

} // namespace

// The panel is sized in pixels: a phone of 390 by 844 points at 2 pixels a point gives 780 by
// 1688. A tablet is a device at least 0.6 as wide as high, tested in whole numbers: 8200 against
// 7080 passes for the tablet, 3900 against 5064 fails for the phone.
Gallery::Gallery(const Device& device, int pixelsPerPoint)
    : _program(device.Width * pixelsPerPoint, device.Height * pixelsPerPoint),
      _isTablet(device.Width * 10 >= device.Height * 6) {
    const auto pixels = static_cast<float>(pixelsPerPoint);
    // Insets are given in points and handed over in pixels, so the phone's 40 at the top become 80
    // at the default density.
    Screen::SetInsets(0, device.BottomInset * pixels, 0, device.TopInset * pixels);
    AddOwnPictures();
    _panel.Match = _isTablet ? 1.0f : 0.5f;
    Element& root = _panel.Root().AddClass("application").SetClass("tablet", _isTablet);
    presentation::MenuStyles::AddTo(root);
    root.Set(&Style::BackgroundColor, Navy);
    // The handler sits on the root, which `Show` empties but keeps, so it is added once. It holds
    // `this`, so the gallery must stay where it was built.
    root.Intercept(EventKind::Click, [this](Event& click) { Follow(click.Target); });
    Speak("en");
}

// Pieces take their translated text when they are made, so a page already on show keeps its old
// words until `Show` builds it again.
void Gallery::Speak(std::string_view locale) {
    Samples::Use(locale);
    presentation::PhoneFonts::Use(_panel, locale);
}

void Gallery::Show(std::string_view name) {
    const auto known = std::ranges::find(PageNames, name);
    if (known == PageNames.end()) throw base::ArgumentError("No such page: " + std::string(name));
    // Keeps the view into `PageNames`, which lives as long as the program, and not the caller's
    // `name`, which may not. An unknown name has thrown by now, with the old page still in place.
    _shown = *known;
    Element& root = _panel.Root();
    root.Clear();
    // The scene layer is added before the page is built, because a builder may draw into it at
    // once, as `RevealPage` does, and before the safe area, so that it lies behind.
    const Room room{root.Box().Width, root.Box().Height, _isTablet, &root.Add("#scene").Cover()};
    const Page page = Builders[static_cast<std::size_t>(known - PageNames.begin())](room);

    // The safe area is measured in pixels from the bottom of the screen, so the top inset is what
    // remains above `YMax`. Dividing by the panel's scale turns it into units: 80 pixels at a
    // scale of 2 are 40. The band and the safe area use the same rounded number and so meet
    // without a gap.
    const float top = std::round((Screen::Size().Y - Screen::SafeArea().YMax()) / _panel.Scale());
    const float bottom = std::round(Screen::SafeArea().Y / _panel.Scale());
    const Piece safe = Marked(Box("#safe-area.safe-area", page.Content), page.Marks);
    FitTexts(*safe);
    root.Add(safe).Cover().Set(&Style::Top, top).Set(&Style::Bottom, bottom);
    AddEdge(root, "#edge-top", &Style::Bottom, top, page.TopEdge);
    AddEdge(root, "#edge-bottom", &Style::Top, bottom, page.BottomEdge);
}

// Showing a page clears the tree that holds `clicked`, so the loop has to end there and must not
// test the element again. A click that fits no entry changes nothing.
void Gallery::Follow(Element& clicked) {
    for (const auto& [marks, page] : PageBehindKey)
        if (clicked.Is(marks)) return Show(page);
}

// A fixed 45 frames, three quarters of a second, with no test of whether the texts have come to
// rest.
void Gallery::Settle() {
    for (int frame = 0; frame < 45; ++frame) Step();
}

} // namespace gallery
