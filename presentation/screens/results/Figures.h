#pragma once

#include <string>
#include <string_view>

#include "engine/menu/Element.h"

/// Lines and tiles for numbers. Each is added to `parent`; an empty symbol or tail is left out.
namespace presentation::Figures {

using engine::menu::Element;

void Stat(Element& parent, std::string_view label, std::string_view value, std::string_view symbol = {});
void RecordRow(Element& parent, std::string_view label, std::string_view value);
Element& PanelHead(Element& panel, std::string_view symbol, std::string_view title, std::string_view tail);

/// "3 / 4"
std::string OutOf(int part, int whole);
/// "12 s", rounded.
std::string Seconds(float seconds);

} // namespace presentation::Figures
