#pragma once

#include "presentation/shell/MenuScreen.h"

namespace app {
struct CareerFixture;
}

namespace presentation {

/// The one large card of the ladder: the next match, or a new career once all are won.
class CareerCards final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    void CareerCurrent(Element& list, const app::CareerFixture& fixture);
    void CareerAgainCard(Element& list);
};

} // namespace presentation
