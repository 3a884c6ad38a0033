#pragma once

#include <cstddef>
#include <deque>

#include "gameplay/core/MatchCommand.h"

namespace gameplay {

/// The queue into which the presentation puts commands, and from which the match takes them.
class InputCommandRouter {
public:
    void Enqueue(MatchCommandPtr command);
    /// Null when nothing waits.
    MatchCommandPtr TryDequeue();
    void Clear() { _queue.clear(); }
    std::size_t PendingCount() const { return _queue.size(); }

private:
    std::deque<MatchCommandPtr> _queue;
};

} // namespace gameplay
