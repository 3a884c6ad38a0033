#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Offers that open by themselves on the home screen, each once.
class ClubOffers final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;
};

} // namespace presentation
