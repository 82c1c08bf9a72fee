/*
 * Writes a recording as bytes in memory, in one of two formats. EncodeWave puts down the header
 * and 16-bit samples by itself. EncodeVorbis feeds the recording in portions to a VorbisWriter,
 * which passes blocks from libvorbis to libogg and gathers the finished pages in `file`; a last
 * empty portion closes the stream.
 */
#include <vorbis/vorbisenc.h>

#include "tools/build_content/sounds/recording.h"

namespace build_content {

// Needs at least one channel, and channels of equal length, since the first one gives the number
// of frames.
std::string EncodeWave(const Recording& recording) {
    const std::size_t channels = recording.channels.size(), frames = recording.channels[0].size();
    const std::size_t frame_size = 2 * channels;
    std::string file;
    const auto add = [&file](std::size_t number, int bytes) {
        // The lowest byte goes first, as WAV wants it: 44100 in four bytes is 44 AC 00 00.
        for (int i = 0; i < bytes; ++i) file += char(number >> 8 * i);
    };
    file += "RIFF";
    // The 36 bytes are the rest of the header after this number: 4 for "WAVE", 24 for the
    // description and 8 for the start of the data.
    add(36 + frames * frame_size, 4);
    file += "WAVEfmt ";
    add(16, 4); // the size of this description
    add(1, 2);  // plain samples
    add(channels, 2);
    add(Recording::rate, 4);
    add(Recording::rate * frame_size, 4);
    add(frame_size, 2);
    add(16, 2); // bits a sample
    file += "data";
    add(frames * frame_size, 4);
    // The channels alternate within a frame. A negative sample wraps around in the cast, and its
    // two lowest bytes are the right 16-bit number: -0.5 becomes -16384, written as 00 C0.
    for (std::size_t i = 0; i < frames; ++i)
        for (const auto& samples : recording.channels) add(std::size_t(std::lround(samples[i] * 32767)), 2);
    return file;
}

namespace {

// The library that plays these files could write them, too, but gives each a random number.
class VorbisWriter {
public:
    explicit VorbisWriter(int channels) {
        constexpr float quality = 0.3f;
        vorbis_info_init(&format_);
        vorbis_encode_init_vbr(&format_, channels, Recording::rate, quality);
        vorbis_analysis_init(&encoder_, &format_);
        vorbis_block_init(&encoder_, &block_);
        // The stream gets a fixed serial number; with a random one the same recording would give
        // different bytes.
        ogg_stream_init(&stream_, 1);

        vorbis_comment no_comment{};
        ogg_packet headers[3];
        vorbis_analysis_headerout(&encoder_, &no_comment, &headers[0], &headers[1], &headers[2]);
        for (ogg_packet& header : headers) ogg_stream_packetin(&stream_, &header);
        // A flush also gives out pages that are not full. Ogg Vorbis needs this here, as the sound
        // must begin on a new page after the headers.
        TakePages(ogg_stream_flush);
    }
    // Cleared in the reverse order of the constructor, since the block refers to the encoder and
    // the encoder to the format.
    ~VorbisWriter() {
        ogg_stream_clear(&stream_);
        vorbis_block_clear(&block_);
        vorbis_dsp_clear(&encoder_);
        vorbis_info_clear(&format_);
    }
    // A copy would share the library's memory and clear it a second time.
    VorbisWriter(const VorbisWriter&) = delete;

    // No frames end the file.
    void Write(const Recording& recording, std::size_t first, std::size_t frames) {
        float** room = vorbis_analysis_buffer(&encoder_, int(frames));
        for (const auto& samples : recording.channels) std::copy_n(samples.data() + first, frames, *room++);
        // Zero frames tell the encoder that the sound is over, so that it gives out what it still
        // holds.
        vorbis_analysis_wrote(&encoder_, int(frames));
        while (vorbis_analysis_blockout(&encoder_, &block_) == 1) {
            ogg_packet packet;
            vorbis_analysis(&block_, &packet);
            ogg_stream_packetin(&stream_, &packet);
        }
        // Pages come out when they are full, or when the last packet has arrived.
        TakePages(ogg_stream_pageout);
    }

    std::string file;

private:
    void TakePages(int (*next)(ogg_stream_state*, ogg_page*)) {
        for (ogg_page page; next(&stream_, &page);) {
            file.append(page.header, page.header + page.header_len);
            file.append(page.body, page.body + page.body_len);
        }
    }

    vorbis_info format_;
    vorbis_dsp_state encoder_;
    vorbis_block block_;
    ogg_stream_state stream_;
};

} // namespace

std::string EncodeVorbis(const Recording& recording) {
    constexpr std::size_t portion = 4096;
    const std::size_t frames = recording.channels[0].size();
    VorbisWriter writer(int(recording.channels.size()));
    for (std::size_t first = 0; first < frames; first += portion)
        writer.Write(recording, first, std::min(portion, frames - first));
    // Without this the end of the sound would stay in the encoder.
    writer.Write(recording, 0, 0);
    return std::move(writer.file);
}

} // namespace build_content
