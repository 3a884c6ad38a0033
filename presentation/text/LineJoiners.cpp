/*
 * Puts word joiners between neighbouring characters that must share a line. Joined picks the
 * Korean or the Chinese and Japanese rule by the exact locale tag, then tests each character
 * against the one before it.
 */
#include "presentation/text/LineJoiners.h"

#include "base/Text.h"

namespace presentation {

namespace {

constexpr char16_t WordJoiner = 0x2060;
constexpr std::u16string_view Closing = u"。、，．！？：；）】」』》・";
constexpr std::u16string_view Opening = u"（【「『《";

bool Holds(std::u16string_view set, char16_t c) { return set.find(c) != set.npos; }

bool IsHangul(char16_t c) { return c >= 0xAC00 && c <= 0xD7A3; }

bool StaysTogether(char16_t before, char16_t c) {
    return !Holds(u"} \n", before) && (Holds(Closing, c) || Holds(Opening, before));
}

// In "가나 다" the first two syllables are joined, while the space stays a place to break.
bool StaysTogetherInKorean(char16_t before, char16_t c) {
    return (!Holds(u"} \n{", before) && Holds(u".,!?)", c)) || (IsHangul(before) && IsHangul(c));
}

} // namespace

std::string Joined(std::string_view locale, std::string_view text) {
    const bool korean = locale == "ko";
    if (!korean && locale != "ja" && locale != "zh-Hans" && locale != "zh-Hant") return std::string(text);
    std::u16string result;
    char16_t before = 0;
    for (const char16_t c : base::ToUtf16(text)) {
        // The first character has no predecessor, so no joiner leads the text.
        if (before && (korean ? StaysTogetherInKorean(before, c) : StaysTogether(before, c))) result += WordJoiner;
        result += c;
        before = c;
    }
    return base::ToUtf8(result);
}

} // namespace presentation
