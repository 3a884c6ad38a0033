/*
 * Checks the mood's lighting: its names, its lamps, and the shader values that dim and shade the
 * hall. LocalLook keeps the current mood and key light between calls, so a test sets a mood, hands
 * over a light and then reads lamps and globals. Clearing ends that hold on the light.
 */
#include "engine/render/Light.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/venues/arena/ArenaLighting.h"
#include "tests/presentation/venues/gym/GymFixture.h"

using namespace presentation;

namespace {

template <typename T>
T Global(const char* name) {
    // The name must have been set already, and with this very type, or std::get throws.
    return std::get<T>(*engine::Shader::Global().Find(name));
}

} // namespace

TEST(LocalLook, MoodsHaveNames) {
    // Case and surrounding blanks do not matter, but "evenings" shows that the whole word must
    // match.
    EXPECT_EQ(LocalLook::Named(" GoLdEn\n"), LocalLook::Mood::Golden);
    EXPECT_EQ(LocalLook::Named("afternoon"), LocalLook::Mood::Afternoon);
    for (const char* word : {"", "night", "evenings"}) EXPECT_FALSE(LocalLook::Named(word)) << word;
}

TEST_F(GymFixture, AMoodLightsTheHallUntilItIsCleared) {
    engine::Node& key = ArenaLighting::Create("Gym Light");
    const auto* lamp = key.Get<engine::Light>();
    LocalLook::Set(Mood::Golden);
    LocalLook::Light(&key);
    EXPECT_FLOAT_EQ(lamp->Intensity, 0.774f);
    const engine::Node& fill = *key.Children().front();
    EXPECT_FLOAT_EQ(fill.Get<engine::Light>()->Intensity, 0.774f);
    EXPECT_LT(engine::Quaternion::Angle(fill.Rotation(), engine::Quaternion::Euler(62.0f, 10.0f, 0.0f)), 0.1f);

    LocalLook::Moments(2.0f, -1.0f);
    // Values outside 0 to 1 do not overshoot: 2 gives the same 0.15 that Update settles at in the
    // last test.
    EXPECT_FLOAT_EQ(Global<float>("_BrimvaleHallDim"), 0.15f);
    EXPECT_FLOAT_EQ(Global<engine::Vec4>("_BrimvaleHallShade").X, 0.25f);

    LocalLook::Clear();
    EXPECT_EQ(LocalLook::Current(), Mood::Afternoon);
    EXPECT_EQ(Global<float>("_BrimvaleHallDim"), 0.0f);
    EXPECT_EQ(Global<engine::Vec4>("_BrimvaleHallHaze"), engine::Vec4());
    LocalLook::Light(nullptr);
    LocalLook::Moments(0.0f, 1.0f);
    EXPECT_FLOAT_EQ(engine::Ambient::Current().Sky.R, 1.564f * 0.36f * 0.86f);
    EXPECT_FLOAT_EQ(lamp->Intensity, 0.774f) << "it is no longer the key light";
}

TEST_F(GymFixture, TheLightEasesIntoAMatchPointAndAShow) {
    gameplay::MatchConfig config;
    // With one point to win, the match stands at match point from the start and no rally has to be
    // played.
    config.Scoring = {"One point", 1, 1, 1};
    const gameplay::MatchSimulation match(config);
    Dress(Mood::Golden);
    engine::Node& key = ArenaLighting::Create("Gym Light");
    LocalLook::Light(&key);

    LocalLook::Update(match, true, 0.3f);
    EXPECT_FLOAT_EQ(Global<float>("_BrimvaleHallDim"), 0.075f);
    // The first 0.3 went halfway, to 0.075. Together 0.7 is past the end, so the dimming stops at
    // 0.15.
    LocalLook::Update(match, true, 0.4f);
    EXPECT_FLOAT_EQ(Global<float>("_BrimvaleHallDim"), 0.15f);
    EXPECT_FLOAT_EQ(key.Get<engine::Light>()->Intensity, 0.774f * 1.15f);
    EXPECT_FLOAT_EQ(Paint("Local light shaft")->Float("_Strength"), 0.11f);
    LocalLook::Update(match, false, 0.5f);
    EXPECT_FLOAT_EQ(key.Get<engine::Light>()->Intensity, 0.774f);
}
