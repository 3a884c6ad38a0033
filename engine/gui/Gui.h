#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Color.h"
#include "engine/core/Rect.h"
#include "engine/gui/Canvas.h"
#include "engine/text/TextService.h"

namespace engine {

/// The looks of a box, label or button: a plain value, copied and changed.
struct GuiStyle {
    struct State {
        /// Null draws no background.
        std::shared_ptr<Texture> Background;
        Color Ink = Color::White;
    };

    State Normal;
    State Hover;
    State Active;
    TextStyle Text;
    /// What of the background keeps its size when it is stretched, in its pixels: left, right, top, bottom.
    Vec4 Border;
    /// Pixels between the edge and the text: left, right, top, bottom.
    Vec4 Padding;
    /// Cuts the text at the rectangle.
    bool Clips = false;

    /// With its padding, on one line unless the text has line breaks.
    Vec2 Measure(std::string_view text) const;
    float HeightFor(std::string_view text, float width) const;
};

enum class GuiEventKind : std::int32_t { MouseDown, MouseUp, MouseDrag, Repaint, Used };

struct GuiEvent {
    GuiEventKind Kind = GuiEventKind::Repaint;
    /// In GUI pixels, through the inverse of `Gui::Matrix`.
    Vec2 Position;
    /// 0 is the left one, or the first finger.
    int Button = 0;
};

/// A box, label or button as it was painted; pixels of the screen.
struct GuiPainting {
    Rect Area;
    bool HasBackground = false;
    std::string_view Text;
    /// Around all letters.
    Rect Letters;
    float FontSize = 0.0f;
};

/// The immediate interface of the match display, for use inside `OnGui`. Pixels from the top left. `OnGui` runs once
/// for each press, drag and release and once to paint, with all public members as they stand here: count nothing in it.
class Gui {
public:
    static inline Affine2 Matrix;
    /// Greys what is drawn and takes no presses.
    static inline bool Enabled = true;
    /// Buttons of one group are one control for a `DoubleTap`: each takes a tap right after another. Without a name, a
    /// button is known by its place.
    static inline std::string_view Group;
    // Tints of everything, of texts and of backgrounds.
    static inline Color Tint = Color::White;
    static inline Color TextTint = Color::White;
    static inline Color BackgroundTint = Color::White;

    /// While set, it is told all that is painted with a style: for checking a screen by rule.
    static inline std::function<void(const GuiPainting&)> Inspector;

    static void ScaleAround(Vec2 by, Vec2 pivot) { Matrix = Matrix * Affine2::Scale(by, pivot); }
    /// Degrees; positive turns clockwise.
    static void TurnAround(float degrees, Vec2 pivot) { Matrix = Matrix * Affine2::Turn(degrees, pivot); }

    static GuiEvent Event();
    /// Nobody else acts on this event.
    static void Use();

    static void Fill(const Rect& area, const Color& color);
    /// A line with smooth sides through points that bend gently; its ends are cut straight.
    static void Stroke(std::span<const Vec2> points, float width, const Color& color);
    static void Picture(const Rect& area, const std::shared_ptr<Texture>& texture);
    static void Box(const Rect& area, std::string_view text = {}, const GuiStyle& style = BoxStyle());
    static void Label(const Rect& area, std::string_view text, const GuiStyle& style = LabelStyle());
    /// True once, on a release inside after a press inside.
    static bool Button(const Rect& area, std::string_view text, const GuiStyle& style = ButtonStyle());
    /// A button that looks pressed while it is on. The new value.
    static bool Toggle(const Rect& area, bool on, std::string_view text, const GuiStyle& style = ToggleStyle());

    /// The control that holds the finger; 0 when none does, below 0 for a button. While one does, no button takes it.
    static int HotControl();
    /// A number of the caller's own choice, above 0; 0 lets go. Lifting the finger lets go too.
    static void SetHotControl(int control);

    // What other styles are copied from.
    static const GuiStyle& BoxStyle();
    static const GuiStyle& LabelStyle();
    static const GuiStyle& ButtonStyle();
    static const GuiStyle& ToggleStyle();
    /// Draws nothing: an invisible button.
    static const GuiStyle& NoStyle();

private:
    friend class Application;
    friend class Scene;

    /// Runs all passes of a frame and leaves the picture in the canvas.
    static void RunPasses(Canvas& canvas);
    /// Puts the public members back.
    static void Reset();
};

} // namespace engine
