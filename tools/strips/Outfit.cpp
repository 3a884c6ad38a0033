/*
 * Dresses a body by hanging named model parts on its existing bones and colouring them from the
 * outfit and its Appearance number. Dress puts on the head and hair, then the garments, then the
 * skin. The garments' extents are kept on the way, because the last step uses them to cut away
 * skin that cloth hides.
 */
#include "tools/strips/Outfit.h"

#include <algorithm>

#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Node.h"

using namespace engine;

namespace {

// The tables have 6, 4, 2 and 3 entries, so one number mixes them differently: Appearance 7 takes
// skin 1, hair 3, iris 1 and gear 1. The whole mix repeats after 12.
constexpr Color SkinTones[] = {{0.79f, 0.54f, 0.36f}, {0.48f, 0.28f, 0.18f}, {0.92f, 0.72f, 0.53f},
                               {0.64f, 0.40f, 0.27f}, {0.36f, 0.21f, 0.14f}, {0.84f, 0.62f, 0.43f}};
constexpr Color HairTones[] = {
    {0.045f, 0.033f, 0.027f}, {0.16f, 0.075f, 0.035f}, {0.34f, 0.19f, 0.075f}, {0.12f, 0.10f, 0.085f}};
constexpr Color Irises[] = {{0.25f, 0.16f, 0.10f}, {0.16f, 0.28f, 0.36f}};
constexpr Color Gear[] = {{0.07f, 0.08f, 0.10f}, {0.84f, 0.85f, 0.86f}, {0.07f, 0.08f, 0.10f}};
constexpr Color Sock{0.84f, 0.86f, 0.90f}, Upper{0.94f, 0.95f, 0.97f}, Sole{0.86f, 0.86f, 0.84f};

template <typename List>
const auto& Pick(const List& list, int appearance) {
    // The cast comes before the remainder, so even a negative number gives an index within the
    // list. The list must not be empty.
    return list[static_cast<std::size_t>(appearance) % std::size(list)];
}

/// A part of a model on the body's own bones, in the place of any that has its name.
SkinnedMeshRenderer& Wear(Node& body, const Model& model, const std::string& name) {
    const Model::Part& part = *model.Find(name);
    if (Node* old = body.Find(name)) old->Destroy();
    auto& worn = Node::Create(name, &body).Add<SkinnedMeshRenderer>();
    worn.Mesh = part.Mesh;
    // A copy, so that the colours set for this body do not reach others that wear the same model.
    worn.SetMaterial(part.Materials.front()->Copy());
    // Bones are matched by name but must keep the part's order, since the mesh's weights refer to
    // them by position.
    for (const std::size_t bone : part.Bones) worn.Bones.emplace_back(*body.Find(model.Parts[bone].Name));
    worn.RootBone = body.Find(model.Parts[part.RootBone].Name);
    worn.LocalBounds = part.Room;
    return worn;
}

struct Garment {
    std::string Name;
    /// With which the names of its pictures begin.
    std::string Stem;
    Color Main, Trim, Accent;
};

const Mesh& WearGarment(Node& body, const Model& kit, const Garment& garment) {
    auto& worn = Wear(body, kit, garment.Name);
    // The normal map set below needs tangents to be lit correctly.
    if (worn.Mesh->Data().Tangents.empty()) worn.Mesh->Edit().ComputeTangents();
    const auto picture = [&](const char* ending) {
        return Resources::Load<Texture>("AthleteKit/" + garment.Stem + ending);
    };
    Material& cloth = *worn.Material();
    cloth.Set("_Mask", picture("_Mask"));
    cloth.Set("_BaseMap", picture("_BaseColor"));
    cloth.Set("_BumpMap", picture("_Normal"));
    cloth.SetColor(garment.Main);
    cloth.Set("_Trim", garment.Trim);
    cloth.Set("_Accent", garment.Accent);
    return *worn.Mesh;
}

/// Sideways and upward, on the standing body.
Bounds Extent(const Mesh& garment) {
    // The second set of texture coordinates holds places on the standing body, so garments and
    // skin can be compared whatever the pose.
    std::vector<Vec3> places;
    for (const Vec4& place : garment.Data().Uv[1]) places.push_back({place.X, place.Y, 0.0f});
    return Bounds::Around(places);
}

/// Leaves out the skin that lies well under cloth, where a bent joint could push it through.
void HideCoveredSkin(SkinnedMeshRenderer& skin, const Bounds& shirt, const Bounds& shorts, const Bounds& sleeve) {
    const float knee = skin.Material()->Float("_Knee"), neck = skin.Material()->Float("_Neck");
    // Triangles are removed from a copy, because the mesh still belongs to the model.
    skin.Mesh = skin.Mesh->Copy();
    MeshData& data = skin.Mesh->Edit();
    const auto covered = [&](std::uint32_t vertex) {
        const float x = data.Uv[1][vertex].X, y = data.Uv[1][vertex].Y, aside = std::abs(x);
        // The collar line dips at the throat: 0.09 under the neck in the middle, 0.045 at 0.05
        // aside, and level with it from 0.1 outward.
        const float collar = neck + base::Lerp(-0.09f, 0.0f, std::min(aside / 0.1f, 1.0f));
        // Near the shoulders a margin of 0.055 stays visible inside the shirt's side edge; further
        // than 0.22 below the neck, width no longer matters.
        const bool inShirt = y < collar && (aside < shirt.Max().X - 0.055f || y < neck - 0.22f);
        // The sign of x is kept, so a sleeve covers one arm only. Without a sleeve, bounds of zero
        // width can never pass both tests.
        const bool inSleeve = x > sleeve.Min().X + 0.015f && x < sleeve.Max().X - 0.015f;
        return (inShirt && y > shorts.Min().Y + 0.055f) || inSleeve || y < 0.478f * knee - 0.025f;
    };
    MeshData::Triangles seen;
    // A triangle goes only when all three corners are covered, so none is lost at the edge of the
    // cloth.
    for (auto corners = std::span(data.SubMeshes.front()); !corners.empty(); corners = corners.subspan(3))
        if (!std::ranges::all_of(corners.first(3), covered)) seen.insert(seen.end(), &corners[0], &corners[0] + 3);
    data.SubMeshes.front() = std::move(seen);
}

const Model& InDetail(const Outfit& outfit, const std::shared_ptr<const Model>& full, const char* ending = "") {
    return outfit.Reduced ? *Model::Load("AthleteLod/" + full->Name() + ending) : *full;
}

void WearHair(const Outfit& outfit, Node& body, const Model& piece, const std::string& name) {
    Material& hair = *Wear(body, piece, name).Material();
    hair.SetColor(Pick(HairTones, outfit.Appearance));
    hair.Set("_HairDetail", Resources::Load<Texture>("Athlete/T_AthleteHair_Detail"));
}

void DressHead(const Outfit& outfit, Node& body, const presentation::ImportedAthleteContent& library) {
    const int a = outfit.Appearance;
    const Model& face = InDetail(outfit, Pick(outfit.Female ? library.FemaleFaces : library.Faces, a));
    Wear(body, face, "Head").Material()->Set("_Skin", Pick(SkinTones, a));
    Wear(body, face, "Eyes").Material()->Set("_Iris", Pick(Irises, a));
    WearHair(outfit, body, face, "Eyebrows");
    const auto& style = Pick(outfit.Female ? library.FemaleHairstyles : library.Hairstyles, a);
    // The part is looked up by the full model's name even when Reduced, so the reduced model must
    // use the same name for it.
    WearHair(outfit, body, InDetail(outfit, style), style->Name());
    if (a % 3 == 2 && !outfit.Female) WearHair(outfit, body, InDetail(outfit, library.Beard), library.Beard->Name());
}

} // namespace

