/*
 * Plays quick matches through the whole loop on a disk in memory and checks that results, pauses
 * and the club survive taps, a full disk and sudden ends. The fixture holds the app, the disk and
 * the current loop; Restart replaces the loop while the disk's contents stay, which stands for a
 * program that was killed. Tests act through fingers and serve commands, and read back the saved
 * profile, the title of the notice shown and the match itself.
 */
#include "presentation/startup/QuickMatchLoop.h"

#include <gtest/gtest.h>

#include "app/profile/save/JsonProfileCodec.h"
#include "engine/platform/Input.h"
#include "engine/scene/Scene.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/MatchFinishDirector.h"
#include "presentation/match/session/MatchSessionController.h"
#include "tools/harness/Headless.h"
#include "tools/harness/MemoryFiles.h"

namespace presentation {
namespace {

using engine::TouchPhase;

/// The whole program over a disk in memory.
struct QuickMatches : testing::Test {
    Headless Program{195, 422};
    MemoryFiles Disk;
    QuickMatchLoop* Loop = nullptr;

    QuickMatches() {
        Program.Eye->Owner().Destroy();
        // Fifteen frames make a second, which the frame counts below rely on.
        Program.App.PushClock(1.0 / 15.0);
        Restart();
    }
    ~QuickMatches() override { engine::Scene::Clear(); }

    /// The program ends without a last word to the disk, and begins anew.
    void Restart() {
        // The contents are copied before the old loop goes and put back afterwards, so whatever it
        // writes while ending is undone. The disk must work again before the new loop reads its
        // profile. In the constructor there is no loop yet to destroy.
        const auto contents = Disk.Contents;
        if (Loop) Loop->Owner().Destroy();
        Program.App.Frame();
        Disk.Contents = contents;
        Disk.FailsAt.reset();
        Loop = &engine::Node::Create("Brimvale")
                    .Add<QuickMatchLoop>(std::make_unique<app::ProfileRepository>(
                        "Profile", std::make_unique<app::JsonProfileCodec>(),
                        std::make_unique<app::AtomicProfileWriter>(Disk), Disk));
        Frames(2);
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) Program.App.Frame();
    }
    void Finger(TouchPhase phase) {
        engine::Input::PutFinger(0, phase, {100.0f, 200.0f});
        Frames(1);
    }
    void Tap() {
        Finger(TouchPhase::Began);
        Finger(TouchPhase::Ended);
        Frames(1);
    }
    /// The user serves and does nothing else, for ten minutes at most.
    template <typename Done>
    void PlayUntil(Done done) {
        // 10 * 60 * 15 = 9000 frames are ten minutes. Between matches there is no runner, and
        // Match() may not be called, so serving is skipped.
        for (int i = 0; i < 10 * 60 * 15 && !done(); ++i) {
            if (Loop->Session().Runner()) Serve();
            Frames(1);
        }
        ASSERT_TRUE(done());
    }
    void Serve() const {
        // Only open serve prompts of the user's own team are answered. The command carries the
        // prompt's opportunity, which ties it to that one serve.
        for (const auto& prompt : Match().OpenPrompts())
            if (prompt.Kind == gameplay::PromptKind::Serve && prompt.Team == Match().Config().UserTeam)
                Match().Commands().Enqueue(std::make_shared<const gameplay::ServeAtCommand>(
                    prompt.Team, prompt.Opportunity, 1.0f, 7.0f, Match().Clock().RealTimeElapsed(), 0.75f));
    }
    void FillDisk(int afterOperations = 0) {
        // The count starts again at 0, so `afterOperations` is measured from here: 0 stops the
        // very next operation, 2 lets two through first.
        Disk.Operations = 0;
        Disk.FailsAt = afterOperations;
        Disk.ForGood = true;
    }

