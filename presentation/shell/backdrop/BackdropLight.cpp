/*
 * Lights the hall behind the menus with two lamps and changes its materials, in one way for the
 * local gym and in another for the arena. GoldenHour holds the mood while a hall is built, and
 * DressHall then goes over the finished hall once. Ambient light, shader values and quality are
 * global, so Apply sets them again on each call, and Withdraw gives up the look when the menus go.
 * Both lamps and ambient colours are multiplied by ArenaLighting::Exposure, so they keep their
 * balance.
 */
#include "presentation/shell/backdrop/BackdropLight.h"

#include <algorithm>
#include <array>
#include <string>
#include <string_view>
#include <utility>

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
#include "presentation/venues/MobileVenue.h"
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

// A beam is intensity, tint and Euler angles in degrees. The sun shares only its yaw with
// LocalLook::GoldenSun and has a height of its own.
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

// Compared with whole node names in DressHall; a piece that is renamed in the hall but not here
// shows up again behind the menus.
constexpr std::array<std::string_view, 10> NetPieces{"Net",           "Tape",          "BottomTape", "Post+",
                                                     "Post-",         "Antenna+",      "Antenna-",   "PaddedPost",
                                                     "AntennaStripe", "Local pad band"};

// The arena has plain light, and brighter walls than in a match.
constexpr LocalLook::Beam ArenaKey{0.85f, {1.0f, 0.97f, 0.9f}, {42.0f, 24.0f, 0.0f}};
constexpr LocalLook::Beam ArenaFill{0.45f, {0.8f, 0.9f, 1.0f}, {28.0f, -150.0f, 0.0f}};
constexpr float ArenaShadow = 0.45f;
constexpr Color ArenaSky{0.85f, 0.9f, 0.98f}, ArenaEquator{0.5f, 0.56f, 0.62f}, ArenaGround{0.38f, 0.35f, 0.31f};
// Node names and their paint. Pieces with the same name share one material.
constexpr std::array<std::pair<std::string_view, Color>, 7> ArenaWalls{{{"Far gym wall", {0.16f, 0.3f, 0.58f}},
                                                                        {"Near gym wall", {0.16f, 0.3f, 0.58f}},
                                                                        {"Upper wall band", {0.2f, 0.38f, 0.7f}},
                                                                        {"Wall padding", {0.1f, 0.36f, 0.8f}},
                                                                        {"Far identity backdrop", {0.08f, 0.3f, 0.7f}},
                                                                        {"Scoreboard panel", {0.08f, 0.3f, 0.7f}},
                                                                        {"Side hall wall", {0.14f, 0.26f, 0.5f}}}};

void Shine(Node& root, std::string name, const LocalLook::Beam& beam, float shadow) {
    Node& node = Node::Create(std::move(name), &root);
    node.SetLocalRotation(Quaternion::Euler(beam.Angles));
    auto& light = node.Add<engine::Light>();
    light.Intensity = beam.Intensity * ArenaLighting::Exposure;
    light.Tint = beam.Tint;
    using enum engine::Light::Softness;
    // The fill lights pass 0 and keep the component's default kind of shadow; only a key light
    // asks for one, hard in the lean picture.
    if (shadow > 0.0f) light.Shadows = LeanPicture::IsOn() ? Hard : Soft;
    light.ShadowStrength = shadow;
    light.ShadowBias = 0.035f;
    light.NormalBias = 0.2f;
}

// Paints copies, so whatever else uses the original material keeps its colours. The copies are
// handed to the hall's resources.
void DressArena(Node& hall) {
    PresentationResources& owned = PresentationResources::For(hall);
    for (const auto& [name, tint] : ArenaWalls) {
        std::shared_ptr<engine::Material> paint;
        for (Renderer* wall : hall.GetAllBelow<Renderer>()) {
            if (wall->Owner().Name != name || !wall->Material()) continue;
            // The first wall of this name that has a material gives the copy, and the others of
            // that name take it over.
            if (!paint) {
                paint = owned.Own(wall->Material()->Copy());
                paint->SetColor(tint);
                paint->Set("_Gloss", 0.0f);
            }
            wall->SetMaterial(paint);
        }
    }
    // Every sign goes here, while in the gym only those go that tell of a match.
    for (const engine::TextMesh* sign : hall.GetAllBelow<engine::TextMesh>()) sign->Owner().SetActive(false);
}

// Score signs match by their beginning, so any ending will do; the other two names must match
// whole.
bool TellsOfAMatch(const std::string& sign) {
    return sign.starts_with("Local score") || sign == "Local round" || sign == "Local club name";
}

} // namespace

