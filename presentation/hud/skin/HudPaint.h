#pragma once

#include <string_view>

#include "engine/gui/Gui.h"
#include "presentation/hud/rules/Moment.h"

namespace presentation {
class CourtHudReveal;
} // namespace presentation

/// The strokes that the match display is drawn with, inside a GUI pass. A colour multiplies the style's own.
namespace presentation::HudPaint {

inline constexpr engine::Color Gold{1.0f, 0.86f, 0.3f};
inline constexpr engine::Color InkOnGold{0.10f, 0.08f, 0.03f};

/// Puts the GUI's matrix, tints, `Enabled` and `Group` back when it ends.
class Restore {
public:
    Restore() = default;
    ~Restore();
    Restore(const Restore&) = delete;
    Restore& operator=(const Restore&) = delete;

private:
    engine::Affine2 _matrix = engine::Gui::Matrix;
    engine::Color _tint = engine::Gui::Tint;
    engine::Color _textTint = engine::Gui::TextTint;
    engine::Color _backgroundTint = engine::Gui::BackgroundTint;
    bool _enabled = engine::Gui::Enabled;
    std::string_view _group = engine::Gui::Group;
};

/// Fades and pops all that follows, up to the end of a `Restore`. False, and no change, while the element is hidden.
bool PushReveal(const CourtHudReveal& reveal, engine::Rect area, RealMoment now, bool reducedMotion);

/// With that font size, rounded half to even.
engine::GuiStyle Sized(engine::GuiStyle style, float size);
/// Without wrapping, and so small that the text's widest line fits.
engine::GuiStyle Fitted(engine::GuiStyle style, std::string_view text, float width);

/// A surface without words.
void Plate(engine::Rect area, const engine::GuiStyle& style, engine::Color color = engine::Color::White);
/// A surface with its words, shrunk to fit: a chip.
void FitBox(engine::Rect area, std::string_view text, const engine::GuiStyle& style,
            engine::Color color = engine::Color::White);
void FitLabel(engine::Rect area, std::string_view text, const engine::GuiStyle& style,
              engine::Color ink = engine::Color::White);
/// With a drop shadow; a single line is shrunk to fit.
void Shadowed(engine::Rect area, std::string_view text, const engine::GuiStyle& style,
              engine::Color ink = engine::Color::White);
/// As `Shadowed`, on a plate that is little larger than the words.
void OnBackdrop(engine::Rect area, std::string_view text, const engine::GuiStyle& style, const engine::GuiStyle& plate);

void Line(engine::Vec2 from, engine::Vec2 to, float width, engine::Color color);
/// A line with two strokes at its end, which reach `head.X` back and `head.Y` to either side.
void Arrow(engine::Vec2 from, engine::Vec2 to, float width, engine::Vec2 head, engine::Color color);

} // namespace presentation::HudPaint
