/*
 * Plays matches to their last rally and checks that the result gets into the profile and the
 * session gets to the results screen, through pauses, failed writes, refused profiles and
 * restarts. Most tests follow one pattern: break the disk, let a write fail, mend the disk, retry,
 * then give the session a frame to move on. PlayOutWith puts a listener in front of the session's
 * own, so that trouble can start after the last rally is decided but before the session knows of
 * it. BreakDisk lasts until MendDisk, across restarts too.
 */
#include <random>

#include "engine/core/Log.h"
#include "tests/presentation/match/MatchSessionFixture.h"
#include "tests/presentation/match/Preloaded.h"

using app::AppDestination;
using testing::ElementsAre;

namespace presentation {

TEST_F(MatchSession, LeadsFromTheLastRallyToTheResultsAndTheNextMatch) {
    Start();
    ASSERT_NE(Session->Runner(), nullptr);
    const std::string id = Profile().ActiveSession.Id;
    PlayLastRally();
    EXPECT_TRUE(Display().WaitsForRelease);
    Advance();
    ASSERT_NE(Session->Runner(), nullptr) << "the final beat is still on";
    EXPECT_TRUE(Profile().HasPendingResult) << "but the result is safe";
    // Both calls have to be ignored in the final beat: the result is already written, so there is
    // nothing left to pause or to abandon.
    Session->Pause();
    Session->ExitMatch(false);
    EXPECT_FALSE(Session->Paused());

    std::vector<bool> stings;
    // The hook is static and the lambda holds a reference to a local vector, so it has to be
    // cleared before the test returns.
    MatchFinishDirector::StingRequested() = [&](bool won) { stings.push_back(won); };
    AdvanceUntil([this] { return !Session->Runner(); });
    MatchFinishDirector::StingRequested() = nullptr;
    EXPECT_EQ(Session->Destination(), AppDestination::Results);
    // The user only serves and therefore loses: one sting, and it is the one for a defeat.
    EXPECT_THAT(stings, ElementsAre(false));
    EXPECT_EQ(Profile().PendingResult.SessionId, id);
    // A pending result bars a new start until it is dealt with; the rematch below deals with it
    // and starts the next match in one call.
    EXPECT_FALSE(Session->CanStart());

    Session->RematchResult();
    ASSERT_NE(Session->Runner(), nullptr) << Session->Error();
    EXPECT_NE(Profile().ActiveSession.Id, id);
    EXPECT_EQ(Profile().ActiveSession.OpponentId, "local_club");
    Session->ExitMatch(false);

    bool ready = false;
    Session->PrepareQuickMatch([&](bool drawn) { ready = drawn; });
    EXPECT_TRUE(ready);
    Session->StartPreparedQuickMatch();
    ASSERT_NE(Session->Runner(), nullptr) << Session->Error();
    EXPECT_EQ(Profile().ActiveSession.QuickMatchDrawId, Profile().QuickMatchDraw.Id);
}

TEST_F(MatchSession, AResultWaitsForTheDisk) {
    Start();
    ASSERT_NE(Session->Runner(), nullptr);
    const std::string id = Profile().ActiveSession.Id;
    // Between the last point's save and the end.
    Match().RequireCourtPresentation(false);
    // Stops at the far side's match point: with a target of 15 that would be a score of 14.
    AdvanceUntil([this] { return Match().Rules().ScoreFar() == Match().Config().Scoring.TargetPoints() - 1; });
    // The score changes when a rally ends, the checkpoint only when the next point starts. Waiting
    // for it gets that point's save done, so the write that fails later is the result's.
    NextPoint();
    BreakDisk();
    std::string logged;
    const auto listening = engine::Log::Written().Add([&](const engine::LogLine& line) { logged += line.Text; });
    PlayOut();
    EXPECT_TRUE(Session->SaveBlocked());
    EXPECT_THAT(logged, testing::HasSubstr(Session->Repository()->LastError()));
    EXPECT_TRUE(Session->Paused());
    EXPECT_TRUE(Session->Runner()->AdvanceBlocked);
    // A blocked save must not be tried and announced again in each frame, so an idle frame leaves
    // the count of changes as it was.
    const int changes = Changes;
    Window.App.Frame();
    EXPECT_EQ(Changes, changes);
    MendDisk();
    Session->RetrySave();
    Window.App.Frame();
    EXPECT_EQ(Session->Destination(), AppDestination::Results);
    EXPECT_EQ(Profile().PendingResult.SessionId, id);
}

/// Does something while the last rally ends, before the session hears of it.
struct Meddler final : gameplay::IMatchEventSink {
    Meddler(MatchSession& test, std::function<void()> meddle) : Test(test), Meddle(std::move(meddle)) {}
    MatchSession& Test;
    const std::function<void()> Meddle;

