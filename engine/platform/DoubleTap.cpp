#include "engine/platform/DoubleTap.h"

#include <algorithm>
#include <cstdint>
#include <optional>
#include <utility>

#include "engine/core/Time.h"
#include "engine/platform/Application.h"
#include "engine/platform/Screen.h"

namespace engine {

namespace {

/// Seconds from one tap to the next.
constexpr double LongestPause = 0.4;
/// Whoever taps on and on in a match has seen by then what came, and a ball does not wait.
constexpr double LongestSeries = 1.0;
/// Nobody sees and taps faster.
constexpr double ShortestReaction = 0.25;
/// Nobody knows when in a frame a finger came down. In one that hangs it may have been at the beginning.
constexpr double LongestFrame = 0.125;
/// How far apart two taps of a finger lie, as a share of the screen's height.
constexpr float Tremble = 0.035f;

struct Instant {
    double Seconds = Time::NowExact();
    std::int64_t Frame = Time::Frame();

    bool IsWithin(double seconds) const {
        const double hung = std::max(static_cast<double>(Time::Delta()) - LongestFrame, 0.0);
        return Time::NowExact() - hung - Seconds <= seconds;
    }
    /// What a tap has changed can be seen once its frame has ended, however long that took. Half a frame is granted to
    /// fingers that tap calmly: on a slow machine each tap is heard late.
    void Show() {
        if (Frame + 1 != Time::Frame()) return;
        Seconds = Time::NowExact() - 0.5 * std::min(static_cast<double>(Time::Delta()), LongestFrame);
    }
};

struct Tap {
    DoubleTap::Control By;
    Vec2 At;
    Instant First;
    Instant Last;
};

std::optional<Tap> taken;
std::optional<Instant> gone;

/// The next program's clock begins at 0 again.
void ForgetAtTheEnd() {
    static const base::Subscription forgetting = Application::Quitting().Add([] {
        taken.reset();
        gone.reset();
    });
}

bool AreNear(Vec2 a, Vec2 b) { return Vec2::Distance(a, b) <= Tremble * Screen::Size().Y; }

/// It may sway and swell a little.
bool AreSame(const DoubleTap::Control& a, const DoubleTap::Control& b) {
    return a.Name == b.Name && AreNear(a.Area.Position(), b.Area.Position()) &&
           AreNear(a.Area.Position() + a.Area.Size(), b.Area.Position() + b.Area.Size());
}

} // namespace

void DoubleTap::BeginFrame() {
    if (taken) taken->First.Show(), taken->Last.Show();
    if (gone) gone->Show();
}

void DoubleTap::NotePress(Vec2 at) {
    if (IsSecond(at)) taken->First.Seconds = taken->Last.Seconds = Time::NowExact();
}

void DoubleTap::Note(Vec2 at, Control control) {
    ForgetAtTheEnd();
    taken = Tap{std::move(control), at, {}, {}};
}

bool DoubleTap::IsSecond(Vec2 at) {
    return taken && AreNear(at, taken->At) && taken->Last.IsWithin(LongestPause) &&
           taken->First.IsWithin(LongestSeries);
}

bool DoubleTap::MayTake(Vec2 at, const Control& control) {
    if (!IsSecond(at) || AreSame(control, taken->By)) return true;
    taken->Last.Seconds = Time::NowExact();
    return false;
}

void DoubleTap::NoteGone() {
    ForgetAtTheEnd();
    gone = Instant{};
}

bool DoubleTap::IsForGone() { return gone && gone->IsWithin(ShortestReaction); }

} // namespace engine
