#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "presentation/text/Culture.h"

namespace presentation {

using TextMap = std::map<std::string, std::string, std::less<>>;

/// The texts of one language, as its table file gives them: one "key = text" a line.
struct LocaleTable {
    TextMap Texts;
    presentation::Culture Culture;

    /// Texts come out ready for the screen: Thai marks are placed, and lines of Chinese, Japanese and Korean can only
    /// break where they may. Raises `FormatError` for a malformed line, `ArgumentError` for an unknown "@culture".
    static LocaleTable Read(std::string_view locale, std::string_view file);

    /// The pairs of a table file in its order, "@culture" among them.
    static std::vector<std::pair<std::string, std::string>> Parse(std::string_view file);

    /// The table file of a development run, from `assets/Text` of the project around the working directory or the
    /// program.
    static std::optional<std::string> FromDisk(std::string_view locale);
};

} // namespace presentation
