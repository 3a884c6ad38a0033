#pragma once

#include <array>
#include <string>
#include <string_view>

/// The pages' texts in languages that are long, or written in other scripts. They are in samples.txt, a text a line.
namespace gallery::Samples {

/// In the order of the file's columns.
inline constexpr std::array<std::string_view, 10> Locales{"en", "de", "ru", "tr",      "vi",
                                                          "th", "ja", "ko", "zh-Hans", "zh-Hant"};

/// Makes it the language of `Loc`, with the samples for its table.
void Use(std::string_view locale);
/// Names and numbers come back as they are.
std::string Of(std::string_view english);

} // namespace gallery::Samples
