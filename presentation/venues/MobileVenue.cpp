/*
 * Chooses between gym and arena by a developer's word. The option is asked first and the preview
 * file only when it gives nothing; the answer then holds until the program ends.
 */
#include "presentation/venues/MobileVenue.h"

#include <algorithm>

#include "base/Text.h"
#include "presentation/services/DevOptions.h"

namespace presentation {

bool MobileVenue::Local() {
    static const bool local = [] {
        auto word = DevOptions::Value("-brimvale-venue", "BRIMVALE_VENUE");
        if (!word) word = DevOptions::PreviewFile("venue.txt");
        return IsLocal(word);
    }();
    return local;
}

bool MobileVenue::IsLocal(std::optional<std::string_view> word) {
    static constexpr std::string_view Arena = "bowl";
    const std::string_view said = base::Trim(word.value_or(""));
    // Setting bit 0x20 makes ASCII capitals small, so "Bowl" matches. Lengths count too: "bowls"
    // does not.
    return !std::equal(said.begin(), said.end(), Arena.begin(), Arena.end(),
                       [](char a, char b) { return (a | 0x20) == b; });
}

} // namespace presentation
