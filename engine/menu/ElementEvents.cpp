/*
 * Carries events through the tree and keeps work for later. Listeners gather in `_subscriptions`;
 * `Send` picks the elements between root and target and calls `Deliver` on them, first downwards,
 * then upwards, while `Tell` does both for one element. Scheduled items are shared by the element
 * and its panel, so that `Silence` ends them for both.
 */
#include "engine/core/Log.h"
#include "engine/menu/Element.h"
#include "engine/menu/Panel.h"
#include "engine/menu/ScrollView.h"

namespace engine::menu {

Element& Element::Listen(EventKind kind, Phase phase, Listener listener) {
    _subscriptions.push_back({kind, phase, std::make_shared<const Listener>(std::move(listener))});
    return *this;
}

void Element::Deliver(Event& event, Phase phase) {
    // `Handle` runs in the upward phase alone, so `Tell`, which delivers both phases, reaches it
    // once.
    if (phase == Phase::Up) Guarded("Menu element", [&] { Handle(event); });
    // A listener may add listeners, which wait for the next event, or take all away, itself included.
    for (std::size_t i = 0, count = _subscriptions.size(); i < count && i < _subscriptions.size(); ++i)
        if (_subscriptions[i].Kind == event.Kind && _subscriptions[i].When == phase)
            Guarded("Menu listener", [&event, call = _subscriptions[i].Call] { (*call)(event); });
}

void Element::Tell(EventKind kind) {
    Event event{kind, *this};
    Deliver(event, Phase::Down);
    Deliver(event, Phase::Up);
}

void Element::Send(Event& event) {
    std::vector<Element*> path;
    // A disabled element drops itself and all gathered below it. With a button in a disabled list,
    // the button is gathered, then cleared at the list, and only what is above the list hears the
    // event.
    for (Element* element = &event.Target; element; element = element->_parent)
        element->IsEnabled() ? path.push_back(element) : path.clear();
    const auto visit = [&](Element* element, Phase phase) {
        // An earlier listener may have removed this element, which then has no panel. Stopping
        // skips later elements; the current one's other listeners still run.
        if (!event.IsStopped && element->_panel) element->Deliver(event, phase);
    };
    for (auto element = path.rbegin(); element != path.rend(); ++element) visit(*element, Phase::Down);
    for (Element* element : path) visit(element, Phase::Up);
}

void Element::Silence() {
    for (const auto& item : _schedule) item->HasEnded = true;
    _schedule.clear();
    _subscriptions.clear();
}

void Element::CapturePointer() {
    if (_panel) _panel->_pointer.Capture(*this);
}

void Element::ReleasePointer() {
    if (HasPointer()) _panel->_pointer.Release();
}

bool Element::HasPointer() const { return _panel && _panel->Captor() == this; }

Element& Element::SetFocusable(bool isFocusable) {
    _isFocusable = isFocusable;
    return *this;
}

void Element::Focus() {
    if (_panel && _isFocusable && IsEnabledInTree()) _panel->SetFocus(this);
}

void Element::ScrollIntoView() {
    for (Element* above = _parent; above; above = above->_parent)
        if (auto* view = dynamic_cast<ScrollView*>(above)) view->ScrollTo(*this);
}

void Element::Blur() {
    if (HasFocus()) _panel->SetFocus(nullptr);
}

bool Element::HasFocus() const { return _panel && _panel->Focused() == this; }

Scheduled Element::After(double milliseconds, std::function<void()> work) {
    return Schedule({std::move(work), {}, milliseconds / 1000.0, std::nullopt});
}

Scheduled Element::Every(double milliseconds, std::function<void()> work) {
    return Schedule({std::move(work), {}, 0.0, milliseconds / 1000.0});
}

Scheduled Element::Schedule(Scheduled::Item item) {
    // Ended items are swept here, so that repeated scheduling does not pile them up.
    std::erase_if(_schedule, [](const auto& old) { return old->HasEnded; });
    const auto& added = _schedule.emplace_back(std::make_shared<Scheduled::Item>(std::move(item)));
    if (_panel) StartItem(added);
    return Scheduled(added);
}

void Element::StartItem(const std::shared_ptr<Scheduled::Item>& item) {
    item->Start();
    _panel->_schedule.push_back(item);
}

} // namespace engine::menu
