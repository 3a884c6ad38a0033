/*
 * Sends a filled checkpoint through JSON and back, then hands the guards values they must refuse.
 */
#include "gameplay/core/Checkpoint.h"

#include <bit>
#include <limits>

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "base/RecordJson.h"

namespace gameplay {
namespace {

TEST(Checkpoint, ComesBackBitForBit) {
    PointStartCheckpoint match;
    match.SchemaVersion = PointStartCheckpoint::CurrentSchemaVersion;
    // Needs more than the 53 bits a double holds, as does the all-ones value in the streams below,
    // so reading numbers through a double would change them.
    match.Config.Seed = 0xFEDCBA9876543210u;
    match.Config.Tuning.Pancakes = true;
    match.Config.OpponentProfile = OpponentProfile::NetWall();
    match.Config.UserRoster.Athletes.resize(7);
    // The sum is not exactly the double 0.3, so the stored bits show any rounding on the way.
    match.Clock.RealTimeElapsedBits = std::bit_cast<std::int64_t>(0.1 + 0.2);
    match.Teams.resize(2);
    match.Teams[1].Athletes.emplace_back().Position = Vec3{0.1f, 0, -3};
    match.RandomStreams = {{1, 0xFFFFFFFFFFFFFFFFu, 3}, {2, 0, 4}};
    match.HasLastHumanBlockInput = {false, true};

    const std::string text = base::ToJson(match);
    EXPECT_NE(text.find(R"("Position":{"X":0.1,"Y":0.0,"Z":-3.0})"), std::string::npos);
    const auto read = base::FromJson<PointStartCheckpoint>(text);
    EXPECT_EQ(read, match);
    EXPECT_EQ(read.Clock.RealTimeElapsed(), 0.1 + 0.2);
    EXPECT_EQ(read.RandomDrawCounts(), (std::vector<std::int64_t>{3, 4}));
    // Fields absent from the text keep their defaults.
    EXPECT_EQ(base::FromJson<PointStartCheckpoint>("{}").Config.GameSpeed, 1);
}

TEST(CheckpointGuard, SaysWhatIsWrong) {
    // The values just outside the two sides, 0 and 1.
    for (const int side : {-1, 2}) {
        try {
            CheckpointGuard::Side(side);
            ADD_FAILURE();
        } catch (const base::ArgumentError& error) {
            EXPECT_STREQ(error.what(), "Invalid point checkpoint: Invalid team side");
        }
    }
    EXPECT_NO_THROW(CheckpointGuard::Finite({}));
    EXPECT_THROW((VectorCheckpoint{Vec3{0, std::numeric_limits<float>::infinity(), 0}}.Restore()), base::ArgumentError);
}

} // namespace
} // namespace gameplay
