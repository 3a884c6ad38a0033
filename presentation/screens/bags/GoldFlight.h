#pragma once

#include <cstdint>
#include <memory>

#include "engine/menu/Label.h"

namespace presentation {

class ShellBlocks;

/// Gold that flies into the wallet, coin by coin, while a bag is opened. The wallet counts what has landed. Times are
/// in milliseconds.
class GoldFlight {
public:
    using Element = engine::menu::Element;

    /// Coins are thrown over the `table`; the wallet begins with `before`.
    GoldFlight(ShellBlocks& ui, Element& table, Element& wallet, engine::menu::Label& balance, std::int32_t before);

    /// The bag's own gold. Returns when the cards may follow.
    double PourGold(std::int32_t gold) const;
    /// The gold of a card's surplus copies, from its tile.
    void ConvertToGold(Element& tile, std::int32_t worth, double at) const;

private:
    /// What the wallet does when a coin arrives; holds no more than the elements, which end together.
    struct Purse {
        Element& Wallet;
        engine::menu::Label& Balance;
        std::int32_t Shown;

        void Add(std::int32_t gold);
    };

    Element& AddCoin() const;
    static void SendHome(Element& coin, const Element& wallet);

    ShellBlocks& _ui;
    Element& _table;
    std::shared_ptr<Purse> _purse;
};

} // namespace presentation
