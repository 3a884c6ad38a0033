/*
 * Builds the gallery's store page out of constant tables of offers. StorePage joins a team scene,
 * a top bar and a scrolling panel; StoreSections fills that panel by running each table row
 * through its tile builder. The tile builders end in BlueTile, which paints the tile and may badge
 * it, while the prices inside come from Priced, GemPrice or MoneyKey. No purchase is handled here:
 * the only balance known is GemsHeld, which decides how gem prices look.
 */
#include <algorithm>
#include <cmath>

#include "presentation/widgets/StorePaint.h"
#include "tools/gallery/pages/Pages.h"

using app::KitPattern;
using engine::menu::Fit;
using namespace presentation;

namespace gallery {
namespace {

// Gem prices are compared with this. At 365 the bags for 100 and 340 and the look for 350 show as
// payable, the bag for 580 and the look for 480 as too dear.
constexpr int GemsHeld = 365;

// The colours of a shirt or of a pair of shoes. Shoe reads no Pattern, so the rows for shoes leave
// it at None.
struct Kit {
    std::uint32_t Shirt;
    std::uint32_t Trim;
    KitPattern Pattern = KitPattern::None;
};

constexpr Kit StarterKits[] = {{0x3B1C5A, 0xFF8A2B, KitPattern::Chevron}, {0xFF7A1A, 0x231035, KitPattern::Halves}};
// Starter describes these tables in fixed words, "2 kits and 5 pairs of shoes", so a row added or
// removed here needs that text changed too.
constexpr Kit StarterShoes[] = {
    {0xFF7A1A, 0x231035}, {0x5B2C86, 0xFFC430}, {0x1E1030, 0xFF7A1A}, {0x8BD450, 0x231035}, {0xF4EDE0, 0xFF7A1A}};

Piece Shirt(const Kit& kit, std::string_view marks = {}) {
    return Art("kit-style-sample", marks, Color::Hex(kit.Shirt),
               {.Trim = Color::Hex(kit.Trim), .Pattern = kit.Pattern, .Number = Color::White});
}

Piece Shoe(const Kit& kit) {
    return Art("shoe", {}, Color::Hex(kit.Shirt), {.Trim = Color::Hex(kit.Trim), .Number = Color::White});
}

// Paints the tile that it is given, in place, although the handle is const. An empty tag gives the
// same tile back; any other adds the .best mark and a badge with the text.
Piece BlueTile(const Piece& tile, std::string_view tag = {}) {
    StorePaint::Blue(*tile);
    return tag.empty() ? tile : With(Marked(tile, ".best"), {Title(tag, ".store-value-tag")});
}

// Turns an existing piece into a price, in place: the mark tells the two states apart, the gold
// paint goes only on what can be paid, then the amount and the currency's picture are added. It
// works on a Key as well as on a plain Box.
Piece Priced(const Piece& key, int amount, std::string_view currency, bool canPay) {
    key->AddMarks(canPay ? ".store-price.price-yes" : ".store-price.price-short");
    if (canPay) StorePaint::Gold(*key);
    return With(key, {Plain(std::to_string(amount), ".price-amount"), Art(currency)});
}

// A price equal to the balance still counts as payable.
Piece GemPrice(std::string_view marks, int gems) { return Priced(Key(marks), gems, "gem", gems <= GemsHeld); }

// Takes the price as finished text and compares it with no balance, so unlike Priced it has no
// state for too little money.
Piece MoneyKey(const std::string& marks, std::string_view price) {
    const auto key = engine::menu::Make<engine::menu::Button>(marks + ".action.store-price.price-money", price);
    NavigationPaint::CompactButtonFace(*key, 36);
    return key;
}

// Without a tail a null Piece goes into the list, so Box has to accept one.
Piece StoreHead(std::string_view title, const Piece& tail = nullptr) {
    return Box(".store-head", {Title(title, ".store-head-title"), tail});
}

Piece StarterItems() {
    const Piece items = Box(".store-banner-items");
    for (const Kit& kit : StarterKits) items->Add(Box(".store-banner-thumb", {Shirt(kit)}));
    for (const Kit& kit : StarterShoes) items->Add(Box(".store-banner-thumb", {Shoe(kit)}));
    return items;
}

Piece StarterBuyRow() {
    // Kept in a variable because the gold paint needs the finished key before it goes into the
    // row.
    const Piece buy =
        TextKey("#store-buy-starter.store-price.price-money.store-featured-price.store-banner-buy", "$4.99");
    StorePaint::Gold(*buy);
    return Box(".store-banner-buy-row",
               {Box(".store-banner-chips", {Box(".store-banner-chip", {Art("gem"), Title("+800")}),
                                            Box(".store-banner-chip", {Art("coin"), Title("+3,000")})}),
                buy});
}

Piece Starter() {
    // Wraps Shirt to give it the mark for the large picture; StarterItems shows the same kits
    // again as thumbs without it.
    const auto featured = [](const Kit& kit) { return Shirt(kit, ".store-banner-featured-kit"); };
    return Box(
        "#store-starter.store-starter.store-banner",
        {Pictured(Box(".art.store-banner-atmosphere"), "Gallery/night", Fit::Cover),
         Box(".store-banner-top",
             {Title("ONE TIME ONLY", ".store-banner-ribbon"), Title("3× value", ".store-banner-count")}),
         Box(".store-banner-showcase", Each(StarterKits, featured)),
         Box(".store-banner-copy", {Title("Starter Pack", ".store-banner-title"),
                                    Copy("2 kits and 5 pairs of shoes", "#store-starter-designs.store-banner-what")}),
         Key("#store-starter-preview.store-banner-preview"), StarterItems(), StarterBuyRow()});
}

struct Pick {
    const char* Marks;
    /// 0 for the team's tactics.
    int Face;
    const char* Name;
    const char* Copies;
    // Held and Gain fill two bars in one track, so together they should not pass 100. The second
    // row reaches it exactly, 62 + 38, and is the one marked level-up.
    float Held;
    float Gain;
    const char* Note;
    int Price;
};

constexpr Pick Picks[] = {{"#store-buy-0.store-pick", 5, "Mei Tanaka", "+8", 30, 35, "13 of 20 copies", 160},
                          {"#store-buy-1.store-pick.level-up", 6, "Zola Mbeki", "+6", 62, 38, "Level 4 ready", 240},
                          {"#store-buy-2.store-pick", 0, "Tactics", "+3", 55, 15, "13 of 20 copies", 300}};

// The whole tile is one Key, so its price is a plain Box and not a second key inside it. The price
// is passed as payable whatever its size, since no coin balance is kept here.
Piece PickTile(const Pick& pick) {
    const Piece art = pick.Face ? Face(pick.Face, ".store-pick-face") : Art("tactics");
    return BlueTile(Key(
        pick.Marks,
        {Box(".store-pick-art", {art, Title(pick.Copies, ".store-pick-copies")}), Title(pick.Name, ".store-pick-name"),
         Box(".store-pick-track", {Bar(".store-pick-have", pick.Held), Bar(".store-pick-gain", pick.Gain)}),
         Copy(pick.Note, ".store-pick-note"), Priced(Box(".store-pick-price"), pick.Price, "coin", true)}));
}

// The type goes unchanged into the ids, the picture's name and the title: "Small" gives
// #store-bag-Small and bag-Small, capital included. The tile is a Box because it holds two keys of
// its own, one for the odds and one for buying.
Piece BagTile(const std::string& type, std::string_view gold, std::string_view cards, int price, std::string_view tag) {
    return BlueTile(
        Box("#store-bag-" + type + ".store-bag",
            {Key("#store-bag-odds-" + type + ".store-info", {Plain("i", ".store-info-dot")}), Art("bag-" + type),
             Title(type, ".store-bag-name"), Box(".store-bag-line", {Art("coin"), Title(gold)}),
             Box(".store-bag-line", {Art("upgrade"), Title(cards), Copy("cards")}),
             GemPrice("#store-buy-bag-" + type, price)}),
        tag);
}

// One weekly set. The shoes have no colours of their own: Poster draws them with those of Home.
struct Look {
    const char* Id;
    Kit Home;
    Kit Away;
    bool HasBall;
    int Price;
    const char* Saving;
};

constexpr Look Looks[] = {
    {"neon", {0x161A3A, 0x4BFFB0, KitPattern::Chevron}, {0x4BFFB0, 0x161A3A, KitPattern::Sash}, true, 350, "Save 22%"},
    {"retro", {0xC9402E, 0xFFF1D0, KitPattern::Hoops}, {0xFFF1D0, 0xC9402E, KitPattern::Sash}, false, 480, "Save 15%"}};

// The id also picks the picture, so "neon" needs Gallery/poster-neon. The home shirt is always the
// piece marked as owned, and a ball makes a fourth piece.
Piece Poster(const Look& look) {
    const std::string id = look.Id;
    const Piece art = Box(".store-poster-art", {GemPrice("#store-set-buy-" + id, look.Price)});
    const Piece parts = Box(
        ".store-weekly-parts.store-week-pieces",
        {Box(".store-weekly-piece.owned", {Shirt(look.Home)}), Box(".store-weekly-piece", {Shirt(look.Away)}),
         Box(".store-weekly-piece", {Shoe(look.Home)}), If(look.HasBall, Box(".store-weekly-piece", {Art("ball")}))});
    return BlueTile(Box("#store-set-" + id + ".store-poster.store-featured",
                        {Pictured(art, "Gallery/poster-" + id, Fit::Cover), parts}),
                    look.Saving);
}

// Amounts and prices are text, shown as written; nothing is calculated from them. The id must be
// unique across both tables, as it names the tile and its buy key.
struct Pack {
    const char* Id;
    const char* Art;
    const char* Currency;
    const char* Amount;
    const char* Price;
    const char* Tag;
};

// The tags compare gems per dollar with the first pack: 500 for $4.99 is about 100, 1,250 for
// $9.99 about 125, and 3,000 for $19.99 about 150.
constexpr Pack GemPacks[] = {{"gems-0", "gems-few", "gem", "500", "$4.99", ""},
                             {"gems-1", "gems-heap", "gem", "1,250", "$9.99", "25% more"},
                             {"gems-2", "gems-chest", "gem", "3,000", "$19.99", "50% more"}};
constexpr Pack GoldPacks[] = {{"gold-0", "coins-stack", "coin", "1,200", "$2.99", ""},
                              {"gold-1", "coins-pile", "coin", "3,750", "$7.99", "25% more"},
                              {"gold-2", "coins-sack", "coin", "12,000", "$19.99", "50% more"}};

Piece PackTile(const Pack& pack) {
    const std::string id = pack.Id;
    return BlueTile(Box("#store-" + id + ".store-pack",
                        {Art(pack.Art), Box(".store-pack-amount", {Art(pack.Currency), Title(pack.Amount)}),
                         MoneyKey("#store-buy-" + id, pack.Price)}),
                    pack.Tag);
}

// The sections come in the order of the keys in Chips: today, bags, kits, gems, gold. The section
// for gems is named store-currency, so its id can't be derived from its chip.
Pieces StoreSections() {
    return {Box("#store-today.store-section",
                {Starter(), StoreHead("Daily picks", Copy("1 left · 7:42:10", "#store-picks-clock.store-head-chip")),
                 Box("#store-cards.store-picks", Each(Picks, PickTile))}),
            Box("#store-bags.store-section",
                {StoreHead("Bags"), Box(".store-bag-row", {BagTile("Small", "60", "12", 100, ""),
                                                           BagTile("Big", "220", "48", 340, "25% more"),
                                                           BagTile("King", "400", "90", 580, "50% more")})}),
            Box("#store-kits.store-section",
                {StoreHead("Look of the week", TextKey("#store-all-looks.text-link.store-head-link", "All looks")),
                 Box(".store-week-row.two", Each(Looks, Poster))}),
            Box("#store-currency.store-section", {StoreHead("Gems"), Box(".store-pack-row", Each(GemPacks, PackTile))}),
            Box("#store-gold.store-section",
                {StoreHead("Gold"), Box(".store-pack-row", Each(GoldPacks, PackTile)),
                 Box(".store-foot", {Copy("Purchases are kept on this device.", ".store-foot-note")})})};
}

Piece Chip(const std::string& name, std::string_view art) {
    return Key("#store-chip-" + name + ".store-chip", {Art(art), Plain(name, ".store-chip-label")});
}

// The selected chip needs both the mark and the paint. The choice is fixed to Today.
Piece Chips() {
    const Piece today = Marked(Chip("Today", "gift"), ".selected");
    StorePaint::Selected(*today);
    return Box("#store-chips.store-chips",
               {today, Chip("Bags", "bag"), Chip("Kits", "kit"), Chip("Gems", "gem"), Chip("Gold", "coin")});
}

Piece StoreTopBar() {
    const Piece bar = TopBar();
    // TopBar comes ready made, so the balances are found by their mark and changed afterwards, on
    // this page's bar.
    for (Element* balance : bar->FindAll(".nav-balance")) {
        NavigationPaint::CompactFace(*balance, "store-balance-face");
        balance->Add(Plain("+", ".store-balance-plus"));
    }
    return bar;
}

// Sizes follow the room's width. At 390 the banner is round(229.4) = 229 high, the team 413.4 wide
// and its feet are at about 293, below the banner's lower edge.
Piece TeamBanner(const Room& room) {
    const float height = std::round(room.Width / 1.7f);
    const Piece team = Box(".club-live-team");
    ShowTeam(*team, room, {.Feet = height * 1.28f, .Width = room.Width * 1.06f, .HallScale = 1.2f});
    return Styled(Box("#store-scene.club-stage", {team, Ground(Paint::ClubBanner)}), &Style::Height, height);
}

} // namespace

Page StorePage(const Room& room) {
    const Piece stage = TeamBanner(room), space = Box("#store-stage-space.store-stage-space");
    const Piece panel =
        Box("#store-panel-open.store-panel-open", {Chips(), Scroll("#store-list.scroll.store-page", StoreSections())});
    // The space pushes the panel down to 24 short of the stage's lower edge, so the panel overlaps
    // the picture. Both boxes are known only after layout. With the stage ending at 229 and the
    // space starting at 60, the height is 145; a space that starts too low gets 0. The element is
    // captured by reference, so it must outlive the callback.
    AfterLayout(space, [stage, &space = *space] {
        space.Set(&Style::Height, std::max(0.0f, stage->WorldBox().YMax() - space.WorldBox().Y - 24));
    });
    return {".nav-screen.scene.store-screen.club-open.store-stage-screen",
            Night,
            Night,
            {stage, StoreTopBar(), Box("#screen-content.scene-content", {space, panel}), Tabs("Store")}};
}

} // namespace gallery