void Outfit::Dress(Node& body, const presentation::ImportedAthleteContent& library) const {
    DressHead(*this, body, library);

    // A reduced female outfit loads "AthleteKit/VolleyKitFemaleLod", for example.
    const std::string ending = std::string(Female ? "Female" : "") + (Reduced ? "Lod" : "");
    const auto uniform = Model::Load("AthleteKit/VolleyKit" + ending);
    const auto kit = Model::Load("AthleteKit/AthleteKitMobile" + ending);
    const Color gear = Pick(Gear, Appearance);
    const char* jersey = Sleeveless ? "Kit_JerseyTank" : "Kit_Jersey";
    const Bounds shirt = Extent(WearGarment(body, *uniform, {jersey, "VolleyKit", Shirt, Trim, Trim}));
    const Bounds shorts = Extent(WearGarment(body, *uniform, {"Kit_VShorts", "VolleyKit", Shorts, Trim, Trim}));
    WearGarment(body, *kit, {"Kit_Socks", "Kit_sock", Sock, Shirt, Shirt});
    WearGarment(body, *kit, {"Kit_Shoes", "Kit_shoe", Upper, Sole, Shirt});
    Bounds sleeve;
    // Appearance 6 wears the right sleeve, 8 the left and 10 none, which leaves the bounds at
    // their default.
    if (const int arm = Appearance % 5; arm == 1 || arm == 3)
        sleeve =
            Extent(WearGarment(body, *kit, {arm == 1 ? "Kit_SleeveR" : "Kit_SleeveL", "Kit_sleeve", gear, gear, gear}));

    auto& skin = Wear(body, InDetail(*this, Female ? library.FemaleModel : library.Model, "Body"), "Body");
    skin.Material()->Set("_Skin", Pick(SkinTones, Appearance));
    skin.Material()->Set("_PadColor", gear);
    HideCoveredSkin(skin, shirt, shorts, sleeve);
}
