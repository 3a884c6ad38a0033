#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "engine/Material.h"
#include "engine/Node.h"
#include "engine/Renderer.h"
#include "gameplay/physics/AthleteActionProfile.h"
#include "presentation/athletes/AthleteShotMotion.h"
#include "presentation/athletes/TwoBone.h"

namespace presentation {

class SkinnedContactSurface;

/// The procedural athlete: 19 bones under a node, a generated skin, and limbs that reach for the points of a pose.
class AthleteSkeleton {
public:
    struct Looks {
        std::shared_ptr<engine::Material> Kit;
        std::shared_ptr<engine::Material> Skin;
        std::shared_ptr<engine::Material> Dark;
        /// Null takes the kit's.
        std::shared_ptr<engine::Material> Trim;
        /// Chooses hair and number.
        int Appearance = 0;
    };

    AthleteSkeleton(engine::Node& parent, const Looks& looks, float standingReach);
    /// Destroys the nodes.
    ~AthleteSkeleton();
    AthleteSkeleton(const AthleteSkeleton&) = delete;
    AthleteSkeleton& operator=(const AthleteSkeleton&) = delete;

    struct Posture {
        /// Standing feet stay where they are.
        bool PlantFeet = true;
        bool Airborne = false;
        bool FloorRecovery = false;
    };
    void Apply(const AthleteShotMotion::Frame& pose, const Posture& posture, float simTime);
    /// Brings the arms to the ball, after `Apply`. `ball` is its centre in the world.
    void ApplyBallContact(engine::Vec3 ball, gameplay::AthleteActionKind kind, float weight);
    /// Reaches for team-mates, after `Apply`. World points and directions; a zero direction leaves the hand as it is.
    void ApplySocialContact(engine::Vec3 left, engine::Vec3 right, float weight, bool bothHands,
                            engine::Vec3 leftForward, engine::Vec3 rightForward);

    /// In order of creation.
    std::span<engine::Node* const> Bones() const { return _bones; }
    engine::Node& Head() const { return *_head; }
    /// Fingertips.
    engine::Node& LeftContact() const { return *_contacts[0]; }
    engine::Node& RightContact() const { return *_contacts[1]; }
    engine::Node& LeftShoulder() const { return *_upper[0]; }
    engine::Node& RightShoulder() const { return *_upper[1]; }
    /// Ankles.
    engine::Node& LeftFoot() const { return *_feet[0]; }
    engine::Node& RightFoot() const { return *_feet[1]; }
    engine::SkinnedMeshRenderer& Renderer() const { return *_renderer; }

    /// Metres between the right fingertips and where the pose wanted them.
    float ContactError() const { return _contactError; }
    bool FeetPlanted() const { return _planted; }
    bool GaitActive() const { return _gaitActive; }

private:
    engine::Ref<engine::Node> _root;
    engine::Node* _head = nullptr;
    std::array<engine::Node*, 2> _upper{};
    std::array<engine::Node*, 2> _contacts{};
    std::array<engine::Node*, 2> _feet{};
    std::vector<engine::Node*> _bones;
    engine::SkinnedMeshRenderer* _renderer = nullptr;
    std::unique_ptr<SkinnedContactSurface> _contactSurface;
    float _contactError = 0.0f;
    bool _planted = false;
    bool _gaitActive = false;
};

} // namespace presentation
