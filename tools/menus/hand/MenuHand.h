#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/menu/Panel.h"

/// A hand on the menus: it knows controls by their names and reaches them with real fingers and keys. Raises
/// `std::runtime_error` when a control is not there, lies under something else, or cannot be brought into view.
class MenuHand {
public:
    MenuHand() = default;
    explicit MenuHand(engine::menu::Panel& panel) : _panel(&panel) {}

    /// The controls that lead home from most places; those first that lie above others.
    static constexpr std::string_view WaysHome[] = {
        "identity-later",   "video-paid-close", "sheet-close", "reveal-done", "reveal-next",    "moment-next",
        "back-to-settings", "header-back",      "career-back", "result-main", "result-primary", "tab-Play"};

    bool Sees(std::string_view name) const;
    /// The first of them that it sees; empty when it sees none.
    std::string_view FirstSeen(std::span<const std::string_view> names) const;
    engine::menu::Element& Find(std::string_view name) const;
    /// The text that it shows, with all that lies in it.
    std::string Read(std::string_view name) const;

    /// Scrolls it into view and presses it for two frames. A slider or toggle is pressed at its middle.
    void Tap(std::string_view name) const;
    /// Down in one frame and up in the next, without looking; panel units from the top left.
    void TapAt(engine::Vec2 place) const;
    /// So many units, within so many frames.
    void Drag(std::string_view name, engine::Vec2 way, int frames = 10) const;
    void DragAt(engine::Vec2 place, engine::Vec2 way, int frames = 10) const;
    void Type(std::string_view text) const;
    void Press(engine::Key key, bool shift = false) const;
    /// Turned over the control: notches, upwards.
    void Wheel(std::string_view name, float notches) const;

    /// Where a finger meets it, in panel units.
    engine::Vec2 Reach(std::string_view name) const { return Reach(Find(name)); }
    engine::Vec2 Reach(engine::menu::Element& element) const;
    static bool IsShown(const engine::menu::Element& element);

private:
    void Finger(engine::TouchPhase phase, engine::Vec2 place) const;

    engine::menu::Panel* _panel = nullptr;
};
