/*
 * Turns a finished hall into the arena by the names of its pieces: some are repainted, others
 * hidden, then boxes, models and glow are added. `Steps` chooses between this and the club's gym,
 * and `Dress` runs the chosen routine to its end. `Light` is separate and adjusts ambient light
 * that has already been set. Paints made here are handed to the hall's `PresentationResources`.
 */
#include "presentation/venues/arena/ArenaDressing.h"

#include <algorithm>
#include <array>
#include <optional>
#include <span>
#include <string_view>

#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/MobileVenue.h"
#include "presentation/venues/arena/ArenaGlow.h"
#include "presentation/venues/arena/ArenaLighting.h"
#include "presentation/venues/arena/MobileArenaModels.h"
#include "presentation/venues/court/BoxRow.h"
#include "presentation/venues/court/GrayboxCourtBuilder.h"
#include "presentation/venues/gym/LocalGym.h"
#include "presentation/venues/gym/LocalLook.h"

namespace presentation {

using engine::Color;
using engine::Inactive;
using engine::Node;
using engine::Renderer;
using engine::Vec3;

namespace {

constexpr Color Roof{0.04f, 0.05f, 0.08f};

/// What becomes of the pieces of the built hall.
struct Change {
    std::string_view Name;
    /// Without one the piece is hidden.
    std::optional<Color> Tint = std::nullopt;
    /// Of a floor, which lies in the dark away from the court.
    bool FadesOut = false;
};

// Names must match exactly, and every piece that bears one is changed. A piece renamed where the
// hall is built silently keeps its old look.
constexpr auto Changes = std::to_array<Change>({
    {"High window"},
    {"Window mullion"},
    {"Bleacher base"},
    {"Bleacher seats"},
    {"Floor", ArenaDressing::Court, true},
    {"AttackZone", ArenaDressing::FrontZone, true},
    {"FreeZone", ArenaDressing::FreeZone, true},
    {"Upper wall band", ArenaDressing::Navy},
    {"Near wall band", ArenaDressing::Navy},
    {"Wall padding", ArenaDressing::Navy},
    {"Far identity backdrop", ArenaDressing::Navy},
    {"Near end floor", ArenaDressing::HallFloor, true},
    {"Gym apron", ArenaDressing::HallFloor, true},
    {"Near gym wall", ArenaDressing::HallWall},
    {"Far gym wall", ArenaDressing::HallWall},
    {"Arena roof", Roof},
    {"Arena ceiling", Roof},
});

/// A small gym's furniture.
constexpr std::array<std::string_view, 5> Props{"Downloaded Female_Sitting_Cheering", "Downloaded Male_Sitting",
                                                "Downloaded bench", "Downloaded coatRackStanding",
                                                "Downloaded cardboardBoxClosed"};

/// Gives the piece a paint of its own.
void ChangePaint(Renderer& piece, const Change& change, PresentationResources& owner) {
    if (!piece.Material()) return;
    // Works on a copy, since other pieces may share the material and would change colour with this
    // one.
    const auto paint = owner.Own(piece.Material()->Copy());
    // Needs a tint; `DressArena` only calls this for changes that have one.
    paint->SetColor(*change.Tint);
    if (change.FadesOut) {
        // Varnish, in which the lamps are seen.
        paint->Set("_Smoothness", 0.62f);
        paint->Set("_Reflect", 0.7f);
        paint->Set("_Pool", engine::Vec4{0.7f, 0.5f, 6.0f});
        paint->Set("_PoolCourt",
                   engine::Vec4{0.0f, 0.0f, gameplay::CourtGeometry::HalfWidth, gameplay::CourtGeometry::HalfLength});
        paint->Set("_PoolColor", Color{0.1f, 0.17f, 0.24f});
    }
    piece.SetMaterial(paint);
}

void CloseTheHall(Node& hall, PresentationResources& owner) {
    const auto wall = owner.Own(CourtMaterials::MakeMaterial(ArenaDressing::HallWall)),
               floor = owner.Own(CourtMaterials::MakeMaterial(ArenaDressing::HallFloor)),
               roof = owner.Own(CourtMaterials::MakeMaterial(Roof));
    constexpr auto Through = std::nullopt;
    // Taken before the row is built, so that the loop below reaches the new boxes alone and the
    // older pieces keep their shadows.
    const auto before = hall.Children().size();
    // The side pieces are given for the left and repeated once to the right: the wall at -16.6
    // plus 33.2 stands again at 16.6, the floor at -12.5 plus 25 lies again at 12.5. Walls and
    // ceiling meet at the near end: -6.75 less half of 53.9, and -29.35 less half of 8.7, both
    // give -33.7.
    BoxRow::Build(
        hall,
        {
            {"Side hall wall", {-16.6f, 9.1f, -6.75f}, {0.3f, 18.2f, 53.9f}, wall, Through, 2, {33.2f, 0.0f, 0.0f}},
            {"Side hall floor", {-12.5f, -0.14f, 0.0f}, {8.5f, 0.1f, 60.0f}, floor, Through, 2, {25.0f, 0.0f, 0.0f}},
            {"Near end ceiling", {0.0f, 18.0f, -29.35f}, {34.0f, 0.3f, 8.7f}, roof},
            {"Near wall top", {0.0f, 17.0f, -33.5f}, {44.0f, 2.2f, 0.3f}, wall},
        });
    for (Node* piece : hall.Children().subspan(before)) piece->Get<Renderer>()->Shadows = engine::ShadowMode::Off;
}

void PlaceScorerTable(Node& hall, PresentationResources& owner) {
    const auto painted = [&](const Color& color, float glow = 0.0f) {
        auto paint = owner.Own(CourtMaterials::MakeMaterial(color));
        // Set only when asked for, so the other paints keep the glow that `MakeMaterial` gave
        // them.
        if (glow > 0.0f) paint->Set("_Glow", glow);
        return paint;
    };
    const auto top = painted({0.86f, 0.88f, 0.92f}), front = painted(ArenaDressing::Ribbon, 0.6f),
               body = painted({0.07f, 0.08f, 0.11f}), monitor = painted({0.35f, 0.55f, 0.85f}, 0.7f);
    constexpr auto Through = std::nullopt;
    // Monitors and chairs share this step, which keeps each chair behind its monitor: three places
    // at Z -0.85, 0 and 0.85, within a table top that reaches 1.35 to either side.
    const Vec3 nextSeat{0.0f, 0.0f, 0.85f};
    BoxRow::Build(hall,
                  {
                      {"Scorer table front", {7.27f, 0.38f, 0.0f}, {0.05f, 0.76f, 2.6f}, front},
                      {"Scorer table top", {7.6f, 0.77f, 0.0f}, {0.75f, 0.04f, 2.7f}, top},
                      {"Scorer table body", {7.65f, 0.38f, 0.0f}, {0.6f, 0.74f, 2.55f}, body},
                      {"Scorer monitor", {7.72f, 0.98f, -0.85f}, {0.04f, 0.34f, 0.5f}, monitor, Through, 3, nextSeat},
                      {"Scorer chair seat", {8.35f, 0.46f, -0.85f}, {0.45f, 0.06f, 0.45f}, body, Through, 3, nextSeat},
                      {"Scorer chair back", {8.57f, 0.78f, -0.85f}, {0.05f, 0.6f, 0.45f}, body, Through, 3, nextSeat},
                  });
}

// The routine keeps references to builder and hall, so both must live until it has finished.
engine::Routine DressArena(GrayboxCourtBuilder& builder, Node& hall, bool modeledWalls) {
    auto& owner = PresentationResources::For(hall);
    for (Renderer* piece : hall.GetAllBelow<Renderer>(Inactive::Include))
        for (const Change& change : Changes) {
            if (piece->Owner().Name != change.Name) continue;
            // Hiding switches off this renderer alone; the node stays active, and so does whatever
            // lies below it.
            if (change.Tint)
                ChangePaint(*piece, change, owner);
            else
                piece->SetEnabled(false);
        }
    builder.LightBoards(ArenaDressing::Ribbon, ArenaDressing::Ribbon, 0.6f, 0.95f);
    // The search is wide and the list narrow: other pieces with "Downloaded" in their names stay.
    // Here the whole node is switched off, with everything below it.
    for (Node* piece : hall.FindContaining("Downloaded"))
        if (std::find(Props.begin(), Props.end(), piece->Name) != Props.end()) piece->SetActive(false);
    CloseTheHall(hall, owner);
    PlaceScorerTable(hall, owner);
    MobileArenaModels::Dress(hall, modeledWalls);
    ArenaGlow::Add(hall);
    // Makes the function a coroutine; without it, a `Routine` would have to be returned by hand.
    co_return;
}

} // namespace

void ArenaDressing::Dress(GrayboxCourtBuilder& builder, Node& hall, bool modeledWalls) {
    engine::Routine steps = Steps(builder, hall, modeledWalls);
    while (steps.Step()) {
    }
}

engine::Routine ArenaDressing::Steps(GrayboxCourtBuilder& builder, Node& hall, bool modeledWalls) {
    return MobileVenue::Local() ? LocalGym::Dress(hall) : DressArena(builder, hall, modeledWalls);
}

void ArenaDressing::Light(Node* keyLight) { Light(keyLight, 0.76f, 1.18f); }

void ArenaDressing::Light(Node* keyLight, float ambientFactor, float keyFactor) {
    // The gym has a light of its own, so both factors are ignored there.
    if (MobileVenue::Local()) {
        LocalLook::Light(keyLight);
        return;
    }
    engine::Ambient& ambient = engine::Ambient::Current();
    // The factor applies to the picked colour, not to the amount of light, hence the conversion
    // there and back. It multiplies what is already set, so a second call without setting the
    // ambient light anew would darken the hall again.
    for (Color* amount : {&ambient.Sky, &ambient.Equator, &ambient.Ground})
        *amount = amount->Picked().Scaled(ambientFactor).Linear();
    // The key light is assigned rather than multiplied, so repeated calls do not add up. A null
    // node, or one without a light, is passed over, while ambient and exposure still change.
    if (auto* light = keyLight ? keyLight->Get<engine::Light>() : nullptr)
        light->Intensity = keyFactor * ArenaLighting::KeyIntensity * ArenaLighting::Exposure;
    // The court is by far the brightest thing in the picture.
    engine::ColorGrade::Current().Exposure = 1.05f;
}

} // namespace presentation
