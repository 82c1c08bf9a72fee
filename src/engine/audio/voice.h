// One clip that is playing.
#pragma once

#include <AL/al.h>

#include <optional>

#include "engine/audio/decoder.h"
#include "engine/audio/source.h"

namespace engine::audio {

class Voice {
public:
    explicit Voice(std::shared_ptr<Clip> clip);
    ~Voice();
    Voice(const Voice&) = delete;

    // Takes over what the source says. False when the clip has played to its end.
    bool Update(const Source& source, Vector3 listener);

private:
    void Fill(ALuint buffer, const std::vector<std::int16_t>& samples) const;
    bool GoOn(bool loops);

    std::shared_ptr<Clip> clip_;
    ALuint source_ = 0;
    std::vector<ALuint> buffers_;
    std::optional<Decoder> decoder_; // of a piece that is decoded as it plays
};

} // namespace engine::audio
