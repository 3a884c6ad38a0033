/*
 * Tests which plays a setter is offered for a given pass, and why others are ruled out. The
 * fixture fills a PlayPlanRequest that points to the team's lineup, roster and athletes and to a
 * ContactLedger; a test changes one of these or a field of the request and computes again. A
 * second fixture switches on combinations and back-row attacks. The remaining tests call
 * AttackLane and FastFlight directly.
 */
#include "gameplay/tactics/PlayPlanner.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/tactics/Formations.h"
#include "tests/gameplay/tactics/TestTeam.h"

namespace gameplay {
namespace {

using T = TestTeam;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using enum PlayTemplateKind;

/// A pass on its way to the setter, who stands in the back row, and three hitters ready to run in.
class PlayPlan : public testing::Test {
protected:
    // The three front-row hitters start exactly where their lanes' approaches begin, so none is
    // ruled out for lateness. The other three share one spot deep in the court.
    explicit PlayPlan(const GameplayTuning& tuning = {}) : Team(TeamSide::Near, tuning) {
        for (const AthleteId hitter : {T::Outside1, T::Middle1, T::Opposite}) {
            const Lane lane = PlayPlanner::AttackLane(Team.State.Lineup(), Team.State.Roster(), T::Setter, hitter);
            const TeamPoint start = Formations::ApproachStart(lane, Team.Tuning.ApproachStartV);
            Team.Get(hitter).SnapTo(TeamSpace::ToWorld(TeamSide::Near, start.U, start.V));
        }
        for (const AthleteId defender : {T::Setter, T::Outside2, T::Middle2})
            Team.Get(defender).SnapTo(TeamSpace::ToWorld(TeamSide::Near, -2.0f, 5.9f));
        Touch(T::Outside2);
        // The request holds pointers, so a later Touch, SnapTo or KnockDown is seen by the next
        // Compute without filling it again. The setter plays the ball at 11.0, one second from
        // now.
        Request = {.Team = TeamSide::Near,
                   .Lineup = &Team.State.Lineup(),
                   .Roster = &Team.State.Roster(),
                   .Athletes = &Team.State.Athletes(),
                   .Ledger = &Ledger,
                   .Setter = T::Setter,
                   .PassQuality = 0.9f,
                   .SetterContactSimTime = 11.0f,
                   .SetterContactPoint = Vec3{1, 2.3f, -1},
                   .NowSimTime = 10.0f,
                   .Tuning = &Team.Tuning};
    }

    // Adds one more contact for the near team; the fixture has used up the first of its three hits
    // this way.
    void Touch(AthleteId athlete) {
        Ledger.Register(1, 1, TeamSide::Near, std::array{athlete}, ContactKind::Receive, {}, {}, {}, 1.0f);
    }

    // Computes anew on each call, so it reflects the request as it stands now, unlike a plan that
    // a test has stored before.
    std::vector<PlayTemplateKind> Offered() const {
        std::vector<PlayTemplateKind> kinds;
        for (const PlayOption& option : PlayPlanner::Compute(Request).Options) kinds.push_back(option.Template);
        return kinds;
    }

    TestTeam Team;
    ContactLedger Ledger{1};
    PlayPlanRequest Request;
};

TEST_F(PlayPlan, AGoodPassOffersEveryHitterTwice) {
    const PlayPlanResult plan = PlayPlanner::Compute(Request);
    EXPECT_THAT(Offered(), ElementsAre(HighRight, FastRight, HighMiddle, CentralQuick, HighLeft, FastLeft));
    // Option ids count from 1 in the order of the list.
    for (int i = 0; i < std::ssize(plan.Options); ++i)
        EXPECT_EQ(plan.Options[static_cast<std::size_t>(i)].OptionId, i + 1);
    EXPECT_TRUE(plan.HasAttackOption());
    EXPECT_EQ(plan.Conservative().Template, HighRight);

    // Without quicks the three fast plays go and each hitter keeps his high one.
    Request.QuickUnlocked = false;
    EXPECT_THAT(Offered(), ElementsAre(HighRight, HighMiddle, HighLeft));
}

TEST_F(PlayPlan, PoorPassesAndEmergencySettersPlayHigh) {
    // A pass of 0.55 costs only the quick through the middle; the fast sets to the sides stay.
    Request.PassQuality = 0.55f;
    EXPECT_THAT(Offered(), ElementsAre(HighRight, FastRight, HighMiddle, HighLeft, FastLeft));
    EXPECT_THAT(PlayPlanner::Compute(Request).UnavailableReasons,
                ElementsAre("MIDDLE FAST UNAVAILABLE — PASS TOO FAR"));
    // The pass is still the poor one, and an emergency setter loses the fast side sets as well.
    Request.SetterIsEmergency = true;
    EXPECT_THAT(Offered(), ElementsAre(HighRight, HighMiddle, HighLeft));
}

TEST_F(PlayPlan, WhoCannotComeInTimeIsNotOffered) {
    Team.Get(T::Outside1).SnapTo({4, 0, -11});
    // From z = -11 he has only 0.3 s left, since the time now is 10.0.
    Request.SetterContactSimTime = 10.3f;
    const PlayPlanResult plan = PlayPlanner::Compute(Request);
    EXPECT_THAT(plan.UnavailableReasons, Contains("LEFT: HITTER OUT OF POSITION"));
    for (const PlayOption& option : plan.Options) EXPECT_NE(option.Hitter, T::Outside1);

    // He is still just as far away, but lying on the floor is now the reason given.
    ASSERT_TRUE(Team.Get(T::Outside1).KnockDown(1));
    EXPECT_THAT(PlayPlanner::Compute(Request).UnavailableReasons, Contains("LEFT: HITTER ON THE FLOOR"));
}

TEST_F(PlayPlan, TheLastHitGoesOverTheNet) {
    // The second touch leaves one hit, so the setter himself must send the ball over. A free ball
    // is an option but does not count as an attack.
    Touch(T::Middle2);
    const PlayPlanResult plan = PlayPlanner::Compute(Request);
    EXPECT_THAT(Offered(), ElementsAre(FreeBall));
    EXPECT_EQ(plan.Options.front().Hitter, T::Setter);
    EXPECT_FALSE(plan.HasAttackOption());
    EXPECT_THAT(plan.UnavailableReasons, ElementsAre("NO ELIGIBLE HITTER — FREE BALL"));
}

class RichPlayPlan : public PlayPlan {
protected:
    RichPlayPlan() : PlayPlan(Tuning()) {}

