#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/Rect.h"
#include "engine/menu/Event.h"
#include "engine/menu/LayoutNode.h"
#include "engine/menu/Scheduled.h"
#include "engine/menu/style/Selector.h"
#include "engine/menu/style/Style.h"

namespace engine::menu {

class Panel;
class StyleSheet;
class VectorPainter;
struct Surface;

/// A new element outside any tree. `marks` are its name and classes, as in "#play.action.primary".
template <typename T = Element, typename... Args>
std::shared_ptr<T> Make(std::string_view marks = {}, Args&&... args) {
    auto element = std::make_shared<T>(std::forward<Args>(args)...);
    element->AddMarks(marks);
    return element;
}

/// For keeping an element beyond its place in the tree.
template <typename T>
std::shared_ptr<T> Hold(T& element) {
    return std::static_pointer_cast<T>(element.shared_from_this());
}

/// A box in the menu's tree, by default a column. Main thread only.
///
///     Element& chip = parent.Add("#gold.chip");
///     chip.Add<Label>(".heading", "1,250").Set(&Style::TextColor, gold);
///     chip.Add<Button>(".action", "Buy", [this] { Buy(); });
///
/// Its parent owns it, and so does whoever `Hold`s it. A removed element lives on until the panel's next update has
/// ended, so a callback may throw the whole tree away and still use its references.
class Element : public std::enable_shared_from_this<Element> {
public:
    using Listener = std::function<void(Event&)>;

    /// `type` is what selectors call it; it must outlive the element.
    explicit Element(std::string_view type = "element");
    virtual ~Element();
    Element(const Element&) = delete;
    Element& operator=(const Element&) = delete;

    // --- The tree. Later children are drawn over earlier ones.

    template <typename T = Element, typename... Args>
    T& Add(std::string_view marks = {}, Args&&... args) {
        return Add(Make<T>(marks, std::forward<Args>(args)...));
    }
    template <typename T>
    T& Add(const std::shared_ptr<T>& child) {
        return Insert(_children.size(), child);
    }
    /// An index past the end appends. An element keeps its listeners and its schedule unless it leaves its panel.
    template <typename T>
    T& Insert(std::size_t index, const std::shared_ptr<T>& child) {
        Adopt(index, child);
        return *child;
    }
    /// Tells it and all below it at once; their listeners and scheduled work are gone from then on.
    void Remove();
    /// Removes all children.
    void Clear();

    Element* Parent() const { return _parent; }
    /// Null while it is not in a panel's tree.
    menu::Panel* Panel() const { return _panel; }
    std::span<const std::shared_ptr<Element>> Children() const { return _children; }
    /// True for itself too.
    bool Contains(const Element& other) const;

    // Searches, from this element on. `marks` as in "#play" or ".tab.selected"; empty takes any.
    /// The first in tree order, or null.
    template <typename T = Element>
    T* Find(std::string_view marks = {}) {
        T* found = nullptr;
        Search(marks, [&](Element& element) { return (found = dynamic_cast<T*>(&element)) != nullptr; });
        return found;
    }
    template <typename T = Element>
    std::vector<T*> FindAll(std::string_view marks = {}) {
        std::vector<T*> found;
        Search(marks, [&](Element& element) {
            if (T* fitting = dynamic_cast<T*>(&element)) found.push_back(fitting);
            return false;
        });
        return found;
    }
    /// The nearest on the way to the root, or null.
    template <typename T = Element>
    T* FindAbove(std::string_view marks = {}) {
        for (Element* element = this; element; element = element->_parent)
            if (T* fitting = dynamic_cast<T*>(element); fitting && element->Is(marks)) return fitting;
        return nullptr;
    }
    /// For names with a dot or the like in them.
    Element* FindNamed(std::string_view name);
    /// Its name and those above it; without one, its place below the nearest that has a name. It stays the same when
    /// the tree is built anew.
    std::string Path() const;

    // --- Name, classes, states.

