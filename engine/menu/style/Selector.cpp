/*
 * Turns the text of a selector into marks that can be compared with those of an element. `Read`
 * splits the text at blanks and has `Take` cut the steps into signed words; one word that
 * `IsKnown` refuses spoils the whole selector. The weight is summed along the way.
 */
#include "engine/menu/style/Selector.h"

#include <algorithm>
#include <array>

#include "engine/menu/style/SheetText.h"

namespace engine::menu {

namespace {

constexpr std::string_view Signs = "#.:";
constexpr std::array<std::string_view, 7> Types{"label", "button", "scroll", "image", "toggle", "slider", "field"};

bool IsWordLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '_';
}

bool IsKnown(SignedWord part) {
    if (part.Sign == TypeSign) return std::ranges::find(Types, part.Word) != Types.end();
    if (part.Sign == ':') return part.Word == "active" || part.Word == "disabled";
    return !part.Word.empty() && std::ranges::all_of(part.Word, IsWordLetter);
}

// The kinds lie ten bits apart, so 1023 classes still weigh less than one name.
// "button.selected:active" gets 1 + 1024 + 1024 = 2049.
std::uint32_t WeightOf(char sign) { return sign == '#' ? 1 << 20 : sign == TypeSign ? 1 : 1 << 10; }

} // namespace

// `text` must not be empty. A lone sign yields an empty word, which `IsKnown` refuses.
SignedWord SignedWord::Take(std::string_view& text) {
    const bool isSigned = Signs.find(text.front()) != std::string_view::npos;
    const char sign = isSigned ? text.front() : TypeSign;
    text.remove_prefix(isSigned);
    const std::string_view word = text.substr(0, text.find_first_of(Signs));
    text.remove_prefix(word.size());
    return {sign, word};
}

std::optional<Selector> Selector::Read(std::string_view text) {
    Selector selector;
    for (std::string_view step : Split(text)) {
        // Later words go in front, so the last one written, the element itself, ends up as step 0.
        std::vector<Mark>& marks = *selector.Steps.emplace(selector.Steps.begin());
        while (!step.empty()) {
            const SignedWord part = SignedWord::Take(step);
            if (!IsKnown(part)) return std::nullopt;
            marks.insert(part.Sign == '#' || part.Sign == '.' ? marks.begin() : marks.end(),
                         MarkOf(part.Sign, part.Word));
            selector.Weight += WeightOf(part.Sign);
        }
    }
    if (selector.Steps.empty()) return std::nullopt;
    // Step 0 is left out: its marks are asked of the element, not of its ancestors.
    for (std::size_t step = 1; step < selector.Steps.size(); ++step)
        for (const Mark mark : selector.Steps[step]) selector.Ancestors.Add(mark);
    return selector;
}

} // namespace engine::menu
