// A sound.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/data/asset.h"

namespace engine::audio {

class Clip final : public Asset {
public:
    // From the bytes of a WAV or OGG file with one or two channels; throws `FormatError` for others. Sounds are decoded
    // here, longer pieces while they play.
    explicit Clip(std::string file);

    // In seconds.
    float Length() const { return float(frames_) / float(rate_); }

protected:
    void Empty() override;

private:
    friend class Voice;

    std::string file_; // of a long piece
    std::vector<std::int16_t> samples_;
    std::int64_t frames_ = 0;
    int rate_ = 0, channels_ = 0;
};

} // namespace engine::audio
