// A sound, as a WAV or OGG file has it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/asset.h"

namespace engine::audio {

class Clip final : public Asset {
public:
    // Sounds are decoded here, longer pieces while they play. False, with a log line, when the file is neither WAV nor
    // OGG, or has more than two channels.
    bool Load(std::string file);

    float Length() const { return rate_ ? float(frames_) / float(rate_) : 0; }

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
