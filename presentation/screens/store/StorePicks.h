#pragma once

#include "app/profile/ProfileData.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The cards that the store offers today, for gold.
class StorePicks final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    void Build(Element& section);

private:
    void AddClock(Element& head);
    void AddTile(Element& row, int slot);
    void AddArt(Element& tile, const app::ShopOfferData& offer);
};

} // namespace presentation
