/*
 * Dresses a body in separately modelled garments and gives each one a material of its own. A file
 * of clothes is chosen for the body, each part with a mesh is hung on it, missing mesh data is
 * filled in, and the renderer receives the new fabric. The result lists the garments by name, and
 * later calls use it to hide or recolour them. Meshes are shared between wearers, whereas fabrics
 * are not, so painting one body leaves the others as they are.
 */
#include "presentation/imported_athlete/dressing/ModelledKit.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Texture.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/imported_athlete/AthleteLod.h"
#include "presentation/imported_athlete/dressing/AthleteRim.h"
#include "presentation/imported_athlete/dressing/KitShaderVariant.h"
#include "presentation/imported_athlete/dressing/ShoeStyleCoordinates.h"
#include "presentation/services/DevOptions.h"

using engine::Color;
using engine::Material;

namespace presentation {
namespace {

constexpr const char* ClothesName = "AthleteKitMobile";
constexpr const char* FabricShader = "BrimvaleFabKit";

/// How the pictures of a garment begin.
std::string StemOf(std::string_view garment) {
    if (garment == ModelledKit::Top) return "Kit_top";
    if (garment == ModelledKit::Shorts) return "Kit_short";
    if (garment == ModelledKit::Socks) return "Kit_sock";
    // Both sleeves share one set of pictures, and so does any garment with a name not listed
    // above.
    return garment == ModelledKit::Shoes ? "Kit_shoe" : "Kit_sleeve";
}

float SmoothnessOf(std::string_view garment) {
    return garment == ModelledKit::Shoes ? 0.28f : garment == ModelledKit::Shorts ? 0.16f : 0.1f;
}

std::shared_ptr<Material> FabricOf(const std::string& garment) {
    const auto picture = [](const std::string& name) { return engine::Resources::Load<engine::Texture>(name); };
    const std::string stem = ModelledKit::Folder + StemOf(garment);
    const bool isShoe = garment == ModelledKit::Shoes;
    auto fabric = std::make_shared<Material>(engine::Shader::Find(FabricShader), "Fab kit " + garment);
    fabric->Set("_BaseMap", picture(stem + "_BaseColor"));
    fabric->Set("_BumpMap", picture(stem + "_Normal"));
    fabric->Set("_Shoe", isShoe ? 1.0f : 0.0f);
    fabric->Set("_Smoothness", SmoothnessOf(garment));
    if (isShoe) fabric->Set("_ShoeStyles", picture("BrimvaleShoeAtlas"));
    // Reads the shoe value from the material, so it has to come after the line that writes it.
    KitShaderVariant::Apply(*fabric);
    KitShaderVariant::ApplyShirt(*fabric, garment == ModelledKit::Top);
    return fabric;
}

/// What the files leave out. All who wear a garment share its mesh.
void FinishGarment(engine::Mesh& mesh, const std::string& garment) {
    // The checks for empty data keep what a file brings along, and spare a shared mesh the work
    // when the next body puts it on.
    if (mesh.Data().Tangents.empty()) mesh.Edit().ComputeTangents();
    if (garment == ModelledKit::Shoes && mesh.Data().Uv[3].empty()) ShoeStyleCoordinates::Bake(mesh.Edit());
}

} // namespace

const ModelledKit::Garment* ModelledKit::Worn::Find(std::string_view garment) const {
    // The pointer leads into the list of garments and is valid only until that list changes.
    const auto found = std::ranges::find(Garments, garment, &Garment::Name);
    return found == Garments.end() ? nullptr : &*found;
}

Material* ModelledKit::Worn::MaterialOf(std::string_view garment) const {
    const Garment* worn = Find(garment);
    return worn ? worn->Fabric.get() : nullptr;
}

void ModelledKit::Worn::Show(std::string_view garment, bool shown) const {
    const Garment* worn = Find(garment);
    // The renderer is tested too, since the entry only refers to it and does not keep it alive.
    if (worn && worn->Renderer) worn->Renderer->Owner().SetActive(shown);
}

void ModelledKit::Worn::Paint(std::string_view garment, Color main, Color panels, Color piping) const {
    Material* fabric = MaterialOf(garment);
    if (!fabric) return;
    fabric->SetColor(main);
    fabric->Set("_Trim", panels);
    fabric->Set("_Accent", piping);
}

bool ModelledKit::Available(bool female) {
    // Read once, at the first call; the answer holds for as long as the program runs.
    static const bool shellAsked = DevOptions::Flag("-brimvale-shell-kit");
    // The model is loaded last, and only if all the other conditions hold. For a female body the
    // path becomes AthleteKit/AthleteKitMobileFemale.
    return !shellAsked && GraphicsTier::ModelledKitOn() && engine::Shader::Find(FabricShader) &&
           engine::Model::Load(std::string(Folder) + ClothesName + (female ? "Female" : ""));
}

std::shared_ptr<const engine::Model> ModelledKit::ClothesFor(const ImportedBody& body, const std::string& name) {
    const std::string path = Folder + name + (body.Female ? "Female" : "");
    const auto reduced = body.Order.Reduced ? AthleteLod::Kit(path) : nullptr;
    // A reduced body without a coarser file falls back to the full clothes.
    return reduced ? reduced : engine::Model::Load(path);
}

// The model is used without a test for null, so ask first whether such clothes are available. The
// temporary pointer keeps it alive until the dressing is done.
ModelledKit::Worn ModelledKit::Dress(ImportedBody& body) { return DressIn(body, *ClothesFor(body, ClothesName)); }

ModelledKit::Worn ModelledKit::DressIn(ImportedBody& body, const engine::Model& clothes) {
    Worn worn;
    try {
        // Garments are listed in the order of the file's parts. The base mesh of the shoes is not
        // filled in here.
        for (const engine::Model::Part& part : clothes.Parts) {
            if (!part.Mesh) continue;
            auto& renderer = body.Wear(clothes, part, "Modelled kit " + part.Name, "Kit");
            FinishGarment(*part.Mesh, part.Name);
            if (part.Mesh->Coarser.size() > 1) FinishGarment(*part.Mesh->Coarser.front(), part.Name);
            const auto fabric = FabricOf(part.Name);
            // The count of submeshes is passed along with the fabric. The garment keeps its own
            // pointer to that fabric, so painting need not search the renderer's materials.
            renderer.Materials = AthleteRim::Attach({fabric}, part.Mesh->Data().SubMeshes.size());
            // The body's own shadow will do for what lies close to it.
            const bool isTight = part.Name == Socks || part.Name == SleeveLeft || part.Name == SleeveRight;
            // A reduced body casts no shadow from any of its clothes, a full one only from those
            // that hang loose.
            if (body.Order.Reduced || isTight) renderer.Shadows = engine::ShadowMode::Off;
            worn.Garments.push_back({part.Name, renderer, fabric});
        }
    } catch (...) {
        // A bone that the body lacks can stop the work halfway. The garments already listed are
        // taken off again before the error goes on, so the caller is not left with a half-dressed
        // body.
        for (const Garment& garment : worn.Garments) garment.Renderer->Owner().Destroy();
        throw;
    }
    return worn;
}

} // namespace presentation
