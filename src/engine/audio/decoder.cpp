/*
 * Lets libsndfile read from memory: the callbacks treat `file_` as the file and `place_` as the
 * position in it. The open sound keeps the decoder's address for them, so the decoder must stay
 * where it is.
 */
#include "engine/audio/decoder.h"

namespace engine::audio {

Decoder::Decoder(std::string_view file) : file_(file) {
    static SF_VIRTUAL_IO memory = {
        .get_filelen = [](void* self) { return sf_count_t(static_cast<Decoder*>(self)->file_.size()); },
        .seek =
            [](sf_count_t offset, int from, void* self) {
                auto& decoder = *static_cast<Decoder*>(self);
                const auto size = sf_count_t(decoder.file_.size());
                const sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? decoder.place_ : size;
                // Kept within the file, because `copy` below throws for a position past the end.
                // In 100 bytes, 20 past the end becomes 100.
                return decoder.place_ = std::clamp<sf_count_t>(start + offset, 0, size);
            },
        .read =
            [](void* to, sf_count_t count, void* self) {
                auto& decoder = *static_cast<Decoder*>(self);
                const auto copied =
                    decoder.file_.copy(static_cast<char*>(to), std::size_t(count), std::size_t(decoder.place_));
                decoder.place_ += sf_count_t(copied);
                return sf_count_t(copied);
            },
        .write = [](const void*, sf_count_t, void*) -> sf_count_t { return 0; },
        .tell = [](void* self) { return static_cast<Decoder*>(self)->place_; },
    };
    // The callbacks already run during this call, so `file_` and `place_` must be set before it.
    sound_ = sf_open_virtual(&memory, SFM_READ, &format_, this);
}

Decoder::~Decoder() {
    if (sound_) sf_close(sound_);
}

std::vector<std::int16_t> Decoder::Read(std::int64_t frames) {
    std::vector<std::int16_t> samples(std::size_t(frames * Channels()));
    // The library counts frames, the vector samples: 100 stereo frames are 200 samples.
    samples.resize(std::size_t(sf_readf_short(sound_, samples.data(), frames) * Channels()));
    return samples;
}

} // namespace engine::audio
