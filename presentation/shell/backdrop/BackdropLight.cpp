#include "presentation/shell/backdrop/BackdropLight.h"

#include <algorithm>
#include <array>
#include <string>

#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"
#include "engine/text/TextMesh.h"
#include "presentation/ball_and_cameras/picture/PlayPicture.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/LeanPicture.h"
#include "presentation/device/MobilePipeline.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/imported_athlete/dressing/AthleteRim.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/venues/arena/ArenaLighting.h"
#include "presentation/venues/court/CourtMaterials.h"
#include "presentation/venues/gym/LocalLook.h"

namespace presentation {

using engine::Color;
using engine::Node;
using engine::Quaternion;
using engine::Renderer;
using engine::Vec3;
using engine::Vec4;

namespace {

constexpr LocalLook::Beam Sun{0.9f, LocalLook::GoldenKeyColor, {60.0f, LocalLook::GoldenSun.Y, 0.0f}};
constexpr LocalLook::Beam Lamps{0.45f, {1.0f, 0.93f, 0.82f}, LocalLook::GoldenLamps};
constexpr float SunShadow = 0.35f;
constexpr Color Sky{0.3f, 0.34f, 0.46f}, WarmGround{0.3f, 0.22f, 0.16f};

// How much darker the upper hall is, and the heights between which it gets so.
constexpr float Shade = 0.55f, ShadeFrom = 1.2f, ShadeTo = 6.0f;
constexpr float Dim = 0.3f;

constexpr Color AthleteLight{0.22f, 0.17f, 0.1f, 0.25f};
constexpr Vec3 AthleteLightFrom{35.0f, -20.0f, 0.0f};
constexpr float AthleteWrap = 0.4f;
constexpr Color Rim{1.0f, 0.8f, 0.5f};
constexpr float RimStrength = 0.8f, RimPower = 2.4f;

constexpr float FloorSheen = 0.05f, ShaftStrength = 0.1f, Air = 0.24f;
constexpr int AirQueue = 3020;
constexpr float ShadowDistance = 18.0f;

constexpr std::array<std::string_view, 10> NetPieces{"Net",           "Tape",          "BottomTape", "Post+",
                                                     "Post-",         "Antenna+",      "Antenna-",   "PaddedPost",
                                                     "AntennaStripe", "Local pad band"};

void Shine(Node& root, std::string name, const LocalLook::Beam& beam, float shadow) {
    Node& node = Node::Create(std::move(name), &root);
    node.SetLocalRotation(Quaternion::Euler(beam.Angles));
    auto& light = node.Add<engine::Light>();
    light.Intensity = beam.Intensity * ArenaLighting::Exposure;
    light.Tint = beam.Tint;
    using enum engine::Light::Softness;
    if (shadow > 0.0f) light.Shadows = LeanPicture::IsOn() ? Hard : Soft;
    light.ShadowStrength = shadow;
    light.ShadowBias = 0.035f;
    light.NormalBias = 0.2f;
}

bool TellsOfAMatch(const std::string& sign) {
    return sign.starts_with("Local score") || sign == "Local round" || sign == "Local club name";
}

} // namespace

BackdropLight::GoldenHour::GoldenHour() { LocalLook::Set(LocalLook::Mood::Golden); }

BackdropLight::GoldenHour::~GoldenHour() {
    LocalLook::Set(LocalLook::Mood::Afternoon);
    LocalLook::SetShafts(nullptr);
}

BackdropLight::BackdropLight(Node& root, const Node& stage) : _stage(stage) {
    Shine(root, "Menu gym key light", Sun, SunShadow);
    Shine(root, "Menu gym fill light", Lamps, 0.0f);
}

void BackdropLight::DressHall(Node& hall) {
    for (Renderer* piece : hall.GetAllBelow<Renderer>(engine::Inactive::Include)) {
        const std::string& name = piece->Owner().Name;
        const auto material = piece->Material();
        if (material && (name == "Floor" || name == "AttackZone" || name == "FreeZone"))
            material->Set("_Smoothness", FloorSheen);
        if (material && name == "Local light shaft") material->Set("_Strength", ShaftStrength);
        if (std::ranges::count(NetPieces, name) > 0) {
            piece->SetEnabled(false);
            for (Renderer* part : piece->Owner().GetAllBelow<Renderer>(engine::Inactive::Include))
                if (part->Owner().Name == "Court edge interior depth") part->SetEnabled(false);
        }
    }
    for (const engine::TextMesh* sign : hall.GetAllBelow<engine::TextMesh>())
        if (TellsOfAMatch(sign->Owner().Name)) sign->Owner().SetActive(false);

    PresentationResources& owned = PresentationResources::For(hall);
    const auto look = owned.Own(CourtMaterials::MakeMaterial(Color::White, true));
    look->SetQueue(AirQueue);
    auto& air = Node::Create("Menu golden hour air", &hall)
                    .Add<engine::MeshRenderer>(owned.Own(PlayPicture::AirGlowMesh(Air, true)), look);
    air.Shadows = engine::ShadowMode::Off;
    air.ReceivesShadows = false;
}

void BackdropLight::Apply() const {
    static const engine::PropertyId HallShade{"_BrimvaleHallShade"}, HallDim{"_BrimvaleHallDim"},
        Athletes{"_BrimvaleAthleteLight"}, AthletesFrom{"_BrimvaleAthleteDir"};
    constexpr float Exposure = ArenaLighting::Exposure;
    engine::Ambient::Current() = {Sky.Scaled(Exposure), Sky.Scaled(Exposure), WarmGround.Scaled(Exposure)};
    GraphicsTier::ClearFill();
    GraphicsTier::ClearCourtFinish();

    engine::Values& global = engine::Shader::Global();
    global.Set(HallShade, Vec4{Shade, ShadeFrom, 1.0f / (ShadeTo - ShadeFrom)});
    global.Set(HallDim, Dim);
    global.Set(Athletes, AthleteLight.Numbers());
    const Quaternion from = _stage.Rotation() * Quaternion::Euler(AthleteLightFrom);
    global.Set(AthletesFrom, Vec4{from * engine::Forward, AthleteWrap});
    AthleteRim::Look(Rim, RimStrength, RimPower);

    engine::Quality& quality = engine::Quality::Current();
    quality.ShadowResolution = LeanPicture::IsOn() ? 1 : 2;
    quality.ShadowCascades = 1;
    quality.ShadowDistance = ShadowDistance;
    MobilePipeline::FromQuality();
}

void BackdropLight::Withdraw() {
    MobilePipeline::SetMenus(false);
    if (MatchRunner::Live() == 0) LocalLook::Clear();
}

} // namespace presentation
