#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "app/catalogues/KitSet.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Price keys and labels of everything that is sold: `Shell.Of<StorePrices>()`.
class StorePrices final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;
    using Action = std::function<void()>;

    struct Price {
        std::int32_t Amount;
        /// Otherwise it is in gold.
        bool InGems;
        bool CanPay;
    };
    enum class Size : std::uint8_t { Tile, Sheet };

    /// Buys, or leads to the sheet that helps when the wallet is short; `shortKey` tells that one for what, as
    /// "kit:harbor".
    Button& PriceButton(Element& parent, std::string_view name, const Price& price, const std::string& shortKey,
                        Action buy, Size size = Size::Tile);
    /// Shows a price as `PriceButton` does, without buying anything.
    void PriceFace(Element& element, const Price& price);
    /// For real money; an empty price reads "—".
    Button& MoneyButton(Element& parent, std::string_view name, std::string_view price, bool isEnabled, Action buy,
                        bool isFeatured = false);
    /// What the buyer saves or gains, in the tile's corner; nothing for an empty text.
    static void ValueTag(Element& tile, std::string_view text);
    /// The heading of a section.
    static Element& StoreHead(Element& parent, std::string_view title, std::string_view tail = {});

    /// The name of a collection, the same in every language.
    static std::string SetLabel(app::KitSet set);
};

} // namespace presentation
