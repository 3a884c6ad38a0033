#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/Subscription.h"
#include "gameplay/core/MatchEvent.h"

namespace gameplay {

/// Hears every event of a match at once, in the middle of the step that caused it.
class IMatchEventSink {
public:
    virtual ~IMatchEventSink() = default;
    virtual void Publish(const MatchEventPtr& event) = 0;
};

/// The recent events of a match, and those who listen to them. Listeners may come and go, and publish, while they are
/// called.
class MatchEventLog final : public IMatchEventSink {
public:
    /// When this many events are held, the oldest quarter goes.
    std::int32_t Capacity = 20000;

    /// Oldest first.
    const std::vector<MatchEventPtr>& Events() const { return _events; }

    /// One added twice is called twice.
    base::Subscription AddListener(IMatchEventSink& sink);
    void Publish(const MatchEventPtr& event) override;
    /// The listeners stay.
    void Clear() { _events.clear(); }

    /// The events of one class, oldest first.
    template <typename T>
    std::vector<std::shared_ptr<const T>> OfType() const {
        std::vector<std::shared_ptr<const T>> found;
        for (const MatchEventPtr& event : _events)
            if (auto match = std::dynamic_pointer_cast<const T>(event)) found.push_back(std::move(match));
        return found;
    }

private:
    std::vector<MatchEventPtr> _events;
    /// Nothing in place of one that has gone.
    std::vector<std::shared_ptr<IMatchEventSink*>> _listeners;
    /// How many events are being told at this moment, one within the other.
    int _publishing = 0;
};

} // namespace gameplay
