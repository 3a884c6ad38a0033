/*
 * Places the athlete during a jump serve as a function of time instead of integrating a velocity.
 * TryStartJumpServe records where and when the serve began, and the other methods derive the root
 * and the ball contact from that record. The run-up follows the RunUp table, scaled so that the
 * chosen distance is covered exactly at contact. Once the serve is no longer running, the position
 * queries fall back to the standing serve or the present position.
 */
#include <algorithm>
#include <array>

#include "base/Numbers.h"
#include "gameplay/physics/Athlete.h"

namespace gameplay {
namespace {

/// How far the hips have come at a time of the jump serve.
struct HipsAt {
    float Time;
    float Travel;
};

// Rows must stay sorted by Time, because the lookup takes the first row that is not earlier than
// the time asked for.
constexpr std::array<HipsAt, 21> RunUp{{
    {1.0f, 1.07f}, {1.1f, 1.32f}, {1.2f, 1.62f}, {1.3f, 1.89f}, {1.4f, 2.2f},  {1.5f, 2.57f}, {1.6f, 2.92f},
    {1.7f, 3.19f}, {1.8f, 3.48f}, {1.9f, 3.74f}, {2.0f, 3.92f}, {2.1f, 4.06f}, {2.2f, 4.16f}, {2.3f, 4.2f},
    {2.4f, 4.3f},  {2.5f, 4.38f}, {2.6f, 4.48f}, {2.7f, 4.54f}, {2.8f, 4.59f}, {2.9f, 4.62f}, {3.0f, 4.65f},
}};

} // namespace

bool Athlete::TryStartJumpServe(std::int32_t segmentId, float lift, std::optional<float> contactLead, float approach,
                                bool ownAnchor) {
    // A refused action leaves the earlier _serve record untouched. Start is read afterwards, from
    // the action just begun.
    if (!TryStartJumpAction(AthleteActionKind::JumpServe, segmentId, lift, contactLead)) return false;
    _serve = {.Origin = _position,
              .Start = _action.Elapsed,
              .Distance = std::max(0.0f, approach),
              .Lift = lift,
              .OwnAnchor = ownAnchor};
    return true;
}

// The record outlives the serve, so Origin alone proves nothing. The action must also be a jump
// serve and still protected.
bool Athlete::JumpServing() const {
    return _serve.Origin && _action.Kind() == AthleteActionKind::JumpServe && _action.IsProtected();
}

Vec3 Athlete::ServeContactFrom(Vec3 root, AthleteActionKind anchor) const {
    return root + AirContactFrame::Transform(AirContactFrame::LocalBallCenter(anchor, Attributes().StandingReach),
                                             ServeForward());
}

Vec3 Athlete::ServeContactPoint() const {
    if (!JumpServing()) return StandingServeContactPoint();
    // The full distance is right here because the approach fraction is 1 at contact.
    const Vec3 root = *_serve.Origin + ServeForward() * _serve.Distance;
    return ServeContactFrom(root, _serve.OwnAnchor ? AthleteActionKind::JumpServe : AthleteActionKind::Serve) +
           Vec3{0.0f, _serve.Lift, 0.0f};
}

Vec3 Athlete::ServeHoldPosition() const { return JumpServing() ? *_serve.Origin : _position; }

Vec3 Athlete::ServeRootAt(float actionElapsed) const {
    if (!JumpServing()) return _position;
    return *_serve.Origin + ServeForward() * _serve.Distance * JumpServeApproachFraction(_serve.Start, actionElapsed);
}

float Athlete::JumpServeApproachFraction(float startElapsed, float elapsed) {
    const AthleteActionProfile& profile = AthleteActionProfiles::Get(AthleteActionKind::JumpServe);
    const float start = JumpServeHips(startElapsed);
    const float length = JumpServeHips(profile.Contact) - start;
    if (length <= 0.0001f) return 1.0f;
    return (JumpServeHips(std::min(elapsed, profile.Landing)) - start) / length;
}

// Times outside the table hold its end values. In between, 1.25 lies halfway from 1.62 to 1.89 and
// gives 1.755.
float Athlete::JumpServeHips(float elapsed) {
    const auto next = std::find_if(RunUp.begin(), RunUp.end(), [&](const HipsAt& at) { return elapsed <= at.Time; });
    if (next == RunUp.begin()) return RunUp.front().Travel;
    if (next == RunUp.end()) return RunUp.back().Travel;
    const HipsAt& last = *(next - 1);
    return base::Lerp(last.Travel, next->Travel, (elapsed - last.Time) / (next->Time - last.Time));
}

} // namespace gameplay