    std::string_view Type() const { return _type; }
    const std::string& Name() const { return _name; }
    Element& SetName(std::string_view name);
    const std::vector<std::string>& Classes() const { return _classes; }
    bool HasClass(std::string_view name) const;
    Element& AddClass(std::string_view name) { return SetClass(name, true); }
    Element& RemoveClass(std::string_view name) { return SetClass(name, false); }
    Element& SetClass(std::string_view name, bool isOn);
    /// A name and classes at once: "#play.action.primary". A name that may hold '.' or ':' needs `SetName`.
    Element& AddMarks(std::string_view marks);
    bool Is(std::string_view marks) const;

    /// Off, neither it nor anything below it gets input; `:disabled` is true of this element alone.
    Element& SetEnabled(bool isEnabled);
    bool IsEnabled() const;
    bool IsEnabledInTree() const;
    /// Off, a finger reaches what lies behind it; its children still take theirs.
    Element& SetPickable(bool isPickable);
    /// What it is for, in words. A finger does not hover, so the panel does not draw it.
    Element& SetTooltip(std::string_view text);
    const std::string& Tooltip() const { return _tooltip; }

    // --- Style.

    /// For this element and all below it; it wins over the sheets of its ancestors at equal weight. Null adds none.
    Element& AddSheet(std::shared_ptr<const StyleSheet> sheet);
    /// Rules over the sheets until it is `Unset`: `Set(&Style::Width, Percent(50))`.
    template <typename T>
    Element& Set(T Style::*member, std::type_identity_t<T> value) {
        return Declare(Assignment<T>{member, std::move(value)});
    }
    /// `Set(AllRadii, 8)`.
    template <typename T>
    Element& Set(const Four<T>& members, std::type_identity_t<T> value) {
        for (const auto member : members) Set(member, value);
        return *this;
    }
    template <typename T>
    Element& Unset(T Style::*member) {
        return Withdraw(Assignment<T>{member, {}});
    }
    /// Lays it over the whole of its parent.
    Element& Cover();
    /// False sets `Display::None`; true leaves it to the sheets again.
    Element& SetShown(bool isShown);
    /// What sheets and code come to, in the middle of a transition too. Current while it is in a panel.
    const Style& Resolved() const;

    // --- Where the last layout put it, in panel units; empty before the first.

    /// From its parent's top left.
    const Rect& Box() const { return _box; }
    /// Within border and padding, from its own top left.
    Rect ContentBox() const;
    /// From the panel's top left, around all of it as it is scrolled, moved, scaled and turned.
    Rect WorldBox() const;
    /// From its own top left to the panel's.
    Affine2 ToWorld() const;

    // --- Events.

    /// On the event's way up, or at its target. The listener may take the `Event&` or nothing.
    template <typename F>
    Element& On(EventKind kind, F listener) {
        return Listen(kind, Phase::Up, AsListener(std::move(listener)));
    }
    /// On the event's way down, before anything below hears of it.
    template <typename F>
    Element& Intercept(EventKind kind, F listener) {
        return Listen(kind, Phase::Down, AsListener(std::move(listener)));
    }
    /// Makes it the target until the finger lifts, and takes the press from the button below. Needs a finger down.
    void CapturePointer();
    void ReleasePointer();
    bool HasPointer() const;

    Element& SetFocusable(bool isFocusable);
    bool IsFocusable() const { return _isFocusable; }
    /// Does nothing unless it is focusable, enabled and in a panel. Disabled or hidden, it loses the focus again.
    void Focus();
    /// Moves the lists around it so that it is seen.
    void ScrollIntoView();
    /// Gives the focus up, if it has it.
    void Blur();
    bool HasFocus() const;

    // --- Work for later, in real time. It waits until the element is in a panel, and ends when it leaves.

    /// 0 is the panel's next update.
    Scheduled After(double milliseconds, std::function<void()> work);
    /// First at the panel's next update.
    Scheduled Every(double milliseconds, std::function<void()> work);

    // --- Painting itself.

