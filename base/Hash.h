#pragma once

#include <cstdint>
#include <string_view>

namespace base {

/// FNV-1a over the UTF-16 units of a text, each mixed in as a whole. Stored data depends on the values.
std::uint32_t Hash32(std::string_view text);
std::uint64_t Hash64(std::string_view text);

} // namespace base
