#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "app/economy/CardCatalog.h"
#include "presentation/shell/MenuScreen.h"

namespace gameplay {
enum class Role : std::int32_t;
}

namespace presentation {

/// The tiles of the club's cards, for its lists and for the sheets.
class ClubCards final : public MenuScreen {
public:
    enum class Size : std::uint8_t { Grid, Hero };

    using MenuScreen::MenuScreen;

    /// `athlete` is a place in the club's roster. Without its name where the name stands beside it.
    Element& PlayerCard(Element& parent, int athlete, Size size, bool nameless = false);
    /// A card that helps the whole team, as a key to its sheet.
    void TeamCard(Element& grid, const app::CardDefinition& card);

    /// Of the key that opens a card's sheet.
    static std::string KeyName(const app::CardDefinition& card);
    /// A letter or two.
    static std::string RoleTag(gameplay::Role role);
    static std::string RoleName(gameplay::Role role);

private:
    /// The level in the corner, and below the face how far the copies for the next one have come.
    static void AddProgress(Element& tile, Element& plate, const app::CardDefinition& card,
                            const app::CardStackData* stack, bool isAtTop);
    void AddNews(Element& tile, const app::CardDefinition& card);
};

} // namespace presentation
