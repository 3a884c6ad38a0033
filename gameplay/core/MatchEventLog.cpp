#include "gameplay/core/MatchEventLog.h"

#include <algorithm>

namespace gameplay {

base::Subscription MatchEventLog::AddListener(IMatchEventSink& sink) {
    auto& listener = _listeners.emplace_back(std::make_shared<IMatchEventSink*>(&sink));
    return base::Subscription([listener] { *listener = nullptr; });
}

void MatchEventLog::Publish(const MatchEventPtr& event) {
    if (std::ssize(_events) >= Capacity) _events.erase(_events.begin(), _events.begin() + Capacity / 4);
    _events.push_back(event);

    struct Calls {
        MatchEventLog& Log;
        explicit Calls(MatchEventLog& log) : Log(log) { ++Log._publishing; }
        ~Calls() {
            // While listeners are being called nobody moves up: he would miss the event.
            if (--Log._publishing == 0) std::erase_if(Log._listeners, [](const auto& listener) { return !*listener; });
        }
    } const calls(*this);
    // By index, since a listener may add others; they hear this event too.
    for (std::size_t i = 0; i < _listeners.size(); ++i)
        if (IMatchEventSink* const listener = *_listeners[i]) listener->Publish(event);
}

} // namespace gameplay
