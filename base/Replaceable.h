#pragma once

#include <utility>

namespace base {

/// What the program asks of the machine through a small interface: `Current()` is the machine's own until something
/// else stands in for it.
template <typename Interface>
class Replaceable {
public:
    static Interface& Current() { return *InUse(); }

    /// For as long as it lives, the given object is the current one.
    class StandIn {
    public:
        explicit StandIn(Interface& other) : _former(std::exchange(InUse(), &other)) {}
        ~StandIn() { InUse() = _former; }
        StandIn(const StandIn&) = delete;
        StandIn& operator=(const StandIn&) = delete;

    private:
        Interface* _former;
    };

private:
    static Interface*& InUse() {
        static Interface* inUse = &Interface::Machine();
        return inUse;
    }
};

} // namespace base
