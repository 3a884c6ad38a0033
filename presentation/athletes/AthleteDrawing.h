#pragma once

// For the presenter's own sources.

#include <memory>
#include <optional>

#include "presentation/athletes/AthletePresenter.h"
#include "presentation/athletes/ContactShadow.h"
#include "presentation/athletes/RoleLabel.h"
#include "presentation/athletes/SyncFrame.h"
#include "presentation/athletes/between_rallies/BetweenRallies.h"
#include "presentation/athletes/figure/AthleteSkeleton.h"
#include "presentation/athletes/figure/PrimitiveFigure.h"
#include "presentation/athletes/figure/ProceduralPose.h"
#include "presentation/athletes/modelled/ModelledAthlete.h"
#include "presentation/athletes/motion/ActionExit.h"
#include "presentation/athletes/motion/AttackFinish.h"
#include "presentation/athletes/motion/DrawnFacing.h"
#include "presentation/athletes/motion/DrawnRoot.h"
#include "presentation/imported_athlete/limbs/SocialReach.h"

namespace presentation {

/// All that a presenter draws with, and what it remembers from frame to frame.
struct AthletePresenter::Drawing {
    struct Materials {
        std::shared_ptr<engine::Material> Kit;
        std::shared_ptr<engine::Material> Skin;
        std::shared_ptr<engine::Material> Dark;
        std::shared_ptr<engine::Material> Trim;
    };

    Drawing(engine::Node& node, Materials materials);
    void BuildFigure(const gameplay::Athlete& athlete, bool connectedRig);

    /// Colours the numbers on the jersey.
    void PaintNumbers(engine::Color color);
    bool ShowsModelled() const { return Modelled && Modelled->Body().Active(); }

    /// Turns with the body; its place is the presenter's node.
    engine::Node& Rig;
    Materials Looks;
    std::optional<ModelledAthlete> Modelled;
    /// One of the two, where clips cannot show everything.
    std::unique_ptr<AthleteSkeleton> Skeleton;
    std::optional<PrimitiveFigure> Boxes;
    ContactShadow Shadow;
    RoleLabel Label;

    ActionExit Exit;
    DrawnRoot Root;
    BetweenRallies Break;
    DrawnFacing Facing;
    ProceduralPose Figure;
    AttackFinish Finish;

    /// Hands that go to a team-mate, and let go of him by and by when all walk home. They are kept as the body sees
    /// them, for it may turn away.
    struct Greeting {
        SocialHand Left;
        SocialHand Right;
        bool BothHands = false;
        float Weight = 0.0f;
        float Time = 0.0f;
        /// As they go there and back; left is `true`.
        std::array<EasedArm, 2> Arms;
    };
    Greeting Hands;

    OwnContact Contact;
    AthletePose Pose = AthletePose::Ready;
    float LastTime = 0.0f;
    /// In the supporters' kit, which celebrates points of its own.
    bool Supporter = false;
    float CelebratedAt = -100.0f;
    /// When the team last won a rally; long ago when it lost the last one.
    float WonAt = -100.0f;
};

} // namespace presentation
