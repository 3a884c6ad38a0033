#pragma once

#include <string>
#include <string_view>

namespace presentation {

/// Chinese, Japanese and Korean texts with word joiners (U+2060) where no line may break; others unchanged.
std::string Joined(std::string_view locale, std::string_view text);

} // namespace presentation
