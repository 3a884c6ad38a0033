/*
 * Picks a table of stands for the arena or the club's gym and gives each stand a node, a crowd
 * and, in the arena, concrete steps. A seat's number comes from its stand's seed, its row and its
 * column, and random choices hash that number, so the same stand fills the same way each time.
 * Seating walks a stand in blocks of columns, gathers chairs and people in two meshes, and turns
 * them into renderers before the next block starts. The caller gets one section per stand, with
 * the material its people share and their count.
 */
#include "presentation/venues/crowd/FanStands.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/Errors.h"
#include "base/Numbers.h"
#include "engine/render/Renderer.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/MobileVenue.h"
#include "presentation/venues/bounce/BallStop.h"
#include "presentation/venues/court/BoxRow.h"
#include "presentation/venues/crowd/CrowdMesh.h"
#include "presentation/venues/crowd/MobileCrowdPoses.h"
#include "presentation/venues/gym/GymStands.h"
#include "presentation/venues/gym/LocalGym.h"
#include "presentation/venues/gym/LocalLook.h"

namespace presentation {

using engine::Color;
using engine::Node;
using engine::Quaternion;
using engine::Vec3;
using gameplay::TeamSide;
using Section = FanStands::Section;
using Rake = FanStands::Rake;

namespace {

// A block spans this many columns over all rows and gets its own node with at most two meshes; 22
// columns make blocks of 8, 8 and 6.
constexpr int SeatsPerBlock = 8;
// A seat goes when its middle is nearer than this to a column's middle, on either side.
constexpr float ColumnRoom = 0.42f;

constexpr std::array<Color, 4> Skins{
    {{0.79f, 0.54f, 0.36f}, {0.48f, 0.28f, 0.18f}, {0.92f, 0.72f, 0.53f}, {0.64f, 0.4f, 0.27f}}};
constexpr std::array<Color, 4> Hairs{
    {{0.1f, 0.08f, 0.07f}, {0.3f, 0.19f, 0.1f}, {0.72f, 0.56f, 0.28f}, {0.16f, 0.15f, 0.17f}}};
constexpr std::array<Color, 5> TrouserColors{
    {{0.1f, 0.12f, 0.18f}, {0.05f, 0.05f, 0.06f}, {0.22f, 0.3f, 0.45f}, {0.55f, 0.48f, 0.38f}, {0.3f, 0.31f, 0.33f}}};

// The number wraps around, so it may exceed the list. PlaceFan passes the key, key / 3 and key /
// 5, which makes skin, hair and trousers change at different seats: key 11000 gives skin 0, hair
// 3666 % 4 = 2 and trousers 2200 % 5 = 0.
template <std::size_t N>
const Color& Pick(const std::array<Color, N>& from, int number) {
    return from[static_cast<std::size_t>(number) % N];
}

/// Towards gray, and darker.
Color Quieten(const Color& color, float quiet) {
    // The weights add up to 1, so a colour that is gray already stays as bright as it was.
    const float gray = 0.2126f * color.R + 0.7152f * color.G + 0.0722f * color.B;
    const Color calm = Color::Lerp(color, {gray, gray, gray, 1.0f}, base::Clamp01(quiet));
    // A quiet of 0 changes nothing, and 0.6 leaves 1 - 0.27 = 0.73 of the light. Alpha shrinks
    // too, so PlaceFan sets the shirt's alpha back to 1.
    const float light = 1.0f - 0.45f * quiet;
    return {calm.R * light, calm.G * light, calm.B * light, calm.A * light};
}

// HSV to RGB without a case for each sixth of the circle: the offsets 5, 3 and 1 shift one curve
// for red, green and blue. Hue 0 with saturation 0.55 and value 0.85 gives k = 5, 3 and 1, so red
// keeps 0.85 and the others fall to 0.3825.
Color FromHue(float hue, float saturation, float value) {
    const auto channel = [&](float offset) {
        const float k = std::fmod(offset + hue * 6.0f, 6.0f);
        return value - value * saturation * base::Clamp01(std::min(k, 4.0f - k));
    };
    return {channel(5.0f), channel(3.0f), channel(1.0f)};
}

/// Fills one stand with people.
class Seating {
public:
    // Place and rake are kept by reference and must outlive this object. A width of 12.6 with a
    // pitch of 0.54 gives floor(12.1 / 0.54) = 22 columns; a stand too narrow for one seat gets
    // none and stays empty.
    Seating(Node& stand, const FanStands::Place& place, const Color& kit, const Rake& rake,
            PresentationResources& owner)
        : _stand(stand),
          _place(place),
          _rake(rake),
          _kit(kit),
          _owner(owner),
          _contacts(Node::Create("Crowd contact", &stand).Add<BallStopField>()),
          _hasPoses(MobileCrowdPoses::Available()),
          _columns(std::max(0, static_cast<int>(std::floor((place.Width - 0.5f) / rake.Pitch)))) {
        const auto shader = engine::Shader::Find("BrimvaleFan");
        if (!shader) throw base::InvalidOperationError("Required Brimvale supporter shader is missing");
        // Two materials from one shader: the section hands out only the people's, so values set on
        // it don't reach the seats.
        _seatPaint = owner.Own(std::make_shared<engine::Material>(shader, "Seats"));
        _fanPaint = owner.Own(std::make_shared<engine::Material>(shader, "Supporters"));
        _fanPaint->Set("_ByTheCourt", rake.Local ? 1.0f : 0.0f);
    }

