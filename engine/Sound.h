#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"

namespace engine {

/// A sound in memory. Immutable and shared.
class AudioClip {
public:
    AudioClip(std::string name, int rate, int channels, std::vector<std::int16_t> samples);
    ~AudioClip();
    AudioClip(const AudioClip&) = delete;
    AudioClip& operator=(const AudioClip&) = delete;

    /// From the bytes of an Ogg Vorbis file; raises `base::FormatError`.
    static std::shared_ptr<AudioClip> Decode(std::string name, std::string_view bytes);
    /// By resource path; null when missing.
    static std::shared_ptr<AudioClip> Find(std::string_view path);

    const std::string& Name() const { return _name; }
    /// Seconds.
    float Length() const;

private:
    friend class AudioSource;
    friend class SoundDevice;

    std::string _name;
    int _rate = 0;
    int _channels = 0;
    std::vector<std::int16_t> _samples;
    std::uint32_t _buffer = 0;
};

/// A voice, heard flat. A missing clip is silence. Changes hold at once.
class AudioSource : public Component {
public:
    ~AudioSource() override;

    std::shared_ptr<AudioClip> Clip;
    /// Lower is more important when there are more voices than the device has.
    int Priority = 128;

    /// 0 to 1.
    float Volume() const { return _volume; }
    void SetVolume(float volume);
    float Pitch() const { return _pitch; }
    void SetPitch(float pitch);
    /// -1 left to 1 right.
    float Pan() const { return _pan; }
    void SetPan(float pan);
    bool Loops() const { return _loops; }
    void SetLoops(bool loops);

    /// From the start.
    void Play();
    void Stop();
    void Pause();
    void Resume();
    bool IsPlaying() const;
    /// Seconds from the clip's start.
    float Position() const;
    void SetPosition(float seconds);
    /// Over whatever plays.
    void PlayOnce(const std::shared_ptr<AudioClip>& clip, float volume = 1.0f);

protected:
    void OnDisabled() override;

private:
    friend class SoundDevice;

    float _volume = 1.0f;
    float _pitch = 1.0f;
    float _pan = 0.0f;
    bool _loops = false;
    std::uint32_t _voice = 0;
};

} // namespace engine
