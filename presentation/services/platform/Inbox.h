#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "engine/core/Tasks.h"

namespace presentation {

/// Brings what services tell on other threads, early, late or twice, to an object on the main thread. Once the object
/// has gone, nobody hears it. Keep it as a member:
///
///     service.Start(_inbox.For(&Owner::Started));       // void Started(bool succeeded);
template <typename Owner>
class Inbox {
public:
    explicit Inbox(Owner& owner) : _owner(std::make_shared<Owner*>(&owner)) {}
    Inbox(const Inbox&) = delete;
    Inbox& operator=(const Inbox&) = delete;

    /// A function for any thread. `action` is called with the owner and what was told, at the start of a frame.
    template <typename Action>
    auto For(Action action) const {
        return [owner = std::weak_ptr(_owner), action = std::move(action)](auto... told) {
            engine::Tasks::Post([=] {
                if (const auto living = owner.lock()) std::invoke(action, **living, told...);
            });
        };
    }

private:
    std::shared_ptr<Owner*> _owner;
};

} // namespace presentation
