/*
 * Runs an immediate interface: the same calls that paint a control also answer whether it was
 * clicked. `RunPasses` fills `pass` for each pointer event that counts and lets `Scene::Gui` run,
 * then does so once more with a canvas to paint. Without a canvas the painting functions return at
 * once, and `IsClicked` acts on mouse kinds alone, so a control can do both in every pass. What
 * must last from one pass or frame to the next, such as the control that holds the finger, stands
 * in the variables beside `pass`.
 */
#include "engine/gui/Gui.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/platform/DoubleTap.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

// Shared by all buttons, and below 0 so that it cannot meet the numbers that callers choose for
// their own controls.
constexpr int ButtonControl = -1;
/// What is left of the opacity of what is switched off.
constexpr float Greyed = 0.5f;

/// The pass that runs now. Places count in screen pixels from the top left.
struct Pass {
    GuiEventKind Kind = GuiEventKind::Repaint;
    Vec2 At;
    int Button = 0;
    // The event behind this pass, which `Gui::Use` marks as used. Null while painting, where there
    // is nothing to use up.
    PointerEvent* Input = nullptr;
    /// Null unless it paints.
    engine::Canvas* Canvas = nullptr;
};

Pass pass;
// 0 while nothing holds the finger. It outlives the pass, as press and release come in different
// ones.
int hotControl = 0;
/// Of the button that holds the finger, on the screen.
Rect pressed;
// Where the press fell, not where the finger is now: a button is known again by this point after
// the finger has slid off.
Vec2 pressedAt;
// One for each mouse button, set by a press that nobody had used before the GUI saw it. Only such
// a press leads to drags and a release here.
std::array<bool, 3> held{};
/// A mouse moves without a press, a finger cannot.
bool hovers = false;

Vec2 Inside(Vec2 screenPoint) {
    // What is scaled to nothing cannot be hit.
    const bool isFlat = Gui::Matrix.A * Gui::Matrix.D == Gui::Matrix.B * Gui::Matrix.C;
    // A flat matrix has no inverse, so the answer is a point far outside any usual rectangle.
    return isFlat ? Vec2{-1e9f, -1e9f} : Gui::Matrix.Inverse().Point(screenPoint);
}

// Switched off, a colour with alpha 0.8 comes out with 0.4, before the tint's own alpha.
Color Tinted(const Color& color) {
    const Color tinted = color * Gui::Tint;
    return Gui::Enabled ? tinted : tinted.WithAlpha(tinted.A * Greyed);
}

/// The smallest upright rectangle on the screen around one in GUI pixels.
Rect OnScreen(const Rect& area) {
    // All four corners are needed because the matrix may turn: a rectangle of 100 by 20, turned by
    // 90 degrees, covers 20 by 100.
    const std::array<Vec2, 4> corners{Gui::Matrix.Point({area.X, area.Y}), Gui::Matrix.Point({area.XMax(), area.Y}),
                                      Gui::Matrix.Point({area.X, area.YMax()}),
                                      Gui::Matrix.Point({area.XMax(), area.YMax()})};
    Vec2 low = corners[0], high = corners[0];
    for (const Vec2 corner : corners) {
        low = {std::min(low.X, corner.X), std::min(low.Y, corner.Y)};
        high = {std::max(high.X, corner.X), std::max(high.Y, corner.Y)};
    }
    return {low.X, low.Y, high.X - low.X, high.Y - low.Y};
}

// In the pixels of the layout. It grows from the centre of the first letter, not from zero, which
// would draw the origin into the result.
Rect AroundLetters(const TextLayout& words) {
    if (words.Quads.empty()) return {};
    Vec2 low = words.Quads.front().Place.Center(), high = low;
    for (const TextLayout::Quad& quad : words.Quads) {
        // Each has a free pixel all round.
        const Rect letter = quad.Place.Grown(-1.0f);
        low = {std::min(low.X, letter.X), std::min(low.Y, letter.Y)};
        high = {std::max(high.X, letter.XMax()), std::max(high.Y, letter.YMax())};
    }
    return {low.X, low.Y, high.X - low.X, high.Y - low.Y};
}

