/*
 * Checks that a reward for watching a video is written down before the video shows, and what
 * becomes of the claim when writing fails. The controller knows the club only through a journal of
 * functions, which the fixture answers from its own fields. A failed write keeps its continuation
 * in Waiting, and Retry runs that later, as a repaired disk would.
 */
#include "presentation/services/ads/RewardedClaimController.h"

#include <gtest/gtest.h>

#include "presentation/services/ads/SimulatedAds.h"

namespace presentation {
namespace {

using Kind = RewardedClaimController::Kind;

/// A club that may watch free videos, with a disk that does what the test says.
struct Claims : testing::Test {
    enum class Disk : std::uint8_t { Writes, Refuses, Fails };

    app::ProfileData Club;
    TestRewardedAd Videos;
    Disk State = Disk::Writes;
    bool HasTime = true;
    /// What follows the write that has failed.
    std::function<void()> Waiting;
    // Held by pointer, so that a test can destroy it while a write is still pending.
    std::unique_ptr<RewardedClaimController> Controller;

    Claims() {
        Club.CompletedRewardMatches = 1;
        RewardedClaimController::Journal journal;
        journal.Read = [this] { return std::make_shared<const app::ProfileData>(Club); };
        journal.IsBlocked = [this] { return Waiting != nullptr; };
        journal.Save = [this](const auto& change, std::function<void()> then) {
            // Neither the change nor the continuation runs, so nothing is left to wait for.
            if (State == Disk::Refuses) return;
            change(Club);
            // The club is already changed here even if the write fails; only what should follow is
            // held back.
            State == Disk::Fails ? void(Waiting = std::move(then)) : then();
        };
        journal.TrustedTime = [this] {
            return HasTime ? std::optional(TileClock::Reading{"2025-11-29", 1}) : std::nullopt;
        };
        Controller = std::make_unique<RewardedClaimController>(std::move(journal), Videos);
    }
    void Retry() {
        State = Disk::Writes;
        // Emptied before the call, so that the journal is no longer blocked while the continuation
        // runs. A failed write must have come before.
        std::exchange(Waiting, nullptr)();
    }
};

TEST_F(Claims, ARefusedOneEndsNoOtherOffer) {
    State = Disk::Refuses;
    Controller->Request(Kind::GoldVideo);
    EXPECT_TRUE(Controller->CanOffer(Kind::GemsVideo));
    EXPECT_FALSE(Videos.Showing());
}

TEST_F(Claims, FreeVideosNeedATimeToBelieve) {
    HasTime = false;
    EXPECT_FALSE(Controller->CanOffer(Kind::GoldVideo));
}

TEST_F(Claims, AreCancelledWhenTheVideoHasGoneBeforeTheyAreWritten) {
    State = Disk::Fails;
    Controller->Request(Kind::GoldVideo);
    // A pending write blocks the other kind of offer too, unlike a refused one.
    EXPECT_FALSE(Controller->CanOffer(Kind::GemsVideo));
    EXPECT_FALSE(Videos.Showing()) << "nothing shows before the claim is written";
    // The video is lost between the request and the write, so the claim is recorded but ends as
    // interrupted.
    Videos.NoFill = true;
    Retry();
    Controller->Pump();
    EXPECT_EQ(Club.RewardClaims.at(0).State, app::RewardClaimState::Interrupted);
}

TEST_F(Claims, AreForgottenWithTheirOwner) {
    State = Disk::Fails;
    Controller->Request(Kind::GoldVideo);
    Controller = nullptr;
    // The continuation outlives its controller; it must notice that and show nothing.
    Retry();
    EXPECT_FALSE(Videos.Showing());
}

} // namespace
} // namespace presentation
