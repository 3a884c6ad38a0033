#pragma once

#include <optional>
#include <string>

#include "app/catalogues/ClubLooks.h"
#include "engine/menu/Button.h"
#include "engine/menu/Label.h"

namespace presentation {

class ApplicationShell;
class ShellBlocks;

/// What the team and its gym wear behind the menus. It begins with what the club wears.
struct Staging {
    std::string Kit;
    std::string Shoe;
    std::optional<app::CourtColours> Court;
    /// Lies beside the team; none hides it.
    std::optional<app::BallColours> Ball;
};

/// A screen of the menus, or a part of one. It lives as long as the shell, while its elements are thrown away and built
/// anew on every change. So what must last is a field, and what is a field is no element.
class MenuScreen {
public:
    explicit MenuScreen(ApplicationShell& shell);
    virtual ~MenuScreen() = default;
    MenuScreen(const MenuScreen&) = delete;
    MenuScreen& operator=(const MenuScreen&) = delete;

    /// Before every rebuild, whatever is shown next: here ends what must not outlast the elements or the destination.
    virtual void OnRebuild() {}
    /// The player has closed the sheet that lay on top, whichever it was.
    virtual void OnSheetClosed() {}
    /// Every frame between matches, whatever is shown.
    virtual void OnTick() {}
    /// The app went to the background, or came back.
    virtual void OnPaused(bool /*paused*/) {}
    virtual void OnFocusGained() {}

protected:
    using Button = engine::menu::Button;
    using Element = engine::menu::Element;
    using EventKind = engine::menu::EventKind;
    using Label = engine::menu::Label;
    using Style = engine::menu::Style;

    ApplicationShell& Shell;
    /// What screens are built of.
    ShellBlocks& Ui;
};

/// A screen that fills the room between the bars.
class MenuPage : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    virtual void Build(Element& content) = 0;
    /// Dresses the team while this is the destination's screen.
    virtual void Dress(Staging& /*staging*/) const {}
};

/// Slides over the screen that opened it. It begins with `Ui.Sheet`.
class MenuSheet : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    /// With the id that it was opened with, which may hold ":".
    virtual void Build(const std::string& id) = 0;
};

} // namespace presentation
