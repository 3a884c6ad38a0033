#pragma once

#include "app/profile/matches/TimingLevels.h"
#include "engine/menu/Element.h"

namespace presentation {

/// A timing level as a landscape: green hills, one amber peak, two red ones.
class LevelMountains final : public engine::menu::Element {
public:
    LevelMountains(app::TimingLevel level, float width, float height);

    /// For words about the level.
    static engine::Color Accent(app::TimingLevel level);
};

} // namespace presentation
