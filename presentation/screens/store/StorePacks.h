#pragma once

#include <string>
#include <string_view>

#include "presentation/shell/MenuScreen.h"

namespace app {
struct MissingPieces;
}

namespace presentation {

/// What is sold for real money: gems, gold, and once the starter pack.
class StorePacks final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    void StoreGems(Element& section);
    void StoreGold(Element& section);
    void StoreStarter(Element& section);

    /// The picture of a pack by its place in the catalogue.
    static std::string_view GemsArt(std::size_t index);
    static std::string_view GoldArt(std::size_t index);

private:
    struct Pack {
        std::string ProductId;
        int Amount;
        std::string Reference;
        std::string_view Art;
    };
    /// `kind` is "gems" or "gold".
    void AddPacks(Element& section, const std::string& kind, std::string_view currency, const std::vector<Pack>& packs);
    /// What it adds to the club's wardrobe.
    void AddStarterItems(Element& banner, const app::MissingPieces& designs);
    void AddStarterPrice(Element& banner);
};

} // namespace presentation
