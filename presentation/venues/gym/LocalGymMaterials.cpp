/*
 * Builds the set of materials, keyed by name, that the hall's models are dressed with. Create
 * turns the surface tables into materials through Painted, adds the flag cloth and the lamp cover,
 * sets the share of lamp light on each and gives them to the owner. The asset's name decides the
 * variants: the roof gets a shade, its own wood and lit lamps, and a few pieces get painted navy
 * in place of leather. Mood and graphics tier are read while the set is built, so a set made
 * earlier keeps its look.
 */
#include "presentation/venues/gym/LocalGymMaterials.h"

#include <algorithm>
#include <array>

#include "engine/platform/Resources.h"
#include "engine/render/Texture.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/gym/LocalLook.h"

namespace presentation {

using engine::Color;
using engine::Material;
using engine::Shader;
using engine::Texture;

namespace {

/// Tiling pictures of a colour, a relief and a roughness.
struct Tiles {
    const char* Name = nullptr;
    float Metres = 0.45f;
    float NormalStrength = 0.0f;
    float MapStrength = 0.0f;
};

// Name is the key in the finished set. Two surfaces with the same name are variants, and the one
// added last counts.
struct GymSurface {
    const char* Name;
    Color Tint;
    float Smoothness;
    float Metallic = 0.0f;
    Tiles Pictures{};
};

constexpr Color NavyTint{0.065f, 0.12f, 0.22f};

constexpr auto Surfaces = std::to_array<GymSurface>({
    {"Local timber", {0.28f, 0.23f, 0.2f}, 0.65f, 0.0f, {"Wood049", 0.8f, 0.18f, 0.6f}},
    {"Local plaster", {0.42f, 0.5f, 0.6f}, 0.35f, 0.0f, {"PaintedPlaster001", 1.2f, 0.16f, 0.2f}},
    {"Local plaster joint", {0.4f, 0.48f, 0.58f}, 0.15f},
    {"Local acoustic shadow", {0.07f, 0.08f, 0.1f}, 0.15f},
    {"Local frame", {0.56f, 0.62f, 0.7f}, 0.28f},
    {"Local window metal", {0.42f, 0.47f, 0.54f}, 0.32f, 0.35f},
    {"Local steel", {0.055f, 0.063f, 0.074f}, 0.43f, 0.55f},
    {"Local gold", {0.84f, 0.57f, 0.15f}, 0.38f},
    {"Local glass", {0.07f, 0.12f, 0.15f}, 0.78f},
    {"Local ceramic", {0.72f, 0.67f, 0.54f}, 0.38f},
    {"Local leaf", {0.14f, 0.29f, 0.025f}, 0.32f},
    {"Local young leaf", {0.31f, 0.44f, 0.04f}, 0.3f},
    {"Local soil", {0.045f, 0.028f, 0.013f}, 0.0f},
    {"Local paper", {0.84f, 0.82f, 0.72f}, 0.12f},
    {"Local towel", {0.88f, 0.86f, 0.8f}, 0.04f},
    {"Local ball white", {0.92f, 0.91f, 0.88f}, 0.35f},
    {"Local backboard", {0.92f, 0.93f, 0.94f}, 0.6f},
    {"Local orange", {0.95f, 0.38f, 0.08f}, 0.35f},
    {"Local cork", {0.4f, 0.4f, 0.4f}, 0.05f},
});
// Leather and PaintedNavy share the name "Local navy"; Create adds one of the two.
constexpr GymSurface Leather{"Local navy", NavyTint, 0.72f, 0.0f, {"Leather030", 0.45f, 0.18f}};
/// The roof's beams.
constexpr GymSurface GluedWood{"Local orange", {0.95f, 0.38f, 0.08f}, 0.2f, 0.0f, {"Wood049", 1.1f, 0.0f, 0.85f}};
constexpr GymSurface PaintedNavy{"Local navy", NavyTint, 0.4f, 0.15f};
// Matched by the whole name. An empty asset, as the flags and the league pass, therefore gets
// leather.
constexpr std::array<std::string_view, 3> PaintedNavyAssets{"waste-bin", "scorer-table", "equipment-cases"};
constexpr GymSurface Diffuser{"Local diffuser", {1.0f, 0.97f, 0.92f}, 0.3f};
constexpr Color LampLit{1.0f, 0.93f, 0.8f};

// Names are relative to this folder. The tiles lie in its "Textures/" folder, the fabric directly
// in it.
std::shared_ptr<Texture> Picture(const std::string& name) {
    return engine::Resources::Load<Texture>("BrimvaleArt/Local/" + name);
}

std::shared_ptr<Material> Painted(const GymSurface& surface, const Color& shade) {
    auto paint = std::make_shared<Material>(Shader::Find("BrimvaleArt/Local/Surface"), surface.Name);
    paint->Instanced = true;
    // The shade multiplies the tint, so white leaves it unchanged. Outside the golden hour the
    // roof's wood goes from 0.95, 0.38, 0.08 to about 0.36, 0.18, 0.05.
    paint->SetColor(surface.Tint * shade);
    paint->Set("_Smoothness", surface.Smoothness);
    paint->Set("_Metallic", surface.Metallic);
    const Tiles& tiles = surface.Pictures;
    paint->Set("_Metres", tiles.Metres);
    paint->Set("_NormalStrength", tiles.NormalStrength);
    // A surface without pictures ends here with a black mask, and only such a surface has the
    // plain variant switched by the graphics tier.
    if (!tiles.Name) {
        paint->Set("_MaskMap", Texture::Black());
        paint->Switch("BRIMVALE_PLAIN_SURFACE", GraphicsTier::PlainSurfaceOn());
        return paint;
    }
    // One name yields three pictures: "Wood049" loads Wood049_Color, Wood049_NormalGL and
    // Wood049_Roughness.
    const std::string pictures = std::string("Textures/") + tiles.Name;
    paint->Set("_BaseMap", Picture(pictures + "_Color"));
    paint->Set("_NormalMap", Picture(pictures + "_NormalGL"));
    paint->Set("_MaskMap", Picture(pictures + "_Roughness"));
    paint->Set("_MapStrength", tiles.MapStrength);
    return paint;
}

std::shared_ptr<Material> LampCover(const Color& shade, bool lit) {
    auto cover = Painted(Diffuser, shade);
    cover->Set("_Glow", lit ? 0.9f : 0.55f);
    // Replaces the shaded colour that Painted set, so a lit cover is not darkened by the roof's
    // shade.
    if (lit) cover->SetColor(LampLit);
    return cover;
}

std::shared_ptr<Material> FlagCloth() {
    auto cloth = std::make_shared<Material>(Shader::Find("BrimvaleArt/Local/Fabric"), "Local cloth");
    // A starting colour: HangFlag sets another on its copy for each flag.
    cloth->SetColor({0.085f, 0.14f, 0.24f});
    cloth->Set("_NormalStrength", 0.55f);
    cloth->Set("_Smoothness", 0.32f);
    cloth->Set("_BaseMap", Texture::White());
    cloth->Set("_MaskMap", Picture("Fabric030_Roughness"));
    LocalGymMaterials::Weave(*cloth);
    return cloth;
}

/// The models carry the warm light of the evening's lamps. By day it is tinted to pass for daylight from the walls, and
/// the bright roof of the golden hour needs less of it.
engine::Vec4 LampShare(bool isRoof) {
    // Tested first, so without lamps the roof gets the same share as everything else, even in the
    // golden hour.
    if (!LocalLook::LampsLit()) return {0.8f, 1.05f, 1.6f};
    return isRoof && LocalLook::Golden() ? engine::Vec4{0.42f, 0.34f, 0.26f} : engine::Vec4{1.0f, 1.0f, 1.0f};
}

} // namespace

SurfaceSet LocalGymMaterials::Create(PresentationResources& owner, std::string_view asset) {
    const bool isRoof = asset == Roof;
    const Color shade = isRoof ? RoofShade() : Color::White;
    SurfaceSet set;
    // Every material passes through here, so none lacks its lamp share. A name that is already in
    // the set has its entry replaced.
    const auto add = [&](const std::shared_ptr<Material>& material) {
        material->Set("_Lamps", LampShare(isRoof));
        set[material->Name] = owner.Own(material);
    };
    add(FlagCloth());
    add(Painted(std::ranges::count(PaintedNavyAssets, asset) ? PaintedNavy : Leather, shade));
    for (const GymSurface& surface : Surfaces) add(Painted(surface, shade));
    // Must follow the loop: it has the name "Local orange" too and takes the place of the plain
    // one, for the roof alone.
    if (isRoof) add(Painted(GluedWood, shade));
    // Lit covers exist only in the roof's set; other assets get the weaker glow even while the
    // lamps are lit.
    add(LampCover(shade, isRoof && LocalLook::LampsLit()));
    return set;
}

// The golden hour lifts the shade to about 0.84, 1.06, 1.41, so green and blue then brighten a
// tint instead of darkening it.
Color LocalGymMaterials::RoofShade() { return Color{0.38f, 0.48f, 0.64f}.Scaled(LocalLook::Golden() ? 2.2f : 1.0f); }

// Sets the relief and the occlusion only; colour, roughness and strengths remain the caller's.
void LocalGymMaterials::Weave(Material& material) {
    material.Set("_NormalMap", Picture("Fabric030_NormalGL"));
    material.Set("_AOMap", Picture("Fabric030_AmbientOcclusion"));
}

} // namespace presentation
