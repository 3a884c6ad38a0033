#include "presentation/athletes/modelled/SteadyArms.h"

#include <cmath>
#include <utility>

#include "presentation/imported_athlete/limbs/EasedArm.h"

namespace presentation {

using engine::HumanBone;
using engine::Quaternion;
using engine::Vec3;

namespace {

/// After a longer break nobody remembers how the arms were drawn.
constexpr float LongestStep = 0.1f;
/// By how much the speed of upper arm and forearm can change in a second, in radians a second.
constexpr std::array Strength{210.0f, 280.0f};
/// Seconds in which a joint makes up for about two thirds of what it lacks.
constexpr float CatchUp = 0.03f;
/// Radians a second with which a joint goes on after a touch, at most.
constexpr float FastestOn = 18.0f;
/// By how many frames the way to a ball is foreseen.
constexpr float Trend = 0.3f;
/// By how much the speed of a hand can change in a second, in metres a second, however late it learns of a ball.
constexpr float Snatch = 665.0f;
/// Seconds in which a blocker's arm can cover two thirds of its way to the net, so that it does not stop there at once.
constexpr float NetBrake = 0.04f;
/// Metres a second by which an arm comes out of the net.
constexpr float OutOfNet = 4.0f;
/// Degrees a second by which each bone can turn away from it.
constexpr float FastestStop = 720.0f;
/// Of two frames as near to a touch, the later one shows it.
constexpr float AsNear = 1e-4f;

constexpr std::array<std::array<HumanBone, 2>, 2> Bones{
    {{HumanBone::LeftUpperArm, HumanBone::LeftLowerArm}, {HumanBone::RightUpperArm, HumanBone::RightLowerArm}}};

/// Of the two ways round to a turn, the one that is nearer to another.
Vec3 NearestTo(Vec3 near, Vec3 turn) {
    const float angle = turn.Length();
    if (angle < 1.0f) return turn;
    const Vec3 other = turn * (1.0f - 2.0f * base::Pi / angle);
    return Vec3::Distance(other, near) < Vec3::Distance(turn, near) ? other : turn;
}

} // namespace

void SteadyArms::Bend::Follow(Vec3 wanted, float strength, float dt) {
    const Vec3 speed = (wanted - Wanted) / dt, off = Wanted - At;
    const float far = off.Length(), most = strength * dt;
    Wanted = wanted;
    if (far < 1e-3f && (speed - Speed).Length() <= most) {
        At = wanted;
        Speed = speed;
        return;
    }
    const Vec3 back = far > 0.0f ? off * (ClosingSpeed(far, strength, CatchUp, dt) / far) : Vec3{};
    Speed = engine::MoveTowards(Speed, speed + back, most);
    At += Speed * dt;
}

/// The least change of speed in each of the steps that are left brings it there in time. What it is asked for goes on
/// changing until then.
void SteadyArms::Bend::Arrive(Vec3 wanted, float steps, float dt) {
    const Vec3 ahead = steps > 1.0f ? (wanted - Wanted) * Trend : Vec3{};
    const Vec3 missing = wanted + ahead - At - Speed * (steps * dt);
    Speed += missing * (6.0f / ((steps + 1.0f) * (2.0f * steps + 1.0f) * dt));
    At += Speed * dt;
    Wanted = wanted;
    // The ball stops an arm that had to hurry.
    if (steps <= 1.0f) Speed = engine::MoveTowards({}, Speed, FastestOn);
}

void SteadyArms::Step(const ImportedAthleteAdapter& body, float time, std::optional<float> untilTouch, float effort,
                      const NetRoom& net) {
    const float dt = time - std::exchange(_time, time);
    if (dt == 0.0f) {
        for (std::size_t side = 0; side < _hands.size(); ++side) _hands[side].Show(body.Body().Arm(side == 0));
        return;
    }
    const bool goesOn = dt > 0.0f && dt <= LongestStep;
    // With the frame that shows the touch.
    const float steps = untilTouch ? std::round((*untilTouch + AsNear) / dt) + 1.0f : 0.0f;
    for (std::size_t side = 0; side < _arms.size(); ++side) {
        const bool left = side == 0;
        const auto arm = body.Body().Arm(left);
        const Quaternion palm = arm[2]->Rotation();
        for (std::size_t i = 0; i < Bones[side].size(); ++i) {
            const Quaternion clip = body.ClipTurn(Bones[side][i]);
            Bend& bend = _arms[side][i];
            bend.At = TurnVectorOf(TurnBy(bend.At));
            bend.Wanted = NearestTo(bend.At, bend.Wanted);
            const Vec3 wanted = NearestTo(bend.At, TurnVectorOf(arm[i]->LocalRotation() * clip.Inverse()));
            if (!goesOn)
                bend.Begin(wanted);
            else if (steps >= 1.0f)
                bend.Arrive(wanted, steps, dt);
            else
                bend.Follow(wanted, Strength[i] * effort, dt);
            if (engine::LengthSquared(bend.At - wanted) > 1e-8f) arm[i]->SetLocalRotation(TurnBy(bend.At) * clip);
        }
        arm[2]->SetRotation(palm);
        const bool stopped = _atNet[side].Step(body.Body(), left, net, goesOn ? dt : 0.0f);
        if (!_hands[side].Step(body.Body(), left, goesOn ? dt : 0.0f) && !stopped) continue;
        for (std::size_t i = 0; i < Bones[side].size(); ++i)
            _arms[side][i].At = TurnVectorOf(arm[i]->LocalRotation() * body.ClipTurn(Bones[side][i]).Inverse());
    }
}

bool SteadyArms::AtNet::Step(const ImportedBody& body, bool left, const NetRoom& net, float dt) {
    const Limb arm = body.Arm(left);
    const auto depth = [&] {
        return std::max(BodyMeasure::Forearm(body, left, net), net(arm[1]->Position(), BodyMeasure::ArmRadius));
    };
    const bool isSame = std::exchange(ToFloor, net.ToFloor) == net.ToFloor;
    const float last = std::exchange(Depth, net.Across == 0.0f ? BodyMeasure::Clear : depth());
    if (!isSame || last == BodyMeasure::Clear || Depth == BodyMeasure::Clear || dt == 0.0f) return false;
    float allowed = std::max(0.0f, last - OutOfNet * dt);
    if (last < 0.0f && net.ToFloor) allowed = last * std::exp(-dt / NetBrake);
    if (Depth <= allowed + BodyMeasure::Negligible) return false;
    const ArmPose before = ArmPose::Of(arm);
    PushArmClear(body, left, net.Away(), [&](Vec3 centre, float radius) { return net(centre, radius) - allowed; });
    EasedArm::Limit(arm, before, FastestStop * dt);
    Depth = depth();
    return true;
}

/// Without time, nothing is remembered.
bool SteadyArms::Hand::Step(const ImportedBody& body, bool left, float dt) {
    constexpr int MostTries = 4;
    const auto arm = body.Arm(left);
    const auto tip = [&] {
        return body.Root.DirectionToLocal(BodyMeasure::Fingertip(body, left) - body.Hips.Position());
    };
    const auto change = [&] { return ((tip() - At) / dt - Speed).Length() / dt; };
    const std::array wanted{arm[0]->LocalRotation(), arm[1]->LocalRotation()};
    const std::array before = std::exchange(Turn, wanted);
    float share = 1.0f, least = dt > 0.0f ? change() : 0.0f;
    for (int i = 0; i < MostTries && least > Snatch; ++i) {
        share *= Snatch / least;
        const std::array faster = Turn;
        for (std::size_t bone = 0; bone < Turn.size(); ++bone)
            Turn[bone] = Quaternion::Slerp(TurnBy(Turning[bone] * dt) * before[bone], wanted[bone], share);
        Show(arm);
        const float now = change();
        if (now >= least) {
            // An arm that swings round changes its speed even when it goes on.
            Turn = faster;
            Show(arm);
            break;
        }
        least = now;
    }
    const Vec3 at = tip();
    Speed = dt > 0.0f ? (at - At) / dt : Vec3{};
    At = at;
    for (std::size_t bone = 0; bone < Turn.size(); ++bone)
        Turning[bone] = dt > 0.0f ? TurnVectorOf(Turn[bone] * before[bone].Inverse()) / dt : Vec3{};
    return Turn != wanted;
}

void SteadyArms::Hand::Show(const Limb& arm) const {
    const Quaternion palm = arm[2]->Rotation();
    for (std::size_t bone = 0; bone < Turn.size(); ++bone) arm[bone]->SetLocalRotation(Turn[bone]);
    arm[2]->SetRotation(palm);
}

} // namespace presentation
