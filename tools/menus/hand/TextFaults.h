#pragma once

#include <optional>
#include <string>

#include "engine/menu/Label.h"

/// What a reader of the text would stumble over: a letter that its font lacks, a large number without group marks, or a
/// line that breaks within a word or before a mark that must not begin one.
std::optional<std::string> TextFault(const engine::menu::Label& label);
