#pragma once

#include <memory>
#include <span>

#include "engine/sound/Sound.h"

/// For the engine's own sources: everything that plays, and the voices that make the most important of it heard. What
/// has no voice moves on all the same, so that a run without sound behaves like any other.
namespace engine {

class SoundDevice {
public:
    enum class Output : std::uint8_t {
        None,
        Speaker,
        /// Nobody hears it, but `Heard` tells what there was to hear.
        Memory
    };
    static constexpr int MostVoices = 24;
    static constexpr int MemoryRate = 44'100;
    /// How much louder everything is than the sources say. What would clip turns it down for a moment.
    static inline float Gain = 1.0f;

    /// A machine without a speaker stays silent.
    static void Open(Output output);
    static void Close();
    /// While the program is in the background.
    static void Suspend(bool suspended);
    static void Frame(float seconds);
    /// Left and right in turn, of the last frame.
    static std::span<const float> Heard();

    /// Unpacks a short clip before anybody plays it.
    static void Prepare(const std::shared_ptr<const AudioClip>& clip);

    /// `once` plays it over what the source already plays.
    static void Start(const AudioSource& by, const std::shared_ptr<const AudioClip>& clip, float volume, bool once);
    static void Stop(const AudioSource& by);
    static void Pause(const AudioSource& by, bool paused);
    static bool IsPlaying(const AudioSource& by);
    /// What `Play` would go on with.
    static const AudioClip* PausedClip(const AudioSource& by);
};

} // namespace engine
