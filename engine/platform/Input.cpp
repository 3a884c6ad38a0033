/*
 * Gathers what devices report in waiting lists and, once a frame, turns it into the touches,
 * pointer events and mouse state that everyone else reads. The `Put` calls only append; nothing
 * they bring is seen before `BeginFrame` takes it over. There fingers come first, through `Apply`
 * and `ActAsMouse`, and then the waiting pointer, wheel and key events. Touches and the mouse
 * position count y from the bottom, events from the top, so positions are flipped on the way in
 * and back.
 */
#include "engine/platform/Input.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/platform/Screen.h"

namespace engine {

namespace {

struct InputState {
    std::vector<Touch> Touches;
    /// What fingers did since they were last read.
    std::vector<Touch> WaitingTouches;
    /// Fingers that changed in this frame.
    std::vector<int> Changed;
    /// The one that also makes pointer events.
    std::optional<int> FirstFinger;

    std::vector<PointerEvent> Events, WaitingEvents;
    std::array<bool, 3> Held{};
    Vec2 Mouse;
};

InputState& TheInput() {
    // Never deleted, so it can still be used while other statics are destroyed.
    static auto& state = *new InputState;
    return state;
}

using Kind = PointerEvent::Kind;

// The new event is always the last one afterwards; `PutWheel`, `PutKey` and `PutText` rely on that
// to fill in the rest.
void AddEvent(std::vector<PointerEvent>& events, Kind what, Vec2 position, int button = 0) {
    PointerEvent event;
    event.What = what;
    event.Position = FlippedY(position, Screen::Size().Y);
    event.Button = button;
    // A device that tells more often than the screen shows is asked for its last word.
    if (what == Kind::Move && !events.empty() && events.back().What == Kind::Move) events.pop_back();
    events.push_back(event);
}

bool IsLifted(TouchPhase phase) { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }

/// The first finger acts as the mouse does.
void ActAsMouse(InputState& state, const Touch& touch) {
    // Fingers already down do not move up when the first one lifts; the next to come down does.
    if (touch.Phase == TouchPhase::Began && !state.FirstFinger) state.FirstFinger = touch.Finger;
    if (state.FirstFinger != touch.Finger) return;
    // In the order of `TouchPhase`, which is the index.
    static constexpr std::array<Kind, 5> Kinds{Kind::Down, Kind::Move, Kind::Move, Kind::Up, Kind::Cancel};
    AddEvent(state.Events, Kinds[static_cast<std::size_t>(touch.Phase)], touch.Position);
    state.Mouse = touch.Position;
    state.Held[0] = !IsLifted(touch.Phase);
    if (IsLifted(touch.Phase)) state.FirstFinger.reset();
}

/// False when the finger has had its change in this frame, so that a quick tap shows its press and then its lift.
bool Apply(InputState& state, const Touch& next) {
    auto& changed = state.Changed;
    const auto known = std::find_if(state.Touches.begin(), state.Touches.end(),
                                    [&](const Touch& touch) { return touch.Finger == next.Finger; });
    if (known == state.Touches.end()) {
        // A finger that was never seen to go down is nobody's.
        if (next.Phase != TouchPhase::Began) return true;
        state.Touches.push_back(next);
    } else {
        // `BeginFrame` has made every finger stationary, so a known `Moved` is from this frame,
        // and a further move may replace it.
        const bool moves = next.Phase == TouchPhase::Moved && known->Phase == TouchPhase::Moved;
        if (!moves && std::find(changed.begin(), changed.end(), next.Finger) != changed.end()) return false;
        if (next.Phase == TouchPhase::Began) return true;
        *known = next;
    }
    changed.push_back(next.Finger);
    ActAsMouse(state, next);
    return true;
}

} // namespace

// Both views hold until the next `BeginFrame` changes the lists.
std::span<const Touch> Input::Touches() { return TheInput().Touches; }
std::span<PointerEvent> Input::Events() { return TheInput().Events; }
Vec2 Input::MousePosition() { return TheInput().Mouse; }

bool Input::MouseHeld(int button) {
    const auto& held = TheInput().Held;
    return button >= 0 && static_cast<std::size_t>(button) < held.size() && held[static_cast<std::size_t>(button)];
}

void Input::PutFinger(int finger, TouchPhase phase, Vec2 position) {
    TheInput().WaitingTouches.push_back({finger, phase, position});
}

void Input::PutMouse(int button, Kind kind, Vec2 position) {
    // The clamp keeps the button a valid index into `Held`: -1 becomes 0, 7 becomes 2.
    AddEvent(TheInput().WaitingEvents, kind, position, std::clamp(button, 0, 2));
}

void Input::PutWheel(float steps, Vec2 position) {
    AddEvent(TheInput().WaitingEvents, Kind::Wheel, position);
    TheInput().WaitingEvents.back().Wheel = steps;
}

void Input::PutKey(Key key, bool shift) {
    AddEvent(TheInput().WaitingEvents, Kind::Key, TheInput().Mouse);
    TheInput().WaitingEvents.back().Pressed = key;
    TheInput().WaitingEvents.back().Shift = shift;
}

void Input::PutText(char32_t character) {
    AddEvent(TheInput().WaitingEvents, Kind::Text, TheInput().Mouse);
    TheInput().WaitingEvents.back().Character = character;
}

void Input::Cancel() {
    InputState& state = TheInput();
    state.WaitingTouches.clear();
    state.WaitingEvents.clear();
    for (const Touch& touch : state.Touches)
        if (!IsLifted(touch.Phase)) PutFinger(touch.Finger, TouchPhase::Cancelled, touch.Position);
    // A button 0 held by the first finger is left out, since that finger's own cancel releases it.
    for (int button = 0; button < 3; ++button)
        if (MouseHeld(button) && !(button == 0 && state.FirstFinger)) PutMouse(button, Kind::Cancel, state.Mouse);
}

void Input::BeginFrame() {
    InputState& state = TheInput();
    state.Events.clear();
    // Before the phases are reset, or a lifted finger would stay as a stationary one.
    std::erase_if(state.Touches, [](const Touch& touch) { return IsLifted(touch.Phase); });
    for (Touch& touch : state.Touches) touch.Phase = TouchPhase::Stationary;

    // A finger has one change a frame; what it did after that waits.
    state.Changed.clear();
    auto& waiting = state.WaitingTouches;
    std::size_t later = 0;
    for (std::size_t i = 0; i < waiting.size(); ++i) {
        const Touch touch = waiting[i];
        // Once one change of a finger waits, its later ones wait too. Otherwise, of move, lift,
        // move, the last would overtake the lift.
        const bool waits = std::any_of(waiting.begin(), waiting.begin() + static_cast<std::ptrdiff_t>(later),
                                       [&](const Touch& other) { return other.Finger == touch.Finger; });
        // Those that wait close up at the front in their order; `later` never passes `i`, so
        // nothing unread is overwritten.
        if (waits || !Apply(state, touch)) waiting[later++] = touch;
    }
    waiting.resize(later);

    for (const PointerEvent& event : state.WaitingEvents) {
        state.Events.push_back(event);
        if (event.What == Kind::Key || event.What == Kind::Text) continue;
        state.Mouse = FlippedY(event.Position, Screen::Size().Y);
        bool& held = state.Held[static_cast<std::size_t>(event.Button)];
        // A press and release within one frame leave both events, but `Held` ends up false.
        if (event.What == Kind::Down) held = true;
        if (event.What == Kind::Up || event.What == Kind::Cancel) held = false;
    }
    state.WaitingEvents.clear();
}

} // namespace engine
