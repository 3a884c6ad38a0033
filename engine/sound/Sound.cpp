/*
 * Unpacks Ogg Vorbis held in memory, and hands playing over to `SoundDevice`. A clip keeps the
 * packed bytes and reads only its channels, rate and length when made; each call of `Samples`
 * opens a decoder of its own, so calls share no reading position. A source keeps no play state:
 * the device finds its sounds by the source's address.
 */
#include "engine/sound/Sound.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstdio>
#include <cstring>

#include "base/Errors.h"
#include "engine/platform/Resources.h"
#include "engine/sound/SoundDevice.h"

namespace engine {

namespace {

/// Reads Ogg Vorbis from memory.
class Unpacker {
public:
    // Keeps a reference to `file` and gives the library the address of `_rest`, so the string must
    // outlive this object and the object must not move.
    explicit Unpacker(const std::string& file) : _rest{file, 0} {
        static constexpr ov_callbacks Calls{Read, Seek, nullptr, Tell};
        if (ov_open_callbacks(&_rest, &_ogg, nullptr, 0, Calls) != 0)
            throw base::FormatError("This is no Ogg Vorbis file");
    }
    ~Unpacker() { ov_clear(&_ogg); }
    Unpacker(const Unpacker&) = delete;
    Unpacker& operator=(const Unpacker&) = delete;

    OggVorbis_File* operator->() { return &_ogg; }
    OggVorbis_File& operator*() { return _ogg; }

private:
    struct Source {
        const std::string& File;
        std::size_t At;
    };

    static std::size_t Read(void* to, std::size_t size, std::size_t count, void* from) {
        auto& source = *static_cast<Source*>(from);
        // `Seek` keeps `At` within the file, so the difference cannot wrap. With 10 bytes left and
        // items of 4, all 10 are copied and 2 is returned.
        const std::size_t bytes = std::min(size * count, source.File.size() - source.At);
        std::memcpy(to, source.File.data() + source.At, bytes);
        source.At += bytes;
        return size > 0 ? bytes / size : 0;
    }
    static int Seek(void* from, ogg_int64_t offset, int whence) {
        auto& source = *static_cast<Source*>(from);
        const std::size_t start = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? source.At : source.File.size();
        // Signed, to notice a place before the start. In 100 bytes, -10 from 40 gives 30; the end
        // itself, 100, is allowed.
        const ogg_int64_t at = static_cast<ogg_int64_t>(start) + offset;
        if (at < 0 || at > static_cast<ogg_int64_t>(source.File.size())) return -1;
        source.At = static_cast<std::size_t>(at);
        return 0;
    }
    static long Tell(void* from) { return static_cast<long>(static_cast<Source*>(from)->At); }

    Source _rest;
    OggVorbis_File _ogg{};
};

} // namespace

AudioClip::AudioClip(std::string name, std::string file) : _name(std::move(name)), _file(std::move(file)) {
    Unpacker ogg(_file);
    const vorbis_info& info = *ov_info(&*ogg, -1);
    _channels = info.channels;
    _rate = static_cast<int>(info.rate);
    _length = ov_pcm_total(&*ogg, -1);
    // A rate above zero also keeps `Length` from dividing by zero.
    if (_channels > 2 || _rate <= 0 || _length < 0) throw base::FormatError("A sound has one or two channels");
}

std::shared_ptr<AudioClip> AudioClip::Find(std::string_view path) { return Resources::Load<AudioClip>(path); }

std::vector<std::int16_t> AudioClip::Samples() const {
    std::vector<std::int16_t> samples(static_cast<std::size_t>(_length * _channels));
    Unpacker ogg(_file);
    char* const bytes = reinterpret_cast<char*>(samples.data());
    const std::size_t size = samples.size() * sizeof(std::int16_t);
    std::size_t done = 0;
    while (done < size) {
        // `ov_read` may give less than asked, so the loop goes on from `done`; the limit keeps it
        // inside the buffer.
        const int most = static_cast<int>(std::min<std::size_t>(size - done, 65'536));
        const long read = ov_read(&*ogg, bytes + done, most, 0, 2, 1, nullptr);
        // A damaged stretch is left out; what is missing at the end stays silent.
        if (read == OV_HOLE) continue;
        if (read <= 0) break;
        done += static_cast<std::size_t>(read);
    }
    return samples;
}

void AudioSource::Play() {
    // `PausedClip` is null when nothing is paused, which would equal a missing `Clip`; hence the
    // first test.
    if (Clip && SoundDevice::PausedClip(*this) == Clip.get()) return Resume();
    SoundDevice::Start(*this, Clip, 1.0f, false);
}

void AudioSource::PlayOnce(const std::shared_ptr<AudioClip>& clip, float volume) {
    SoundDevice::Start(*this, clip, volume, true);
}

void AudioSource::Stop() { SoundDevice::Stop(*this); }
void AudioSource::Pause() { SoundDevice::Pause(*this, true); }
void AudioSource::Resume() { SoundDevice::Pause(*this, false); }
bool AudioSource::IsPlaying() const { return SoundDevice::IsPlaying(*this); }
// Ends what `PlayOnce` started too: the device reads this source through a bare pointer while its
// sounds last.
void AudioSource::OnDisabled() { Stop(); }

} // namespace engine
