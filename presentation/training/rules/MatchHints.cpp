/*
 * Decides who gets the hints, how often each has been seen, and which words it has. The functions
 * keep no state: they read the profile they are given, where SeenHints holds an entry for each
 * showing. A lesson that teaches the same move outweighs that count.
 */
#include "presentation/training/rules/MatchHints.h"

#include <algorithm>

#include "base/Errors.h"
#include "presentation/text/Loc.h"

namespace presentation {

bool MatchHints::Eligible(const app::ProfileData& profile, const app::MatchSessionData& session) {
    // Outside the tutorial, players with 0 or 1 completed matches qualify; from 2 on they do not.
    return session.Mode == app::AppMatchMode::Tutorial || profile.CompletedMatches < HintedMatches;
}

std::int64_t MatchHints::Shown(const app::ProfileData& profile, std::string_view hint) {
    const std::string_view lesson = LessonFor(hint);
    // Hints without a lesson, such as Fast, skip this and are counted by their entries alone.
    if (!lesson.empty() && std::ranges::find(profile.CompletedLessonIds, lesson) != profile.CompletedLessonIds.end())
        return MaxShows;
    return std::ranges::count(profile.SeenHints, hint);
}

std::vector<std::string_view> MatchHints::Taught(const app::ProfileData& profile) {
    std::vector<std::string_view> taught;
    std::ranges::copy_if(CoreMoments, std::back_inserter(taught),
                         [&](std::string_view hint) { return Shown(profile, hint) > 0; });
    return taught;
}

MatchHints::Words MatchHints::Text(std::string_view hint, int screenLane) {
    // Checked before a key is built from the name, so a misspelt hint fails loudly.
    if (std::ranges::find(All, hint) == All.end()) throw base::ArgumentError("Unknown hint " + std::string(hint));
    const std::string key = "hint." + std::string(hint);
    // Only the block hint varies by lane: lane 1 gives "hint.block.middle", and whatever is
    // neither 0 nor 1 gives ".right". The second text is the same for all lanes.
    const std::string_view lane = hint != Block     ? ""
                                  : screenLane == 0 ? ".left"
                                  : screenLane == 1 ? ".middle"
                                                    : ".right";
    return {Loc::T(key + std::string(lane)), Loc::T(key + ".sub")};
}

std::string_view MatchHints::LessonFor(std::string_view hint) {
    static constexpr std::array<std::pair<std::string_view, std::string_view>, 5> Lessons{{
        {Serve, "serve"},
        {Receive, "reception"},
        {Set, "setting"},
        {Attack, "attack"},
        {Block, "blocking"},
    }};
    const auto found = std::ranges::find(Lessons, hint, &std::pair<std::string_view, std::string_view>::first);
    return found == Lessons.end() ? std::string_view() : found->second;
}

} // namespace presentation
