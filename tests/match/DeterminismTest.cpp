/*
 * Checks that a match comes out the same however its time is cut into frames, and also when it is
 * taken up again from the start of any of its points. Both tests run with plain and with phone
 * tuning. The first compares fingerprints of whole matches, the second a text of the final score,
 * tick and last checkpoint.
 */
#include <cmath>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include <gtest/gtest.h>

#include "base/RecordJson.h"
#include "gameplay/simulation/MatchFingerprint.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "tests/match/ClubMatch.h"

namespace match {
namespace {

using namespace gameplay;

// At 60 frames a second this is about 111 minutes, at 120 about 56. Resumed matches use it as
// their limit too.
constexpr std::int32_t MaxFrames = 400'000;

MatchConfig Pairing(Play play) { return ClubMatch("net_wall", "quick_tempo", 42, play); }

/// Plays a match to its end in frames of the lengths that `frame` answers.
template <typename Frame>
std::string PlayedInFrames(MatchConfig config, Frame&& frame) {
    MatchSimulation match(std::move(config));
    for (int i = 0; i < MaxFrames && match.Phase() != MatchPhase::MatchOver; ++i) match.Advance(frame(i));
    // The loop also ends when the frames run out, and this tells the two cases apart.
    EXPECT_EQ(match.Phase(), MatchPhase::MatchOver);
    return MatchFingerprint::Exact(match);
}

/// Where chance and every athlete stood when the last point began, and how the match ended.
std::string Outcome(const MatchSimulation& match) {
    // With the tick in the text, a resumed match must also end at the same moment and not just
    // with the same score.
    std::string text = std::to_string(match.Clock().Tick()) + " " + std::to_string(match.Rules().ScoreNear()) + ":" +
                       std::to_string(match.Rules().ScoreFar());
    const PointStartCheckpoint& point = *match.LatestPointStartCheckpoint();
    for (const RandomCheckpoint& stream : point.RandomStreams) text += "\n" + base::ToJson(stream);
    for (const TeamCheckpoint& team : point.Teams)
        for (const AthleteCheckpoint& athlete : team.Athletes) text += "\n" + base::ToJson(athlete);
    return text;
}

class Determinism : public testing::TestWithParam<Play> {};

TEST_P(Determinism, FramesDoNotChangeAMatch) {
    const std::string expected = PlayedInFrames(Pairing(GetParam()), [](int) { return 1.0f / 60.0f; });
    EXPECT_EQ(PlayedInFrames(Pairing(GetParam()), [](int) { return 1.0f / 120.0f; }), expected);
    // These frames last from 4 to 34 ms, so some are shorter and some longer than the reference
    // frame of 16.7 ms. The sine depends on the frame number alone, which makes the sequence
    // repeatable.
    EXPECT_EQ(PlayedInFrames(Pairing(GetParam()), [](int i) { return 0.004f + 0.03f * std::fabs(std::sin(float(i))); }),
              expected);
}

TEST_P(Determinism, AMatchGoesOnFromAnyPointAsIfItHadNotStopped) {
    MatchSimulation match(Pairing(GetParam()));
    std::vector<std::string> points;
    std::shared_ptr<const PointStartCheckpoint> last;
    while (match.Phase() != MatchPhase::MatchOver) {
        // A new pointer means a new point, so each checkpoint is written down once. Holding the
        // last one keeps its address from being used again for the next.
        if (match.LatestPointStartCheckpoint() != last) {
            last = match.LatestPointStartCheckpoint();
            points.push_back(base::ToJson(*last));
        }
        match.Step();
    }
    ASSERT_GE(points.size(), 7u);

    for (const std::string& point : points) {
        // The checkpoint passes through JSON both ways, so a field that is lost or rounded in the
        // text shows up as a different outcome.
        const auto resumed = MatchSimulation::RestorePointStart(base::FromJson<PointStartCheckpoint>(point));
        ASSERT_TRUE(resumed->RunToCompletion(MaxFrames));
        EXPECT_EQ(Outcome(*resumed), Outcome(match));
    }
}

INSTANTIATE_TEST_SUITE_P(, Determinism, testing::Values(Play::Plain, Play::Phone),
                         [](const auto& info) { return info.param == Play::Plain ? "Plain" : "Phone"; });

} // namespace
} // namespace match
