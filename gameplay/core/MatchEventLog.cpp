#include "gameplay/core/MatchEventLog.h"

#include <algorithm>

namespace gameplay {

void MatchEventLog::RemoveListener(IMatchEventSink& sink) {
    const auto found = std::find(_listeners.begin(), _listeners.end(), &sink);
    if (found == _listeners.end()) return;
    // While listeners are being called nobody moves up: he would miss the event.
    if (_publishing > 0)
        *found = nullptr;
    else
        _listeners.erase(found);
}

void MatchEventLog::Publish(const MatchEventPtr& event) {
    if (std::ssize(_events) >= Capacity) _events.erase(_events.begin(), _events.begin() + Capacity / 4);
    _events.push_back(event);

    struct Calls {
        MatchEventLog& Log;
        explicit Calls(MatchEventLog& log) : Log(log) { ++Log._publishing; }
        ~Calls() {
            if (--Log._publishing == 0) std::erase(Log._listeners, nullptr);
        }
    } const calls(*this);
    // By index, since a listener may add others; they hear this event too.
    for (std::size_t i = 0; i < _listeners.size(); ++i)
        if (_listeners[i]) _listeners[i]->Publish(event);
}

} // namespace gameplay
