/*
 * Describes the gym as upright boxes, each given by its centre and full size in the hall's axes,
 * and hands them out in two forms. Three methods each fill a Field, which hangs a node below the
 * hall and keeps one bounce for all its boxes; the fourth makes renderers that only cast shadows.
 * The stands are worked out from GymStands, so stops and shadows follow the same treads, while
 * fixed pieces stand in tables. The near stand has no layout of its own: it is the left one,
 * turned and moved.
 */
#include "presentation/venues/bounce/BallStop.h"
#include "presentation/venues/court/CourtMaterials.h"
#include "presentation/venues/gym/GymStands.h"
#include "presentation/venues/gym/LocalGym.h"

/// The gym as plain boxes: for the loose ball, and for shadows.
namespace presentation {

using engine::Node;
using engine::Vec3;

namespace {

constexpr GymStands FarStand = GymStands::Far, SideStand = GymStands::Side;
constexpr float RowDepth = GymStands::RowDepth;

// A box has no rotation, so TurnedTo can only make a quarter turn: a centre at (-9, 1, 2) goes to
// (-2, 1, -9) before the offset is added, and width and depth change places.
struct Box {
    Vec3 Center, Size;

    /// From the left stand to the same place in the near one.
    Box TurnedTo(Vec3 offset) const { return {Vec3{-Center.Z, Center.Y, Center.X} + offset, {Size.Z, Size.Y, Size.X}}; }
};

/// A row of a stand, `above` its tread.
Box FarStep(int row, float above, float width) {
    // The box reaches from height 0 to its top, hence the centre at half the height: a tread at
    // 0.4 with 0.49 above it would give a box 0.89 high, centred at 0.445.
    const float height = FarStand.Tread(row) + above;
    return {{0.0f, height / 2.0f, FarStand.Front + RowDepth / 2.0f + FarStand.Back(row)}, {width, height, RowDepth}};
}

// As FarStep, but the rows go back towards negative X and their length lies along Z.
Box SideStep(int row, float above) {
    const float height = SideStand.Tread(row) + above;
    return {{SideStand.Front - RowDepth / 2.0f - SideStand.Back(row), height / 2.0f, GymStands::SideMiddle},
            {RowDepth, height, GymStands::SideLength}};
}

// Only a handle for filling: the node and its stops hang below the hall and stay there when this
// object goes.
class Field {
public:
    Field(Node& hall, const char* name, float bounce)
        : _stops(Node::Create(name, &hall).Add<BallStopField>()), _bounce(bounce) {}

