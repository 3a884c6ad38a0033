#pragma once

#include <array>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/models/PoseMixer.h"
#include "engine/render/Renderer.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"

namespace presentation {

/// Whose body it is.
struct BodyOrder {
    /// Metres from the floor to the fingertips of a standing athlete.
    float StandingReach = 2.28f;
    /// Chooses build, face, hair, tones and gear.
    std::int32_t Appearance = 0;
    bool Female = false;
    /// An athlete, not one of the staff.
    bool Player = true;
    /// Coarser meshes.
    bool Reduced = false;
};

/// A modelled body in its true shape and size, without clothes: its nodes, what was measured on them, and the mixer
/// that poses it. Everything that moves a body's limbs is given one.
class ImportedBody {
public:
    /// Raises `base::InvalidOperationError` for a face or hairstyle that does not fit the body.
    ImportedBody(engine::Node& parent, ImportedAthleteLibrary::Ptr library, const BodyOrder& order);
    ~ImportedBody();
    ImportedBody(const ImportedBody&) = delete;
    ImportedBody& operator=(const ImportedBody&) = delete;

    const BodyOrder Order;
    const ImportedAthleteLibrary::Ptr Library;
    /// Stands on the parent's place; its rotation is where the body faces. The model hangs below it.
    engine::Node& Root;
    engine::Node& Model;
    /// A slot of `Body` and `Legs` for each motion of the library, in its order.
    engine::PoseMixer Mixer;
    const bool Strong;
    const bool Female;

    /// The body's size against that on which clips were measured.
    float ReachScale = 1.0f;
    /// Height of the lower ankle of the standing body.
    float FootOffset = 0.0f;
    /// Height of the lower toes' joint of the standing body.
    float ToeOffset = 0.0f;
    engine::Node& Hips;
    engine::Quaternion NeutralHips;
    struct Vertebra {
        engine::Node& Bone;
        /// Its local rotation at rest.
        engine::Quaternion Neutral;
    };
    /// From the hips up, those that the body has.
    std::vector<Vertebra> Spine;

    /// While set, a leg that is moved keeps its knee in the plane in which it is bent.
    bool KneesOwnPlane = false;

    /// Null when the body lacks it.
    engine::Node* Bone(engine::HumanBone bone) const { return Mixer.Rig().Bone(bone); }
    engine::Node& Foot(bool left) const {
        return *Bone(left ? engine::HumanBone::LeftFoot : engine::HumanBone::RightFoot);
    }
    /// Upper arm, forearm, hand.
    std::array<engine::Node*, 3> Arm(bool left) const;
    /// Hip joint, knee, ankle.
    std::array<engine::Node*, 3> Leg(bool left) const;

    /// Where the body stands, without its jump.
    engine::Vec3 Ground() const { return Root.Parent()->Position(); }
    /// Height of a standing ankle in the world.
    float AnkleHeight() const { return Ground().Y + FootOffset; }
    /// By which a foot is over the floor, with heel and toes.
    float SoleHeight(bool left) const;
    const BodySupport& Support(const MotionRecord& motion) const { return motion.SupportFor(Strong, Female); }
    /// Null when the library lacks the motion.
    const BodySupport* SupportOf(ImportedMotion kind) const;
    void Move(engine::Vec3 way) const { Root.SetPosition(Root.Position() + way); }

    /// Puts a skinned part of another model on the bones, as `name`, in the place of any part of that name. Raises
    /// `base::InvalidOperationError` for a bone that the body lacks; `kind` ("Hair") tells there what was to be worn.
    engine::SkinnedMeshRenderer& Wear(const engine::Model& model, const engine::Model::Part& part, std::string name,
                                      std::string_view kind);

private:
    void PutOnHead();
    void Measure();

    /// By name, before anything else hung below the model.
    std::unordered_map<std::string, engine::Node*> _bones;
    engine::Ref<engine::Node> _life;
};

} // namespace presentation
