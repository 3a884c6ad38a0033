#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

/// A sound: an Ogg Vorbis file in memory, unpacked for as long as it can be heard.
class AudioClip {
public:
    /// Raises `base::FormatError` unless `file` is Ogg Vorbis with one or two channels.
    AudioClip(std::string name, std::string file);

    /// By resource path; null when missing.
    static std::shared_ptr<AudioClip> Find(std::string_view path);

    const std::string& Name() const { return _name; }
    int Channels() const { return _channels; }
    /// Samples a second.
    int Rate() const { return _rate; }
    /// Seconds.
    float Length() const { return static_cast<float>(_length) / static_cast<float>(_rate); }
    /// For every moment one of each channel. Takes a while for music; workers may ask.
    std::vector<std::int16_t> Samples() const;

private:
    std::string _name;
    std::string _file;
    int _channels = 0;
    int _rate = 0;
    std::int64_t _length = 0;
};

/// Plays a clip, heard flat, and others over it. A missing clip is silence. All members may be changed while it plays.
class AudioSource : public Component {
public:
    /// What `Play` plays next.
    std::shared_ptr<AudioClip> Clip;
    /// 0 to 1.
    float Volume = 1.0f;
    /// 1 as recorded; higher is also faster.
    float Pitch = 1.0f;
    /// -1 left to 1 right. Clips with two channels keep their own sides.
    float Pan = 0.0f;
    bool Loops = false;
    /// Lower is more important when more plays than the device has voices. Read when a sound starts.
    int Priority = 128;

    /// From the start, or from where it was paused. Nothing while the source is inactive.
    void Play();
    /// Over whatever plays.
    void PlayOnce(const std::shared_ptr<AudioClip>& clip, float volume = 1.0f);
    void Stop();
    void Pause();
    /// Goes on with what was paused.
    void Resume();
    bool IsPlaying() const;

protected:
    void OnDisabled() override;
};

} // namespace engine