    // Stops take half extents, whereas a Box holds full sizes: the ceiling, 2 high, is handed over
    // as 1.
    void Add(const Box& box) { _stops.Add({box.Center, box.Size * 0.5f}, _bounce, 0.4f, BallSurface::Board); }

private:
    BallStopField& _stops;
    float _bounce;
};

// Seats only. FurnitureStops adds the treads of this stand itself, whereas LeftStand brings its
// own.
std::vector<Box> FarSeating() {
    std::vector<Box> boxes;
    for (int row = 0; row < FarStand.Rows; ++row)
        for (int seat = 0; seat < FarStand.Seats; ++seat) {
            // The front edge of the row's tread at this seat; cushion and back are measured from
            // here.
            const Vec3 at{FarStand.SeatAt(seat), FarStand.Tread(row), FarStand.Front + FarStand.Back(row)};
            boxes.push_back({at + Vec3{0.0f, 0.31f, 0.16f}, {0.44f, 0.11f, 0.31f}});
            // The back ends at 0.405 + 0.17 / 2 = 0.49 above the tread, which is the height
            // ShadowStandIns adds to these rows.
            boxes.push_back({at + Vec3{0.0f, 0.405f, 0.285f}, {0.44f, 0.17f, 0.075f}});
        }
    return boxes;
}

std::vector<Box> LeftStand() {
    std::vector<Box> boxes;
    for (int row = 0; row < SideStand.Rows; ++row) {
        for (int seat = 0; seat < SideStand.Seats; ++seat) {
            if (GymStands::IsAisle(seat)) continue;
            const Vec3 at{SideStand.Front - SideStand.Back(row), SideStand.Tread(row), SideStand.SeatAt(seat)};
            boxes.push_back({at + Vec3{-0.19f, 0.38f, 0.0f}, {0.35f, 0.11f, 0.51f}});
            // The top is at 0.5 + 0.18 / 2 = 0.59 above the tread, again the height ShadowStandIns
            // uses; change both together.
            boxes.push_back({at + Vec3{-0.36f, 0.5f, 0.0f}, {0.075f, 0.18f, 0.51f}});
        }
        // Outside the loop over the seats, so a row has one tread that runs on through the aisles.
        boxes.push_back(SideStep(row, 0.0f));
    }
    return boxes;
}

// The backrest lies on the side of positive X, so the chair faces negative X.
void AddChair(Field& field, Vec3 at) {
    field.Add({at + Vec3{0.0f, 0.4505f, 0.0f}, {0.425f, 0.065f, 0.475f}});
    field.Add({at + Vec3{0.231f, 0.735f, 0.0f}, {0.11f, 0.32f, 0.448f}});
}

} // namespace

void LocalGym::ArchitectureStops(Node& hall) {
    // Neighbouring pieces meet edge to edge, so moving one can open a gap. The right wall's first
    // length ends at z = -8.9 + 16.1 = 7.2 and the second begins at 15.05 - 3.45 = 11.6; between
    // them lies the alcove that FittingStops closes. The pads of the far wall leave room for the
    // doors in the same way.
    static constexpr auto Finish = std::to_array<Box>({
        {{0.0f, 11.1f, -5.6f}, {23.0f, 2.0f, 49.0f}},     // ceiling
        {{-11.25f, 6.35f, 16.925f}, {0.4f, 8.7f, 3.35f}}, // left far corner
        {{-8.5f, 0.91f, 18.54f}, {1.69f, 1.82f, 0.1f}},   // doors
        {{8.5f, 0.91f, 18.54f}, {1.69f, 1.82f, 0.1f}},
        {{10.98f, 1.15f, -8.9f}, {0.1f, 2.3f, 32.2f}}, // right wall, on both sides of the alcove
        {{10.98f, 1.15f, 15.05f}, {0.1f, 2.3f, 6.9f}},
        {{11.0f, 6.525f, -4.55f}, {0.14f, 8.35f, 40.9f}}, // its slats
        {{11.0f, 2.25f, 9.4f}, {0.3f, 0.2f, 4.55f}},      // its ledge
        {{11.46f, 6.85f, 17.25f}, {0.3f, 3.3f, 2.7f}},    // corner window
        {{-10.27f, 1.2f, 18.39f}, {1.86f, 2.4f, 0.1f}},   // pads of the far wall
        {{0.0f, 1.2f, 18.39f}, {15.32f, 2.4f, 0.1f}},
        {{10.27f, 1.2f, 18.39f}, {1.86f, 2.4f, 0.1f}},
    });
    Field field(hall, "Local finished wall surfaces", 0.45f);
    // The inner face lies at x = -11.46 + 0.15 = -11.31, just in front of the glass that is drawn.
    for (int bay = 0; bay < WindowBays; ++bay)
        field.Add({{-11.46f, WindowCenter, BayZ(bay)}, {0.3f, PaneHeight, 3.5f}});
    for (const Box& box : Finish) field.Add(box);
    // Half of 10.7 as the centre's height sets the pillars on the floor; their tops reach into the
    // ceiling, whose underside is at 11.1 - 1 = 10.1.
    for (const float z : PillarZ) field.Add({{10.78f, 5.35f, z}, {0.3f, 10.7f, 0.55f}});
}

void LocalGym::FurnitureStops(Node& hall) {
    Field field(hall, "Local furniture ball stops", 0.35f);
    for (const Box& box : FarSeating()) field.Add(box);
    // Laid out once for two stands: used as it is on the left, and turned for the near one.
    const std::vector<Box> stand = LeftStand();
    for (const Box& box : stand) field.Add(box);
    for (const Box& box : stand) field.Add(box.TurnedTo(NearStandOffset));
    for (int row = 0; row < FarStand.Rows; ++row) field.Add(FarStep(row, 0.0f, 14.92f));
    for (const Vec3 at : ReserveChairs()) AddChair(field, at);
    for (const Vec3 at : ScorerChairs) AddChair(field, at);
    // The cart's own height is replaced: 0.46 is half of 0.92, so the box stands on the floor.
    for (const Vec3 at : BallCarts) field.Add({at.WithY(0.46f), {0.62f, 0.92f, 0.92f}});
    field.Add({{9.65f, TableTop / 2.0f, 0.0f}, {0.74f, TableTop, 2.8f}});
}

void LocalGym::FittingStops(Node& hall) {
    static constexpr auto Fittings = std::to_array<Box>({
        {{12.85f, 1.15f, 9.4f}, {0.1f, 2.3f, 4.6f}}, // the alcove's back, sides and roof
        {{11.9f, 1.15f, 7.15f}, {1.8f, 2.3f, 0.1f}},
        {{11.9f, 1.15f, 11.65f}, {1.8f, 2.3f, 0.1f}},
        {{11.9f, 2.35f, 9.4f}, {1.8f, 0.1f, 4.6f}},
        {{12.0f, 0.75f, 8.5f}, {0.54f, 1.5f, 1.64f}},       // ball rack
        {{12.1f, 0.46f, 10.52f}, {0.82f, 0.92f, 1.85f}},    // cases
        {{10.68f, 0.95f, -21.5f}, {0.38f, 1.9f, 2.4f}},     // trophy cabinet
        {{-11.24f, 1.375f, -14.4f}, {0.13f, 2.75f, 7.25f}}, // climbing frames
        {{-11.24f, 1.375f, 12.0f}, {0.13f, 2.75f, 3.65f}},
        {{-10.15f, 0.22f, 17.85f}, {0.4f, 0.44f, 0.4f}}, // pots of the plants
        {{10.15f, 0.22f, 17.85f}, {0.4f, 0.44f, 0.4f}},
        {{-8.15f, 0.31f, -4.8f}, {0.36f, 0.62f, 0.36f}}, // waste bin
        {{-8.5f, 2.1f, 18.42f}, {1.69f, 0.56f, 0.16f}},  // above the doors
        {{8.5f, 2.1f, 18.42f}, {1.69f, 0.56f, 0.16f}},
        {{0.0f, 5.3f, 18.32f}, {7.17f, 2.32f, 0.36f}}, // scoreboard
        {{0.0f, 3.02f, 18.42f}, {5.0f, 1.1f, 0.16f}},  // league signs
        {{0.0f, 4.0f, -29.65f}, {8.2f, 1.96f, 0.3f}},
        {{0.0f, 0.95f, -21.45f}, {12.9f, 1.9f, 0.08f}}, // back of the near stand
    });
    Field field(hall, "Local fitting ball stops", 0.35f);
    for (const Box& box : Fittings) field.Add(box);
}

void LocalGym::ShadowStandIns(Node& hall, const std::shared_ptr<engine::Material>& material) {
    Node& all = Node::Create("Local shadow stand-ins", &hall);
    const auto add = [&](const Box& box) {
        auto* caster =
            CourtMaterials::Box(all, "Local shadow stand-in", box.Center, box.Size, material).Get<engine::Renderer>();
        caster->Shadows = engine::ShadowMode::Only;
        caster->ReceivesShadows = false;
    };
    // One box a row, up to the tops of the backs, replaces all its seats. Aisles and the gaps
    // between seats are filled in the shadow too.
    for (int row = 0; row < FarStand.Rows; ++row) add(FarStep(row, 0.49f, 14.88f));
    for (int row = 0; row < SideStand.Rows; ++row) {
        const Box step = SideStep(row, 0.59f);
        add(step);
        add(step.TurnedTo(NearStandOffset));
    }
    for (const float x : {-PennantX, PennantX}) add({{x, 4.28f, 18.33f}, {1.55f, 2.13f, 0.02f}});
    add({{0.0f, 3.02f, 18.33f}, {5.0f, 1.1f, 0.02f}});
}

} // namespace presentation
