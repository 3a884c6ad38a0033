/*
 * Maps the name of a sheet property to a reader that turns its text into declarations. Small value
 * readers return an optional, empty when they refuse the text; `Into` binds one of them to a
 * member of `Style`, or to four members at once, and turns a refusal into an empty list.
 * `AllProperties` pairs the names with these readers, and `FindProperty` builds that table on its
 * first call and looks names up in it. A value is taken whole or not at all, so one bad word in a
 * list drops the full declaration.
 */
#include "engine/menu/style/StyleProperties.h"

#include <charconv>
#include <cmath>
#include <map>
#include <optional>
#include <string>

#include "engine/menu/style/SheetText.h"
#include "engine/platform/Resources.h"
#include "engine/render/Texture.h"
#include "engine/text/Font.h"

namespace engine::menu {

namespace {

using std::nullopt;
using std::optional;
using std::string_view;
using Declarations = std::vector<Declaration>;

// --- values -----------------------------------------------------------------------------------------------------

/// Zero needs no unit.
optional<float> Quantity(string_view text, string_view unit) {
    // Stays zero if nothing can be parsed, but the error check below refuses the text before that
    // zero could pass for a real one.
    float value = 0.0f;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The finite check is needed because `from_chars` also accepts words like "inf" and "nan" as
    // numbers.
    if (error != std::errc() || !std::isfinite(value)) return nullopt;
    const string_view rest = text.substr(static_cast<std::size_t>(end - text.data()));
    // The rest must equal the unit exactly: "12px" leaves "px" and passes as pixels, "12" is
    // refused, "0" passes for any unit. A blank between number and unit is refused too.
    return rest == unit || (rest.empty() && value == 0.0f) ? optional(value) : nullopt;
}

optional<float> Number(string_view text) { return Quantity(text, ""); }
optional<float> Units(string_view text) { return Quantity(text, "px"); }
optional<float> Degrees(string_view text) { return Quantity(text, "deg"); }

optional<float> Seconds(string_view text) {
    // "80ms" becomes 0.08. The two units can't be mixed up, as "ms" and "s" are compared with the
    // whole rest.
    if (const auto milliseconds = Quantity(text, "ms")) return *milliseconds / 1000.0f;
    return Quantity(text, "s");
}

optional<Length> Distance(string_view text) {
    if (text == "auto") return Auto;
    // Pixels are tried before percent, so a bare "0" becomes a length in units.
    if (const auto units = Units(text)) return Length(*units);
    if (const auto percent = Quantity(text, "%")) return Percent(*percent);
    return nullopt;
}

optional<Color> Ink(string_view text) {
    if (text == "transparent") return Color::Clear;
    if (!text.starts_with('#')) return nullopt;
    std::string digits(text.substr(1));
    // Short colours double their digits: "#f80" becomes "ff8800", and the next line makes it
    // "ff8800ff", which is opaque.
    if (digits.size() == 3) digits = {digits[0], digits[0], digits[1], digits[1], digits[2], digits[2]};
    if (digits.size() == 6) digits += "ff";
    std::uint32_t rgba = 0;
    const char* end = digits.data() + digits.size();
    // Parsing stops at the first character that is no hex digit, so the end is reached only if all
    // eight are. Other counts, such as four digits, are refused here.
    if (digits.size() != 8 || std::from_chars(digits.data(), end, rgba, 16).ptr != end) return nullopt;
    // The upper 24 bits are red, green and blue; the lowest byte is the alpha, scaled to 0 to 1.
    return Color::Hex(rgba >> 8, static_cast<float>(rgba & 255) / 255.0f);
}

// Both axes must be given, and they choose their unit separately: "50% 10px" moves by half the
// element's own width and by 10 units down.
optional<Translation> Way(string_view text) {
    const auto words = Split(text);
    if (words.size() != 2) return nullopt;
    const auto x = Distance(words[0]), y = Distance(words[1]);
    return x && y ? optional(Translation(*x, *y)) : nullopt;
}

// Offset across, offset down, blur and colour, all required and in this order, like "1px 2px 3px
// #000".
optional<Shadow> TextShadow(string_view text) {
    const auto words = Split(text);
    if (words.size() != 4) return nullopt;
    const auto x = Units(words[0]), y = Units(words[1]), blur = Units(words[2]);
    const auto ink = Ink(words[3]);
    return x && y && blur && ink ? optional(Shadow{{*x, *y}, *blur, *ink}) : nullopt;
}

// A font that isn't found counts as a refused value, so no declaration with a null font comes out
// of it.
optional<std::shared_ptr<Font>> Face(string_view name) {
    auto font = Font::Find("Fonts/" + std::string(name));
    return font ? optional(std::move(font)) : nullopt;
}

optional<std::shared_ptr<Texture>> PictureFile(string_view text) {
    constexpr string_view opening = "url(\"", closing = ".png\")";
    // An engaged optional that holds a null pointer: "none" is a valid value and yields a
    // declaration without a picture, unlike the `nullopt` of a refusal.
    if (text == "none") return std::shared_ptr<Texture>();
    if (!text.starts_with(opening) || !text.ends_with(closing)) return nullopt;
    // The name goes to the loader without its ending: url("menu/play.png") loads "menu/play". The
    // opening and the closing can't overlap, since the closing starts with a dot that the opening
    // lacks, so the length doesn't wrap around.
    auto picture = Resources::Load<Texture>(text.substr(opening.size(), text.size() - opening.size() - closing.size()));
    return picture ? optional(std::move(picture)) : nullopt;
}

/// The words stand for the values of `T`, in their order.
template <typename T>
auto OneOf(std::vector<string_view> words) {
    // The position in the list is cast to `T`, so the words must follow the order of the
    // enumerators. For `bool`, the first word means false and the second true.
    return [words = std::move(words)](string_view text) -> optional<T> {
        const auto found = std::ranges::find(words, text);
        return found == words.end() ? nullopt : optional(static_cast<T>(found - words.begin()));
    };
}

/// Like "scale 80ms ease-out 20ms"; the curve and the delay may be missing.
bool ReadTransition(string_view text, Transitions& transitions) {
    // The index found here picks the slot in `Transitions`, so these words must keep the order of
    // `Moving`.
    static const auto moving =
        OneOf<std::size_t>({"opacity", "translate", "scale", "rotate", "background-color", "color"});
    static const auto easing = OneOf<Easing>({"linear", "ease", "ease-in", "ease-out", "ease-in-out", "ease-out-back"});
    const auto words = Split(text);
    if (words.size() < 2) return false;
    const auto which = moving(words[0]);
    const auto seconds = Seconds(words[1]);
    const auto curve = words.size() > 2 ? easing(words[2]) : nullopt;
    // When the third word is no curve, it is read as the delay: "scale 80ms 20ms" has its delay at
    // 2, "scale 80ms ease-out 20ms" at 3. A misspelt curve thus fails as a delay.
    const std::size_t delayAt = curve ? 3 : 2;
    const auto delay = words.size() > delayAt ? Seconds(words[delayAt]) : 0.0f;
    // Checked before anything is written, so a refused text leaves `transitions` as it was. The
    // last condition refuses words after the delay.
    if (!which || !seconds || !delay || words.size() > delayAt + 1) return false;
    transitions[*which] = {*seconds, *delay, curve.value_or(Easing::Ease)};
    return true;
}

// Values that the list doesn't name keep a time of zero and change at once. If one is named twice,
// the later entry wins.
optional<Transitions> TransitionList(string_view text) {
    Transitions transitions{};
    for (const string_view one : Split(text, ","))
        if (!ReadTransition(one, transitions)) return nullopt;
    return transitions;
}

// --- properties -------------------------------------------------------------------------------------------------

template <typename T, typename Read>
PropertyReader Into(T Style::*member, Read read) {
    // Captures copies of the member pointer and of the reader, so the result can outlive this
    // call. `*value` may be converted on the way, as when the one number of "scale" becomes a
    // `Scaling` with equal sides.
    return [=](string_view text) -> Declarations {
        const auto value = read(text);
        return value ? Declarations{Assignment<T>{member, *value}} : Declarations{};
    };
}

/// One to four values; a missing one is that of the opposite side.
template <typename T, typename Read>
PropertyReader Into(const Four<T>& members, Read read) {
    return [=](string_view text) -> Declarations {
        // The row is the number of words less one, the column the side, clockwise from the top.
        // "4px 8px" uses row {0, 1, 0, 1}: 4 for top and bottom, 8 for right and left. For radii
        // the columns are corners, from the top left.
        static constexpr std::size_t wordOf[4][4]{{0, 0, 0, 0}, {0, 1, 0, 1}, {0, 1, 2, 1}, {0, 1, 2, 3}};
        const auto words = Split(text);
        if (words.empty() || words.size() > 4) return {};
        Declarations declarations;
        for (std::size_t side = 0; side < 4; ++side) {
            const auto value = read(words[wordOf[words.size() - 1][side]]);
            // One unreadable word refuses all four, so a shorthand is not applied in part.
            if (!value) return {};
            declarations.emplace_back(Assignment<T>{members[side], *value});
        }
        return declarations;
    };
}

// The names are views of literals, which live as long as the program. A new enumerator needs its
// word at the same place in the list here; `Overflow::Scroll` has none, so a sheet can't ask for
// it. Words are compared with the whole value, so "100% 100%" matches with a single blank.
std::map<string_view, PropertyReader> AllProperties() {
    // Shared by three properties, so "auto" and "stretch" are accepted for all of them.
    const auto alignment = OneOf<Align>({"auto", "flex-start", "center", "flex-end", "stretch"});
    return {
        {"display", Into(&Style::Display, OneOf<Display>({"flex", "none"}))},
        {"flex-direction",
         Into(&Style::Direction, OneOf<Direction>({"column", "column-reverse", "row", "row-reverse"}))},
        {"flex-wrap", Into(&Style::FlexWrap, OneOf<bool>({"nowrap", "wrap"}))},
        {"flex-grow", Into(&Style::Grow, Number)},
        {"flex-shrink", Into(&Style::Shrink, Number)},
        {"flex-basis", Into(&Style::Basis, Distance)},
        {"justify-content",
         Into(&Style::Justify, OneOf<Justify>({"flex-start", "center", "flex-end", "space-between", "space-around"}))},
        {"align-items", Into(&Style::AlignItems, alignment)},
        {"align-self", Into(&Style::AlignSelf, alignment)},
        {"align-content", Into(&Style::AlignContent, alignment)},
        {"position", Into(&Style::Position, OneOf<Position>({"relative", "absolute"}))},
        {"overflow", Into(&Style::Overflow, OneOf<Overflow>({"visible", "hidden"}))},
        {"top", Into(&Style::Top, Distance)},
        {"right", Into(&Style::Right, Distance)},
        {"bottom", Into(&Style::Bottom, Distance)},
        {"left", Into(&Style::Left, Distance)},
        {"width", Into(&Style::Width, Distance)},
        {"height", Into(&Style::Height, Distance)},
        {"min-width", Into(&Style::MinWidth, Distance)},
        {"min-height", Into(&Style::MinHeight, Distance)},
        {"max-width", Into(&Style::MaxWidth, Distance)},
        {"max-height", Into(&Style::MaxHeight, Distance)},
        {"margin", Into(AllMargins, Distance)},
        {"margin-top", Into(&Style::MarginTop, Distance)},
        {"margin-right", Into(&Style::MarginRight, Distance)},
        {"margin-bottom", Into(&Style::MarginBottom, Distance)},
        {"margin-left", Into(&Style::MarginLeft, Distance)},
        {"padding", Into(AllPaddings, Distance)},
        {"padding-top", Into(&Style::PaddingTop, Distance)},
        {"padding-right", Into(&Style::PaddingRight, Distance)},
        {"padding-bottom", Into(&Style::PaddingBottom, Distance)},
        {"padding-left", Into(&Style::PaddingLeft, Distance)},
        {"border-width", Into(AllBorders, Units)},
        {"border-top-width", Into(&Style::BorderTop, Units)},
        {"border-right-width", Into(&Style::BorderRight, Units)},
        {"border-bottom-width", Into(&Style::BorderBottom, Units)},
        {"border-left-width", Into(&Style::BorderLeft, Units)},
        {"border-color", Into(AllBorderColors, Ink)},
        {"border-top-color", Into(&Style::BorderTopColor, Ink)},
        {"border-right-color", Into(&Style::BorderRightColor, Ink)},
        {"border-bottom-color", Into(&Style::BorderBottomColor, Ink)},
        {"border-left-color", Into(&Style::BorderLeftColor, Ink)},
        {"border-radius", Into(AllRadii, Units)},
        {"border-top-left-radius", Into(&Style::RadiusTopLeft, Units)},
        {"border-top-right-radius", Into(&Style::RadiusTopRight, Units)},
        {"border-bottom-right-radius", Into(&Style::RadiusBottomRight, Units)},
        {"border-bottom-left-radius", Into(&Style::RadiusBottomLeft, Units)},
        {"background-color", Into(&Style::BackgroundColor, Ink)},
        {"background-image", Into(&Style::Picture, PictureFile)},
        {"background-size", Into(&Style::PictureFit, OneOf<Fit>({"100% 100%", "contain", "cover"}))},
        {"opacity", Into(&Style::Opacity, Number)},
        {"translate", Into(&Style::Translate, Way)},
        {"scale", Into(&Style::Scale, Number)},
        {"rotate", Into(&Style::Rotate, Degrees)},
        {"transition", Into(&Style::Transitions, TransitionList)},
        {"font-family", Into(&Style::Font, Face)},
        {"font-size", Into(&Style::FontSize, Units)},
        {"letter-spacing", Into(&Style::LetterSpacing, Units)},
        {"color", Into(&Style::TextColor, Ink)},
        {"text-align", Into(&Style::TextAcross, OneOf<TextAlign>({"left", "center", "right"}))},
        {"white-space", Into(&Style::TextWraps, OneOf<bool>({"nowrap", "normal"}))},
        {"text-overflow", Into(&Style::Ellipsis, OneOf<bool>({"clip", "ellipsis"}))},
        {"text-shadow", Into(&Style::TextShadow, TextShadow)},
    };
}

} // namespace

// The pointer leads into a static table that isn't changed after it is built, so callers may keep
// it and must not delete it. Names are matched exactly, including case.
const PropertyReader* FindProperty(std::string_view name) {
    static const auto properties = AllProperties();
    const auto found = properties.find(name);
    return found == properties.end() ? nullptr : &found->second;
}

} // namespace engine::menu
