/*
 * Plays clips on a small skeleton of named nodes and reads the blended pose back from those nodes.
 * The fixture's clips turn bones about X, so one angle describes each result. Body clips are mixed
 * first, then the splice, the legs and the arms are laid over them, each by its weight. Hip
 * heights scale with the body: clips are made for hips at 1 m, the model's rest at 0.5 m.
 */
#include "engine/models/PoseMixer.h"

#include <gtest/gtest.h>

#include "tools/harness/Headless.h"

namespace engine {
namespace {

using enum HumanBone;

constexpr std::array Moved{Spine, LeftUpperLeg, RightToes, RightUpperArm, LeftIndex1};

/// Turns the bones about X from one angle to another in a second, and lifts hips that rest at 1 m by `lift`.
std::shared_ptr<const Clip> Turning(float from, float to, float lift = 0.0f) {
    std::vector<Clip::BoneTrack> tracks;
    for (const HumanBone bone : Moved)
        tracks.push_back(
            {bone, {{0.0f, 1.0f}, {Quaternion::AngleAxis(from, Right), Quaternion::AngleAxis(to, Right)}}});
    // The hips have a single key, so the lift holds at every time. The last value is their height
    // at rest, against which the lift is measured.
    return std::make_shared<Clip>("Turning", tracks, Clip::Track<Vec3>{{0.0f}, {Up * (1.0f + lift)}}, Up);
}

struct Mixing : testing::Test {
    Headless Program;
    // Members are built in this order: the nodes need the running program, and the mixer needs the
    // nodes.
    Node& Model = Build();
    PoseMixer Mixer{Rig(Model), std::array{Turning(0.0f, 40.0f, 0.2f), Turning(60.0f, 60.0f)}};

    /// Hips at half a metre, and a head that rests turned.
    static Node& Build() {
        Node& model = Node::Create("Model");
        Node& hips = Node::Create("pelvis", &model);
        hips.SetLocalPosition(Up * 0.5f);
        for (const HumanBone bone : Moved) Node::Create(std::string(NameInFiles(bone)), &hips);
        Node::Create("head", &hips).SetLocalRotation(Quaternion::AngleAxis(7.0f, Right));
        return model;
    }
    Node& Bone(HumanBone bone) const { return *Mixer.Rig().Bone(bone); }
    float Angle(HumanBone bone) const {
        Mixer.Evaluate();
        // X / W is the tangent of half the angle for a turn about X. The sign of the quaternion
        // cancels out, so both forms of one turn read alike.
        return Degrees(2.0f * std::atan(Bone(bone).LocalRotation().X / Bone(bone).LocalRotation().W));
    }
};

TEST_F(Mixing, AClipIsHeldOutsideItsTimeAndLeavesOtherBonesAtRest) {
    // A single clip counts fully whatever its weight, since weights are shares of their sum; 0.5 s
    // gives 20 degrees, not 6.
    Mixer.Body[0].Weight = 0.3f;
    for (const auto& [time, angle] :
         {std::pair{-1.0f, 0.0f}, {0.5f, 20.0f}, {1.0f, 40.0f}, {9.0f, 40.0f}, {NAN, 0.0f}}) {
        Mixer.Body[0].Time = time;
        EXPECT_NEAR(Angle(Spine), angle, 0.01f) << time;
    }
    EXPECT_NEAR(Angle(Head), 7.0f, 0.01f);
    EXPECT_NEAR(Bone(Hips).LocalPosition().Y, 0.6f, 1e-5f) << "half as tall, half the lift";
}

TEST_F(Mixing, WeightsAreSharesOfTheirSumAndNoneGivesTheRestPose) {
    Mixer.Body[0].Weight = Mixer.Body[1].Weight = 4.0f;
    // Equal shares of 0 and 60 degrees. The hips stand halfway between 0.5 * 1.2 = 0.6 and 0.5.
    EXPECT_NEAR(Angle(Spine), 30.0f, 0.01f);
    EXPECT_NEAR(Bone(Hips).LocalPosition().Y, 0.55f, 1e-5f);

    // A turn of 360 has W = -1 where none has 1. Blended without matching signs, it would pull the
    // spine the long way round.
    Mixer.Body[0].Clip = Turning(360.0f, 360.0f);
    EXPECT_NEAR(Angle(Spine), 30.0f, 0.01f) << "the same turn with the other sign";

    // A sum of zero cannot be divided by, so the rest pose takes its place.
    Mixer.Body[0].Weight = Mixer.Body[1].Weight = 0.0f;
    EXPECT_EQ(Angle(Spine), 0.0f);
    EXPECT_EQ(Bone(Hips).LocalPosition(), Up * 0.5f);
}

TEST_F(Mixing, SpliceLegsAndArmsLieOverEachOtherInThatOrder) {
    // The body gives 60 and half the splice at 20 makes 40. Half the legs at 0 makes 20, and the
    // arms replace the rest with -10. The hips take half of the splice's 0.5 * 1.4 = 0.7 and half
    // of 0.5, which is 0.6.
    Mixer.Body[1].Weight = 1.0f;
    Mixer.Splice = {Turning(20.0f, 20.0f, 0.4f), 0.0f, 0.5f};
    Mixer.Legs[0].Weight = 1.0f;
    Mixer.LegWeight = 0.5f;
    Mixer.Arms = {Turning(-10.0f, -10.0f), 0.0f, 1.0f};
    for (const auto& [bone, angle] : {std::pair{Spine, 40.0f},
                                      {LeftUpperLeg, 20.0f},
                                      {RightToes, 20.0f},
                                      {RightUpperArm, -10.0f},
                                      {LeftIndex1, -10.0f}})
        EXPECT_NEAR(Angle(bone), angle, 0.01f) << NameInFiles(bone);
    EXPECT_NEAR(Bone(Hips).LocalPosition().Y, 0.6f, 1e-5f) << "the legs do not move the hips";
}

TEST_F(Mixing, KeepsTheShapeOfTheBodyAndOutlivesIt) {
    Bone(Spine).SetLocalScale(0.86f);
    Bone(Spine).SetLocalPosition(Up);
    Mixer.Body[1].Weight = 1.0f;
    Mixer.Evaluate();
    EXPECT_EQ(Bone(Spine).LocalScale(), One * 0.86f);
    EXPECT_EQ(Bone(Spine).LocalPosition(), Up);

    Model.Destroy();
    // The frame frees the destroyed nodes, so the mixer must notice that its bones are gone and
    // not write to them.
    Program.App.Frame();
    Mixer.Evaluate();
    EXPECT_FALSE(Mixer.Rig().Bone(Hips));
}

} // namespace
} // namespace engine