// Draws the background, then the text in what the padding leaves, and tells the inspector of both.
// It leaves the canvas without a `Clip`.
void Paint(const Rect& area, std::string_view text, const GuiStyle& style, const GuiStyle::State& looks) {
    if (!pass.Canvas) return;
    Canvas& canvas = *pass.Canvas;
    canvas.Matrix = Gui::Matrix;
    if (looks.Background) canvas.DrawSliced(area, looks.Background, style.Border, Tinted(Gui::BackgroundTint));
    if (text.empty()) {
        if (Gui::Inspector && looks.Background) Gui::Inspector({OnScreen(area), true, {}, {}});
        return;
    }
    const Vec4& padding = style.Padding;
    // With a padding of 4 on each side, an area 100 wide leaves 92 for text. An area smaller than
    // its padding leaves 0, never a negative size.
    const Rect room{area.X + padding.X, area.Y + padding.Z, std::max(area.Width - padding.X - padding.Y, 0.0f),
                    std::max(area.Height - padding.Z - padding.W, 0.0f)};
    // The canvas does not move its clip by the matrix, so it is given in screen pixels. For a
    // turned area it is the upright rectangle around it.
    if (style.Clips) canvas.Clip = OnScreen(area);
    const auto words = TextService::Lay(text, style.Text, room.Size());
    canvas.Draw(*words, room.Position(), Tinted(looks.Ink * Gui::TextTint));
    canvas.Clip.reset();
    if (Gui::Inspector)
        Gui::Inspector({OnScreen(area), looks.Background != nullptr, text,
                        OnScreen(AroundLetters(*words).Moved(room.Position())), style.Text.Size});
}

/// Buttons have no names. The pressed one is known again by its place, and may sway and swell a little.
bool HoldsFinger(const Rect& area) {
    if (hotControl != ButtonControl) return false;
    const Rect now = OnScreen(area);
    // Measured against the size at the press: a button pressed at 100 wide is still the same one
    // from 70 to 130.
    const auto isLike = [](float a, float b) { return std::abs(a - b) <= 0.3f * b; };
    return now.Contains(pressedAt) && isLike(now.Width, pressed.Width) && isLike(now.Height, pressed.Height);
}

DoubleTap::Control AsControl(const Rect& area) {
    return Gui::Group.empty() ? DoubleTap::Control{{}, OnScreen(area)}
                              : DoubleTap::Control{std::string(Gui::Group), {}};
}

/// Whether a button there has just been pressed and released.
bool IsClicked(const Rect& area) {
    const bool isInside = area.Contains(Inside(pass.At));
    switch (pass.Kind) {
        case GuiEventKind::MouseDown:
            // The first button called that contains the point wins, since `Gui::Use` changes the
            // kind of the pass and later ones fall to `default`.
            if (!isInside || !Gui::Enabled || pass.Button != 0 || hotControl != 0) return false;
            // A refusal leaves the event unused, so controls called later may still take it.
            if (!DoubleTap::MayTake(pass.At, AsControl(area))) return false;
            hotControl = ButtonControl;
            pressed = OnScreen(area);
            pressedAt = pass.At;
            Gui::Use();
            return false;
        case GuiEventKind::MouseDrag:
            // Drags are used up even outside the button, as long as it holds the finger.
            if (HoldsFinger(area)) Gui::Use();
            return false;
        case GuiEventKind::MouseUp:
            if (pass.Button != 0 || !HoldsFinger(area)) return false;
            // Let go before the place is checked, so that a release outside frees the finger
            // without a click.
            hotControl = 0;
            Gui::Use();
            if (!isInside || !Gui::Enabled) return false;
            DoubleTap::Note(pass.At, AsControl(area));
            return true;
        default:
            return false;
    }
}

// The result points into `style`. A held button looks active only while the pointer is inside, and
// no button shows its hover look while some control holds the finger.
const GuiStyle::State& LooksOf(const Rect& area, const GuiStyle& style) {
    if (!Gui::Enabled || !area.Contains(Inside(pass.At))) return style.Normal;
    if (HoldsFinger(area)) return style.Active;
    return hovers && hotControl == 0 ? style.Hover : style.Normal;
}

// Keeps `held` and `hovers` up to date as well, so it has to see each event in order, even those
// that get no pass.
std::optional<GuiEventKind> KindOf(const PointerEvent& event) {
    // Higher buttons share the last flag: 4 becomes 2.
    const auto button = static_cast<std::size_t>(std::clamp(event.Button, 0, 2));
    switch (event.What) {
        case PointerEvent::Kind::Down:
            held[button] = !event.Used;
            hovers = false;
            return GuiEventKind::MouseDown;
        case PointerEvent::Kind::Up:
            // Clears the flag and reports the release only if it was set.
            return std::exchange(held[button], false) ? std::optional(GuiEventKind::MouseUp) : std::nullopt;
        case PointerEvent::Kind::Move:
            if (held[0] || held[1] || held[2]) return GuiEventKind::MouseDrag;
            hovers = true;
            return std::nullopt;
        case PointerEvent::Kind::Cancel:
            // No release is reported after this: the press ends without a click.
            held = {};
            hotControl = 0;
            return std::nullopt;
        default:
            return std::nullopt;
    }
}

// --- looks ------------------------------------------------------------------------------------------------------