    // Static, because the base class needs the tuning before this object exists.
    static GameplayTuning Tuning() {
        GameplayTuning tuning;
        tuning.Combinations = tuning.BackRowAttack = tuning.ApproachRunThrough = true;
        return tuning;
    }
};

TEST_F(RichPlayPlan, TheQuickBringsCombinationsAndAFreeLaneTheBackRow) {
    EXPECT_THAT(Offered(),
                ElementsAre(HighRight, FastRight, HighMiddle, CentralQuick, HighLeft, FastLeft, CrossX, Tandem));
    // The left hitter is gone: a back-row attacker takes his lane.
    Team.Get(T::Outside1).Away = true;
    const PlayPlanResult plan = PlayPlanner::Compute(Request);
    // Without Outside1 both left plays and the tandem drop out, and the back-row attack from the
    // left comes in last.
    EXPECT_THAT(Offered(), ElementsAre(HighRight, FastRight, HighMiddle, CentralQuick, CrossX, BackLeft));
    EXPECT_EQ(plan.Options.back().Hitter, T::Outside2);
    EXPECT_EQ(plan.Options.back().TargetV, Team.Tuning.BackRowContactV);
    // The request can turn back-row attacks off even where the tuning allows them.
    Request.BackRow = false;
    EXPECT_THAT(Offered(), testing::Not(Contains(BackLeft)));
}

TEST(PlayPlanner, HittersShareTheLanes) {
    for (int rotation = 0; rotation < 6; ++rotation) {
        TestTeam team(TeamSide::Near, {}, rotation);
        const LineupController& lineup = team.State.Lineup();
        std::vector<Lane> lanes;
        for (const Athlete& hitter : team.State.FrontRowAthletes())
            if (hitter.Id() != T::Setter)
                lanes.push_back(PlayPlanner::AttackLane(lineup, team.State.Roster(), T::Setter, hitter.Id()));
        // Sorting puts equal lanes side by side, so finding no equal neighbours means that no two
        // hitters share one. The setter was left out, as he gets no lane.
        std::sort(lanes.begin(), lanes.end());
        EXPECT_EQ(std::adjacent_find(lanes.begin(), lanes.end()), lanes.end()) << "rotation " << rotation;
        // Position 5 is in the back row, for which there is no lane to give.
        EXPECT_THROW(PlayPlanner::AttackLane(lineup, team.State.Roster(), T::Setter, lineup.OccupantAtPosition(5)),
                     base::ArgumentOutOfRangeError);
    }
}

TEST(PlayPlanner, ShortSetsFlyFaster) {
    GameplayTuning tuning;
    const Vec3 end{3.1f, 0, -1};
    EXPECT_EQ(PlayPlanner::FastFlight(tuning, end, end), 0.8f);
    tuning.FastSetShortenPerMetre = 0.13f;
    // Only the horizontal distance counts: 3.5 m is 0.5 m short of 4 m, so 0.065 s come off and
    // 0.735 s remain. Had the height of 2 m counted, the distance would exceed 4 m and nothing
    // would come off.
    EXPECT_FLOAT_EQ(PlayPlanner::FastFlight(tuning, end + Vec3{-3.5f, 2, 0}, end), 0.8f - 0.5f * 0.13f);
    // At 1 m the formula would give 0.8 - 3 * 0.13 = 0.41 s, but the flight never drops below 0.68
    // s.
    EXPECT_EQ(PlayPlanner::FastFlight(tuning, end + Vec3{-1, 2, 0}, end), 0.68f);
    // Longer sets are not slowed down: beyond 4 m the time stays at 0.8 s, as it does without a
    // known starting point.
    EXPECT_EQ(PlayPlanner::FastFlight(tuning, end + Vec3{-5, 2, 0}, end), 0.8f);
    EXPECT_EQ(PlayPlanner::FastFlight(tuning, std::nullopt, end), 0.8f);
}

} // namespace
} // namespace gameplay
