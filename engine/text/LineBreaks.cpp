#include "engine/text/LineBreaks.h"

#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/uscript.h>

#include <memory>
#include <string>

#include "base/Errors.h"
#include "engine/text/Characters.h"

namespace engine {

namespace {

constexpr char32_t WordJoiner = 0x2060;

struct CloseBreaks {
    void operator()(UBreakIterator* breaks) const { ubrk_close(breaks); }
};

struct LineRules {
    std::u32string Leading, Following;
    std::unique_ptr<UBreakIterator, CloseBreaks> Breaks;

    void SetLanguage(std::string_view language) {
        // By default Japanese, which has no spaces, may break within words.
        UErrorCode error = U_ZERO_ERROR;
        Breaks.reset(ubrk_open(UBRK_LINE, (std::string(language) + "@lw=phrase").c_str(), nullptr, 0, &error));
        if (U_FAILURE(error)) throw base::InvalidOperationError(std::string("No line breaks: ") + u_errorName(error));
    }
};

LineRules& Rules() {
    static auto& rules = *[] {
        auto* made = new LineRules;
        made->SetLanguage("");
        return made;
    }();
    return rules;
}

bool IsAmong(char32_t character, const std::u32string& set) { return set.find(character) != set.npos; }
bool IsLetter(char32_t character) { return u_isalnum(static_cast<UChar32>(character)) != 0; }
/// Spaces and stops, but no bracket.
bool EndsPhrase(char32_t character) {
    const auto sign = static_cast<UChar32>(character);
    return u_isUWhiteSpace(sign) || u_hasBinaryProperty(sign, UCHAR_TERMINAL_PUNCTUATION);
}
/// Signs that several scripts share are of none.
bool IsOf(UScriptCode script, char32_t character) {
    UErrorCode error = U_ZERO_ERROR;
    return uscript_getScript(static_cast<UChar32>(character), &error) == script;
}

struct Neighbours {
    char32_t Last, Next;

    Neighbours(std::string_view text, std::uint32_t at) {
        std::uint32_t before = at - 1, after = at;
        while (before > 0 && (text[before] & 0xC0) == 0x80) --before;
        Last = NextCharacter(text, before);
        Next = NextCharacter(text, after);
    }
};

/// Whether the next piece is no word of its own.
bool IsWordEnd(const Neighbours& here, std::string_view piece) {
    const auto [last, next] = here;
    // A dash ends a line, as Russian wants it; お is the beginning of a polite Japanese word.
    if (next == U'—' || last == U'お') return true;
    // Korean breaks at spaces: what follows a name, a figure or a bracket is its particle.
    if (IsOf(USCRIPT_HANGUL, next)) return IsLetter(last) || IsAmong(last, Rules().Leading);
    if (IsOf(USCRIPT_HANGUL, last)) return IsLetter(next);
    // Japanese particles and endings of verbs are hiragana, which the dictionary takes for words.
    constexpr int ShortestWord = 3;
    return IsOf(USCRIPT_HIRAGANA, next) && piece != "お" && !EndsPhrase(last) &&
           (IsOf(USCRIPT_HAN, last) || next == U'て' || CountLetters(piece) < ShortestWord);
}

} // namespace

void SetLineBreaks(std::string_view leading, std::string_view following, std::string_view language) {
    Rules().Leading = Characters(leading);
    Rules().Following = Characters(following);
    Rules().SetLanguage(language);
}

std::vector<std::uint32_t> BreaksOf(std::string_view text) {
    const auto end = static_cast<std::uint32_t>(text.size());
    std::vector<std::uint32_t> found;
    UErrorCode error = U_ZERO_ERROR;
    UText* bytes = utext_openUTF8(nullptr, text.data(), static_cast<std::int64_t>(text.size()), &error);
    UBreakIterator* const breaks = Rules().Breaks.get();
    ubrk_setUText(breaks, bytes, &error);
    for (std::int32_t at = ubrk_next(breaks); U_SUCCESS(error) && at != UBRK_DONE; at = ubrk_next(breaks))
        found.push_back(static_cast<std::uint32_t>(at));
    utext_close(bytes);
    if (found.empty() || found.back() != end) found.push_back(end);

    std::vector<std::uint32_t> allowed;
    for (std::size_t i = 0; i + 1 < found.size(); ++i) {
        const Neighbours here(text, found[i]);
        const std::string_view piece = text.substr(found[i], found[i + 1] - found[i]);
        if (MayCut(text, found[i]) && !IsWordEnd(here, piece)) allowed.push_back(found[i]);
    }
    allowed.push_back(end);
    return allowed;
}

bool MayCut(std::string_view text, std::uint32_t at) {
    const auto [last, next] = Neighbours(text, at);
    return last != WordJoiner && next != WordJoiner && !IsAmong(next, Rules().Leading) &&
           !IsAmong(last, Rules().Following);
}

int CountLetters(std::string_view text) {
    int count = 0;
    for (std::uint32_t at = 0; at < text.size();) count += IsLetter(NextCharacter(text, at));
    return count;
}

} // namespace engine
