#pragma once

// clang 14, which our tools are built from, knows coroutines by their earlier name.
#if defined(__clang__) && __clang_major__ < 15
#ifndef __cpp_impl_coroutine
#define __cpp_impl_coroutine 201902L
#endif
#pragma clang diagnostic ignored "-Wdeprecated-experimental-coroutine"
#include <coroutine>
namespace std::experimental {
using std::coroutine_handle;
using std::coroutine_traits;
} // namespace std::experimental
#else
#include <coroutine>
#endif

#include <exception>
#include <utility>

namespace engine {

struct NextFrameTag {};
/// `co_yield NextFrame;` ends a step of a `Routine`.
inline constexpr NextFrameTag NextFrame{};

/// Work in steps, one a frame:
///
///     Routine Build(Node& root) {
///         BuildHall(root);
///         co_yield NextFrame;
///         BuildNet(root);
///     }
///
/// A component runs it with `Run`; or its owner calls `Step`. Destroying it between two steps cleans up what its
/// locals hold. Hand in values or things that outlive it: references to temporaries are gone after the first step.
class Routine {
public:
    struct promise_type {
        std::exception_ptr Error;

        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        std::suspend_always yield_value(NextFrameTag) noexcept { return {}; }
        void return_void() noexcept {}
        void unhandled_exception() noexcept { Error = std::current_exception(); }
    };

    Routine() = default;
    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Routine() {
        if (_handle) _handle.destroy();
    }

    /// Runs to the next `co_yield`; false once the end is reached. What the step throws ends the routine and passes on.
    bool Step() {
        if (IsDone()) return false;
        _handle.resume();
        if (auto error = std::exchange(_handle.promise().Error, nullptr)) std::rethrow_exception(error);
        return !_handle.done();
    }
    bool IsDone() const { return !_handle || _handle.done(); }

private:
    explicit Routine(std::coroutine_handle<promise_type> handle) : _handle(handle) {}

    std::coroutine_handle<promise_type> _handle;
};

} // namespace engine
