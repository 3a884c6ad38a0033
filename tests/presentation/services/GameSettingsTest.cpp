/*
 * Checks the settings that the whole program shares, with and without a player's profile behind
 * them. A binding consists of one function that reads the preferences and one that saves a change
 * or refuses it; the fixture supplies both from its own fields. The last test replaces the
 * device's key store, to see how switches under old keys are taken over and then deleted. As the
 * settings are static, they are reset before and after each test.
 */
#include "presentation/services/GameSettings.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/platform/Preferences.h"

namespace presentation {
namespace {

using app::PlayerPreferences;

// Keeps the values in memory and counts the saves, so that a test can see how often the device
// would have been written to.
class Device final : public engine::Preferences {
public:
    std::map<std::string, std::string, std::less<>> Kept;
    int Saves = 0;

    std::optional<std::string> Text(std::string_view key) override {
        // The transparent comparison of the map finds a string_view without making a string of it.
        const auto found = Kept.find(key);
        return found == Kept.end() ? std::nullopt : std::optional(found->second);
    }
    void SetText(std::string_view key, std::string_view value) override { Kept[std::string(key)] = value; }
    void Delete(std::string_view key) override { Kept.erase(std::string(key)); }
    void Save() override { ++Saves; }
};

class GameSettingsTest : public testing::Test {
protected:
    GameSettingsTest() {
        GameSettings::ResetStatics();
        _counting = GameSettings::Changed().Add([this] { ++Changes; });
    }
    ~GameSettingsTest() override { GameSettings::ResetStatics(); }

    GameSettings::Binding BindProfile() {
        return GameSettings::Bind([this] { return std::make_shared<PlayerPreferences>(Profile); },
                                  [this](const GameSettings::Edit& change) {
                                      // A refusal must come before the change is applied, or the
                                      // profile would differ from what was reported.
                                      if (!Saves) return false;
                                      change(Profile);
                                      return true;
                                  });
    }

    PlayerPreferences Profile;
    // Set to false, it lets the profile refuse changes.
    bool Saves = true;
    int Changes = 0;
    base::Subscription _counting;
};

TEST_F(GameSettingsTest, WithoutAProfileChangesStayInMemory) {
    const float before = GameSettings::Current().MusicVolume;
    EXPECT_TRUE(GameSettings::Change([](PlayerPreferences& preferences) { preferences.MusicVolume = 0.25f; }));
    EXPECT_EQ(GameSettings::Current().MusicVolume, 0.25f);
    EXPECT_EQ(Changes, 1);
    // Puts the former volume back, because the change was made to shared state and not to this
    // fixture.
    GameSettings::Change([&](PlayerPreferences& preferences) { preferences.MusicVolume = before; });
}

TEST_F(GameSettingsTest, AChangeIsSavedInTheProfileOrRefused) {
    BindProfile();
    // Binding a profile counts as a change itself, as other values may hold from then on.
    EXPECT_EQ(Changes, 1);
    EXPECT_TRUE(GameSettings::Change([](PlayerPreferences& preferences) { preferences.Haptics = false; }));
    EXPECT_FALSE(GameSettings::Current().Haptics);
    EXPECT_EQ(Changes, 2);

    Saves = false;
    EXPECT_FALSE(GameSettings::Change([](PlayerPreferences& preferences) { preferences.Haptics = true; }));
    EXPECT_FALSE(GameSettings::Current().Haptics);
    // A refused change tells no listener.
    EXPECT_EQ(Changes, 2);
}

TEST_F(GameSettingsTest, AFormerOwnerCannotUnbindItsSuccessor) {
    const auto former = BindProfile();
    const auto current = BindProfile();
    // Bind returns a token for each owner, and only the latest one can undo the binding. An owner
    // that goes late thus leaves its successor alone.
    GameSettings::Unbind(former);
    EXPECT_TRUE(GameSettings::Bound());
    GameSettings::Unbind(current);
    EXPECT_FALSE(GameSettings::Bound());
}

TEST_F(GameSettingsTest, SwitchesOfOlderVersionsAreTakenOverOnce) {
    Device device;
    const Device::StandIn standIn(device);
    // The three cases differ: "1" does not turn the sound on again, "0" turns the serve view off,
    // and "1" does turn replays on.
    device.Kept = {{"Brimvale.Sound.v1", "1"}, {"camera.v3.serveview", "0"}, {"brimvale.replays", "1"}};
    PlayerPreferences preferences;
    preferences.Sound = preferences.Replays = false;
    EXPECT_TRUE(GameSettings::ImportLegacy(preferences));
    EXPECT_FALSE(preferences.Sound) << "it can be turned off, never on";
    EXPECT_FALSE(preferences.ServeView);
    EXPECT_TRUE(preferences.Replays);

    preferences.Replays = false;
    // A second import takes nothing over, so a choice that the player has made since is not
    // overwritten by the old "1".
    EXPECT_FALSE(GameSettings::ImportLegacy(preferences));
    EXPECT_FALSE(preferences.Replays);

    GameSettings::ForgetLegacy();
    GameSettings::ForgetLegacy();
    EXPECT_TRUE(device.Kept.empty());
    // Forgetting twice saves only once.
    EXPECT_EQ(device.Saves, 1);
}

} // namespace
} // namespace presentation
