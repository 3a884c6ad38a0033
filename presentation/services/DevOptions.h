#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace presentation {

/// What a developer asks of one run, by words after the program's name or by the environment.
///
///     brimvale -brimvale-venue bowl        BRIMVALE_VENUE=bowl brimvale
class DevOptions {
public:
    static bool Flag(std::string_view argument);
    /// The word after `argument`, else the environment variable.
    static std::optional<std::string> Value(std::string_view argument, const char* environment = nullptr);
    /// The flag, or the environment variable set to 1.
    static bool Switch(std::string_view argument, const char* environment);
    /// The text of a developer's file; this program has none.
    static std::optional<std::string> PreviewFile(std::string_view name);
    /// A line for each option.
    static std::string Help();
};

} // namespace presentation
