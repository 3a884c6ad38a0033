#pragma once

#include <functional>
#include <string>
#include <utility>

#include "base/Event.h"
#include "engine/core/Log.h"

namespace engine {

/// An event of the engine. What a handler throws is logged and ends that handler alone.
template <typename... Args>
class Notice {
public:
    using Event = base::Event<Args...>;

    explicit Notice(std::string name) : _name(std::move(name)) {}

    base::Subscription Add(std::function<void(Args...)> handler) {
        return _event.Add(
            [name = _name, handler = std::move(handler)](Args... args) { Guarded(name, [&] { handler(args...); }); });
    }
    void Raise(Args... args) const { _event.Raise(args...); }

private:
    std::string _name;
    Event _event;
};

} // namespace engine
