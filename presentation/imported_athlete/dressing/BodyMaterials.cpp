/*
 * Builds the material lists for the skin, hair and eyes of a body, using its appearance number for
 * the colours and its build for the pictures. `PartOf` sorts a part by name, and the caller uses
 * the answer to choose between `Skin`, `Hair` and `Eyes`. All three work on copies, so the source
 * materials can be shared between bodies.
 */
#include "presentation/imported_athlete/dressing/BodyMaterials.h"

#include <algorithm>

#include "engine/render/Texture.h"
#include "presentation/imported_athlete/dressing/BodyTraits.h"

using engine::Material;
using engine::Texture;

namespace presentation::BodyMaterials {
namespace {

/// A picture of skin or hair.
std::shared_ptr<Texture> SkinMap(const std::string& kind) {
    return engine::Resources::Load<Texture>("Athlete/T_Athlete" + kind);
}

const List& SourcesOf(const ImportedBody& body, const engine::SkinnedMeshRenderer& part) {
    // The library's materials take the place of the part's own whenever it has some.
    return body.Library->Materials.empty() ? part.Materials : body.Library->Materials;
}

template <typename Change>
List Copies(const List& materials, const Change& change) {
    List copies;
    for (const auto& material : materials) change(*copies.emplace_back(material->Copy()));
    return copies;
}

bool Has(std::string_view text, std::string_view word) { return text.find(word) != text.npos; }

/// Long locks have another picture than short ones.
bool IsLong(const ImportedBody& body, std::string_view part, const Material& material) {
    // Eyebrows follow the sex of the body. For hair, a number in the material's name decides
    // before the part's name is looked at, so a `Hair_1` material stays short even on a part that
    // ends in `Hair_Long`.
    if (PartOf(part) == Part::Eyebrows) return body.Female;
    if (Has(material.Name, "Hair_1") || Has(material.Name, "Hair_2")) return Has(material.Name, "Hair_2");
    return Has(part, "Hair_Bob") || Has(part, "Hair_Buns") || Has(part, "Ponytail_2") || part.ends_with("Hair_Long");
}

} // namespace

Part PartOf(std::string_view name) {
    // Brows must be tested first, as "Eyebrow" also contains "Eye". Lashes are kept out of the
    // eyes and end up as skin, and case matters in all these tests.
    if (Has(name, "brow")) return Part::Eyebrows;
    if (name.starts_with("Roster hair")) return Part::Hair;
    return Has(name, "Eye") && !Has(name, "lash") ? Part::Eyes : Part::Skin;
}

List Hair(const ImportedBody& body, const engine::SkinnedMeshRenderer& part) {
    constexpr float BrowShade = 0.8f;
    const std::string& name = part.Owner().Name;
    const bool isBrow = PartOf(name) == Part::Eyebrows;
    return Copies(part.Materials, [&](Material& hair) {
        // Long hair falls back to the short set if its detail picture cannot be loaded, so detail
        // and normal come from the same set.
        const bool isLong = IsLong(body, name, hair) && SkinMap("Hair2_Detail");
        const std::string set = isLong ? "Hair2" : "Hair";
        hair.SetColor(BodyTraits::HairTone(body.Order.Appearance).Scaled(isBrow ? BrowShade : 1.0f));
        hair.Set("_HairDetail", SkinMap(set + "_Detail"));
        hair.Set("_HairNormal", SkinMap(set + "_Normal"));
    });
}

List Eyes(const ImportedBody& body, const engine::SkinnedMeshRenderer& part) {
    return Copies(part.Materials, [&](Material& eye) { eye.Set("_Iris", BodyTraits::Iris(body.Order.Appearance)); });
}

List Skin(const ImportedBody& body, const engine::SkinnedMeshRenderer& part, float wrist) {
    const std::int32_t appearance = body.Order.Appearance;
    // A strong woman gets "SkinStrongFemale", which `SkinMap` turns into
    // "Athlete/T_AthleteSkinStrongFemale_Detail" and its two companions.
    const std::string kind = std::string(body.Strong ? "SkinStrong" : "Skin") + (body.Female ? "Female" : "");
    return Copies(SourcesOf(body, part), [&](Material& skin) {
        skin.Set("_Skin", BodyTraits::SkinTone(appearance));
        skin.Set("_PadColor", BodyTraits::GearColor(appearance));
        skin.Set("_GearColor", BodyTraits::GearColor(appearance));
        skin.Set("_Gear", static_cast<float>(BodyTraits::GearOf(appearance)));
        skin.Set("_Wrist", wrist);
        // This leaves only the current material; the next is still handled. Colours, gear and
        // wrist are already set, so a reduced body lacks just the detail pictures.
        if (body.Order.Reduced || skin.Float("_Knee") <= 0.0f) return;
        skin.Set("_SkinDetail", SkinMap(kind + "_Detail"));
        skin.Set("_SkinNormal", SkinMap(kind + "_Normal"));
        skin.Set("_SkinRough", SkinMap(kind + "_Roughness"));
    });
}

} // namespace presentation::BodyMaterials
