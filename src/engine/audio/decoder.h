// Reads the samples of a sound file that is in memory.
#pragma once

#include <sndfile.h>

#include <span>
#include <string_view>
#include <vector>

namespace engine::audio {

class Decoder {
public:
    // The bytes of the file must outlive the decoder.
    explicit Decoder(std::string_view file);
    ~Decoder();
    Decoder(const Decoder&) = delete;

    // False when the file can't be read.
    explicit operator bool() const { return sound_ != nullptr; }
    std::int64_t Frames() const { return format_.frames; }
    int Rate() const { return format_.samplerate; }
    int Channels() const { return format_.channels; }
    std::string Error() const { return sf_strerror(sound_); }

    // The next samples: so many frames, or fewer at the end of the file.
    std::vector<std::int16_t> Read(std::int64_t frames);
    void StartOver() { sf_seek(sound_, 0, SEEK_SET); }

private:
    std::string_view file_;
    sf_count_t place_ = 0;
    SF_INFO format_{};
    SNDFILE* sound_ = nullptr;
};

} // namespace engine::audio