    // Blocks are the outer loop because the two meshes hold one block at a time, and FinishBlock
    // must empty them before the next begins. A second call would add the whole crowd again.
    Section Fill() {
        for (int first = 0; first < _columns; first += SeatsPerBlock) {
            for (int row = 0; row < _place.Rows; ++row)
                for (int column = first; column < std::min(first + SeatsPerBlock, _columns); ++column)
                    FillSeat(row, column);
            FinishBlock(first / SeatsPerBlock);
        }
        return {_place.Supports, _fanPaint, _fans};
    }

private:
    /// A seat with the person who would sit there.
    struct Seat {
        int Row;
        // Seed * 1000 + 64 * row + column. Keys within a stand stay distinct while a row has at
        // most 64 columns. Two stands with the same seed get the same keys, which the shared
        // stands rely on.
        int Key;
        float X;
        float Y;
        /// Where somebody stands.
        float Z;
        /// Where the seat is.
        float Back;
        /// In the light of its row.
        float Light;

        // Asking the same question again gives the same answer, so choices that belong together
        // share a number: question 4 sets the phase of a body and of what it holds.
        float Chance(int question) const { return FanStands::Hash(Key + question); }
    };

    // The order matters: position and gaps first, then the chair, then whether somebody is there.
    // A chair therefore stands in the arena even where no supporter comes.
    void FillSeat(int row, int column) {
        Seat seat{row, _place.Seed * 1000 + 64 * row + column, 0, 0, 0, 0, row == 0 ? 1.0f : 1.0f - _rake.RowShade};
        // Centres the row on the stand's middle: 22 columns at 0.54 run from -5.67 to 5.67.
        seat.X = _rake.Pitch * static_cast<float>(1 - _columns) / 2.0f + _rake.Pitch * static_cast<float>(column);
        // Moves a seat by up to 4 cm either way, before the gap test, which then judges the final
        // position.
        if (!_rake.Local) seat.X += (seat.Chance(5) - 0.5f) * 0.08f;
        if (IsGap(seat, column)) return;
        seat.Y = _rake.Rise * static_cast<float>(row);
        // How far into its row somebody is. Arena stands and the gallery use a share of the depth,
        // 0.363 for a depth of 0.66; the gym's other stands use fixed distances.
        const float offset = !_rake.Local || _rake.Gallery ? _rake.Depth * 0.55f : _rake.SideBleacher ? 0.19f : 0.16f;
        seat.Z = _rake.Depth * static_cast<float>(row) + offset;
        if (_rake.Gallery) seat.Z += (seat.Chance(23) - 0.5f) * 0.3f;
        seat.Back = _rake.Local ? seat.Z : seat.Z + 0.15f * _rake.Depth;

        if (!_rake.Local && _hasPoses) PlaceChair(seat);
        // Both sections of a mixed stand walk the same seats. Near takes those whose answer is
        // below 0.5 and Far the rest, so no seat is filled twice, provided that seed, front, width
        // and pitch agree.
        const bool isOthers = _rake.Mixed && (seat.Chance(31) >= 0.5f) != (_place.Supports == TeamSide::Far);
        if (!isOthers && seat.Chance(0) >= _rake.Empty) PlaceFan(seat);
    }

