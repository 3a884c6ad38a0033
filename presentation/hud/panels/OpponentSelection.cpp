/*
 * Draws a full-screen page in one immediate-mode pass: a title, a grid of opponent cards and a
 * wide play button. Each card is its own button. A press passes the opponent's id to the runner,
 * which alone holds the choice; this code keeps no state between passes. The runner is then asked
 * for the selected id, and that opponent's name goes into the play button's words.
 */
#include "presentation/hud/panels/OpponentSelection.h"

#include <algorithm>

#include "engine/platform/Screen.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/skin/GameButton.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Rect;

constexpr Color SelectedTint{0.35f, 0.85f, 1.0f};
constexpr float SmallestLetters = 8.0f;

/// Place `index` of `count`, row by row.
Rect CardPlace(Rect grid, float gap, int columns, int index, int count) {
    // Rounded up, so 5 cards in 4 columns take (5 + 3) / 4 = 2 rows. The lower limit keeps the
    // division below from meeting zero.
    const int rows = std::max(1, (count + columns - 1) / columns);
    // The steps include one gap. A width of 410 with a gap of 10 and 4 columns steps by 105, so
    // four cards of 95 and three gaps fill it exactly.
    const float across = (grid.Width + gap) / static_cast<float>(columns),
                down = (grid.Height + gap) / static_cast<float>(rows);
    return {grid.X + across * static_cast<float>(index % columns), grid.Y + down * static_cast<float>(index / columns),
            across - gap, down - gap};
}

/// So small that all lines of the text stand within the card.
engine::GuiStyle FittedTo(Rect card, std::string_view text, engine::GuiStyle style) {
    // Ends at the smallest size even if the text is still too high for the card.
    while (style.Text.Size > SmallestLetters && style.HeightFor(text, card.Width) > card.Height)
        style.Text.Size -= 1.0f;
    return style;
}

/// True when it was pressed.
bool DrawCard(HudState& state, const HudTexts& texts, Rect card, const engine::GuiStyle& style,
              const gameplay::OpponentProfile& opponent, bool withHabit) {
    const bool selected = opponent.Id == state.Runner.SelectedOpponentId();
    const std::string_view name = texts.Joined({selected ? "✓ " : "", opponent.DisplayName});
    const std::string_view words = withHabit ? texts.Joined({name, "\n", texts.Core(opponent.VisibleTendency)}) : name;
    // Stands before the tint is set, so that the tint ends with this card.
    const HudPaint::Restore restore;
    if (selected) engine::Gui::BackgroundTint = SelectedTint;
    return GameButton(state, card, words, FittedTo(card, words, style));
}

} // namespace

void DrawOpponentSelection(HudState& state, const HudSkin& skin) {
    LiveMatch& runner = state.Runner;
    const Rect area = skin.Layout.Area;
    // Every measure of the page is a multiple of this margin.
    const float m = std::clamp(0.035f * std::min(area.Width, area.Height), 16.0f, 48.0f);
    const Rect page = area.Grown(-m);
    HudPaint::Plate({0.0f, 0.0f, engine::Screen::Size().X, engine::Screen::Size().Y}, skin.Theme.Panel);
    HudPaint::FitLabel({page.X, page.Y, page.Width, 2.0f * m}, skin.Texts.T("hud.choose-opponent"),
                       HudPaint::Sized(skin.Styles.Big, 1.5f * m));

    engine::GuiStyle style = HudPaint::Sized(skin.Styles.Chip, m);
    style.Text.Wraps = true;
    // The 6.5 margins left out are 2.7 for the title and its gap, 3.2 for the play button and 0.6
    // between grid and button.
    const Rect grid{page.X, page.Y + 2.7f * m, page.Width, page.Height - 6.5f * m};
    const int count = static_cast<int>(runner.Opponents().size());
    std::string_view selected;
    for (int index = 0; const gameplay::OpponentProfile& opponent : runner.Opponents()) {
        const Rect card = CardPlace(grid, 0.5f * m, skin.Layout.Landscape ? 4 : 2, index++, count);
        if (DrawCard(state, skin.Texts, card, style, opponent, card.Height >= 3.2f * m))
            runner.SelectOpponent(opponent.Id);
        // Asked after the press is handled, so that the play button can already name a new choice.
        if (opponent.Id == runner.SelectedOpponentId()) selected = opponent.DisplayName;
    }

    const Rect play{page.X, page.YMax() - 3.2f * m, page.Width, 3.2f * m};
    if (GameButton(state, play, skin.Texts.F("hud.choose-opponent.play", selected), style))
        runner.PlaySelectedOpponent();
}

} // namespace presentation