    void Publish(const gameplay::MatchEventPtr& event) override {
        // Rally ends earlier in the match pass through here too; only the one that leaves the
        // rules with a finished match sets off the callback.
        if (gameplay::As<gameplay::RallyEndedEvent>(event) && Test.Match().Rules().IsMatchOver()) Meddle();
    }
};

/// While the hall is built the session does not listen yet.
struct MeddledEnd : MatchSession {
    // Staging has to be on before Start, so that the session is still preparing when the meddler
    // is added and hears each event first. The callback then runs inside PlayLastRally, and the
    // caller gets control back with the match over and the trouble already made.
    void PlayOutWith(std::function<void()> meddle) {
        FinishPreload(Window.App);
        Session->StagePresentation = true;
        Start();
        ASSERT_NE(Session->Runner(), nullptr);
        Meddler meddler(*this, std::move(meddle));
        // Declared after the meddler and so destroyed before it, which ends the subscription while
        // its target still exists.
        const auto listening = Match().Events().AddListener(meddler);
        while (Session->Preparing()) Window.App.Frame();
        PlayLastRally();
    }
};

TEST_F(MeddledEnd, APauseThatComesTooLateLeadsToTheResults) {
    PlayOutWith([this] { Session->Pause(); });
    Window.App.Frame();
    EXPECT_EQ(Session->Destination(), AppDestination::Results) << "nobody could go on from a pause";
}

TEST_F(MatchSession, ASaveThatFailsInTheFinalBeatLeadsToTheResultsOnceItIsRetried) {
    Start();
    ASSERT_NE(Session->Runner(), nullptr);
    PlayLastRally();
    ASSERT_TRUE(Profile().HasPendingResult);
    BreakDisk();
    // A change that alters nothing is still written, so it is enough to make the session fail on
    // the broken disk. Here the result itself is already in the profile.
    Session->Save([](app::ProfileData&) {});
    Window.App.Frame();
    ASSERT_NE(Session->Runner(), nullptr);
    MendDisk();
    Session->RetrySave();
    Window.App.Frame();
    EXPECT_EQ(Session->Destination(), AppDestination::Results) << "nobody could go on from a pause";
}

// Two writes queue up here: the club's name fails first, and the result has to wait behind it.
// Each needs a retry of its own, and both have to be in the profile at the end.
TEST_F(MeddledEnd, AResultWaitsForAnotherWrite) {
    PlayOutWith([this] {
        BreakDisk();
        Session->Save([](app::ProfileData& profile) { profile.ClubName = "Late"; });
    });
    const std::string id = Profile().ActiveSession.Id;
    EXPECT_TRUE(Session->SaveBlocked());
    MendDisk();
    Session->RetrySave();
    // The retry writes just the name. The result is tried in the next frame, which is why the disk
    // can be broken once more in between.
    EXPECT_FALSE(Profile().HasPendingResult);
    // The result's own write can fail too, and the player has to hear of it.
    BreakDisk();
    const int changes = Changes;
    Window.App.Frame();
    EXPECT_TRUE(Session->SaveBlocked());
    // Exactly one more change: the second failure is announced, and announced once.
    EXPECT_EQ(Changes, changes + 1);
    MendDisk();
    Session->RetrySave();
    Window.App.Frame();
    EXPECT_EQ(Session->Destination(), AppDestination::Results);
    EXPECT_EQ(Profile().ClubName, "Late");
    EXPECT_EQ(Profile().PendingResult.SessionId, id);
}

TEST_F(MeddledEnd, IsWrittenAsTheGameCloses) {
    PlayOutWith([this] {
        BreakDisk();
        Session->Save([](app::ProfileData& profile) { profile.ClubName = "Late"; });
    });
    const std::string id = Profile().ActiveSession.Id;
    MendDisk();
    // No retry comes before this. Closing has to write both the name that is still waiting and the
    // result behind it.
    Restart();
    EXPECT_EQ(Profile().ClubName, "Late");
    EXPECT_EQ(Profile().PendingResult.SessionId, id);

    BreakDisk();
    Session->Save([](app::ProfileData& profile) { profile.ClubName = "Lost"; });
    // With the disk still broken the name cannot be written at closing, and the new session cannot
    // read a profile either. "Lost" was only in memory, so "Late" is what the mended disk gives
    // back.
    Restart();
    EXPECT_FALSE(Session->IsReady()) << "it closes all the same";
    MendDisk();
    Restart();
    EXPECT_EQ(Profile().ClubName, "Late");
}

TEST_F(MatchSession, ClosesWithoutReplacingASaveThatCouldNotBeRead) {
    // Two saves, so that an older profile lies behind the newest one.
    for (const char* name : {"Earlier", "Latest"})
        Session->Save([&](app::ProfileData& profile) { profile.ClubName = name; });
    // Counting from zero places the failures within the restart that follows: the newest save
    // cannot be read and the session falls back to "Earlier".
    Disk.Operations = 0;
    Disk.FailsAt = 1;
    Disk.FailsFor = 3;
    Restart();
    ASSERT_EQ(Profile().ClubName, "Earlier");
    BreakDisk();
    Session->Save([](app::ProfileData& profile) { profile.ClubName = "Played on"; });
    MendDisk();
    // The change made on top of the fallback is still unwritten here. Closing must drop it, as
    // writing it would replace the newer save that merely could not be read for a while.
    Restart();
    EXPECT_EQ(Profile().ClubName, "Latest");
}

TEST_F(MeddledEnd, LeadsToTheResultsWhateverElseGoesWrong) {
    // Default seeded, so each run sees the same sequence and a failure can be repeated.
    std::minstd_rand random;
    const auto meddle = [&] {
        // 0 pauses, 1 only breaks the disk, 2 breaks it and saves, 3 saves a profile that is
        // refused, and 4 saves without trouble unless the disk is still broken.
        const auto what = random() % 5;
        if (what == 0) return Session->Pause();
        if (what <= 2) BreakDisk();
        Refuses = what == 3;
        if (what >= 2) Session->Save([](app::ProfileData&) {});
        Refuses = false;
    };
    bool showsRetry = false, showsResume = false;
    // The flags are read only when the session announces a change, as a screen would. A change of
    // state without an announcement would leave the player with the wrong button, and the match
    // would hang.
    const auto showing = Session->Changed.Add([&] {
        showsRetry = Session->SaveBlocked();
        showsResume = Session->Paused();
    });
    for (int match = 0; match < 8; ++match) {
        SCOPED_TRACE(match);
        PlayOutWith([&] {
            meddle();
            meddle();
        });
        // Then the player does what he is offered, for five seconds at most.
        for (int frame = 0; frame < 300 && Session->Runner(); ++frame) {
            if (frame < 10) meddle();
            // Frame 9 is the last to meddle and mends the disk right after, so from then on writes
            // can succeed.
            if (frame % 3 == 0) MendDisk();
            if (showsRetry)
                Session->RetrySave();
            else if (showsResume)
                Session->Resume();
            Window.App.Frame();
        }
        EXPECT_EQ(Session->Destination(), AppDestination::Results);
        // Counts each match once, however often its result was tried: after the first match, index
        // 0, it is 1.
        EXPECT_EQ(Profile().CompletedMatches, match + 1);
        // The loop may end with the disk still broken, and the acknowledgement has to be saved
        // before the next match can start.
        MendDisk();
        Session->AcknowledgeResult(AppDestination::Home);
    }
}

TEST_F(MatchSession, ARefusedResultShowsNoOtherOne) {
    Start();
    ASSERT_NE(Session->Runner(), nullptr);
    Match().RequireCourtPresentation(false);
    AdvanceUntil([this] { return Match().Rules().ScoreFar() == Match().Config().Scoring.TargetPoints() - 1; });
    NextPoint();
    // Set only after the last point's save, so the result is the first profile to be refused.
    // Unlike a full disk this offers no retry: the runner goes, an error stays, and the unfinished
    // match is left to be abandoned.
    Refuses = true;
    PlayOut();
    EXPECT_EQ(Session->Runner(), nullptr);
    EXPECT_EQ(Session->Destination(), AppDestination::Resume);
    EXPECT_NE(Session->Error(), "");
    Refuses = false;
    Session->ExitMatch(false);
    EXPECT_TRUE(Session->CanStart());
}

TEST_F(MatchSession, PausesAlsoWhileTheHallIsBuilt) {
    FinishPreload(Window.App);
    Session->StagePresentation = true;
    Start();
    ASSERT_NE(Session->Runner(), nullptr);
    EXPECT_TRUE(Session->Preparing());
    Session->Pause();
    EXPECT_TRUE(Match().Clock().IsPaused());
    while (Session->Preparing()) Window.App.Frame();
    // The pause was asked for before the hall stood and has to survive the end of the preparation.
    EXPECT_TRUE(Session->Paused());
    EXPECT_EQ(Match().Clock().Tick(), 0);

    // A lesson that holds the match keeps holding it.
    Session->Resume();
    EXPECT_TRUE(Display().Resuming);
    Session->GuidedHoldActive = [] { return true; };
    Session->Runner()->PauseRequested();
    // While the lesson holds the match, a pause opens the overlay but sends no command; resuming
    // then closes the overlay without the resuming display.
    EXPECT_EQ(Match().Commands().PendingCount(), 0u);
    EXPECT_TRUE(Display().OverlayOpen);
    Session->Resume();
    EXPECT_FALSE(Display().OverlayOpen);
    EXPECT_FALSE(Display().Resuming);

    // It does not hold the next one.
    Session->Pause();
    Session->ExitMatch(false);
    Session->StagePresentation = false;
    Start();
    ASSERT_NE(Session->Runner(), nullptr);
    // A refused save pauses the new match without blocking it, which gives Resume a pause to end.
    // The hook is not cleared here, so the session itself must have let go of it.
    Refuses = true;
    Session->Save([](app::ProfileData&) {});
    Session->Resume();
    EXPECT_TRUE(Display().Resuming);
}

TEST_F(MatchSession, AWarmUpLeavesNothingBehind) {
    // Taken after the fixture's own save, so an equal count at the end means that the warm-up
    // published nothing.
    const int before = Session->Repository()->Publications();
    ASSERT_TRUE(Session->StartWarmUp()) << Session->Error();
    EXPECT_TRUE(Session->WarmUp());
    for (int i = 0; i < 5; ++i) Advance();
    Session->ExitMatch(false);
    EXPECT_FALSE(Session->WarmUp());
    EXPECT_EQ(Session->Runner(), nullptr);
    EXPECT_EQ(Session->Repository()->Publications(), before);
}

} // namespace presentation
