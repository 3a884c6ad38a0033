/*
 * Prints each line to stderr and raises Written at once, on the writing thread, then keeps it
 * until Deliver raises Received. One lock guards the waiting lines and keeps writers in turn.
 */
#include "engine/Log.h"

#include <cstdio>
#include <mutex>
#include <vector>

namespace engine {

namespace {

struct LogState {
    // Recursive, because Written is raised with the lock held and a handler may log a line itself.
    std::recursive_mutex Lock;
    base::Event<const LogLine&> Written;
    base::Event<const LogLine&> Received;
    std::vector<LogLine> Waiting;
};

LogState& State() {
    static auto& state = *new LogState;
    return state;
}

} // namespace

base::Event<const LogLine&>& Log::Written() { return State().Written; }
base::Event<const LogLine&>& Log::Received() { return State().Received; }

void Log::Write(LogKind kind, std::string_view text) {
    const LogLine line{kind, std::string(text)};
    LogState& state = State();
    const std::lock_guard guard(state.Lock);
    std::fprintf(stderr, "%s\n", line.Text.c_str());
    state.Waiting.push_back(line);
    state.Written.Raise(line);
}

void Log::Exception(std::string_view where, const std::exception_ptr& error) {
    std::string text(where);
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        text += std::string(": ") + known.what();
    } catch (...) {
        text += ": an unknown exception";
    }
    Write(LogKind::Exception, text);
}

void Log::Deliver() {
    LogState& state = State();
    std::vector<LogLine> lines;
    {
        const std::lock_guard guard(state.Lock);
        if (state.Waiting.empty()) return;
        // Taken out under the lock but raised without it, so handlers do not block writers. A line
        // they log waits for the next Deliver.
        lines.swap(state.Waiting);
    }
    for (const LogLine& line : lines) state.Received.Raise(line);
}

} // namespace engine
