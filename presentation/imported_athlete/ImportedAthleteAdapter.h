#pragma once

#include <memory>

#include "engine/core/Color.h"
#include "presentation/imported_athlete/ClipPlayback.h"
#include "presentation/imported_athlete/CourtIdle.h"
#include "presentation/imported_athlete/Gaze.h"
#include "presentation/imported_athlete/dressing/BodyDressing.h"
#include "presentation/imported_athlete/limbs/BallSeats.h"
#include "presentation/imported_athlete/limbs/Clearance.h"
#include "presentation/imported_athlete/limbs/Feet.h"
#include "presentation/imported_athlete/limbs/Reach.h"
#include "presentation/imported_athlete/limbs/SwingTurn.h"
#include "presentation/imported_athlete/motion/ArmLayer.h"
#include "presentation/imported_athlete/motion/JointInertia.h"

namespace presentation {

/// The modelled body of one figure: an athlete of a match or of the menus, a coach, a referee.
///
/// It only owns the parts, and says in which order they work in a frame:
///
///     ImportedBody      the model in its true shape, and what was measured on it
///     BodyDressing      skin, eyes, hair, clothes                                     dressing/
///     SampleRequest     what the owner wants of one frame
///     BodyFrame         that, and what each step found out for those after it
///     ClipPlayback      which clip is played, and how; with the phrases and clocks of motion/
///     Feet, Reach, SwingTurn, Clearance                                               limbs/
///     Gaze              head and eyes
///
/// A new correction is a step in `Sample`, whose order matters: each begins with the pose that the earlier ones made.
class ImportedAthleteAdapter {
public:
    /// Below `parent`, on whose place the body stands. Null when the library is missing, not valid or does not fit
    /// together; the last is also logged.
    static std::unique_ptr<ImportedAthleteAdapter> TryCreate(engine::Node& parent, ImportedAthleteLibrary::Ptr library,
                                                             const BodyOrder& order, engine::Color shirt);

    ImportedAthleteAdapter(engine::Node& parent, ImportedAthleteLibrary::Ptr library, const BodyOrder& order,
                           engine::Color shirt);

    bool Active() const { return _body.Root.IsActiveSelf(); }
    /// A body that is shown again starts from where it then is.
    void SetActive(bool active);

    /// Poses the body; nothing while it is hidden.
    void Sample(const SampleRequest& request);
    /// Poses it as a clip of its own has it, with the lower foot on the floor.
    void PlayClip(const std::shared_ptr<const engine::Clip>& clip, float time, engine::Quaternion facing);

    // ---- After `Sample`, in this order, as far as the owner wants

    /// Breathing, small gestures, and a glance at something of interest.
    void ApplyCourtIdle(const CourtIdleFrame& idle, engine::Vec3 forward, std::optional<engine::Vec3> attention);
    /// Turns the head towards a point of the world, by a weight of 0 to 1.
    void LookAt(engine::Vec3 target, float weight, float dt);
    /// Mends what the look brought into the net or a team-mate.
    void KeepOffTheNetLast();

    /// The takes begin with the feet of that stance from now on. The list must live for ever.
    void StandOn(ImportedMotion stance, std::span<const ImportedMotion> takes) { _feet.StandOn(_body, stance, takes); }

    // ---- What was drawn

    ImportedMotion Motion() const { return _clips.Motion(); }
    std::optional<SampleRequest::ArmTake> ArmDrawn() const { return _arms; }
    /// How strongly a body that rises from the floor is still held down, 0 to 1.
    float FloorHold() const { return _clips.FloorHold(_time); }
    const NetClearance& Net() const { return _net; }
    /// A bone's turn within its parent as the clips alone have it.
    engine::Quaternion ClipTurn(engine::HumanBone bone) const { return _inertia.TurnOf(bone); }

    // ---- Its parts

    ImportedBody& Body() { return _body; }
    const ImportedBody& Body() const { return _body; }
    const ClipPlayback& Clips() const { return _clips; }
    /// For whoever changes its clothes; the soles of the new ones are looked for in the next frame.
    BodyDressing& Dressing() {
        _floor.Forget();
        return _dressing;
    }
    class Feet& Feet() {
        return _feet;
    }
    BallSeats& Seats() { return _seats; }

private:
    BodyFrame Begin();
    void PlaceBody(const BodyFrame& frame);
    void Stand(const BodyFrame& frame);
    void ReachForBall(const BodyFrame& frame);
    /// The body was raised, and its hands were at the ball.
    void StayAtBall(float raised);
    void KeepFeet(const BodyFrame& frame);

    ImportedBody _body;
    BodyDressing _dressing;
    ClipPlayback _clips;
    ArmLayer _armLayer;
    BodyInertia _inertia;
    LegInertia _legs;
    class Feet _feet;
    SwingTurn _swing;
    Reach _reach;
    BallSeats _seats;
    FloorClearance _floor;
    PartnerClearance _partners;
    NetClearance _net;
    Gaze _gaze;

    /// The last frame, with which the passes after `Sample` go on.
    SampleRequest _asked;
    std::optional<BodyFrame> _frame;
    std::optional<SampleRequest::ArmTake> _arms;
    /// Not a number before the first frame.
    float _time = std::numeric_limits<float>::quiet_NaN();
    std::optional<engine::Vec3> _place;
    /// The blow in the air that goes on; -1 for none.
    std::int64_t _blow = -1;
};

} // namespace presentation
