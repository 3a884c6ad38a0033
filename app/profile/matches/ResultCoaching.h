#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace app {

struct MatchResultData;

struct CoachingNote {
    std::string Text;
    /// "reception", "attack", "setting" or "blocking".
    std::string_view Topic;

    bool operator==(const CoachingNote&) const = default;
};

/// What the statistics of a match say about how to play the next one.
class ResultCoaching {
public:
    static std::vector<CoachingNote> Notes(const MatchResultData& result);
    static std::vector<std::string> Lines(const MatchResultData& result);
    /// Empty after a win, and when there is nothing to say. A few missed taps among many give no tip.
    static std::string LossTip(const MatchResultData& result);
};

} // namespace app