    bool IsGap(const Seat& seat, int column) const {
        if (_rake.SideBleacher && GymStands::IsAisle(column)) return true;
        // A seat exactly in the middle belongs to the half with X >= 0, so two halves neither
        // share nor lose it.
        if ((_rake.Half < 0 && seat.X >= 0.0f) || (_rake.Half > 0 && seat.X < 0.0f)) return true;
        return seat.Row >= _rake.ColumnFromRow &&
               std::any_of(_rake.Columns.begin(), _rake.Columns.end(), [&](float column) {
                   // Adds the stand's X without turning the seat, which fits the far stands, whose
                   // node ends up turned by 360 degrees. At -6.6, the seats around -0.81 and -0.27
                   // come to 7.41 and 6.87 from the middle, within 0.42 of the column at 7.2, and
                   // go from row 2 on.
                   return std::fabs(std::fabs(_place.Front.X + seat.X) - column) < ColumnRoom;
               });
    }

    void PlaceChair(const Seat& seat) {
        // The vertex count before the chair marks where its own vertices start, so the contact
        // covers this chair alone.
        const int first = _seats.VertexCount();
        const Color color = Color::Lerp(_kit, {0.025f, 0.065f, 0.15f}, 0.7f).WithAlpha(1.0f);
        // Runs only when the poses are available, so the pointer isn't null. All clothes have one
        // colour, and just the parts of the shoe zone keep their fixed dark one.
        MobileCrowdPoses::Append(*MobileCrowdPoses::Get(MobileCrowdPoses::StadiumSeat, false), _seats,
                                 {{seat.X, seat.Y, seat.Back}, 1.0f, 0.0f}, {color, color, color, color},
                                 CrowdMesh::Still);
        AddContact(_seats, first, 0.18f, 0.55f, BallSurface::Board);
    }

    void PlaceFan(const Seat& seat) {
        const int first = _people.VertexCount();
        const bool stands = seat.Chance(6) < _rake.Standing;
        // Both sizes come from question 1 and meet at FigureScale when it answers 0.5; the pose
        // range is narrower, 0.95 to 1.05 against 0.92 to 1.08. The props follow `scale`.
        const float poseScale = (0.95f + 0.1f * seat.Chance(1)) * _rake.FigureScale;
        const float scale = _rake.Local && _hasPoses ? poseScale : (0.92f + 0.16f * seat.Chance(1)) * _rake.FigureScale;
        // For the plain figure and the props. PlacePose works out its own position from the seat.
        const Vec3 place = stands ? Vec3{seat.X, seat.Y + 0.36f, seat.Z + 0.12f} : Vec3{seat.X, seat.Y, seat.Z};
        const Color shirt = ShirtOf(seat).Scaled(seat.Light).WithAlpha(1.0f);
        const Color skin = Pick(Skins, seat.Key).Scaled(seat.Light);
        const Color hair = Pick(Hairs, seat.Key / 3).Scaled(seat.Light);
        if (_hasPoses)
            PlacePose(seat, stands, poseScale,
                      {shirt, skin, hair, Pick(TrouserColors, seat.Key / 5).Scaled(seat.Light)});
        else
            _people.Figure(place, scale, shirt, skin, hair, seat.Chance(4));
        // Must come before GiveProps: the bounds reach to the mesh's last vertex, and a flag or
        // scarf would otherwise become part of what stops the ball.
        AddContact(_people, first, 0.12f, 0.45f, BallSurface::Body);
        GiveProps(seat, place, scale);
        ++_fans;
    }

