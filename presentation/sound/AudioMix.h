#pragma once

#include <cstdint>
#include <string_view>

namespace presentation {

enum class AudioGroup : std::int32_t { Effects = 0, Crowd = 1, Interface = 2, Music = 3 };

/// How loud the player wants each kind of sound.
namespace AudioMix {

/// All volumes leave room above them. This brings a match to the loudness of other games (art/sound/README.md).
inline constexpr float MasterGain = 5.0f;

/// 0 to 1; 0 when sound is off.
float Level(AudioGroup group);
/// By the name of a clip of the court.
AudioGroup GroupOf(std::string_view clip);

} // namespace AudioMix
} // namespace presentation
