/*
 * Writes the settings held by GraphicsTier into the engine: quality and pipeline, shader globals
 * for fill light and court, the floor's draw order, and the renderers of hall, crowd and athletes.
 * The settings are static and shared by these functions, so EnsureLoaded has to run before they
 * are read. Nodes are picked by name, then their renderers are disabled, given a coarser mesh
 * level or another material. Nothing here enables a renderer again, so a richer setting does not
 * bring back what an earlier call hid.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <set>
#include <vector>

#include "base/Text.h"
#include "engine/core/Log.h"
#include "engine/platform/Application.h"
#include "engine/platform/Screen.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "presentation/body/SkinnedReach.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/MobilePipeline.h"

/// Puts the tier into effect. The parts of a hall are known by the names of their nodes.
namespace presentation {
namespace {

using engine::Inactive;
using engine::Light;
using engine::MeshRenderer;
using engine::Node;
using engine::Quality;
using engine::Renderer;
using engine::Shader;
using engine::Vec3;
using engine::Vec4;

constexpr const char* FillLight = "_BrimvaleFill";
constexpr const char* FillDirection = "_BrimvaleFillDir";
constexpr const char* Matte = "_BrimvaleMatte";
constexpr const char* PlainLightOn = "_BrimvalePlainLight";
constexpr const char* PlainSheenName = "_BrimvalePlainSheen";

using NodeNames = std::span<const std::string_view>;

constexpr std::array<std::string_view, 11> PropsLeftOut{
    "Local ball-rack",     "Local equipment-cases", "Local plant",         "Local water bottle",
    "Local bench towel",   "Local table towel",     "Local ball cart",     "Local wall sconce",
    "Local folding chair", "Local waste-bin",       "Local trophy cabinet"};
constexpr std::array<std::string_view, 6> WallCloth{"Local club flags",   "Local Banners",       "Local title",
                                                    "Local left-pennant", "Local right-pennant", "Local left-wall"};
constexpr std::string_view ClubFlags = "Local club flags";
constexpr std::string_view ClubFlag = "Club flag export";
constexpr std::array<std::string_view, 2> FlagShape{ClubFlag, "Pennant rod export"};
constexpr std::array<std::string_view, 3> LeagueBanner{"League banner", "Banner gold rule", "Gold volleyball printed"};
constexpr std::array<std::string_view, 6> SmallFittings{"corner fastener", "stitched hem", "bracket arm",
                                                        "bracket ring",    "finial",       "wall plate"};
// Also listed in SmallFittings; kept apart so that SimplifyClubFlags can spare the hem when flags
// are detailed.
constexpr std::array<std::string_view, 1> StitchedHem{"stitched hem"};
constexpr std::array<std::string_view, 1> BleacherCushion{"cushion"};
constexpr std::array<std::string_view, 1> BleacherSupport{"support"};
constexpr std::array<std::string_view, 2> SimpleCourtsideLeavesOut{"NearCoach", "FarCoach"};

// Limits that CoarseLod aims for. A mesh whose coarsest level is still larger stays above them.
constexpr int FlagTriangles = 300;
constexpr int DetailedFlagTriangles = 900;
constexpr int BannerTriangles = 800;
constexpr int CushionTriangles = 1100;
constexpr int BleacherTriangles = 1400;

/// Metres.
constexpr float PlayerBoxSize = 6.0f;
// Below the 2000 where IsFloorMaterial begins, so a later call leaves alone what OrderFloor has
// numbered. From 1950 there is room for 50 materials before that no longer holds.
constexpr int FloorQueue = 1950;

std::vector<Renderer*> RenderersBelow(const Node& node) { return node.GetAllBelow<Renderer>(Inactive::Include); }

void HideBelow(const Node& node) {
    for (Renderer* renderer : RenderersBelow(node)) renderer->SetEnabled(false);
}

// The first hallParts children of the root. The clamp turns a negative count into an empty span
// and a too large one into all the children.
std::span<Node* const> HallParts(const Node& root, int hallParts) {
    return root.Children().first(static_cast<std::size_t>(std::clamp(hallParts, 0, root.ChildCount())));
}

void CoarsenIfMesh(Renderer& renderer, int triangles) {
    if (auto* mesh = dynamic_cast<MeshRenderer*>(&renderer)) GraphicsTier::Coarsen(*mesh, triangles);
}

// With FlagDetail the flag keeps its hem and a finer mesh, while the other small fittings go.
// Without it only the cloth and its rod stay, both at the coarse limit.
void SimplifyClubFlags(Renderer& part) {
    const std::string& name = part.Owner().Name;
    if (GraphicsTier::FlagDetail) {
        if (GraphicsTier::ContainsAny(name, SmallFittings) && !GraphicsTier::ContainsAny(name, StitchedHem))
            part.SetEnabled(false);
        else if (name.starts_with(ClubFlag))
            CoarsenIfMesh(part, DetailedFlagTriangles);
    } else if (GraphicsTier::StartsWithAny(name, FlagShape)) {
        CoarsenIfMesh(part, FlagTriangles);
        if (name.starts_with(ClubFlag) && part.Material()) part.Material()->Set("_ClubFlag", 0.0f);
    } else {
        part.SetEnabled(false);
    }
}

void SimplifyWallCloth(Renderer& part) {
    const std::string& name = part.Owner().Name;
    // The league banner keeps its mesh and fittings at either setting, so its test comes before
    // anything is disabled.
    if (GraphicsTier::StartsWithAny(name, LeagueBanner) || GraphicsTier::WallClothDetail) return;
    if (GraphicsTier::ContainsAny(name, SmallFittings))
        part.SetEnabled(false);
    else
        CoarsenIfMesh(part, BannerTriangles);
}

void SimplifyBleachers(Renderer& part, bool cushions) {
    const std::string& name = part.Owner().Name;
    // The cushion test comes first, so a name with both words counts as a cushion. Parts with
    // neither word stay as they are.
    if (GraphicsTier::ContainsAny(name, BleacherCushion)) {
        if (cushions)
            CoarsenIfMesh(part, CushionTriangles);
        else
            part.SetEnabled(false);
    } else if (GraphicsTier::ContainsAny(name, BleacherSupport)) {
        CoarsenIfMesh(part, BleacherTriangles);
    }
}

// The range leaves out materials that OrderFloor has already moved below 2000.
bool IsFloorMaterial(const std::shared_ptr<engine::Material>& material) {
    return material && material->Queue() >= 2000 && material->Queue() <= 2449;
}

/// Thin, and about as high as the floor.
bool IsFloorLayer(const Renderer& renderer) {
    const auto material = renderer.Material();
    if (!IsFloorMaterial(material) || !material->Shader() || material->Shader()->Name() != "Brimvale/Graybox")
        return false;
    const engine::Bounds bounds = renderer.Bounds();
    const float top = bounds.Max().Y;
    // A sheet from -0.05 to 0.02 is 0.07 thick with its top at 0.02 and passes; a box from 0 to
    // 0.45 fails on both counts.
    return bounds.Size().Y <= 0.15f && top >= -0.25f && top <= 0.12f;
}

// Built on the first call and then shared, so ApplyToAthletes can tell by comparing pointers
// whether a body has it already.
const std::shared_ptr<engine::Material>& PlainBody() {
    static const auto plain =
        std::make_shared<engine::Material>(Shader::Find("BrimvaleGraybox"), "Plain body (measurement)");
    return plain;
}

} // namespace

// A negative number leaves the engine's own value in place, and so does zero for cascades, shadow
// distance, frame rate and bone weights. Quality has to be filled before FromQuality copies it
// into the pipeline.
void GraphicsTier::ApplyQuality() {
    EnsureLoaded();
    Quality& quality = Quality::Current();
    if (PixelLights >= 0) quality.PixelLights = PixelLights;
    if (Msaa >= 0) quality.SampleCount = Msaa;
    if (!Shadows) quality.Shadows = Quality::ShadowUse::Off;
    if (ShadowCascades > 0) quality.ShadowCascades = ShadowCascades;
    if (ShadowResolutionLevel >= 0) quality.ShadowResolution = std::min(ShadowResolutionLevel, 3);
    if (ShadowDistance > 0.0f) quality.ShadowDistance = ShadowDistance;
    if (VSyncCount >= 0) quality.VSync = VSyncCount;
    if (TargetFrameRate > 0) engine::Application::Current().TargetFrameRate = TargetFrameRate;
    ApplyTextureLimit();
    if (HardShadows)
        for (Light* light : engine::Scene::FindAll<Light>())
            if (light->Shadows == Light::Softness::Soft) light->Shadows = Light::Softness::Hard;
    MobilePipeline::FromQuality();
    if (SkinWeights > 0) quality.BoneWeights = SkinWeights >= 4 ? 4 : SkinWeights == 2 ? 2 : 1;
    if (Refresh >= 1) AskRefreshRate();
}

void GraphicsTier::AskRefreshRate() {
    const float shown = engine::Screen::RefreshRate();
    // Half a hertz of room lets a screen that reports 59.94 count as 60, so the screen is not set
    // anew for nothing.
    if (std::abs(shown - static_cast<float>(Refresh)) <= 0.5f) return;
    engine::Screen::Resize(engine::Screen::Width(), engine::Screen::Height(), Refresh);
    char line[80];
    std::snprintf(line, sizeof line, "GRAPHICS TIER refresh asked %d (was %.1f)", Refresh, static_cast<double>(shown));
    engine::Log::Info(line);
}

void GraphicsTier::ApplyTextureLimit() {
    EnsureLoaded();
    if (TextureLimit >= 0) Quality::Current().TextureLimit = TextureLimit;
}

void GraphicsTier::FoldFillIntoAmbient() {
    EnsureLoaded();
    // Turned off, the setting must also wipe what an earlier call left in the globals.
    if (!FillInAmbient) {
        ClearFill();
        return;
    }
    for (Light* light : engine::Scene::FindAll<Light>()) {
        if (!light->IsActive() || light->Shape != Light::Kind::Directional || light->Shadows != Light::Softness::None ||
            light->Owner().Name != "Gym Fill Light")
            continue;
        const engine::Color& tint = light->Tint;
        const float amount = light->Intensity;
        // Colour times intensity, so 0.5 at intensity 0.4 becomes 0.2. The fourth number tells the
        // shaders how to use it: 2 for diffuse light alone, 1 for the whole light.
        Shader::Global().Set(FillLight,
                             Vec4{tint.R * amount, tint.G * amount, tint.B * amount, FillDiffuseOnly ? 2.0f : 1.0f});
        // Reversed, so that it points from the surface towards the light.
        const Vec3 forward = light->Owner().Forward();
        Shader::Global().Set(FillDirection, Vec4{-forward.X, -forward.Y, -forward.Z, 0.0f});
        // With its share now in the globals, the light itself would light the hall a second time.
        light->SetEnabled(false);
        char line[80];
        std::snprintf(line, sizeof line, "GRAPHICS TIER fill light in the shaders (%.2f, %s)",
                      static_cast<double>(amount), FillDiffuseOnly ? "diffuse" : "whole light");
        engine::Log::Info(line);
    }
}

void GraphicsTier::ClearFill() { Shader::Global().Set(FillLight, Vec4{}); }

void GraphicsTier::ApplyCourtFinish() {
    EnsureLoaded();
    Shader::Global().Set(Matte, MatteCourt ? 1.0f : 0.0f);
    Shader::Global().Set(PlainLightOn, PlainLight ? 1.0f : 0.0f);
    Shader::Global().Set(PlainSheenName, PlainSheen);
}

void GraphicsTier::ClearCourtFinish() {
    Shader::Global().Set(Matte, 0.0f);
    Shader::Global().Set(PlainLightOn, 0.0f);
}

// Numbers the floor layers from the top down: tops at 0.02, 0.01 and 0 get 1950, 1951 and 1952.
// With lower queues drawn first, the upper layer is in the depth buffer before those it covers.
void GraphicsTier::OrderFloor(const Node& root) {
    EnsureLoaded();
    if (!FloorOrder) return;
    std::vector<Renderer*> layers = RenderersBelow(root);
    std::erase_if(layers, [](const Renderer* renderer) { return !IsFloorLayer(*renderer); });
    std::stable_sort(layers.begin(), layers.end(),
                     [](const Renderer* a, const Renderer* b) { return a->Bounds().Max().Y > b->Bounds().Max().Y; });
    // A material shared by several layers keeps the number of the highest; a second one would move
    // it behind.
    std::set<std::shared_ptr<engine::Material>> seen;
    int queue = FloorQueue;
    for (const Renderer* layer : layers)
        for (const auto& material : layer->Materials)
            if (IsFloorMaterial(material) && seen.insert(material).second) material->SetQueue(queue++);
}

// Gives each skin a fixed box of about six metres, set in the space of its root bone or, without
// one, of its own node.
void GraphicsTier::LightenAthlete(const Node& athlete, const Node* hips) {
    EnsureLoaded();
    if (!FixedBounds) return;
    for (auto* skin : athlete.GetAllBelow<engine::SkinnedMeshRenderer>(Inactive::Include)) {
        const Node& frame = skin->RootBone ? *skin->RootBone : skin->Owner();
        const Vec3 scale = frame.Scale();
        // Absolute, since a mirrored bone has a negative scale, and never zero, since the size is
        // divided by it.
        const float largest = std::max({std::abs(scale.X), std::abs(scale.Y), std::abs(scale.Z), 0.0001f});
        const Vec3 centre =
            hips ? hips->Position() + Vec3{0.0f, 0.4f, 0.0f} : frame.Position() + Vec3{0.0f, 1.4f, 0.0f};
        // The box is in local units: at scale 0.01 half the size is 3 / 0.01 = 300. Dividing by
        // the largest scale keeps the other axes from growing past six metres.
        const float half = 0.5f * PlayerBoxSize / largest;
        skin->LocalBounds = engine::Bounds{frame.ToLocal(centre), {half, half, half}};
        if (skin->Mesh) SkinnedReach::Of(skin->Mesh);
    }
}

// ApplyToCrowd has to come first, even without stands, because it loads the settings that the next
// lines read.
void GraphicsTier::ApplyToHall(const Node& root, int hallParts, const Node* stands) {
    ApplyToCrowd(stands);
    if (HallDecor != Decor::Full) Simplify(root, hallParts, HallDecor);
    if (HallShadows) return;
    const auto dropShadows = [](const Node& part) {
        for (Renderer* renderer : RenderersBelow(part)) {
            // Such a renderer shows nothing but its shadow, so without shadows it has nothing left
            // to draw. The others stay visible and only stop casting.
            if (renderer->Shadows == engine::ShadowMode::Only)
                renderer->SetEnabled(false);
            else
                renderer->Shadows = engine::ShadowMode::Off;
        }
    };
    for (const Node* part : HallParts(root, hallParts)) dropShadows(*part);
    if (stands) dropShadows(*stands);
}

void GraphicsTier::ApplyToCrowd(const Node* stands) {
    EnsureLoaded();
    if (!Crowd && stands) HideBelow(*stands);
}

// Sorts the hall parts by name into props, wall cloth and bleachers; a part that matches none is
// untouched. Props go at whatever decor is given, while cloth and cushions are hidden for Removed
// and otherwise thinned out.
void GraphicsTier::Simplify(const Node& root, int hallParts, Decor decor) {
    EnsureLoaded();
    const bool removes = decor == Decor::Removed;
    for (const Node* part : HallParts(root, hallParts)) {
        const bool cloth = StartsWithAny(part->Name, WallCloth);
        if (StartsWithAny(part->Name, PropsLeftOut) || (cloth && removes)) {
            HideBelow(*part);
        } else if (cloth) {
            const bool flags = part->Name.starts_with(ClubFlags);
            for (Renderer* renderer : RenderersBelow(*part))
                flags ? SimplifyClubFlags(*renderer) : SimplifyWallCloth(*renderer);
        } else if (part->Name.find("bleacher") != std::string::npos) {
            for (Renderer* renderer : RenderersBelow(*part)) SimplifyBleachers(*renderer, !removes);
        }
    }
    // Looked up under the root by name, so it is found even when it lies past hallParts.
    const Node* courtside = KeepCoaches ? nullptr : root.Child("Courtside");
    if (!courtside) return;
    for (const std::string_view name : SimpleCourtsideLeavesOut)
        if (const Node* coach = courtside->Child(name)) HideBelow(*coach);
}

void GraphicsTier::ApplyToAthletes(const Node& root) {
    EnsureLoaded();
    if (Athletes && Hair && Eyes && KitShader) return;
    static constexpr std::array<std::string_view, 3> eyeParts{"eye", "brow", "lash"};
    for (auto* skin : root.GetAllBelow<engine::SkinnedMeshRenderer>(Inactive::Include)) {
        const bool hair = base::Lower(skin->Owner().Name).starts_with("roster hair");
        const bool eyes = ContainsAny(skin->Owner().Name, eyeParts);
        if (!Athletes || (hair && !Hair) || (eyes && !Eyes)) skin->SetEnabled(false);
        // Hair and eyes keep their own material; only the rest of the body turns plain. A skin
        // that is plain already is passed over.
        if (KitShader || hair || eyes || skin->Material() == PlainBody()) continue;
        std::fill(skin->Materials.begin(), skin->Materials.end(), PlainBody());
    }
}

void GraphicsTier::Coarsen(MeshRenderer& renderer, int triangles) {
    const int level = CoarseLod(renderer.Mesh.get(), triangles);
    if (level >= 0) renderer.Level = level;
}

// Level 0 is the mesh itself and level n is Coarser[n - 1]; -1 means there is nothing to choose
// from. With coarser meshes of 2000, 900 and 400 triangles below a larger one, a limit of 1000
// gives level 2.
int GraphicsTier::CoarseLod(const engine::Mesh* mesh, int triangles) {
    if (!mesh || mesh->Coarser.empty()) return -1;
    if (mesh->Data().TriangleCount() <= triangles) return 0;
    const auto fits = [&](const auto& coarser) { return coarser->Data().TriangleCount() <= triangles; };
    // The search stops before the last entry, so when none fits the result is the last one, not
    // the end. This needs a list that is not empty and runs from fine to coarse.
    const auto found = std::find_if(mesh->Coarser.begin(), mesh->Coarser.end() - 1, fits);
    return static_cast<int>(found - mesh->Coarser.begin()) + 1;
}

bool GraphicsTier::StartsWithAny(std::string_view name, std::span<const std::string_view> prefixes) {
    return std::any_of(prefixes.begin(), prefixes.end(), [&](auto prefix) { return name.starts_with(prefix); });
}

// Both sides are lowered, so unlike StartsWithAny it ignores case. An empty list matches nothing.
bool GraphicsTier::ContainsAny(std::string_view name, std::span<const std::string_view> parts) {
    const std::string lower = base::Lower(name);
    return std::any_of(parts.begin(), parts.end(),
                       [&](auto part) { return lower.find(base::Lower(part)) != std::string::npos; });
}

} // namespace presentation
