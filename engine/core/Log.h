#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <string>
#include <string_view>

#include "base/Event.h"

namespace engine {

enum class LogKind : std::int32_t { Info, Warning, Error, Exception };

struct LogLine {
    LogKind Kind = LogKind::Info;
    std::string Text;
    /// The callback that an exception left; empty otherwise.
    std::string Where;

    /// Both.
    std::string Whole() const { return Where.empty() ? Text : Where + ": " + Text; }
};

/// Lines for those who look after the program. May be written from every thread. The terminal shows warnings and
/// errors.
class Log {
public:
    /// Handlers of one of the notifications below.
    class Listeners {
    public:
        base::Subscription Add(std::function<void(const LogLine&)> handler);

    private:
        friend class Log;

        base::Event<const LogLine&> _handlers;
    };

    static void Info(std::string_view text) { Write({LogKind::Info, std::string(text), {}}); }
    static void Warning(std::string_view text) { Write({LogKind::Warning, std::string(text), {}}); }
    static void Error(std::string_view text) { Write({LogKind::Error, std::string(text), {}}); }
    static void Exception(std::string_view where, const std::exception_ptr& error);
    static void Write(const LogLine& line);

    /// On the thread that writes, one line at a time.
    static Listeners& Written();
    /// On the main thread, in the same frame or the next.
    static Listeners& Received();

private:
    friend class Application;

    static void Deliver();
};

/// Calls `action`; an exception that leaves it is logged and ends it. False in that case.
template <typename F>
bool Guarded(std::string_view where, F&& action) {
    try {
        action();
        return true;
    } catch (...) {
        Log::Exception(where, std::current_exception());
        return false;
    }
}

} // namespace engine
