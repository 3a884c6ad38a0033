/*
 * Draws the prompt in one of three forms: a row of arrows over a line of words, a single arrow
 * with its direction, or one line of action and gesture. `ChoicesOf` and `ReadOut` choose the form
 * by comparing the English prompt, and `Place` and `Draw` ask them in the same order, so that the
 * pill's size fits what is painted in it. Translation comes last, through `PromptWords`. The last
 * prompt is kept with its content, which lets the pill fade out with its words after the caller
 * has sent an empty one.
 */
#include "presentation/hud/panels/ActionPill.h"

#include <algorithm>
#include <optional>

#include "gameplay/simulation/Labels.h"
#include "gameplay/tactics/FixedList.h"
#include "presentation/hud/panels/PromptWords.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"

namespace presentation {

namespace {

using engine::Color;
using engine::GuiStyle;
using engine::Rect;
using engine::Vec2;

constexpr Color HelperQuiet{0.73f, 0.86f, 0.96f};
constexpr Color HelperWait{1.0f, 0.85f, 0.25f, 0.95f};
constexpr Color HelperReady{0.35f, 1.0f, 0.45f};
constexpr Color PillShadow{0.0f, 0.04f, 0.12f, 0.8f};
constexpr Color Rule{0.61f, 0.85f, 1.0f, 0.16f};

constexpr Vec2 Leftwards{-1.0f, 0.0f};
constexpr Vec2 Rightwards{1.0f, 0.0f};
constexpr Vec2 Upwards{0.0f, -1.0f};
// In the order of `Content::Blockable`, from the left, since both are read with the same index.
constexpr ActionPill::Arrows BlockArrows{{{gameplay::labels::ChipLeft, Leftwards},
                                          {gameplay::labels::ChipMid, Upwards},
                                          {gameplay::labels::ChipRight, Rightwards}}};

using Choices = gameplay::FixedList<ActionPill::Arrow, 3>;

/// Those that stand above the prompt; none for a pill of one line.
Choices ChoicesOf(const ActionPill::Content& content) {
    // Prompts are compared whole, so one that is worded differently here and in the English texts
    // falls back to the form of one line. The same happens to a block prompt with no blockable
    // lane.
    Choices choices;
    if (!content.SwipeHints) return choices;
    if (content.Prompt == "SWIPE TO BLOCK") {
        for (std::size_t lane = 0; lane < BlockArrows.size(); ++lane)
            if (content.Blockable[lane]) choices.push_back(BlockArrows[lane]);
    } else if (content.Prompt == "SWIPE TO SPIKE · TAP TO TIP" || content.Prompt == "SWIPE TO SPIKE · TAP TO PASS") {
        for (const ActionPill::Arrow& arrow : ActionPill::SpikeArrows(content.Inwards)) choices.push_back(arrow);
    }
    return choices;
}

/// The arrow of a prompt that only names a direction.
std::optional<ActionPill::Arrow> ReadOut(const ActionPill::Content& content) {
    // Only from the middle does a spike go deep.
    for (const int inwards : {content.Inwards, 0})
        for (const ActionPill::Arrow& arrow : ActionPill::SpikeArrows(inwards))
            if (arrow.Direction == content.Prompt) return arrow;
    // The hitter's own side is tried first: with `Inwards` at -1, SHORT is found there and points
    // left. DEEP is not among that side's arrows and is found in the second round, with 0. Prompts
    // that name no direction end here.
    return std::nullopt;
}

// Takes the English prompt, not the translated words, or the two special inks would be lost in
// other languages.
Color ActionInk(std::string_view prompt) {
    return prompt == "WAIT" ? HelperWait : prompt == "TAP ON GREEN" ? HelperReady : Color::White;
}

/// A prompt of one line: its action, and beside it in small letters its gesture.
struct Phrase {
    // A prompt with a percent sign has its action set in the gesture's letters.
    Phrase(const HudSkin& skin, std::string_view prompt)
        : Words(PromptWords::Split(skin.Texts, prompt)),
          ActionStyle(prompt.find('%') == prompt.npos ? skin.Styles.HelperAction : skin.Styles.HelperGesture),
          ActionWidth(ActionStyle.Measure(Words.Action).X),
          GestureWidth(skin.Styles.HelperGesture.Measure(Words.Gesture).X),
          Gap(GestureWidth > 0.0f ? 8.0f * skin.Layout.UiScale : 0.0f) {}

