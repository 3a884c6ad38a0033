/*
 * Checks how the session ties a match to its saves: a start, a point and a resumed match each
 * depend on what the profile holds. A failed disk write blocks the match until RetrySave succeeds,
 * whereas a refused profile pauses it and lets the player go on. The tests move the match with
 * Advance and compare the checkpoint in the profile with the one in the simulation.
 */
#include "tests/presentation/match/MatchSessionFixture.h"

using app::AppDestination;
using testing::ElementsAre;

namespace presentation {

TEST_F(MatchSession, StartsAMatchOnceItIsSaved) {
    // The fixture has initialized the session already, and a second time is an error.
    EXPECT_THROW(Session->Initialize(nullptr), base::InvalidOperationError);
    Session->StartCareer("no such fixture");
    EXPECT_EQ(Session->Error(), "This match is not available.");
    EXPECT_TRUE(Session->CanStart());

    BreakDisk();
    Start();
    EXPECT_EQ(Session->Runner(), nullptr);
    EXPECT_TRUE(Session->SaveBlocked());
    // While one write is blocked, a further one is turned down as well.
    EXPECT_FALSE(Session->Save([](app::ProfileData&) {}));
    Session->RetrySave();
    EXPECT_TRUE(Session->SaveBlocked());

    MendDisk();
    // The retry finishes the start that was held up: the runner appears without a second call to
    // Start.
    Session->RetrySave();
    ASSERT_NE(Session->Runner(), nullptr);
    EXPECT_EQ(Session->Destination(), AppDestination::Match);
    EXPECT_EQ(Session->Error(), "");
    EXPECT_TRUE(Profile().HasCheckpoint);
    EXPECT_EQ(Profile().CheckpointRallyId, Match().LatestPointStartCheckpoint()->RallyId);

    MatchRunner* const runner = Session->Runner();
    // During a match, neither another start nor navigation may replace the runner or leave the
    // match.
    Start();
    Session->Navigate(AppDestination::Club);
    EXPECT_EQ(Session->Runner(), runner);
    EXPECT_EQ(Session->Destination(), AppDestination::Match);

    // Each point is written once.
    const int before = Session->Repository()->Publications();
    NextPoint();
    // The checkpoint stays the same for these frames, so a session that wrote per frame instead of
    // per point would raise the count by more than one.
    for (int i = 0; i < 5; ++i) Advance();
    EXPECT_EQ(Session->Repository()->Publications(), before + 1);
    EXPECT_EQ(Profile().CheckpointRallyId, Match().LatestPointStartCheckpoint()->RallyId);

    // A match does not outlive the program.
    Restart();
    EXPECT_FALSE(Profile().HasCheckpoint);
    EXPECT_EQ(Profile().ActiveSession.Id, "");
    EXPECT_EQ(Session->Destination(), AppDestination::Home);
}

TEST_F(MatchSession, AFullDiskHoldsTheMatchUntilTheRetry) {
    Start();
    ASSERT_NE(Session->Runner(), nullptr);
    BreakDisk();
    NextPoint();
    EXPECT_TRUE(Session->SaveBlocked());
    EXPECT_TRUE(Session->Paused());
    EXPECT_TRUE(Session->Runner()->AdvanceBlocked);
    EXPECT_TRUE(Display().OverlayOpen);
    // Neither resuming nor leaving works while the point is unsaved; both would let the match get
    // ahead of the profile.
    Session->Resume();
    Session->ExitMatch(false);
    EXPECT_TRUE(Session->Paused());
    ASSERT_NE(Session->Runner(), nullptr);

    MendDisk();
    Session->RetrySave();
    EXPECT_FALSE(Session->Runner()->AdvanceBlocked);
    EXPECT_EQ(Profile().CheckpointRallyId, Match().LatestPointStartCheckpoint()->RallyId);
    // The retry lifts the block but not the pause. Stepping the match shows that the clock waits
    // until the player resumes.
    Advance();
    EXPECT_TRUE(Match().Clock().IsPaused());
    Session->Resume();
    EXPECT_FALSE(Session->Paused());
    EXPECT_TRUE(Display().Resuming);
}

TEST_F(MatchSession, TheMatchStaysBlockedUntilEverythingIsSaved) {
    Start();
    ASSERT_NE(Session->Runner(), nullptr);
    const auto failToSave = [this] {
        BreakDisk();
        Session->Save([](app::ProfileData&) {});
    };
    failToSave();
    // Runs at each commit, so the retry's own success causes the next failure while RetrySave is
    // still at work. The block may be lifted only if nothing is blocked after the followers have
    // run.
    auto follower = Session->ProfileCommitted.Add(failToSave);
    MendDisk();
    Session->RetrySave();
    EXPECT_TRUE(Session->SaveBlocked());
    EXPECT_TRUE(Session->Runner()->AdvanceBlocked);

    // Ended first, or else the next commit would break the disk again.
    follower.End();
    MendDisk();
    Session->RetrySave();
    EXPECT_FALSE(Session->Runner()->AdvanceBlocked);
}

TEST_F(MatchSession, ARefusedChangePausesTheMatchButDoesNotBlockIt) {
    Start();
    ASSERT_NE(Session->Runner(), nullptr);
    Refuses = true;
    bool continued = false;
    // The continuation belongs to a successful save; the last line of the test checks that it was
    // not run later either.
    EXPECT_FALSE(Session->Save([](app::ProfileData&) {}, [&] { continued = true; }));
    EXPECT_FALSE(Session->SaveBlocked());
    EXPECT_FALSE(Session->Runner()->AdvanceBlocked);
    EXPECT_TRUE(Session->Paused());
    EXPECT_NE(Session->Error(), "");
    Advance();
    EXPECT_TRUE(Match().Clock().IsPaused());

    // A point that cannot be saved pauses once, not in every frame.
    const auto resume = [this] {
        Session->Resume();
        // Advance draws no frames, so the test itself sends the command that sets the clock going
        // again.
        Match().Commands().Enqueue(std::make_shared<const gameplay::ResumeMatchCommand>(
            Match().Config().UserTeam, Match().Clock().RealTimeElapsed()));
    };
    resume();
    NextPoint();
    EXPECT_TRUE(Session->Paused());
    Advance();
    resume();
    // The refused point is still the latest one. Trying it anew in each frame would pause the
    // match again right after the player resumed.
    for (int i = 0; i < 5; ++i) Advance();
    EXPECT_FALSE(Session->Paused());
    EXPECT_FALSE(Match().Clock().IsPaused());
    EXPECT_FALSE(continued);
}

TEST_F(MatchSession, GoesOnAtASavedPoint) {
    Start();
    ASSERT_NE(Session->Runner(), nullptr);
    NextPoint();
    const auto point = Match().LatestPointStartCheckpoint();
    // True keeps the saved match for later, false gives it up. While it is kept, other matches
    // cannot start and the player is sent to the resume screen.
    Session->ExitMatch(true);
    EXPECT_EQ(Session->Runner(), nullptr);
    EXPECT_EQ(Session->Destination(), AppDestination::Home);
    Session->StartTraining();
    EXPECT_EQ(Session->Destination(), AppDestination::Resume);
    EXPECT_NE(Session->Error(), "");

    Session->ResumeCheckpoint();
    ASSERT_NE(Session->Runner(), nullptr) << Session->Error();
    EXPECT_TRUE(Session->RestoredMatch());
    EXPECT_TRUE(Match().Clock().IsPaused());
    EXPECT_TRUE(Display().Resuming);
    EXPECT_EQ(Match().Rules().ScoreFar(), point->Rules.ScoreFar);
    EXPECT_EQ(Match().Tuning(), point->Config.Tuning) << "the same match, not another one";

    Session->ExitMatch(true);
    // Makes the number beside the checkpoint disagree with the checkpoint itself, for example 5
    // beside a checkpoint of rally 4. Such a match is not resumed, but it is not thrown away
    // either until the player leaves it for good.
    Session->Save([](app::ProfileData& profile) { ++profile.CheckpointRallyId; });
    Session->ResumeCheckpoint();
    EXPECT_EQ(Session->Runner(), nullptr);
    EXPECT_NE(Session->Error(), "");
    EXPECT_TRUE(Profile().HasCheckpoint);
    Session->ExitMatch(false);
    EXPECT_TRUE(Session->CanStart());
}

} // namespace presentation
