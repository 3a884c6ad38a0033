/*
 * Encodes a sine wave in memory. Samples pass through the Vorbis encoder as blocks, then as
 * packets into one Ogg stream, whose finished pages are appended to the string that is returned.
 */
#pragma once

#include <vorbis/vorbisenc.h>

#include <cmath>
#include <string>

/// An Ogg Vorbis file with a steady tone at half of full strength, 44,100 times a second. With two channels it is on
/// the left one alone.
inline std::string Tone(int samples, float hertz, int channels = 1) {
    vorbis_info info;
    vorbis_info_init(&info);
    vorbis_encode_init_vbr(&info, channels, 44'100, 0.5f);
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state encoder;
    vorbis_analysis_init(&encoder, &info);
    vorbis_block block;
    vorbis_block_init(&encoder, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);

    std::string file;
    ogg_page page;
    // Flushing gives out a page even if it is not full; pageout waits until enough has gathered.
    const auto write = [&](auto next) {
        while (next(&stream, &page)) {
            file.append(reinterpret_cast<const char*>(page.header), static_cast<std::size_t>(page.header_len));
            file.append(reinterpret_cast<const char*>(page.body), static_cast<std::size_t>(page.body_len));
        }
    };
    ogg_packet packets[3];
    vorbis_analysis_headerout(&encoder, &comment, &packets[0], &packets[1], &packets[2]);
    for (ogg_packet& packet : packets) ogg_stream_packetin(&stream, &packet);
    // Flushed so that the sound begins on a fresh page, as Vorbis in Ogg demands.
    write(ogg_stream_flush);

    // The encoder must be told of the end once, by a count of 0. For 2048 samples the passes bring
    // 1024, 1024 and 0; for 1500 they bring 1024 and 476, and the extra call below tells it.
    for (int from = 0; from <= samples; from += 1024) {
        const int count = std::min(1024, samples - from);
        if (count > 0) {
            float** const wave = vorbis_analysis_buffer(&encoder, count);
            // The angle follows the sample's place in the whole tone, so the wave does not jump
            // between portions.
            for (int channel = 0; channel < channels; ++channel)
                for (int i = 0; i < count; ++i)
                    wave[channel][i] =
                        channel == 0 ? 0.5f * std::sin(static_cast<float>(from + i) * hertz * 6.2831853f / 44'100.0f)
                                     : 0.0f;
        }
        vorbis_analysis_wrote(&encoder, count);
        if (count < 1024 && count > 0) vorbis_analysis_wrote(&encoder, 0);
        while (vorbis_analysis_blockout(&encoder, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&encoder, &packet);)
                ogg_stream_packetin(&stream, &packet);
        }
        write(ogg_stream_pageout);
    }
    write(ogg_stream_flush);

    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&encoder);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return file;
}