    void PlacePose(const Seat& seat, bool stands, float scale, const MobileCrowdPoses::Clothes& clothes) {
        const auto key = static_cast<std::size_t>(seat.Key);
        // One in five of those who sit cheers. The remainders stay inside the lists of four and
        // two poses, so they must change along with those lists.
        const std::string_view pose = stands                   ? MobileCrowdPoses::Standing[key % 4]
                                      : seat.Chance(12) < 0.2f ? MobileCrowdPoses::Cheering[key % 2]
                                                               : MobileCrowdPoses::Sitting[key % 2];
        Vec3 at{seat.X, seat.Y, seat.Z};
        if (!stands) {
            at.Z = seat.Back;
            // Puts the point 0.48 up in the model at a fixed height above the row, whatever the
            // scale: at 0.8 on a side bleacher the figure moves by 0.435 - 0.384 = 0.051.
            if (_rake.Local) at.Y += (_rake.SideBleacher ? 0.435f : 0.365f) - 0.48f * scale;
        }
        // Rows after the first take the reduced model. The turn is at most 7 degrees to either
        // side.
        MobileCrowdPoses::Append(*MobileCrowdPoses::Get(pose, seat.Row > 0), _people,
                                 {at, scale, (seat.Chance(13) - 0.5f) * 14.0f}, clothes, seat.Chance(4));
    }

    Color ShirtOf(const Seat& seat) const {
        const auto shirt = [&]() -> Color {
            // The limits add up: 52% wear the kit, a little darker or brighter, 12% a paler kit,
            // 14% near white, 14% a dark kit and 8% a shirt of some other hue. An answer of 0.7
            // falls under 0.78 and gives near white.
            const float choice = seat.Chance(2);
            if (choice < 0.52f) return _kit.Scaled(0.86f + 0.28f * seat.Chance(3));
            if (choice < 0.64f) return Color::Lerp(_kit, Color::White, 0.35f);
            if (choice < 0.78f) return {0.94f, 0.95f, 0.97f};
            if (choice < 0.92f) return Color::Lerp(_kit, {0.08f, 0.1f, 0.16f}, 0.55f);
            return FromHue(seat.Chance(7), 0.55f, 0.85f);
        };
        return Quieten(shirt(), _rake.Quiet);
    }

    void GiveProps(const Seat& seat, Vec3 at, float scale) {
        const Vec3 neck = at + Vec3{0.0f, 1.03f, 0.0f} * scale;
        // Center and size are for a person of scale 1, measured from the neck, and are scaled
        // here. The pivot is already a place in the stand and must not be scaled again.
        const auto held = [&](Vec3 center, Vec3 size, const Color& color, Vec3 pivot, float lift = 0.0f) {
            _people.Cuboid(neck + center * scale, size * scale, color,
                           {seat.Chance(4), true, true, pivot, lift * scale});
        };
        // Scarves go first, and only those without one can get a flag, so slightly fewer than the
        // share in `Flags` carry it. With `Flags` at 0 nobody does, as no answer is below 0.
        if (!_rake.Gallery && seat.Chance(8) < 0.16f) {
            const Color wool = Color::Lerp(_kit, Color::White, seat.Chance(9) < 0.5f ? 0.0f : 0.7f);
            held({0.0f, 0.02f, -0.12f}, {0.62f, 0.07f, 0.04f}, Quieten(wool, _rake.Quiet).Scaled(seat.Light), neck,
                 0.42f);
        } else if (seat.Chance(10) < _rake.Flags) {
            // Pole and cloth turn about the same hand, which keeps them together while they swing.
            const Vec3 hand = neck + Vec3{0.25f, 0.0f, 0.0f} * scale;
            const Color cloth = seat.Chance(11) < 0.5f ? _kit : Color::Lerp(_kit, Color::White, 0.75f);
            held({0.25f, 0.45f, -0.05f}, {0.03f, 1.2f, 0.03f}, {0.85f, 0.85f, 0.88f}, hand);
            held({0.55f, 0.82f, -0.05f}, {0.58f, 0.4f, 0.025f}, Quieten(cloth, _rake.Quiet), hand);
        }
    }

    void AddContact(const CrowdMesh& mesh, int first, float bounce, float grip, BallSurface surface) {
        // Without new vertices there is nothing to bound, so no contact is added. Call this right
        // after the vertices are appended.
        if (first < mesh.VertexCount()) _contacts.Add(mesh.BoundsFrom(first), bounce, grip, surface);
    }

