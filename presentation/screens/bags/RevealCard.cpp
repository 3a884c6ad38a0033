/*
 * Builds the tile for one card drawn from a bag, in layers: frame, then face or symbol, then name,
 * number of copies, a badge and a line for converted copies. The entry says what this bag gave,
 * while the profile says what level the card has now and whether it can be upgraded. Player cards
 * differ from the others in two ways: their frame follows the level instead of the rarity, and
 * they get a face that may turn up after the tile is built.
 */
#include "presentation/screens/bags/RevealCard.h"

#include <string>

#include "app/catalogues/ClubSquad.h"
#include "app/economy/BagRules.h"
#include "app/profile/rewards/ProgressionService.h"
#include "engine/platform/Resources.h"
#include "engine/render/Texture.h"
#include "presentation/hud/rules/PointStory.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::CardCatalog;
using app::CardDefinition;
using app::CardKind;
using app::CardRarity;
using engine::menu::Style;

namespace {

// ShrinkToFit gets this as the lower limit for long names.
constexpr float SmallestName = 8.0f;

constexpr engine::Color RarityInk(CardRarity rarity) {
    if (rarity == CardRarity::Epic) return {0.78f, 0.45f, 1.0f, 1.0f};
    if (rarity == CardRarity::Rare) return {1.0f, 0.62f, 0.2f, 1.0f};
    return {0.39f, 0.73f, 0.91f, 1.0f};
}

} // namespace

// The tier decides, not the level itself. Anything below tier 2 shares the common frame, and
// everything above tier 3 the champion one.
std::string_view RevealCard::TierFrame(std::int32_t level) {
    const std::int32_t tier = CardCatalog::Tier(level);
    if (tier > 3) return "frame-champion";
    if (tier == 3) return "frame-epic";
    return tier == 2 ? "frame-rare" : "frame-common";
}

// The entry's Card must not be null, since it is dereferenced at once. The returned tile already
// belongs to the parent.
RevealCard::Element& RevealCard::Add(ApplicationShell& shell, Element& parent, const RevealEntry& entry,
                                     bool isCompact) {
    const CardDefinition& card = *entry.Card;
    const auto profile = shell.Profile();
    const bool isPlayer = card.Kind == CardKind::Player;
    Element& tile = parent.Add(".reveal-tile").SetName("reveal-card-" + card.Id).SetClass("player", isPlayer);
    Frame(tile, card, CardCatalog::Level(*profile, card.Id));
    AddFace(shell, tile, card);

    const std::string name = app::ClubSquad::CardName(*profile, card);
    auto& label = AppVisuals::Text(tile, isPlayer ? PointStory::Surname(name) : name, true);
    label.AddClass("reveal-name");
    AppVisuals::ShrinkToFit(label, SmallestName);
    AppVisuals::Text(tile, "×" + Loc::Amount(entry.Copies), true).AddClass("reveal-copies");
    // A tile carries one badge at most. A card that is new and can also be upgraded shows only
    // that it is ready.
    if (app::ProgressionService::CanUpgradeCard(*profile, card.Id))
        AppVisuals::Text(tile, Loc::T(isCompact ? "reveal.ready.short" : "reveal.ready"), true)
            .AddClass("reveal-ready");
    else if (entry.IsNew)
        AppVisuals::Text(tile, Loc::T("reveal.new"), true).AddClass("reveal-new");
    // Without converted copies the tile ends here, so a "+0" never appears.
    if (entry.Converted < 1) return tile;

    Element& converted = AppVisuals::Row(tile, "reveal-converted").SetPickable(false);
    converted.SetName("reveal-converted-" + card.Id).Add<AppArt>({}, "coin");
    // Converted counts copies, not gold: 3 copies at, say, 10 gold each would read "+30".
    AppVisuals::Text(converted, "+" + Loc::Amount(entry.Converted * app::BagRules::OverflowGoldPerCopy), true);
    return tile;
}

void RevealCard::Frame(Element& tile, const CardDefinition& card, std::int32_t level) {
    std::string_view frame = "frame-common";
    if (card.Kind == CardKind::Player)
        frame = TierFrame(level);
    else if (card.Rarity != CardRarity::Common)
        frame = card.Rarity == CardRarity::Epic ? "frame-epic" : "frame-rare";
    // If the picture can't be loaded, a plain border stands in. Its colour follows the rarity,
    // even for a player card whose frame would have followed the level.
    if (auto picture = engine::Resources::Load<engine::Texture>("UiArt/" + std::string(frame)))
        tile.Set(&Style::Picture, std::move(picture));
    else
        tile.Set(engine::menu::AllBorders, 3.0f).Set(engine::menu::AllBorderColors, RarityInk(card.Rarity));
}

void RevealCard::AddFace(ApplicationShell& shell, Element& tile, const CardDefinition& card) {
    const bool isPlayer = card.Kind == CardKind::Player;
    Element& place = isPlayer ? tile.Add(".reveal-face") : tile;
    auto& mark = place.Add<AppArt>(".reveal-mark", ShellBlocks::CardSymbol(card), RarityInk(card.Rarity));
    if (!isPlayer) return;
    shell.Blocks().FaceBackground(place, card.AthleteIndex);
    // The symbol covers for the face until the picture is there, then hides, and the condition
    // reports true. Both references point into the tile's own tree, so the check hangs on the
    // element it watches.
    place.Every(0.0, [&] {}).Until([&place, &mark] {
        const bool hasFace = place.Resolved().Picture != nullptr;
        mark.SetShown(!hasFace);
        return hasFace;
    });
}

} // namespace presentation