// The mood is global, so the object has to live until the hall is built, across all frames that
// this takes.
BackdropLight::GoldenHour::GoldenHour() { LocalLook::Set(LocalLook::Mood::Golden); }

// Goes back to the afternoon, not to whatever mood was set before, so two of these must not be
// nested.
BackdropLight::GoldenHour::~GoldenHour() {
    LocalLook::Set(LocalLook::Mood::Afternoon);
    LocalLook::SetShafts(nullptr);
}

// Keeps a reference to the stage, which must outlive this object. The lamps are chosen here once,
// while Apply asks for the venue each time, so another venue needs a new object.
BackdropLight::BackdropLight(Node& root, const Node& stage) : _stage(stage) {
    const bool isGym = MobileVenue::Local();
    Shine(root, "Menu gym key light", isGym ? Sun : ArenaKey, isGym ? SunShadow : ArenaShadow);
    Shine(root, "Menu gym fill light", isGym ? Lamps : ArenaFill, 0.0f);
}

// In the gym the materials are changed in place, not copied as in the arena.
void BackdropLight::DressHall(Node& hall) {
    if (!MobileVenue::Local()) return DressArena(hall);
    // Inactive pieces are dressed too, so one that is switched on later does not bring the match's
    // look back.
    for (Renderer* piece : hall.GetAllBelow<Renderer>(engine::Inactive::Include)) {
        const std::string& name = piece->Owner().Name;
        const auto material = piece->Material();
        if (material && (name == "Floor" || name == "AttackZone" || name == "FreeZone"))
            material->Set("_Smoothness", FloorSheen);
        if (material && name == "Local light shaft") material->Set("_Strength", ShaftStrength);
        if (std::ranges::count(NetPieces, name) > 0) {
            // Only the renderer is switched off, not the node, so children go on drawing unless
            // their own names rule them out.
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
    // The glow is air, not a solid body, so it takes no part in shadows.
    air.Shadows = engine::ShadowMode::Off;
    air.ReceivesShadows = false;
}

void BackdropLight::Apply() const {
    // Static, so the names are looked up once and not on every frame.
    static const engine::PropertyId HallShade{"_BrimvaleHallShade"}, HallDim{"_BrimvaleHallDim"},
        Athletes{"_BrimvaleAthleteLight"}, AthletesFrom{"_BrimvaleAthleteDir"};
    constexpr float Exposure = ArenaLighting::Exposure;
    // Cleared before the venue is asked, as both venues need it.
    GraphicsTier::ClearFill();
    GraphicsTier::ClearCourtFinish();
    // The arena needs only its ambient light; the values and shadow settings below are for the gym
    // alone.
    if (!MobileVenue::Local()) {
        engine::Ambient::Current() = {ArenaSky.Scaled(Exposure), ArenaEquator.Scaled(Exposure),
                                      ArenaGround.Scaled(Exposure)};
        return;
    }
    engine::Ambient::Current() = {Sky.Scaled(Exposure), Sky.Scaled(Exposure), WarmGround.Scaled(Exposure)};

    engine::Values& global = engine::Shader::Global();
    // The third number is one over the range of heights, about 0.208, so the share of the way up
    // is a product: at 3.6 it is (3.6 - 1.2) * 0.208, or 0.5.
    global.Set(HallShade, Vec4{Shade, ShadeFrom, 1.0f / (ShadeTo - ShadeFrom)});
    global.Set(HallDim, Dim);
    global.Set(Athletes, AthleteLight.Numbers());
    // The angles are meant relative to the stage. Its rotation turns them into the world, so the
    // light meets the team from the same side wherever the stage faces.
    const Quaternion from = _stage.Rotation() * Quaternion::Euler(AthleteLightFrom);
    global.Set(AthletesFrom, Vec4{from * engine::Forward, AthleteWrap});
    AthleteRim::Look(Rim, RimStrength, RimPower);

    engine::Quality& quality = engine::Quality::Current();
    quality.ShadowResolution = LeanPicture::IsOn() ? 1 : 2;
    quality.ShadowCascades = 1;
    quality.ShadowDistance = ShadowDistance;
    // Must follow the settings above, as it takes them over from Quality.
    MobilePipeline::FromQuality();
}

// A live match has chosen its own look, which must not be cleared from under it; the pipeline
// leaves its menu state in any case.
void BackdropLight::Withdraw() {
    MobilePipeline::SetMenus(false);
    if (MobileVenue::Local() && MatchRunner::Live() == 0) LocalLook::Clear();
}

} // namespace presentation
