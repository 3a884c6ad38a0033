#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <variant>

#include "engine/core/Color.h"

namespace engine {
class Font;
class Texture;
} // namespace engine

namespace engine::menu {

/// Panel units, unless it was made by `Percent` or is `Auto`.
struct Length {
    enum class Kind : std::uint8_t { Units, Percent, Auto };

    float Value = 0.0f;
    Kind Unit = Kind::Units;

    constexpr Length(float value = 0.0f, Kind unit = Kind::Units) : Value(value), Unit(unit) {}
    friend constexpr bool operator==(const Length&, const Length&) = default;
};
inline constexpr Length Auto{0.0f, Length::Kind::Auto};
constexpr Length Percent(float value) { return {value, Length::Kind::Percent}; }

/// A move by units and by percent of the element's own size.
struct Translation {
    Vec2 Units;
    Vec2 Percent;

    constexpr Translation() = default;
    constexpr Translation(Length x, Length y) {
        (x.Unit == Length::Kind::Percent ? Percent : Units).X = x.Value;
        (y.Unit == Length::Kind::Percent ? Percent : Units).Y = y.Value;
    }
    friend constexpr bool operator==(const Translation&, const Translation&) = default;
};

struct Scaling {
    float X;
    float Y;

    constexpr Scaling(float both = 1.0f) : X(both), Y(both) {}
    constexpr Scaling(float x, float y) : X(x), Y(y) {}
    friend constexpr bool operator==(const Scaling&, const Scaling&) = default;
};

struct Shadow {
    Vec2 Offset;
    float Blur = 0.0f;
    Color Ink = Color::Clear;

    friend constexpr bool operator==(const Shadow&, const Shadow&) = default;
};

enum class Display : std::uint8_t { Flex, None };
enum class Direction : std::uint8_t { Column, ColumnReverse, Row, RowReverse };
enum class Justify : std::uint8_t { Start, Center, End, SpaceBetween, SpaceAround };
enum class Align : std::uint8_t { Auto, Start, Center, End, Stretch };
enum class Position : std::uint8_t { Relative, Absolute };
/// `Scroll` hides too, and leaves the children all the room they ask for.
enum class Overflow : std::uint8_t { Visible, Hidden, Scroll };
enum class Fit : std::uint8_t { Stretch, Contain, Cover };
/// Left, centre and right; or top, middle and bottom.
enum class TextAlign : std::uint8_t { Start, Center, End };
enum class Easing : std::uint8_t { Linear, Ease, In, Out, InOut, OutBack };

/// How a value goes over to a new one; at once, when it takes no time.
struct Transition {
    float Seconds = 0.0f;
    float Delay = 0.0f;
    Easing Curve = Easing::Ease;

    friend constexpr bool operator==(const Transition&, const Transition&) = default;
};
/// The values that can move.
enum class Moving : std::uint8_t { Opacity, Translate, Scale, Rotate, BackgroundColor, TextColor };
/// By `Moving`.
using Transitions = std::array<Transition, 6>;

/// The look of one element, in panel units. Sizes include padding and border; nothing is inherited.
struct Style {
    menu::Display Display = Display::Flex;
    menu::Direction Direction = Direction::Column;
    bool FlexWrap = false;
    menu::Justify Justify = Justify::Start;
    Align AlignItems = Align::Stretch;
    Align AlignSelf = Align::Auto;
    Align AlignContent = Align::Start;
    menu::Position Position = Position::Relative;
    menu::Overflow Overflow = Overflow::Visible;
    float Grow = 0.0f;
    float Shrink = 0.0f;
    Length Basis = Auto;

    Length Top = Auto, Right = Auto, Bottom = Auto, Left = Auto;
    Length Width = Auto, Height = Auto, MinWidth = Auto, MinHeight = Auto, MaxWidth = Auto, MaxHeight = Auto;
    Length MarginTop, MarginRight, MarginBottom, MarginLeft;
    Length PaddingTop, PaddingRight, PaddingBottom, PaddingLeft;

    float BorderTop = 0.0f, BorderRight = 0.0f, BorderBottom = 0.0f, BorderLeft = 0.0f;
    Color BorderTopColor = Color::Clear, BorderRightColor = Color::Clear;
    Color BorderBottomColor = Color::Clear, BorderLeftColor = Color::Clear;
    float RadiusTopLeft = 0.0f, RadiusTopRight = 0.0f, RadiusBottomRight = 0.0f, RadiusBottomLeft = 0.0f;

    Color BackgroundColor = Color::Clear;
    /// Over the background colour, centred within the border.
    std::shared_ptr<Texture> Picture;
    Fit PictureFit = Fit::Stretch;
    Color PictureTint = Color::White;

    // These four apply to the children too, and leave the layout alone. Scale and turn are about the centre.
    float Opacity = 1.0f;
    Translation Translate;
    Scaling Scale;
    /// Degrees, clockwise.
    float Rotate = 0.0f;
    menu::Transitions Transitions{};

    /// Null takes the default font.
    std::shared_ptr<engine::Font> Font;
    float FontSize = 14.0f;
    /// Slants a face that is upright.
    bool Italic = false;
    float LetterSpacing = 0.0f;
    Color TextColor = Color::White;
    TextAlign TextAcross = TextAlign::Start;
    TextAlign TextDown = TextAlign::Start;
    bool TextWraps = true;
    bool Ellipsis = false;
    Shadow TextShadow;
};

/// Four values that can be set at once, clockwise from the top or the top left.
template <typename T>
using Four = std::array<T Style::*, 4>;
inline constexpr Four<Length> AllEdges{&Style::Top, &Style::Right, &Style::Bottom, &Style::Left};
inline constexpr Four<Length> AllMargins{&Style::MarginTop, &Style::MarginRight, &Style::MarginBottom,
                                         &Style::MarginLeft};
inline constexpr Four<Length> AllPaddings{&Style::PaddingTop, &Style::PaddingRight, &Style::PaddingBottom,
                                          &Style::PaddingLeft};
inline constexpr Four<float> AllBorders{&Style::BorderTop, &Style::BorderRight, &Style::BorderBottom,
                                        &Style::BorderLeft};
inline constexpr Four<Color> AllBorderColors{&Style::BorderTopColor, &Style::BorderRightColor,
                                             &Style::BorderBottomColor, &Style::BorderLeftColor};
inline constexpr Four<float> AllRadii{&Style::RadiusTopLeft, &Style::RadiusTopRight, &Style::RadiusBottomRight,
                                      &Style::RadiusBottomLeft};

template <typename T>
struct Assignment {
    T Style::*Member;
    T Value;

    friend bool operator==(const Assignment&, const Assignment&) = default;
};

template <typename... Types>
using AnyAssignment = std::variant<Assignment<Types>...>;
/// One member of a style with its value, from a sheet or from code.
using Declaration =
    AnyAssignment<float, bool, Length, Color, Translation, Scaling, Shadow, Transitions, Display, Direction, Justify,
                  Align, Position, Overflow, Fit, TextAlign, std::shared_ptr<Texture>, std::shared_ptr<Font>>;

} // namespace engine::menu
