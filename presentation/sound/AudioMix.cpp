/*
 * Turns the player's preferences into a level for each group of sounds: music has its own volume,
 * while effects, crowd and interface share the effects volume.
 */
#include "presentation/sound/AudioMix.h"

#include "base/Numbers.h"
#include "presentation/services/GameSettings.h"

namespace presentation {

float AudioMix::Level(AudioGroup group) {
    const app::PlayerPreferences& wanted = GameSettings::Current();
    if (!wanted.Sound) return 0.0f;
    return base::Clamp01(group == AudioGroup::Music ? wanted.MusicVolume : wanted.EffectsVolume);
}

AudioGroup AudioMix::GroupOf(std::string_view clip) {
    if (clip.starts_with("crowd")) return AudioGroup::Crowd;
    return clip == "victory" ? AudioGroup::Music : AudioGroup::Effects;
}

} // namespace presentation
