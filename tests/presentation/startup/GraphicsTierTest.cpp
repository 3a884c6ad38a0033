/*
 * Checks how a device is judged by the name of its graphics chip and its memory, and which
 * settings follow from that: the frame rate, the picture's size, decor and shadows. Start
 * describes a device in the global platform and reloads the tier, if wanted with the text of a
 * developer file that overrides the judgement. One test can therefore go through several devices,
 * and the fixture's destructor puts the first platform back.
 */
#include "presentation/device/GraphicsTier.h"

#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/render/Quality.h"

namespace presentation {
namespace {

using engine::Platform;

class GraphicsTierTest : public testing::Test {
protected:
    ~GraphicsTierTest() override {
        // The platform comes first, because the reload judges whatever device it finds there.
        Platform::Current() = _before;
        GraphicsTier::Reload();
    }
    static void Start(Platform::Kind device, const char* gpu, int memoryMb,
                      const std::optional<std::string>& file = {}) {
        Platform& platform = Platform::Current();
        platform.Device = device;
        platform.GraphicsDevice = gpu;
        platform.MemoryMb = memoryMb;
        GraphicsTier::Reload(file);
    }

private:
    // A copy, taken while the fixture is built and so before a test can change the platform.
    Platform _before = Platform::Current();
};

constexpr auto Android = Platform::Kind::Android;
constexpr const char* Slow = "Adreno (TM) 610";
constexpr const char* Fast = "Adreno (TM) 650";

TEST_F(GraphicsTierTest, KnowsSlowPhonesByTheirChips) {
    enum Tier { Full, Middling, Low };
    // Little memory makes even a fast chip low: 2900 MB does, while 0 is not held against it, nor
    // is an empty name. Within one Mali model the number after MP or MC decides: the G72 is low
    // with 3 and full with 12, and the G57 is middling with 2 but low with 1 or with no number.
    const struct {
        const char* Gpu;
        int MemoryMb;
        Tier Is;
    } rows[] = {
        {Slow, 6000, Low},
        {"Adreno (TM) 618", 6000, Middling},
        {Fast, 6000, Full},
        {Fast, 2900, Low},
        {Fast, 0, Full},
        {"", 6000, Full},
        {"Mali-G72 MP3", 6000, Low},
        {"Mali-G72 MP12", 6000, Full},
        {"Mali-G57 MC2", 6000, Middling},
        {"Mali-G57", 6000, Low},
        {"Mali-G57 MC1", 6000, Low},
        {"Mali-G710", 6000, Full},
        {"Mali-T880", 6000, Low},
        {"PowerVR Rogue GE8320", 6000, Low},
        {"PowerVR B-Series BXM-8-256", 6000, Full},
    };
    for (const auto& row : rows) {
        // Both questions are asked of each row, so a low device must not pass for a middling one
        // as well, and a full one must be neither.
        EXPECT_EQ(GraphicsTier::IsLowEndDevice(row.Gpu, row.MemoryMb), row.Is == Low) << row.Gpu;
        EXPECT_EQ(GraphicsTier::IsMidRangeDevice(row.Gpu, row.MemoryMb), row.Is == Middling) << row.Gpu;
    }
}

TEST_F(GraphicsTierTest, GivesEachDeviceWhatItCanAfford) {
    Start(Platform::Kind::Desktop, Slow, 1000);
    EXPECT_FALSE(GraphicsTier::LowEndOn()) << "only phones are judged by their names";
    EXPECT_EQ(GraphicsTier::HallDecor, GraphicsTier::Decor::Full);
    EXPECT_EQ(GraphicsTier::FrameRateFor(false), 60);
    EXPECT_EQ(GraphicsTier::FrameRateFor(true), 30);

    Start(Android, Slow, 6000);
    EXPECT_TRUE(GraphicsTier::LowEndOn());
    EXPECT_EQ(GraphicsTier::FrameRateFor(false), 30);
    EXPECT_FALSE(GraphicsTier::EdgeCoverageOn());
    EXPECT_TRUE(GraphicsTier::PictureGovernorOn());

    Start(Android, "Adreno (TM) 618", 6000);
    EXPECT_TRUE(GraphicsTier::MidRangeOn());
    EXPECT_EQ(GraphicsTier::FrameRateFor(false), 30) << "the display shows 60 a second";
    EXPECT_EQ(GraphicsTier::AndroidPictureShortSideFor(true), 630);
    EXPECT_FALSE(GraphicsTier::HardShadows);
}

TEST_F(GraphicsTierTest, ADeveloperFileHasTheLastWord) {
    // Spaces around a key or a value do not count, nor does the case of a value, as On and ALL
    // show. Numbers are kept within bounds: a menuScale of 5 becomes 2, and a menuEvery of 0
    // becomes 1. The remark, the line without a key and the line without an equals sign do not
    // disturb the other settings.
    Start(Android, Fast, 6000,
          "# a slow phone\n lowEnd = "
          "on\nmenuScale=5\nmenuEvery=0\nedgeCoverage=On\nhallDecor=removed\nsponsors=ALL\n=5\nno");
    EXPECT_TRUE(GraphicsTier::LowEndOn());
    EXPECT_EQ(GraphicsTier::MenuPictureScale(), 2.0f);
    EXPECT_EQ(GraphicsTier::MenuEveryFrames(), 1);
    // A low device goes without edge coverage by itself, so this shows that a line of the file
    // beats what the tier would choose.
    EXPECT_TRUE(GraphicsTier::EdgeCoverageOn());
    EXPECT_EQ(GraphicsTier::HallDecor, GraphicsTier::Decor::Removed);
    EXPECT_TRUE(GraphicsTier::AllSponsors());

    Start(Android, Slow, 6000, "lowEnd=0");
    EXPECT_FALSE(GraphicsTier::LowEndOn());
    EXPECT_FALSE(GraphicsTier::MidRangeOn()) << "a slow phone is not a middling one";
}

TEST_F(GraphicsTierTest, ABadNumberEndsTheFileWithAWarning) {
    std::vector<std::string> lines;
    auto& log = engine::Log::Written();
    auto token = log.Add([&](const engine::LogLine& line) { lines.push_back(line.Text); });
    // The lines are read in order: 540 is taken, "many" is no number and stops the reading, and
    // hair=0 is not reached, so the hair stays on.
    Start(Android, Fast, 6000, "shortSide=540\nfps=many\nhair=0");
    // Ended here because the fixture's destructor reloads the tier after the list is gone.
    token.End();
    EXPECT_EQ(GraphicsTier::ShortSide(), 540);
    EXPECT_TRUE(GraphicsTier::Hair);
    using testing::StartsWith;
    EXPECT_THAT(lines,
                testing::ElementsAre(StartsWith("GRAPHICS TIER file unreadable: "),
                                     StartsWith("GRAPHICS TIER pixelLights=-1 msaa=-1 rim=True plainSurface=True")));
    // The summary is compared as text, so whoever renames, reorders or reformats a setting in it
    // must change these lines too.
    EXPECT_THAT(lines.back(), testing::HasSubstr(" iosShortSide=960/replay 1290/840/720 lowPowerFps=30 fps=-1 "));
    EXPECT_THAT(lines.back(), testing::EndsWith(" hardShadows=False menuSharp=True/2/4/none/1.5"));
}

TEST_F(GraphicsTierTest, HeatAndALowBatteryShrinkThePicture) {
    // With 960, 840 and 720, a thermal state of 1 keeps 960, 2 gives 840 and 3 gives 720; low
    // power gives 720 even on a cool device. A Cool of 0 sets no limit and stays 0 in any heat. In
    // the last row a Serious of 1000 would enlarge the picture and a Low of 0 sets nothing, so 960
    // remains.
    const struct {
        int Cool, Serious, Low, Thermal;
        bool LowPower;
        int Side;
    } rows[] = {{0, 840, 720, 3, true, 0},      {960, 840, 720, 1, false, 960}, {960, 840, 720, 2, false, 840},
                {960, 840, 720, 3, false, 720}, {960, 840, 720, 0, true, 720},  {960, 1000, 0, 3, true, 960}};
    for (const auto& row : rows)
        EXPECT_EQ(GraphicsTier::ShortSideFor(row.Cool, row.Serious, row.Low, row.Thermal, row.LowPower), row.Side);
}

} // namespace
} // namespace presentation
