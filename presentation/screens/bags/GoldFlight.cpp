/*
 * Shows gold as coins that fly from the table to the wallet. `PourGold` throws a bag's gold into
 * the air first, and `ConvertToGold` lets coins rise from a card's tile. Both set all their steps
 * at once as timers on the elements and share one `Purse`, whose balance grows with each coin that
 * lands. Only the display changes here, not the profile.
 */
#include "presentation/screens/bags/GoldFlight.h"

#include <algorithm>
#include <string>

#include "app/economy/BagRules.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using engine::Vec2;
using engine::menu::Style;

namespace {

constexpr double AmountPops = 120.0, FirstThrow = 140.0, BetweenThrows = 55.0;
/// From its throw: a coin hangs in the air, then flies home, and has landed.
constexpr double FliesAfter = 420.0, LandsAfter = 800.0;
// `LastLanding` is 140 + 800 - 55, from `FirstThrow`, `LandsAfter` and `BetweenThrows`; adding 55
// per coin gives the moment the last one lands. It has to change along with them.
constexpr double LastLanding = 885.0, CardsBeforeLanding = 300.0, AmountStays = 500.0;
constexpr double Pulse = 90.0;

constexpr double ConvertedFirst = 200.0, BetweenConverted = 90.0, ConvertedLeaves = 30.0, ConvertedLands = 450.0;

/// Where a coin lies when it is not moved.
Vec2 RestOf(const engine::menu::Element& coin) { return coin.Parent()->ToWorld().Point(coin.Box().Center()); }

void Move(engine::menu::Element& element, Vec2 way) { element.Set(&Style::Translate, {way.X, way.Y}); }

/// Of `gold` in so many parts, all but the last rounded down.
std::int32_t PartOf(std::int32_t gold, std::int32_t part, std::int32_t parts) {
    // The difference of two rounded running sums, so the parts add up to exactly `gold`: 100 in 8
    // parts gives 12, 13, 12, 13 and so on.
    return gold * (part + 1) / parts - gold * part / parts;
}

} // namespace

// The timers copy the pointer to the purse instead of holding `this`, so they can still run when
// this object is gone.
GoldFlight::GoldFlight(ShellBlocks& ui, Element& table, Element& wallet, engine::menu::Label& balance,
                       std::int32_t before)
    : _ui(ui), _table(table), _purse(std::make_shared<Purse>(Purse{wallet, balance, before})) {}

void GoldFlight::Purse::Add(std::int32_t gold) {
    Shown += gold;
    Balance.SetText(Loc::Amount(Shown));
    Wallet.Set(&Style::Scale, 1.14f);
    Wallet.After(Pulse, [&wallet = Wallet] { wallet.Set(&Style::Scale, 1.0f); });
}

GoldFlight::Element& GoldFlight::AddCoin() const {
    return _table.Add<AppArt>(".reveal-coin", "coin").SetPickable(false);
}

void GoldFlight::SendHome(Element& coin, const Element& wallet) {
    coin.RemoveClass("out").AddClass("in").Set(&Style::Scale, 0.5f);
    // A translation counts from where the coin rests, not from where it hangs now, so the resting
    // place is subtracted.
    Move(coin, wallet.WorldBox().Center() - RestOf(coin));
}

double GoldFlight::PourGold(std::int32_t gold) const {
    // From 8 to 14 coins: 20 gold gives 2 + 6 = 8, 50 gives 11, and 80 or more gives 14.
    const std::int32_t worth = std::min(gold / 10, 8), coins = (worth < 3 ? 2 : worth) + 6;
    auto& amount = _table.Add<engine::menu::Label>("#reveal-gold-amount.reveal-gold-amount", "+0");
    amount.SetPickable(false);
    _ui.Pop(amount, AmountPops, 0.4f);
    for (std::int32_t i = 0; i < coins; ++i) {
        Element& coin = AddCoin();
        // A fixed scatter without chance: coin 0 goes 24 left and 80 up, coin 1 goes 71 right and
        // 133 up.
        const auto side = static_cast<float>(47 * i % 104 + 24), rise = static_cast<float>(53 * i % 130 + 80);
        const Vec2 thrown{i % 2 == 1 ? side : -side, -rise};
        const double at = FirstThrow + BetweenThrows * i;
        coin.After(at, [&coin, &amount, thrown, sum = gold * (i + 1) / coins] {
            coin.AddClass("out").Set(&Style::Scale, 1.0f).Set(&Style::Opacity, 1.0f);
            Move(coin, thrown);
            amount.SetText("+" + Loc::Amount(sum));
        });
        coin.After(at + FliesAfter, [&coin, purse = _purse] { SendHome(coin, purse->Wallet); });
        coin.After(at + LandsAfter, [&coin, &ui = _ui, purse = _purse, i, part = PartOf(gold, i, coins)] {
            coin.Set(&Style::Opacity, 0.0f);
            purse->Add(part);
            if (i == 0) ui.PlaySound("gift-claim", 0.4f);
        });
    }
    const double landed = LastLanding + BetweenThrows * coins;
    amount.After(landed + AmountStays, [&amount] { amount.Set(&Style::Opacity, 0.0f).Set(&Style::Scale, 0.8f); });
    // The cards may start shortly before the last landing: 8 coins have landed at 885 + 440 =
    // 1325, so this returns 1025.
    return landed - CardsBeforeLanding;
}

void GoldFlight::ConvertToGold(Element& tile, std::int32_t worth, double at) const {
    // A tile may have no badge; if it has one, it stays hidden until the conversion begins.
    Element* badge = tile.Find(".reveal-converted");
    if (badge) badge->Set(&Style::Opacity, 0.0f).Set(&Style::Scale, 0.6f);
    tile.After(at, [&tile, badge, &ui = _ui] {
        tile.AddClass("converting").Set(&Style::Opacity, 0.62f);
        ui.PlaySound("gift-claim", 0.35f);
        if (badge) badge->Set(&Style::Opacity, 1.0f).Set(&Style::Scale, 1.0f);
    });
    // From 2 to 5 coins, one for each copy within that range; a single copy's gold is split
    // between two.
    const std::int32_t copies = std::min(worth / app::BagRules::OverflowGoldPerCopy, 5), coins = std::max(2, copies);
    for (std::int32_t i = 0; i < coins; ++i) {
        Element& coin = AddCoin();
        const double leaves = at + ConvertedFirst + BetweenConverted * i;
        coin.After(leaves, [&coin, &tile] {
            // Measured when the coin leaves, because the tile may have moved since the timers were
            // set.
            Move(coin, tile.WorldBox().Center() - RestOf(coin));
            coin.Set(&Style::Opacity, 1.0f).Set(&Style::Scale, 0.7f);
        });
        // The short wait lets the coin appear on the tile first; in the same step the way home
        // would overwrite that position.
        coin.After(leaves + ConvertedLeaves, [&coin, purse = _purse] { SendHome(coin, purse->Wallet); });
        coin.After(leaves + ConvertedLands, [&coin, purse = _purse, part = PartOf(worth, i, coins)] {
            coin.Set(&Style::Opacity, 0.0f);
            purse->Add(part);
        });
    }
    // Paid for, the card can be read again.
    tile.After(at + ConvertedFirst + BetweenConverted * coins + ConvertedLands,
               [&tile] { tile.Set(&Style::Opacity, 1.0f); });
}

} // namespace presentation
