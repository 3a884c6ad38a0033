/*
 * Keeps commands in order of arrival; as a null is refused on entry, a null taken out can only
 * mean an empty queue.
 */
#include "gameplay/core/InputCommandRouter.h"

#include <utility>

#include "base/Errors.h"

namespace gameplay {

void InputCommandRouter::Enqueue(MatchCommandPtr command) {
    if (!command) throw base::ArgumentNullError("command");
    _queue.push_back(std::move(command));
}

MatchCommandPtr InputCommandRouter::TryDequeue() {
    if (_queue.empty()) return nullptr;
    MatchCommandPtr command = std::move(_queue.front());
    _queue.pop_front();
    return command;
}

} // namespace gameplay
