#pragma once

#include <cstddef>
#include <string>
#include <string_view>

/// Texts are UTF-8. The game's rules count, cut and hash them by their UTF-16 units.
namespace base {

/// Bytes that are not UTF-8 become U+FFFD.
std::u16string ToUtf16(std::string_view text);

/// Half of a surrogate pair becomes U+FFFD.
std::string ToUtf8(std::u16string_view text);

/// The length in UTF-16 units.
std::size_t Units(std::string_view text);

/// At most the first `count` UTF-16 units; a character that the cut would split is left out.
std::string FirstUnits(std::string_view text, std::size_t count);

/// Without the white space at both ends, that of every script included. A view into `text`.
std::string_view Trim(std::string_view text);

/// A to Z in small letters; all others stay.
std::string Lower(std::string_view text);

} // namespace base
