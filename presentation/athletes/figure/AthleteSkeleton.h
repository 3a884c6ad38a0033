#pragma once

#include <array>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"
#include "gameplay/physics/AthleteActionProfile.h"
#include "presentation/body/AthleteShotMotion.h"

namespace presentation {

class SkinnedContactSurface;

/// The procedural athlete: 19 bones under a node, a generated skin, and limbs that reach for the points of a pose.
/// On the ground its feet stay where they stand, and run when the node moves.
class AthleteSkeleton {
public:
    /// Of the ankle, when the foot stands on the floor.
    static constexpr float AnkleHeight = 0.09f;
    /// Metres a second from which on feet step instead of standing.
    static constexpr float SteppingSpeed = 0.6f;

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
        /// Metres for two steps of a run.
        float Stride = 1.6f;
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
    engine::Node& LeftContact() const { return *_sides[0].Fingertips; }
    engine::Node& RightContact() const { return *_sides[1].Fingertips; }
    engine::Node& LeftShoulder() const { return *_sides[0].Shoulder; }
    engine::Node& RightShoulder() const { return *_sides[1].Shoulder; }
    /// Ankles.
    engine::Node& LeftFoot() const { return *_sides[0].Ankle; }
    engine::Node& RightFoot() const { return *_sides[1].Ankle; }
    engine::SkinnedMeshRenderer& Renderer() const { return *_renderer; }

    /// Metres between the right fingertips and where the pose wanted them.
    float ContactError() const { return _contactError; }
    bool FeetPlanted() const { return _planted; }
    bool GaitActive() const { return _gaitActive; }

private:
    /// One half of the body: -1 left, 1 right. Its foot's points lie in the world.
    struct Side {
        float Sign;
        engine::Node* Shoulder;
        engine::Node* Elbow;
        engine::Node* Wrist;
        engine::Node* Fingertips;
        engine::Node* Hip;
        engine::Node* Knee;
        engine::Node* Ankle;

        /// From the shoulder towards the side to which the elbow bends.
        engine::Vec3 Bend = {};
        /// Where the ankle was drawn last.
        engine::Vec3 Foot = {};
        /// Where the standing foot stays.
        engine::Vec3 Plant = {};
        /// Where the running foot stands, and where it was when the run began.
        engine::Vec3 Stance = {};
        engine::Vec3 GaitFrom = {};
        bool InStance = false;
        float ToesDown = 0.0f;
    };

    engine::Node& Joint(std::string name, engine::Node& parent, engine::Vec3 offset);
    Side BuildSide(float sign);
    void BuildSkin(const Looks& looks);
    void BuildNumbers(int appearance);

    /// A bone in the frame of the parent, to which all poses belong.
    engine::Vec3 Local(const engine::Node& bone) const;
    /// Turns a bone that lies along `rest` at rest.
    void Orient(engine::Node& bone, engine::Vec3 rest, engine::Vec3 direction);
    /// By how much the hands miss something high; no more than a body can stretch.
    float Missing(const AthleteShotMotion::Frame& pose, bool airborne) const;
    void Torso(const AthleteShotMotion::Frame& pose);
    void StepGait(const Posture& posture, float simTime);
    /// From where they are, they ease to where the pose wants them.
    void LetFeetGo(float simTime);
    void StepPlants(const AthleteShotMotion::Frame& pose, const Posture& posture, float simTime);
    /// Where the elbow bends to; it swings round the arm instead of changing sides at once.
    engine::Vec3 SwingElbow(Side& side, engine::Vec3 arm, engine::Vec3 pole) const;
    void PoseArm(Side& side, engine::Vec3 hand, engine::Vec3 elbow);
    void PoseLeg(Side& side, engine::Vec3 wanted, const Posture& posture, float simTime);
    engine::Vec3 FootTarget(Side& side, engine::Vec3 wanted, const Posture& posture, float simTime);
    engine::Vec3 RunningFoot(Side& side, engine::Vec3 wanted, float stride, float simTime);
    void ReachForMate(Side& side, engine::Vec3 target, float weight, engine::Vec3 forward);

    engine::Node& _space;
    engine::Ref<engine::Node> _root;
    engine::Node* _pelvis = nullptr;
    engine::Node* _spine = nullptr;
    engine::Node* _chest = nullptr;
    engine::Node* _neck = nullptr;
    engine::Node* _head = nullptr;
    std::array<Side, 2> _sides{};
    std::vector<engine::Node*> _bones;
    engine::SkinnedMeshRenderer* _renderer = nullptr;
    std::unique_ptr<SkinnedContactSurface> _contactSurface;

    // Metres.
    float _arm;
    float _forearm;
    float _palm;

    bool _initialized = false;
    float _lastTime = 0.0f;
    /// Seconds since the last pose.
    float _elapsed = 0.0f;
    engine::Vec3 _lastRoot;
    bool _airborne = false;
    bool _planted = false;
    /// When the feet were last let go.
    float _releaseTime;
    bool _gaitActive = false;
    float _gaitStarted = 0.0f;
    float _strides = 0.0f;
    /// Metres that a running foot may move in this frame.
    float _longestMove = 0.0f;
    /// By which the body is lower in a run, and higher when it reaches up.
    float _crouch = 0.0f;
    float _stretch = 0.0f;
    engine::Vec3 _travelDirection;
    float _contactError = 0.0f;
};

} // namespace presentation
