#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

#include "app/profile/ProfileTypes.h"
#include "engine/core/Rect.h"
#include "engine/menu/Panel.h"

namespace engine::menu {
class Image;
}

namespace presentation {

class ApplicationShell;
class BackdropTurn;

/// The panel of all menus, and what its screens have in common: safe area, bars, header, the bands beyond the edges.
///
/// A finger that is down during a rebuild reaches nothing that appears under it. One that comes down elsewhere right
/// after that does.
class ShellFrame {
public:
    using Element = engine::menu::Element;
    using Action = std::function<void()>;

    explicit ShellFrame(ApplicationShell& shell);
    ~ShellFrame();

    engine::menu::Panel& Panel() { return _panel; }
    /// All of the screen.
    Element& Root() { return _panel.Root(); }
    /// The part that is neither rounded off nor covered; every screen is built in it, and its classes say which.
    Element& Safe() { return *_safe; }

    // --- Every frame, and when the device changes (ShellFrame.cpp)

    /// Follows the screen's size and its safe area, and arms the input.
    void Tick();
    /// `given` in pixels from the bottom left.
    void ApplySafeArea(const engine::Rect& given, engine::Vec2 screen);
    /// Enlarges all menus as the device enlarges its texts.
    void ApplyTextScale();
    /// The backdrop's picture, if it does not draw to the screen itself.
    void ShowMenuPicture(const std::shared_ptr<engine::Texture>& picture);
    /// Off, the screen belongs to a match.
    void SetShown(bool isShown);
    bool IsShown() const { return _isShown; }

    bool IsArmed() const { return _isArmed; }
    /// The player has a finger on the screen. What he did not ask for can wait: a rebuild would take his tap.
    bool IsInUse() const;
    /// No input reaches the menus until a later frame without a finger, or with one that comes down at another place.
    void Disarm();

    // --- Gestures

    /// What Escape or a phone's back button does to the screen that stands now; a rebuild forgets it.
    void SetBackAction(Action action) { _backAction = std::move(action); }
    /// A finger that is drawn over this area turns the team, until the next rebuild.
    void SetTurningArea(const Element& area);
    /// A sheet or the team was let go; the lifted finger is no tap.
    void NoteGestureEnd();
    std::int64_t FramesSinceGesture() const;

    // --- Pieces of a screen (ShellFrameBars.cpp)

    /// Empty, without a screen's classes.
    void Clear();
    /// A title, with a way back unless there is none, over a list; returns the list's content.
    Element& Header(std::string_view title, const Action& back);
    /// A list without a header.
    Element& Bare();
    /// A plain area that fills the rest.
    Element& Plain();
    /// Gives the page with a header the looks of the settings.
    void SubPage();
    /// The session's last failure, if there is one.
    void ShowError(Element& content);

    /// Lays a ground under pages that have none of their own, and colours the bands beyond the safe area.
    void Finish();
    /// Nothing of the gym shows through this page.
    bool HidesGym() const;

private:
    /// Above and below the safe area.
    struct Bands {
        engine::Color Top, Bottom;
    };

    void Arm(const engine::menu::Event& press);
    bool MayArm() const;
    void GoBack();
    /// Moves the page, or the sheet that lies on top, by notches of the wheel.
    void RollPage(float notches);
    void PaintEdges();
    Bands EdgeColors();

    ApplicationShell& _shell;
    engine::menu::Panel _panel;
    std::shared_ptr<Element> _safe, _top, _bottom;
    std::shared_ptr<engine::menu::Image> _picture;
    std::shared_ptr<engine::Texture> _shownPicture;
    engine::Rect _fittedSafe;
    engine::Vec2 _fittedScreen;
    Action _backAction;
    std::unique_ptr<BackdropTurn> _turn;
    std::int64_t _gestureEnded = -10;
    bool _isShown = true;
    bool _isArmed = false;
    std::int64_t _disarmedFrame = 0;
};

} // namespace presentation
