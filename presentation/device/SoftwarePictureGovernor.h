#pragma once

#include <optional>

#include "base/Event.h"
#include "engine/scene/Component.h"
#include "presentation/device/PixelGovernor.h"

namespace presentation {

/// Where there is no graphics card: watches the frames, and draws the hall smaller than the window if it must. Words
/// and buttons lie over it, as sharp as ever.
class SoftwarePictureGovernor final : public engine::Component {
public:
    /// One, for as long as the program runs.
    static void Ensure();
    /// The hall's, for `Pipeline::RenderScale`; none where nobody governs it.
    static std::optional<float> Scale();

protected:
    void OnCreated() override;
    void OnTick() override;

private:
    PixelGovernor& Shown();

    /// The hall behind the menus costs more than a match. Each finds a size of its own, so that neither changes when
    /// the player goes to and fro.
    PixelGovernor _menus, _match;
    base::Subscription _drawing;
    /// The last frame's picture has shown a hall.
    bool _isHall = false;
};

} // namespace presentation
