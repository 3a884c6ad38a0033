#pragma once

#include <array>
#include <memory>
#include <optional>

#include "presentation/body/BoundedContactPose.h"
#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Brings hands and forearms to what they touch. After a touch the arms keep the bend that it took, and let it go by
/// and by.
class Reach {
public:
    // ---- In this order in every frame

    /// Straightens a body that would lean over its feet for something high. The contact weight is above 0.
    void ReachUp(const BodyFrame& frame) const;
    /// Another action, or none that is played in the air: nothing is left of the last touch there.
    void LeaveAir(const BodyFrame& frame);
    /// The striking hand of a serve, spike or tip meets the ball.
    void MeetInTheAir(const BodyFrame& frame);
    /// Both arms meet the ball of a pass.
    void MeetOnTheFloor(const BodyFrame& frame);
    /// Without a ball: the hands go to the asked targets.
    void ReachTargets(const BodyFrame& frame) const;
    /// A blocker's arms go up straight and press over the tape.
    void PressOverTape(const BodyFrame& frame) const;
    /// A blocker's hands meet the ball; `pressing` when they press over the tape.
    void TouchBlock(const BodyFrame& frame, bool pressing);
    /// In the place of `TouchBlock` when no ball meets a block.
    void LeaveBlock() { _blocksWithLeft.reset(); }

    // ----

    /// The body was hidden, or its clock went back.
    void Forget();

private:
    using Arm = BoundedContactPose::Arm;

    /// How a touch bent an arm away from its clip.
    struct Bend {
        engine::Quaternion Upper;
        engine::Quaternion Lower;
        /// Metres by which it moved the hand.
        float Distance = 0.0f;

        static Bend Of(const Arm& clip);
        void Begin(const Arm& clip) const;
        void Show(const Arm& clip, float weight) const;
    };
    struct AirTouch {
        gameplay::AthleteActionKind Kind;
        Bend Arm;
    };
    /// The finish was switched in the air: the arm goes over from the bend that it had.
    struct Switch {
        Bend From;
        float Since;
    };
    struct FloorTouch {
        std::int64_t Action = -1;
        /// Left, right; known once the arms have met the ball.
        std::optional<std::array<Bend, 2>> Arms{};
        /// Metres by which the body went down to it.
        float Crouch = 0.0f;
        /// Metres by which the body rose to it.
        float Rise = 0.0f;
    };

    static Arm ArmOf(const ImportedBody& body, bool left);
    /// Where the ball has to be for hands that go on as their clip does and meet it in time. Earlier than `runUp`
    /// seconds before that they are not expected to go on so.
    engine::Vec3 OnTheWay(const BodyFrame& frame, engine::Vec3 hands, float runUp);
    SkinnedContactSurface& SurfaceOf(const ImportedBody& body);
    void Touch(const BodyFrame& frame, engine::Vec3 ball, gameplay::AthleteActionKind kind, float weight,
               BoundedContactPose::Limits limits);
    /// The centre of a ball that the right hand strikes with its palm, or with the pads of its fingers.
    engine::Vec3 StrikeSeat(const ImportedBody& body, bool pads);
    void RiseFor(const BodyFrame& frame, bool fading, float left);
    void CrouchFor(const BodyFrame& frame, bool fading, float left);
    /// The point of either hand that is nearest to the ball.
    struct HandPoint {
        engine::Vec3 At;
        bool Left;
    };
    std::optional<HandPoint> NearestHand(const ImportedBody& body, engine::Vec3 ball);
    void TouchStraight(const BodyFrame& frame);

    std::unique_ptr<SkinnedContactSurface> _surface;
    /// The hands as their clip had them in the last frame of the action.
    struct Hands {
        std::int64_t Action = -1;
        float Time = 0.0f;
        engine::Vec3 At;
        /// Evened out over a few frames.
        engine::Vec3 Speed;
    };
    Hands _hands;
    /// The hand with which the last block met the ball, or is about to.
    std::optional<bool> _blocksWithLeft;
    std::optional<AirTouch> _air;
    std::optional<Switch> _switch;
    FloorTouch _floor;
};

} // namespace presentation
