/*
 * Dresses one body and repaints it when its club changes. The constructor finds the shell, which
 * is the skin material with clothes painted on it, then tries the modelled kit and the volleyball
 * uniform, and last has the skin mesh cut to suit. Paint, number, name and opponent marks then go
 * to whichever of these three exist. `_order` is the shared state: it holds the body's lines for
 * placing artwork, and tells the tailor what is worn. `SetKit` clears opponent marks, so an
 * identity must be set after it.
 */
#include "presentation/imported_athlete/dressing/BodyDressing.h"

#include <algorithm>
#include <cmath>

#include "app/catalogues/OpponentWardrobe.h"
#include "engine/core/Log.h"
#include "presentation/imported_athlete/dressing/AthleteRim.h"
#include "presentation/imported_athlete/dressing/BodyMaterials.h"
#include "presentation/imported_athlete/dressing/BodyTraits.h"
#include "presentation/imported_athlete/dressing/JerseyName.h"
#include "presentation/imported_athlete/dressing/KitArtwork.h"
#include "presentation/imported_athlete/dressing/KitShaderVariant.h"
#include "presentation/imported_athlete/dressing/ShoeSilhouettes.h"
#include "presentation/imported_athlete/dressing/VolleyKitCut.h"

using engine::Color;
using engine::Material;
using engine::Vec4;

