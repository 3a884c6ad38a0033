// What is replayed, how fast and from where: plain rules, without a window.

#include <gmock/gmock.h>

#include <cmath>

#include "base/EnumNames.h"
#include "gameplay/core/CourtGeometry.h"
#include "presentation/ball_and_cameras/replays/ReplayAngles.h"
#include "presentation/ball_and_cameras/replays/ReplayFraming.h"
#include "presentation/ball_and_cameras/replays/ReplaySpeed.h"
#include "presentation/ball_and_cameras/replays/SaveChecks.h"
#include "presentation/ball_and_cameras/replays/SaveWatch.h"
#include "presentation/ball_and_cameras/replays/Take.h"

namespace presentation {
namespace {

using engine::Vec3;
using gameplay::RallyEndReason;
using gameplay::TeamSide;

// Builds one attack for either side. SignZ mirrors X and Z together, which is a half turn about
// the middle of the court: a sign of 1 gives a contact at (-3, 3.1, 0.8) and a landing at (2, 0.1,
// -6), a sign of -1 gives (3, 3.1, -0.8) and (-2, 0.1, 6). Both sides should therefore get the
// same angle names.
ReplayAngles::Finish KillFrom(TeamSide side, int replay) {
    const float half = SignZ(side);
    return {.Reason = RallyEndReason::AttackKill,
            .Contact = {-3.0f * half, 3.1f, 0.8f * half},
            .Hitter = side,
            .Landing = {2.0f * half, 0.1f, -6.0f * half},
            .NetPoint = {-2.5f * half, 3.0f, 0.0f},
            .Replay = replay};
}

// Six angles take turns by the number of the replay, so the seventh replay shows the first one
// again.
TEST(ReplayAngles, ShowKillsFromOneSideAfterTheOther) {
    const char* const names[] = {"net-top",
                                 "behind-the-defenders",
                                 "reverse-from-the-post",
                                 "low-behind-the-back-row",
                                 "high-corner",
                                 "reverse-faces",
                                 "net-top"};
    for (const TeamSide side : {TeamSide::Near, TeamSide::Far})
        for (int replay = 1; replay <= 7; ++replay)
            EXPECT_EQ(ReplayAngles::Choose(KillFrom(side, replay)).Name, names[replay - 1]);

    // As an ordinary kill, the second replay would be shown from behind the defenders. The
    // combination flag overrides that turn.
    auto combination = KillFrom(TeamSide::Near, 2);
    combination.Combination = true;
    EXPECT_EQ(ReplayAngles::Choose(combination).Name, "behind-the-attack");
}

TEST(ReplayAngles, StandInTheHallAndClearOfTheBall) {
    // The cast from int relies on the reasons being numbered without gaps up to NoHitsRemaining. A
    // reason added after that one would not be tried here.
    for (int reason = 0; reason <= static_cast<int>(RallyEndReason::NoHitsRemaining); ++reason)
        for (int replay = 1; replay <= 6; ++replay)
            for (const float x : {-4.4f, -1.0f, 0.0f, 3.0f})
                for (const float length : {1.0f, 6.0f, 10.5f})
                    for (const TeamSide side : {TeamSide::Near, TeamSide::Far}) {
                        auto finish = KillFrom(side, replay);
                        finish.Reason = static_cast<RallyEndReason>(reason);
                        // X is set without mirroring, so each side attacks from the same four
                        // places. The landing goes to the opposite half and the opposite X: from 3
                        // at length 6 the ball ends at -3, six units beyond the net.
                        finish.Contact.X = x;
                        finish.Landing = {-x, 0.1f, -length * SignZ(side)};
                        const ReplayAngle angle = ReplayAngles::Choose(finish);
                        // Inside returns a place within the hall, so an eye it leaves unchanged
                        // was already there.
                        EXPECT_EQ(ReplayAngles::Inside(angle.Eye), angle.Eye) << angle.ToString();
                        // The ball's path is taken as a straight line from contact to landing and
                        // sampled in steps of a tenth. The eye has to keep more than two units
                        // away from each sample.
                        for (float way = 0.0f; way <= 1.0f; way += 0.1f)
                            EXPECT_GT(Vec3::Distance(angle.Eye, Vec3::Lerp(finish.Contact, finish.Landing, way)), 2.0f)
                                << angle.ToString() << " after " << base::NameOf(finish.Reason);
                    }
}

TEST(ReplaySpeed, IsSlowWhereItMattersAndFitsIntoThePause) {
    const ReplaySpeed::Moments moments{.Contact = 10.0f, .Landing = 10.8f};
    // A limit of 60 seconds leaves the slow motion as it was wished. The 2.7 seconds from 9.0 to
    // 11.7 then take more than 4.
    const ReplaySpeed calm = ReplaySpeed::Fit(moments, 0.35f, 9.0f, 11.7f, 60.0f);
    EXPECT_FLOAT_EQ(calm.At(9.0f), 1.0f);
    EXPECT_FLOAT_EQ(calm.At(10.0f), 0.35f);
    EXPECT_FLOAT_EQ(calm.At(10.8f), 0.25f) << "the ball almost stands as it lands";
    EXPECT_FLOAT_EQ(calm.At(11.7f), 1.0f);
    EXPECT_GT(calm.RealSeconds(9.0f, 11.7f), 4.0f);

    // 3.4 seconds is less than the unhurried replay needs, so the slow parts must be sped up until
    // it fits.
    EXPECT_LE(ReplaySpeed::Fit(moments, 0.35f, 9.0f, 11.7f, 3.4f).RealSeconds(9.0f, 11.7f), 3.4f);
    // Even at normal speed 2.7 seconds do not fit into 0.1. The speed stops at 1 and the replay
    // overruns the limit.
    EXPECT_FLOAT_EQ(ReplaySpeed::Fit(moments, 0.35f, 9.0f, 11.7f, 0.1f).Slowest(), 1.0f) << "no faster than it was";
}

TEST(ReplayFraming, KeepsTheBallInThePicture) {
    // An upright phone, an upright tablet and a wide picture: the narrower the picture, the less
    // room there is at the sides.
    for (const float aspect : {390.0f / 844.0f, 768.0f / 1024.0f, 2.0f})
        for (const Vec3 ball : {Vec3{-3, 3, 1}, Vec3{4, 0.2f, -8}, Vec3{0, 7, 0}, Vec3{-7, 1, 9}}) {
            const Vec3 eye{6.0f, 2.5f, 11.0f};
            const auto aim = ReplayFraming::Frame({.Eye = eye,
                                                   .Subject = ball,
                                                   .LookAt = {0, 1, 0},
                                                   .Contact = {-3, 3, 1},
                                                   .Landing = {2, 0, -6},
                                                   .Hitter = Vec3{-3, 0, 1.5f},
                                                   .Decoy = {},
                                                   .Fallen = {},
                                                   .Lens = 34.0f,
                                                   .Aspect = aspect,
                                                   .StandsBack = false});
            // The ball as the turned camera sees it. X and Y divided by Z are tangents, so they
            // compare directly with the tangent of half the lens angle. That angle is vertical, so
            // the sideways limit is multiplied by the aspect: a lens of 34 degrees gives about
            // 0.31 up and down, and at 390 by 844 about 0.14 to each side.
            const Vec3 seen = ReplayFraming::Seen(ball, eye, aim.Rotation);
            const float half = std::tan(engine::Radians(aim.Lens) * 0.5f);
            // Stops here for a ball behind the eye, whose quotients could look as if it were in
            // the picture.
            ASSERT_GT(seen.Z, 0.0f);
            EXPECT_LT(std::abs(seen.X / seen.Z), half * aspect) << ball.ToString() << " at " << aspect;
            EXPECT_LT(std::abs(seen.Y / seen.Z), half) << ball.ToString() << " at " << aspect;
        }
}

TEST(SaveWatch, ChoosesByWhoScoredAndHow) {
    constexpr TeamSide User = TeamSide::Near, Other = TeamSide::Far;
    using enum RallyEndReason;
    struct Case {
        SaveKind Kind;
        TeamSide Saved, Scored;
        RallyEndReason Reason;
        bool EndsMatch;
        int RalliesSince;
        SaveShowing Shown;
    };
    // The rows differ in small steps. The user's dive is shown after 4 rallies but not after 3,
    // and without the finish when the attack went out. A knockdown by the other side needs only 1
    // rally if the user scores. The other side's pancake stays out even after 9, and so does a
    // knockdown when the other side wins the match.
    const Case cases[] = {
        {SaveKind::Dive, User, User, AttackKill, false, 4, SaveShowing::SaveThenFinish},
        {SaveKind::Dive, User, User, AttackOut, false, 4, SaveShowing::SaveOnly},
        {SaveKind::Dive, User, User, AttackKill, false, 3, SaveShowing::None},
        {SaveKind::Pancake, Other, User, AttackKill, false, 9, SaveShowing::None},
        {SaveKind::Pancake, Other, Other, AttackKill, true, 9, SaveShowing::None},
        {SaveKind::Knockdown, Other, User, AttackKill, false, 1, SaveShowing::SaveThenFinish},
        {SaveKind::Knockdown, User, Other, AttackKill, true, 1, SaveShowing::None},
    };
    for (const Case& c : cases) {
        SaveMoment save;
        save.Kind = c.Kind;
        save.Team = c.Saved;
        gameplay::RallyResult result;
        result.Scorer = c.Scored;
        result.Reason = c.Reason;
        result.MatchEnded = c.EndsMatch;
        EXPECT_EQ(SaveWatch::Choose(save, result, User, c.RalliesSince).Showing, c.Shown) << &c - cases;
    }

    // Both orders are asked, so a comparison that calls each save better than the other would be
    // caught.
    SaveMoment own, pancake;
    own.Kind = SaveKind::HardDig;
    own.Team = User;
    pancake.Kind = SaveKind::Pancake;
    pancake.Team = Other;
    EXPECT_TRUE(SaveWatch::IsBetter(own, pancake, User)) << "the user's save comes first, whatever it is worth";
    EXPECT_FALSE(SaveWatch::IsBetter(pancake, own, User));
}

/// Upright bodies, one frame long.
SaveBodies StandingAt(std::initializer_list<Vec3> places) {
    SaveBodies bodies;
    // The first place given belongs to the digger, so callers have to name that body first.
    bodies.Digger = 0;
    bodies.Frames.push_back({0.0f, {}});
    for (const Vec3 feet : places) {
        // Heights of the body's points above the feet. All points stand on one vertical line, so
        // the distance between two bodies is simply the distance between their feet.
        constexpr float Heights[] = {1.0f, 1.35f, 1.7f, 0.9f,  0.5f, 0.1f, 0.9f, 0.5f,
                                     0.1f, 1.4f,  1.1f, 0.85f, 1.4f, 1.1f, 0.85f};
        SaveBodies::Body body;
        for (std::size_t i = 0; i < body.size(); ++i) body[i] = feet + engine::Up * Heights[i];
        // Owners and bodies are filled in step and share an index. The size is read before the
        // push, so the ids start at 1.
        bodies.Owners.push_back({TeamSide::Near, {static_cast<int>(bodies.Owners.size()) + 1}});
        bodies.Frames.front().Bodies.push_back(body);
    }
    return bodies;
}

TEST(SaveChecks, SeeBodiesThatTouchAndThoseInTheWay) {
    // Positive metres mean that bodies reach into each other. Standing 0.2 apart they overlap by
    // 0.1, and at a distance of 1 the value is negative.
    EXPECT_NEAR(SaveChecks::Overlap(StandingAt({{0, 0, -5}, {0.2f, 0, -5}}), false).Metres, 0.1f, 0.001f);
    EXPECT_LT(SaveChecks::Overlap(StandingAt({{0, 0, -5}, {1, 0, -5}}), false).Metres, 0.0f);
    // The second and third bodies are only 0.1 apart and do overlap, but neither is the digger,
    // who stands a metre away.
    EXPECT_LT(SaveChecks::Overlap(StandingAt({{0, 0, -5}, {1, 0, -5}, {1.1f, 0, -5}}), true).Metres, 0.0f)
        << "of a fall, only the fallen one's touches count";

    // The digger stands at X 0 and the lens at X 8, both at Z -5, so the line of sight runs along
    // X. The lens ignores the time it is given and stays where it is.
    const auto sight = [](Vec3 other) {
        return SaveChecks::Sight(StandingAt({{0, 0, -5}, other}), 0.7f, [](float) { return Vec3{8, 1.4f, -5}; }).Metres;
    };
    EXPECT_NEAR(sight({6, 0, -5}), -1.0f, 0.001f) << "two metres before the lens";
    EXPECT_NEAR(sight({4.5f, 0, -5}), -1.0f, 0.001f) << "in the foreground";
    EXPECT_LT(sight({1.5f, 0, -5.3f}), 0.7f) << "beside the line";
    EXPECT_GT(sight({0, 0, -8}), 0.7f);
}

TEST(Take, LetsTheOldestFrameGo) {
    // Room for four frames. Seven are written with the times 0 to 6, so 3, 4, 5 and 6 are left and
    // index 2 holds time 5.
    Take take(4);
    take.Resize(2, 1);
    for (int i = 0; i < 7; ++i) {
        // The slot is filled in place and becomes part of the take with Commit, so all writing has
        // to come before that call.
        const Take::Slot slot = take.Next();
        slot.Moment.Time = static_cast<float>(i);
        slot.Nodes[1].Position.X = static_cast<float>(i);
        take.Commit();
    }
    EXPECT_EQ(take.Count(), 4);
    EXPECT_EQ(take.FirstTime(), 3.0f);
    EXPECT_EQ(take[2].Nodes[1].Position.X, 5.0f);
    // The first frame at or after 4.5 is the one of time 5, at index 2. Past the last frame the
    // answer is the count, which is no valid index.
    EXPECT_EQ(take.FirstFrom(4.5f), 2);
    EXPECT_EQ(take.FirstFrom(9.0f), 4);
}

} // namespace
} // namespace presentation
