/*
 * Keeps the tree of menu elements and the marks by which they are found. Parents own their
 * children through shared pointers, while the way up is a plain pointer that must be cleared when
 * either side goes. `Adopt` and `Remove` first bring children, layout and panel into step and only
 * then tell the listeners, since these may change the tree again. What is removed stays alive in a
 * list until `FreeRemoved`.
 */
#include "engine/menu/Element.h"

#include <algorithm>
#include <utility>

#include "base/Errors.h"
#include "engine/menu/Panel.h"

namespace engine::menu {

namespace {

// Holds removed elements, so that one taken out by its own listener still exists when that
// listener returns.
std::vector<std::shared_ptr<Element>>& Removed() {
    static auto& removed = *new std::vector<std::shared_ptr<Element>>;
    return removed;
}

std::vector<Mark> ReadMarks(std::string_view text) {
    std::vector<Mark> marks;
    while (!text.empty()) {
        // `Take` cuts what it reads off the front of `text`, which ends the loop.
        const auto [sign, word] = SignedWord::Take(text);
        marks.push_back(MarkOf(sign, word));
    }
    return marks;
}

} // namespace

Element::Element(std::string_view type) : _type(type) {
    // The type is a mark like name and classes, so one comparison serves them all.
    _marks.reserve(4);
    _marks.push_back(MarkOf(TypeSign, type));
}

Element::~Element() {
    // Children may live on through other shared pointers and must not point to a dead parent.
    for (const auto& child : _children) child->_parent = nullptr;
}

// --- the tree ---------------------------------------------------------------------------------------------------

void Element::Adopt(std::size_t index, std::shared_ptr<Element> child) {
    if (!child) throw base::ArgumentNullError("There is no element to add.");
    // Coming from another panel is a full removal, with its events; a move within the panel only
    // unlinks.
    if (child->_panel && child->_panel != _panel) child->Remove();
    // The panel is checked again because listeners in `Remove` may have put the child elsewhere.
    // `Contains` is also true for the element itself, so no element can end up inside itself.
    if (child->Contains(*this) || (child->_panel && child->_panel != _panel))
        throw base::ArgumentError("The element cannot be put there.");
    if (child->_parent) child->Unlink();

    // After unlinking, as that may shorten this very list: moving the first of three children to 3
    // finds two left and puts it at 2, the end.
    index = std::min(index, _children.size());
    _children.insert(_children.begin() + static_cast<std::ptrdiff_t>(index), child);
    _layout.Insert(index, child->_layout);
    child->_parent = this;

    std::vector<Element*> attached;
    if (child->_panel != _panel) child->SetPanel(_panel, attached);
    child->AskForStyle(true);
    // A listener may have taken out elements further on; those are not told.
    for (Element* element : attached)
        if (element->_panel) element->Tell(EventKind::Attached);
}

void Element::Remove() {
    // The parent is looked at again afterwards, in case this call has already led to the removal.
    if (_panel && _parent) _panel->LetGo(*this);
    if (!_parent) return;
    if (_panel) _panel->Forget(*this);
    // Before `Unlink`, which drops the parent's pointer and perhaps the last one. The element must
    // be owned by a shared pointer.
    Removed().push_back(shared_from_this());
    Unlink();

    // Read before `SetPanel` clears it.
    const bool wasAttached = _panel != nullptr;
    std::vector<Element*> branch;
    SetPanel(nullptr, branch);
    // An element that a listener has put back into a panel is neither told nor silenced.
    for (Element* element : branch) {
        if (wasAttached && !element->_panel) element->Tell(EventKind::Detached);
        if (!element->_panel) element->Silence();
    }
}

void Element::Clear() {
    // A copy, last child first, because each removal changes `_children` and may run listeners
    // that change it further.
    const std::vector<std::shared_ptr<Element>> children(_children.rbegin(), _children.rend());
    for (const auto& child : children)
        if (child->_parent == this) child->Remove();
}

// Needs a parent, and a caller that holds the element by another pointer.
void Element::Unlink() {
    Element& parent = *std::exchange(_parent, nullptr);
    parent._layout.Remove(_layout);
    parent.AskForPicture();
    std::erase_if(parent._children, [this](const auto& child) { return child.get() == this; });
}

// Goes through the whole branch, parents first, and collects it in `changed` for the caller to
// tell.
void Element::SetPanel(menu::Panel* panel, std::vector<Element*>& changed) {
    _panel = panel;
    _firstStyled = 0;
    _motions.clear();
    changed.push_back(this);
    if (panel) {
        _layout.MeasureAgain();
        for (const auto& item : _schedule) StartItem(item);
    }
    for (const auto& child : _children) child->SetPanel(panel, changed);
}

// The list is taken out before it is destroyed, so that removals on the way go into a fresh one,
// which the next round frees.
void Element::FreeRemoved() {
    // What is freed may remove more.
    while (!Removed().empty()) std::exchange(Removed(), {});
}

bool Element::Contains(const Element& other) const {
    // Starts at `other` itself, so an element contains itself.
    const Element* above = &other;
    while (above && above != this) above = above->_parent;
    return above != nullptr;
}

void Element::Search(std::string_view marks, const std::function<bool(Element&)>& isFound) {
    SearchMarked(ReadMarks(marks), isFound);
}

// Parents come before their children, and the search ends once `isFound` returns true. It must not
// change the children being walked. No marks at all match every element.
bool Element::SearchMarked(std::span<const Mark> marks, const std::function<bool(Element&)>& isFound) {
    return (HasAll(marks) && isFound(*this)) ||
           std::ranges::any_of(_children, [&](const auto& child) { return child->SearchMarked(marks, isFound); });
}

Element* Element::FindNamed(std::string_view name) {
    Element* found = nullptr;
    SearchMarked(std::array{MarkOf('#', name)}, [&](Element& element) { return (found = &element) != nullptr; });
    return found;
}

// From the element outwards, without the topmost one. Positions count only up to the first name:
// the third child of `menu` gives `/2/menu`, whatever unnamed boxes lie around that.
std::string Element::Path() const {
    std::string path;
    bool isNamed = false;
    for (const Element* element = this; element->_parent; element = element->_parent) {
        if (!element->_name.empty()) path += '/' + element->_name;
        isNamed |= !element->_name.empty();
        const auto& neighbours = element->_parent->_children;
        const auto own = std::ranges::find(neighbours, element, &std::shared_ptr<Element>::get);
        if (!isNamed) path += '/' + std::to_string(own - neighbours.begin());
    }
    return path;
}

// --- name, classes, states --------------------------------------------------------------------------------------

bool Element::Has(Mark mark) const { return std::ranges::find(_marks, mark) != _marks.end(); }

bool Element::HasAll(std::span<const Mark> marks) const {
    return std::ranges::all_of(marks, [this](Mark mark) { return Has(mark); });
}

void Element::SetMark(Mark mark, bool isOn) {
    // Without a change no new style is asked for.
    if (Has(mark) == isOn) return;
    if (isOn)
        _marks.push_back(mark);
    else
        std::erase(_marks, mark);
    AskForStyle(true);
}

Element& Element::SetName(std::string_view name) {
    // The old name's mark has to go while `_name` still holds it.
    SetMark(MarkOf('#', _name), false);
    _name = name;
    SetMark(MarkOf('#', _name), !_name.empty());
    return *this;
}

bool Element::HasClass(std::string_view name) const { return Has(MarkOf('.', name)); }

Element& Element::SetClass(std::string_view name, bool isOn) {
    const Mark mark = MarkOf('.', name);
    if (name.empty() || Has(mark) == isOn) return *this;
    // `_classes` keeps the words themselves and changes together with the marks.
    SetMark(mark, isOn);
    if (isOn)
        _classes.emplace_back(name);
    else
        _classes.erase(std::ranges::find(_classes, name));
    return *this;
}

Element& Element::AddMarks(std::string_view marks) {
    for (std::string_view rest = marks; !rest.empty();) {
        const auto [sign, word] = SignedWord::Take(rest);
        // Words before the wrong one have already taken effect when this throws.
        if (sign != '#' && sign != '.') throw base::ArgumentError("Neither a name nor classes: " + std::string(marks));
        sign == '#' ? SetName(word) : AddClass(word);
    }
    return *this;
}

// True for an empty text.
bool Element::Is(std::string_view marks) const { return HasAll(ReadMarks(marks)); }

Element& Element::SetEnabled(bool isEnabled) {
    SetMark(DisabledMark, !isEnabled);
    return *this;
}

bool Element::IsEnabled() const { return !Has(DisabledMark); }
// One disabled element above is enough to disable the whole branch, though the marks below it stay
// unchanged.
bool Element::IsEnabledInTree() const { return IsEnabled() && (!_parent || _parent->IsEnabledInTree()); }

Element& Element::SetPickable(bool isPickable) {
    _isPickable = isPickable;
    return *this;
}

Element& Element::SetTooltip(std::string_view text) {
    _tooltip = text;
    return *this;
}

} // namespace engine::menu
