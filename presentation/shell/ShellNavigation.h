#pragma once

#include <string>
#include <string_view>

#include "app/profile/ProfileTypes.h"

namespace presentation {

/// Where the player is in the menus, besides the session's destination.
struct ShellNavigation {
    using Place = app::AppDestination;

    /// A page or sheet over the destination's screen; empty when there is none. A sheet is "Sheet:" + kind + ":" + id.
    std::string Overlay;
    /// Opens on arrival at the next destination.
    std::string PendingOverlay;
    /// Where closing the first sheet leads back to.
    Place SheetOrigin = Place::Home;
    /// The control that opened it, which gets the focus back.
    std::string SheetOpener;
    /// Where the settings lead back to.
    Place SettingsOrigin = Place::Home;
    /// The match sheet was opened from the career.
    bool PreviewFromCareer = false;
    /// The name of the button that was pressed last.
    std::string ActivatedControl;

    static std::string SheetNamed(std::string_view kind, std::string_view id) {
        return std::string("Sheet:").append(kind).append(":").append(id);
    }
    bool HasSheet() const { return Overlay.starts_with("Sheet:"); }
    bool HasSheet(std::string_view kind) const { return Overlay.starts_with(SheetNamed(kind, "")); }
};

} // namespace presentation
