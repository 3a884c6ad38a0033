#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The five slots for won bags, at the foot of the home screen.
class BagRack final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    void Build(Element& dock);
};

} // namespace presentation
