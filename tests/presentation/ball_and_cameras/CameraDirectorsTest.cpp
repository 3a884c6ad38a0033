/*
 * Films simulated matches with the live and the action camera and checks where each stands, when
 * it moves and what a hold or a pause does to it. Rally::Until drives the tests: it steps the
 * match and then calls back to film, so a director sees the frames one by one and keeps its own
 * state between them. Some tests step the match without filming, to show a director a sudden
 * change. The last test asks the framing alone, with no match.
 */
#include <gtest/gtest.h>

#include <functional>
#include <vector>

#include "presentation/ball_and_cameras/cameras/ActionCameraDirector.h"
#include "presentation/ball_and_cameras/cameras/LiveCameraDirector.h"
#include "tests/presentation/athletes/TestMatch.h"

namespace presentation {
namespace {

using engine::Vec3;
using gameplay::MatchPhase;
using gameplay::TeamSide;
using StillView = LiveCameraDirector::StillView;

constexpr float Frame = 1.0f / 60.0f;
/// An upright phone, less the bands of the match display.
const SafePicture Phone{390.0f / 844.0f, {0.02f, 0.156f, 0.96f, 0.76f}};

/// A match, stepped frame by frame until something happens.
struct Rally {
    gameplay::MatchSimulation Match;

    // The seed picks the match, so a test that waits for a rare moment depends on it.
    explicit Rally(std::uint64_t seed = 1) : Match(TestMatch(seed)) {}

    // Looks for the event before it steps, so nothing moves if it has already happened. The match
    // advances first and eachFrame films it next, so the following check sees both up to date.
    // After 7200 frames, two minutes of play, the test fails. That makes a bare call a check of
    // its own: the event must come.
    void Until(const std::function<bool()>& happens, const std::function<void()>& eachFrame) {
        for (int frame = 0; frame < 60 * 120; ++frame) {
            if (happens()) return;
            Match.Advance(Frame);
            eachFrame();
        }
        FAIL() << "did not happen";
    }
    bool Is(MatchPhase phase) const { return Match.Phase() == phase; }
};

class CameraDirectors : public testing::Test {
protected:
    // View is static and so shared by all live cameras; it is put back so that no test hands its
    // choice to the next.
    ~CameraDirectors() override { LiveCameraDirector::View = StillView::Standard; }

    // Moves the camera on by one frame but not the match, so a call outside Until films the same
    // moment again.
    CameraShot Film(bool hold = false, LiveCameraMotion motion = LiveCameraMotion::Static) {
        return Live.Update(Play.Match, TeamSide::Near, motion, Frame, hold, Phone);
    }
    CameraShot FilmAction(bool hold = false) { return Action.Update(Play.Match, TeamSide::Near, Frame, hold, Phone); }

