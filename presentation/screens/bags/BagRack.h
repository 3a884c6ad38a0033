#pragma once

#include "app/profile/ProfileData.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The won bags at the foot of the home screen. Practice bags share a slot.
class BagRack final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    void Build(Element& dock);

private:
    /// One slot stands for `count` bags.
    void AddSlot(Element& rack, const app::BagData& bag, int count);
};

} // namespace presentation
