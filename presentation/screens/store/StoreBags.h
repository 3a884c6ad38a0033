#pragma once

#include "app/profile/ProfileTypes.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The store's bags, which open at once.
class StoreBags final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    void Build(Element& section);
    /// A King bag and gold for a club that has won a league; nothing when there is no such offer.
    void StoreTrophyOffer(Element& section);

private:
    /// The sheet of that id tells what is in it.
    void AddInfo(Element& tile, std::string_view marks, const std::string& odds);
};

} // namespace presentation
