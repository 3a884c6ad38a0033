/*
 * Picks the shader keywords that match the values already written to a garment's material. The
 * design number is looked up in a table of ranges, one for shirts and shorts and one for shoes,
 * and the keyword found is switched on while the others of that table are switched off. A material
 * can therefore change its design without keeping an earlier keyword. Values must be written
 * first, since the choice is read back from the material.
 */
#include "presentation/imported_athlete/dressing/KitShaderVariant.h"

#include <algorithm>
#include <span>

namespace presentation::KitShaderVariant {
namespace {

struct ArtworkOf {
    /// Designs lie between these, without them.
    float From, To;
    // May occur in more than one row, where separate ranges share their artwork.
    std::string_view Keyword;
};

constexpr std::string_view OpponentArtwork = "BRIMVALE_KIT_OPPONENT";
constexpr float AnyOther = 1e9f;

// The first row that fits wins, so the open range must stay last. 605 finds the row from 600.5 to
// 614.5, 650 falls through to the last one, and 0 finds none.
constexpr ArtworkOf VolleyArtwork[] = {
    {700.5f, 708.5f, "BRIMVALE_KIT_CURATED"}, {1100.5f, 1102.5f, "BRIMVALE_KIT_HALLOWEEN"},
    {600.5f, 614.5f, "BRIMVALE_KIT_SEVEN"},   {500.5f, 502.5f, "BRIMVALE_KIT_SAFARI"},
    {400.5f, 406.5f, "BRIMVALE_KIT_ANIME"},   {300.5f, 304.5f, "BRIMVALE_KIT_MASCOT"},
    {100.5f, 110.5f, "BRIMVALE_KIT_TREND"},   {0.5f, AnyOther, "BRIMVALE_KIT_DESIGN"},
};

constexpr ArtworkOf ShoeArtwork[] = {
    {1100.5f, 1101.5f, "BRIMVALE_SHOE_HALLOWEEN"}, {800.5f, 801.5f, "BRIMVALE_SHOE_THUNDER"},
    {801.5f, 819.5f, "BRIMVALE_SHOE_RIVAL"},       {600.5f, 607.5f, "BRIMVALE_SHOE_SEVEN"},
    {700.5f, 704.5f, "BRIMVALE_SHOE_SEVEN"},       {500.5f, 502.5f, "BRIMVALE_SHOE_SAFARI"},
    {400.5f, 406.5f, "BRIMVALE_SHOE_ANIME"},       {200.5f, 210.5f, "BRIMVALE_SHOE_DROP"},
    {0.5f, AnyOther, "BRIMVALE_SHOE_DESIGN"},
};

std::string_view KeywordIn(std::span<const ArtworkOf> rows, float collection) {
    // Designs are whole numbers kept as floats, and the bounds lie halfway between them, so a
    // small rounding error changes nothing.
    const auto found =
        std::ranges::find_if(rows, [&](const auto& row) { return collection > row.From && collection < row.To; });
    return found == rows.end() ? std::string_view{} : found->Keyword;
}

void Choose(engine::Material& material, std::span<const ArtworkOf> rows, std::string_view chosen) {
    material.Switch(OpponentArtwork, chosen == OpponentArtwork);
    // Compares keywords and not rows: with two rows of one keyword, the second would otherwise
    // switch off what the first had switched on.
    for (const ArtworkOf& row : rows) material.Switch(row.Keyword, row.Keyword == chosen);
}

} // namespace

std::string_view VolleyKitKeyword(float collection, float opponent) {
    return opponent > 0.5f ? OpponentArtwork : KeywordIn(VolleyArtwork, collection);
}

std::string_view FabKitKeyword(float collection, float opponent, float shoe) {
    // Asked first, so an opponent's shoes show their own design. Other garments of this shader get
    // no artwork from a design number, only the opponent's.
    if (shoe > 0.5f) return KeywordIn(ShoeArtwork, collection);
    return opponent > 0.5f ? OpponentArtwork : std::string_view{};
}

void Apply(engine::Material& material) {
    if (!material.Shader()) return;
    const std::string& shader = material.Shader()->Name();
    const float collection = material.Float("_CollectionDesign"), opponent = material.Float("_OpponentDesign");
    if (shader == VolleyKitShader) {
        Choose(material, VolleyArtwork, VolleyKitKeyword(collection, opponent));
    } else if (shader == FabKitShader) {
        const float shoe = material.Float("_Shoe");
        Choose(material, ShoeArtwork, FabKitKeyword(collection, opponent, shoe));
        material.Switch("BRIMVALE_SHOE", shoe > 0.5f);
    }
}

void ApplyShirt(engine::Material& material, bool isShirt) {
    material.Switch("BRIMVALE_SHIRT", isShirt);
    // Counts for shirts alone: either a pattern number of at least 1 or a gradient whose alpha is
    // above one half.
    material.Switch("BRIMVALE_KIT_PATTERN",
                    isShirt && (material.Float("_Pattern") > 0.5f || material.ColorOf("_Gradient").A > 0.5f));
}

} // namespace presentation::KitShaderVariant
