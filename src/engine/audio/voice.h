// One clip that is playing.
#pragma once

#include <AL/al.h>

#include <optional>

#include "engine/audio/decoder.h"
#include "engine/audio/source.h"

namespace engine::audio {

class Voice {
public:
    // A voice that nobody hears only counts its seconds.
    enum class Heard { No, Yes };
    Voice(std::shared_ptr<Clip> clip, Heard heard);
    ~Voice();
    Voice(const Voice&) = delete;

    // Applies the settings of the source. False when the clip has played to its end.
    bool Update(const Source& source, Vector3 listener, float seconds);

private:
    void Fill(ALuint buffer, const std::vector<std::int16_t>& samples) const;
    bool GoOn(bool loops);

    std::shared_ptr<Clip> clip_;
    float unheard_seconds_ = 0;
    ALuint source_ = 0; // none when nobody hears it
    std::vector<ALuint> buffers_;
    std::optional<Decoder> decoder_; // of a piece that is decoded as it plays
};

} // namespace engine::audio
