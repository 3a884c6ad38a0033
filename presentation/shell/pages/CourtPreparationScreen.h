#pragma once

#include <optional>

#include "engine/menu/Element.h"

namespace presentation {

/// Covers the screen while a match is being built: a court that lays itself out. Unbuilt: an empty screen.
class CourtPreparationScreen final : public engine::menu::Element {
public:
    explicit CourtPreparationScreen(bool /*reducedMotion*/) {
        SetName("court-preparation").AddClass("court-preparation");
    }

    /// Real seconds since the court lay whole; none before.
    std::optional<double> SinceIntroEnd() const { return 0.0; }
};

} // namespace presentation
