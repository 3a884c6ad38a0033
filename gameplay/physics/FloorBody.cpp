/*
 * Tells what floor a diving or digging body takes up, for how long, and whether a planned contact
 * would run into it. A lying body is a line with a clearance around it; after its action's release
 * it becomes a circle at the athlete's position, which shrinks until the rise is over. Crowded
 * builds the room of the planned contact and tests it against each present team-mate, both where
 * his body is now and where it will come to rest.
 */
#include "gameplay/physics/FloorBody.h"

#include <algorithm>

#include "gameplay/physics/Athlete.h"

namespace gameplay::FloorBody {

namespace {

// clang-format off
//                            FromX  FromZ   ToX    ToZ   Lying  Edge   RisingFrom RisingTo Rise
constexpr Shape DiveShape{     0.0f,  -1.0f,  0.0f,  1.0f, 0.8f,  0.55f, 1.45f,     0.8f,    0.7f};
constexpr Shape PancakeShape{  0.05f, -1.0f,  0.05f, 1.0f, 0.95f, 0.55f, 1.55f,     1.0f,    0.95f};
constexpr Shape DigAheadShape{ 0.0f,  -0.9f,  0.0f,  1.1f, 0.8f,  0.55f, 1.25f,     0.8f,    1.2f};
// X is positive to the right, so this body stretches from 0.3 m right of the root to 1.1 m left of
// it. The right dig mirrors the line but takes longer to rise.
constexpr Shape DigLeftShape{  0.3f,   0.0f, -1.1f,  0.0f, 0.8f,  0.55f, 1.25f,     0.8f,    1.05f};
constexpr Shape DigRightShape{-0.3f,   0.0f,  1.1f,  0.0f, 0.8f,  0.55f, 1.25f,     0.8f,    1.4f};
// clang-format on

FloorRoom LyingRoom(AthleteId athlete, const Shape& shape, Vec3 root, Vec3 forward, float lyingFor) {
    return {athlete,
            InFrame(root, forward, shape.FromX, shape.FromZ),
            InFrame(root, forward, shape.ToX, shape.ToZ),
            shape.Lying,
            shape.Edge,
            lyingFor,
            shape.Rise + lyingFor};
}

// Athletes without a floor room who still count as obstacles; Crowded ignores the others who have
// none.
bool HoldsItsPlace(const Athlete& athlete) {
    return athlete.IsAirborne() || athlete.Task() == AthleteTask::Block || athlete.Action().IsGameplayCommitted();
}

} // namespace

// A platform dig gives None, so it neither takes up floor nor can be crowded.
Kind KindOf(const std::optional<ContactStance>& stance) {
    if (!stance) return Kind::None;
    if (stance->Kind() == AthleteActionKind::Dive) return stance->Pancake() ? Kind::Pancake : Kind::Dive;
    if (stance->Kind() != AthleteActionKind::Dig || stance->Platform()) return Kind::None;
    if (stance->Lunge() == 0) return Kind::DigAhead;
    return stance->Lunge() < 0 ? Kind::DigLeft : Kind::DigRight;
}

// None would fall into the default and get the right dig's shape, so callers rule it out first.
const Shape& ShapeOf(Kind kind) {
    switch (kind) {
        case Kind::Dive:
            return DiveShape;
        case Kind::Pancake:
            return PancakeShape;
        case Kind::DigAhead:
            return DigAheadShape;
        case Kind::DigLeft:
            return DigLeftShape;
        default:
            return DigRightShape;
    }
}

Vec3 InFrame(Vec3 root, Vec3 forward, float x, float z) {
    const Vec3 level = forward.Horizontal();
    const Vec3 ahead = level.Length() > 1e-5f ? level.Normalized() : Vec3{0.0f, 0.0f, 1.0f};
    // Facing +Z makes right +X; facing +X makes it -Z.
    const Vec3 right{ahead.Z, 0.0f, -ahead.X};
    return (root + right * x + ahead * z).Horizontal();
}

std::optional<FloorRoom> TryGetRoom(const Athlete& athlete) {
    const AthleteAction& action = athlete.Action();
    if (!action.ContactStance || !action.IsProtected() || athlete.Away) return std::nullopt;
    const Kind kind = KindOf(action.ContactStance);
    if (kind == Kind::None) return std::nullopt;

    const Shape& shape = ShapeOf(kind);
    const float release = action.Profile->GameplayRelease;
    // Until the release the whole line counts, even while the athlete is still going down, and it
    // starts from his current position.
    if (action.Elapsed < release)
        return LyingRoom(athlete.Id(), shape, athlete.Position(), action.ContactStance->ContactForward(),
                         release - action.Elapsed);

    const float rising = action.Elapsed - release;
    if (rising >= shape.Rise) return std::nullopt;
    // Runs evenly between the two clearances: a dive 0.35 s into its 0.7 s rise needs 1.45 - 0.65
    // * 0.5 = 1.125 m.
    const float clearance = shape.RisingFrom + (shape.RisingTo - shape.RisingFrom) * rising / shape.Rise;
    return FloorRoom(athlete.Id(), athlete.Position(), athlete.Position(), clearance, clearance, 0.0f,
                     shape.Rise - rising);
}

std::optional<FloorRoom> TryGetPlannedRoom(AthleteId athlete, const ContactStance& stance, Vec3 root) {
    const Kind kind = KindOf(stance);
    if (kind == Kind::None) return std::nullopt;
    const AthleteActionProfile& profile = AthleteActionProfiles::Get(stance.Kind());
    // Counts the lying time from the contact to the release, not from the start of the action.
    return LyingRoom(athlete, ShapeOf(kind), root, stance.ContactForward(), profile.GameplayRelease - profile.Contact);
}

bool Crowds(const FloorRoom& planned, float secondsToDown, std::span<const FloorRoom> rooms) {
    return std::any_of(rooms.begin(), rooms.end(), [&](const FloorRoom& room) {
        // Only a body still lying at that moment matters. One that is already rising has a lying
        // time of 0 and does not crowd.
        return room.Athlete != planned.Athlete && room.LyingFor > secondsToDown &&
               SegmentDistance(planned.From, planned.To, room.From, room.To) < TwoBodiesApart;
    });
}

bool Crowded(const Athlete& athlete, const ContactStance& stance, Vec3 root, float secondsToContact,
             std::span<const Athlete* const> team) {
    const auto planned = TryGetPlannedRoom(athlete.Id(), stance, root);
    if (!planned) return false;
    // The moment the action has to start: 0.9 s to a contact that comes 0.3 s into the action
    // leaves 0.6 s. Without the clamp, a late start would turn negative and rising bodies would
    // count as lying.
    const float secondsToDown = std::max(0.0f, secondsToContact - AthleteActionProfiles::Get(stance.Kind()).Contact);

    const auto crowds = [&](const FloorRoom& room) { return Crowds(*planned, secondsToDown, {&room, 1}); };
    for (const Athlete* other : team) {
        if (other == &athlete || other->Away) continue;
        const auto room = TryGetRoom(*other);
        if (!room) {
            if (HoldsItsPlace(*other) && planned->DistanceTo(other->Position()) < planned->Edge) return true;
            continue;
        }
        if (crowds(*room)) return true;
        if (!room->Lying()) continue;
        // The body may still be on its way to where it will lie.
        const ContactStance& fallen = *other->Action().ContactStance;
        // TryGetRoom found a room for this same stance, so its kind is not None and the planned
        // room exists. Its lying time is that of a whole contact and is replaced by what remains
        // of the action under way.
        auto later = *TryGetPlannedRoom(other->Id(), fallen, fallen.RootTarget());
        later.LyingFor = room->LyingFor;
        if (crowds(later)) return true;
    }
    return false;
}

} // namespace gameplay::FloorBody
