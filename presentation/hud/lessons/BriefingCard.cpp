/*
 * Paints the briefing of a warm-up exercise near the bottom of the screen: a shade, the running
 * demonstration, then the card with its words and the ready button. Draw keeps the briefing it
 * last showed and the moment it appeared, which gives the demonstration its time. A wide window
 * puts the button beside the words, a tall one below them.
 */
#include "presentation/hud/lessons/BriefingCard.h"

#include <algorithm>

#include "engine/gui/Gui.h"
#include "engine/platform/Resources.h"
#include "engine/platform/Screen.h"
#include "engine/render/Texture.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/lessons/BriefingDemo.h"
#include "presentation/hud/lessons/LessonStyles.h"
#include "presentation/hud/lessons/Sketch.h"
#include "presentation/hud/lessons/WarmUpPanel.h"
#include "presentation/hud/skin/GameButton.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/preparation/PipelineWarmUp.h"
#include "presentation/training/rules/WarmUpBriefing.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Rect;

constexpr Color CardNavy{0.05f, 0.11f, 0.26f, 0.96f};
constexpr Color UntimedTag{0.8f, 0.87f, 1.0f, 0.96f};
constexpr float CardHeight = 142.0f, CardWidth = 420.0f;
/// In a wide window the button stands beside the words: a high card would hide the court.
constexpr float RowHeight = 80.0f, RowWidth = 680.0f;

} // namespace

void BriefingCard::Draw(const HudSkin& skin, const LessonStyles& styles, const WarmUpPanel& panel) {
    // A pause forgets the briefing too, so the demonstration starts over afterwards.
    if (!panel.Briefing || _state.Paused()) return _shown.reset();
    // This compares pointers, not contents: a new briefing object restarts the clock even with the
    // same words.
    if (panel.Briefing != _shown) {
        _shown = panel.Briefing;
        _since = HudState::Now();
    }
    PipelineWarmUp::NoteIdle();

    const Rect& area = skin.Layout.Area;
    const bool isWide = skin.Layout.Landscape;
    const float scale = skin.Layout.UiScale, height = (isWide ? RowHeight : CardHeight) * scale;
    const float top = area.YMax() - 14.0f * scale - height;
    const auto inMiddle = [&](float width) {
        // The width is capped so that 12 units stay free on each side: in an area 400 wide at
        // scale 1, a card of 420 shrinks to 376.
        width = std::min(area.Width - 24.0f * scale, width * scale);
        return Rect{area.Center().X - 0.5f * width, top, width, height};
    };
    const Rect card = inMiddle(isWide ? RowWidth : CardWidth);
    const engine::Vec2 screen = engine::Screen::Size();
    const float shadeTop = top - 170.0f * scale;
    // The shade starts above the card and covers the full screen width down to the lower edge,
    // beyond the layout's area.
    _sketch.Shade({0.0f, shadeTop, screen.X, screen.Y - shadeTop}, Sketch::Navy.WithAlpha(0.82f));

    // The demonstration keeps the narrow width even when the card below it is wide.
    BriefingDemo(_state, skin, styles, _sketch, *_shown, inMiddle(CardWidth))
        .Draw(static_cast<float>(HudState::Now() - _since));
    HudPaint::Plate(card, skin.Theme.Pill, CardNavy);
    // At scale 1 a wide card of 680 has its button from 408 to 664, so 256 wide. On a narrow card
    // of 420 it spans 388.
    const float left = isWide ? card.X + 0.6f * card.Width : card.X + 16.0f * scale;
    const Rect ready{left, card.YMax() - 68.0f * scale, card.XMax() - 16.0f * scale - left, 52.0f * scale};
    DrawWords(skin, styles, *_shown, {card.X, top, (isWide ? ready.X : card.XMax()) - card.X, height});
    HudPaint::Plate(ready, skin.Theme.Pill, HudPaint::Gold.WithAlpha(0.98f));
    HudPaint::FitLabel(ready, skin.Texts.T("warm-up.brief.ready"), styles.BriefReady);

    // The whole card is listed, not just the button, so that TouchIntake begins no gesture on it.
    _state.ButtonRects.push_back(card);
    // The button brings no style of its own because its plate and label are already painted.
    if (!GameButton(_state, ready, {}, engine::Gui::NoStyle())) return;
    _state.AwaitRelease();
    panel.Ready();
}

void BriefingCard::DrawWords(const HudSkin& skin, const LessonStyles& styles, const WarmUpBriefing& briefing,
                             Rect card) const {
    const float scale = skin.Layout.UiScale;
    engine::Gui::Fill({card.X + 22.0f * scale, card.Y + 7.0f * scale, card.Width - 44.0f * scale, 2.0f * scale},
                      HudPaint::Gold.WithAlpha(0.85f));
    engine::Gui::Picture({card.X + 18.0f * scale, card.Y + 14.0f * scale, 50.0f * scale, 50.0f * scale},
                         Icon(briefing.Exercise));

    const float left = card.X + 80.0f * scale, room = card.XMax() - 18.0f * scale - left;
    float titleRoom = room;
    if (!briefing.Tag.empty()) {
        // The tag takes at most 55 percent of the room, so a long one cannot push out the title,
        // which gets the rest less a gap of 8.
        const float width = std::min(18.0f * scale + styles.BriefTag.Measure(briefing.Tag).X, 0.55f * room);
        const Rect tag{left + room - width, card.Y + 15.0f * scale, width, 24.0f * scale};
        HudPaint::Plate(tag, skin.Theme.Pill, briefing.Timed ? Sketch::Green.WithAlpha(0.96f) : UntimedTag);
        HudPaint::FitLabel(tag, briefing.Tag, styles.BriefTag);
        titleRoom -= width + 8.0f * scale;
    }
    HudPaint::FitLabel({left, card.Y + 11.0f * scale, titleRoom, 32.0f * scale}, briefing.Title, styles.BriefTitle);
    // Where swipes are not allowed, the line that describes the chips is shown instead.
    HudPaint::FitLabel({left, card.Y + 43.0f * scale, room, 22.0f * scale},
                       HudState::SwipesAllowed() ? briefing.Line : briefing.ChipLine, styles.BriefLine);
}

const std::shared_ptr<engine::Texture>& BriefingCard::Icon(WarmUpExercise exercise) const {
    // One cache for all cards, filled on first use. An icon that failed to load stays null and is
    // tried again at the next draw.
    static std::array<std::shared_ptr<engine::Texture>, WarmUpExercises::Order.size()> icons;
    auto& icon = icons[WarmUpExercises::IndexOf(exercise)];
    if (!icon)
        icon = engine::Resources::Load<engine::Texture>("WarmUp/icon-" +
                                                        std::string(WarmUpExercises::Banner(exercise).Icon));
    return icon;
}

} // namespace presentation