    void FinishBlock(int number) {
        // A block that is all gaps leaves no node; the numbers of later blocks don't move up.
        if (_seats.IsEmpty() && _people.IsEmpty()) return;
        Node& block = Node::Create("Crowd block " + std::to_string(number), &_stand);
        const std::string name = _place.Name + " block " + std::to_string(number);
        const auto draw = [&](CrowdMesh& mesh, const char* part, const char* suffix, const auto& paint, bool moves) {
            if (mesh.IsEmpty()) return;
            auto& renderer = Node::Create(part, &block)
                                 .Add<engine::MeshRenderer>(_owner.Own(mesh.Finish(name + suffix, moves)), paint);
            renderer.Shadows = engine::ShadowMode::Off;
            // Starts the next block with an empty mesh; otherwise it would draw this block's
            // people again.
            mesh = CrowdMesh();
        };
        draw(_seats, "Seats", " seats", _seatPaint, false);
        draw(_people, "Supporters", " supporters", _fanPaint, true);
    }

    Node& _stand;
    const FanStands::Place& _place;
    const Rake& _rake;
    Color _kit;
    PresentationResources& _owner;
    BallStopField& _contacts;
    bool _hasPoses;
    int _columns;
    std::shared_ptr<engine::Material> _seatPaint;
    std::shared_ptr<engine::Material> _fanPaint;
    /// The seats of the block that is being filled.
    CrowdMesh _seats;
    CrowdMesh _people;
    int _fans = 0;
};

/// Steps between the stands, up to both ends of the hall.
void BuildCornerAisles(Node& root, const FanStands::Paint& paint) {
    struct Aisle {
        int Steps;
        float Start, Direction, Depth, First, Rise, X, Width;
    };
    // Start, depth, first height and rise repeat those of the near end and far stands in
    // ArenaStands, so these steps line up with the rows beside them. Change them together.
    for (const Aisle& aisle : {Aisle{8, -16.0f, -1.0f, 0.66f, 0.45f, 0.46f, 15.725f, 1.45f},
                               Aisle{4, 17.85f, 1.0f, 0.47f, 1.9f, 0.5f, 14.675f, 3.55f}})
        for (const float side : {-1.0f, 1.0f}) {
            const float railX = 16.3f * side;
            for (int step = 0; step < aisle.Steps; ++step) {
                const float height = aisle.First + aisle.Rise * static_cast<float>(step);
                // The middle of the step: the first near one lies at -16 - 0.33 = -16.33. Its box
                // reaches from the floor to `height`.
                const float z = aisle.Start + aisle.Direction * aisle.Depth * (static_cast<float>(step) + 0.5f);
                BoxRow::Build(
                    root, {
                              {"Stand step",
                               {aisle.X * side, height / 2.0f, z},
                               {aisle.Width, height, aisle.Depth},
                               paint.Concrete,
                               0.55f},
                              {"Corner aisle rail post", {railX, height + 0.5f, z}, {0.05f, 1.0f, 0.05f}, paint.Rail},
                          });
            }
            const float steps = static_cast<float>(aisle.Steps);
            // The rail joins the first post to the last, so it spans one interval fewer than there
            // are steps: 8 steps give a length of 4.62 and a climb of 3.22, which makes a rail of
            // about 5.63.
            const float length = aisle.Depth * (steps - 1.0f), climb = aisle.Rise * (steps - 1.0f);
            const Vec3 middle{railX, aisle.First + climb / 2.0f + 1.0f,
                              aisle.Start + aisle.Direction * aisle.Depth * steps / 2.0f};
            Node& rail = CourtMaterials::Box(root, "Corner aisle handrail", middle,
                                             {0.05f, 0.05f, std::hypot(length, climb)}, paint.Rail);
            // The box lies along Z and is tipped to the slope. The sign follows the direction so
            // that the outer end rises: about 34.9 degrees for the near aisles and -46.8 for the
            // far ones.
            const float pitch = -aisle.Direction * std::atan2(aisle.Rise, aisle.Depth) * 180.0f / base::Pi;
            rail.SetLocalRotation(Quaternion::AngleAxis(pitch, engine::Right));
        }
}

struct StandRow {
    FanStands::Place Place;
    Rake Shape;
};

const std::vector<StandRow>& ArenaStands() {
    // Static because a Rake holds only a span into it, and the rows that carry the span outlive
    // this call.
    static constexpr std::array<float, 1> Columns{7.2f};
    static const Rake End{.Rise = 0.5f,
                          .Depth = 0.47f,
                          .Pitch = 0.54f,
                          .Standing = 0.24f,
                          .Flags = 0.07f,
                          .Empty = 0.07f,
                          .Columns = Columns,
                          .ColumnFromRow = 2};
    static const Rake Side{
        .Rise = 0.46f, .Depth = 0.66f, .Pitch = 0.6f, .Standing = 0.16f, .Flags = 0.05f, .Empty = 0.08f};
    // Neighbouring stands meet by their numbers: the left home stand covers Z from -16 to 0, the
    // away one from 0 to 17.85, where the far stands begin. Different seeds keep their crowds from
    // looking alike.
    static const std::vector<StandRow> rows{
        {{"Far stand home", 4, TeamSide::Near, 11, {-6.6f, 1.9f, 17.85f}, 180.0f, 12.6f}, End},
        {{"Far stand away", 4, TeamSide::Far, 23, {6.6f, 1.9f, 17.85f}, 180.0f, 12.6f}, End},
        {{"Left stand home", 9, TeamSide::Near, 37, {-10.15f, 0.45f, -8.0f}, 90.0f, 16.0f}, Side},
        {{"Left stand away", 9, TeamSide::Far, 41, {-10.15f, 0.45f, 8.925f}, 90.0f, 17.85f}, Side},
        {{"Right stand home", 9, TeamSide::Near, 53, {10.4f, 0.45f, -8.0f}, -90.0f, 16.0f}, Side},
        {{"Right stand away", 9, TeamSide::Far, 67, {10.4f, 0.45f, 8.925f}, -90.0f, 17.85f}, Side},
        {{"Near end stand home", 8, TeamSide::Near, 79, {0.0f, 0.45f, -16.0f}, 0.0f, 30.0f}, Side},
    };
    return rows;
}

std::vector<StandRow> LocalStands() {
    constexpr GymStands Far = GymStands::Far, Side = GymStands::Side;
    constexpr float Tread = GymStands::LowestTread;
    const Rake far{.Rise = Far.Rise,
                   .Depth = GymStands::RowDepth,
                   .Pitch = Far.Pitch,
                   .Standing = 0.03f,
                   .Empty = 0.08f,
                   .Local = true,
                   .FigureScale = 0.67f,
                   .Quiet = 0.6f,
                   .RowShade = LocalLook::StandShade};
    Rake side{.Rise = Side.Rise,
              .Depth = GymStands::RowDepth,
              .Pitch = Side.Pitch,
              .Standing = 0.03f,
              .Empty = 0.08f,
              .Local = true,
              .SideBleacher = true,
              .FigureScale = 0.8f,
              .Quiet = 0.3f,
              .RowShade = LocalLook::StandShade};
    const Rake gallery{.Rise = 0.2f,
                       .Depth = 0.55f,
                       .Pitch = 0.47f,
                       .Standing = 1.0f,
                       .Empty = 0.06f,
                       .Local = true,
                       .Gallery = true,
                       .Mixed = true,
                       .Quiet = 0.3f};
    // Changes the shared rake and returns a copy, so each row keeps its own half. Later uses must
    // set it again, as the near stand does with 0.
    const auto half = [&](int which) {
        side.Half = which;
        return side;
    };
    constexpr float SideWidth = 13.39f;
    const Vec3 left{Side.Front, Tread, GymStands::SideMiddle};
    // The two left stands have the same seed, front and width, and the half alone divides their
    // seats.
    std::vector<StandRow> rows{
        {{"Local far stand home", Far.Rows, TeamSide::Near, 101, {-3.84f, Tread, Far.Front}, 180.0f, 7.7f}, far},
        {{"Local far stand away", Far.Rows, TeamSide::Far, 103, {3.6f, Tread, Far.Front}, 180.0f, 8.2f}, far},
        {{"Local left stand home", Side.Rows, TeamSide::Near, 107, left, 90.0f, SideWidth}, half(-1)},
        {{"Local left stand away", Side.Rows, TeamSide::Far, 107, left, 90.0f, SideWidth}, half(1)},
    };
    float from = -30.0f;
    // A gallery bay runs between two pillars with 0.3 left free at each, the first one from -30.
    // Home and away get the same seed and place, as a mixed stand requires.
    for (std::size_t bay = 0; bay < LocalGym::PillarZ.size(); ++bay) {
        const float to = LocalGym::PillarZ[bay] - 0.3f;
        const int seed = 2 * static_cast<int>(bay) + 131;
        const std::string name = "Local gallery " + std::to_string(bay);
        const Vec3 front{9.45f, 3.3f, (from + to) / 2.0f};
        rows.push_back({{name + " home", 2, TeamSide::Near, seed, front, -90.0f, to - from}, gallery});
        rows.push_back({{name + " away", 2, TeamSide::Far, seed, front, -90.0f, to - from}, gallery});
        from = LocalGym::PillarZ[bay] + 0.3f;
    }
    rows.push_back(
        {{"Local near stand", Side.Rows, TeamSide::Near, 109, {0.0f, Tread, -19.0f}, 0.0f, SideWidth}, half(0)});
    return rows;
}

} // namespace

float FanStands::Hash(int key) {
    // Keeps the fraction of a large sine, so neighbouring keys give unrelated numbers. Subtracting
    // the floor also lifts negative values: -0.3 becomes 0.7. Another constant here would reseat
    // the whole crowd.
    const float wave = std::sin(static_cast<float>(key) * 12.9898f + 4.1414f) * 43758.547f;
    return wave - std::floor(wave);
}

Section FanStands::Stand(Node& root, const Place& place, const Paint& paint, const Color& kit, const Rake& rake) {
    Node& stand = Node::Create(place.Name, &root);
    // The half turn points the node's +Z away from where its people look: with a yaw of 0 they
    // look along +Z and the rows go back along -Z.
    stand.SetLocal(place.Front, Quaternion::AngleAxis(place.Yaw + 180.0f, engine::Up));
    if (!rake.Local) {
        for (int row = 0; row < place.Rows; ++row) {
            // The box reaches from the root's floor to the row's top. With a front height of 0.45,
            // row 2 of a side stand has its top at 0.92, so the box is 1.37 high around 0.235 and
            // starts at -0.45.
            const float top = rake.Rise * static_cast<float>(row), z = rake.Depth * (static_cast<float>(row) + 0.5f);
            BoxRow::Build(stand, {{"Stand step",
                                   {0.0f, (top - place.Front.Y) / 2.0f, z},
                                   {place.Width, top + place.Front.Y, rake.Depth},
                                   paint.Concrete,
                                   0.55f}});
        }
        BoxRow::Build(stand, {{"Stand rail", {0.0f, 0.42f, -0.05f}, {place.Width, 0.06f, 0.06f}, paint.Rail, 0.5f}});
    }
    return Seating(stand, place, kit, rake, PresentationResources::For(root)).Fill();
}

std::vector<Section> FanStands::Build(Node& root, const Color& nearKit, const Color& farKit) {
    auto& owner = PresentationResources::For(root);
    const Paint paint{CourtMaterials::Textured(owner.Own(CourtMaterials::MakeMaterial({0.1f, 0.13f, 0.18f})),
                                               CourtMaterials::Surface::Panels, 3.0f, 0.35f, 0.3f),
                      owner.Own(CourtMaterials::MakeMaterial({0.62f, 0.66f, 0.72f}))};
    std::vector<Section> sections;
    const bool local = MobileVenue::Local();
    // Either choice yields a vector that lives until the loop ends, so the place and rake that
    // Seating refers to stay valid while a stand is filled.
    for (const auto& [place, rake] : local ? LocalStands() : ArenaStands())
        sections.push_back(Stand(root, place, paint, place.Supports == TeamSide::Near ? nearKit : farKit, rake));
    if (!local) BuildCornerAisles(root, paint);
    return sections;
}

} // namespace presentation