constexpr int Radius = 8;

/// A round-cornered plate, lighter along its upper edge.
std::shared_ptr<Texture> Plate(const Color& color) {
    // 20 pixels: two corners of 8 and 4 straight ones between them. `Middle` is 10, `Straight` 2.
    constexpr int Size = 2 * Radius + 4;
    constexpr float Middle = static_cast<float>(Size) * 0.5f, Straight = Middle - Radius;
    Picture picture(Size, Size);
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            const Vec2 way{static_cast<float>(x) + 0.5f - Middle, static_cast<float>(y) + 0.5f - Middle};
            // How far the pixel lies beyond the straight part, on each axis; zero within it.
            const Vec2 corner{std::max(std::abs(way.X) - Straight, 0.0f), std::max(std::abs(way.Y) - Straight, 0.0f)};
            // Distance inward from the round outline, negative outside. The outermost pixel at the
            // middle of a side has 9.5 - 2 = 7.5 behind it and so a depth of 0.5.
            const float depth = static_cast<float>(Radius) - corner.Length();
            // Full down to a depth of 1 and gone at 2, times a share that falls from 1 near the
            // top to 0 a little below the middle.
            const float edge = std::clamp(2.0f - depth, 0.0f, 1.0f) * std::clamp(way.Y / Radius + 0.3f, 0.0f, 1.0f);
            const Color lit = Color::Lerp(color, Color::White.WithAlpha(color.A), edge * 0.35f);
            // Smooths the outline over one pixel: depth 0.5 is solid, 0 half covered, -0.5 empty.
            picture.At(x, y) = lit.WithAlpha(color.A * std::clamp(depth + 0.5f, 0.0f, 1.0f));
        }
    TextureOptions options;
    // Repeating would let filtering mix in colour from the opposite edge.
    options.Wrap = TextureWrap::Clamp;
    options.Mipmaps = false;
    auto texture = std::make_shared<Texture>(std::move(picture), options);
    texture->Name = "GUI plate";
    return texture;
}

GuiStyle MakeLabelStyle() {
    GuiStyle style;
    style.Text.Wraps = true;
    return style;
}

GuiStyle MakeBoxStyle() {
    GuiStyle style = MakeLabelStyle();
    style.Normal.Background = style.Hover.Background = style.Active.Background = Plate(Color::Hex(0x0E1B30, 0.8f));
    style.Text.Anchor = TextAnchor::UpperCenter;
    // 9 of the plate's 20 pixels on each side hold the corners and the light edge, which leaves 2
    // in the middle to stretch.
    style.Border = {Radius + 1, Radius + 1, Radius + 1, Radius + 1};
    style.Padding = {4.0f, 4.0f, 4.0f, 4.0f};
    return style;
}

GuiStyle MakeButtonStyle() {
    GuiStyle style = MakeBoxStyle();
    style.Normal.Background = Plate(Color::Hex(0x2467C9));
    style.Hover.Background = Plate(Color::Hex(0x3479DC));
    style.Active = {Plate(Color::Hex(0xF0A52B)), Color::Hex(0x1A1408)};
    style.Text.Anchor = TextAnchor::MiddleCenter;
    style.Text.Wraps = false;
    return style;
}

} // namespace

Vec2 GuiStyle::Measure(std::string_view text) const {
    return TextService::Measure(text, Text) + Vec2{Padding.X + Padding.Y, Padding.Z + Padding.W};
}

float GuiStyle::HeightFor(std::string_view text, float width) const {
    // Takes off the same padding as `Paint`, so the text wraps as it will when drawn; at least one
    // pixel remains.
    const float room = std::max(width - Padding.X - Padding.Y, 1.0f);
    return TextService::Measure(text, Text, room).Y + Padding.Z + Padding.W;
}

// `Inspector` is left as it is.
void Gui::Reset() {
    Matrix = {};
    Enabled = true;
    Tint = TextTint = BackgroundTint = Color::White;
    Group = {};
}

void Gui::RunPasses(Canvas& canvas) {
    const std::span<PointerEvent> events = Input::Events();
    for (std::size_t i = 0; i < events.size(); ++i) {
        PointerEvent& event = events[i];
        // Called even for events that get no pass, for the sake of the flags it keeps.
        const auto kind = KindOf(event);
        // Of a movement in many small steps only the last one counts.
        const bool goesOn = i + 1 < events.size() && event.What == PointerEvent::Kind::Move &&
                            events[i + 1].What == PointerEvent::Kind::Move;
        // Five moves in a row with a button held give one drag, at the last position.
        if (kind && !event.Used && !goesOn) {
            pass = {*kind, event.Position, event.Button, &event, nullptr};
            Scene::Gui();
        }
        // After the pass, so that the button could still see its release. It also frees a finger
        // whose control is no longer called.
        if (event.What == PointerEvent::Kind::Up && event.Button == 0) hotControl = 0;
    }
    // Painting comes last and so shows what the input has changed.
    pass = {GuiEventKind::Repaint, FlippedY(Input::MousePosition(), Screen::Size().Y), 0, nullptr, &canvas};
    Scene::Gui();
    pass.Canvas = nullptr;
}

