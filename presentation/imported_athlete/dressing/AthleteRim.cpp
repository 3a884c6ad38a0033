/*
 * Gives a body its rim of light, either by switching it on in the material of the last submesh or
 * by adding one shared material that draws over it. A single set of values feeds both ways:
 * `Attach` copies it from the shared material, and `Publish` puts it into the shader globals. A
 * later `Look` changes the stored values and the globals but repaints no material that was already
 * handed out.
 */
#include "presentation/imported_athlete/dressing/AthleteRim.h"

#include <algorithm>

#include "presentation/device/GraphicsTier.h"

using engine::Color;
using engine::Material;

namespace presentation::AthleteRim {
namespace {

constexpr const char* Fused = "BRIMVALE_FUSED_RIM";
constexpr int LastSolid = 2499;

struct RimValues {
    Color Tint{0.62f, 0.74f, 0.95f};
    float Strength = 0.9f;
    float Power = 2.8f;
};

RimValues& Current() {
    static RimValues values;
    return values;
}

/// For materials that follow the hall's light.
void Publish() {
    const RimValues& values = Current();
    engine::Values& global = engine::Shader::Global();
    // The power travels in the alpha of the tint, so a reader of this global must not take the
    // alpha for opacity.
    global.Set("_BrimvaleAthleteRim", values.Tint.WithAlpha(values.Power).Numbers());
    global.Set("_BrimvaleAthleteRimStrength", values.Strength);
}

void Paint(Material& rim) {
    const RimValues& values = Current();
    rim.Set("_RimColor", values.Tint);
    rim.Set("_RimStrength", values.Strength);
    rim.Set("_RimPower", values.Power);
}

std::shared_ptr<Material> Make() {
    const auto shader = engine::Shader::Find("BrimvaleAthleteRim");
    if (!shader) return nullptr;
    auto rim = std::make_shared<Material>(shader, "Athlete rim");
    rim->Set("_RimUseGlobal", 1.0f);
    rim->SetPass("ShadowCaster", false);
    rim->SetPass("DepthOnly", false);
    return rim;
}

} // namespace

const std::shared_ptr<Material>& Light() {
    static const std::shared_ptr<Material> none;
    if (!GraphicsTier::RimOn()) return none;
    // Made at the first call that finds the rim on, with whatever `Look` stored before. A null
    // from a missing shader is kept too, so the search is not repeated.
    static const std::shared_ptr<Material> rim = [] {
        auto made = Make();
        if (made) Paint(*made);
        Publish();
        return made;
    }();
    return rim;
}

void Look(std::optional<Color> color, float strength, float power) {
    RimValues& values = Current();
    values = color ? RimValues{*color, strength, power} : RimValues{};
    Publish();
}

bool CanCarry(const Material& material) {
    if (!material.Shader() || material.Queue() > LastSolid || !material.Has("_RimUseGlobal")) return false;
    const std::string& shader = material.Shader()->Name();
    if (shader == "Brimvale/Imported Kit")
        return material.ColorOf("_PadColor").A >= 0.5f && material.Float("_Staff") <= 0.5f;
    return shader == "Brimvale/Hair" || shader == "Brimvale/Fab Kit" || shader == "Brimvale/Volley Kit";
}

Materials Attach(Materials materials, std::size_t subMeshes) {
    const auto& rim = Light();
    if (!rim) return materials;
    // If the counts differ, the last material need not belong to the last submesh, so the rim is
    // appended: three materials that cannot carry it become four.
    if (materials.empty() || materials.size() != subMeshes || !CanCarry(*materials.back())) {
        materials.push_back(rim);
        return materials;
    }
    // Where the material draws other parts too, only the last one gets a rim.
    if (std::count(materials.begin(), materials.end(), materials.back()) > 1) {
        materials.back() = materials.back()->Copy();
        materials.back()->Name += " (last-submesh rim)";
    }
    Material& last = *materials.back();
    // This writes into the caller's material itself, so it must belong to this body alone.
    last.Set("_RimColor", rim->ColorOf("_RimColor"));
    last.Set("_RimStrength", rim->Float("_RimStrength"));
    last.Set("_RimPower", rim->Float("_RimPower"));
    last.Set("_RimUseGlobal", rim->Float("_RimUseGlobal"));
    last.Switch(Fused, true);
    return materials;
}

} // namespace presentation::AthleteRim
