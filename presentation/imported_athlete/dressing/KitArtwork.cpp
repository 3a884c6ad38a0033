/*
 * Tells the materials of shirts, shorts and shoes which pictures to print and where. A design
 * number is turned into a place in two tables: one gives the picture and the areas within it, the
 * other the typeface and the positions on the jersey. The tables are found by position alone, so
 * their rows must keep the order of the design numbers. Each function also writes empty values for
 * a design without prints, because a material may still hold those of an earlier one.
 */
#include "presentation/imported_athlete/dressing/KitArtwork.h"

#include <array>
#include <optional>

#include "app/catalogues/ThemedCollections.h"
#include "engine/platform/Resources.h"

using engine::Material;
using engine::Resources;
using engine::Vec4;

namespace presentation {

namespace ShirtArtwork {

void Apply(Material& material, std::int32_t design) {
    // Design 0 and negative ones clear the picture.
    material.Set("_ShirtArt",
                 design > 0 ? Resources::Load<engine::Texture>("KitArt/shirt-" + std::to_string(design)) : nullptr);
}

} // namespace ShirtArtwork

// --- collections ------------------------------------------------------------------------------------------------

namespace SevenCollectionArtwork {
namespace {

// A row serves two neighbouring kits and one shoe, and is found by its place, not by its key. The
// key names the picture to load.
struct Atlas {
    std::string_view Key;
    /// The prints of two kits, of their shorts and of a shoe.
    std::array<Vec4, 4> Rects;
};

constexpr Atlas Atlases[] = {
    {"idol",
     {{{0.0167464f, 0.437799f, 0.4856459f, 0.5111643f},
       {0.5023923f, 0.469697f, 0.4752791f, 0.4744817f},
       {0.0135566f, 0.0414673f, 0.4051037f, 0.3931419f},
       {0.4186603f, 0.0877193f, 0.5669856f, 0.2679426f}}}},
    {"kawaii",
     {{{0.0326954f, 0.4752791f, 0.4330144f, 0.4242424f},
       {0.5358852f, 0.4968102f, 0.4362041f, 0.391547f},
       {0.0940989f, 0.0709729f, 0.3110048f, 0.3110048f},
       {0.4856459f, 0.1331738f, 0.4992026f, 0.1913876f}}}},
    {"y2k",
     {{{0.023126f, 0.523126f, 0.453748f, 0.4346093f},
       {0.5191388f, 0.5486443f, 0.4625199f, 0.3787879f},
       {0.0685805f, 0.0486443f, 0.3628389f, 0.4154705f},
       {0.5151515f, 0.1634769f, 0.469697f, 0.1913876f}}}},
    {"nocturne",
     {{{0.0079745f, 0.4880383f, 0.5007974f, 0.4425837f},
       {0.5629984f, 0.4880383f, 0.3795853f, 0.4641148f},
       {0.0901116f, 0.0414673f, 0.3102073f, 0.4282297f},
       {0.4425837f, 0.1435407f, 0.5366826f, 0.2105263f}}}},
    {"orbit",
     {{{0.046252f, 0.5326954f, 0.4513557f, 0.3787879f},
       {0.5079745f, 0.5295056f, 0.4704944f, 0.3803828f},
       {0.0374801f, 0.076555f, 0.4290271f, 0.3684211f},
       {0.4665072f, 0.0845295f, 0.5183413f, 0.284689f}}}},
    {"candy",
     {{{0.0271132f, 0.4944179f, 0.4649123f, 0.414673f},
       {0.5326954f, 0.5087719f, 0.4441786f, 0.4114833f},
       {0.1339713f, 0.0526316f, 0.2583732f, 0.3795853f},
       {0.5127592f, 0.0917065f, 0.4736842f, 0.2814992f}}}},
    {"retro92",
     {{{0.0406699f, 0.5047847f, 0.4354067f, 0.4298246f},
       {0.5350877f, 0.5191388f, 0.4202552f, 0.3787879f},
       {0.0909091f, 0.108453f, 0.3125997f, 0.3062201f},
       {0.4960128f, 0.15311f, 0.4784689f, 0.1913876f}}}},
    {"curated-animeclub",
     {{{0.015949f, 0.5f, 0.476874f, 0.4577352f},
       {0.5031898f, 0.5f, 0.4920255f, 0.4441786f},
       {0.0526316f, 0.0318979f, 0.4473684f, 0.4681021f},
       {0.5f, 0.0917065f, 0.4736842f, 0.4082935f}}}},
    {"curated-arcade",
     {{{0.0247209f, 0.5f, 0.4728868f, 0.4282297f},
       {0.5039872f, 0.5f, 0.4744817f, 0.4170654f},
       {0.039075f, 0.0470494f, 0.460925f, 0.4529506f},
       {0.5f, 0.0550239f, 0.4752791f, 0.4449761f}}}},
    {"curated-atelier",
     {{{0.0175439f, 0.5f, 0.4824561f, 0.4274322f},
       {0.5f, 0.5f, 0.4832536f, 0.4330144f},
       {0.0829346f, 0.1236045f, 0.4170654f, 0.3763955f},
       {0.5f, 0.1172249f, 0.4864434f, 0.3827751f}}}},
    {"curated-coastal",
     {{{0.0095694f, 0.5f, 0.4904306f, 0.4298246f},
       {0.5183413f, 0.5f, 0.4792663f, 0.4338118f},
       {0.039075f, 0.0757576f, 0.4401914f, 0.4242424f},
       {0.5015949f, 0.0933014f, 0.4816587f, 0.4066986f}}}},
};

// The values are indices into the two arrays below, so all three must keep the same order.
enum class Typeface { Athletic, Bold, Varsity };
using enum Typeface;
constexpr std::string_view TypefaceNames[] = {"athletic", "bold", "varsity"};
constexpr std::string_view TypefaceFonts[] = {"Fonts/BarlowCondensed-ExtraBoldItalic", "Fonts/BarlowCondensed-Bold",
                                              "Fonts/Graduate-Regular"};

// Like the usual name of a layout, but with ends that hang a little.
constexpr Vec4 HangingName{0.815f, 0.887f, 1.12f, 0.006f};
constexpr Vec4 WholeBack{0.0f, 0.26f, 1.13f, 0.285f};

/// Where things lie on a jersey: from -1 to 1 between the armholes, and from 0 at the hem to 1 at the collar.
struct Layout {
    // Has no default of its own, unlike the back number, the name and the back art, which most
    // rows leave as they are.
    Typeface Face;
    // Middle, foot and head.
    Vec4 FrontNumber;
    // Ends at 0.79, below the foot of the usual name at 0.815.
    Vec4 BackNumber{0.0f, 0.585f, 0.79f, 0.0f};
    /// Foot, head, greatest width, and how far the ends hang.
    Vec4 Name{0.815f, 0.887f, 1.12f, 0.0f};
    // Middle and half the size.
    Vec4 FrontArt;
    // Reaches from 0.26 - 0.285 = -0.025, just past the hem, up to 0.545, and so stays under the
    // foot of the back number at 0.585.
    Vec4 BackArt{0.0f, 0.26f, 1.02f, 0.285f};
};

// One arrangement for a whole group of kits; only the typeface and the art on the back differ. The
// usual back art ends at 0.352 + 0.171 = 0.523, below the number's foot at 0.555, and the larger
// one at 0.545 still clears it.
constexpr Layout Curated(Typeface face, Vec4 backArt = {0.0f, 0.352f, 0.65f, 0.171f}) {
    return {face,
            {0.36f, 0.605f, 0.731f, 0.0f},
            {0.0f, 0.555f, 0.778f, 0.0f},
            {0.823f, 0.884f, 0.82f, 0.015f},
            {-0.47f, 0.769f, 0.215f, 0.08f},
            backArt};
}

/// Designs 601 to 614, then 701 to 708.
constexpr Layout Layouts[] = {
    {.Face = Athletic, .FrontNumber = {0.35f, 0.54f, 0.725f, 0.0f}, .FrontArt = {-0.4f, 0.705f, 0.38f, 0.1f}},
    {.Face = Athletic, .FrontNumber = {0.32f, 0.54f, 0.725f, 0.0f}, .FrontArt = {-0.36f, 0.705f, 0.38f, 0.1f}},
    {.Face = Bold,
     .FrontNumber = {0.35f, 0.57f, 0.755f, 0.0f},
     .Name = HangingName,
     .FrontArt = {-0.35f, 0.705f, 0.4f, 0.1f}},
    {.Face = Bold,
     .FrontNumber = {-0.34f, 0.56f, 0.745f, 0.0f},
     .Name = HangingName,
     .FrontArt = {0.38f, 0.705f, 0.42f, 0.1f}},
    {.Face = Athletic, .FrontNumber = {0.0f, 0.59f, 0.775f, 0.0f}, .FrontArt = {0.0f, 0.265f, 0.89f, 0.27f}},
    {.Face = Athletic, .FrontNumber = {-0.38f, 0.57f, 0.755f, 0.0f}, .FrontArt = {0.1f, 0.295f, 0.85f, 0.24f}},
    {.Face = Varsity, .FrontNumber = {0.37f, 0.59f, 0.775f, 0.0f}, .FrontArt = {-0.1f, 0.285f, 0.85f, 0.25f}},
    {.Face = Varsity,
     .FrontNumber = {0.0f, 0.57f, 0.755f, 0.0f},
     .FrontArt = {-0.52f, 0.705f, 0.24f, 0.07f},
     .BackArt = {0.0f, 0.26f, 0.82f, 0.285f}},
    {.Face = Athletic, .FrontNumber = {0.37f, 0.56f, 0.745f, 0.0f}, .FrontArt = {-0.39f, 0.705f, 0.43f, 0.1f}},
    {.Face = Athletic, .FrontNumber = {-0.37f, 0.59f, 0.775f, 0.0f}, .FrontArt = {0.36f, 0.345f, 0.59f, 0.19f}},
    {.Face = Bold,
     .FrontNumber = {-0.36f, 0.59f, 0.775f, 0.0f},
     .FrontArt = {0.0f, 0.235f, 1.12f, 0.3f},
     .BackArt = {0.0f, 0.26f, 1.13f, 0.285f}},
    {.Face = Bold, .FrontNumber = {-0.35f, 0.59f, 0.775f, 0.0f}, .FrontArt = {0.36f, 0.705f, 0.38f, 0.1f}},
    {.Face = Varsity,
     .FrontNumber = {0.37f, 0.54f, 0.725f, 0.0f},
     .Name = HangingName,
     .FrontArt = {-0.4f, 0.705f, 0.34f, 0.1f}},
    {.Face = Varsity,
     .FrontNumber = {-0.36f, 0.58f, 0.765f, 0.0f},
     .Name = HangingName,
     .FrontArt = {0.4f, 0.705f, 0.37f, 0.1f}},
    Curated(Athletic),
    Curated(Athletic),
    Curated(Bold),
    Curated(Bold),
    Curated(Varsity, WholeBack),
    Curated(Varsity, WholeBack),
    Curated(Athletic),
    Curated(Athletic),
};

constexpr std::int32_t FirstSeven = 601, LastSeven = 614, LastSevenShoe = 607;
constexpr std::int32_t FirstCurated = 701, LastCurated = 708, LastCuratedShoe = 704;
// 14 kits and 7 shoes: how many places the first group takes in the tables, and thus where the
// second group begins.
constexpr std::int32_t SevenKits = LastSeven - FirstSeven + 1, SevenShoes = LastSevenShoe - FirstSeven + 1;

/// Place in `Layouts`.
std::optional<std::size_t> KitIndex(std::int32_t design) {
    if (design >= FirstSeven && design <= LastSeven) return design - FirstSeven;
    // The second group follows the first without a gap: 701 is at 14 and 708 at 21, the last row.
    if (design >= FirstCurated && design <= LastCurated) return design - FirstCurated + SevenKits;
    return std::nullopt;
}

/// Place in `Atlases`.
std::optional<std::size_t> AtlasOf(std::int32_t design, bool shoe) {
    if (!shoe) {
        const auto kit = KitIndex(design);
        // Two kits in a row share a picture: 601 and 602 give 0, 613 and 614 give 6, 701 gives 14
        // / 2 = 7 and 708 gives 21 / 2 = 10.
        return kit ? std::optional(*kit / 2) : std::nullopt;
    }
    if (design >= FirstSeven && design <= LastSevenShoe) return design - FirstSeven;
    // Shoes have one picture each, so their numbers are not halved: 607 is at 6, 701 at 7 and 704
    // at 10. Kits 608 to 614 and 705 to 708 have no shoe of the same number.
    if (design >= FirstCurated && design <= LastCuratedShoe) return design - FirstCurated + SevenShoes;
    return std::nullopt;
}

} // namespace

std::shared_ptr<engine::Texture> Texture(std::string_view key) {
    return Resources::Load<engine::Texture>("SevenCollectionArt/" + std::string(key));
}

std::string_view FontFor(std::int32_t design) {
    const auto kit = KitIndex(design);
    // A design without a layout still gets a font, the bold one, so a name can be printed on any
    // shirt.
    return TypefaceFonts[static_cast<std::size_t>(kit ? Layouts[*kit].Face : Bold)];
}

void Apply(Material& material, std::int32_t design, bool shoe) {
    static const engine::PropertyId Rects[] = {"_CollectionArtRect0", "_CollectionArtRect1", "_CollectionArtRect2",
                                               "_CollectionArtRect3"};
    // Shaders without this property are left untouched. Where it exists, it doubles as the switch
    // that is written below.
    if (!material.Has("_CollectionArtReady")) return;
    const auto index = AtlasOf(design, shoe);
    const Atlas* atlas = index ? &Atlases[*index] : nullptr;
    const auto picture = atlas ? Texture(atlas->Key) : nullptr;
    // Stays off when the picture fails to load, even for a design that has a row in the table.
    material.Set("_CollectionArtReady", picture ? 1.0f : 0.0f);
    material.Set("_CollectionArt", picture);
    // All four areas are written whichever garment this is; without a row they become empty.
    for (std::size_t i = 0; i < std::size(Rects); ++i) material.Set(Rects[i], atlas ? atlas->Rects[i] : Vec4{});
    // The rest concerns numbers, names and art on a jersey, which a shoe has not.
    if (shoe) return;

    // Every field is spelled out, since those left away would take the defaults of a layout
    // instead of being empty.
    constexpr Layout Nothing{Bold, {}, {}, {}, {}, {}};
    // A row was found and this is no shoe, so the design has a kit index and reading it cannot
    // fail. For another design the reference is bound to the empty layout, which lives until the
    // end of the function.
    const Layout& layout = atlas ? Layouts[*KitIndex(design)] : Nothing;
    const std::string digits =
        "SevenCollectionArt/digits-" + std::string(TypefaceNames[static_cast<std::size_t>(layout.Face)]);
    // Depends on the design and not on the picture: digits are set even where the prints failed to
    // load.
    material.Set("_CollectionDigits", atlas ? Resources::Load<engine::Texture>(digits) : nullptr);
    material.Set("_CollectionNumberFront", layout.FrontNumber);
    material.Set("_CollectionNumberBack", layout.BackNumber);
    material.Set("_CollectionNameBack", layout.Name);
    material.Set("_CollectionFrontArt", layout.FrontArt);
    material.Set("_CollectionBackArt", layout.BackArt);
}

} // namespace SevenCollectionArtwork

// --- halloween --------------------------------------------------------------------------------------------------

void HalloweenArtwork::Apply(Material& material, std::int32_t design, bool shoe) {
    constexpr std::int32_t ShoeDesign = 1101;
    if (!material.Has("_HalloweenArtReady")) return;
    // Shoes know a single design here, while the catalogue decides which kits belong.
    const bool isPrinted = shoe ? design == ShoeDesign : app::HalloweenCollection::IsKit(design);
    const auto prints = isPrinted ? Resources::Load<engine::Texture>("HalloweenArt/prints") : nullptr;
    // As with the collections, the flag follows the loaded picture and not the design, so a
    // missing file leaves the prints switched off.
    material.Set("_HalloweenArtReady", prints ? 1.0f : 0.0f);
    material.Set("_HalloweenArt", prints);
    // Asked for separately, as a material can take the prints without having a place for digits.
    if (material.Has("_HalloweenDigits"))
        material.Set("_HalloweenDigits", isPrinted ? Resources::Load<engine::Texture>("HalloweenArt/digits") : nullptr);
}

} // namespace presentation
