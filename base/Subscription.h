#pragma once

#include <functional>
#include <utility>

namespace base {

/// One listener's place at an event. The listening ends when this dies; whether the event still lives does not matter.
class [[nodiscard]] Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::function<void()> end) : _end(std::move(end)) {}
    Subscription(Subscription&& other) noexcept : _end(std::exchange(other._end, nullptr)) {}
    Subscription& operator=(Subscription&& other) noexcept {
        if (this == &other) return *this;
        End();
        _end = std::exchange(other._end, nullptr);
        return *this;
    }
    ~Subscription() { End(); }

    void End() {
        if (const auto end = std::exchange(_end, nullptr)) end();
    }
    /// For a listener that outlives the event: nothing ends the listening any more.
    void Forever() && { _end = nullptr; }

private:
    std::function<void()> _end;
};

} // namespace base
