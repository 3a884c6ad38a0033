#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace base {

/// A notification with a list of handlers, called in the order in which they were added.
/// A handler may add and remove handlers; those that were there when the call began are called, unless
/// they have been removed by then.
template <typename... Args>
class Event {
public:
    using Handler = std::function<void(Args...)>;
    using Token = std::uint64_t;

    Token Add(Handler handler) {
        _entries.push_back(std::make_shared<Entry>(Entry{++_last, std::move(handler), true}));
        return _last;
    }

    /// An unknown or already removed token does nothing.
    void Remove(Token token) {
        const auto found =
            std::find_if(_entries.begin(), _entries.end(), [&](const auto& e) { return e->Id == token; });
        if (found == _entries.end()) return;
        (*found)->Active = false;
        _entries.erase(found);
    }

    void Raise(Args... args) const {
        if (_entries.empty()) return;
        const auto entries = _entries;
        for (const auto& entry : entries)
            if (entry->Active) entry->Call(args...);
    }

    bool IsEmpty() const { return _entries.empty(); }

private:
    struct Entry {
        Token Id;
        Handler Call;
        bool Active;
    };

    std::vector<std::shared_ptr<Entry>> _entries;
    Token _last = 0;
};

} // namespace base
