/*
 * Runs work on up to three detached threads and carries functions back to the main thread. Workers
 * queues functions under its lock, and an idle thread takes the front one; Post fills a separate
 * queue, which RunPosted empties in order of arrival. Both are created at first use and never
 * destroyed, so late threads can still reach them.
 */
#include "engine/core/Tasks.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/Log.h"

namespace engine {

namespace {

/// A few threads that live as long as the program.
class Workers : public Tasks {
public:
    Workers() {
        // The count may be reported as 0 when it is unknown; that gives one thread, as 2 does,
        // while 8 gives three.
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 4u) - 1u;
        for (unsigned i = 0; i < count; ++i) std::thread([this] { Work(); }).detach();
    }

    void Start(std::function<void()> work) override { Add(std::move(work), false); }
    void StartFirst(std::function<void()> work) override { Add(std::move(work), true); }

private:
    void Add(std::function<void()> work, bool isFirst) {
        {
            const std::lock_guard guard(_lock);
            _waiting.insert(isFirst ? _waiting.begin() : _waiting.end(), std::move(work));
        }
        _more.notify_one();
    }

    [[noreturn]] void Work() {
        while (true) {
            std::unique_lock guard(_lock);
            _more.wait(guard, [&] { return !_waiting.empty(); });
            const auto work = std::move(_waiting.front());
            _waiting.pop_front();
            // Unlocked before the work runs, so that other threads go on and the work itself may
            // call Start.
            guard.unlock();
            Guarded("Worker", work);
        }
    }

    std::mutex _lock;
    std::condition_variable _more;
    std::deque<std::function<void()>> _waiting;
};

struct Posted {
    std::mutex Lock;
    std::vector<std::function<void()>> Waiting;
};

Posted& AllPosted() {
    static auto& posted = *new Posted;
    return posted;
}

} // namespace

Tasks& Tasks::Machine() {
    // Never freed: its threads may still be at work when the program ends.
    static auto& workers = *new Workers;
    return workers;
}

void Tasks::Post(std::function<void()> work) {
    Posted& posted = AllPosted();
    const std::lock_guard guard(posted.Lock);
    posted.Waiting.push_back(std::move(work));
}

void Tasks::RunPosted() {
    std::vector<std::function<void()>> waiting;
    {
        Posted& posted = AllPosted();
        const std::lock_guard guard(posted.Lock);
        // Swapped out, so that work which posts more neither deadlocks nor lengthens this round;
        // it waits for the next.
        waiting.swap(posted.Waiting);
    }
    for (const auto& work : waiting) Guarded("Posted work", work);
}

} // namespace engine
