/*
 * Translates catalogue entries for kits and shoes into the paint that a body is dressed in. There
 * is one path for the player's club and one for its opponents, and both end in the same call that
 * sets kit and footwear. The player's path starts from the field kit and overwrites parts of it
 * for a libero; the opponent's path picks the libero's colours first and then adds crest, motif
 * and accents in a second call.
 */
#include "presentation/imported_athlete/dressing/KitDressing.h"

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "engine/render/Texture.h"

namespace presentation {

void KitAppearance::Dress(BodyDressing& athlete, const app::KitDefinition& kit, const app::ShoeDefinition& shoe,
                          bool libero) {
    KitPaint paint{.Shirt = ToColor(kit.Shirt),
                   .Trim = ToColor(kit.Trim),
                   .Shorts = ToColor(kit.Shorts),
                   .Pattern = static_cast<std::int32_t>(kit.Pattern),
                   .Number = Number(kit),
                   .Gradient = Gradient(kit),
                   .Design = kit.Design,
                   .Accent = ToColor(kit.Accent)};
    // Replaces what differs from the field players; the design and the colour of the shorts are
    // kept from above.
    if (libero) {
        const LiberoColors colors = LiberoDesign(kit);
        paint.Shirt = colors.Shirt;
        // One colour serves as trim and accent, so the club's own two would be lost to the shorts
        // if they were not handed over separately below.
        paint.Trim = paint.Accent = colors.Trim;
        paint.Pattern = static_cast<std::int32_t>(app::KitCatalog::LiberoPattern(kit));
        paint.Number = colors.Number;
        paint.Gradient = LiberoGradient(kit);
        // The shorts stay those of the club.
        paint.ShortsTrim = std::pair(ToColor(kit.Trim), ToColor(kit.Accent));
    }
    athlete.SetKit(paint, Footwear(shoe, kit));
}

void OpponentKitAppearance::Dress(BodyDressing& body, const app::OpponentKitLook& look, bool libero) {
    using KitAppearance::ToColor;
    // Applies to motifs with a tile only. An accent at a distance of 0.5 from the shirt gives way
    // to the trim, while one at exactly 0.9 is kept.
    constexpr float MinAccentDistance = 0.9f;
    const app::OpponentKitDefinition& club = look.Identity;
    const app::ShoeDefinition& shoe = app::ShoeCatalog::ForOpponent(club.ShoeId);
    // Chosen before anything is compared, so the accent is measured against the shirt that is
    // really worn: it may be kept on the field players and replaced on the libero.
    const app::KitColor shirt = libero ? look.Libero : look.Shirt;
    const app::KitColor trim = libero ? look.LiberoTrim : look.Trim;
    // Artwork that the shirt would swallow takes the trim.
    const bool isSwallowed = app::OpponentWardrobe::TileForMotif(club.Motif) >= 0 &&
                             app::KitColor::Distance(shirt, club.Accent) < MinAccentDistance;

    // Pattern, gradient, design and accent are not named here and keep the defaults of the paint.
    body.SetKit({.Shirt = ToColor(shirt),
                 .Trim = ToColor(trim),
                 .Shorts = ToColor(look.Shorts()),
                 .Number = ToColor(libero ? look.LiberoNumber : look.Number)},
                KitAppearance::ShoeColors{ToColor(shoe.Upper), ToColor(shoe.Sole), ToColor(shoe.Band.value_or(trim)),
                                          shoe.Cut == app::ShoeCut::High ? 1.0f : 0.0f,
                                          shoe.Design >= 1 ? shoe.Pattern() : 0, shoe.Design, ToColor(shoe.Heel)});
    // The shorts get the club's accent in either case, because only the shirt was compared with
    // it.
    body.SetOpponentIdentity({.Motif = club.Motif,
                              .Crest = engine::Resources::Load<engine::Texture>("UiArt/crest-" + club.Id),
                              .Accent = ToColor(isSwallowed ? trim : club.Accent),
                              .ShortsAccent = ToColor(club.Accent)});
}

} // namespace presentation
