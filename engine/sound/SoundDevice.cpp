#include "engine/sound/SoundDevice.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "base/Numbers.h"
#include "engine/core/Log.h"
#include "engine/core/Tasks.h"

namespace engine {

namespace {

using ClipPointer = std::shared_ptr<const AudioClip>;

/// Seconds.
constexpr double PeakStep = 0.02;
/// As long as a strike is loud. A crowd that stayed low for longer would be heard to breathe.
constexpr std::size_t StepsAhead = 3;
/// Of all that sounds together; 1 is the most that a speaker takes. What already sounds sinks a little later.
constexpr float HighestPeak = 0.7f;
/// In a second the gain grows by so many times itself, after a peak: within a tenth it is back.
constexpr float Recovery = 12.0f;

struct Sound {
    const AudioSource* By = nullptr;
    ClipPointer Clip;
    float Volume = 1.0f;
    int Priority = 0;
    /// Over what its source plays.
    bool Once = false;
    bool Paused = false;
    /// For its clip to be unpacked.
    bool Waits = false;
    /// Seconds from the start; while there is a voice, the voice knows better.
    double Position = 0.0;
    ALuint Voice = 0;
};

/// An unpacked clip.
struct Wave {
    ALuint Handle = 0;
    /// The highest sample of each `PeakStep`, 0 to 1.
    std::vector<float> Peaks;
};
struct Buffer {
    Wave Made;
    Task<Wave> Making;
};

/// A voice that was taken away; cut off at once it would click.
struct FadingVoice {
    ALuint Voice = 0;
    ClipPointer Clip;
    int Frames = 3;
};

struct SoundsState {
    SoundDevice::Output Output = SoundDevice::Output::None;
    ALCdevice* Handle = nullptr;
    ALCcontext* Context = nullptr;
    /// The most important first.
    std::vector<Sound> Sounds;
    std::vector<FadingVoice> Fading;
    std::map<std::weak_ptr<const AudioClip>, Buffer, std::owner_less<>> Buffers;
    std::vector<float> Heard;
    /// `SoundDevice::Gain`, or less around a peak.
    float Gain = 1.0f;
};

SoundsState& TheSounds() {
    static auto& state = *new SoundsState;
    return state;
}

/// Longer ones are unpacked when they start and forgotten when they end: a minute of music takes ten megabytes.
bool IsShort(const AudioClip& clip) { return clip.Length() <= 10.0f; }

std::vector<float> PeaksOf(const std::vector<std::int16_t>& samples, const AudioClip& clip) {
    const double step = PeakStep * clip.Rate() * clip.Channels();
    std::vector<float> peaks(static_cast<std::size_t>(static_cast<double>(samples.size()) / step) + 1);
    for (std::size_t i = 0; i < samples.size(); ++i) {
        float& peak = peaks[static_cast<std::size_t>(static_cast<double>(i) / step)];
        peak = std::max(peak, std::abs(static_cast<float>(samples[i])) / 32'768.0f);
    }
    return peaks;
}

Wave MakeBuffer(const AudioClip& clip) {
    // A damaged clip is silence, as a missing one is.
    std::vector<std::int16_t> samples;
    Guarded(clip.Name(), [&] { samples = clip.Samples(); });
    ALuint handle = 0;
    alGenBuffers(1, &handle);
    alBufferData(handle, clip.Channels() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 static_cast<ALsizei>(samples.size() * sizeof(std::int16_t)), clip.Rate());
    return {handle, PeaksOf(samples, clip)};
}

/// Without a handle until a worker has made it.
const Wave& WaveOf(const ClipPointer& clip) {
    Buffer& buffer = TheSounds().Buffers[clip];
    if (buffer.Made.Handle) return buffer.Made;
    if (!buffer.Making.Exists()) buffer.Making = Tasks::Run([clip] { return MakeBuffer(*clip); });
    if (buffer.Making.IsDone()) buffer.Made = buffer.Making.Take();
    return buffer.Made;
}

/// Waits for one that is being made.
void Free(Buffer& buffer) {
    if (buffer.Making.Exists()) buffer.Made = buffer.Making.Take();
    alDeleteBuffers(1, &buffer.Made.Handle);
}

bool IsNeeded(const ClipPointer& clip) {
    const SoundsState& state = TheSounds();
    const auto heard = [&](const Sound& sound) { return sound.Clip == clip && !sound.Paused; };
    const auto fades = [&](const FadingVoice& fading) { return fading.Clip == clip; };
    return clip && (IsShort(*clip) || std::any_of(state.Sounds.begin(), state.Sounds.end(), heard) ||
                    std::any_of(state.Fading.begin(), state.Fading.end(), fades));
}

void ForgetBuffers() {
    auto& buffers = TheSounds().Buffers;
    for (auto entry = buffers.begin(); entry != buffers.end();) {
        const bool stays = !entry->second.Making.IsDone() || IsNeeded(entry->first.lock());
        if (!stays) Free(entry->second);
        entry = stays ? std::next(entry) : buffers.erase(entry);
    }
}

float VolumeOf(const Sound& sound) { return base::Clamp01(sound.By->Volume) * base::Clamp01(sound.Volume); }

void Tune(const Sound& sound) {
    // The device widens directions for its speakers: 40 degrees aside is all on one of them.
    const float aside = base::Clamp(sound.By->Pan, -1.0f, 1.0f) * 0.7f;
    alSource3f(sound.Voice, AL_POSITION, std::sin(aside), 0.0f, -std::cos(aside));
    alSourcef(sound.Voice, AL_GAIN, VolumeOf(sound));
    alSourcef(sound.Voice, AL_PITCH, sound.By->Pitch);
    alSourcei(sound.Voice, AL_LOOPING, sound.By->Loops && !sound.Once);
}

void GiveVoice(Sound& sound) {
    const ALuint buffer = WaveOf(sound.Clip).Handle;
    sound.Waits = buffer == 0;
    if (sound.Waits) return;
    alGenSources(1, &sound.Voice);
    alSourcei(sound.Voice, AL_BUFFER, static_cast<ALint>(buffer));
    alSourcei(sound.Voice, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(sound.Voice, AL_ROLLOFF_FACTOR, 0.0f);
    alSourcef(sound.Voice, AL_SEC_OFFSET, static_cast<float>(sound.Position));
    Tune(sound);
    alSourcePlay(sound.Voice);
}

void TakeVoice(Sound& sound) {
    sound.Waits = false;
    if (!sound.Voice) return;
    float position = 0.0f;
    alGetSourcef(sound.Voice, AL_SEC_OFFSET, &position);
    sound.Position = static_cast<double>(position);
    alSourcef(sound.Voice, AL_GAIN, 0.0f);
    TheSounds().Fading.push_back({sound.Voice, sound.Clip});
    sound.Voice = 0;
}

/// How high the sound takes a speaker in the next moments, before the gain.
float PeakAhead(const Sound& sound) {
    const std::vector<float>& peaks = WaveOf(sound.Clip).Peaks;
    float position = 0.0f, peak = 0.0f;
    alGetSourcef(sound.Voice, AL_SEC_OFFSET, &position);
    const auto from = static_cast<std::size_t>(static_cast<double>(position) / PeakStep);
    for (std::size_t step = from; step < from + StepsAhead; ++step)
        if (step < peaks.size() || sound.By->Loops) peak = std::max(peak, peaks[step % peaks.size()]);
    // The nearer speaker gets so much of a single channel.
    const bool isSingle = sound.Clip->Channels() == 1;
    return VolumeOf(sound) * peak * (isSingle ? std::min(0.6f + 0.5f * std::abs(sound.By->Pan), 1.0f) : 1.0f);
}

/// What would clip turns everything down for a moment, so that all sounds keep their proportions.
void SetGain(float seconds) {
    float peak = 0.0f;
    for (const Sound& sound : TheSounds().Sounds)
        if (sound.Voice) peak += PeakAhead(sound);
    float& gain = TheSounds().Gain;
    gain = std::min(SoundDevice::Gain, gain * (1.0f + Recovery * seconds));
    if (gain * peak > HighestPeak) gain = HighestPeak / peak;
    alListenerf(AL_GAIN, gain);
}

/// So many seconds after the last frame; 0 within one.
void ShareVoices(float seconds = 0.0f) {
    SoundsState& state = TheSounds();
    if (!state.Context) return;
    alDeferUpdatesSOFT();
    int left = SoundDevice::MostVoices;
    for (Sound& sound : state.Sounds) {
        if (sound.Paused || left-- <= 0)
            TakeVoice(sound);
        else if (sound.Voice)
            Tune(sound);
        else
            GiveVoice(sound);
    }
    SetGain(seconds);
    alProcessUpdatesSOFT();
}

/// False at the end.
bool MoveOn(Sound& sound, float seconds) {
    if (sound.Paused || sound.Waits) return true;
    if (sound.Voice) {
        ALint state = AL_STOPPED;
        alGetSourcei(sound.Voice, AL_SOURCE_STATE, &state);
        return state != AL_STOPPED;
    }
    const double length = static_cast<double>(sound.Clip->Length());
    sound.Position += static_cast<double>(seconds * sound.By->Pitch);
    if (sound.Position < length) return true;
    if (!sound.By->Loops || sound.Once || length <= 0.0) return false;
    sound.Position = std::fmod(sound.Position, length);
    return true;
}

template <typename F>
void End(F which) {
    auto& sounds = TheSounds().Sounds;
    for (std::size_t i = 0; i < sounds.size();) {
        if (!which(sounds[i])) {
            ++i;
            continue;
        }
        TakeVoice(sounds[i]);
        sounds.erase(sounds.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

void EndFading() {
    std::erase_if(TheSounds().Fading, [](const FadingVoice& fading) { return fading.Frames == 0; });
    for (FadingVoice& fading : TheSounds().Fading)
        if (--fading.Frames == 0) alDeleteSources(1, &fading.Voice);
}

} // namespace

void SoundDevice::Open(Output output) {
    Close();
    if (output == Output::None) return;
    SoundsState& state = TheSounds();
    const bool memory = output == Output::Memory;
    state.Handle = memory ? alcLoopbackOpenDeviceSOFT(nullptr) : alcOpenDevice(nullptr);
    if (!state.Handle) return;
    std::vector<ALCint> wishes{ALC_HRTF_SOFT, ALC_FALSE};
    if (memory)
        wishes.insert(wishes.end(), {ALC_FREQUENCY, MemoryRate, ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT,
                                     ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT});
    wishes.push_back(0);
    state.Context = alcCreateContext(state.Handle, wishes.data());
    if (!state.Context) return Close();
    alcMakeContextCurrent(state.Context);
    state.Output = output;
    state.Gain = Gain;
}

void SoundDevice::Close() {
    SoundsState& state = TheSounds();
    if (!state.Handle) return;
    for (Sound& sound : state.Sounds) TakeVoice(sound);
    for (const FadingVoice& fading : state.Fading) alDeleteSources(1, &fading.Voice);
    state.Fading.clear();
    for (auto& [clip, buffer] : state.Buffers) Free(buffer);
    state.Buffers.clear();
    alcMakeContextCurrent(nullptr);
    if (state.Context) alcDestroyContext(state.Context);
    alcCloseDevice(state.Handle);
    state.Context = nullptr;
    state.Handle = nullptr;
    state.Output = Output::None;
}

void SoundDevice::Suspend(bool suspended) {
    if (TheSounds().Output != Output::Speaker) return;
    suspended ? alcDevicePauseSOFT(TheSounds().Handle) : alcDeviceResumeSOFT(TheSounds().Handle);
}

void SoundDevice::Frame(float seconds) {
    SoundsState& state = TheSounds();
    End([&](Sound& sound) { return !MoveOn(sound, seconds); });
    if (state.Output == Output::None) return;
    ShareVoices(seconds);
    EndFading();
    ForgetBuffers();
    if (state.Output == Output::Memory) {
        const long count = std::lround(seconds * static_cast<float>(MemoryRate));
        state.Heard.resize(static_cast<std::size_t>(count) * 2);
        alcRenderSamplesSOFT(state.Handle, state.Heard.data(), static_cast<ALCsizei>(count));
        return;
    }
    // A headset that was pulled out, for instance. What played has ended with it.
    ALCint connected = ALC_TRUE;
    alcGetIntegerv(state.Handle, ALC_CONNECTED, 1, &connected);
    if (!connected) Open(Output::Speaker);
}

std::span<const float> SoundDevice::Heard() { return TheSounds().Heard; }

void SoundDevice::Prepare(const ClipPointer& clip) {
    if (TheSounds().Context && IsShort(*clip)) WaveOf(clip);
}

void SoundDevice::Start(const AudioSource& by, const ClipPointer& clip, float volume, bool once) {
    if (!once) End([&](const Sound& sound) { return sound.By == &by && !sound.Once; });
    if (!clip || !by.IsActive()) return;
    Sound sound;
    sound.By = &by;
    sound.Clip = clip;
    sound.Volume = volume;
    sound.Priority = by.Priority;
    sound.Once = once;
    auto& sounds = TheSounds().Sounds;
    const auto place = std::find_if(sounds.begin(), sounds.end(),
                                    [&](const Sound& other) { return other.Priority >= sound.Priority; });
    sounds.insert(place, std::move(sound));
    ShareVoices();
}

void SoundDevice::Stop(const AudioSource& by) {
    End([&](const Sound& sound) { return sound.By == &by; });
}

void SoundDevice::Pause(const AudioSource& by, bool paused) {
    for (Sound& sound : TheSounds().Sounds)
        if (sound.By == &by) sound.Paused = paused;
    ShareVoices();
}

bool SoundDevice::IsPlaying(const AudioSource& by) {
    const auto& sounds = TheSounds().Sounds;
    return std::any_of(sounds.begin(), sounds.end(),
                       [&](const Sound& sound) { return sound.By == &by && !sound.Paused; });
}

const AudioClip* SoundDevice::PausedClip(const AudioSource& by) {
    for (const Sound& sound : TheSounds().Sounds)
        if (sound.By == &by && sound.Paused && !sound.Once) return sound.Clip.get();
    return nullptr;
}

} // namespace engine
