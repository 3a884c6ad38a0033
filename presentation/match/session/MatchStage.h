#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>

namespace presentation {

/// How far the match of the application has come. `Ways` lists all that can happen to it, and where each leads.
class MatchStage {
public:
    enum Stage : std::uint8_t {
        /// There is no match. The result of the last one may still wait to be seen: that is written in the profile.
        None,
        /// It is played, or its hall is being built.
        Playing,
        /// A panel of the application covers it until the player goes on.
        Paused,
        /// The last rally is over. The results come after the final beat.
        Ending,
        /// The same, but a panel covers it until everything is saved.
        Held,
    };
    enum Turn : std::uint8_t { Begin, Pause, Resume, FailedSave, LastRally, AllSaved, Leave };

    /// False when that cannot happen now; the match stays where it is.
    bool Take(Turn turn) {
        const auto* way = std::ranges::find_if(Ways, [&](Way each) { return each.From == _stage && each.By == turn; });
        if (way == std::end(Ways)) return false;
        _stage = way->To;
        return true;
    }

    bool IsCovered() const { return _stage == Paused || _stage == Held; }
    bool IsDecided() const { return _stage == Ending || _stage == Held; }

private:
    struct Way {
        Stage From;
        Turn By;
        Stage To;
    };
    static constexpr Way Ways[] = {
        {None, Begin, Playing},

        {Playing, Pause, Paused},
        {Playing, FailedSave, Paused},
        {Playing, LastRally, Ending},
        {Playing, Leave, None},

        {Paused, Resume, Playing},
        // A pause can come too late for the last rally.
        {Paused, LastRally, Ending},
        {Paused, Leave, None},

        {Ending, FailedSave, Held},
        {Ending, Leave, None},

        {Held, AllSaved, Ending},
        {Held, Leave, None},
    };

    Stage _stage = None;
};

} // namespace presentation
