/*
 * Passes each line to the `Written` handlers at once, on the writing thread, and queues it for the
 * `Received` handlers until `Deliver` runs. Writers on several threads take turns through one
 * lock.
 */
#include "engine/core/Log.h"

#include <cstdio>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

namespace engine {

namespace {

struct LogState {
    /// A listener may write a line of its own.
    std::recursive_mutex Lock;
    Log::Listeners Written;
    Log::Listeners Received;
    std::vector<LogLine> Waiting;
};

// Never freed, so it outlives static objects that log or unsubscribe as the program ends.
LogState& TheLog() {
    static auto& state = *new LogState;
    return state;
}

} // namespace

Log::Listeners& Log::Written() { return TheLog().Written; }
Log::Listeners& Log::Received() { return TheLog().Received; }

base::Subscription Log::Listeners::Add(std::function<void(const LogLine&)> handler) {
    const std::lock_guard guard(TheLog().Lock);
    auto listening =
        std::make_shared<base::Subscription>(_handlers.Add([handler = std::move(handler)](const LogLine& line) {
            try {
                handler(line);
            } catch (...) {
                // Logged, it would come back to the same listener.
                std::fputs("A listener of the log failed\n", stderr);
            }
        }));
    // Ending takes the lock, so from another thread it waits for a `Write` in progress.
    return base::Subscription([listening = std::move(listening)] {
        const std::lock_guard guard(TheLog().Lock);
        listening->End();
    });
}

void Log::Write(const LogLine& line) {
    LogState& state = TheLog();
    const std::lock_guard guard(state.Lock);
    if (line.Kind != LogKind::Info) std::fprintf(stderr, "%s\n", line.Whole().c_str());
    // Without a `Received` handler nothing is queued, so the queue cannot grow unread.
    if (!state.Received._handlers.IsEmpty()) state.Waiting.push_back(line);
    state.Written._handlers.Raise(line);
}

void Log::Exception(std::string_view where, const std::exception_ptr& error) {
    LogLine line{LogKind::Exception, "An unknown exception", std::string(where)};
    try {
        // Rethrowing is the way to reach the message; what is no `std::exception` keeps the
        // default text.
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        line.Text = known.what();
    } catch (...) {
    }
    Write(line);
}

void Log::Deliver() {
    LogState& state = TheLog();
    std::vector<LogLine> lines;
    {
        const std::lock_guard guard(state.Lock);
        if (state.Waiting.empty()) return;
        // Swapped out so that handlers run without the lock; lines they write wait for the next
        // `Deliver`.
        lines.swap(state.Waiting);
    }
    for (const LogLine& line : lines) state.Received._handlers.Raise(line);
}

} // namespace engine
