#pragma once

#include <deque>

#include "engine/core/Time.h"
#include "engine/platform/DoubleTap.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "presentation/hud/input/Gesture.h"

namespace presentation {

/// One finger, or the mouse, with a list of timed deeds. Points are GUI pixels. What it does counts in the next frame.
class Hand {
public:
    static constexpr double TapSeconds = 0.05;

    explicit Hand(int pointer = 0) : _pointer(pointer) {}

    /// Free, and has had time to see what has come.
    bool Idle() const { return !_down && _deeds.empty() && !engine::DoubleTap::IsForGone(); }

    void Down(engine::Vec2 at) { Add(0.0, engine::TouchPhase::Began, at); }
    void Move(engine::Vec2 to, double after = 0.0) { Add(after, engine::TouchPhase::Moved, to); }
    void Up(double after = 0.0) { Add(after, engine::TouchPhase::Ended, _last); }
    /// As when the system takes the finger away.
    void Cancel() { Add(0.0, engine::TouchPhase::Cancelled, _last); }
    void Tap(engine::Vec2 at) {
        Down(at);
        Up(TapSeconds);
    }
    void Swipe(engine::Vec2 from, engine::Vec2 to) {
        Down(from);
        Move(engine::Vec2::Lerp(from, to, 0.5f), 0.03);
        Move(to, 0.03);
        Up();
    }

    /// Between frames: does what is due.
    void Step() {
        for (; !_deeds.empty() && _deeds.front().At <= engine::Time::NowExact() + 1e-6; _deeds.pop_front())
            Put(_deeds.front());
    }

private:
    struct Deed {
        double At;
        engine::TouchPhase Phase;
        engine::Vec2 Point;
    };

    void Add(double after, engine::TouchPhase phase, engine::Vec2 point) {
        _deeds.push_back({(_deeds.empty() ? engine::Time::NowExact() : _deeds.back().At) + after, phase, point});
        _last = point;
        Step();
    }

    void Put(const Deed& deed) {
        using Kind = engine::PointerEvent::Kind;
        constexpr Kind MouseKinds[]{Kind::Down, Kind::Move, Kind::Move, Kind::Up, Kind::Cancel};
        const engine::Vec2 at = engine::FlippedY(deed.Point, engine::Screen::Size().Y);
        if (_pointer == MousePointer)
            engine::Input::PutMouse(0, MouseKinds[static_cast<int>(deed.Phase)], at);
        else
            engine::Input::PutFinger(_pointer, deed.Phase, at);
        _down = deed.Phase == engine::TouchPhase::Began || deed.Phase == engine::TouchPhase::Moved;
    }

    int _pointer;
    std::deque<Deed> _deeds;
    engine::Vec2 _last;
    bool _down = false;
};

} // namespace presentation
