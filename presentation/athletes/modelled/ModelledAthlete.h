#pragma once

#include "presentation/athletes/figure/ProceduralPose.h"
#include "presentation/athletes/modelled/AttackRunIn.h"
#include "presentation/athletes/modelled/ClipChoice.h"
#include "presentation/athletes/modelled/DazeStars.h"
#include "presentation/athletes/modelled/DrawnJump.h"
#include "presentation/athletes/modelled/SteadyArms.h"
#include "presentation/athletes/motion/ActionExit.h"
#include "presentation/athletes/motion/DrawnRoot.h"

namespace presentation {

/// Moves the modelled body of an athlete of a match as he is seen moving.
class ModelledAthlete {
public:
    ModelledAthlete(std::unique_ptr<ImportedAthleteAdapter> body, const CourtIdleKey& idleKey);

    ImportedAthleteAdapter& Body() { return *_body; }
    const ImportedAthleteAdapter& Body() const { return *_body; }

    /// Whether there is a clip for what the athlete does.
    bool CanShow(const SyncFrame& frame) const;
    /// Height of the feet, for a body that the match has at `simulated`.
    float AirHeight(const SyncFrame& frame, float simulated);
    /// `rig` has been turned and `pose` made for this frame.
    void Step(const SyncFrame& frame, const engine::Node& rig, const AthleteFacing& facing, const FigurePose& pose,
              bool missed);
    /// Tells the serve's presentation where the server's hands are.
    void BindServe(const SyncFrame& frame);

    BodyOnFloor Lying() const;
    /// The body was put elsewhere.
    void Recover() { _clips.ForgetSteps(); }

private:
    void MeetBall(const SyncFrame& frame, bool handsFree, SampleRequest& request) const;
    /// Answers the seconds until the ball is there, when it will be.
    std::optional<float> TouchBlock(const SyncFrame& frame, SampleRequest& request);
    /// Where the spike that runs comes down, until its action ends; none when it has not been decided.
    std::optional<engine::Vec3> SwingAim(const SyncFrame& frame);
    void MindTheNet(const SyncFrame& frame, SampleRequest& request) const;
    /// A gesture may be half done when the body begins to stand about, or stops: it comes and goes by and by.
    void EaseIdle(const CourtIdleFrame& wanted, float dt);
    void Look(const SyncFrame& frame, const CourtIdleFrame& idle);

    std::unique_ptr<ImportedAthleteAdapter> _body;
    ClipChooser _clips;
    AttackRunIn _runIn;
    TippingArms _tip;
    DrawnJump _jump;
    DazeStars _daze;
    SteadyArms _arms;
    /// How the body stands about, as it is seen.
    CourtIdleFrame _idle;
    PerAction<std::optional<engine::Vec3>> _swingAim;
    /// The ball that meets the block.
    struct BlockMeeting {
        std::optional<engine::Vec3> Ball;
        /// Since when it is known that it will.
        float Since = 0.0f;
        float Weight = 0.0f;
    };
    PerAction<BlockMeeting> _block;
    /// How far the head follows the ball, 0 to 1.
    float _lookWeight = 0.0f;
    /// A pass was prepared in the last frame.
    bool _preparedPass = false;
    /// Where the ball left the server's hand.
    Vec3 _released;
};

} // namespace presentation
