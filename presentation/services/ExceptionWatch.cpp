/*
 * Counts errors and exceptions from the log and shows each new kind of exception as a toast. Count
 * fills a shared record under its lock, on whichever thread writes the line; ShowToast creates or
 * wakes the component on the main thread. The component takes one text after another from the
 * record's queue and switches itself off when none is left. Install connects both handlers;
 * Uninstall drops them but keeps the counts, which Reset clears.
 */
#include "presentation/services/ExceptionWatch.h"

#include <algorithm>
#include <deque>
#include <mutex>
#include <set>

#include "base/Numbers.h"
#include "base/Text.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Node.h"

namespace presentation {
namespace {

constexpr std::size_t StackCharacters = 1500;
constexpr std::size_t ToastCharacters = 140;

/// Lines are written on every thread.
struct Watched {
    std::mutex Gate;
    std::set<std::string> Kinds;
    std::vector<std::string> Stacks;
    std::deque<std::string> Toasts;
    int Exceptions = 0;
    int Errors = 0;
};

Watched& Seen() {
    static Watched seen;
    return seen;
}

/// For the main thread alone.
struct Watching {
    base::Subscription Counting;
    base::Subscription Toasting;
    engine::Ref<ExceptionWatch> Toaster;
};

std::unique_ptr<Watching>& Installed() {
    static std::unique_ptr<Watching> installed;
    return installed;
}

// Without a line break `find` gives npos, and `substr` then takes the whole text.
std::string_view FirstLine(std::string_view text) { return base::Trim(text.substr(0, text.find('\n'))); }

void Count(const engine::LogLine& line) {
    Watched& seen = Seen();
    const std::lock_guard guard(seen.Gate);
    if (line.Kind == engine::LogKind::Error) ++seen.Errors;
    if (line.Kind != engine::LogKind::Exception) return;
    ++seen.Exceptions;
    // The set remembers every kind, so a repeat raises the count above but adds neither a stack
    // nor a toast.
    if (!seen.Kinds.insert(ExceptionWatch::KindOf(line.Text, line.Where)).second) return;
    // Kinds after the fifth keep no stack, but still get their toast.
    if (seen.Stacks.size() < ExceptionWatch::KeptStacks)
        seen.Stacks.push_back(base::FirstUnits(line.Text + "\n" + line.Where, StackCharacters));
    seen.Toasts.push_back(base::FirstUnits(line.Text, ToastCharacters));
}

void ShowToast(const engine::LogLine& line) {
    if (line.Kind != engine::LogKind::Exception) return;
    auto& toaster = Installed()->Toaster;
    if (!toaster) toaster = engine::Node::Create("Brimvale exception toast").Add<ExceptionWatch>();
    // An existing toaster may have switched itself off, so each exception wakes it. After a repeat
    // the queue may be empty, and a later tick switches it off again.
    toaster->SetEnabled(true);
}

} // namespace

void ExceptionWatch::Install() {
    if (Installed()) return;
    Installed() = std::make_unique<Watching>(
        Watching{engine::Log::Written().Add(Count), engine::Log::Received().Add(ShowToast), nullptr});
}

void ExceptionWatch::Uninstall() {
    if (!Installed()) return;
    // The node goes first, because the only reference to it is lost with the record below.
    if (ExceptionWatch* toaster = Installed()->Toaster) toaster->Owner().Destroy();
    Installed() = nullptr;
}

void ExceptionWatch::Reset() {
    Watched& seen = Seen();
    const std::lock_guard guard(seen.Gate);
    seen.Kinds.clear();
    seen.Stacks.clear();
    seen.Toasts.clear();
    seen.Exceptions = seen.Errors = 0;
}

int ExceptionWatch::Exceptions() {
    const std::lock_guard guard(Seen().Gate);
    return Seen().Exceptions;
}

int ExceptionWatch::Errors() {
    const std::lock_guard guard(Seen().Gate);
    return Seen().Errors;
}

std::vector<std::string> ExceptionWatch::FirstStacks() {
    // The copy is made before the guard lets go, so the caller's list is not touched by other
    // threads.
    const std::lock_guard guard(Seen().Gate);
    return Seen().Stacks;
}

// "Bad index\nmore" with the trace "Foo.cpp\nBar.cpp" gives "Bad index @ Foo.cpp".
std::string ExceptionWatch::KindOf(std::string_view condition, std::string_view stackTrace) {
    return std::string(FirstLine(condition)) + " @ " + std::string(FirstLine(stackTrace));
}

// ---- The toast

void ExceptionWatch::OnTick() {
    const double now = engine::Time::NowExact();
    // Each text keeps its full time: one taken at 10.0 gives way at the first tick from 16.0 on.
    if (now < _until) return;
    Watched& seen = Seen();
    const std::lock_guard guard(seen.Gate);
    if (seen.Toasts.empty()) {
        _shown.clear();
        return SetEnabled(false);
    }
    _shown = std::move(seen.Toasts.front());
    seen.Toasts.pop_front();
    _until = now + ToastSeconds;
}

void ExceptionWatch::OnGui() {
    using engine::Gui;
    if (_shown.empty()) return;
    const float height = static_cast<float>(engine::Screen::Height());
    engine::GuiStyle style = Gui::LabelStyle();
    style.Text.Wraps = true;
    style.Text.Anchor = engine::TextAnchor::MiddleLeft;
    // A sixtieth of the screen's height, within limits: 1200 gives 20, 720 gives 14 instead of 12,
    // and 2400 gives 30 instead of 40.
    style.Text.Size = base::RoundHalfEven(base::Clamp(height / 60.0f, 14.0f, 30.0f));
    style.Padding = {12.0f, 12.0f, 8.0f, 8.0f};
    style.Normal.Ink = engine::Color::White;

    // Exceptions() takes the lock itself, so it must not be held here: the mutex cannot be locked
    // twice by one thread.
    const std::string text = "EXCEPTION " + std::to_string(Exceptions()) + ": " + _shown;
    const engine::Rect safe = FlippedY(engine::Screen::SafeArea(), height);
    // Leaves at least 12 at either side: a safe width of 800 gives 776, while 1080 is held to 900.
    const float width = std::min(safe.Width - 24.0f, 900.0f);
    const engine::Rect place{safe.Center().X - width / 2.0f, safe.Y + 8.0f, width, style.HeightFor(text, width)};
    Gui::Fill(place, {0.85f, 0.1f, 0.1f, 0.92f});
    Gui::Label(place, text, style);
}

} // namespace presentation
