#pragma once

#include <string>
#include <string_view>

namespace base {

/// 64 upper-case hexadecimal digits.
std::string Sha256(std::string_view bytes);

/// With the standard alphabet and padding, on one line.
std::string ToBase64(std::string_view bytes);
/// Raises `FormatError` for anything that `ToBase64` would not have written.
std::string FromBase64(std::string_view text);

} // namespace base
