/*
 * Checks what an athlete accepts while an action holds him, and how he is stored and restored.
 * Starting a contact locks his target, his task and any further action until the gameplay release;
 * the animation may run on after that. A contact registers only when it is due, for its own
 * segment and once. A stored athlete must carry everything the next step depends on, and a state
 * that cannot stand at a point's start is refused.
 */
#include "base/Errors.h"
#include "gameplay/core/Checkpoint.h"
#include "tests/gameplay/physics/AthleteFixture.h"

namespace gameplay {
namespace {

class AthleteBody : public AthleteFixture {};

TEST_F(AthleteBody, ACommittedContactKeepsItsPlaceAndTask) {
    ASSERT_TRUE(Ada.TryStartGroundContact(Planned({0.0f, 1.5f, -4.4f}, ContactKind::Receive)));
    const Vec3 place = Ada.Target();
    // The athlete is committed, so a new target is ignored without an error. The second call
    // repeats the place he already has, to show that the task is held as well.
    Ada.SetTarget({3.0f, 0.0f, -8.0f}, AthleteTask::Base);
    EXPECT_EQ(Ada.Target(), place);
    Ada.SetTarget(place, AthleteTask::Cover);
    EXPECT_EQ(Ada.Task(), AthleteTask::Base);
    EXPECT_THROW(Ada.ReleaseAction(), base::InvalidOperationError);
    EXPECT_FALSE(Ada.TryStartAction(AthleteActionKind::Set, Segment));

    // 36 steps are 0.6 s, long enough for the gameplay release but not for the animation. From
    // here on, targets and ReleaseAction work again.
    Step(36);
    EXPECT_TRUE(Ada.Action().IsProtected()) << "the animation goes on";
    EXPECT_TRUE(Ada.IsAvailableForNewAction());
    Ada.SetTarget({3.0f, 0.0f, -8.0f}, AthleteTask::Cover);
    EXPECT_EQ(Ada.Target(), Vec3(3.0f, 0.0f, -8.0f));
    Ada.ReleaseAction();
    EXPECT_EQ(Ada.Action().Kind(), AthleteActionKind::None);
}

TEST_F(AthleteBody, AContactCountsOnceWhenItIsDue) {
    ASSERT_TRUE(Ada.TryStartAction(AthleteActionKind::Receive, Segment));
    EXPECT_FALSE(Ada.TryRegisterActionContact(Segment));
    Step(23);
    // 23 steps bring the contact due. The wrong segment is turned away without using the contact
    // up, so the right one still counts below.
    EXPECT_FALSE(Ada.TryRegisterActionContact(Segment + 1));
    EXPECT_TRUE(Ada.TryRegisterActionContact(Segment));
    EXPECT_FALSE(Ada.TryRegisterActionContact(Segment));
}

TEST_F(AthleteBody, ABlockMeetsWhateverComesWhileInTheAir) {
    // The block starts with segment -1, bound to no flight. It takes on the first segment
    // registered while he is in the air, and then it is used up.
    ASSERT_TRUE(Ada.TryStartJumpAction(AthleteActionKind::Block, -1, 0.6f, 0.4f));
    EXPECT_FALSE(Ada.TryRegisterActionContact(Segment));
    ASSERT_LT(SecondsUntil([&] { return Ada.IsAirborne(); }), 0.1f);
    EXPECT_TRUE(Ada.TryRegisterActionContact(Segment));
    EXPECT_EQ(Ada.Action().SegmentId, Segment);
    EXPECT_FALSE(Ada.TryRegisterActionContact(Segment));
}

TEST_F(AthleteBody, AwayFromTheCourtNothingStarts) {
    Ada.Away = true;
    Ada.SetTarget({3.0f, 0.0f, -8.0f}, AthleteTask::Cover);
    // The target stays where he stands, so he has nowhere to run.
    EXPECT_EQ(Ada.Target(), Ada.Position());
    EXPECT_FALSE(Ada.TryStartAction(AthleteActionKind::Set, Segment));
    EXPECT_FALSE(Ada.KnockDown(Segment, true));
}

TEST_F(AthleteBody, APointStartIsStoredWhole) {
    Ada.SetTarget({3.0f, 0.0f, -8.0f}, AthleteTask::Cover);
    Ada.TryStartAction(AthleteActionKind::Set, Segment);
    // ReleaseAction throws while the set still commits him, so it has to run on first.
    Step(55);
    Ada.ReleaseAction();
    Ada.Highlighted = true;
    const AthleteCheckpoint stored = Ada.CaptureCheckpoint();

    // Begins at another place, so whatever the checkpoint fails to carry shows up as a difference.
    Athlete other(Info, TeamSide::Near, {});
    other.RestoreCheckpoint(stored);
    EXPECT_EQ(other.CaptureCheckpoint(), stored);
    EXPECT_EQ(stored.NextActionIdentity, 1);
    // One step on each compares how they move on, which the stored values alone would not show.
    other.Step(StepSeconds, Court);
    Step();
    EXPECT_EQ(other.Position(), Ada.Position());
}

TEST_F(AthleteBody, RefusesAStoredStateThatNoPointStartsWith) {
    // Spoils a fresh checkpoint of Ada and returns the error text, or "accepted" if the restore
    // goes through. An accepted restore changes Ada, which is why that case comes last.
    const auto refusal = [&](auto change) {
        AthleteCheckpoint stored = Ada.CaptureCheckpoint();
        change(stored);
        try {
            Ada.RestoreCheckpoint(stored);
        } catch (const base::ArgumentError& error) {
            return std::string(error.what());
        }
        return std::string("accepted");
    };
    const std::string athlete = "Invalid point checkpoint: Invalid point-start athlete";
    const std::string number = "Invalid point checkpoint: Non-finite number";
    const std::string velocity = "Invalid point checkpoint: Invalid athlete velocity";
    // The fixture's athlete has id 3, so this checkpoint belongs to somebody else.
    EXPECT_EQ(refusal([](auto& c) { c.Id = 4; }), athlete);
    EXPECT_EQ(refusal([](auto& c) { c.Activity = 2; }), athlete);
    EXPECT_EQ(refusal([](auto& c) { c.Task = 8; }), athlete);
    EXPECT_EQ(refusal([](auto& c) { c.RecoveryRemaining = 0.1f; }), athlete);
    EXPECT_EQ(refusal([](auto& c) { c.AirApex = std::numeric_limits<float>::infinity(); }), number);
    EXPECT_EQ(refusal([](auto& c) { c.DiveTo.X = std::numeric_limits<float>::quiet_NaN(); }), number);
    EXPECT_EQ(refusal([](auto& c) { c.NextActionIdentity = -1; }), "Invalid point checkpoint: Invalid action identity");
    EXPECT_EQ(refusal([](auto& c) { c.Velocity.Y = 0.1f; }), velocity);
    // His top speed is 5.2. A small excess is let through for rounding: 5.2005 passes and 5.202
    // does not.
    EXPECT_EQ(refusal([](auto& c) { c.Velocity.X = 5.202f; }), velocity);
    EXPECT_EQ(refusal([](auto& c) { c.Velocity.X = 5.2005f; }), "accepted");
}

} // namespace
} // namespace gameplay
