/*
 * Splits a tagged text into plain characters and the strokes drawn along them. The reader goes
 * through the text once, counting how deep it is in each tag, and writes a stroke when the
 * outermost pair closes. Stroke positions count bytes of `Plain`, including the joiners put in
 * between unbroken characters.
 */
#include "engine/menu/RichText.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <array>

#include "engine/text/Characters.h"

namespace engine::menu {

namespace {

constexpr std::string_view WordJoiner = "\u2060";

enum Tag : std::size_t { Under, Through, Unbroken };
/// By `Tag`: the opening one, then the closing one.
constexpr std::array<std::string_view, 6> Tags{"<u>", "</u>", "<s>", "</s>", "<nobr>", "</nobr>"};

/// Such a character must stay next to its letter, and no line begins with it anyway.
bool IsAccent(char32_t character) { return (U_GET_GC_MASK(static_cast<UChar32>(character)) & U_GC_M_MASK) != 0; }

class RichReader {
public:
    RichText Read(std::string_view text) {
        for (std::uint32_t at = 0; at < text.size();) {
            const auto tag = std::ranges::find_if(Tags, [&](auto one) { return text.substr(at).starts_with(one); });
            if (tag == Tags.end()) {
                AddCharacter(text, at);
                continue;
            }
            // Index 3 is `</s>`: odd, so it closes, and 3 / 2 gives 1, which is Through.
            const auto number = static_cast<std::size_t>(tag - Tags.begin());
            number % 2 ? Close(Tag(number / 2)) : Open(Tag(number / 2));
            at += static_cast<std::uint32_t>(tag->size());
        }
        // Strokes left open run to the end of the text. Unbroken leaves no stroke, so it needs no
        // closing.
        for (const Tag tag : {Under, Through})
            while (_depths[tag] > 0) Close(tag);
        return std::move(_rich);
    }

private:
    std::uint32_t End() const { return static_cast<std::uint32_t>(_rich.Plain.size()); }

    void Open(Tag tag) {
        if (_depths[tag]++ == 0) _starts[tag] = End();
    }

    void Close(Tag tag) {
        // A closing tag without an opening one is dropped.
        if (_depths[tag] > 0 && --_depths[tag] == 0 && tag != Unbroken)
            _rich.Strokes.push_back({_starts[tag], End(), tag == Through});
    }

    void AddCharacter(std::string_view text, std::uint32_t& at) {
        const std::uint32_t from = at;
        const char32_t character = NextCharacter(text, at);
        // None goes before the first character, so the run may still move to a new line as a
        // whole. Two letters within `<nobr>` take 5 bytes, 3 of them the joiner.
        if (_depths[Unbroken] > 0 && End() > _starts[Unbroken] && !IsAccent(character)) _rich.Plain += WordJoiner;
        _rich.Plain += text.substr(from, at - from);
    }

    RichText _rich;
    std::array<int, 3> _depths{};
    std::array<std::uint32_t, 3> _starts{};
};

} // namespace

RichText RichText::Read(std::string_view text) { return RichReader().Read(text); }

} // namespace engine::menu
