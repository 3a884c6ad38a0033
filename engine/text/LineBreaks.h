#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

/// For the engine's own sources: where a text may go on in a new line. Places are bytes.
namespace engine {

/// See `TextService::SetLineRules`.
void SetLineBreaks(std::string_view leading, std::string_view following, std::string_view language);

/// Between words, or phrases in Japanese; the last place is the end of the text.
std::vector<std::uint32_t> BreaksOf(std::string_view text);

/// Within a word that is too long for a line.
bool MayCut(std::string_view text, std::uint32_t at);

/// Letters and digits, without signs and spaces.
int CountLetters(std::string_view text);

} // namespace engine
