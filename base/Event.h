#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "base/Subscription.h"

namespace base {

/// A notification with a list of handlers, called in the order in which they were added.
/// A handler may add and remove handlers; those that were there when the call began are called, unless
/// they have been removed by then.
template <typename... Args>
class Event {
public:
    using Handler = std::function<void(Args...)>;

    Subscription Add(Handler handler) {
        auto entry = std::make_shared<Entry>(Entry{std::move(handler), true});
        _entries->push_back(entry);
        return Subscription([list = std::weak_ptr(_entries), entry = std::move(entry)] {
            entry->Active = false;
            if (const auto entries = list.lock()) std::erase(*entries, entry);
        });
    }

    void Raise(Args... args) const {
        if (_entries->empty()) return;
        const Entries entries = *_entries;
        for (const auto& entry : entries)
            if (entry->Active) entry->Call(args...);
    }

    bool IsEmpty() const { return _entries->empty(); }

private:
    struct Entry {
        Handler Call;
        bool Active;
    };
    using Entries = std::vector<std::shared_ptr<Entry>>;

    std::shared_ptr<Entries> _entries = std::make_shared<Entries>();
};

} // namespace base