    gameplay::MatchSimulation& Match() const { return *Loop->Session().Runner()->Simulation(); }
    // Returns a copy, so a profile taken before a restart can still be compared with the one after
    // it.
    app::ProfileData Profile() const { return *Loop->Session().Repository()->Snapshot(); }
    std::string Title() const { return Loop->Shown() ? Loop->Shown()->Title : ""; }
    int Points() const { return Match().Rules().ScoreNear() + Match().Rules().ScoreFar(); }
};

TEST_F(QuickMatches, AResultIsKeptUntilItIsSeenAndThenTheNextMatchBegins) {
    const std::string first = Profile().ActiveSession.Id;
    ASSERT_FALSE(first.empty());
    PlayUntil([&] { return Profile().HasPendingResult; });
    // Ends the program as soon as the result is saved, before it has been shown, so the title must
    // come from the profile on disk.
    Restart();
    EXPECT_EQ(Title(), "DEFEAT") << "ended within the final beat";
    EXPECT_EQ(Profile().PendingResult.SessionId, first);

    Tap();
    EXPECT_EQ(Title(), "");
    EXPECT_FALSE(Profile().HasPendingResult);
    EXPECT_NE(Profile().ActiveSession.Id, first);
    PlayUntil([&] { return Loop->Session().Runner()->Finish()->Holding(); });
    Frames(2);
    // This finger goes down during the final beat and is lifted only once the runner is gone. Its
    // release must not dismiss the result that has appeared meanwhile.
    Finger(TouchPhase::Began);
    PlayUntil([&] { return !Loop->Session().Runner(); });
    Finger(TouchPhase::Ended);
    EXPECT_EQ(Title(), "DEFEAT") << "the finger was meant to skip the final beat";
}

TEST_F(QuickMatches, ATapResumesButNotAFingerThatWasDownBefore) {
    // The finger is down before the pause begins, so lifting it is not a whole tap and must not
    // resume the match.
    Finger(TouchPhase::Began);
    Loop->Session().Pause();
    Finger(TouchPhase::Ended);
    Frames(20);
    EXPECT_EQ(Title(), "PAUSED");
    EXPECT_TRUE(Match().Clock().IsPaused());

    Tap();
    Frames(20);
    EXPECT_EQ(Title(), "");
    EXPECT_FALSE(Match().Clock().IsPaused());
}

TEST_F(QuickMatches, AFullDiskStopsTheMatchUntilARetrySucceeds) {
    FillDisk();
    PlayUntil([&] { return Title() == "NOT SAVED"; });
    const auto tick = Match().Clock().Tick();
    // This retry fails as well, since the disk stays full, and the clock must not move on by a
    // single tick.
    Tap();
    Frames(30);
    EXPECT_EQ(Title(), "NOT SAVED");
    EXPECT_EQ(Match().Clock().Tick(), tick);

    Disk.FailsAt.reset();
    // The retry that succeeds leads only to the pause. It takes a second tap to play on.
    Tap();
    EXPECT_EQ(Title(), "PAUSED");
    Tap();
    PlayUntil([&] { return Points() == 2; });
}

TEST_F(QuickMatches, EndedAtAnyStepOfAPointsSaveItStartsAgainWithTheSameClub) {
    Loop->Session().Save([](app::ProfileData& profile) { profile.ClubName = "Harbour Herons"; });
    // Each round lets the save get one operation further before the disk fails. The loop ends by
    // itself at the first step where the checkpoint is saved without a notice, because by then
    // every earlier step of the save has been interrupted once.
    for (int step = 0;; ++step) {
        const app::ProfileData before = Profile();
        FillDisk(step);
        // Ends either with a notice that saving failed or with a new checkpoint in the profile.
        PlayUntil([&] { return Loop->Shown() || Profile().CheckpointRallyId != before.CheckpointRallyId; });
        const bool interrupted = Loop->Shown().has_value();
        Restart();
        EXPECT_EQ(Title(), "") << step;
        EXPECT_EQ(Profile().ClubName, "Harbour Herons");
        EXPECT_NE(Profile().ActiveSession.Id, before.ActiveSession.Id) << "the match that was left is given up";
        EXPECT_EQ(Points(), 0);
        if (!interrupted) break;
    }
}

} // namespace
} // namespace presentation