    /// Paints over the background and below the children, in units from the element's top left. It is asked again when
    /// the size changes, and after `Repaint`. Null takes it away. It outlasts removal: it must not `Hold` the element.
    Element& SetPainter(std::function<void(VectorPainter&)> painter);
    void Repaint();

protected:
    /// What a kind of element does by itself, just before its `On` listeners. Unlike them it outlasts removal:
    /// an element that is put back into the tree starts its schedule anew from here, on `EventKind::Attached`.
    virtual void Handle(Event&) {}
    /// Buttons and toggles: it is `:active` under a finger, and clicks inside it are its own.
    void MakePressable() { _isPressable = _isFocusable = true; }
    /// Tells this element alone.
    void Tell(EventKind kind);

private:
    friend class Label;
    friend class menu::Panel;
    friend class Pointer;
    friend class ScrollView;
    friend class Styler;
    friend class TreePainter;

    enum class Phase : std::uint8_t { Down, Up };
    struct Subscription {
        EventKind Kind;
        Phase When;
        std::shared_ptr<const Listener> Call;
    };
    struct Motion {
        Moving What;
        Transition Timing;
        Vec4 From, To;
        double Start;
    };
    struct Painting;

    template <typename F>
    static Listener AsListener(F listener) {
        if constexpr (std::invocable<F&, Event&>)
            return listener;
        else
            return [listener = std::move(listener)](Event&) mutable { listener(); };
    }

    virtual void PaintContent(const Surface&) const {}
    virtual void OnRestyled(const Style& /*before*/) {}
    /// It or something below it was laid out anew. No listener may be called from here.
    virtual void OnLaidOut() {}

    // Element.cpp
    void Adopt(std::size_t index, std::shared_ptr<Element> child);
    void Unlink();
    void SetPanel(menu::Panel* panel, std::vector<Element*>& changed);
    void Search(std::string_view marks, const std::function<bool(Element&)>& isFound);
    bool SearchMarked(std::span<const Mark> marks, const std::function<bool(Element&)>& isFound);
    bool Has(Mark mark) const;
    bool HasAll(std::span<const Mark> marks) const;
    void SetMark(Mark mark, bool isOn);
    static void FreeRemoved();

    // ElementStyle.cpp
    Element& Declare(Declaration declaration);
    Element& Withdraw(const Declaration& declaration);
    void AskForStyle(bool withDescendants);
    void AskForPicture();
    Affine2 ToParent() const;
    Affine2 TurnAndScale(Vec2 center) const;
    Vec2 Shift() const;
    bool IsDisplayed() const { return _firstStyled != 0 && _style.Display != Display::None; }
    void PaintItself(const Surface& surface);

    // ElementEvents.cpp
    Element& Listen(EventKind kind, Phase phase, Listener listener);
    void Deliver(Event& event, Phase phase);
    /// Down the tree to the event's target and up again.
    static void Send(Event& event);
    void Silence();
    Scheduled Schedule(Scheduled::Item item);
    void StartItem(const std::shared_ptr<Scheduled::Item>& item);

    menu::Panel* _panel = nullptr;
    Element* _parent = nullptr;
    std::vector<std::shared_ptr<Element>> _children;

    std::string_view _type;
    std::string _name;
    std::string _tooltip;
    std::vector<std::string> _classes;
    std::vector<Mark> _marks;
    bool _isPickable = true;
    bool _isFocusable = false;
    bool _isPressable = false;

    bool _needsStyle = true;
    bool _descendantsNeedStyle = true;
    /// The panel's step in which it took its first style; 0 before.
    std::uint64_t _firstStyled = 0;
    std::vector<std::shared_ptr<const StyleSheet>> _sheets;
    std::vector<Declaration> _declared;
    std::vector<Motion> _motions;
    Style _style;

    LayoutNode _layout;
    Rect _box;
    /// What the last geometry notice was about.
    Rect _toldBox;
    Vec2 _scrolled;

    std::vector<Subscription> _subscriptions;
    std::vector<std::shared_ptr<Scheduled::Item>> _schedule;
    std::shared_ptr<Painting> _painting;
};

} // namespace engine::menu
