/*
 * Checks the timetable of an athlete's action: which phase a moment belongs to, which timetables
 * are refused and which action answers a contact. An action reads its phase from the time elapsed
 * against the markers of its profile. Being committed to the game and being protected for the
 * animation are two separate spans, and the first may end while the second goes on.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "base/Errors.h"
#include "gameplay/physics/AthleteAction.h"
#include "tests/ErrorOf.h"

using namespace gameplay;
using enum AthleteActionKind;

TEST(AthleteAction, PassesThroughItsPhases) {
    AthleteAction action;
    EXPECT_EQ(action.Phase(), AthleteActionPhase::None);
    EXPECT_EQ(action.Remaining(), 0.0f);
    // Without a profile there is no contact time. NaN compares false with every number, so no
    // check can take the contact for due.
    EXPECT_TRUE(std::isnan(action.RelativeContactTime()));

    action.Profile = &AthleteActionProfiles::Get(Spike);
    // Neighbouring rows lie 0.0001 s apart on either side of a change: contact begins at 1.0137
    // and follow-through at 1.0304. The commitment ends inside the follow-through, not together
    // with a phase.
    const struct {
        float Elapsed;
        AthleteActionPhase Phase;
        bool Committed;
    } cases[] = {
        {0.0f, AthleteActionPhase::Preparation, true},      {1.0136f, AthleteActionPhase::Preparation, true},
        {1.0137f, AthleteActionPhase::Contact, true},       {1.0303f, AthleteActionPhase::Contact, true},
        {1.0304f, AthleteActionPhase::FollowThrough, true}, {1.5637f, AthleteActionPhase::FollowThrough, false},
        {1.8169999f, AthleteActionPhase::Recovery, false},  {2.424f, AthleteActionPhase::Complete, false}};
    for (const auto& c : cases) {
        action.Elapsed = c.Elapsed;
        EXPECT_EQ(action.Phase(), c.Phase) << c.Elapsed;
        EXPECT_EQ(action.IsGameplayCommitted(), c.Committed) << c.Elapsed;
    }
    // The profile is complete at 2.424 s, but a later release time keeps the action protected
    // without committing the athlete again.
    action.ReleaseNotBefore = 3.0f;
    EXPECT_TRUE(action.IsProtected());
    EXPECT_FALSE(action.IsGameplayCommitted());
}

TEST(AthleteActionProfile, RefusesMomentsOutOfOrder) {
    const auto markers = [](float contact, float follow, float release, float takeoff, float free, float lead) {
        return ErrorOf<base::ArgumentError>(
            [&] { AthleteActionProfile::Checked(Spike, contact, follow, release, takeoff, -1, -1, free, lead); });
    };
    EXPECT_EQ(markers(1.0f, 2.0f, 3.0f, 0.6f, 1.5f, 0.5f), "");
    // The follow-through at 0.9 would come before the contact at 1.0.
    EXPECT_EQ(markers(1.0f, 0.9f, 3.0f, 0.6f, 1.5f, 0.5f), "Action markers must be ordered relative seconds.");
    EXPECT_EQ(markers(1.0f, 2.0f, 3.0f, 0.6f, 0.5f, 0.5f),
              "Gameplay release must fall between contact and presentation release.");
    // Takeoff at 0.6 and contact at 1.0 mean 0.4 s in the air, which a lead of 0.5 covers and 0.3
    // does not.
    EXPECT_NE(markers(1.0f, 2.0f, 3.0f, 0.6f, 1.5f, 0.3f), "") << "the lead must cover the time in the air";
    // With the later markers left out, the lead is the whole time to contact, and the athlete is
    // free only at the presentation release.
    EXPECT_EQ(AthleteActionProfile::Checked(Serve, 1.0f, 2.0f, 3.0f).GameplayContactLead, 1.0f);
    EXPECT_EQ(AthleteActionProfile::Checked(Serve, 1.0f, 2.0f, 3.0f).GameplayRelease, 3.0f);
}

TEST(AthleteActionProfiles, FindTheActionOfAContact) {
    EXPECT_THROW(AthleteActionProfiles::Get(None), base::ArgumentOutOfRangeError);
    EXPECT_THROW(AthleteActionProfiles::Get(static_cast<AthleteActionKind>(14)), base::ArgumentOutOfRangeError);
    // Kinds 1 to 13 must each find their own profile. A new kind moves the 14 here and in the
    // check above.
    for (int kind = 1; kind < 14; ++kind)
        EXPECT_EQ(static_cast<int>(AthleteActionProfiles::Get(static_cast<AthleteActionKind>(kind)).Kind), kind);
    EXPECT_NEAR(AthleteActionProfiles::Get(Spike).GameplayTakeoffLead(), 0.200033f, 1e-6f);

    using AthleteActionProfiles::GroundContact;
    EXPECT_EQ(AthleteActionProfiles::FromContact(ContactKind::SafeReturn), FreeBall);
    // The height of the ball decides: a dig turns into a reception somewhere between 0.70001 and
    // 0.71.
    EXPECT_EQ(GroundContact(ContactKind::Dig, 0.70001f), Dig);
    EXPECT_EQ(GroundContact(ContactKind::Dig, 0.71f), Receive);
    EXPECT_EQ(GroundContact(ContactKind::EmergencySet, 1.8f), EmergencySet);
    // An emergency set needs a high ball. At 1.5 it becomes a reception and at 0.5 a dig, while a
    // plain set stays a set even at 0.5.
    EXPECT_EQ(GroundContact(ContactKind::EmergencySet, 1.5f), Receive);
    EXPECT_EQ(GroundContact(ContactKind::EmergencySet, 0.5f), Dig);
    EXPECT_EQ(GroundContact(ContactKind::Set, 0.5f), Set);
}
