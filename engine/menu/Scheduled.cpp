#include "engine/menu/Scheduled.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace engine::menu {

namespace {

/// Seconds; a sum of frame times may fall short of the round number that it stands for.
constexpr double TimeSlack = 1e-6;

} // namespace

void Scheduled::Item::Start() { Due = Time::NowExact() + Delay; }

void Scheduled::Item::RunIfDue() {
    const double now = Time::NowExact();
    if (HasEnded || IsPaused || now + TimeSlack < Due) return;
    // It keeps its beat, but what was missed in a long frame is not made up for.
    if (Interval) Due = Due + *Interval > now ? Due + *Interval : now + *Interval;
    HasEnded = !Interval;
    Guarded("Menu schedule", Work);
    if (HasEnded || !IsDone) return;
    bool isDone = true;
    Guarded("Menu schedule", [&] { isDone = IsDone(); });
    HasEnded = HasEnded || isDone;
}

Scheduled Scheduled::StartingIn(double milliseconds) const {
    if (const auto item = _item.lock()) {
        item->Delay = milliseconds / 1000.0;
        item->Start();
    }
    return *this;
}

Scheduled Scheduled::Until(std::function<bool()> isDone) const {
    if (const auto item = _item.lock()) item->IsDone = std::move(isDone);
    return *this;
}

Scheduled Scheduled::Pause() const {
    if (const auto item = _item.lock()) item->IsPaused = true;
    return *this;
}

Scheduled Scheduled::Resume() const {
    if (const auto item = _item.lock(); item && item->IsPaused) {
        item->IsPaused = false;
        item->Start();
    }
    return *this;
}

void Scheduled::Stop() const {
    if (const auto item = _item.lock()) item->HasEnded = true;
}

bool Scheduled::IsActive() const {
    const auto item = _item.lock();
    return item && !item->IsPaused && !item->HasEnded;
}

} // namespace engine::menu
