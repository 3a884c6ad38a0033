/*
 * Paints the banner after a point and the one that ends the match. Both take their place from
 * `HudBanners`, then call `DrawBody`, which scales the GUI around the middle of the banner and
 * paints its plates. What is drawn afterwards is scaled along, so labels and rule must follow it
 * and use unscaled places. The `Restore` made before it confines the scaling to the one method.
 */
#include "presentation/hud/panels/Banners.h"

#include <algorithm>

#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/court/CourtProjector.h"
#include "presentation/hud/rules/HudBanners.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Rect;

// The frame's width is in court units and becomes pixels through the layout's `Unit`; see
// `DrawBody` for its lower limit.
struct BannerLooks {
    Color Frame;
    /// Units.
    float FrameWidth;
    Color Body;
};

constexpr BannerLooks OurPoint{{1.0f, 1.0f, 1.0f, 0.6f}, 0.14f, {0.13f, 0.47f, 0.95f, 0.95f}};
constexpr BannerLooks TheirPoint{{1.0f, 1.0f, 1.0f, 0.6f}, 0.14f, {0.93f, 0.27f, 0.17f, 0.95f}};
constexpr BannerLooks Won{{1.0f, 0.86f, 0.3f, 0.95f}, 0.16f, {0.13f, 0.47f, 0.95f, 0.96f}};
constexpr BannerLooks Lost{{1.0f, 1.0f, 1.0f, 0.4f}, 0.16f, {0.17f, 0.21f, 0.29f, 0.96f}};
constexpr Color UpperSheen{1.0f, 1.0f, 1.0f, 0.12f};
constexpr Color RuleGold{1.0f, 0.82f, 0.25f};
constexpr Color StreakGold{1.0f, 0.78f, 0.2f};
constexpr Color StreakInk{0.12f, 0.08f, 0.0f};

// The height on the screen of the middle of the user's end line, or nothing if that point cannot
// be projected. The callers pass it on as it is, so the places must cope with its absence.
std::optional<float> EndLine(const HudState& state) {
    const auto middle = CourtProjector().ToGui(gameplay::TeamSpace::ToWorld(state.User, 0.0f, 9.0f));
    return middle ? std::optional(middle->Y) : std::nullopt;
}

/// Leaves the GUI scaled for what stands on the banner.
void DrawBody(const HudSkin& skin, Rect body, const BannerLooks& looks, float scale) {
    engine::Gui::ScaleAround({scale, scale}, body.Center());
    // The frame is a larger plate underneath, of which only the edge stays in view. It is at least
    // 2 pixels wide: 0.14 units give 7 at 50 pixels a unit, but only 1.4 at 10, which is raised to
    // 2.
    HudPaint::Plate(body.Grown(std::max(2.0f, looks.FrameWidth * skin.Layout.Unit)), skin.Theme.Tile, looks.Frame);
    HudPaint::Plate(body, skin.Theme.Tile, looks.Body);
    // Lies over the body, so it has to be painted last.
    HudPaint::Plate({body.X, body.Y, body.Width, 0.48f * body.Height}, skin.Theme.Tile, UpperSheen);
}

void DrawStreak(const HudState::PointStreak& streak, const HudSkin& skin, Rect pill) {
    if (streak.Text.empty() || HudState::Now() >= streak.Until) return;
    HudPaint::Plate(pill, skin.Theme.Tile, StreakGold);
    // Only what stands before the first separator is shown: "A · B" becomes "A". Without a
    // separator `find` returns `npos`, and `substr` then keeps the whole text.
    HudPaint::FitLabel(pill, std::string_view(streak.Text).substr(0, streak.Text.find(" · ")), skin.Styles.Label,
                       StreakInk);
}

} // namespace

void Banners::DrawResult(const HudState& state, const HudSkin& skin) {
    const HudState::PointResult& result = state.Result;
    const bool ours = result.Scorer == state.User;
    const auto words = [&] { return HudBanners::ForResult(result.Label, result.Evidence, ours); };
    const auto title = skin.Texts.Kept({"Result title", ours}, [&] { return words().Title; });
    const auto line = skin.Texts.Kept({"Result line", result.Label, result.Evidence}, [&] { return words().Line; });
    // The line's words must be known by now, since the place depends on whether there is a line at
    // all.
    const HudBanners::Place place = HudBanners::ForResult(skin.Layout, !line.empty(), EndLine(state));

    const HudPaint::Restore restore;
    // The scale follows from the age of the result, so no animation state is kept here.
    DrawBody(skin, place.Body, ours ? OurPoint : TheirPoint,
             HudBanners::ResultScale(HudState::Now() - result.At, state.Runner.ReducedMotion()));
    HudPaint::FitLabel(place.Title, title, skin.Styles.BannerTitle);
    if (!line.empty()) {
        engine::Gui::Fill(place.Rule, RuleGold);
        HudPaint::FitLabel(place.Line, line, skin.Styles.BannerLine);
    }
    // The streak would stand where a panel is shown after the match or in the idle pause, so it is
    // left out then.
    const bool panelBelow = state.MatchOver || state.Match.Phase() == gameplay::MatchPhase::IdlePause;
    // Still inside the banner's scaling, so the streak's pill grows with it.
    if (!panelBelow) DrawStreak(state.Streak, skin, place.Streak);
}

void Banners::DrawFinish(const HudState& state, const HudSkin& skin, double shownSeconds) {
    const bool won = state.Match.Rules().Winner() == state.User;
    const auto word = skin.Texts.Kept({"Finish", won}, [&] { return HudBanners::FinishWord(won); });
    const HudBanners::Place place = HudBanners::ForFinish(skin.Layout, EndLine(state));

    const HudPaint::Restore restore;
    // Here the caller says how long the banner has been shown, whereas a point's result carries
    // its own moment.
    DrawBody(skin, place.Body, won ? Won : Lost, HudBanners::FinishScale(shownSeconds, state.Runner.ReducedMotion()));
    HudPaint::FitLabel(place.Title, word, skin.Styles.FinishTitle, won ? HudPaint::Gold : Color::White);
}

} // namespace presentation
