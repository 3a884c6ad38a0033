/*
 * Holds the club's kits in one list and answers what an id means, what a profile owns and what the
 * libero wears. OwnKits declares the rows outside the themed collections; All joins them with
 * those collections into a list of pointers, built once, that Find and OfSet search. Resolve falls
 * back to the first entry, so the first row of OwnKits has to stay the default kit. The libero's
 * design, gradient and pattern are worked out from a finished KitDefinition alone.
 */
#include "app/catalogues/KitCatalog.h"

#include <algorithm>
#include <iterator>

#include "app/catalogues/ThemedCollections.h"
#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"
#include "base/Errors.h"

namespace app {

std::vector<KitDefinition> KitCatalog::OwnKits() {
    using enum KitSource;
    using enum KitPattern;
    using enum KitSet;
    // An empty optional fills a column so that a row can reach a later one: "harbor" skips number,
    // gradient and opposing libero to set its own libero.
    constexpr std::optional<KitColor> Auto;
    // The rows read leagues 0 to 2 without a check, so at least three names must exist.
    // "midnight", "forest" and "champion" follow the same order as ChapterKitId; change both
    // together.
    const std::vector<std::string>& leagues = CareerCatalog::ChapterNames();
    // Shirt, trim, shorts, number, gradient, the opposing libero's shirt, the own libero's.
    const KitDeclaration rows[] = {
        {"harbor", "Harbor", Start, "", None, Club, Cobalt, Chalk, Navy, Auto, Auto, Auto, LiberoDefault},
        {"away", "Away", Start, "", None, Club, Chalk, Cobalt, Navy, Auto, Auto, OpponentLiberoDark},
        {"midnight", "Midnight", ChapterTrophy, "Win the " + leagues[0], None, Club, Navy, Mint, Indigo},
        {"forest", "Forest", ChapterTrophy, "Win the " + leagues[1], None, Club, Green, Mint, Navy},
        {"champion", "Champion", ChapterTrophy, "Win the " + leagues[2], None, Club, Violet, Sky, Navy},
        {"unbeaten", "Unbeaten", Milestone, "Win a league without ever losing in it", ChestBand, Club, Mint, Navy, Navy,
         Amber},
        {"century", "Century", Milestone, "Win " + std::to_string(CenturyWins) + " matches", Hoops, Club, Indigo, Sky,
         Navy, Amber},
        {"shutout", "Shutout", Milestone, "Legacy milestone", Sash, Club, Sky, Violet, Navy, Amber},
        {"crown", "Crown", Milestone, "Win the " + leagues[2] + " again", Sash, Club, Navy, Gold, Indigo, Chalk},
        {"supporter", "Supporter", Purchase, "", None, Club, Teal, Chalk, Navy},
        {"quay", "Quay", Shop, "Buy in the Store", Placket, Club, Cobalt, Navy, Navy},
        {"ridge", "Ridge", Shop, "Buy the Revival set", ShoulderYoke, Revival, Green, Mint, Navy, Amber},
        {"split", "Split", Shop, "Buy the Revival set", Halves, Revival, Violet, Chalk, Navy, Amber},
        {"neon-pulse", "Pulse", Shop, "Buy the Neon set", SidePanels, Neon, Ink, Magenta, Violet, Chalk, Magenta},
        {"neon-wire", "Wire", Shop, "Buy the Revival set", Placket, Revival, Magenta, Ink, Navy, Chalk, Ink},
        {"retro-hoops", "Sideline", Shop, "Buy the Retro set", Hoops, Retro, Teal, Chalk, Navy, Amber},
        {"retro-block", "Halftime", Shop, "Buy the Retro set", Halves, Retro, Green, Mint, Navy, Amber},
        {"beach-surf", "Shorebreak", Shop, "Buy the Revival set", ChestBand, Revival, Aqua, Chalk, Teal, Ink, Chalk},
        {"beach-palm", "Palms", Shop, "Buy the Beach set", ShoulderYoke, Beach, Palm, Chalk, Navy, Ink},
        {"samurai-sash", "Ronin", Shop, "Buy the Samurai set", Sash, Samurai, Indigo, Chalk, Ink, Amber},
        {"samurai-mon", "Crest", Shop, "Buy the Samurai set", ChestBand, Samurai, Ink, Chalk, Teal, Amber},
        {"cyber-mesh", "Mesh", Shop, "Buy the Cyber set", ShoulderYoke, Cyber, Violet, Aqua, Ink, Chalk, Aqua},
        {"cyber-node", "Node", Shop, "Buy the Revival set", ChestBand, Revival, Cobalt, Mint, Ink, Navy, Mint},
        {"street-court", "Blacktop", Shop, "Buy the Street set", Halves, Street, Chalk, Ink, Ink, Magenta, Auto,
         OpponentLiberoDark},
        {"street-block", "Crosstown", Shop, "Buy the Street set", SidePanels, Street, Cobalt, Chalk, Navy, Navy},
        {"velocity-arrow", "Arrow", Shop, "Buy the Velocity set", Chevron, Velocity, Cobalt, Chalk, Navy, Amber, Navy},
        {"velocity-slipstream", "Slipstream", Shop, "Buy the Velocity set", SpeedStripes, Velocity, Ink, Aqua, Violet,
         Chalk, Violet},
        {"heritage-weave", "Weave", Shop, "Buy the Heritage set", Zigzag, Heritage, Teal, Chalk, Navy, Ink},
        {"heritage-pinline", "Pinline", Shop, "Buy the Heritage set", Pinstripe, Heritage, Navy, Mint,
         KitColor{0.13f, 0.30f, 0.46f}, Amber},
        {"pixel-halftone", "Halftone", Shop, "Buy the Pixel set", Halftone, Pixel, Violet, Magenta, Ink, Chalk},
        {"pixel-shard", "Shard", Shop, "Buy the Pixel set", Blade, Pixel, Chalk, Cobalt, Navy, Navy, Sky,
         OpponentLiberoDark},
    };
    // The iterator pair builds a KitDefinition from each row, which its explicit constructor
    // permits. That constructor also fills in what a row leaves out.
    return {std::begin(rows), std::end(rows)};
}

const std::vector<const KitDefinition*>& KitCatalog::All() {
    // Both statics last until the program ends and are not changed once built, so the addresses
    // taken below stay valid. The own kits have to come first, since the lambda reads them.
    static const std::vector<KitDefinition> own = OwnKits();
    static const std::vector<const KitDefinition*> all = [] {
        std::vector<const KitDefinition*> kits;
        // This is the catalogue's order. If two parts declared the same id, Find would return the
        // kit of the earlier part.
        for (const auto* part : {&own, &DesignCollection::Kits(), &TrendCollection::Kits(), &MascotCollection::Kits(),
                                 &AnimeCollection::Kits(), &SafariCollection::Kits(), &HalloweenCollection::Kits(),
                                 &SevenCollections::Kits()})
            for (const KitDefinition& kit : *part) kits.push_back(&kit);
        return kits;
    }();
    return all;
}

const KitDefinition* KitCatalog::Find(std::string_view id) {
    const auto found = std::find_if(All().begin(), All().end(), [&](const auto* kit) { return kit->Id == id; });
    return found == All().end() ? nullptr : *found;
}

const KitDefinition& KitCatalog::Resolve(std::string_view id) {
    const KitDefinition* kit = Find(id);
    return kit ? *kit : *All().front();
}

std::vector<const KitDefinition*> KitCatalog::OfSet(KitSet set) {
    std::vector<const KitDefinition*> kits;
    // Set is the one that KitDefinition settled on through SetForKit, which takes the row's set
    // only as an input. The result keeps the catalogue's order and is empty for a set without
    // kits.
    std::copy_if(All().begin(), All().end(), std::back_inserter(kits),
                 [&](const auto* kit) { return kit->Set == set; });
    return kits;
}

bool KitCatalog::Owns(const ProfileData& profile, std::string_view kitId) {
    const KitDefinition* kit = Find(kitId);
    // An id without a kit is not owned, even when the profile lists it.
    if (!kit) return false;
    const auto& owned = profile.OwnedKitIds;
    // Only Purchase kits need no entry in the profile. A Start kit such as "harbor" counts as
    // owned only when OwnedKitIds lists it.
    return kit->Source == KitSource::Purchase || std::find(owned.begin(), owned.end(), kitId) != owned.end();
}

std::string KitCatalog::ResolvePresentation(std::string_view requested) { return Resolve(requested).Id; }

std::string_view KitCatalog::ChapterKitId(std::int32_t chapter) {
    // The views point at literals, so they outlive the call. A chapter outside 0 to 2 throws
    // instead of falling back to the default kit.
    switch (chapter) {
        case 0:
            return "midnight";
        case 1:
            return "forest";
        case 2:
            return "champion";
        default:
            throw base::ArgumentOutOfRangeError("chapter");
    }
}

// Against "away" this is OpponentLiberoDark; against "midnight", which declares none, it is the
// default. An unknown id counts as "harbor".
KitColor KitCatalog::OpponentLibero(std::string_view userKitId) {
    return Resolve(userKitId).OpponentLiberoOverride.value_or(OpponentLiberoDefault);
}

KitCatalog::LiberoColours KitCatalog::LiberoDesign(const KitDefinition& kit) {
    // The number has to stand out from the shoulders first: they have the kit's shirt colour under
    // a gradient, else the libero's.
    const KitColor shoulder = LiberoGradient(kit).value_or(kit.Libero);
    const bool isPlain = kit.Design == 0 && kit.Pattern == KitPattern::None && !kit.Gradient;
    // An ink that contrasts with the shoulders comes before any that does not.
    const auto score = [&](KitColor ink) {
        // Distances do not exceed 3, so adding 10 ranks an ink that reaches 1.2 above those that
        // do not. Below 1.2 the larger distance still wins, so there is a choice even when no ink
        // is good. On a plain shirt only the shoulders count; otherwise the nearest of shoulders,
        // trim and shirt does.
        const float fromShoulder = KitColor::Distance(ink, shoulder);
        if (fromShoulder < MinNumberContrast) return fromShoulder;
        if (isPlain) return fromShoulder + 10.0f;
        return std::min(
                   {fromShoulder, KitColor::Distance(ink, kit.LiberoTrim()), KitColor::Distance(ink, kit.Libero)}) +
               10.0f;
    };
    // A tie keeps the earlier ink, and a kit without a number colour just tries Chalk again. For a
    // plain shirt in LiberoDefault and no number colour, Chalk scores about 11.26, Navy 12.01 and
    // Ink 12.04, so Ink is chosen.
    KitColor best = Chalk;
    for (const KitColor ink : {Navy, Ink, kit.Number.value_or(Chalk)})
        if (score(ink) > score(best)) best = ink;
    return {kit.Libero, kit.LiberoTrim(), best};
}

// The gradient's own colour is not used, because the libero wears the colours swapped:
// "neon-pulse" has a Magenta gradient, but its libero gets Ink shoulders.
std::optional<KitColor> KitCatalog::LiberoGradient(const KitDefinition& kit) {
    return kit.Gradient ? std::optional(kit.Shirt) : std::nullopt;
}

KitPattern KitCatalog::LiberoPattern(const KitDefinition& kit) {
    // The libero of "century" wears ChestBand in place of Hoops and that of "split" SidePanels in
    // place of Halves, while "crown" keeps its Sash.
    switch (kit.Pattern) {
        case KitPattern::Hoops:
            return KitPattern::ChestBand;
        case KitPattern::Halves:
            return KitPattern::SidePanels;
        default:
            return kit.Pattern;
    }
}

} // namespace app
