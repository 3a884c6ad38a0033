#pragma once

#include <chrono>
#include <functional>
#include <future>
#include <memory>
#include <type_traits>
#include <utility>

#include "base/Replaceable.h"

namespace engine {

/// A function that runs on a worker; poll it and take its result on the main thread.
template <typename T>
class Task {
public:
    Task() = default;
    explicit Task(std::future<T> result) : _result(std::move(result)) {}

    bool Exists() const { return _result.valid(); }
    bool IsDone() const { return !Exists() || _result.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
    /// Waits; what the function threw is thrown here. Once.
    T Take() { return _result.get(); }

private:
    std::future<T> _result;
};

/// Work off the main thread, and the way back. A test can stand in a version that runs everything at once.
class Tasks : public base::Replaceable<Tasks> {
public:
    virtual ~Tasks() = default;

    virtual void Start(std::function<void()> work) = 0;
    /// Before all that still waits.
    virtual void StartFirst(std::function<void()> work) { Start(std::move(work)); }

    template <typename F>
    static auto Run(F work) -> Task<std::invoke_result_t<F>> {
        using Result = std::invoke_result_t<F>;
        auto packed = std::make_shared<std::packaged_task<Result()>>(std::move(work));
        Task<Result> task(packed->get_future());
        Current().Start([packed] { (*packed)(); });
        return task;
    }

    /// Runs on the main thread at the start of the next frame. From any thread.
    static void Post(std::function<void()> work);

    static Tasks& Machine();

private:
    friend class Application;

    static void RunPosted();
};

} // namespace engine