namespace presentation {

using KitAppearance::ShoeColors;

namespace {

constexpr Color PlainTrim{0.06f, 0.07f, 0.09f}, PlainShorts{0.055f, 0.08f, 0.13f};
constexpr Color PlainUpper{0.94f, 0.95f, 0.97f}, PlainSole{0.86f, 0.86f, 0.84f};

std::shared_ptr<engine::Texture> PictureIf(bool needed, const char* path) {
    return needed ? engine::Resources::Load<engine::Texture>(path) : nullptr;
}

/// From one side to the middle, on the standing body.
float AsideOf(const ImportedBody& body, engine::HumanBone bone) {
    // Measured in the root's space, so the body's place and heading in the hall do not matter. A
    // missing bone counts as 0.
    const engine::Node* found = body.Bone(bone);
    return found ? std::abs(body.Root.ToLocal(found->Position()).X) : 0.0f;
}

/// Staff wear long trousers.
AthleteClothing::Lines LinesOf(const Material& shell, bool isPlayer) {
    constexpr float TrouserHem = 0.13f;
    const float hip = shell.Float("_Hip"), knee = shell.Float("_Knee");
    // The length is the hem's height as a share of the way from knee to hip, so a hem below the
    // knee is negative. With a knee at 0.5 and a hip at 1.0, staff get (0.13 - 0.5) / 0.5 = -0.74.
    // Hip and knee must differ.
    return {.Hip = hip,
            .Neck = shell.Float("_Neck"),
            .Knee = knee,
            .Shoulder = shell.Float("_Shoulder"),
            .ShortsLength = isPlayer ? shell.Float("_ShortsLength") : (TrouserHem - knee) / (hip - knee)};
}

AthleteClothing::Hanger HangerOf(const ImportedBody& body, const engine::SkinnedMeshRenderer& skin) {
    const auto slot = [&](engine::HumanBone bone) {
        // The result is the bone's place in this renderer's own list, or -1 if the skin does not
        // use that bone.
        const auto found = std::ranges::find(skin.Bones, body.Bone(bone), &engine::Ref<engine::Node>::Get);
        return found == skin.Bones.end() ? -1 : static_cast<int>(found - skin.Bones.begin());
    };
    using enum engine::HumanBone;
    return {.Pelvis = slot(Hips), .Legs = {slot(LeftUpperLeg), slot(RightUpperLeg)}};
}

bool IsSleeveless(std::int32_t motif, bool female) {
    constexpr std::int32_t Thunder = 2;
    constexpr std::int32_t Others[] = {4, 6, 7, 8, 13, 19};
    // Motif 2 and those with a wardrobe tile are sleeveless for women only. This comes before the
    // list below, whose motifs are sleeveless for both; any other motif has sleeves.
    if (motif == Thunder || app::OpponentWardrobe::TileForMotif(motif) >= 0) return female;
    return std::ranges::find(Others, motif) != std::end(Others);
}

void PaintShoes(ModelledKit::Worn& kit, const ShoeColors& shoes) {
    ShoeSilhouettes::Apply(kit, shoes.Design);
    if (Material* leather = kit.MaterialOf(ModelledKit::Shoes)) {
        const bool isRival = shoes.Design >= app::OpponentWardrobe::FirstShoeDesign &&
                             shoes.Design <= app::OpponentWardrobe::LastShoeDesign;
        leather->Set("_ShoePattern", static_cast<float>(shoes.Pattern));
        leather->Set("_CollectionDesign", static_cast<float>(shoes.Design));
        HalloweenArtwork::Apply(*leather, shoes.Design, true);
        // Both ends of the range count as rival shoes. Other designs pass null instead of skipping
        // the call, so the property does not keep the picture of an earlier pair.
        leather->Set("_RivalShoeArt", PictureIf(isRival, "BrimvaleRivalShoeArt"));
        SevenCollectionArtwork::Apply(*leather, shoes.Design, true);
        leather->Set("_CollectionAccent", shoes.Heel);
        KitShaderVariant::Apply(*leather);
    }
    kit.Paint(ModelledKit::Shoes, shoes.Upper, shoes.Sole, shoes.Band);
}

} // namespace

// --- the body ---------------------------------------------------------------------------------------------------

BodyDressing::BodyDressing(ImportedBody& body, Color shirt) : _body(body) {
    // The order matters. `PaintBody` finds the shell and its lines, `WearKit` decides which
    // clothes are modelled, and `SetKit` settles the cut of the uniform. `Sew` needs all three
    // answers in `_order`.
    PaintBody();
    WearKit();
    SetKit({.Shirt = shirt});
    Sew();
    SetJerseyNumber();
}

void BodyDressing::PaintBody() {
    using BodyMaterials::Part;
    // The larger side is taken, so one missing hand bone does not bring the wrist to 0.
    const float wrist =
        std::max(AsideOf(_body, engine::HumanBone::LeftHand), AsideOf(_body, engine::HumanBone::RightHand));
    for (auto* part : _body.Model.GetAllBelow<engine::SkinnedMeshRenderer>(engine::Inactive::Include)) {
        const Part kind = BodyMaterials::PartOf(part->Owner().Name);
        if (kind == Part::Eyes || kind == Part::Eyebrows) part->Shadows = engine::ShadowMode::Off;
        part->Materials = kind == Part::Eyes   ? BodyMaterials::Eyes(_body, *part)
                          : kind == Part::Skin ? BodyMaterials::Skin(_body, *part, wrist)
                                               : BodyMaterials::Hair(_body, *part);
        const auto shell = std::ranges::find_if(part->Materials, [](const auto& material) {
            return material->Name.find("Team kit") != std::string::npos && material->Has("_Hip");
        });
        // The first match wins, and its mesh is kept before any cutting. Its material is already
        // this body's own copy, so painting `_shell` later does not colour other bodies.
        if (shell != part->Materials.end() && !_shell) {
            _shell = *shell;
            _skin = part;
            _bareSkin = part->Mesh;
            _order.Lines = LinesOf(*_shell, _body.Order.Player);
            _order.Hanger = HangerOf(_body, *part);
        }
        // This comes after the search for the shell, and eyes and eyebrows go without a rim.
        if (kind == Part::Skin || kind == Part::Hair)
            part->Materials = AthleteRim::Attach(part->Materials, part->Mesh->Data().SubMeshes.size());
    }
}

void BodyDressing::Sew() {
    if (!_skin) return;
    // The cover is stored in the order, where `SetUniformCut` compares it to see whether a new cut
    // is needed.
    _order.Volley = _volley ? _volley->Cover() : AthleteClothing::VolleyCover{};
    // The new token releases the old one, and the callback holds it only weakly. An earlier job
    // that finishes late therefore finds it expired and leaves the mesh alone, as does a job that
    // outlives this object.
    _awaited = std::make_shared<int>();
    const auto wear = [skin = _skin, awaited = std::weak_ptr(_awaited)](const AthleteClothing::MeshPtr& dressed) {
        if (!awaited.expired() && skin) skin->Mesh = dressed;
    };
    // Both ways start from the bare mesh, not the one now worn, so a second cut can bring back
    // skin that the first removed.
    const auto dressed = AthleteClothing::SewInBackground ? AthleteClothing::DressLater(_bareSkin, _order, wear)
                                                          : AthleteClothing::Dress(_bareSkin, _order);
    // A mesh that is returned at once is worn at once. On null the present mesh stays until `wear`
    // is called.
    if (dressed) _skin->Mesh = dressed;
}

// --- the modelled kit -------------------------------------------------------------------------------------------

void BodyDressing::WearKit() {
    if (_body.Order.Player && ModelledKit::Available(_body.Female)) {
        try {
            _kit = ModelledKit::Dress(_body);
        } catch (const std::exception& error) {
            // A failure leaves `_kit` empty, and the code below then turns on the sewn clothes of
            // the shell.
            engine::Log::Warning(std::string("Modelled kit skipped; wearing the shell clothes: ") + error.what());
        }
    }
    if (_kit && VolleyKit::Available(_body.Female)) {
        try {
            _volley.emplace(_body);
            // The basketball top is hidden only once the uniform exists, so a uniform that fails
            // to build leaves the body with its top.
            _kit->Show(ModelledKit::Top, false);
        } catch (const std::exception& error) {
            engine::Log::Warning(std::string("Volleyball uniform skipped; wearing the basketball kit: ") +
                                 error.what());
        }
    }
    // The modelled shorts stay visible only for a man without the volleyball uniform. A woman
    // without it wears the modelled top with shorts sewn from the shell, which is what
    // `ShellShorts` tells the tailor.
    if (_kit && (_volley || _body.Female)) _kit->Show(ModelledKit::Shorts, false);
    ShowArmSleeves(true);
    _order.Modelled = _kit.has_value();
    _order.ShellShorts = _kit && !_volley && _body.Female;
    if (!_shell) return;
    // On when the shell supplies all the clothes or just the shorts, and off when the modelled
    // clothes cover both.
    _shell->Switch("BRIMVALE_SEWN_KIT", !_kit || _order.ShellShorts);
}

void BodyDressing::ShowArmSleeves(bool shown) {
    if (!_kit) return;
    // Zero gear hides both sleeves, which `Mark` uses for a body with an opponent's motif.
    const std::int32_t gear = shown ? BodyTraits::GearOf(_body.Order.Appearance) : 0;
    _kit->Show(ModelledKit::SleeveRight, gear & BodyTraits::RightSleeve);
    _kit->Show(ModelledKit::SleeveLeft, gear & BodyTraits::LeftSleeve);
    if (_volley) _volley->WearArmSleeves(*_kit);
}

void BodyDressing::SetUniformCut(bool sleeveless) {
    if (!_volley) return;
    _volley->Cut(sleeveless);
    // Before the first `Sew` there is no token, so the constructor's own `SetKit` does not start a
    // cut that would be replaced at once. Later calls sew again only if the cover really changed.
    if (_skin && _awaited && !(_volley->Cover() == _order.Volley)) Sew();
}

// --- paint ------------------------------------------------------------------------------------------------------

void BodyDressing::SetKit(const KitPaint& paint, const std::optional<ShoeColors>& shoes) {
    // Opponent marks go first, and this also brings back the arm sleeves that a motif had hidden.
    Mark({});
    SetUniformCut(paint.Design > 0 && _body.Female);

    const Color ink = paint.Number.value_or(KitAppearance::Trim(paint.Shirt));
    const ShoeColors worn = shoes.value_or(ShoeColors{PlainUpper, PlainSole, paint.Shirt, 0.0f, 0, 0, Color::White});
    if (_shell) PaintShell(paint, ink, worn);
    if (_kit) PaintModelledKit(paint, ink);
    SetShoes(worn);

    // The design chooses the font of the name, so a changed design prints the stored name again.
    // The exchange saves the new design before `SetJerseyName` reads it.
    if (std::exchange(_nameDesign, paint.Design) != paint.Design) SetJerseyName(_name);
}

void BodyDressing::PaintShell(const KitPaint& paint, Color ink, const ShoeColors& shoes) {
    _shell->SetColor(paint.Shirt);
    _shell->Set("_Trim", paint.Trim.value_or(PlainTrim));
    _shell->Set("_Shorts", paint.Shorts.value_or(PlainShorts));
    _shell->Set("_Pattern", static_cast<float>(paint.Pattern));
    _shell->Set("_Gradient", paint.Gradient.value_or(KitAppearance::NoGradient));
    _shell->Set("_NumberInk", ink);
    _shell->Set("_ShoeUpper", shoes.Upper);
    _shell->Set("_ShoeSole", shoes.Sole);
    _shell->Set("_ShoeStripe", shoes.Band.WithAlpha(1.0f));
    _shell->Set("_ShoeCut", shoes.Cut);
    KitShaderVariant::ApplyShirt(*_shell, !_kit);
}

void BodyDressing::PaintModelledKit(const KitPaint& paint, Color ink) {
    const auto pattern = static_cast<app::KitPattern>(paint.Pattern);
    const bool isTrimmedElsewhere = pattern == app::KitPattern::SidePanels || pattern == app::KitPattern::ShoulderYoke;
    const Color trim = paint.Trim.value_or(PlainTrim);
    KitPaint whole = paint;
    // Filled in here so that the shorts have a colour in both branches; the second one reads it
    // without a check.
    whole.Shorts = paint.Shorts.value_or(PlainShorts);
    if (_volley) {
        _volley->Paint(whole, ink);
    } else {
        // The last colour is the trim only if the club gave one and the pattern does not already
        // use it for side panels or a yoke. Otherwise it is the number's ink.
        _kit->Paint(ModelledKit::Top, paint.Shirt, trim, paint.Trim && !isTrimmedElsewhere ? trim : ink);
        _kit->Paint(ModelledKit::Shorts, *whole.Shorts, trim, paint.Shirt);
        if (Material* top = _kit->MaterialOf(ModelledKit::Top)) {
            top->Set("_NumberInk", ink);
            top->Set("_Pattern", static_cast<float>(paint.Pattern));
            top->Set("_Gradient", paint.Gradient.value_or(KitAppearance::NoGradient));
            // The lines come from the shell, so the pattern sits at the same heights on the
            // modelled top as on the painted shirt.
            top->Set("_Hip", _order.Lines.Hip);
            top->Set("_Neck", _order.Lines.Neck);
            top->Set("_Shoulder", _order.Lines.Shoulder);
            KitShaderVariant::ApplyShirt(*top, true);
        }
    }
    constexpr float SleeveShade = 0.7f;
    constexpr Color Sock{0.84f, 0.86f, 0.9f};
    // Sleeves take their colour from the athlete, not the club, and so stay the same in any kit.
    const Color gear = BodyTraits::GearColor(_body.Order.Appearance);
    _kit->Paint(ModelledKit::Socks, _shell ? _shell->ColorOf("_Sock") : Sock, trim, trim);
    for (const std::string_view sleeve : {ModelledKit::SleeveLeft, ModelledKit::SleeveRight})
        _kit->Paint(sleeve, gear, gear.Scaled(SleeveShade), gear);
}

void BodyDressing::SetShoes(const ShoeColors& shoes) {
    if (_kit) PaintShoes(*_kit, shoes);
}

template <typename Change>
void BodyDressing::ForShirts(const Change& change) {
    if (_shell) change(*_shell);
    Material* top = _kit ? _kit->MaterialOf(ModelledKit::Top) : nullptr;
    if (top) change(*top);
}

void BodyDressing::SetJerseyNumber() {
    const auto digits = engine::Resources::Load<engine::Texture>("UiArt/JerseyDigits");
    const std::int32_t number = BodyTraits::JerseyNumber(_body.Order.Appearance);
    ForShirts([&](Material& shirt) {
        if (digits) shirt.Set("_Digits", digits);
        // The shirt shows two digits at most, so appearance 99, which gives 100, is printed as 99.
        shirt.Set("_Number", static_cast<float>(std::clamp(number, 1, 99)));
    });
    if (_volley) _volley->Number(digits, number);
}

void BodyDressing::SetJerseyName(std::string name) {
    // Kept for `SetKit`, which passes this very field back in. The parameter is a copy, so moving
    // from it is harmless there.
    _name = std::move(name);
    const JerseyName::Print print = JerseyName::For(_name, SevenCollectionArtwork::FontFor(_nameDesign));
    ForShirts([&](Material& shirt) {
        shirt.Set("_Name", print.Letters);
        shirt.Set("_NameAspect", print.Aspect);
    });
    if (_volley) _volley->Name(print.Letters, print.Aspect);
}

// --- other clubs ------------------------------------------------------------------------------------------------

void BodyDressing::SetOpponentIdentity(const OpponentIdentity& identity) {
    Mark(identity);
    SetUniformCut(IsSleeveless(identity.Motif, _body.Female));
}

void BodyDressing::Mark(const OpponentIdentity& identity) {
    ShowArmSleeves(identity.Motif == 0);
    const std::int32_t tile = app::OpponentWardrobe::TileForMotif(identity.Motif);
    // At most one set of artwork is loaded: the rival pictures if the motif has a tile, else the
    // atlas for a motif above 0. The unused pictures are null and are still written, which
    // replaces those of an earlier club.
    const auto kitArt = PictureIf(tile >= 0, "BrimvaleRivalKitArt");
    const auto shortArt = PictureIf(tile >= 0, "BrimvaleRivalShortArt");
    const auto ownArt = PictureIf(identity.Motif > 0 && tile < 0, "BrimvaleOpponentAtlas");
    const auto mark = [&](Material& garment, Vec4 torso, Vec4 crest, bool isShorts) {
        garment.Set("_OpponentDesign", static_cast<float>(identity.Motif));
        garment.Set("_OpponentStudioTile", static_cast<float>(tile));
        garment.Set("_OpponentKitArt", kitArt);
        garment.Set("_OpponentShortArt", shortArt);
        garment.Set("_OpponentMotifs", ownArt);
        garment.Set("_OpponentAccent", identity.Accent);
        garment.Set("_OpponentShortAccent", identity.ShortsAccent);
        garment.Set("_OpponentShorts", isShorts ? 1.0f : 0.0f);
        garment.Set("_OpponentCrest", identity.Crest);
        garment.Set("_HasOpponentCrest", identity.Crest ? 1.0f : 0.0f);
        garment.Set("_OpponentTorso", torso);
        garment.Set("_OpponentCrestRect", crest);
    };

    // Bound by position, so the names must follow the order of the fields in `Lines`.
    const auto& [hip, neck, knee, shoulder, length] = _order.Lines;
    if (_shell) {
        constexpr float OverHip = 0.035f, OverNeck = 0.06f;
        const std::int32_t gear = _body.Order.Player ? BodyTraits::GearOf(_body.Order.Appearance) : 0;
        // The shell shows arm sleeves only without a motif and without a modelled kit, which has
        // sleeves of its own. In other cases the mask leaves just the wristbands.
        const bool sleevesToo = identity.Motif == 0 && !_kit;
        _shell->Set("_Gear", static_cast<float>(sleevesToo ? gear : gear & BodyTraits::Wristbands));
        mark(*_shell, {hip + OverHip, neck + OverNeck, shoulder, 0.0f},
             {shoulder * 0.64f, neck - 0.055f, 0.065f, 0.073f}, false);
        _shell->Switch("BRIMVALE_KIT_OPPONENT", identity.Motif > 0);
    }
    const auto markAll = [&, shoulder = shoulder](const ModelledKit::Worn& kit) {
        for (const ModelledKit::Garment& garment : kit.Garments) {
            const bool isShorts = garment.Name == ModelledKit::Shorts || garment.Name == VolleyKit::Shorts;
            const bool isTop = garment.Name == ModelledKit::Top;
            // Socks, shoes and arm sleeves carry no club marks.
            if (!isShorts && !isTop && !garment.Name.starts_with(VolleyKit::Jersey)) continue;
            constexpr float Straps = 0.1f;
            // Heights come from the garment's own mesh, less the straps on the basketball top. If
            // that top reaches from 0.9 to 1.5, `high` is 1.4 and its crest sits at 1.28. The
            // crest on shorts is measured up from their lower edge instead.
            const auto height = VolleyKitCut::Height(*garment.Renderer->Mesh);
            const float low = height.Least, high = height.Greatest - (isTop ? Straps : 0.0f);
            mark(*garment.Fabric, {low, high, shoulder, 0.0f},
                 isShorts ? Vec4{shoulder * 0.62f, low + 0.085f, 0.055f, 0.062f}
                          : Vec4{shoulder * 0.56f, high - 0.12f, 0.065f, 0.073f},
                 isShorts);
            KitShaderVariant::Apply(*garment.Fabric);
        }
    };
    if (_kit) markAll(*_kit);
    if (_volley) markAll(_volley->Garments());
}

} // namespace presentation