    // Without a gesture the gap is 0, so the action alone stands exactly in the middle.
    float Width() const { return ActionWidth + Gap + GestureWidth; }

    // Members are initialised in the order of their declaration, whatever the constructor's list
    // says. The widths need `Words` and `ActionStyle`, and `Gap` needs `GestureWidth`, so this
    // order must stay.
    PromptWords::Parts Words;
    const GuiStyle& ActionStyle;
    float ActionWidth;
    float GestureWidth;
    float Gap;
};

/// Words too wide for the area are shrunk.
void HelperLabel(Rect area, std::string_view text, const GuiStyle& style, Color ink) {
    // The shadow goes first, to lie under the letters. It drops by a twentieth of their size but
    // at least a pixel: 1 for letters of 14, 2 for letters of 40.
    HudPaint::FitLabel(area.Moved({0.0f, std::max(0.05f * style.Text.Size, 1.0f)}), text, style, PillShadow);
    HudPaint::FitLabel(area, text, style, ink);
}

void DrawDirection(const HudSkin& skin, Rect area, const ActionPill::Arrow& arrow, const GuiStyle& style) {
    const float s = skin.Layout.UiScale;
    const float icon = 18.0f * s, lead = icon + 6.0f * s;
    const std::string_view words = PromptWords::Direction(skin.Texts, arrow.Direction);
    // Icon and words are centred together, so the words may take only what the icon's 24 units
    // leave; `HelperLabel` shrinks longer ones into that width.
    const float width = std::min(style.Measure(words).X, area.Width - lead);
    const float left = area.Center().X - 0.5f * (lead + width);
    const Vec2 middle{left + 0.5f * icon, area.Center().Y};
    // A heading of (1, -1) moves the tip 7 units right and 7 up from the icon's middle: half of
    // 18, less 2 for the edge.
    const Vec2 half = arrow.Heading * (0.5f * icon - 2.0f * s);
    HudPaint::Arrow(middle - half, middle + half, 2.0f * s, {5.0f * s, 4.0f * s}, HudPaint::Gold);
    HelperLabel({left + lead, area.Y, width, area.Height}, words, style, HudPaint::Gold);
}

void DrawChoices(const HudSkin& skin, Rect pill, std::string_view prompt, const Choices& choices) {
    const float s = skin.Layout.UiScale;
    const float left = pill.X + 12.0f * s, width = pill.Width - 24.0f * s;
    // The choices must not be empty, as their number divides the width. Inside a pill of 260 there
    // are 236 units: about 79 for each of three arrows, 118 for each of two.
    Rect share{left, pill.Y + 6.0f * s, width / static_cast<float>(choices.size()), 30.0f * s};
    for (const ActionPill::Arrow& arrow : choices) {
        DrawDirection(skin, share, arrow, skin.Styles.HelperDirection);
        share.X += share.Width;
    }
    engine::Gui::Fill({left, pill.Y + 38.0f * s, width, s}, Rule);
    HelperLabel({left, pill.Y + 40.0f * s, width, 22.0f * s}, PromptWords::Line(skin.Texts, prompt),
                skin.Styles.HelperGesture, HelperQuiet);
}

void DrawPhrase(const HudSkin& skin, Rect pill, std::string_view prompt) {
    const Phrase phrase(skin, prompt);
    const float room = pill.Width - 24.0f * skin.Layout.UiScale;
    // Both parts and the gap shrink by one factor, so they keep their proportions and do not
    // overlap: a phrase of 200 in a room of 150 is drawn at 0.75.
    const float squeeze = std::min(1.0f, room / phrase.Width());
    const float left = pill.Center().X - 0.5f * phrase.Width() * squeeze;
    Rect action{left, pill.Y, phrase.ActionWidth * squeeze, pill.Height};
    Rect gesture{left, pill.Y, phrase.GestureWidth * squeeze, pill.Height};
    if (phrase.Words.ActionFirst)
        gesture.X = action.XMax() + phrase.Gap * squeeze;
    else
        action.X = gesture.XMax() + phrase.Gap * squeeze;
    HelperLabel(action, phrase.Words.Action, phrase.ActionStyle, ActionInk(prompt));
    HelperLabel(gesture, phrase.Words.Gesture, skin.Styles.HelperGesture, HelperQuiet);
}

} // namespace

ActionPill::Arrows ActionPill::SpikeArrows(int inwards) {
    // Listed as they stand on the screen from left to right, because `DrawChoices` lays them out
    // in this order. The left side mirrors the right one; Y grows downwards, so up is negative.
    if (inwards == 0) return {{{"SHORT", Leftwards}, {"DEEP", Upwards}, {"SHORT", Rightwards}}};
    const Arrow line{"LINE", Upwards};
    const Vec2 way = inwards > 0 ? Rightwards : Leftwards;
    const Arrow cross{"CROSS", way + Upwards}, sharp{"SHORT", way};
    return inwards > 0 ? Arrows{{line, cross, sharp}} : Arrows{{sharp, cross, line}};
}

Rect ActionPill::Place(const HudSkin& skin, const Content& content) {
    const CourtHudLayout& layout = skin.Layout;
    const float s = layout.UiScale;
    const bool isChoice = !ChoicesOf(content).empty();
    // Each form is measured in the style it is drawn with. A lone direction adds 30 units: 24 for
    // the icon and its gap, and 6 to spare.
    const float words =
        isChoice ? skin.Styles.HelperGesture.Measure(PromptWords::Line(skin.Texts, content.Prompt)).X
        : ReadOut(content)
            ? skin.Styles.HelperAction.Measure(PromptWords::Direction(skin.Texts, content.Prompt)).X + 30.0f * s
            : Phrase(skin, content.Prompt).Width();
    const Vec2 least = (isChoice ? Vec2{260.0f, 67.0f} : Vec2{144.0f, 44.0f}) * s;
    // At scale 1, words of 100 need 132 and get the least width of 144; words of 300 get 332, if
    // the screen has that and 24 more.
    const float width = std::min(std::max(32.0f * s + words, least.X), layout.Area.Width - 24.0f * s);
    // In a wide window the athletes stand where the higher place is.
    const bool isLow = content.OverChips || layout.Landscape;
    // The pill hangs on its lower edge, so the taller form with choices grows upwards.
    const float foot = (isLow ? layout.ActionPill : layout.ActionPillHigh).YMax();
    return {layout.Area.Center().X - 0.5f * width, foot - least.Y, width, least.Y};
}

void ActionPill::Draw(const HudSkin& skin, const Content& content, RealMoment now, bool reducedMotion) {
    if (!content.Prompt.empty()) {
        // The prompt is a view of the caller's text, so its letters are copied to outlive this
        // call. An empty prompt leaves both members as they were, for the fading.
        _prompt = content.Prompt;
        _content = content;
    }
    _reveal.Set(!content.Prompt.empty(), now);
    // `_prompt` is empty before the first prompt and after `Clear`, which thereby hides the pill
    // even in the middle of a fade.
    if (_prompt.empty() || !_reveal.Visible(now)) return;

    // The stored content still holds the caller's view; it must point to the copy before `Place`
    // and the choice of form read it.
    _content.Prompt = _prompt;
    // This setting follows the caller even while the pill fades; the other fields stay as they
    // came with the last prompt.
    _content.SwipeHints = content.SwipeHints;
    const Rect pill = Place(skin, _content);
    const HudPaint::Restore restore;
    HudPaint::PushReveal(_reveal, pill, now, reducedMotion);
    HudPaint::Plate(pill, skin.Theme.Glass);
    if (const Choices choices = ChoicesOf(_content); !choices.empty())
        DrawChoices(skin, pill, _prompt, choices);
    else if (const auto arrow = ReadOut(_content))
        DrawDirection(skin, pill, *arrow, skin.Styles.HelperAction);
    else
        DrawPhrase(skin, pill, _prompt);
}

} // namespace presentation
