#pragma once

#include <string>
#include <string_view>

namespace base {

/// Thai tone marks and upper vowels as the private-use characters (U+F700 to U+F71F) under which Thai fonts carry
/// their shifted forms.
std::string ThaiMarks(std::string_view text);

/// The way back, exact: what a text engine that places marks by itself needs to be given.
std::string PlainThai(std::string_view text);

} // namespace base