    Rally Play;
    LiveCameraDirector Live;
    ActionCameraDirector Action;
};

TEST_F(CameraDirectors, TheLiveCameraStandsBehindTheServerAndThenBehindTheCourt) {
    // The near side lies at negative Z, so standing behind the server means a smaller Z than his.
    const Vec3 server = Play.Match.Near().Get(Play.Match.Near().Lineup().ServerId()).Position();
    CameraShot shot = Film();
    EXPECT_LT(shot.Position.Z, server.Z - 4.0f);
    EXPECT_NEAR(shot.Position.Y, 2.2f, 0.01f);

    Play.Until([&] { return Play.Is(MatchPhase::InPlay); }, [&] { shot = Film(); });
    EXPECT_TRUE(Live.HandingOff());
    int frames = 0;
    Play.Until([&] { return !Live.HandingOff(); }, [&] { shot = Film(), ++frames; });
    // The hand-over takes 31 to 96 frames, about 0.5 to 1.6 seconds.
    EXPECT_GT(frames, 30);
    EXPECT_LT(frames, 97);
    EXPECT_EQ(Live.Shot().Position, LiveCameraDirector::StillFor(StillView::Standard).Position);
}

TEST_F(CameraDirectors, BothSidesSeeTheirOwnCourtInFront) {
    LiveCameraDirector far;
    const CameraShot shot = far.Update(Play.Match, TeamSide::Far, LiveCameraMotion::Static, Frame, false, Phone);
    // The far side looks the other way: it stands at positive Z and looks towards negative Z.
    EXPECT_EQ(shot.Position.Z, 19.6f) << "from behind their court, over to the server";
    EXPECT_LT(shot.LookAt.Z, 0.0f);
}

TEST_F(CameraDirectors, AHoldFreezesTheLivePictureUntilABallComesAtThePlayer) {
    // Waits for the hand-over to end as well, since until then the picture would still be moving
    // by itself.
    Play.Until([&] { return Play.Is(MatchPhase::InPlay) && !Live.HandingOff(); }, [&] { Film(); });
    const CameraShot still = Film();
    CameraShot shot = still;
    int frozen = 0;
    Play.Until([&] { return RallyView(Play.Match, TeamSide::Near).AttackAtUs(); },
               [&] {
                   shot = Film(true);
                   // Adds one for each held frame that equals the still picture in full, so over
                   // 30 means more than half a second without any change.
                   frozen += shot == still;
               });
    EXPECT_GT(frozen, 30);
    // Only the position is compared, so look and lens are free to have changed once the attack
    // comes.
    EXPECT_EQ(shot.Position, still.Position);
}

TEST_F(CameraDirectors, APauseShowsTheNextViewAtOnce) {
    Film();
    // The camera is not filmed here, so it still has the picture from behind the server when play
    // is on.
    Play.Until([&] { return Play.Is(MatchPhase::InPlay); }, [] {});
    // A frame of no length gives a glide no time to run, so the new view has to be there in this
    // one call.
    Live.Update(Play.Match, TeamSide::Near, LiveCameraMotion::Static, 0.0f, false, Phone);
    EXPECT_EQ(Live.Shot(), LiveCameraDirector::StillFor(StillView::Standard));
}

TEST_F(CameraDirectors, TheFollowingStyleFliesInAndLooksAtTheHero) {
    Live.BeginIntro(Play.Match.Clock().SimTime(), 2.6f);
    EXPECT_GT(Film(false, LiveCameraMotion::Follow).Position.Y, 16.0f);
    EXPECT_TRUE(Live.IntroPlaying());

    const auto follow = [&] { Film(false, LiveCameraMotion::Follow); };
    Play.Until([&] { return Play.Is(MatchPhase::DeadBall); }, follow);
    const Vec3 hero{1.0f, 0.0f, -2.0f};
    Live.BeginHeroBeat(TeamSide::Near, TeamSide::Near, hero, Play.Match.Clock().SimTime(), 2.0f);
    follow();
    EXPECT_TRUE(Live.HeroBeatPlaying());
    // The target is a point 1.45 above the given spot: here (1, 1.45, -2).
    EXPECT_EQ(Live.Target().LookAt, hero + Vec3(0.0f, 1.45f, 0.0f));
    // The match clock has not moved since the beat began, so it is this call that ends it and not
    // the time running out.
    Live.ForgetTimes();
    follow();
    EXPECT_FALSE(Live.HeroBeatPlaying()) << "not in the next match";
}

TEST_F(CameraDirectors, TheActionCameraComesCloseForOurAttackAndLeavesAfterIt) {
    FilmAction();
    EXPECT_EQ(Action.At(), ActionCameraDirector::Home::Serve);
    // Moves counts changes after the first picture, which is set without a glide.
    EXPECT_EQ(Action.Moves(), 0) << "the first picture is there at once";

    CameraShot shot;
    Play.Until([&] { return Action.OnOurAttack(); }, [&] { shot = FilmAction(); });
    const auto* contact = RallyView(Play.Match, TeamSide::Near).Contact();
    ASSERT_TRUE(contact);
    const std::string move = Action.LastMove();
    EXPECT_NE(move.find(":our"), std::string::npos) << move;
    const float lens = shot.Lens;
    Play.Until([&] { return RallyView(Play.Match, TeamSide::Near).OurAttackFlying(); }, [&] { shot = FilmAction(); });
    // The lens must be more than 5 degrees narrower when the ball is hit than when the move began.
    EXPECT_LT(shot.Lens, lens - 5.0f);
    Play.Until([&] { return !Action.OnOurAttack(); }, [&] { FilmAction(); });
}

TEST_F(CameraDirectors, AHoldLetsTheActionCameraFinishItsMoveButBeginNone) {
    FilmAction();
    Play.Until([&] { return Action.Moves() == 1; }, [&] { FilmAction(); });
    // The hold starts with the move under way, and the glide must still run down to nothing.
    Play.Until([&] { return Action.GlideLeft() == 0.0f; }, [&] { FilmAction(true); });
    Play.Until([&] { return Play.Is(MatchPhase::DeadBall); }, [&] { FilmAction(true); });
    EXPECT_EQ(Action.Moves(), 1);
    // Without the hold the second move must come, or Until fails.
    Play.Until([&] { return Action.Moves() == 2; }, [&] { FilmAction(); });
}

TEST(ActionCameraDirector, HasAPlaceWhenItIsChosenWhileTheBallFliesOffTheBlock) {
    Rally play(11);
    // The match runs unfilmed up to this moment, so the new director has no earlier picture to go
    // on from.
    play.Until([&] { return RallyView(play.Match, TeamSide::Near).LooseOffBlock(); }, [] {});
    ActionCameraDirector action;
    EXPECT_LT(action.Update(play.Match, TeamSide::Near, Frame, false, Phone).Position.Z, -10.0f);
}

TEST(ActionFraming, FramesASideAttackWithTheLineAndTheFarCorner) {
    const ActionFraming::Stand home{{.Depth = 1.0f}, ActionCameraTuning::DeepShot};
    for (const float x : {-4.0f, 4.0f}) {
        ActionFraming framing;
        const Vec3 spot{x, 3.0f, -0.6f};
        framing.AddSubject(spot, {x, 0.0f, -3.0f});
        const auto attack = framing.OurAttack(spot, 4.0f, 0.5f, 2.5f, home, Phone);
        EXPECT_TRUE(attack.Fits);
        const ShotPicture view(attack.Pose.Shot(), Phone);
        // The far corner is the one on the attacker's own side: for X 4 it is (4.5, 0, 9).
        const std::vector<Vec3> seen{spot, {x, 0.0f, -3.0f}, {x > 0.0f ? 4.5f : -4.5f, 0.0f, 9.0f}};
        EXPECT_TRUE(view.Holds(seen, 0.0f));
        // A negative product means opposite signs: at X 4 the orbit has to be below 0, at X -4
        // above it.
        EXPECT_LT(attack.Pose.Orbit * x, 0.0f) << "from the other side";
    }
}

} // namespace
} // namespace presentation
