/*
 * Keeps a label's text on one line by changing its font size. `FitOneLine` grows or shrinks it
 * between two bounds, on geometry events and in a few timed checks. `ShrinkToFit` starts from a
 * remembered size if there is one, and its timed checks can only make the text smaller. Both rely
 * on `Measure`, which gives nothing until the label has a width, so the work is repeated rather
 * than done once.
 */
#include <algorithm>
#include <cmath>
#include <optional>
#include <string>
#include <unordered_map>

#include "base/Text.h"
#include "engine/platform/Screen.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppVisuals.h"

using engine::menu::EventKind;
using engine::menu::Overflow;
using engine::menu::Style;

namespace presentation::AppVisuals {
namespace {

constexpr int MostShrinkSteps = 4;

struct Measures {
    float Room;
    float Size;
    float Natural;
    /// With the letter spacing on top.
    float Spaced;

    // One unit of slack keeps rounding in the layout from counting as overflow.
    bool Overflows() const { return Natural > Room + 1.0f; }
    /// In whole tenths, so that repeated checks settle.
    float SizeFilling(float share) const { return std::floor(Room * Size * share / Spaced * 10.0f) / 10.0f; }
};

std::optional<Measures> Measure(const Label& label) {
    const float room = label.ContentBox().Width;
    const Style& style = label.Resolved();
    // Written as a negation so that a width that is not a number is turned away too.
    if (!(room > 1.0f) || style.FontSize <= 0.0f || label.Text().empty()) return std::nullopt;
    const float natural = label.MeasureText().X;
    const auto length = static_cast<float>(base::Units(label.Text()));
    return Measures{room, style.FontSize, natural, natural + style.LetterSpacing * length};
}

void KeepOnOneLine(Label& label) {
    label.Set(&Style::TextWraps, false).Set(&Style::Overflow, Overflow::Hidden).Set(&Style::MinWidth, 0);
}

// `times` must be at least 1: the count is lowered before it is compared with zero, so it would
// step past zero otherwise.
void Repeat(Label& label, int times, double milliseconds, std::function<void()> check) {
    label.Every(milliseconds, std::move(check)).Until([times]() mutable { return --times == 0; });
}

void FitBetween(Label& label, float maxSize, float minSize) {
    const auto now = Measure(label);
    if (!now || now->Spaced <= 0.0f) return;
    // With a room of 200, a size of 20 and a spaced width of 250, this is 200 * 20 * 0.94 / 250 =
    // 15.04, cut to 15.0.
    const float wanted = now->SizeFilling(0.94f);
    const float target = wanted < minSize ? minSize : std::min(wanted, maxSize);
    // Text grows only when it fills less than 85 percent of the room, while a fit aims at 94. The
    // gap keeps a fitted label from changing again at the next check.
    const bool hasRoomToGrow = target > now->Size + 0.5f && now->Spaced < now->Room * 0.85f;
    // What is too wide at all ends in dots.
    if (now->Natural > now->Room || hasRoomToGrow) label.Set(&Style::FontSize, target);
}

// Empty when the text fits, or when `minSize` leaves no real step down, as for a label that
// already has that size.
std::optional<float> SmallerSize(const Label& label, float minSize) {
    const auto now = Measure(label);
    if (!now || !now->Overflows()) return std::nullopt;
    const float target = std::max(minSize, now->SizeFilling(0.95f));
    return target < now->Size - 0.05f ? std::optional(target) : std::nullopt;
}

std::unordered_map<std::string, float>& FittedSizes() {
    static std::unordered_map<std::string, float> sizes;
    return sizes;
}

// Language, screen width, classes and text can each change the size that fits, so all four make up
// the key.
std::string FittingKey(const Label& label) {
    std::string classes;
    for (const std::string& name : label.Classes()) classes += (classes.empty() ? "" : ".") + name;
    return Loc::Locale() + "|" + std::to_string(engine::Screen::Width()) + "|" + classes + "|" + label.Text();
}

} // namespace

Label& FitOneLine(Label& label, float maxSize, float minSize) {
    KeepOnOneLine(label);
    label.Set(&Style::Ellipsis, true).Set(&Style::Shrink, 1.0f);
    const auto check = [&label, maxSize, minSize] { FitBetween(label, maxSize, minSize); };
    label.On(EventKind::Geometry, check);
    Repeat(label, 8, 100.0, check);
    return label;
}

Label& ShrinkToFit(Label& label, float minSize) {
    KeepOnOneLine(label);
    // A size found earlier is applied at once, so a label shown again need not shrink step by
    // step. The checks still run in case it is too large.
    std::string key = FittingKey(label);
    if (const auto known = FittedSizes().find(key); known != FittedSizes().end())
        label.Set(&Style::FontSize, known->second);
    Repeat(label, 14, 120.0, [&label, minSize, key = std::move(key), steps = 0]() mutable {
        // Checks that find nothing to change do not use up a step, so a label that gets its width
        // late still has all four.
        const auto size = steps < MostShrinkSteps ? SmallerSize(label, minSize) : std::nullopt;
        if (!size) return;
        label.Set(&Style::FontSize, *size);
        FittedSizes()[key] = *size;
        ++steps;
    });
    return label;
}

} // namespace presentation::AppVisuals
