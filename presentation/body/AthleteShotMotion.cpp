/*
 * Builds a striking pose for one instant from tables of nine keys, which share one time line with
 * the contact at 0. An action's elapsed time is first stretched onto that line, then a smooth
 * curve is drawn through the four keys around it, each already fitted to the ball and the height
 * of the jump. After the contact of a spike or tip, the striking arm and the chest are swung
 * towards the ball's new direction. A jump serve is finally drawn back to a two-handed hold until
 * the toss.
 */
#include "presentation/body/AthleteShotMotion.h"

#include <array>

#include "presentation/body/ServePresentation.h"

using engine::Smoothstep;
using engine::Vec3;

namespace presentation::AthleteShotMotion {
namespace {

// The index into this array is also the index into the pose tables, so a new time needs a new key
// in each of them. Key 4 is the contact. The times must rise, because the curve divides by the
// distances between them.
constexpr std::array Times{-0.55f, -0.32f, -0.2f, -0.09f, 0.0f, 0.08f, 0.2f, 0.42f, 0.5f};
constexpr float Earliest = Times.front();
constexpr float Latest = Times.back();
constexpr int LastKey = static_cast<int>(Times.size()) - 1;

/// A fixed point, or one on the way from there to the ball (an elbow: to the hand).
struct Spot {
    Vec3 At;
    float Share = 0.0f;
    Vec3 Offset = {};

