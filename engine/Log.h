#pragma once

#include <cstdint>
#include <exception>
#include <string>
#include <string_view>

#include "base/Event.h"

namespace engine {

enum class LogKind : std::int32_t { Info, Warning, Error, Exception };

struct LogLine {
    LogKind Kind = LogKind::Info;
    std::string Text;
};

/// Lines for those who look after the program. May be written from every thread.
class Log {
public:
    static void Info(std::string_view text) { Write(LogKind::Info, text); }
    static void Warning(std::string_view text) { Write(LogKind::Warning, text); }
    static void Error(std::string_view text) { Write(LogKind::Error, text); }
    /// `where` names the callback that the exception left.
    static void Exception(std::string_view where, const std::exception_ptr& error);
    static void Write(LogKind kind, std::string_view text);

    /// Raised on the writing thread, one line at a time. Add and remove handlers on the main thread.
    static base::Event<const LogLine&>& Written();
    /// Raised on the main thread, within the same frame or the next.
    static base::Event<const LogLine&>& Received();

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
