/*
 * Plays a quick match to a win or a loss with the sound going to memory, then checks what is heard
 * afterwards: the music in one test, the crowd in the other. Both tests run once for each outcome.
 * A call of Loudness whose result is dropped only lets time pass, so the order and the lengths of
 * the calls are each test's timeline.
 */
#include "tests/presentation/life/Life.h"

namespace presentation {
namespace {

/// A player who listens.
struct Listener : Life {
    Listener() : Life({}, {.Device = {"tiny", 195, 422}}) {
        engine::SoundDevice::Open(engine::SoundDevice::Output::Memory);
        Game.Restart();
    }
    void FinishMatch(bool wins) {
        Tap("home-quick");
        Decide(wins);
    }
};

class SoundsAfterAMatch : public testing::TestWithParam<bool> {
protected:
    Listener Ears;
};
INSTANTIATE_TEST_SUITE_P(Won, SoundsAfterAMatch, testing::Bool());

TEST_P(SoundsAfterAMatch, AreAStingAndThenNoMusicUntilTheResultsAreLeft) {
    Ears.Hear(true, false);
    EXPECT_GT(Ears.Loudness(1.0), 0.01f) << "the theme, at home";
    Ears.FinishMatch(GetParam());
    EXPECT_GT(Ears.Loudness(2.0), 0.01f) << "the sting";
    Ears.Loudness(10.0);
    EXPECT_EQ(Ears.Loudness(20.0), 0.0f) << "the theme waits";

    Ears.Tap("result-main");
    EXPECT_EQ(Ears.Loudness(0.6), 0.0f) << "for the crowd to go";
    // A later second must be more than twice as loud as this early stretch, so a theme that came
    // in at full volume would fail.
    const float first = Ears.Loudness(0.6);
    Ears.Loudness(1.5);
    EXPECT_GT(Ears.Loudness(1.0), 2.0f * first) << "it comes in softly";
}

TEST_P(SoundsAfterAMatch, AreACrowdThatStaysAsLongAsTheResults) {
    Ears.Hear(false, true);
    Ears.FinishMatch(GetParam());
    Ears.Loudness(8.0);
    EXPECT_GT(Ears.Loudness(1.0), 0.001f) << "the ovation";
    Ears.Loudness(40.0);
    EXPECT_GT(Ears.Loudness(1.0), 0.001f) << "the hall";

    Ears.Game.Program.App.SetFocused(false);
    // The first 0.2 seconds after a change of focus are not judged; from then on the silence must
    // be exact.
    Ears.Loudness(0.2);
    EXPECT_EQ(Ears.Loudness(1.0), 0.0f) << "nobody is there to listen";
    Ears.Game.Program.App.SetFocused(true);
    Ears.Loudness(0.2);
    EXPECT_GT(Ears.Loudness(1.0), 0.001f);

    Ears.Tap("result-main");
    Ears.Loudness(1.0);
    EXPECT_EQ(Ears.Loudness(1.0), 0.0f);
}

} // namespace
} // namespace presentation
