/*
 * Keeps a band for the team fitted between the top of the screen and a heading. Add inserts a
 * painted ground and the band, then has FitAbove run on each geometry event of the heading.
 * FitAbove measures the free space and writes back only noticeable changes, so the layout can
 * settle.
 */
#include "presentation/screens/results/TeamBand.h"

#include <cmath>

#include "base/Numbers.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/widgets/NavigationPaint.h"

namespace presentation {

using engine::menu::Style;

namespace {

constexpr float GapToHeading = 14.0f;
/// A team of this height looks good; only what is free beyond it moves the band down.
constexpr float GoodHeight = 150.0f;
constexpr float HighestTop = 8.0f, LowestTop = 60.0f;
constexpr float LeastHeight = 110.0f, MostHeight = 300.0f;
/// Smaller differences are left alone: written on every layout, they would never let it rest.
constexpr float Noticeable = 0.5f;

bool Differs(float a, float b) { return std::fabs(a - b) > Noticeable; }

void FitAbove(const engine::menu::Element& heading, const engine::menu::Element& screen, engine::menu::Element& band,
              NavigationPaint& ground) {
    const float free = heading.WorldBox().Y - screen.WorldBox().Y;
    // A heading outside a panel, or a box without finite numbers yet, gives nothing to measure;
    // the band stays as it was until the next event.
    if (!heading.Panel() || !std::isfinite(free)) return;
    // With 250 free, 250 - 14 - 150 = 86 is cut to a top of 60, and the height becomes 250 - 60 -
    // 14 = 176. With 180 free, the top is 16 and the height 150.
    const float top = base::Clamp(free - GapToHeading - GoodHeight, HighestTop, LowestTop);
    const float height = base::Clamp(free - top - GapToHeading, LeastHeight, MostHeight);
    if (Differs(band.Box().Y, top)) band.Set(&Style::Top, top);
    if (Differs(band.Box().Height, height)) band.Set(&Style::Height, height);
    // Both ends of the fade follow from the same sum, so checking one is enough. In the example
    // with 250 free it runs from 226 to 250, where the heading begins.
    if (!Differs(ground.FadeFrom, top + height - 10.0f)) return;
    ground.FadeFrom = top + height - 10.0f;
    ground.FadeTo = top + height + 14.0f;
    ground.Repaint();
}

} // namespace

void TeamBand::Add(ApplicationShell& shell, std::string_view marks, Element& heading) {
    Element& screen = shell.Frame().Safe();
    // The order matters: the ground goes in first and the band right after it, so the team is
    // drawn over the ground and under the rest of the screen.
    auto& ground = screen.Insert(0, engine::menu::Make<NavigationPaint>({}, NavigationPaint::Kind::ResultStage));
    Element& band = screen.Insert(1, engine::menu::Make(marks));
    shell.Blocks().FitTeam(band, false);
    shell.Blocks().TurnsTeam(band);
    heading.On(engine::menu::EventKind::Geometry,
               [&heading, &screen, &band, &ground] { FitAbove(heading, screen, band, ground); });
}

} // namespace presentation
