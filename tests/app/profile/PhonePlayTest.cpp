/*
 * Checks the settings that ApplyPhonePlay lays over a default match, and the start time that
 * AthleteStart derives from an athlete's reach. Each test builds its own config through
 * OnThePhone, so none depends on another.
 */
#include "app/profile/matches/PhonePlay.h"

#include <gtest/gtest.h>

#include "gameplay/core/DefaultRosters.h"
#include "gameplay/core/MatchConfig.h"

namespace {

using app::AthleteStart::Seconds;

gameplay::MatchConfig OnThePhone() {
    gameplay::MatchConfig config;
    app::PhonePlay::ApplyPhonePlay(config);
    return config;
}

TEST(PhonePlay, MakesAMatchThatCanBePlayed) { EXPECT_NO_THROW(OnThePhone().Validate()); }

TEST(PhonePlay, LaterPresetsOverwriteEarlierOnes) {
    const gameplay::GameplayTuning tuning = OnThePhone().Tuning;
    EXPECT_EQ(tuning.ServeAiPause, 0.05f);
    EXPECT_EQ(tuning.ServeAiPauseSpread, 0.25f);
    EXPECT_EQ(tuning.BlockPressMax, 30.0f);
    EXPECT_EQ(tuning.BlockDriftCarry, 0.15f);
    // This is 1 / 0.7, the inverse of the speed factor tested below.
    EXPECT_EQ(tuning.BlockOutRunScale, 1.4285715f);
    EXPECT_EQ(tuning.IdlePromptLimit, 2147483647);
    EXPECT_GE(tuning.MaxCelebrationSeconds, 4.6f);
}

TEST(PhonePlay, SlowsBothTeams) {
    const gameplay::MatchConfig config = OnThePhone();
    const auto athletes = gameplay::DefaultRosters::PlayerClub().Athletes();
    // Compared exactly, so the factor must be applied just once to the default speed; applying it
    // twice would give 0.49.
    for (std::size_t i = 0; i < athletes.size(); ++i)
        EXPECT_EQ(config.UserRoster->Athletes()[i].Attributes.Speed, athletes[i].Attributes.Speed * 0.7f);
    EXPECT_LT(config.OpponentRoster->Athletes()[0].Attributes.Speed, 5.0f);
}

TEST(AthleteStart, TakesTallAthletesLonger) {
    const auto reaching = [](float metres) { return gameplay::AthleteAttributes{.StandingReach = metres}; };
    EXPECT_FLOAT_EQ(Seconds(reaching(2.35f)), 0.245f);
    EXPECT_FLOAT_EQ(Seconds(reaching(2.0f)), 0.14f);
    EXPECT_FLOAT_EQ(Seconds(reaching(2.8f)), 0.385f);
    // Even with a zero as second argument the start still takes 0.12 seconds.
    EXPECT_EQ(Seconds(reaching(2.8f), 0.0f), 0.12f);
}

} // namespace
