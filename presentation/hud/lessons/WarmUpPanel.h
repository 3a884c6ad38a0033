#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace presentation {

struct WarmUpBriefing;

/// What a warm-up tells the match display to show, and what the player answers. In the player's language.
struct WarmUpPanel {
    /// The exercises' names.
    std::vector<std::string> Titles;
    int Selected = 0;
    /// Balls played in the series, and those it has.
    int Ball = 0;
    int Balls = 0;
    int Hits = 0;
    /// Of the best series on record; -1 for none.
    int Best = -1;
    std::function<void(int)> Pick;

    /// The series is over: once more, or on?
    bool Asking = false;
    std::string Asked;
    std::string RedoWords;
    std::string NextWords;
    std::function<void()> Redo;
    std::function<void()> Next;

    /// Null for none.
    std::shared_ptr<const WarmUpBriefing> Briefing;
    std::function<void()> Ready;
};

} // namespace presentation
