#pragma once

#include <array>
#include <limits>
#include <optional>
#include <span>

#include "engine/core/Math.h"
#include "gameplay/physics/AthleteAction.h"
#include "presentation/body/AthleteShotMotion.h"
#include "presentation/body/ImportedMotion.h"

namespace presentation {

/// What the owner of a modelled body wants of it in one frame. Nothing is kept for the next one. Seconds, metres, and
/// the world's axes where nothing else is said.
struct SampleRequest {
    /// Of the owner's clock. When it goes back, all that was going on is forgotten.
    float Time = 0.0f;
    ImportedMotion Motion = ImportedMotion::Ready;
    engine::Quaternion Facing = engine::Quaternion::Identity;
    /// Height of the feet in a jump.
    float Air = 0.0f;
    /// Across the floor, per second.
    engine::Vec3 LocomotionVelocity{};
    /// How far the action or phrase is, 0 to 1; it leads clips that neither loop nor follow an action.
    float ActionProgress = 0.0f;
    bool ReducedMotion = false;
    /// Turns on the spot.
    bool Pivoting = false;

    // ---- The action
    /// Null for none, or once the body has left it.
    const gameplay::AthleteAction* Action = nullptr;
    /// Into the action, as it is drawn; without it the action's own.
    std::optional<float> ActionElapsed{};
    /// Measured from the contact, negative before it.
    std::optional<float> ContactRelativeTime{};

    // ---- Hands and ball
    /// Where the hands reach, within the body's own frame.
    AthleteShotMotion::Frame Targets{};
    /// How far the hands are on their way to the targets or the ball, 0 to 1.
    float ContactWeight = 0.0f;
    bool BothHands = false;
    /// The centre of the ball that a hand must meet.
    std::optional<engine::Vec3> ContactBall{};
    /// A jump serve is struck with the palm, as a serve is.
    bool JumpServeOnPalm = false;
    /// Where a spike goes; the body turns into it.
    std::optional<engine::Vec3> SwingAim{};

    // ---- A block
    /// The hands reach over the net.
    bool BlockReach = false;
    /// Where the ball meets them, and how much that counts, 0 to 1.
    std::optional<engine::Vec3> BlockTouch{};
    float BlockTouchWeight = 0.0f;
    /// Until the block's action is due, while the body already gets ready.
    std::optional<float> BlockPreLead{};

    // ---- Clips
    /// The arms of another clip, laid over the body.
    struct ArmTake {
        ImportedMotion Motion = ImportedMotion::Ready;
        /// On the clip.
        float Source = 0.0f;
        float Weight = 0.0f;
    };
    std::optional<ArmTake> Arms{};
    /// Scrubs the run-in of an attack: where on its clip, and how long the fade into it takes.
    std::optional<float> RunInSource{};
    std::optional<float> RunInBlend{};
    /// The way ahead is long enough to run.
    bool RunAhead = false;
    bool LeaveSlowly = false;
    /// Leaves a motion on the floor without getting up as its clip does.
    bool LeaveWithoutGetUp = false;
    /// Drops the steps with which a run ends.
    bool Settle = false;
    /// Stands in the very idle motion that is asked for, not in the body's own variant.
    bool PersonalIdle = false;
    /// Between rest motions, at least; 0 leaves it to the motions.
    float RestChangeSeconds = 0.0f;
    /// The hips sway as the clip has them.
    bool KeepStandingSway = false;
    /// Loops that begin at their start. The list must outlive the body.
    std::span<const ImportedMotion> WholeLoops{};

    // ---- What stands in the way
    /// +1 when the half beyond the net is that of positive Z, -1 for the other, 0 away from the net.
    float NetAcross = 0.0f;
    /// Height of the tape.
    float NetTop = 0.0f;
    /// The arms are about to go up over it, and must not come from under the mesh.
    bool NetToFloor = false;
    /// A plane between this body and a team-mate; `Away` points to this one, and is zero without a team-mate.
    struct PartnerPlane {
        engine::Vec3 At;
        engine::Vec3 Away;
    };
    std::array<PartnerPlane, 3> Partners{};
};

} // namespace presentation
