/*
 * Builds the tiles that stand for cards: players' cards as plain pictures for the caller to place,
 * team cards as keys that open their sheet. Both read level and copies from the profile, choose a
 * frame, and then share AddProgress for the level and the bar and AddNews for the sign that an
 * upgrade can be had. A card without a stack counts as level 0 and is shown as missing. The key
 * names made here are also used by CardSheet to bring the focus back.
 */
#include "presentation/screens/club/ClubCards.h"

#include "app/catalogues/ClubSquad.h"
#include "app/profile/rewards/ProgressionService.h"
#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "engine/platform/Resources.h"
#include "engine/render/Texture.h"
#include "presentation/hud/rules/PointStory.h"
#include "presentation/screens/bags/FreshCopies.h"
#include "presentation/screens/bags/RevealCard.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::CardCatalog;
using app::CardDefinition;
using app::CardKind;
using app::CardStackData;
using engine::menu::Percent;
using engine::menu::Style;

namespace {

constexpr float MissingArtOpacity = 0.4f;
constexpr float GridPlateName = 14.0f, HeroPlateName = 20.0f, SmallestPlateName = 7.0f;

/// A card that tops out early shows by its frame which third of its levels it has reached.
std::string_view FrameByThird(int level, int top) {
    // Multiplying instead of dividing keeps the thirds exact in whole numbers. With a top of 10,
    // levels up to 3 are common, 4 to 6 rare (12 > 10, but 18 is not above 20), and from 7 on epic
    // (21 > 20).
    if (3 * level > 2 * top) return "frame-epic";
    return 3 * level > top ? "frame-rare" : "frame-common";
}

void ShowFrame(engine::menu::Element& tile, std::string_view frame) {
    // When the picture does not load, the tile keeps whatever its style gives it.
    if (auto picture = engine::Resources::Load<engine::Texture>("UiArt/" + std::string(frame)))
        tile.Set(&Style::Picture, std::move(picture));
}

} // namespace

// Players are numbered from 1 here, so athlete 0 becomes open-athlete-1. CardSheet::Step tests for
// both prefixes before it moves the focus, so they must be changed there as well.
std::string ClubCards::KeyName(const CardDefinition& card) {
    return card.Kind == CardKind::Player ? "open-athlete-" + std::to_string(card.AthleteIndex + 1)
                                         : "open-card-" + card.Id;
}
// The name of the role is part of the text key, here and in RoleName, so a new role needs both
// texts.
std::string ClubCards::RoleTag(gameplay::Role role) { return Loc::T("role.short." + std::string(base::NameOf(role))); }
std::string ClubCards::RoleName(gameplay::Role role) {
    return Loc::T("bag.card.role." + std::string(base::NameOf(role)));
}

// `athlete` must have a card in the catalogue and a place in the roster, as neither lookup has a
// fallback. The tile cannot be picked, so a caller that wants a key puts it inside one.
ClubCards::Element& ClubCards::PlayerCard(Element& parent, int athlete, Size size, bool nameless) {
    const auto profile = Shell.Profile();
    const CardDefinition& card = *CardCatalog::Find(CardCatalog::PlayerId(athlete));
    const CardStackData* const stack = CardCatalog::FindStack(*profile, card.Id);
    const int level = stack ? stack->Level : 0;
    const gameplay::TeamRoster squad = app::ClubSquad::PlayerClub(*profile);
    const gameplay::RosterAthlete& player = squad.Athletes().at(static_cast<std::size_t>(athlete));

    Element& tile = parent.Add(".player-card").SetPickable(false);
    tile.AddClass(size == Size::Grid ? "grid" : "hero").SetClass("missing", level == 0);
    ShowFrame(tile, RevealCard::TierFrame(level));
    Element& face = tile.Add(".player-card-face").SetPickable(false);
    Ui.FaceBackground(face, athlete);
    Element& plate = face.Add(".player-card-plate").SetPickable(false);
    // The name is built even for a nameless card and only hidden. It shrinks to stay on one line,
    // from 14 in the grid or 20 on the hero down to 7.
    AppVisuals::FitOneLine(AppVisuals::Text(plate, PointStory::Surname(player.Name), true),
                           size == Size::Grid ? GridPlateName : HeroPlateName, SmallestPlateName)
        .AddClass("player-card-name")
        .SetShown(!nameless);
    AddProgress(tile, plate, card, stack, CardCatalog::AtTop(*profile, card, level));
    AppVisuals::Text(tile, RoleTag(player.Role), true).AddClass("player-card-role");
    if (size == Size::Grid) Shell.Of<FreshCopies>().FreshCopiesTag(tile, card.Id);
    AddNews(tile, card);
    return tile;
}

