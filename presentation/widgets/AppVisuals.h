#pragma once

#include <cstdint>
#include <string_view>

#include "app/catalogues/ClubIdentity.h"
#include "engine/menu/Label.h"

/// The small pieces that every menu screen is built of. Each is added to `parent`; its look lies in the style sheet.
namespace presentation::AppVisuals {

using engine::menu::Element;
using engine::menu::Label;

/// From 0xRRGGBB.
constexpr engine::Color Rgb(std::int32_t value) { return engine::Color::Hex(static_cast<std::uint32_t>(value)); }

inline constexpr engine::Color Navy = Rgb(0x0C2552).WithAlpha(0.94f);
inline constexpr engine::Color Teal = Rgb(0x34E0BE);
inline constexpr engine::Color Gold = Rgb(0xFFC430);
inline constexpr engine::Color GoldInk = Rgb(0x16233F);

/// A "heading" or a "copy".
Label& Text(Element& parent, std::string_view text, bool isTitle);
Element& Row(Element& parent, std::string_view styleClass);
/// A card; an empty title or copy is left out.
Element& Panel(Element& parent, std::string_view title, std::string_view copy);
void Progress(Element& parent, std::int32_t completed, std::int32_t total);

/// A plain golden one for a club that has chosen none.
Element& ClubCrest(Element& parent, const app::ProfileData& profile);
Element& Crest(Element& parent, std::string_view shield, std::string_view emblem,
               const app::ClubIdentity::Palette& palette);

/// Keeps the text on one line by a font size between the two, whenever the label's width changes; what is still too
/// long ends in dots.
Label& FitOneLine(Label& label, float maxSize, float minSize);
/// Only shrinks, and only in the label's first two seconds. The same label built again starts at the fitted size, so
/// give it its classes first.
Label& ShrinkToFit(Label& label, float minSize);

} // namespace presentation::AppVisuals
