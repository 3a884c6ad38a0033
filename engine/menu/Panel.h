#pragma once

#include <memory>
#include <vector>

#include "engine/gui/Canvas.h"
#include "engine/menu/Element.h"
#include "engine/menu/Pointer.h"
#include "engine/platform/Application.h"

namespace engine::menu {

/// The menus over the whole screen: one tree, with its input, its time and its picture. One exists at a time, and
/// is the application's menu.
class Panel : public MenuInterface {
public:
    /// The screen on which a unit is a pixel. Divided by the system's text scale, it enlarges everything by that.
    Vec2 Reference{390.0f, 844.0f};
    /// 0 scales with the screen's width, 1 with its height.
    float Match = 0.5f;

    Panel();
    ~Panel() override;
    Panel(const Panel&) = delete;
    Panel& operator=(const Panel&) = delete;

    /// As large as the screen. Unless it is pickable, fingers that meet nothing else go on to the match.
    Element& Root() { return *_root; }
    /// Pixels for a unit, as of the last layout.
    float Scale() const { return _scale; }
    /// What a finger at this place would press, or null.
    Element* Pick(Vec2 position);
    Element* Focused() const { return _focused; }
    /// The focus is shown only to those who move it by keys.
    bool ShowsFocus() const { return _showsFocus; }
    /// The element that has captured the pointer, or null.
    Element* Captor() const { return _pointer.Captor(); }

    /// Styles and lays out now what would else wait for the update. Geometry notices still wait.
    void Arrange();

    void HandleEvents() override;
    void Update() override;
    const Canvas& Paint() override;

private:
    friend class Element;
    friend class Pointer;
    friend class Styler;

    // Panel.cpp
    /// True when its size in units has changed.
    bool FollowScreen();
    void Restyle();
    void ReadBoxes(Element& element);
    bool TellMoved();
    void RunSchedule();
    void MoveTransitions();
    /// Takes capture and focus from a branch that is about to leave, and tells it so.
    void LetGo(const Element& branch);
    void Forget(const Element& branch);

    // PanelFocus.cpp
    bool HandleKey(const PointerEvent& input);
    void SetFocus(Element* element);
    void MoveFocus(bool backwards);
    void DropUnusableFocus();

    std::shared_ptr<Element> _root;
    Pointer _pointer{*this};
    Element* _focused = nullptr;
    bool _showsFocus = false;

    float _scale = 1.0f;
    Vec2 _size;
    bool _needsStyle = true;
    bool _needsPicture = true;
    /// Counts on before scheduled work and before a picture. What changes within an element's first step does not
    /// animate.
    std::uint64_t _step = 1;
    std::vector<std::shared_ptr<Element>> _moved;
    std::vector<std::shared_ptr<Element>> _inMotion;
    std::vector<std::weak_ptr<Scheduled::Item>> _schedule;
    Canvas _picture;
};

} // namespace engine::menu