void ClubCards::TeamCard(Element& grid, const CardDefinition& card) {
    const auto profile = Shell.Profile();
    const CardStackData* const stack = CardCatalog::FindStack(*profile, card.Id);
    const int level = stack ? stack->Level : 0;
    // The cell and the key inside it have names of their own: the cell goes by the card's id, the
    // key by KeyName, which the focus looks for. The handler copies the id so as not to depend on
    // `card`.
    Element& key = Ui.Button(grid.Add(".player-grid-cell").SetName("card-" + card.Id), ".player-card-button", {},
                             [this, id = card.Id] { Shell.OpenSheet("Card", id); })
                       .SetName(KeyName(card));

    Element& tile = key.Add(".player-card.grid.team").SetPickable(false).SetClass("missing", level == 0);
    ShowFrame(tile, FrameByThird(level, card.MaxLevel));
    Element& face = tile.Add(".player-card-face").SetPickable(false);
    face.Add<AppArt>(".team-card-art", "nav-card-" + std::string(ShellBlocks::CardSymbol(card)))
        .Set(&Style::Opacity, level > 0 ? 1.0f : MissingArtOpacity);
    Element& plate = face.Add(".player-card-plate").SetPickable(false);
    // Tactics cards share one plate text; the others are named by their track.
    const std::string_view what = card.Kind == CardKind::TeamTactics ? "tactics" : base::NameOf(card.Track);
    AppVisuals::FitOneLine(AppVisuals::Text(plate, Loc::T("card.plate." + std::string(what)), true), GridPlateName,
                           SmallestPlateName)
        .AddClass("player-card-name");
    // Team cards are measured against their own highest level, as on their sheet, while players'
    // cards ask CardCatalog::AtTop with the profile.
    AddProgress(tile, plate, card, stack, level >= card.MaxLevel);
    Shell.Of<FreshCopies>().FreshCopiesTag(tile, card.Id);
    AddNews(tile, card);
}

void ClubCards::AddProgress(Element& tile, Element& plate, const CardDefinition& card, const CardStackData* stack,
                            bool isAtTop) {
    // The bar is left out for a card not found yet and for one at its top, which has no next level
    // to ask the copies of. With 3 of 8 copies it fills to 37.5 percent, and extra copies do not
    // take it past 100.
    if (stack && stack->Level > 0 && !isAtTop) {
        const auto needed = static_cast<float>(CardCatalog::CopiesForLevel(card, stack->Level + 1));
        plate.Add(".player-card-hair")
            .Add(".fill")
            .Set(&Style::Width, Percent(100.0f * base::Clamp01(static_cast<float>(stack->Copies) / needed)));
    }
    const int level = stack ? stack->Level : 0;
    // Level 0 is shown as a question mark. The champion look is for players above the skill
    // maximum only, so a team card does not get it at any level.
    AppVisuals::Text(tile, level > 0 ? std::to_string(level) : "?", true)
        .AddClass("player-card-level")
        .SetClass("champion", card.Kind == CardKind::Player && level > CardCatalog::SkillMaxLevel);
}

// Both kinds of tile call this last, so the sign is added after the tile's other parts. It asks
// the progression rules, so tile and upgrade need not each work out when a card is ready.
void ClubCards::AddNews(Element& tile, const CardDefinition& card) {
    if (!app::ProgressionService::CanUpgradeCard(*Shell.Profile(), card.Id)) return;
    tile.AddClass("ready");
    tile.Add(".badge-pip").SetName("ready-" + card.Id).SetPickable(false).Add<AppArt>({}, "upgrade");
}

} // namespace presentation
