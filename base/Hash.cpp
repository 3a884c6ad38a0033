/*
 * Hashes text in one shared loop that differs between widths only in type, start value and prime.
 */
#include "base/Hash.h"

#include "base/Text.h"

namespace base {
namespace {

template <typename T>
T Fnv(std::string_view text, T hash, T prime) {
    // The product wraps at the width of T; empty text returns the start value.
    for (const char16_t unit : ToUtf16(text)) hash = (hash ^ unit) * prime;
    return hash;
}

} // namespace

std::uint32_t Hash32(std::string_view text) { return Fnv<std::uint32_t>(text, 0x811C9DC5u, 16777619u); }

std::uint64_t Hash64(std::string_view text) { return Fnv<std::uint64_t>(text, 0xCBF29CE484222325u, 0x100000001B3u); }

} // namespace base
