/*
 * Takes a tree of elements through input, style, layout, notices and painting. Arrange is the
 * common gate: it does work only when the screen, a style or a layout node has changed, so
 * picking, updating and painting can each call it first. Layout collects moved elements in
 * `_moved`, and Update tells them afterwards. Their listeners may change the tree again, which is
 * why Update repeats the two steps.
 */
#include "engine/menu/Panel.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/menu/paint/TreePainter.h"
#include "engine/menu/style/Styler.h"
#include "engine/platform/Screen.h"
#include "engine/render/Texture.h"

namespace engine::menu {

namespace {

// Listeners that keep resizing each other would otherwise loop forever. What is left after the
// last round waits for the next update.
constexpr int MostLayoutRounds = 4;

bool ShowsReleased(const Canvas::Batch& batch) { return batch.Texture && batch.Texture->IsReleased(); }

} // namespace

Panel::Panel() : _root(Make()) {
    _root->_panel = this;
    if (Application::Exists()) Application::Current().SetMenu(this);
}

Panel::~Panel() {
    if (Application::Exists()) Application::Current().SetMenu(nullptr);
    // Nobody is told: the listeners' owners may be gone already.
    std::vector<Element*> elements;
    _root->SetPanel(nullptr, elements);
    for (Element* element : elements) element->Silence();
    Element::FreeRemoved();
}

Element* Panel::Pick(Vec2 position) {
    Arrange();
    return Pointer::Pick(*_root, position);
}

void Panel::HandleEvents() {
    for (PointerEvent& input : Input::Events()) {
        const bool isKey = input.What == PointerEvent::Kind::Key || input.What == PointerEvent::Kind::Text;
        if (!input.Used) input.Used = isKey ? HandleKey(input) : _pointer.Handle(input);
    }
}

void Panel::Update() {
    // An element that is new takes its first style before scheduled work changes it.
    Restyle();
    ++_step;
    RunSchedule();
    DropUnusableFocus();
    for (int round = 0; round < MostLayoutRounds; ++round) {
        Arrange();
        if (!TellMoved()) break;
    }
    MoveTransitions();
    Element::FreeRemoved();
}

const Canvas& Panel::Paint() {
    Arrange();
    ++_step;
    // The flag is cleared before painting, so a request made meanwhile leads to another picture
    // next time.
    if (std::exchange(_needsPicture, false) || std::ranges::any_of(_picture.Batches(), ShowsReleased))
        TreePainter(_picture, _scale, _showsFocus ? _focused : nullptr).Paint(*_root);
    return _picture;
}

void Panel::Arrange() {
    const bool isResized = FollowScreen();
    Restyle();
    // Asked after Restyle, since new styles are what can make the nodes stale. A new screen size
    // alone doesn't, so it is checked separately.
    if (!isResized && !_root->_layout.IsStale()) return;
    _root->_layout.Arrange(_size);
    ReadBoxes(*_root);
    _needsPicture = true;
}

bool Panel::FollowScreen() {
    const Vec2 screen = Screen::Size();
    // A geometric mean weighted by Match. A screen of 780 by 844 has ratios 2 and 1 to the default
    // reference; at 0.5 the scale is about 1.41 and the size about 552 by 597 units.
    const float scale = std::pow(screen.X / Reference.X, 1.0f - Match) * std::pow(screen.Y / Reference.Y, Match);
    if (scale == _scale && screen / scale == _size) return false;
    _scale = scale;
    _size = screen / scale;
    // Texts are as wide as their pixels.
    for (Element* element : _root->FindAll()) element->_layout.MeasureAgain();
    return true;
}

void Panel::Restyle() {
    if (!std::exchange(_needsStyle, false)) return;
    Styler(*this).RestyleTree();
    _needsPicture = true;
}

// Children come before OnLaidOut, so an element finds their new boxes in place.
void Panel::ReadBoxes(Element& element) {
    const auto box = element._layout.TakeNewBox();
    if (!box) return;
    element._box = *box;
    if (element._box != element._toldBox) _moved.push_back(Hold(element));
    for (const auto& child : element._children) ReadBoxes(*child);
    element.OnLaidOut();
}

// The list is taken out first, because listeners may lay out again and fill it anew. An element
// listed twice is told once, and one that is back at its told box not at all.
bool Panel::TellMoved() {
    const auto moved = std::exchange(_moved, {});
    for (const auto& element : moved)
        if (element->_panel == this && std::exchange(element->_toldBox, element->_box) != element->_box)
            element->Tell(EventKind::Geometry);
    return !moved.empty();
}

// Goes by index, because work may add to `_schedule` and move its storage.
void Panel::RunSchedule() {
    // What is scheduled meanwhile waits for the next update.
    for (std::size_t i = 0, count = _schedule.size(); i < count; ++i)
        if (const auto item = _schedule[i].lock()) item->RunIfDue();
    std::erase_if(_schedule, [](const auto& watched) {
        const auto item = watched.lock();
        return !item || item->HasEnded;
    });
}

void Panel::MoveTransitions() {
    // Set before finished transitions are erased, so that their last step is painted too.
    _needsPicture = _needsPicture || !_inMotion.empty();
    std::erase_if(_inMotion, [](const auto& element) { return !Styler::MoveTransitions(*element); });
}

void Panel::LetGo(const Element& branch) {
    if (Captor() && branch.Contains(*Captor())) _pointer.Release();
    if (_focused && branch.Contains(*_focused)) SetFocus(nullptr);
}

void Panel::Forget(const Element& branch) {
    _pointer.Forget(branch);
    if (_focused && branch.Contains(*_focused)) _focused = nullptr;
}

} // namespace engine::menu
