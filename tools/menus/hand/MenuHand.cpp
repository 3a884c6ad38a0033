/*
 * Turns the names of controls into touches, keys and wheel turns. A name passes through Find,
 * which insists that the control is shown, and for taps and drags through Reach, which scrolls to
 * it and asks the panel what a finger would meet there. Gestures run the application's frames
 * themselves, so the menus have had the input when a call returns. Places stay in panel units
 * until they are handed to Input.
 */
#include "tools/menus/hand/MenuHand.h"

#include <stdexcept>

#include "engine/menu/Label.h"
#include "engine/platform/Application.h"
#include "engine/platform/DoubleTap.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "engine/text/Characters.h"

using namespace engine;
using namespace engine::menu;

namespace {

Vec2 Pixels(const Panel& panel, Vec2 place) { return FlippedY(place * panel.Scale(), Screen::Size().Y); }

// Written like a selector, for messages: a control named tab-Play with the class chosen reads
// #tab-Play.chosen, and one without a name starts with its type.
std::string MarksOf(const Element& element) {
    std::string marks = element.Name().empty() ? std::string(element.Type()) : "#" + element.Name();
    for (const std::string& mark : element.Classes()) marks += "." + mark;
    return marks;
}

std::runtime_error Trouble(const std::string& who, const std::string& what) { return std::runtime_error(who + what); }

/// Whoever reads what he touches is slower than a double tap, and than somebody who taps what has just gone.
Vec2 ReachSlowly(const MenuHand& hand, const Panel& panel, std::string_view name) {
    // The control is looked up again on each turn, because the frames in between may move it. If
    // it disappears meanwhile, Reach raises.
    while (DoubleTap::IsForGone() || DoubleTap::IsSecond(hand.Reach(name) * panel.Scale()))
        Application::Current().Frame();
    return hand.Reach(name);
}

} // namespace

// An ancestor that is not displayed hides all below it. Being covered or scrolled out of sight
// does not count as hidden; Reach deals with that.
bool MenuHand::IsShown(const Element& element) {
    for (const Element* above = &element; above; above = above->Parent())
        if (above->Resolved().Display == Display::None) return false;
    return element.Panel() && element.Box().Width > 0.0f;
}

bool MenuHand::Sees(std::string_view name) const {
    // Brings styles and boxes up to date first, since the menus may have changed after the last
    // frame.
    _panel->Arrange();
    const Element* element = _panel->Root().FindNamed(name);
    return element && IsShown(*element);
}

std::string_view MenuHand::FirstSeen(std::span<const std::string_view> names) const {
    const auto seen = std::ranges::find_if(names, [&](std::string_view name) { return Sees(name); });
    return seen == names.end() ? std::string_view() : *seen;
}

Element& MenuHand::Find(std::string_view name) const {
    if (!Sees(name)) throw Trouble(std::string(name), " is not on the screen");
    return *_panel->Root().FindNamed(name);
}

std::string MenuHand::Read(std::string_view name) const {
    std::string text;
    for (const Label* label : Find(name).FindAll<Label>())
        if (!label->Text().empty()) text += (text.empty() ? "" : " ") + label->Text();
    return text;
}

Vec2 MenuHand::Reach(Element& element) const {
    if (!element.IsEnabledInTree()) throw Trouble(MarksOf(element), " is disabled");
    element.ScrollIntoView();
    // Scrolling moves the boxes, so they are arranged again before the centre is taken.
    _panel->Arrange();
    const Vec2 place = element.WorldBox().Center();
    const Element* met = _panel->Pick(place);
    if (!met) throw Trouble(MarksOf(element), " cannot be reached");
    // The finger may meet a part of the control, such as the label in a button, and that still
    // counts.
    if (!element.Contains(*met)) throw Trouble(MarksOf(element), " lies under " + MarksOf(*met));
    return place;
}

void MenuHand::Finger(TouchPhase phase, Vec2 place) const {
    Input::PutFinger(0, phase, Pixels(*_panel, place));
    Application::Current().Frame();
}

void MenuHand::Tap(std::string_view name) const { TapAt(ReachSlowly(*this, *_panel, name)); }

void MenuHand::TapAt(Vec2 place) const {
    // In the frame after a rebuild, the place of the last tap takes no press yet.
    Application::Current().Frame();
    Finger(TouchPhase::Began, place);
    Finger(TouchPhase::Ended, place);
    Application::Current().Frame();
}

void MenuHand::Drag(std::string_view name, Vec2 way, int frames) const {
    DragAt(ReachSlowly(*this, *_panel, name), way, frames);
}

void MenuHand::DragAt(Vec2 from, Vec2 way, int frames) const {
    Application::Current().Frame();
    Finger(TouchPhase::Began, from);
    // A way of 100 in 10 frames moves by 10 each time and arrives with the last move, so lifting
    // the finger adds no distance.
    for (int i = 1; i <= frames; ++i)
        Finger(TouchPhase::Moved, from + way * (static_cast<float>(i) / static_cast<float>(frames)));
    Finger(TouchPhase::Ended, from + way);
    Application::Current().Frame();
}

void MenuHand::Type(std::string_view text) const {
    // The characters name no receiver and all arrive in one frame, so a field must have been
    // chosen beforehand.
    for (const char32_t character : Characters(text)) Input::PutText(character);
    Application::Current().Frame();
}

void MenuHand::Press(Key key, bool shift) const {
    Input::PutKey(key, shift);
    Application::Current().Frame();
    Application::Current().Frame();
}

void MenuHand::Wheel(std::string_view name, float notches) const {
    // Uses Find and not Reach: the control is neither scrolled into view nor checked for something
    // lying above it.
    Input::PutWheel(notches, Pixels(*_panel, Find(name).WorldBox().Center()));
    Application::Current().Frame();
}
