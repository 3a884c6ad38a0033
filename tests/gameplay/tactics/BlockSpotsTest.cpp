/*
 * Checks which spot at the net belongs to each front-row player and when he may change to the one
 * his role wants. DesiredBlockSpotOf() gives the wish and BlockOwnershipSpotOf() the spot he
 * answers for now; ObserveContact() decides between them after each touch, by the time and
 * distance left. The tests therefore feed contacts in the order of a rally. CommitBlock() then
 * picks blockers by how near they are.
 */
#include <gtest/gtest.h>

#include "base/Errors.h"
#include "tests/gameplay/tactics/TestBlock.h"

namespace gameplay {
namespace {

using T = TestTeam;

// The spots come back in the order of the athletes passed in, so one comparison covers the whole
// front row.
std::vector<std::int32_t> SpotsOf(const TeamCoordinator& coordinator, std::initializer_list<AthleteId> athletes) {
    std::vector<std::int32_t> spots;
    for (const AthleteId athlete : athletes) spots.push_back(coordinator.BlockOwnershipSpotOf(athlete));
    return spots;
}
using Spots = std::vector<std::int32_t>;

TEST(BlockSpots, EveryRoleHasItsOwnPlaceAtTheNet) {
    for (int rotation = 0; rotation < 6; ++rotation) {
        for (const bool pattern : {false, true}) {
            TestTeam team(TeamSide::Far, {}, rotation);
            TeamCoordinator& coordinator = team.Coordinator();
            // This has to be asked before either way of switching is turned on: until then the
            // guard is whoever stands at position 3, whatever his role.
            EXPECT_EQ(coordinator.SetterGuard(), team.State.Lineup().OccupantAtPosition(3)) << "everybody stays";

            if (pattern) {
                team.State.ReceivePattern = ReceivePattern::Option1;
                coordinator.PrepareReceivePattern(true);
            } else {
                team.Tuning.FrontRowSwitch = true;
            }
            for (const Athlete& athlete : team.State.FrontRowAthletes()) {
                const Role role = athlete.Info().Role;
                // The setter and the opposite share spot 2, since the rotation decides which of
                // them is in front.
                const std::int32_t expected = role == Role::OutsideHitter ? 4 : role == Role::MiddleBlocker ? 3 : 2;
                EXPECT_EQ(coordinator.DesiredBlockSpotOf(athlete.Id()), expected) << rotation << pattern;
                EXPECT_EQ(coordinator.SetterGuard() == athlete.Id(), role == Role::MiddleBlocker);
            }
        }
    }
    // Position 6 lies in the back row and has no base at the net.
    EXPECT_THROW(TeamCoordinator::BlockBaseOf(6), base::ArgumentError);
}

TEST(BlockSpots, ExchangesPlacesWhenThereIsTime) {
    GameplayTuning tuning;
    TestBlock scene(tuning, 0.0f, 1.4f);
    TeamCoordinator& coordinator = scene.Coordinator;
    scene.Us.State.ReceivePattern = ReceivePattern::Option1;
    coordinator.PrepareReceivePattern(true);
    const auto spots = [&] { return SpotsOf(coordinator, {T::Outside1, T::Middle1, T::Opposite}); };
    EXPECT_EQ(spots(), Spots({4, 3, 2}));

    coordinator.ObserveContact(TeamSide::Near, ContactKind::Serve);
    // Without the tuning the contact gives up the exchange, and the two wings answer for the spots
    // where they stand, 2 and 4 instead of 4 and 2.
    EXPECT_EQ(spots(), Spots({2, 3, 4})) << "nobody runs past the others";

    scene.Us.Tuning.BlockExchangeKeepsSpots = true;
    coordinator.ObserveContact(TeamSide::Near, ContactKind::Serve);
    EXPECT_EQ(spots(), Spots({4, 3, 2})) << "after a serve there is time";

    coordinator.ObserveContact(TeamSide::Near, ContactKind::Attack);
    // A touch by the opponent's block does not settle anything yet; the spots change with the dig
    // that follows.
    coordinator.ObserveContact(TeamSide::Far, ContactKind::Block);
    EXPECT_EQ(spots(), Spots({4, 3, 2}));
    coordinator.ObserveContact(TeamSide::Far, ContactKind::Dig);
    EXPECT_EQ(spots(), Spots({2, 3, 4})) << "6 m is too far in a rally";

    // From spot 3 each wing has just one spot left to go, so the same attack and dig now allow the
    // exchange that was refused before.
    scene.StandAt(T::Outside1, 3);
    scene.StandAt(T::Opposite, 3);
    coordinator.ObserveContact(TeamSide::Near, ContactKind::Attack);
    coordinator.ObserveContact(TeamSide::Far, ContactKind::Dig);
    EXPECT_EQ(spots(), Spots({4, 3, 2}));
}

TEST(BlockSpots, TheExchangeEndsOnceEverybodyIsHome) {
    GameplayTuning tuning;
    TestBlock scene(tuning, 0.0f, 1.4f);
    scene.Us.State.ReceivePattern = ReceivePattern::Option1;
    scene.Coordinator.PrepareReceivePattern(true);
    scene.Coordinator.ObserveContact(TeamSide::Near, ContactKind::Serve);
    // With no planned contact there is no attack to prepare for, so only the players' positions
    // can end the exchange.
    scene.Context.PlannedContact = nullptr;
    scene.RunUntil(0.1f);
    // Letting time pass is not enough: he keeps spot 2 until both wings have been put on the spots
    // they want.
    EXPECT_EQ(scene.Coordinator.BlockOwnershipSpotOf(T::Outside1), 2);

    scene.StandAt(T::Outside1, 4);
    scene.StandAt(T::Opposite, 2);
    scene.RunUntil(0.2f);
    EXPECT_EQ(scene.Coordinator.BlockOwnershipSpotOf(T::Outside1), 4);
}

TEST(BlockSpots, ThoseWhoseLaneIsNearestBlock) {
    GameplayTuning tuning;
    TestBlock scene(tuning, 0.0f, 1.4f);
    using Ids = std::vector<AthleteId>;
    const auto blockersAt = [&](float x) {
        // Each query starts without a threat, so the pair chosen for the previous x cannot
        // influence the next one.
        scene.Coordinator.ClearCommitment();
        return scene.Coordinator.CommitBlock(TestBlock::Attacker, x, BlockShade::None);
    };
    EXPECT_EQ(blockersAt(2.0f), Ids({T::Outside1, T::Middle1}));
    EXPECT_EQ(blockersAt(-4.0f), Ids({T::Opposite, T::Middle1}));
    EXPECT_EQ(blockersAt(0.0f), Ids({T::Middle1, T::Outside1})) << "both wings are as far: the lower number";
    scene.Us.Get(T::Opposite).SnapTo({-2.0f, 0.0f, -0.7f});
    EXPECT_EQ(blockersAt(0.0f), Ids({T::Middle1, T::Opposite})) << "he is there sooner";
    // A player who is away is passed over although his lane is nearer, and the other wing fills
    // the pair.
    scene.Us.Get(T::Middle1).Away = true;
    EXPECT_EQ(blockersAt(2.0f), Ids({T::Outside1, T::Opposite}));

    // The second argument is the reach to either side of x. Around 1.5 even the wider 1.2 finds
    // nobody.
    EXPECT_EQ(scene.Coordinator.BlockPressureAt(-1.0f, 1.0f), 2);
    EXPECT_EQ(scene.Coordinator.BlockPressureAt(1.5f, 1.2f), 0);
}

} // namespace
} // namespace gameplay
