/*
 * Keeps a short sound as decoded samples and a longer one as the bytes of its file. When reading
 * was put off, Length does it, so the frames and the rate are real only after that call.
 */
#include "engine/audio/clip.h"

#include "engine/audio/decoder.h"
#include "engine/base/errors.h"
#include "engine/base/log.h"

namespace engine::audio {

// Seconds of sound that are kept decoded; a longer piece would fill the memory.
static constexpr int longest_decoded = 10;

Clip::Clip(std::string file) { Read(std::move(file)); }

float Clip::Length() {
    // Taken out before it is called, so a failing file is tried once; its length is then 0 frames
    // / 1 = 0.
    if (const auto read_file = std::exchange(read_file_, nullptr)) try {
            Read(read_file());
        } catch (const FormatError& error) {
            LogError("audio.Clip", name + ": " + error.what());
        }
    return float(frames_) / float(rate_);
}

void Clip::Read(std::string file) {
    Decoder decoder(file);
    if (!decoder) throw FormatError("no sound that can be played: " + decoder.Error());
    if (decoder.Channels() > 2 || decoder.Frames() <= 0) throw FormatError("a sound has one or two channels");
    frames_ = decoder.Frames();
    rate_ = decoder.Rate();
    channels_ = decoder.Channels();
    // At a rate of 44100 the limit is 441000 frames.
    if (frames_ <= std::int64_t(rate_) * longest_decoded)
        samples_ = decoder.Read(frames_);
    else
        file_ = std::move(file);
}

void Clip::Empty() {
    read_file_ = nullptr;
    samples_.clear();
    file_.clear();
    frames_ = 0;
}

} // namespace engine::audio
