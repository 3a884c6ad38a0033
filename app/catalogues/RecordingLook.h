#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace app {

/// The look of a recorded match, chosen by a short text of "key=value" lines. For development.
struct RecordingLook {
    /// Asks for any kit or shoe that is not retired.
    static constexpr std::string_view Random = "random";

    std::string Kit = "harbor";
    std::string Shoe = "court";
    bool Women = false;
    std::string Opponent = "local_club";
    std::uint64_t Seed = 1;
    /// Without clutter in the picture.
    bool Clean = false;
    /// One line for each problem found while reading.
    std::vector<std::string> Problems;

    /// Never fails; the same text always gives the same look.
    static RecordingLook Read(std::string_view text);
    std::string Describe() const;
};

} // namespace app
