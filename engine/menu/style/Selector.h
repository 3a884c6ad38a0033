#pragma once

#include <bitset>
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace engine::menu {

/// What a selector can ask of an element, as a digest: its type, its name ('#'), a class ('.') or a state (':').
using Mark = std::uint64_t;
inline constexpr char TypeSign = ' ';

constexpr Mark MarkOf(char sign, std::string_view word) {
    constexpr Mark prime = 0x100000001B3;
    Mark mark = (0xCBF29CE484222325 ^ static_cast<Mark>(sign)) * prime;
    for (const char letter : word) mark = (mark ^ static_cast<std::uint8_t>(letter)) * prime;
    return mark;
}

inline constexpr Mark PressedMark = MarkOf(':', "active");
inline constexpr Mark DisabledMark = MarkOf(':', "disabled");

/// Tells at a glance that a mark is not among many.
class MarkFilter {
public:
    void Add(Mark mark) { _bits.set((mark >> 32) % _bits.size()); }
    bool MayHoldAll(const MarkFilter& other) const { return (_bits & other._bits) == other._bits; }

private:
    std::bitset<256> _bits;
};

/// Takes the first word, with the sign before it, off a text like "button#play.action:active".
struct SignedWord {
    char Sign;
    std::string_view Word;

    static SignedWord Take(std::string_view& text);
};

/// Like ".tabs button.selected:active .art".
struct Selector {
    /// The marks that the element needs, then those of an ancestor, of an ancestor of that one, and so on. In each step
    /// names and classes come first.
    std::vector<std::vector<Mark>> Steps;
    MarkFilter Ancestors;
    /// As in CSS: a name outweighs all classes and states, one of these all types.
    std::uint32_t Weight = 0;

    /// Nothing when the text is no selector.
    static std::optional<Selector> Read(std::string_view text);
};

} // namespace engine::menu
