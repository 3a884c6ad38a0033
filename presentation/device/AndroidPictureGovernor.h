#pragma once

#include <optional>

#include "engine/scene/Component.h"
#include "presentation/device/PictureGovernor.h"

namespace presentation {

/// Watches the frames of matches on slow Android phones and fits the picture's size to them.
class AndroidPictureGovernor : public engine::Component {
public:
    /// One, for as long as the program runs.
    static void Ensure();
    /// A match begins to be drawn: its first frames do not count.
    static void MatchReady();
    /// Pixels of the picture's short side; 0 leaves it to the tier.
    static int Cap();

protected:
    void OnTick() override;

private:
    std::optional<PictureGovernor> _governor;
};

} // namespace presentation
