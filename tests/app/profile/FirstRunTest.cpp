/*
 * Drives a profile through the first-run questions and checks which screen the app opens on and
 * what a result offers next. The first-run tests set the preferences directly, while the routing
 * tests play matches with the helpers from PlayedMatches.h and then ask for the route. Order
 * matters there: a result stays pending until it is acknowledged, and each helper acknowledges the
 * previous result before it starts its own match.
 */
#include "app/profile/FirstRun.h"

#include "app/profile/AppRouting.h"
#include "base/Errors.h"
#include "tests/app/profile/PlayedMatches.h"

namespace {

using app::AppDestination;
using app::AppRouting;
using app::FirstRun;
using app::ProfileData;
using app::TimingLevel;
using Action = app::ResultPrimaryAction;
using namespace played;

TEST(FirstRun, AsksForPrivacyAndSetup) {
    ProfileData profile;
    EXPECT_TRUE(FirstRun::PrivacyPending(profile) && FirstRun::SetupPending(profile));
    // Style 3 is refused here while 2 is accepted below, and a failed call must leave the setup
    // pending.
    EXPECT_THROW(FirstRun::Complete(profile, TimingLevel::Sharp, 3), base::ArgumentOutOfRangeError);
    EXPECT_THROW(FirstRun::Complete(profile, static_cast<TimingLevel>(3), 0), base::ArgumentOutOfRangeError);
    EXPECT_TRUE(FirstRun::SetupPending(profile));
    FirstRun::Complete(profile, TimingLevel::Sharp, 2);
    EXPECT_EQ(profile.Preferences.TimingLevelId, "Sharp");
    EXPECT_EQ(profile.Preferences.ControlStyle, 2);

    // Copied after the setup but before the privacy choice, so the two profiles differ in that
    // choice alone.
    ProfileData declined = profile;
    // A choice made without consent is a refusal, which AcceptPrivacy must not turn into consent.
    declined.Preferences.PrivacyChoiceMade = true;
    FirstRun::AcceptPrivacy(profile);
    FirstRun::AcceptPrivacy(declined);
    EXPECT_TRUE(profile.Preferences.AnalyticsConsent && profile.Preferences.CrashReportsConsent);
    EXPECT_FALSE(declined.Preferences.AnalyticsConsent || declined.Preferences.CrashReportsConsent);
    EXPECT_FALSE(FirstRun::Pending(profile) || FirstRun::Pending(declined));
}

TEST(FirstRun, SparesThoseWhoHavePlayed) {
    ProfileData fresh, played = BeforeTheFinal(1);
    FirstRun::BringForward(fresh);
    EXPECT_EQ(fresh.Preferences.TimingLevelId, "");
    EXPECT_TRUE(FirstRun::SetupPending(fresh));
    // BeforeTheFinal fills in fixture records but not this count, so it is set by hand.
    played.CompletedMatches = 1;
    FirstRun::BringForward(played);
    EXPECT_FALSE(FirstRun::SetupPending(played));
    EXPECT_EQ(played.Preferences.TimingLevelId, "Standard");
}

TEST(AppRouting, OpensWhereThePlayerLeft) {
    ProfileData profile;
    EXPECT_EQ(AppRouting::Boot(profile), AppDestination::Tutorial);
    EXPECT_FALSE(AppRouting::OffersClubIdentity(profile));
    Tutorial(profile);
    EXPECT_EQ(AppRouting::Boot(profile), AppDestination::Results);
    EXPECT_EQ(AppRouting::ResultAction(profile), Action::Continue);
    EXPECT_FALSE(AppRouting::OffersClubIdentity(profile));
    app::ProfileLifecycle::AcknowledgeResult(profile);
    EXPECT_TRUE(AppRouting::OffersClubIdentity(profile));
    EXPECT_EQ(AppRouting::Boot(profile), AppDestination::Home);
    // The checkpoint takes precedence over Home, which the same profile got a moment ago.
    profile.HasCheckpoint = true;
    EXPECT_EQ(AppRouting::Boot(profile), AppDestination::Resume);
}

TEST(AppRouting, AResultLeadsOn) {
    ProfileData profile = BeforeTheFinal(0);
    // The argument is ignored; passing it makes sure the match is finished before the profile is
    // asked.
    const auto after = [&](const app::MatchResultData&) { return AppRouting::ResultAction(profile); };
    EXPECT_EQ(after(Quick(profile)), Action::NextQuickMatch);
    EXPECT_EQ(after(Career(profile, "local-02", 5, 7)), Action::Retry);
    EXPECT_EQ(after(Career(profile, "local-02")), Action::NextFixture);
    EXPECT_EQ(after(Career(profile, "local-06")), Action::NextChapter);
    // Only the first win of local-06 opens the next chapter; this replay just leads to the next
    // fixture.
    EXPECT_EQ(after(Career(profile, "local-06")), Action::NextFixture);
    profile = BeforeTheFinal(2);
    EXPECT_EQ(after(Career(profile, FinalOf(2))), Action::CareerComplete);
    EXPECT_EQ(after(Career(profile, FinalOf(2))), Action::Exhibition);
}

} // namespace
