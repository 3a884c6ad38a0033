/*
 * Works out where the body is drawn by adding a slide and a lag to the athlete's position. A dive
 * is first eased from the speed of the run, then a slide is added on the floor, and the lag
 * collects what the body has not followed and closes it again. The order matters: a dig must be
 * seen to be down before it can slide, and an ended slide must enter the lag before that is
 * reduced. Moving distance from one offset to the other this way keeps the drawn point continuous.
 */
#include "presentation/athletes/motion/DrawnRoot.h"

#include <cmath>

#include "presentation/body/GetUpTiming.h"

using gameplay::Athlete;
using gameplay::AthleteAction;
using gameplay::AthleteActivity;
using Kind = gameplay::AthleteActionKind;

namespace presentation {
namespace {

constexpr float DiveSlideLeast = 0.25f;
constexpr float DiveSlideMost = 0.6f;
constexpr float DiveSlidePerPace = 0.1f;
constexpr float DiveSlideSeconds = 0.7f;
constexpr float FloorDigDown = 0.45f;
constexpr float FloorDigSlideFades = 0.5f;
constexpr float RiseCatchUpPace = 3.0f;
constexpr float RiseCatchUpAcceleration = 8.0f;
/// A new action fetches the body back.
constexpr float SnapBackPace = 10.0f;
constexpr float SnapBackAcceleration = 60.0f;
constexpr float RiseMostBehind = 2.5f;
constexpr float FastestRun = 6.0f;
/// Nobody slides nearer to the net.
constexpr float StopBeforeNet = 1.5f;
/// A point that moves farther in a frame, or faster, has jumped.
constexpr float JumpDistance = 0.25f;
constexpr float JumpSpeed = 15.0f;

// Actions that take the body down themselves; the lag may mark them as the one it fell in even
// while they are protected.
bool FallsIn(const AthleteAction& action) {
    return action.Kind() == Kind::Dive || action.Kind() == Kind::KnockedDown || IsFloorDig(action);
}

Vec3 Limited(Vec3 v, float length) { return v.Length() > length ? v.Normalized() * length : v; }

} // namespace

Vec3 DrawnRoot::Step(const SyncFrame& frame, Vec3 position, Vec3 velocity, Vec3 forward, const ActionExit& exit,
                     const std::optional<BodyOnFloor>& body) {
    position = EaseDive(frame, position, velocity);
    FollowDig(frame, body);
    if (!SlideOn(frame, position, forward, body.has_value())) HandOverSlide(body.has_value());
    LagBehind(frame, position, exit, body);
    return position + _behind + _slid;
}

void DrawnRoot::Clear() {
    _last.reset();
    _closing = 0.0f;
    _behind = _slid = {};
    _slide.Clear();
}

Vec3 DrawnRoot::EaseDive(const SyncFrame& frame, Vec3 position, Vec3 velocity) {
    const AthleteAction& action = frame.Action();
    if (frame.ClockWentBack || frame.Athlete.Activity() != AthleteActivity::Diving || !action.IsProtected() ||
        action.Kind() != Kind::Dive)
        return position;

    const float duration = Athlete::DiveDuration();
    const float t = base::Clamp01(frame.ActionTime / duration);
    DiveEase& ease = _ease.Of(action);
    // Decided once for each dive. One first seen after a tenth of its duration is not eased, since
    // the curve has to begin at the take-off point with the run's speed.
    if (!ease.Known) ease = {true, t < 0.1f, Limited(velocity.Horizontal(), FastestRun)};
    if (!ease.Running) return position;

    const float t2 = t * t, t3 = t2 * t;
    // A cubic curve from DiveFrom to DiveTo that starts with the run's velocity and ends at rest.
    // Halfway in time it is the middle of both points plus an eighth of velocity times duration.
    const Vec3 eased = frame.Athlete.DiveFrom() * (2.0f * t3 - 3.0f * t2 + 1.0f) +
                       ease.Velocity * (duration * (t3 - 2.0f * t2 + t)) +
                       frame.Athlete.DiveTo() * (3.0f * t2 - 2.0f * t3);
    return eased.WithY(position.Y);
}

void DrawnRoot::FollowDig(const SyncFrame& frame, const std::optional<BodyOnFloor>& body) {
    const AthleteAction& action = frame.Action();
    if (!IsFloorDig(action)) return;
    FloorDig& dig = _dig.Of(action);
    if (frame.ActionTime < action.Profile->Contact) {
        // Metres a second from the last step that really moved; a stop just before the contact
        // keeps the earlier run.
        const Vec3 step = (frame.Athlete.Position() - frame.Athlete.PreviousPosition()).Horizontal();
        if (action.IsProtected() && engine::LengthSquared(step) > 1e-6f)
            dig.Run = step / gameplay::GameplayClock::FixedStep;
    } else if (!dig.Down && body && body->HipHeight < FloorDigDown) {
        dig.Down = frame.ActionTime;
    }
}

bool DrawnRoot::SlideOn(const SyncFrame& frame, Vec3 position, Vec3 forward, bool hasBody) {
    const AthleteAction& action = frame.Action();
    const bool dive = action.Kind() == Kind::Dive;
    const bool dig = IsFloorDig(action) && _dig.Of(action).Down;
    if (frame.ClockWentBack || !hasBody || !(dive || dig)) return false;
    // An unprotected action may finish its slide but not begin one.
    if (!action.IsProtected() && !_slide.IsFor(action)) return false;

    const float start = dive ? Athlete::DiveDuration() : *_dig.Of(action).Down;
    // A dive keeps its full slide until the body stands; a dig gives it over to the lag as soon as
    // the slide is complete.
    if (frame.ActionTime >= (dive ? DiveGetUp::StandingAction : start + DiveSlideSeconds)) return false;
    if (!_slide.IsFor(action)) {
        // What is left of an earlier slide goes into the lag first, or the body would jump when
        // the new one starts from zero.
        HandOverSlide(hasBody);
        _slide.Of(action) = BeginSlide(frame, forward);
    }

    const Slide& slide = _slide.Of(action);
    const float share = engine::Smoothstep((frame.ActionTime - start) / DiveSlideSeconds);
    _slid = slide.Direction * (slide.Length * share);
    const float side = position.Z < 0.0f ? -1.0f : 1.0f;
    // One who is already nearer than the limit may stay there but comes no closer. From z = -2 a
    // slide of 0.6 towards the net is cut to 0.5, which ends at -1.5.
    const float room = std::min(std::abs(position.Z), StopBeforeNet);
    if (_slid.Z * side < 0.0f && (position.Z + _slid.Z) * side < room) _slid.Z = side * room - position.Z;
    return true;
}

DrawnRoot::Slide DrawnRoot::BeginSlide(const SyncFrame& frame, Vec3 forward) {
    const AthleteAction& action = frame.Action();
    const bool dive = action.Kind() == Kind::Dive;
    const FloorDig dig = dive ? FloorDig{} : _dig.Of(action);
    const Vec3 way = dive ? (frame.Athlete.DiveTo() - frame.Athlete.DiveFrom()).Horizontal() : dig.Run;
    const float pace = dive ? way.Length() / std::max(Athlete::DiveDuration(), 0.05f) : way.Length();

    // Without a clear way the body slides where it faces. The length grows with the pace and
    // reaches its limit of 0.6 m at 3.5 m/s.
    Slide slide{true, (way.Length() > 0.2f ? way : forward.Horizontal()).Normalized(),
                base::Clamp(DiveSlideLeast + DiveSlidePerPace * pace, DiveSlideLeast, DiveSlideMost)};
    // The later the hips come down after the contact, the less run is left: 0.25 s halves the
    // slide and 0.5 s leaves none.
    if (!dive) slide.Length *= base::Clamp01(1.0f - (*dig.Down - action.Profile->Contact) / FloorDigSlideFades);
    return slide;
}

void DrawnRoot::HandOverSlide(bool hasBody) {
    // Only a body with its own pace can lag; for other figures the slide is simply dropped.
    if (hasBody) _behind = Limited(_behind + _slid, RiseMostBehind);
    _slid = {};
}

void DrawnRoot::LagBehind(const SyncFrame& frame, Vec3 position, const ActionExit& exit,
                          const std::optional<BodyOnFloor>& body) {
    const Vec3 moved = _last ? (position - *_last).Horizontal() : Vec3{};
    if (!body || frame.ClockWentBack || !_last) {
        _behind = {};
    } else {
        const bool jumped = moved.Length() >= std::max(JumpDistance, JumpSpeed * frame.Dt);
        // Holding fully puts the whole movement into the lag, so the drawn point stays where it
        // is. After a jump the body thus catches up instead of leaping along.
        const float hold = jumped || exit.WaitingToRise() ? 1.0f : body->Hold;
        _behind -= moved * hold;
        // The body still gets up when it is wanted for the next touch, which fetches it back.
        if (hold > 0.0f && (!frame.Action().IsProtected() || FallsIn(frame.Action())))
            _fellIn = frame.Action().Identity;
        CatchUp(frame, exit, hold);
    }
    _last = position;
}

void DrawnRoot::CatchUp(const SyncFrame& frame, const ActionExit& exit, float hold) {
    const float length = _behind.Length();
    if (length == 0.0f) {
        _closing = 0.0f;
        return;
    }
    const AthleteAction& action = frame.Action();
    // The action in which the body fell does not count as new, or it would be pulled along at the
    // fast pace while lying.
    const bool newAction =
        action.IsProtected() && !exit.HasLeft() && !exit.WaitingToRise() && action.Identity != _fellIn;
    // A body that lies fully has a pace of 0 here and begins to catch up only as its hold falls.
    const float pace = newAction ? SnapBackPace : (1.0f - hold) * RiseCatchUpPace;
    const float acceleration = newAction ? SnapBackAcceleration : RiseCatchUpAcceleration;
    // The root is the highest speed that can still be braked to rest within the remaining lag: 2
    // m/s at 0.25 m with an acceleration of 8.
    _closing = std::min({pace, _closing + acceleration * frame.Dt, std::sqrt(2.0f * acceleration * length)});
    _behind = Limited(engine::MoveTowards(_behind, {}, _closing * frame.Dt), RiseMostBehind);
}

} // namespace presentation
