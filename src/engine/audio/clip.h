// A sound or a piece of music, ready to be played.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/data/asset.h"

namespace engine::audio {

class Clip final : public Asset {
public:
    // `file` holds the bytes of a WAV or OGG file with one or two channels; anything else throws `FormatError`. Short
    // sounds are decoded here, longer pieces while they play.
    explicit Clip(std::string file);
    // The same, read when it is first played or asked for its length: most sounds are never heard in a run of the
    // program. One that can't be read then is logged and stays silent.
    explicit Clip(std::function<std::string()> read_file) : read_file_(std::move(read_file)) {}

    // In seconds.
    float Length();

protected:
    void Empty() override;

private:
    friend class Voice;
    void Read(std::string file);

    std::function<std::string()> read_file_; // until it has been read
    std::string file_;                       // of a long piece
    std::vector<std::int16_t> samples_;
    std::int64_t frames_ = 0;
    int rate_ = 1, channels_ = 0;
};

} // namespace engine::audio
