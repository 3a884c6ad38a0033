/*
 * Builds the recurring pieces of a menu screen: buttons, chips, sheets, faces and the areas in
 * which the team stands. The button variants go through `Button`, so that each makes the click
 * sound and notes its name before its action runs. `Sheet` disables what it covers, lays a scrim
 * with the sheet over it, and gives one close action to the outside area, the pull gesture, the
 * close key and the back action. Pieces that depend on layout listen to `Geometry` events, and so
 * follow each change of size instead of being placed once.
 */
#include "presentation/shell/frame/ShellBlocks.h"

#include <array>
#include <vector>

#include "base/Text.h"
#include "engine/core/Time.h"
#include "engine/menu/paint/VectorPainter.h"
#include "engine/platform/Resources.h"
#include "engine/render/Texture.h"
#include "gameplay/core/DefaultRosters.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/ShellSound.h"
#include "presentation/shell/backdrop/AppBackdrop.h"
#include "presentation/shell/frame/SheetGestures.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/NavigationPaint.h"

namespace presentation {

using engine::menu::EventKind;
using engine::menu::Style;

namespace {

/// Frames after a gesture in which its end is no tap.
constexpr std::int64_t GestureEcho = 2;
constexpr float CloseKeySize = 44.0f;
constexpr std::size_t FacesAtOnce = 4;
/// Milliseconds.
constexpr double BetweenFaceLooks = 50.0;
/// A sheet's shadow reaches so far beyond it, and is so dark at its edge.
constexpr float ShadowReach = 105.0f, ShadowInk = 0.4f;
/// Behind the sheet's round corners.
constexpr float ShadowCorner = 24.0f;

/// The area as shares of the screen, from the bottom left.
engine::Rect ShareOfScreen(const engine::Rect& area, const engine::Rect& screen) {
    // `area` counts down from the top and the result counts up from the bottom, so the lower edge
    // of the area becomes `Y`. On a screen of 400 by 800, the area {40, 200, 320, 400} ends at 600
    // and gives {0.1, 0.25, 0.8, 0.5}. The screen must have a width and a height above 0, which
    // the callers check.
    return {area.X / screen.Width, 1.0f - area.YMax() / screen.Height, area.Width / screen.Width,
            area.Height / screen.Height};
}

/// Only above the sheet: the rest would lie under it, or beyond the screen.
void PaintSheetShadow(engine::menu::VectorPainter& painter, float width) {
    // The steps approach a curve with straight pieces, since ink is only blended evenly between
    // two rows.
    constexpr std::uint32_t Steps = 10;
    std::vector<engine::Canvas::Vertex> corners;
    std::vector<std::uint32_t> triangles;
    const auto addRow = [&](float down, float ink) {
        for (const float across : {0.0f, width})
            corners.push_back({.At = {across, down}, .Uv = {}, .Tint = engine::Color::Black.WithAlpha(ink)});
    };
    // Each row adds two corners, so row i begins at corner 2 * i, and six indices join it to the
    // row below. The last pass, i = 10, already points at corners 22 and 23, which exist only once
    // the row after the loop is added. The ink grows with the square of the share: halfway down it
    // is 0.4 * 0.25 = 0.1.
    for (std::uint32_t i = 0; i <= Steps; ++i) {
        const float share = static_cast<float>(i) / Steps;
        addRow(ShadowReach * share, ShadowInk * share * share);
        for (const std::uint32_t corner : {0u, 1u, 2u, 1u, 3u, 2u}) triangles.push_back(2 * i + corner);
    }
    // This row closes the last strip. It keeps the full ink from the sheet's upper edge to 24
    // units below it, where the round corners leave the ground open.
    addRow(ShadowReach + ShadowCorner, ShadowInk);
    painter.AddMesh(corners, triangles);
}

/// Keeps the shadow around the sheet.
void CastShadow(engine::menu::Element& sheet, engine::menu::Element& shadow) {
    // Runs again whenever the sheet's box changes. `Right` is a distance from the parent's right
    // edge: with a parent 390 wide and a sheet that ends at 380, it is 390 - 380 - 105 = -95,
    // which lies 105 beyond the sheet.
    sheet.On(EventKind::Geometry, [&sheet, &shadow] {
        const engine::Rect box = sheet.Box();
        shadow.Set(&Style::Top, box.Y - ShadowReach).Set(&Style::Height, box.Height + 2.0f * ShadowReach);
        shadow.Set(&Style::Left, box.X - ShadowReach);
        shadow.Set(&Style::Right, sheet.Parent()->Box().Width - box.XMax() - ShadowReach);
    });
    // The width is read when the shadow is painted, because at this point the shadow has not been
    // laid out yet.
    shadow.SetPainter(
        [&shadow](engine::menu::VectorPainter& painter) { PaintSheetShadow(painter, shadow.Box().Width); });
}

} // namespace

// ---- Buttons

engine::menu::Button& ShellBlocks::Button(Element& parent, std::string_view marks, std::string_view text,
                                          Action action) {
    auto& button = parent.Add<engine::menu::Button>(".action", text);
    button.AddMarks(marks);
    // The name is noted before the action runs, because the action may rebuild the screen and take
    // the button with it. A button with an empty action still clicks aloud.
    button.On(EventKind::Click, [this, &button, action = std::move(action)] {
        _shell.Navigation.ActivatedControl = button.Name();
        _shell.Sound().PlayClick();
        if (action) action();
    });
    return button;
}

engine::menu::Button& ShellBlocks::Primary(Element& parent, std::string_view marks, std::string_view text,
                                           Action action) {
    auto& button = Button(parent, marks, text, std::move(action));
    button.AddClass("primary");
    return button;
}

engine::menu::Button& ShellBlocks::TextLink(Element& parent, std::string_view marks, std::string_view text,
                                            Action action) {
    auto& button = Button(parent, marks, text, std::move(action));
    button.AddClass("text-link");
    return button;
}

engine::menu::Button& ShellBlocks::Quiet(Element& parent, std::string_view marks, std::string_view text,
                                         Action action) {
    auto& button = Button(parent, marks, text, std::move(action));
    button.AddClass("quiet");
    return button;
}

engine::menu::Button& ShellBlocks::RoundIcon(Element& parent, std::string_view marks, std::string_view art,
                                             Action action, const engine::Color& ink) {
    auto& button = Button(parent, marks, {}, std::move(action));
    button.AddClass("icon-button").Add<AppArt>({}, art, ink);
    return button;
}

engine::menu::Button& ShellBlocks::NavigationPrimary(Element& parent, std::string_view marks, std::string_view title,
                                                     Action action) {
    // The button gets no text of its own; its words are a child that `NavigationPrimaryLabel`
    // adds.
    auto& button = Primary(parent, marks, {}, std::move(action));
    button.AddClass("nav-primary");
    NavigationPaint::Primary(button);
    NavigationPrimaryLabel(button, title);
    return button;
}

void ShellBlocks::NavigationPrimaryLabel(Element& button, std::string_view title) {
    static constexpr std::array<std::pair<std::string_view, std::string_view>, 2> Marks{
        {{"→", ".nav-action-arrow"}, {"↻", ".nav-action-refresh"}}};
    // `sign.size()` counts bytes, and both signs take three in UTF-8, so the whole character is
    // cut off. "Play →" has 8 bytes, keeps the first 5 and is trimmed to "Play". Only a sign at
    // the very end counts; a title without one falls through to the plain label below.
    for (const auto& [sign, mark] : Marks) {
        if (!title.ends_with(sign)) continue;
        AppVisuals::Text(button, base::Trim(title.substr(0, title.size() - sign.size())), true)
            .AddClass("nav-primary-label");
        button.Add(mark).SetPickable(false);
        return;
    }
    AppVisuals::Text(button, title, true).AddClass("nav-primary-label");
}

// ---- Pieces

ShellBlocks::Element& ShellBlocks::Chip(Element& parent, std::string_view text, std::string_view art,
                                        const engine::Color& ink) {
    Element& chip = AppVisuals::Row(parent, "chip");
    if (!art.empty()) chip.Add<AppArt>({}, art, ink);
    AppVisuals::Text(chip, text, true);
    return chip;
}

ShellBlocks::Element& ShellBlocks::ActionDock() { return _shell.Frame().Safe().Add("#screen-actions.action-dock"); }

void ShellBlocks::Pop(Element& element, double delay, float from) {
    // Leaving before anything is set keeps the element at its full size and opacity.
    if (_shell.Profile()->Preferences.ReducedMotion) return;
    element.AddClass("pop").Set(&Style::Scale, {from, from}).Set(&Style::Opacity, 0.0f);
    // The end values come at least 20 milliseconds after the start values. If both were set at
    // once, only the last would count and there would be nothing to grow from.
    element.After(delay + 20.0, [&element] { element.Set(&Style::Scale, {1.0f, 1.0f}).Set(&Style::Opacity, 1.0f); });
}

// ---- Sheets

ShellBlocks::Element& ShellBlocks::Sheet(std::string_view name, std::string_view title, Action close) {
    if (!close) close = [this] { _shell.CloseSheet(); };
    ShellFrame& frame = _shell.Frame();
    Element& safe = frame.Safe();
    // This must come before the scrim is added, or the sheet would be disabled as well.
    // `ShellFrame::RollPage` also relies on it: it passes over disabled lists, and so the wheel
    // reaches the list in the sheet.
    for (const auto& covered : safe.Children()) covered->SetEnabled(false);

    Element& scrim = safe.Add("#sheet-scrim.scrim");
    if (_shell.Navigation.HasSheet("Quick")) scrim.Add<NavigationPaint>({}, NavigationPaint::Kind::ModalStage);
    // Not the scrim itself: a tap that misses a key of the sheet is no tap on a control.
    scrim.Add("#sheet-outside").Cover().On(EventKind::Click, [&frame, close] {
        // A pull that ends outside the sheet may also arrive as a click. If the gesture ended in
        // frame 100, clicks up to frame 102 are ignored and one in frame 103 closes the sheet.
        if (frame.FramesSinceGesture() > GestureEcho) close();
    });

    Element& shadow = scrim.Add(".nav-sheet-shadow").SetPickable(false);
    Element& sheet = scrim.Add(".sheet").SetName(name);
    sheet.Add<NavigationPaint>({}, NavigationPaint::Kind::Sheet);
    sheet.Add(".nav-sheet-handle").SetPickable(false);
    CastShadow(sheet, shadow);
    SheetPull::Attach(_shell, scrim, sheet, shadow, close);

    Element& head = AppVisuals::Row(sheet, "sheet-head");
    AppVisuals::Text(head, title, true);
    engine::menu::Button& key = Button(head, "#sheet-close.icon-button", "×", close);
    NavigationPaint::CompactButtonFace(key, CloseKeySize, CloseKeySize);
    // Waits until the caller has filled the sheet. If the caller has put the focus on something in
    // it by then, that stays; otherwise the close key takes it.
    key.After(0.0, [&frame, &sheet, &key] {
        const Element* const focused = frame.Panel().Focused();
        if (!focused || !sheet.Contains(*focused)) key.Focus();
    });
    // `close` is moved only here, after the other users have taken their copies. It replaces the
    // back action of the page below, so Back closes the sheet first.
    frame.SetBackAction(std::move(close));
    return sheet;
}

void ShellBlocks::SheetSwipe(Element& sheet, Element& follow, std::function<void(int)> step) {
    // The qualified name is needed, as `SheetSwipe` alone would mean this method.
    presentation::SheetSwipe::Attach(_shell, sheet, follow, std::move(step));
}

// ---- Pictures

void ShellBlocks::FaceBackground(Element& element, int athlete, bool bust) {
    if (athlete < 0) return;
    element.Set(&Style::PictureFit, engine::menu::Fit::Cover);
    // Athletes count from 0 but the pictures from 1: athlete 0 has "face-1", or "face-w-1" for
    // women's teams.
    const std::string painted = (_shell.Profile()->WomensTeams ? "face-w-" : "face-") + std::to_string(athlete + 1);
    const auto show = [this, &element, painted, athlete, bust] {
        // There are three answers. Nothing found means that the picture has yet to be requested; a
        // found picture is used; a found null means that there is no painted one, and the gym's
        // portrait steps in if there is a gym.
        const auto found = AppArt::TryPainted(painted);
        if (!found) AppArt::RequestPainted(painted, FacesAtOnce);
        auto picture = found.value_or(nullptr);
        // The team may come later than the screen, and change its clothes while it stands.
        if (found && !picture && _shell.Gym()) picture = _shell.Gym()->Portrait(athlete, bust);
        // This runs every 50 milliseconds, so the style is only touched when the picture is
        // another one.
        if (picture && picture != element.Resolved().Picture) element.Set(&Style::Picture, std::move(picture));
    };
    // The first look is made at once, so that a picture that is already there shows without delay.
    // The repeats end when the painted picture has come; with a gym portrait they go on, because
    // that one may change.
    show();
    element.Every(BetweenFaceLooks, show).Until([painted] {
        return AppArt::TryPainted(painted).value_or(nullptr) != nullptr;
    });
}

std::string_view ShellBlocks::CardSymbol(const app::CardDefinition& card) {
    if (card.Kind == app::CardKind::TeamTactics) return "tactics";
    // A card that is neither tactics nor training shows the first stat listed for its athlete's
    // role. `front` needs that list to hold at least one entry.
    if (card.Kind != app::CardKind::Training)
        return StatSymbol(app::PlayerCards::Rows(gameplay::DefaultRosters::TemplateRole(card.AthleteIndex)).front());
    switch (card.Track) {
        case app::TrainingTrack::Reception:
            return "receive";
        case app::TrainingTrack::Precision:
            return "attack";
        default:
            return "whistle";
    }
}

std::string_view ShellBlocks::StatSymbol(app::PlayerStat stat) {
    // In the order of `PlayerStat`.
    static constexpr std::array<std::string_view, 6> Symbols{"cannon",    "wall",    "dive",
                                                             "jumpserve", "receive", "whistle"};
    // The value of the enum is the index, so 2 gives "dive". Values must stay within 0 to 5: a
    // stat that is added or moved in `PlayerStat` needs the same change in this table.
    return Symbols[static_cast<std::size_t>(stat)];
}

// ---- The team behind the menus

void ShellBlocks::TurnsTeam(Element& area) { _shell.Frame().SetTurningArea(area); }

void ShellBlocks::TeamStage(Element& area, bool open) {
    AppBackdrop* const gym = _shell.Gym();
    if (!gym) return;
    // The area has no box until it is laid out, so the gym is told from the event and not right
    // away. Empty boxes are skipped, which also keeps `ShareOfScreen` from dividing by zero.
    area.On(EventKind::Geometry, [this, gym, open, &area] {
        const engine::Rect screen = _shell.Frame().Root().WorldBox(), box = area.WorldBox();
        if (screen.Width > 0.0f && screen.Height > 0.0f && box.Width > 0.0f && box.Height > 0.0f)
            gym->StageArea(open, ShareOfScreen(box, screen));
    });
}

void ShellBlocks::FitTeam(Element& band, bool grounded) {
    AppBackdrop* const gym = _shell.Gym();
    if (!gym) return;
    band.On(EventKind::Geometry, [this, gym, grounded, &band] {
        const engine::Rect screen = _shell.Frame().Root().WorldBox(), box = band.WorldBox();
        if (screen.Height <= 0.0f || box.Height <= 0.0f) return;
        const engine::Rect share = ShareOfScreen(box, screen);
        // The upper edge goes first, then the lower one, both as shares from the bottom. A band
        // from 200 to 600 on a screen 800 high gives 0.75 and 0.25. Only heights matter here, so
        // only they are checked above.
        gym->FitBand(share.YMax(), share.Y, grounded);
    });
}

void ShellBlocks::PlaySound(std::string_view name, float volume) { _shell.Sound().PlaySound(name, volume); }

} // namespace presentation
