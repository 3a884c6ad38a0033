/*
 * Plays whole matches to see whether blocks are foretold correctly, then checks how arms rise
 * during a block and which neighbours a blocker makes room for. In the match test a listener is
 * asked for predictions before each step, and the contacts published while the match advances are
 * held against them. The other two tests use fixed times and hand-placed athletes.
 */
#include "presentation/athletes/motion/BlockPairing.h"

#include <gtest/gtest.h>

#include <map>

#include "tests/presentation/athletes/TestMatch.h"

namespace presentation {
namespace {

using gameplay::TeamSide;

/// Asks before every step who will block the ball, and compares with who does.
class Prophet : public gameplay::IMatchEventSink {
public:
    // Keeps the latest forecast for each athlete, by side and id. A touch that already lies in the
    // past is not stored, so it can't replace the one that is about to be compared.
    void Ask(const gameplay::MatchSimulation& match) {
        const float now = match.Clock().SimTime();
        for (const TeamSide side : {TeamSide::Near, TeamSide::Far})
            for (const gameplay::Athlete& athlete : match.Team(side).Athletes())
                if (const auto touch = PredictBlockTouch({athlete, match.Team(side), &match}, now, 0.0f))
                    if (touch->SimTime >= now) Foretold[{side, athlete.Id().Value}] = *touch;
    }
    void Publish(const gameplay::MatchEventPtr& event) override {
        const auto* contact = gameplay::As<gameplay::ContactResolvedEvent>(event);
        if (!contact || contact->Record.Kind != gameplay::ContactKind::Block) return;
        for (const gameplay::AthleteId id : contact->Record.Participants) {
            // Counts every participant, so a block by two athletes needs two good forecasts. One
            // without a forecast counts here but never as right.
            ++Blocks;
            const auto touch = Foretold.find({contact->Record.Team, id.Value});
            // The forecast must fit in time, within 0.04 seconds, before its place is compared at
            // all.
            if (touch == Foretold.end() || std::abs(touch->second.SimTime - event->SimTime) > 0.04f) continue;
            if (Vec3::Distance(touch->second.Point, contact->Record.Position) < 0.25f) ++Right;
        }
    }
    std::map<std::pair<TeamSide, std::int32_t>, BlockTouch> Foretold;
    int Blocks = 0;
    int Right = 0;
};

TEST(BlockPairing, ForeseesWhoseHandsMeetTheBall) {
    Prophet prophet;
    for (const std::uint64_t seed : {3u, 4u, 5u}) {
        gameplay::MatchSimulation match(TestMatch(seed));
        const auto listening = match.Events().AddListener(prophet);
        // At most 400 seconds of match, in case it doesn't end sooner.
        for (int i = 0; i < 60 * 400 && match.Phase() != gameplay::MatchPhase::MatchOver; ++i) {
            // Asking must come before Advance, which may publish the very contact that is to be
            // foretold.
            prophet.Ask(match);
            match.Advance(1.0f / 60.0f);
        }
    }
    EXPECT_GT(prophet.Blocks, 10);
    // Nine in ten, in whole numbers: of 23 blocks, 207 / 10 leaves 20 that must be right.
    EXPECT_GE(prophet.Right, prophet.Blocks * 9 / 10) << prophet.Blocks;
}

TEST(BlockPairing, ArmsAreUpBetweenTakeOffAndLanding) {
    const auto& block = gameplay::AthleteActionProfiles::Get(gameplay::AthleteActionKind::Block);
    // The arms rise over 0.24 seconds from take-off, are half up after 0.12, stay up until at
    // least 0.16 before landing and are down when the feet are.
    for (const auto& [elapsed, arms] : {std::pair(block.Takeoff, 0.0f), std::pair(block.Takeoff + 0.12f, 0.5f),
                                        std::pair(block.Takeoff + 0.24f, 1.0f), std::pair(block.Landing - 0.16f, 1.0f),
                                        std::pair(block.Landing, 0.0f)})
        EXPECT_NEAR(BlockArms(block, elapsed), arms, 0.001f) << elapsed;
}

TEST(BlockPairing, BlockersComeFirstAmongThoseNextToOneAtTheNet) {
    gameplay::MatchSimulation match(TestMatch());
    gameplay::TeamState& team = match.Team(TeamSide::Near);
    std::vector<gameplay::Athlete*> row;
    for (gameplay::Athlete& athlete : team.FrontRowAthletes()) row.push_back(&athlete);
    // The target is the athlete's own place, so he gets the task without having anywhere to go.
    const auto stand = [&](std::size_t i, float x, gameplay::AthleteTask task) {
        row[i]->SnapTo({x, 0.0f, -0.8f});
        row[i]->SetTarget(row[i]->Position(), task);
    };
    stand(0, 0.0f, gameplay::AthleteTask::Cover);
    stand(1, -0.5f, gameplay::AthleteTask::Cover);
    stand(2, 1.7f, gameplay::AthleteTask::Block);
    const MatchAthlete middle{*row[0], team, &match};
    const BlockPartners partners = FindPartners(middle, false);
    // The blocker 1.7 to the right comes before the neighbour who is only 0.5 away. The direction
    // points from him to the middle athlete, and the meeting point is halfway, at 0.85.
    EXPECT_EQ(partners.Away[0], (Vec3{-1.0f, 0.0f, 0.0f}));
    EXPECT_EQ(partners.At[0], (Vec3{0.85f, 0.0f, -0.8f}));
    EXPECT_EQ(partners.Away[1], Vec3{}) << "two who don't block need no room";
    // With the flag set, even the blocker is left out.
    EXPECT_EQ(FindPartners(middle, true).Away[0], Vec3{});
}

} // namespace
} // namespace presentation
