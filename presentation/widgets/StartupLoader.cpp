/*
 * Builds the loading screen and animates it from `Tick`. In each tick `Advance` moves the age and
 * progress, `ShowStep` picks the texts, `Place` writes both into styles, and `Finish` takes the
 * screen away once the exit is over. `Ready` just sets a flag, so the exit begins in a later tick,
 * when the bar is full and the minimum time has passed. The constructor looks up texts and fonts,
 * which is why `Show` applies the language before creating it.
 */
#include "presentation/widgets/StartupLoader.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/menu/Panel.h"
#include "engine/menu/paint/VectorPainter.h"
#include "engine/platform/Resources.h"
#include "engine/platform/Screen.h"
#include "engine/render/Texture.h"
#include "engine/text/Font.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/Gradients.h"
#include "presentation/widgets/PhoneFonts.h"
#include "presentation/widgets/PhoneText.h"

using engine::Color;
using engine::Font;
using engine::Screen;
using engine::Vec2;
using namespace engine::menu;

namespace presentation {
namespace {

constexpr std::array<std::string_view, 4> Steps{"loading.lines", "loading.balls", "loading.net", "loading.stands"};
constexpr float StepSeconds = 0.85f;
// A long frame counts as this much, so a stall does not make the bar jump. The minimum time is
// counted the same way and therefore takes at least 44 ticks.
constexpr float LongestTick = 0.05f;
constexpr float BallRadius = 15.0f;
constexpr Color Royal = Color::Hex(0x1446BE);
constexpr Color Gold = Color::Hex(0xFFC430);
constexpr Color Shade{0.0f, 0.04f, 0.2f, 0.9f};

class Heart : public Element {
public:
    explicit Heart(const Color& ink) {
        // Points are shares of the box, so the shape scales with it. The outline starts at the
        // bottom tip, climbs the left side to the notch at 0.26, and returns down the right side
        // as its mirror image.
        Set(&Style::Width, 13).Set(&Style::Height, 12).SetPainter([this, ink](VectorPainter& painter) {
            const engine::Rect box = ContentBox();
            const auto at = [&](float x, float y) { return Vec2{box.X + x * box.Width, box.Y + y * box.Height}; };
            painter.FillColor = ink;
            painter.MoveTo(at(0.5f, 1.0f));
            painter.CurveTo(at(0.1f, 0.68f), at(-0.05f, 0.32f), at(0.22f, 0.08f));
            painter.CurveTo(at(0.38f, -0.04f), at(0.5f, 0.12f), at(0.5f, 0.26f));
            painter.CurveTo(at(0.5f, 0.12f), at(0.62f, -0.04f), at(0.78f, 0.08f));
            painter.CurveTo(at(1.05f, 0.32f), at(0.9f, 0.68f), at(0.5f, 1.0f));
            painter.ClosePath();
            painter.Fill();
        });
    }
};

Element& ShowPicture(Element& element, std::string_view path) {
    return element.Set(&Style::Picture, engine::Resources::Load<engine::Texture>(path));
}

Element& Bar(Element& parent, Length height, const Color& color, float radius) {
    return parent.Add().Set(&Style::Height, height).Set(&Style::BackgroundColor, color).Set(AllRadii, radius);
}

Label& Words(Element& parent, std::string_view font, float size, const Shadow& shadow) {
    Label& label = parent.Add<Label>();
    label.Set(&Style::Font, Font::Find(font)).Set(&Style::FontSize, size).Set(&Style::TextShadow, shadow);
    return label;
}

} // namespace

StartupLoader& StartupLoader::Show(engine::menu::Panel& panel) {
    PhoneFonts::Use(panel, PhoneText::Apply({}));
    return panel.Root().Add<StartupLoader>();
}

StartupLoader::StartupLoader() {
    SetName("startup-loader").Cover().Set(&Style::Overflow, Overflow::Hidden).Set(&Style::BackgroundColor, Royal);
    _plate = Hold(Add().Cover().SetPickable(false).Set(&Style::PictureFit, engine::menu::Fit::Cover));

    _hud = Hold(Add("#startup-hud").SetPickable(false));
    _hud->Set(&Style::Position, Position::Absolute).Set(&Style::Left, 0).Set(&Style::Right, 0);
    // Starts invisible; `Place` fades it in.
    _hud->Set(&Style::AlignItems, Align::Center).Set(&Style::Opacity, 0);

    _status = Hold(Words(*_hud, "Fonts/BarlowCondensed-ExtraBoldItalic", 20, {{0, 2}, 4, Shade}));
    // Thai sets vowel and tone marks above and below its consonants, so its letters get no extra
    // spacing.
    _status->Set(&Style::TextColor, Color::White).Set(&Style::LetterSpacing, Loc::Locale() == "th" ? 0.0f : 1.4f);
    _status->Set(&Style::TextAcross, TextAlign::Center).Set(&Style::MarginBottom, 30);
    AddTrack();
    AddSignOff();
    // Comes after the parts are made, because it writes to the plate and the hud.
    Fit();
}

void StartupLoader::AddTrack() {
    _track = Hold(Bar(_hud->Add().Set(&Style::Width, Percent(66)), 12, Color::Hex(0x03123C, 0.85f), 6));
    _fill = Hold(Bar(*_track, Percent(100), Gold, 6).Set(&Style::Overflow, Overflow::Hidden));
    Element& shine = Bar(*_fill, Percent(42), Color::White.WithAlpha(0.45f), 3);
    shine.Set(&Style::MarginTop, 1).Set(&Style::MarginLeft, 4).Set(&Style::MarginRight, 4);
    // A child of the track, not of the fill, which hides what reaches beyond it and would cut the
    // ball off.
    _ball = Hold(ShowPicture(_track->Add(), "Loading/Ball"));
    _ball->Set(&Style::Position, Position::Absolute).Set(&Style::Bottom, 11);
    _ball->Set(&Style::Width, 2 * BallRadius).Set(&Style::Height, 2 * BallRadius);
}

void StartupLoader::AddSignOff() {
    Element& row = _hud->Add().Set(&Style::Direction, Direction::Row);
    row.Set(&Style::AlignItems, Align::Center).Set(&Style::MarginTop, 14);
    _note = Hold(Words(row, "Fonts/Barlow-SemiBold", 14, {{0, 1}, 3, Shade}).SetText(Loc::T("loading.sign-off")));
    _note->Set(&Style::Italic, true).Set(&Style::TextColor, Color::White.WithAlpha(0.95f));
    row.Add<Heart>({}, Gold).Set(&Style::MarginLeft, 6);
}

void StartupLoader::Fit() {
    // Stored even when a side is zero, so `Tick` tries again as soon as the size changes.
    _fitted = Screen::Size();
    if (_fitted.X <= 0.0f || _fitted.Y <= 0.0f) return;
    ShowPicture(*_plate, _fitted.X < _fitted.Y ? "Loading/Plate" : "Loading/PlateWide");
    // The safe area's offset as a percentage of the height, plus 4.5: an offset of 34 on a height
    // of 850 gives 4 + 4.5 = 8.5 percent.
    _hud->Set(&Style::Bottom, Percent(Screen::SafeArea().Y * 100.0f / _fitted.Y + 4.5f));
}

// The order counts: an exit that `Advance` starts shows its closing text and begins to move in the
// same tick. `Finish` is last because it removes the element from the tree.
void StartupLoader::Tick(float seconds) {
    if (Screen::Size() != _fitted) Fit();
    seconds = std::min(seconds, LongestTick);
    Advance(seconds);
    ShowStep();
    if (_exitAge) *_exitAge += seconds;
    const float exit = base::Clamp01(_exitAge.value_or(0.0f) / ExitTime);
    Place(exit);
    if (exit >= 1.0f) Finish();
}

void StartupLoader::Advance(float seconds) {
    _age += seconds;
    // Until the game is ready, the target nears 0.85 but never passes it. The cap by age on the
    // next line holds it back early on: after 1 second the target is about 0.59, but the cap is 1
    // / 2.2, about 0.45.
    const float target = _ready ? 1.0f : 0.85f * (1.0f - std::exp(-1.2f * _age));
    const float eased = base::Lerp(_shown, std::min(target, _age / MinimumShow), std::min(7.0f * seconds, 1.0f));
    // Easing closes a share of the gap, 35 percent in a tick of 0.05 seconds, and so would creep
    // towards 1 ever more slowly. The steady 0.15 per second carries it over the end.
    _shown = std::min(_ready ? eased + 0.15f * seconds : eased, 1.0f);
    // An exit under way also returns here, so its age is not set back to zero.
    if (!_ready || Exiting() || _age < MinimumShow || _shown < 0.995f) return;
    _shown = 1.0f;
    _exitAge = 0.0f;
}

void StartupLoader::ShowStep() {
    // At an age of 2 seconds, 2 / 0.85 gives step 2, "loading.net"; the last text stays until the
    // exit. The exit has the number after the last step, which marks a change but is never used as
    // an index.
    const std::size_t step =
        Exiting() ? Steps.size() : std::min(Steps.size() - 1, base::Truncate<std::size_t>(_age / StepSeconds));
    // `_step` starts empty, so the first call sets the texts too.
    if (std::exchange(_step, step) == step) return;
    _status->SetText(Loc::T(Exiting() ? "loading.game-on" : Steps[step]));
    _note->SetText(Loc::T("loading.sign-off"));
}

void StartupLoader::Place(float exit) {
    const float sinceEntry = _age - 0.2f;
    // The hud fades in from 0.2 to 0.6 seconds of age and is gone after the first 60 percent of
    // the exit. The whole screen starts fading at 20 percent of the exit, so the two overlap.
    _hud->Set(&Style::Opacity, (1.0f - engine::Smoothstep(exit / 0.6f)) * engine::Smoothstep(sinceEntry / 0.4f));
    _hud->Set(&Style::Translate, {0, (1.0f - engine::Smoothstep(2.0f * sinceEntry)) * 14.0f});
    _fill->Set(&Style::Width, Percent(_shown * 100.0f));
    // Squaring makes the ball speed up as it leaves: 130 units up halfway through the exit, 520 at
    // its end.
    _ball->Set(&Style::Left, Percent(_shown * 100.0f)).Set(&Style::Translate, {-BallRadius, -520.0f * exit * exit});
    // Rolls without slipping: distance divided by radius is the angle in radians. Half of a track
    // of 300 units is 150 / 15 = 10 radians, about 573 degrees.
    _ball->Set(&Style::Rotate, _shown * _track->Box().Width / BallRadius * 180.0f / base::Pi);
    Set(&Style::Opacity, 1.0f - engine::Smoothstep((exit - 0.2f) / 0.8f));
}

void StartupLoader::Finish() {
    // The event is moved out first because removal may release the last reference to this object.
    // After `Remove`, just the local copy is used.
    const base::Event<> done = std::exchange(Done, {});
    Remove();
    done.Raise();
}

} // namespace presentation