    // A share of 0 stays at the fixed point and 1 lands on the target, each moved by the offset.
    // At the contact the elbow has a height of 1.46 and a share of 0.52: with the hand at 2.4 it
    // comes to 1.46 + 0.52 * 0.94, about 1.95.
    constexpr Vec3 Towards(Vec3 target) const { return Vec3::Lerp(At, target, Share) + Offset; }
};

/// Heights are those of a standing athlete.
struct KeyPose {
    Vec3 Pelvis;
    Vec3 Shoulder;
    Spot RightHand;
    Vec3 LeftHand;
    Spot RightElbow;
    Vec3 LeftElbow;
    Vec3 LeftFoot;
    Vec3 RightFoot;
    float ChestYaw;
    /// The right elbow follows the ball rather than the hand.
    bool ElbowToBall = false;
};
using Keys = std::array<KeyPose, Times.size()>;

constexpr KeyPose Ready{{0.0f, 0.86f, 0.0f},    {0.0f, 1.38f, 0.0f},     {{0.19f, 1.08f, 0.35f}},
                        {-0.19f, 1.08f, 0.35f}, {{0.32f, 1.16f, 0.13f}}, {-0.32f, 1.16f, 0.13f},
                        {-0.2f, 0.09f, 0.0f},   {0.2f, 0.09f, 0.0f},     0.0f};

// clang-format off
constexpr Keys Spikes{{
    Ready,
    {{0.0f, 0.7f, 0.0f}, {0.0f, 1.23f, -0.06f},
     {{0.4f, 1.42f, -0.43f}}, {-0.32f, 0.85f, -0.32f}, {{0.48f, 1.45f, -0.24f}}, {-0.38f, 1.08f, -0.23f},
     {-0.2f, 0.09f, 0.24f}, {0.2f, 0.09f, -0.24f}, -32.0f},
    {{0.0f, 0.86f, 0.0f}, {0.0f, 1.42f, -0.1f},
     {{0.27f, 1.73f, -0.38f}}, {-0.13f, 2.04f, 0.3f}, {{0.55f, 1.65f, -0.23f}}, {-0.29f, 1.71f, 0.24f},
     {-0.2f, 0.09f, -0.13f}, {0.2f, 0.22f, -0.32f}, -38.0f},
    {{0.0f, 0.86f, 0.0f}, {0.0f, 1.43f, -0.02f},
     {{}, 1.0f, {0.03f, -0.28f, -0.42f}}, {-0.26f, 1.54f, 0.32f},
     {{0.23f, 1.44f, 0.0f}, 0.58f, {0.17f, 0.0f, -0.1f}}, {-0.38f, 1.49f, 0.2f},
     {-0.2f, 0.09f, -0.13f}, {0.2f, 0.22f, -0.32f}, -18.0f, true},
    {{0.0f, 0.86f, 0.0f}, {0.0f, 1.46f, 0.07f},
     {{}, 1.0f}, {-0.22f, 1.08f, 0.16f},
     {{0.23f, 1.46f, 0.07f}, 0.52f, {0.1f, 0.0f, -0.06f}}, {-0.34f, 1.3f, 0.16f},
     {-0.2f, 0.09f, -0.13f}, {0.2f, 0.22f, -0.32f}, 14.0f},
    {{0.0f, 0.86f, 0.0f}, {0.0f, 1.37f, 0.24f},
     {{}, 1.0f, {-0.16f, -0.42f, 0.36f}}, {-0.28f, 0.99f, -0.07f},
     {{0.23f, 1.37f, 0.24f}, 0.52f, {0.1f, 0.0f, -0.08f}}, {-0.35f, 1.2f, 0.04f},
     {-0.2f, 0.09f, -0.13f}, {0.2f, 0.22f, -0.12f}, 42.0f},
    {{0.0f, 0.86f, 0.0f}, {-0.03f, 1.29f, 0.25f},
     {{-0.36f, 0.96f, 0.39f}}, {-0.36f, 1.05f, 0.12f}, {{0.08f, 1.21f, 0.43f}}, {-0.37f, 1.19f, 0.14f},
     {-0.2f, 0.09f, -0.13f}, {0.2f, 0.22f, -0.12f}, 34.0f},
    {{0.0f, 0.7f, 0.0f}, {0.0f, 1.21f, 0.12f},
     {{0.19f, 1.08f, 0.35f}}, {-0.19f, 1.08f, 0.35f}, {{0.32f, 1.16f, 0.13f}}, {-0.32f, 1.16f, 0.13f},
     {-0.2f, 0.09f, 0.0f}, {0.2f, 0.09f, 0.0f}, 8.0f},
    Ready,
}};

// Unlike a spike, a serve does not begin in `Ready`: the left hand is in front of the body and the
// right arm is drawn back. The feet keep their staggered depth up to the contact, after which the
// right one comes forward.
constexpr Keys Serves{{
    {{0.0f, 0.84f, 0.0f}, {0.0f, 1.36f, -0.04f},
     {{0.32f, 1.18f, -0.3f}}, {0.0f, 1.04f, 0.38f}, {{0.38f, 1.1f, -0.22f}}, {-0.34f, 1.13f, 0.2f},
     {-0.2f, 0.09f, 0.25f}, {0.2f, 0.09f, -0.28f}, -22.0f},
    {{0.0f, 0.8f, 0.0f}, {0.0f, 1.34f, -0.06f},
     {{0.4f, 1.42f, -0.43f}}, {-0.12f, 1.95f, 0.22f}, {{0.48f, 1.45f, -0.24f}}, {-0.3f, 1.62f, 0.2f},
     {-0.2f, 0.09f, 0.25f}, {0.2f, 0.09f, -0.28f}, -32.0f},
    {{0.0f, 0.86f, 0.0f}, {0.0f, 1.42f, -0.1f},
     {{0.27f, 1.73f, -0.38f}}, {-0.13f, 2.04f, 0.3f}, {{0.55f, 1.65f, -0.23f}}, {-0.29f, 1.71f, 0.24f},
     {-0.2f, 0.09f, 0.25f}, {0.2f, 0.09f, -0.28f}, -38.0f},
    {{0.0f, 0.86f, 0.0f}, {0.0f, 1.43f, -0.02f},
     {{0.24f, 1.98f, -0.24f}}, {-0.26f, 1.54f, 0.32f}, {{0.4f, 1.91f, 0.05f}}, {-0.38f, 1.49f, 0.2f},
     {-0.2f, 0.09f, 0.25f}, {0.2f, 0.09f, -0.28f}, -12.0f},
    {{0.0f, 0.86f, 0.0f}, {0.0f, 1.46f, 0.07f},
     {{}, 1.0f}, {-0.22f, 1.08f, 0.16f},
     {{0.23f, 1.46f, 0.07f}, 0.52f, {0.1f, 0.0f, -0.06f}}, {-0.34f, 1.3f, 0.16f},
     {-0.2f, 0.09f, 0.25f}, {0.2f, 0.19f, -0.28f}, 14.0f},
    {{0.0f, 0.86f, 0.0f}, {0.0f, 1.37f, 0.24f},
     {{0.05f, 1.72f, 0.69f}}, {-0.28f, 0.99f, -0.07f}, {{0.27f, 1.58f, 0.43f}}, {-0.35f, 1.2f, 0.04f},
     {-0.2f, 0.09f, 0.25f}, {0.2f, 0.19f, -0.1f}, 34.0f},
    {{0.0f, 0.86f, 0.0f}, {-0.03f, 1.29f, 0.25f},
     {{-0.36f, 0.96f, 0.39f}}, {-0.36f, 1.05f, 0.12f}, {{0.08f, 1.21f, 0.43f}}, {-0.37f, 1.19f, 0.14f},
     {-0.2f, 0.09f, 0.25f}, {0.2f, 0.19f, -0.1f}, 30.0f},
    {{0.0f, 0.84f, 0.0f}, {0.0f, 1.36f, 0.12f},
     {{0.19f, 1.08f, 0.35f}}, {-0.19f, 1.08f, 0.35f}, {{0.32f, 1.16f, 0.13f}}, {-0.32f, 1.16f, 0.13f},
     {-0.2f, 0.09f, 0.25f}, {0.2f, 0.09f, -0.1f}, 8.0f},
    Ready,
}};

// The share grows from 0.35 over 0.62 to 0.88 in the three keys before the contact, so the hand
// rises steadily to the ball instead of being drawn back as for a spike.
constexpr Spot TipWindUp(float share) { return {{0.24f, 1.55f, 0.14f}, share}; }
constexpr Spot TipWindUpElbow{{0.23f, 1.44f, 0.07f}, 0.5f, {0.12f, 0.0f, -0.04f}};
constexpr Spot TipElbow{{0.23f, 1.44f, 0.1f}, 0.5f, {0.1f, 0.0f, -0.05f}};

// The contact and the landing are the spike's own keys, so a change to those two alters the tip as
// well.
constexpr Keys Tips{{
    Ready,
    {{0.0f, 0.7f, 0.0f}, {0.0f, 1.42f, 0.04f},
     TipWindUp(0.35f), {-0.12f, 1.95f, 0.22f}, TipWindUpElbow, {-0.3f, 1.62f, 0.2f},
     {-0.2f, 0.09f, 0.24f}, {0.2f, 0.09f, -0.24f}, -6.0f},
    {{0.0f, 0.86f, 0.0f}, {0.0f, 1.42f, 0.04f},
     TipWindUp(0.62f), {-0.13f, 2.04f, 0.3f}, TipWindUpElbow, {-0.29f, 1.71f, 0.24f},
     {-0.2f, 0.09f, -0.13f}, {0.2f, 0.22f, -0.32f}, -4.0f},
    {{0.0f, 0.86f, 0.0f}, {0.0f, 1.42f, 0.04f},
     TipWindUp(0.88f), {-0.26f, 1.54f, 0.32f}, TipWindUpElbow, {-0.38f, 1.49f, 0.2f},
     {-0.2f, 0.09f, -0.13f}, {0.2f, 0.22f, -0.32f}, 6.0f},
    Spikes[4],
    {{0.0f, 0.86f, 0.0f}, {0.0f, 1.44f, 0.1f},
     {{}, 1.0f, {0.0f, -0.02f, 0.16f}}, {-0.28f, 0.99f, -0.07f}, TipElbow, {-0.35f, 1.2f, 0.04f},
     {-0.2f, 0.09f, -0.13f}, {0.2f, 0.22f, -0.12f}, 14.0f},
    {{0.0f, 0.86f, 0.0f}, {0.0f, 1.44f, 0.1f},
     {{}, 1.0f, {0.0f, -0.12f, 0.16f}}, {-0.36f, 1.05f, 0.12f}, TipElbow, {-0.37f, 1.19f, 0.14f},
     {-0.2f, 0.09f, -0.13f}, {0.2f, 0.22f, -0.12f}, 14.0f},
    Spikes[7],
    Ready,
}};
// clang-format on

KeyPose PoseOf(bool serve, int key, bool tip) {
    const auto index = static_cast<std::size_t>(key);
    if (!serve) return (tip ? Tips : Spikes)[index];
    KeyPose pose = Serves[index];
    // A soft serve differs in the two keys after the contact, at 0.08 and 0.2 seconds. They take
    // the tip's shoulder, right arm and chest, while the pelvis, left arm and feet remain those of
    // the serve.
    if (tip && (key == 5 || key == 6)) {
        const KeyPose& soft = Tips[index];
        pose.Shoulder = soft.Shoulder;
        pose.RightHand = soft.RightHand;
        pose.RightElbow = soft.RightElbow;
        pose.ChestYaw = soft.ChestYaw;
    }
    return pose;
}

Frame Key(bool serve, int key, Vec3 contact, float air, bool tip) {
    const KeyPose pose = PoseOf(serve, key, tip);
    // Keys hold standing heights, so the jump is taken off the ball here and added to each point
    // below. With the ball at 3.0 and a jump of 0.6, the hand is placed at 2.4 and ends at 3.0
    // again.
    const Vec3 ball = contact - engine::Up * air;
    const Vec3 hand = pose.RightHand.Towards(ball);
    Frame frame{pose.Pelvis,
                pose.Shoulder,
                hand,
                pose.LeftHand,
                pose.RightElbow.Towards(pose.ElbowToBall ? ball : hand),
                pose.LeftElbow,
                pose.LeftFoot,
                pose.RightFoot,
                pose.ChestYaw};
    for (const auto point : Points) (frame.*point).Y += air;
    return frame;
}

/// Swings the striking arm and the chest to where the ball went.
void FollowBall(Frame& frame, float time, Vec3 contact, bool tip, Vec3 outgoing) {
    const float square = engine::LengthSquared(outgoing);
    // Written as a negated comparison so that a direction that is not a number is turned away too.
    // Zero means that there is nothing to follow.
    if (!(square > 0.0001f) || !std::isfinite(square)) return;
    // Grows from 0 at the contact to full at 0.08 seconds, holds until 0.2 and is gone at 0.42.
    // The arm therefore leaves the contact without a jump and rejoins the keys before the landing.
    const float swing = Smoothstep(time / 0.08f) * (1.0f - Smoothstep((time - 0.2f) / 0.22f));
    // The floor under Z treats a ball that goes backwards as one that goes sideways, and the clamp
    // then holds the turn to 55 degrees. Equal X and Z give 45.
    const float heading =
        base::Clamp(engine::Degrees(std::atan2(outgoing.X, std::max(outgoing.Z, 0.01f))), -55.0f, 55.0f);
    const float yaw = swing * heading;
    const auto turn = engine::Quaternion::AngleAxis(yaw, engine::Up);
    // Turning about the contact point keeps a hand that is at the ball where it is.
    frame.RightHand = contact + turn * (frame.RightHand - contact);
    frame.RightElbow = contact + turn * (frame.RightElbow - contact);
    // The chest follows by a part of the turn: at 40 degrees it adds 14 for a spike and 4.8 for a
    // tip.
    frame.ChestYaw += yaw * (tip ? 0.12f : 0.35f);
}

/// An action's own time on the time line of the keys: its approach and its follow-through take what they take.
float KeyTime(const gameplay::AthleteActionProfile& profile, float elapsed) {
    const float after = elapsed - profile.Contact;
    // The whole approach is stretched or squeezed into the 0.55 seconds before the contact. If the
    // contact comes 1.1 seconds into the action, then 0.55 seconds in gives a key time of -0.275.
    if (after < 0.0f) return base::Lerp(Earliest, 0.0f, base::Clamp01(elapsed / profile.Contact));
    // The first 0.08 seconds after the contact run in real time, whatever the length of the
    // action. The follow-through then fills the keys up to 0.42, and the release those up to 0.5.
    if (after <= 0.08f) return after;
    if (elapsed < profile.FollowThroughEnd)
        return 0.08f + 0.34f * base::Share(elapsed, profile.Contact + 0.08f, profile.FollowThroughEnd);
    return 0.42f + 0.08f * base::Share(elapsed, profile.FollowThroughEnd, profile.Release);
}

} // namespace

Frame Sample(const gameplay::AthleteActionProfile& profile, float elapsed, Vec3 contact, float air, Vec3 outgoing) {
    using Kind = gameplay::AthleteActionKind;
    const bool serve = profile.Kind == Kind::Serve || profile.Kind == Kind::JumpServe;
    Frame frame = Sample(serve, KeyTime(profile, elapsed), contact, air, profile.Kind == Kind::Tip, outgoing);
    if (profile.Kind == Kind::JumpServe) {
        // The hold is complete until the toss, which lies one toss flight before the contact, and
        // fades over the next 0.25 seconds.
        const float sinceToss = elapsed - (profile.Contact - ServePresentation::JumpTossFlight);
        HoldBall(frame, 1.0f - Smoothstep(sinceToss / 0.25f));
    }
    return frame;
}

Frame Sample(bool serve, float timeFromContact, Vec3 contact, float air, bool tip, Vec3 outgoing) {
    const float time = base::Clamp(timeFromContact, Earliest, Latest);
    // Finds the key that begins the current stretch, and stops one short of the last so that there
    // is always a key to go to. A time of -0.1 gives key 2, between -0.2 and -0.09. A time of 0
    // ends the stretch of key 3, which yields the contact key exactly.
    int key = 0;
    while (key < LastKey - 1 && time > Times[static_cast<std::size_t>(key) + 1]) ++key;

    // A smooth curve through the keys, whose times lie unevenly.
    std::array<Frame, 4> poses;
    std::array<float, 4> times{};
    for (int i = 0; i < 4; ++i) {
        // At either end the outermost key stands in for the missing neighbour. The divisors below
        // stay above zero, since each still spans the current stretch.
        const int at = std::clamp(key - 1 + i, 0, LastKey);
        poses[static_cast<std::size_t>(i)] = Key(serve, at, contact, air, tip);
        times[static_cast<std::size_t>(i)] = Times[static_cast<std::size_t>(at)];
    }
    const float span = times[2] - times[1];
    const float u = (time - times[1]) / span;
    const float u2 = u * u;
    const float u3 = u2 * u;
    // The slope at a key is taken from its two neighbours and scaled to this stretch. Both
    // stretches that meet at a key use the same slope, so the motion does not jerk there despite
    // the uneven times.
    const float out = (u3 - 2.0f * u2 + u) * span / (times[2] - times[0]);
    const float in = (u3 - u2) * span / (times[3] - times[1]);
    const auto blend = [&](auto field) {
        const auto& [before, from, to, after] = poses;
        return from.*field * (2.0f * u3 - 3.0f * u2 + 1.0f) + (to.*field - before.*field) * out +
               to.*field * (3.0f * u2 - 2.0f * u3) + (after.*field - from.*field) * in;
    };
    Frame frame;
    // Points and chest are blended field by field; the clavicle elevation keeps its default of 0.
    for (const auto point : Points) frame.*point = blend(point);
    frame.ChestYaw = blend(&Frame::ChestYaw);

    if (time > 0.0f && !serve) FollowBall(frame, time, contact, tip, outgoing);
    return frame;
}

void HoldBall(Frame& frame, float share) {
    // The targets of the left arm equal the first key of a serve, so at that moment only the right
    // arm is moved by the hold.
    const auto bring = [&](Vec3 Frame::*point, Vec3 to) { frame.*point = Vec3::Lerp(frame.*point, to, share); };
    bring(&Frame::LeftHand, {0.0f, 1.04f, 0.38f});
    bring(&Frame::LeftElbow, {-0.34f, 1.13f, 0.2f});
    bring(&Frame::RightHand, {0.2f, 1.04f, 0.38f});
    bring(&Frame::RightElbow, {0.38f, 1.13f, 0.2f});
}

} // namespace presentation::AthleteShotMotion
