/*
 * Hands out the player's preferences from a bound profile, or from a set in memory while no
 * snapshot is there. A change goes to the bound saver, then a refresh reads a new snapshot and
 * raises Changed; without a binding the set in memory is edited directly. All of it lives in
 * statics without a lock.
 */
#include "presentation/services/GameSettings.h"

#include <array>
#include <utility>

#include "engine/platform/Preferences.h"

namespace presentation {
namespace {

using app::PlayerPreferences;

struct Bond {
    GameSettings::Binding Number = 0;
    GameSettings::Source Read;
    GameSettings::Save Write;
    std::shared_ptr<const PlayerPreferences> Known;
};

Bond& Profile() {
    static Bond bond;
    return bond;
}

PlayerPreferences& Unbound() {
    static PlayerPreferences preferences;
    return preferences;
}

constexpr const char* LegacySound = "Brimvale.Sound.v1";
constexpr const char* LegacyServeView = "camera.v3.serveview";
constexpr const char* LegacyReplays = "brimvale.replays";

} // namespace

const PlayerPreferences& GameSettings::Current() { return Profile().Known ? *Profile().Known : Unbound(); }

base::Event<>& GameSettings::Changed() {
    static base::Event<> changed;
    return changed;
}

bool GameSettings::Change(const Edit& change) {
    if (Bound()) {
        // A refused change leaves before the refresh, so the snapshot stays and no handler runs.
        if (!Profile().Write(change)) return false;
        Refresh();
        return true;
    }
    change(Unbound());
    Changed().Raise();
    return true;
}

bool GameSettings::Bound() { return Profile().Read != nullptr; }

GameSettings::Binding GameSettings::Bind(Source source, Save save) {
    static Binding last = 0;
    // Replaces the earlier binding under a new number. If the first binder holds 1 and the second
    // 2, Unbind(1) then changes nothing.
    Profile() = {++last, std::move(source), std::move(save), nullptr};
    Refresh();
    return Profile().Number;
}

void GameSettings::Refresh() {
    if (!Bound()) return;
    Profile().Known = Profile().Read();
    Changed().Raise();
}

void GameSettings::Unbind(Binding binding) {
    if (binding == Profile().Number) Profile() = {};
}

void GameSettings::ResetStatics() {
    Profile() = {};
    Changed() = {};
}

bool GameSettings::ImportLegacy(PlayerPreferences& preferences) {
    // The mark is set before anything is read, and its old value decides, so a second call stops
    // here.
    if (std::exchange(preferences.LegacySettingsImported, true)) return false;
    auto& stored = engine::Preferences::Current();
    const auto isOn = [&](const char* key) { return stored.Int(key, 1) != 0; };
    // A stored switch can only turn the sound off, never on again; the two below replace the
    // preference outright.
    if (stored.Has(LegacySound)) preferences.Sound = preferences.Sound && isOn(LegacySound);
    if (stored.Has(LegacyServeView)) preferences.ServeView = isOn(LegacyServeView);
    if (stored.Has(LegacyReplays)) preferences.Replays = isOn(LegacyReplays);
    return true;
}

void GameSettings::ForgetLegacy() {
    // The import leaves these keys in place. Forgotten before it, they would have nothing left to
    // take over.
    engine::Preferences::Current().Forget(std::array<std::string, 3>{LegacySound, LegacyServeView, LegacyReplays});
}

} // namespace presentation