// Worked out with the matrix at the time of the call, so it changes when the caller scales or
// turns.
GuiEvent Gui::Event() { return {pass.Kind, Inside(pass.At), pass.Button}; }

void Gui::Use() {
    if (!pass.Input) return;
    pass.Input->Used = true;
    // Controls called later in this pass no longer see a press, drag or release.
    pass.Kind = GuiEventKind::Used;
}

int Gui::HotControl() { return hotControl; }
void Gui::SetHotControl(int control) { hotControl = control; }

void Gui::Fill(const Rect& area, const Color& color) {
    if (!pass.Canvas) return;
    pass.Canvas->Matrix = Matrix;
    pass.Canvas->Fill(area, Tinted(color));
}

// Each point gets four vertices across the line, and each pair of neighbours is joined by six
// triangles. Fewer than two points draw nothing.
void Gui::Stroke(std::span<const Vec2> points, float width, const Color& color) {
    if (!pass.Canvas) return;
    pass.Canvas->Matrix = Matrix;
    // Across the line: a pixel that fades in, the core, a pixel that fades out.
    static constexpr std::array<std::uint32_t, 18> Strips{0, 1, 5, 0, 5, 4, 1, 2, 6, 1, 6, 5, 2, 3, 7, 2, 7, 6};
    // A width of 3 gives a core of 1 on either side of the middle, and each fading pixel counts
    // for half. Below a width of 1 only the fading remains.
    const float core = std::max(0.5f * width - 0.5f, 0.0f);
    const Color ink = Tinted(color);
    std::array<Canvas::Vertex, 8> corners{};
    for (std::size_t i = 0; i < points.size(); ++i) {
        // From the point before to the point after, so that both pieces share one edge at a bend.
        // The ends use their only neighbour.
        const Vec2 ahead = points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0];
        // Square to the direction, of length 1. The lower bound avoids a division by zero where
        // points coincide.
        const Vec2 aside = Vec2{-ahead.Y, ahead.X} / std::max(ahead.Length(), 1e-5f);
        // The far side of the last piece becomes the near side of this one.
        std::copy(corners.begin() + 4, corners.end(), corners.begin());
        corners[4] = {points[i] - aside * (core + 1.0f), {}, ink.WithAlpha(0.0f)};
        corners[5] = {points[i] - aside * core, {}, ink};
        corners[6] = {points[i] + aside * core, {}, ink};
        corners[7] = {points[i] + aside * (core + 1.0f), {}, ink.WithAlpha(0.0f)};
        if (i > 0) pass.Canvas->Add(nullptr, corners, Strips);
    }
}

void Gui::Picture(const Rect& area, const std::shared_ptr<Texture>& texture) {
    if (!pass.Canvas || !texture) return;
    pass.Canvas->Matrix = Matrix;
    pass.Canvas->Draw(area, texture, Tinted(Color::White));
}

void Gui::Box(const Rect& area, std::string_view text, const GuiStyle& style) {
    Paint(area, text, style, style.Normal);
}

void Gui::Label(const Rect& area, std::string_view text, const GuiStyle& style) { Box(area, text, style); }

bool Gui::Button(const Rect& area, std::string_view text, const GuiStyle& style) {
    Paint(area, text, style, LooksOf(area, style));
    return IsClicked(area);
}

bool Gui::Toggle(const Rect& area, bool on, std::string_view text, const GuiStyle& style) {
    Paint(area, text, style, on ? style.Active : LooksOf(area, style));
    // A click turns the value round; without one it comes back as it was.
    return IsClicked(area) != on;
}

const GuiStyle& Gui::BoxStyle() {
    // Made at the first call and never destroyed, so the reference holds even while the program
    // shuts down.
    static const auto& style = *new GuiStyle(MakeBoxStyle());
    return style;
}

const GuiStyle& Gui::LabelStyle() {
    static const auto& style = *new GuiStyle(MakeLabelStyle());
    return style;
}

const GuiStyle& Gui::ButtonStyle() {
    static const auto& style = *new GuiStyle(MakeButtonStyle());
    return style;
}

const GuiStyle& Gui::ToggleStyle() { return ButtonStyle(); }

const GuiStyle& Gui::NoStyle() {
    static const auto& style = *new GuiStyle;
    return style;
}

} // namespace engine
