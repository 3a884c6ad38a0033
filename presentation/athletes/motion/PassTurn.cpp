/*
 * Turns a passer partly from the ball towards the setter's spot, and shifts the feet so that the
 * ball keeps its place before the turned body. The facing is worked out once for each contact
 * point and kept with its turn; the pivot later uses both only while the stance still has that
 * point. The chase distance at the end serves the facing of athletes who run backwards.
 */
#include "presentation/athletes/motion/PassTurn.h"

#include "gameplay/core/TeamSpace.h"
#include "presentation/athletes/motion/AthleteFacing.h"

using gameplay::ContactKind;

namespace presentation {
namespace {

/// Degrees off the facing that the match has planned.
constexpr float PassTurnMax = 35.0f;
/// m/s of the feet round the ball, which begin within the farther distance.
constexpr float PassPivotPace = 1.6f;
constexpr float PassPivotNear = 0.6f;
constexpr float PassPivotFar = 1.4f;
/// Two points this near are one.
constexpr float SamePoint = 0.001f;

float TurnBetween(Vec3 from, Vec3 to) {
    return AthleteFacing::Wrapped(AthleteFacing::YawOf(from), AthleteFacing::YawOf(to));
}

} // namespace

Vec3 PassTurn::PassFacing(const MatchAthlete& athlete, const gameplay::ContactStance& stance,
                          const gameplay::PlannedContact* planned, float time) {
    const Vec3 point = stance.Point();
    // Kept once chosen, because the direction to the moving ball would otherwise change the facing
    // in every frame.
    if (Vec3::Distance(point, _point) <= SamePoint) return _facing;
    const Vec3 own = stance.ContactForward();
    const bool pass = planned && (planned->Kind == ContactKind::Receive || planned->Kind == ContactKind::Dig);
    if (!pass || Vec3::Distance(planned->Point, point) > SamePoint || planned->SimTime <= time) return own;
    const Vec3 coming = (athlete.Match->Ball().PositionAt(time) - point).Horizontal();
    // A ball almost above the point gives no dependable direction.
    if (coming.Length() < 0.8f) return own;

    const gameplay::GameplayTuning& tuning = athlete.Tuning();
    const Vec3 setter = gameplay::TeamSpace::ToWorld(athlete.Team.Side(), tuning.SetterSpotU, tuning.SetterSpotV);
    _point = point;
    _facing = PassFacingFor(own, coming, setter - point);
    _turn = TurnBetween(own, _facing);
    return _facing;
}

Vec3 PassTurn::PassFacingFor(Vec3 own, Vec3 coming, Vec3 toSpot) {
    own = own.Horizontal();
    coming = coming.Horizontal();
    toSpot = toSpot.Horizontal();
    if (toSpot.Length() < 0.5f || engine::LengthSquared(coming) < 0.0001f) return own;
    // The sum of two unit vectors points midway: with the ball straight ahead and the spot 60
    // degrees to the right, it turns 30 degrees. Opposite directions cancel out, and the planned
    // facing stays.
    const Vec3 between = coming.Normalized() + toSpot.Normalized();
    if (engine::LengthSquared(between) < 0.0001f) return own;
    const float turn = base::Clamp(TurnBetween(own, between), -PassTurnMax, PassTurnMax);
    return Quaternion::AngleAxis(turn, engine::Up) * own;
}

void PassTurn::PassPivot(const MatchAthlete& athlete, const gameplay::ContactStance* stance, Quaternion rig, float dt) {
    if (dt <= 0.0f) return;
    Vec3 offset;
    if (stance && stance->Kind() == gameplay::AthleteActionKind::Receive &&
        Vec3::Distance(stance->Point(), _point) <= SamePoint) {
        const float away = Vec3::HorizontalDistance(athlete.Athlete.Position(), stance->RootTarget());
        // Full within 0.6 m of the planned place, half at 1.0 m and none from 1.4 m.
        const float near = 1.0f - base::Clamp01((away - PassPivotNear) / (PassPivotFar - PassPivotNear));
        const Vec3 ball = stance->Point() - stance->RootTarget();
        offset = PassPivotFor(stance->ContactForward(), rig * engine::Forward, ball, _turn) * near;
    }
    // Without a matching receive the offset is zero, so the feet glide back at the same pace.
    _pivot = engine::MoveTowards(_pivot, offset, PassPivotPace * dt);
}

Vec3 PassTurn::PassPivotFor(Vec3 own, Vec3 facing, Vec3 ball, float passTurn) {
    // Counts only the turn between the planned facing and the chosen one, to whichever side that
    // lies; turning beyond it moves the feet no farther.
    const float turn = base::Clamp(TurnBetween(own, facing), std::min(0.0f, passTurn), std::max(0.0f, passTurn));
    // Adding the turned ball offset to this shift gives the unturned one again. A ball 0.5 m ahead
    // and a turn of 30 degrees move the root by about 0.26 m.
    return ball.Horizontal() - Quaternion::AngleAxis(turn, engine::Up) * ball.Horizontal();
}

float BackpedalChaseDistance(const MatchAthlete& athlete, Quaternion netFacing, bool onBench) {
    const Vec3 way = (athlete.Athlete.Target() - athlete.Athlete.Position()).Horizontal();
    // Below -0.5 the way leads more than 120 degrees from the net direction.
    const bool backwards = way.Length() > 0.01f && Vec3::Dot(way.Normalized(), netFacing * engine::Forward) < -0.5f;
    return athlete.InPlay() && !onBench && backwards ? 3.2f : 1.65f;
}

} // namespace presentation
