/*
 * Works out two world points for a serve, the ball in the hand now and the hand at the moment of
 * the toss, and passes both to ServePresentation. The second comes from the keyed pose, so it is
 * known before the toss happens.
 */
#include "presentation/athletes/contact/ServeHands.h"

#include "presentation/body/AthleteShotMotion.h"
#include "presentation/body/ServePresentation.h"

using gameplay::AthleteActionProfile;
using Kind = gameplay::AthleteActionKind;

namespace presentation {

void BindServeBall(const SyncFrame& frame, const engine::Node& rig, Vec3 left, Vec3 right) {
    const Quaternion facing = rig.Rotation();
    const Vec3 contact = frame.Athlete.ServeContactPoint();
    /// The keyed pose at the moment of the toss, for an athlete who then stands at `root`.
    const auto atToss = [&](const AthleteActionProfile& profile, float release, Vec3 root) {
        // The pose takes the contact point in the athlete's own axes, so root and facing are
        // removed here and put back by the callers below.
        return AthleteShotMotion::Sample(profile, release, facing.Inverse() * (contact - root), 0.0f, {});
    };

    if (frame.Action().IsProtected() && frame.Action().Kind() == Kind::JumpServe) {
        const AthleteActionProfile& profile = gameplay::AthleteActionProfiles::Get(Kind::JumpServe);
        const float release = profile.Contact - ServePresentation::JumpTossFlight;
        // He moves during a jump serve, so the toss is placed from his root at release, not from
        // where the rig is now.
        const Vec3 root = frame.Athlete.ServeRootAt(release);
        const float handOver = ServePresentation::JumpHandOver(*frame.Match, profile, frame.ActionTime);
        // The ball passes from the left hand to the right, which tosses it.
        ServePresentation::Bind(*frame.Match, Vec3::Lerp(left, right, base::Clamp01(handOver)),
                                root + facing * atToss(profile, release, root).RightHand);
    } else {
        const AthleteActionProfile& profile = gameplay::AthleteActionProfiles::Get(Kind::Serve);
        const Vec3 root = rig.Position();
        ServePresentation::Bind(*frame.Match, left,
                                root + facing * atToss(profile, profile.TossRelease, root).LeftHand);
    }
}

} // namespace presentation
