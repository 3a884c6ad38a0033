/*
 * Turns a bag's type into the picture names and the ink that the bag screens hand to `AppArt`.
 */
#pragma once

#include <string>

#include "app/profile/ProfileTypes.h"
#include "base/EnumNames.h"
#include "presentation/widgets/AppVisuals.h"

/// How the kinds of bags look, for `AppArt`.
namespace presentation::BagArt {

// What NameOf gives for the type becomes part of the picture's name, so the two have to change
// together.
inline std::string Closed(app::BagType type) { return "bag-" + std::string(base::NameOf(type)); }
inline std::string Open(app::BagType type) { return "bag-open-" + std::string(base::NameOf(type)); }

/// The ink of a drawn bag.
constexpr engine::Color BagColor(app::BagType type) {
    switch (type) {
        case app::BagType::Medium:
            return {0.93f, 0.38f, 0.55f, 1.0f};
        case app::BagType::Big:
            return AppVisuals::Gold;
        case app::BagType::King:
            return {0.78f, 0.45f, 1.0f, 1.0f};
        case app::BagType::Practice:
            return {0.64f, 0.79f, 0.87f, 1.0f};
        // Small bags land here, as does any type without a case of its own.
        default:
            return AppVisuals::Teal;
    }
}

} // namespace presentation::BagArt
