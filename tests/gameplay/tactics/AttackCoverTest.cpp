/*
 * Runs the team's decision step while its own hitter's ball is in flight and checks where the
 * other players go to cover him. The fixture places the hitter, names him to the coordinator and
 * then launches the ball, so a test only has to call Decide() before it reads targets. Places are
 * team points: u runs along the net and v away from it.
 */
#include "tests/gameplay/tactics/TestRally.h"

namespace gameplay {
namespace {

using T = TestTeam;

/// The left hitter has just sent the ball over the net.
struct AttackCover : TestRally {
    explicit AttackCover(const GameplayTuning& tuning = {}, TeamPoint hitter = {-2, 1}) : TestRally(tuning) {
        Get(T::Outside1).SnapTo(Place(hitter));
        Coordinator().Hitter = T::Outside1;
        Fly(TestFlight(ContactKind::Attack, TeamSide::Near, Place(hitter) + Vec3{0, 3, 0}, {0, 0.1f, 6}, 0.6f),
            TeamSide::Near, {ContactKind::Receive, ContactKind::Set, ContactKind::Attack}, TeamSide::Far);
    }
};

TEST(AttackCover, SurroundsTheHitter) {
    AttackCover rally;
    rally.Decide(0.0f);
    ExpectPlace(rally.TargetOf(T::Opposite), {-1.5f, 2.5f});
    ExpectPlace(rally.TargetOf(T::Middle1), {-1.7f, 3.8f});
    ExpectPlace(rally.TargetOf(T::Outside2), {-3.3f, 5.8f});
    ExpectPlace(rally.TargetOf(T::Middle2), {-0.3f, 7.0f});
    ExpectPlace(rally.TargetOf(T::Setter), {2.7f, 5.8f});
    EXPECT_EQ(rally.Get(T::Setter).Task(), AthleteTask::Cover);
    EXPECT_EQ(rally.Get(T::Outside1).Target(), rally.Get(T::Outside1).Position());
}

TEST(AttackCover, TheBackRowClosesUpWhereItIsNear) {
    GameplayTuning tuning;
    tuning.CoverTwoClose = tuning.CoverMirrored = true;
    AttackCover rally(tuning);
    // From v = 3.5 he is already close to the hitter at (-2, 1), so with these tunings he is sent
    // to v = 3.0 instead of the 5.8 of the default cover.
    rally.Get(T::Outside2).SnapTo(rally.Place({-3, 3.5f}));
    rally.Decide(0.0f);
    ExpectPlace(rally.TargetOf(T::Opposite), {-1.6f, 3.5f});
    ExpectPlace(rally.TargetOf(T::Middle1), {-0.5f, 5.2f});
    ExpectPlace(rally.TargetOf(T::Outside2), {-1.6f + 1.9f, 3.0f});
    ExpectPlace(rally.TargetOf(T::Middle2), {-0.3f - 2.25f, 6.2f});
    ExpectPlace(rally.TargetOf(T::Setter), {-0.3f + 2.25f, 6.2f});
}

TEST(AttackCover, CoverersKeepTheirPlacesForOneHitter) {
    GameplayTuning tuning;
    for (const bool stable : {false, true}) {
        tuning.StablePlaces = stable;
        AttackCover rally(tuning);
        rally.Decide(0.0f);
        const TeamPoint near = rally.TargetOf(T::Opposite);
        // Now the other one is nearer to the hitter.
        rally.Get(T::Middle1).SnapTo(rally.Place(near));
        rally.Get(T::Opposite).SnapTo(rally.Place({3, 5}));
        rally.Decide(1.0f / 60.0f);
        // Without stable places the swap must really happen; otherwise the stable case would pass
        // without proving anything.
        EXPECT_EQ(rally.TargetOf(T::Opposite) == near, stable);
        // About 0.18 s have gone by since the last decision, enough for even stable places to be
        // dealt out again.
        rally.Decide(0.2f);
        EXPECT_NE(rally.TargetOf(T::Opposite), near) << "a new attack";
    }
}

} // namespace
} // namespace gameplay
