/*
 * Starts each kind of match in turn and checks what is left when a start fails, either because the
 * hall cannot be built or because there is no profile. A failed start has to leave an error for
 * the player and no runner.
 */
#include "app/profile/career/CareerCatalog.h"
#include "engine/core/Log.h"
#include "presentation/text/Loc.h"
#include "tests/presentation/match/MatchSessionFixture.h"

using app::AppDestination;

namespace presentation {

TEST_F(MatchSession, StartsEveryKindOfMatch) {
    const app::CareerFixture& first = app::CareerCatalog::Fixtures().front();
    Session->StartCareer(first.Id);
    ASSERT_NE(Session->Runner(), nullptr) << Session->Error();
    EXPECT_EQ(Profile().ActiveSession.FixtureId, first.Id);
    Session->ExitMatch(false);

    Session->StartTraining();
    ASSERT_NE(Session->Runner(), nullptr) << Session->Error();
    EXPECT_EQ(Profile().ActiveSession.Mode, app::AppMatchMode::Tutorial);
    // Skipping ends the lesson and frees the session for the next start, with no result to
    // acknowledge.
    Session->SkipTraining();
    EXPECT_EQ(Session->Runner(), nullptr);
    EXPECT_TRUE(Session->CanStart());

    Start();
    ASSERT_NE(Session->Runner(), nullptr) << Session->Error();
    PlayOut();
    bool ready = false;
    // Called with a result still pending: it has to clear that result as well as draw the next
    // opponent.
    Session->NextQuickMatch([&](bool drawn) { ready = drawn; });
    EXPECT_TRUE(ready);
    EXPECT_FALSE(Profile().HasPendingResult);
}

TEST_F(MatchSession, AHallThatCannotBeBuiltLeavesNoRunner) {
    // Throws while the hall is prepared, after the match was saved, hence the resume screen. The
    // cause goes to the log, and the player gets a general message.
    Session->ResolvePresentationKit = [](const std::string&) -> std::string { throw std::runtime_error("no kit"); };
    std::string logged;
    const auto listening = engine::Log::Written().Add([&](const engine::LogLine& line) { logged += line.Text; });
    Start();
    EXPECT_EQ(Session->Runner(), nullptr);
    EXPECT_EQ(Session->Destination(), AppDestination::Resume);
    EXPECT_EQ(Session->Error(), Loc::T("feedback.prepare-failed"));
    EXPECT_THAT(logged, testing::HasSubstr("no kit")) << "which tells a player nothing";
}

TEST_F(MatchSession, PlaysNothingWithoutAProfile) {
    // Damages each stored file, so there is no older save to fall back on.
    for (auto& [path, bytes] : Disk.Contents) bytes = "damaged";
    Restart();
    EXPECT_FALSE(Session->IsReady());
    // Restart sets the count to zero and subscribes before it initializes, so this is the one
    // announcement of the failure.
    EXPECT_EQ(Changes, 1);
    EXPECT_NE(Session->Error(), "");
    Start();
    EXPECT_FALSE(Session->Save([](app::ProfileData&) {}));
    EXPECT_EQ(Session->Runner(), nullptr);
}

} // namespace presentation
