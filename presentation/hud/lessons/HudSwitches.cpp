/*
 * Paints the two switches at the top of the match display and moves the player's settings on when
 * one is touched. Painting and input share one pass: each switch reads its setting anew, shows the
 * word for it, then asks GameButton for a press and steps through a cycle of three choices. The
 * settings are the only store, so nothing here can disagree with them. A cue is said only after
 * the change has gone through.
 */
#include "presentation/hud/lessons/HudSwitches.h"

#include <array>
#include <cmath>

#include "engine/core/Time.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/lessons/LessonStyles.h"
#include "presentation/hud/rules/ControlStyles.h"
#include "presentation/hud/skin/GameButton.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/services/GameSettings.h"

namespace presentation {

namespace {

using engine::Gui;
using engine::Rect;

struct SwitchWords {
    std::string_view Word;
    /// Said when the switch gets there.
    std::string_view Cue;
};

/// By control style: both, chips, swipes.
constexpr std::array<SwitchWords, 3> ControlWords{{
    {"warm-up.hud.controls.both", "warm-up.hud.controls.chips-and-swipes"},
    {"warm-up.hud.controls.chips", "warm-up.hud.controls.chips-only"},
    {"warm-up.hud.controls.swipes", "warm-up.hud.controls.swipes-only"},
}};
// Indexed by the style in force, as ControlWords is: both leads to swipes, swipes to chips, and
// chips back to both.
constexpr std::array<std::int32_t, 3> NextControlStyle{ControlStyles::Swipes, ControlStyles::Both,
                                                       ControlStyles::Chips};
/// By hint level.
constexpr std::array<SwitchWords, 3> HintWords{{
    {"warm-up.hud.hints.all", "warm-up.hud.hints.cue-all"},
    {"warm-up.hud.hints.no-swipes", "warm-up.hud.hints.cue-no-swipes"},
    {"common.off", "warm-up.hud.hints.cue-off"},
}};

void DrawSwitch(const HudSkin& skin, const LessonStyles& styles, Rect area, std::string_view caption,
                std::string_view word, const engine::GuiStyle& wordStyle) {
    HudPaint::Plate(area, skin.Theme.Glass);
    HudPaint::FitLabel({area.X, area.Y + 0.1f * area.Height, area.Width, 0.34f * area.Height}, skin.Texts.T(caption),
                       styles.SwitchCaption);
    HudPaint::FitLabel({area.X, area.Y + 0.4f * area.Height, area.Width, 0.5f * area.Height}, skin.Texts.T(word),
                       wordStyle);
}

} // namespace

// `HideHints` outweighs `HideSwipeHints`, so with both set the answer is 2, not 1. The result also
// serves as the index into HintWords.
int HudSwitches::HintLevel(const app::PlayerPreferences& preferences) {
    return preferences.HideHints ? 2 : preferences.HideSwipeHints ? 1 : 0;
}

void HudSwitches::Draw(const HudSkin& skin, const LessonStyles& styles, bool points, bool underPanel) {
    // Once the match is over, or while a replay plays, the switches take no touches either,
    // because the buttons are asked in the same pass.
    if (_state.MatchOver || _state.Match.Rules().IsMatchOver() || _state.Runner.ReplayPlaying()) return;
    // Comes before the switches, so that the plate of the control switch lies over the pulsing one
    // and a rim shows around it.
    if (points) Point(skin, styles, underPanel);
    DrawControls(skin, styles);
    DrawHints(skin, styles);
}

void HudSwitches::Point(const HudSkin& skin, const LessonStyles& styles, bool underPanel) const {
    const CourtHudLayout& layout = skin.Layout;
    const float scale = layout.UiScale;
    // Swings between 0 and 1 about every 1.26 seconds, which makes the rim 2 to 5 scaled units
    // wide.
    const float pulse = 0.5f + 0.5f * static_cast<float>(std::sin(5.0 * engine::Time::NowExact()));
    HudPaint::Plate(layout.ControlSwitch.Grown(scale * (2.0f + 3.0f * pulse)), skin.Theme.Pill,
                    HudPaint::Gold.WithAlpha(0.9f));
    // The cue line would lie over the words.
    if (!_state.Cue.Words(HudState::Now(), _state.TrainingFeedback).empty()) return;
    // Starts 168 scaled units before the right edge and is 160 wide, which leaves a margin of 8.
    const Rect label{layout.Area.XMax() - 168.0f * scale, layout.Top.YMax() + (underPanel ? 62.0f : 4.0f) * scale,
                     160.0f * scale, 26.0f * scale};
    HudPaint::Plate(label, skin.Theme.Glass);
    HudPaint::FitLabel(label, skin.Texts.T("warm-up.hud.controls.point"), styles.Tally);
}

void HudSwitches::DrawControls(const HudSkin& skin, const LessonStyles& styles) {
    const auto style = static_cast<std::size_t>(ControlStyles::Of(GameSettings::Current()));
    DrawSwitch(skin, styles, skin.Layout.ControlSwitch, "warm-up.hud.controls", ControlWords[style].Word,
               styles.SwitchWord);
    // The old word is already painted by now; the new one shows at the next draw.
    if (!GameButton(_state, skin.Layout.ControlSwitchTouch, {}, Gui::NoStyle())) return;
    const std::int32_t next = NextControlStyle[style];
    if (!GameSettings::Change([next](app::PlayerPreferences& preferences) { preferences.ControlStyle = next; })) return;
    _state.AwaitRelease();
    _state.Say(ControlWords[static_cast<std::size_t>(next)].Cue);
}

void HudSwitches::DrawHints(const HudSkin& skin, const LessonStyles& styles) {
    const int level = HintLevel(GameSettings::Current());
    DrawSwitch(skin, styles, skin.Layout.HintSwitch, "warm-up.hud.hints",
               HintWords[static_cast<std::size_t>(level)].Word,
               level == 1 ? styles.SwitchWordSmall : styles.SwitchWord);
    if (!GameButton(_state, skin.Layout.HintSwitchTouch, {}, Gui::NoStyle())) return;
    const int next = (level + 1) % 3;
    const bool isSaved = GameSettings::Change([next](app::PlayerPreferences& preferences) {
        // Both flags are written at every step, so that HintLevel reads back exactly `next`: 0
        // clears both, 1 sets the first alone, and 2 sets both.
        preferences.HideSwipeHints = next > 0;
        preferences.HideHints = next == 2;
    });
    if (!isSaved) return;
    _state.AwaitRelease();
    _state.Say(HintWords[static_cast<std::size_t>(next)].Cue);
}

} // namespace presentation
