/*
 * Dresses a body in the volleyball uniform, colours it, and keeps account of the skin it covers.
 * The constructor puts on the garments, takes their measures from the meshes, once for each
 * clothes model, and hands them to the shader and to the two covers. Cut then chooses which jersey
 * shows and which cover holds. Paint, Name and Number write to every jersey cut, hidden ones too,
 * so a later change of cut needs no new painting. Arm sleeves are kept in the cover apart from the
 * cut.
 */
#include "presentation/imported_athlete/dressing/VolleyKit.h"

#include <algorithm>
#include <map>

#include "app/catalogues/ThemedCollections.h"
#include "presentation/imported_athlete/KitAppearance.h"
#include "presentation/imported_athlete/dressing/JerseyName.h"
#include "presentation/imported_athlete/dressing/KitArtwork.h"
#include "presentation/imported_athlete/dressing/KitShaderVariant.h"
#include "presentation/imported_athlete/dressing/VolleyKitCut.h"
#include "presentation/services/DevOptions.h"

using engine::Color;
using engine::Material;
using engine::Vec4;

namespace presentation {
namespace {

constexpr const char* UniformName = "VolleyKit";
constexpr const char* UniformShader = "BrimvaleVolleyKit";
constexpr const char* SloganFont = "Fonts/BarlowCondensed-Bold";
constexpr Color UsualTrim{0.06f, 0.07f, 0.09f};

/// A uniform as it was cut, in metres on the standing body.
struct Measures {
    VolleyKitCut::Span JerseyHeight, JerseyWidth, TankWidth, ShortsHeight;
    AthleteClothing::VolleyCover ShortSleeves, Tank;
};

Measures MeasuresOf(const engine::Model& clothes) {
    // Stands in for a garment that is absent or has no mesh; its spans come out as zero. It is
    // static because the lambda returns a reference to it.
    static const engine::Mesh none("none");
    const auto mesh = [&](std::string_view name) -> const engine::Mesh& {
        const auto* part = clothes.Find(name);
        return part && part->Mesh ? *part->Mesh : none;
    };
    const engine::Mesh &jersey = mesh(VolleyKit::Jersey), &tank = mesh(VolleyKit::JerseyTank);
    Measures measures;
    measures.JerseyHeight = VolleyKitCut::Height(jersey);
    measures.JerseyWidth = VolleyKitCut::Width(jersey);
    measures.TankWidth = VolleyKitCut::Width(tank);
    measures.ShortsHeight = VolleyKitCut::Height(mesh(VolleyKit::Shorts));

    constexpr float Waistband = 0.03f;
    // Only the tank shows where the armhole ends, so its armpit serves the cover with short
    // sleeves as well.
    const float armpit = VolleyKitCut::Armpit(tank, measures.TankWidth.Greatest);
    // The cover ends below the upper edge of the shorts: shorts from 0.70 to 1.05 cover 0.70 to
    // 1.02.
    measures.ShortSleeves = {.ShortsHem = measures.ShortsHeight.Least,
                             .ShortsTop = measures.ShortsHeight.Greatest - Waistband,
                             .SleeveEnd = measures.JerseyWidth.Greatest,
                             .Armpit = armpit,
                             .Neckline = VolleyKitCut::Neckline(jersey, armpit)};
    measures.Tank = measures.ShortSleeves;
    measures.Tank.SleeveEnd = measures.TankWidth.Greatest;
    measures.Tank.Neckline = VolleyKitCut::Neckline(tank, armpit);
    return measures;
}

const Measures& Measured(const std::shared_ptr<const engine::Model>& clothes) {
    // The key owns the model, so its address cannot pass to another model while the entry exists.
    // References to entries of a map outlast later insertions, so callers may hold them.
    static auto& known = *new std::map<std::shared_ptr<const engine::Model>, Measures>;
    const auto found = known.find(clothes);
    return found != known.end() ? found->second : known.emplace(clothes, MeasuresOf(*clothes)).first->second;
}

JerseyName::Print SloganOf(std::int32_t design) {
    // The first collection that has a label for the design wins.
    for (const auto label : {app::TrendCollection::LabelFor, app::MascotCollection::LabelFor,
                             app::AnimeCollection::LabelFor, app::SafariCollection::LabelFor})
        if (const auto slogan = label(design)) return JerseyName::For(*slogan, SloganFont);
    return {};
}

void ApplyArtwork(Material& material, std::int32_t design) {
    SevenCollectionArtwork::Apply(material, design, false);
    HalloweenArtwork::Apply(material, design, false);
}

} // namespace

bool VolleyKit::Available(bool female) {
    // Asked once for the whole run; a later change of the flag has no effect.
    static const bool othersAsked = DevOptions::Flag("-brimvale-basketball-kit");
    return !othersAsked && ModelledKit::Available(female) && engine::Shader::Find(UniformShader) &&
           engine::Model::Load(std::string(ModelledKit::Folder) + UniformName + (female ? "Female" : ""));
}

VolleyKit::VolleyKit(ImportedBody& body) {
    const auto clothes = ModelledKit::ClothesFor(body, UniformName);
    _garments = ModelledKit::DressIn(body, *clothes);
    const Measures& measures = Measured(clothes);
    const auto picture = [](const char* ending) {
        return engine::Resources::Load<engine::Texture>(std::string(ModelledKit::Folder) + UniformName + ending);
    };
    // Lowest and highest point of the jersey, then the half widths of the tank and of the
    // short-sleeved jersey. All garments get the same four numbers, the shorts too.
    const Vec4 torso{measures.JerseyHeight.Least, measures.JerseyHeight.Greatest, measures.TankWidth.Greatest,
                     measures.JerseyWidth.Greatest};
    for (const ModelledKit::Garment& garment : _garments.Garments) {
        Material& fabric = *garment.Fabric;
        const bool isShorts = garment.Name == Shorts;
        fabric.SetShader(engine::Shader::Find(UniformShader));
        fabric.Name = "Volley kit " + garment.Name;
        fabric.Set("_Mask", picture("_Mask"));
        fabric.Set("_BumpMap", picture("_Normal"));
        fabric.Set("_Torso", torso);
        fabric.Set("_Hem", measures.ShortsHeight.Least);
        fabric.Set("_Smoothness", isShorts ? 0.2f : 0.14f);
        KitShaderVariant::ApplyShirt(fabric, !isShorts);
    }
    // Both covers must be stored before Cut, which copies one of them into the cover in force.
    _shortSleeveCover = measures.ShortSleeves;
    _tankCover = measures.Tank;
    Cut(false);
}

template <typename Change>
void VolleyKit::ForJerseys(const Change& change) {
    // A cut that these clothes lack has no material and is passed over.
    for (const std::string_view jersey : {Jersey, JerseyCap, JerseyTank})
        if (Material* fabric = _garments.MaterialOf(jersey)) change(*fabric);
}

void VolleyKit::Cut(bool sleeveless) {
    // Without a tank jersey the wish is dropped and the short sleeves stay, so ActiveJersey never
    // names a missing tank.
    _isSleeveless = sleeveless && _garments.Find(JerseyTank);
    _garments.Show(Jersey, !_isSleeveless);
    // The cap-sleeved jersey is hidden in either case.
    _garments.Show(JerseyCap, false);
    _garments.Show(JerseyTank, _isSleeveless);
    // The stored covers know nothing of arm sleeves, so these are carried over the copy.
    const auto arms = _cover.Arms;
    _cover = _isSleeveless ? _tankCover : _shortSleeveCover;
    _cover.Arms = arms;
}

void VolleyKit::WearArmSleeves(const ModelledKit::Worn& kit) {
    // Starts afresh, so sleeves taken off since the last call disappear from the cover.
    _cover.Arms = {};
    std::size_t worn = 0;
    for (const std::string_view name : {ModelledKit::SleeveLeft, ModelledKit::SleeveRight}) {
        const ModelledKit::Garment* sleeve = kit.Find(name);
        if (!sleeve || !sleeve->Renderer || !sleeve->Renderer->Owner().IsActiveSelf()) continue;
        const VolleyKitCut::Span span = VolleyKitCut::Sideways(*sleeve->Renderer->Mesh);
        // Slots fill in order of what is worn: a right sleeve alone takes slot 0. The span keeps
        // its sign, which tells the side of the body.
        _cover.Arms[worn++] = {span.Least, span.Greatest};
    }
}

void VolleyKit::Paint(const KitPaint& paint, Color ink) {
    // Missing colours fall back in a chain: accent to trim, trim to the usual dark one, shorts to
    // the shirt. A paint with a shirt colour alone thus gives shorts of that colour with dark
    // trim.
    const Color trim = paint.Trim.value_or(UsualTrim);
    const JerseyName::Print slogan = SloganOf(paint.Design);
    const auto design = static_cast<float>(paint.Design);
    ForJerseys([&](Material& jersey) {
        jersey.SetColor(paint.Shirt);
        jersey.Set("_Trim", trim);
        jersey.Set("_NumberInk", ink);
        jersey.Set("_CollectionDesign", design);
        jersey.Set("_CollectionAccent", paint.Accent.value_or(trim));
        ShirtArtwork::Apply(jersey, paint.Design);
        ApplyArtwork(jersey, paint.Design);
        // Set even when the design has no slogan, so that the one of an earlier design does not
        // stay.
        jersey.Set("_TrendLabel", slogan.Letters);
        jersey.Set("_TrendLabelAspect", slogan.Aspect);
        jersey.Set("_Pattern", static_cast<float>(paint.Pattern));
        jersey.Set("_Gradient", paint.Gradient.value_or(KitAppearance::NoGradient));
        KitShaderVariant::Apply(jersey);
        KitShaderVariant::ApplyShirt(jersey, true);
    });

    Material* shorts = _garments.MaterialOf(Shorts);
    if (!shorts) return;
    // A pair given for the shorts replaces both colours at once; otherwise they follow the jersey.
    const Color shortsTrim = paint.ShortsTrim ? paint.ShortsTrim->first : trim;
    const Color shortsAccent = paint.ShortsTrim ? paint.ShortsTrim->second : paint.Accent.value_or(trim);
    shorts->Set("_CollectionDesign", design);
    shorts->Set("_CollectionAccent", shortsAccent);
    ApplyArtwork(*shorts, paint.Design);
    shorts->SetColor(paint.Shorts.value_or(paint.Shirt));
    shorts->Set("_Trim", shortsTrim);
    // This takes the trim; the accent of the shorts went to `_CollectionAccent` above.
    shorts->Set("_Accent", shortsTrim);
    KitShaderVariant::Apply(*shorts);
}

void VolleyKit::Name(const std::shared_ptr<engine::Texture>& letters, float aspect) {
    ForJerseys([&](Material& jersey) {
        jersey.Set("_Name", letters);
        // A zero aspect goes with absent letters, whatever the caller passed.
        jersey.Set("_NameAspect", letters ? aspect : 0.0f);
    });
}

void VolleyKit::Number(const std::shared_ptr<engine::Texture>& digits, std::int32_t number) {
    ForJerseys([&](Material& jersey) {
        // Without digits the former texture stays and only the number changes.
        if (digits) jersey.Set("_Digits", digits);
        // Numbers outside 1 to 99 go to the nearest end: 0 prints as 1, and 120 as 99.
        jersey.Set("_Number", static_cast<float>(std::clamp(number, 1, 99)));
    });
}

} // namespace presentation
