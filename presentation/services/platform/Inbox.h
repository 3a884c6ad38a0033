#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <utility>

#include "engine/core/Tasks.h"

namespace presentation {

/// Brings what services tell on other threads, early, late or twice, to an object on the main thread. Once the object
/// has gone, nobody hears it. Keep it as a member:
///
///     service.Start(_inbox.Once(&Owner::Started));       // void Started(bool succeeded);
template <typename Owner>
class Inbox {
public:
    explicit Inbox(Owner& owner) : _owner(std::make_shared<Owner*>(&owner)) {}
    Inbox(const Inbox&) = delete;
    Inbox& operator=(const Inbox&) = delete;

    /// A function for any thread. `action` is called with the owner and what was told, at the start of a frame.
    template <typename Action>
    auto For(Action action) const {
        return [direct = Direct(std::move(action))](auto... told) { engine::Tasks::Post([=] { direct(told...); }); };
    }

    /// The same, for an answer that counts only the first time.
    template <typename Action>
    auto Once(Action action) const {
        return [heard = std::make_shared<std::atomic_flag>(), forward = For(std::move(action))](auto... told) {
            if (!heard->test_and_set()) forward(told...);
        };
    }

    /// For the main thread alone: `action` is called at once.
    template <typename Action>
    auto Direct(Action action) const {
        return [owner = std::weak_ptr(_owner), action = std::move(action)](auto... told) {
            if (const auto living = owner.lock()) std::invoke(action, **living, told...);
        };
    }

private:
    std::shared_ptr<Owner*> _owner;
};

} // namespace presentation
