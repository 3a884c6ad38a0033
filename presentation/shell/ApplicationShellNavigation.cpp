/*
 * Moves between screens, pages and sheets by changing `Navigation` and asking for a new build. The
 * session owns the destination, `Navigation` owns what lies over it. An overlay for another
 * destination waits in `PendingOverlay` until FollowSession sees the session move.
 */
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/IRenderPass.h"
#include "presentation/shell/frame/ShellFrame.h"

namespace presentation {

using app::AppDestination;

void ApplicationShell::Render() {
    // A shell that is about to be replaced builds nothing more.
    if (!_beginsAnew) _pass->Render();
}

void ApplicationShell::Together(const Continuation& work) { _pass->Together(work); }

void ApplicationShell::FollowSession() {
    const bool hasMoved = !_session->Paused() && _session->Destination() != _pass->Destination();
    // With nothing pending the exchange yields an empty name, so a move closes the old page.
    if (hasMoved || !Navigation.PendingOverlay.empty())
        Navigation.Overlay = std::exchange(Navigation.PendingOverlay, {});
    Render();
}

void ApplicationShell::GoTo(AppDestination destination, const std::string& overlay) {
    Together([&] {
        Navigation.Overlay.clear();
        Navigation.PendingOverlay = overlay;
        _session->Navigate(destination);
        Navigation.PendingOverlay.clear();
        // The session went elsewhere, and the overlay was meant for the screen that was asked for.
        if (_session->Destination() != destination) Navigation.Overlay.clear();
        Render();
    });
}

void ApplicationShell::OpenOverlay(const std::string& page) {
    Navigation.Overlay = page;
    Render();
}

void ApplicationShell::OpenSheet(std::string_view kind, std::string_view id) {
    // A sheet opened from another sheet keeps the origin and opener of the first.
    if (!Navigation.HasSheet()) {
        const engine::menu::Element* focused = _frame->Panel().Focused();
        Navigation.SheetOrigin = _session->Destination();
        Navigation.SheetOpener = !Navigation.ActivatedControl.empty() ? Navigation.ActivatedControl
                                 : focused                            ? focused->Name()
                                                                      : std::string();
        if (kind == "Quick") Navigation.SheetOpener = "home-quick";
    }
    OpenOverlay(ShellNavigation::SheetNamed(kind, id));
}

void ApplicationShell::CloseSheet() {
    // By index, because a screen that calls `Of` for a new type appends to `_screens` and would
    // invalidate iterators.
    for (std::size_t i = 0; i < _screens.size(); ++i) _screens[i].second->OnSheetClosed();
    if (_session->Destination() == AppDestination::Preview)
        GoTo(Navigation.PreviewFromCareer ? AppDestination::Career : AppDestination::Home);
    else if (_session->Destination() != Navigation.SheetOrigin && !_session->Runner())
        GoTo(Navigation.SheetOrigin);
    else
        OpenOverlay({});
    // Looked up by name after the build, as the element that opened the sheet may have been
    // replaced.
    if (engine::menu::Element* opener =
            Navigation.SheetOpener.empty() ? nullptr : _frame->Root().FindNamed(Navigation.SheetOpener))
        opener->Focus();
}

void ApplicationShell::Back() {
    if (Navigation.HasSheet())
        CloseSheet();
    else
        OpenOverlay({});
}

void ApplicationShell::BackToSettings() { OpenOverlay(_session->Paused() ? "Settings" : ""); }

} // namespace presentation
