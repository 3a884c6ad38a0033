/*
 * Makes the price keys, value tags and section headings that the store's screens share.
 * PriceButton is for gems and gold and gets its face from PriceFace, which also serves elements
 * that aren't buttons; MoneyButton is for real money and takes a ready text. Nothing here looks at
 * the profile: callers decide whether a price can be paid and pass the action.
 */
#include "presentation/screens/store/StorePrices.h"

#include "base/EnumNames.h"
#include "presentation/screens/store/StoreArtwork.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/NavigationPaint.h"
#include "presentation/widgets/StorePaint.h"

namespace presentation {
namespace {

constexpr float MoneyFaceHeight = 36.0f;
constexpr float WidestTag = 94.0f;
constexpr float SmallestTag = 8.0f;

} // namespace

engine::menu::Button& StorePrices::PriceButton(Element& parent, std::string_view name, const Price& price,
                                               const std::string& shortKey, Action buy, Size size) {
    // A key that can't be paid stays enabled, but its action is replaced: it opens the Short sheet
    // with the caller's key, and buy is dropped.
    if (!price.CanPay) buy = [this, shortKey] { Shell.OpenSheet("Short", shortKey); };
    Button& key = Ui.Button(parent, {}, {}, std::move(buy));
    key.SetName(name);
    PriceFace(key, price);
    key.SetClass("store-big-price", size == Size::Sheet);
    return key;
}

void StorePrices::PriceFace(Element& element, const Price& price) {
    element.AddClass("store-price").AddClass(price.CanPay ? "price-yes" : "price-short");
    // The gold face is kept for prices that can be paid; the others have just the "price-short"
    // class.
    if (price.CanPay) StorePaint::Gold(element);
    element.Add<Label>(".price-amount", Loc::Amount(price.Amount)).SetPickable(false);
    Shell.Of<StoreArtwork>().Add(element, {}, price.InGems ? "gem" : "coin");
}

engine::menu::Button& StorePrices::MoneyButton(Element& parent, std::string_view name, std::string_view price,
                                               bool isEnabled, Action buy, bool isFeatured) {
    // A dash stands in while there is no price text. Whether the key can be pressed is up to
    // isEnabled alone.
    Button& key = Ui.Button(parent, ".store-price.price-money", price.empty() ? "—" : price, std::move(buy));
    key.SetName(name).SetEnabled(isEnabled);
    if (isFeatured)
        StorePaint::Gold(key.AddClass("store-featured-price"));
    else
        NavigationPaint::CompactButtonFace(key, MoneyFaceHeight);
    return key;
}

void StorePrices::ValueTag(Element& tile, std::string_view text) {
    // Callers may pass an empty text for a pack without an advantage; the tile then isn't marked
    // "best" either.
    if (text.empty()) return;
    tile.AddClass("best");
    Label& tag = AppVisuals::Text(tile, text, true);
    tag.AddClass("store-value-tag").SetPickable(false).Set(&Style::MaxWidth, engine::menu::Percent(WidestTag));
    AppVisuals::ShrinkToFit(tag, SmallestTag);
}

engine::menu::Element& StorePrices::StoreHead(Element& parent, std::string_view title, std::string_view tail) {
    Element& head = AppVisuals::Row(parent, "store-head");
    AppVisuals::Text(head, title, true).AddClass("store-head-title");
    // Returns the heading so that callers can append to it, as the looks do with a link and the
    // picks with a clock.
    if (!tail.empty()) AppVisuals::Text(head, tail, false).AddClass("store-head-tail");
    return head;
}

std::string StorePrices::SetLabel(app::KitSet set) {
    // Spells out the sets whose enum names don't read as a label, such as InternetClub. Others
    // show the enum name itself, so a new set of several words needs a case here.
    switch (set) {
        case app::KitSet::InternetClub:
            return "Internet Club";
        case app::KitSet::MascotClub:
            return "Mascot Club";
        case app::KitSet::AnimeClub:
            return "Anime Club";
        case app::KitSet::Retro92:
            return "Retro '92";
        default:
            return std::string(base::NameOf(set));
    }
}

} // namespace presentation
