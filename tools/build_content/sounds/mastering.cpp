/*
 * Brings a performed recording to its final length and loudness. Master treats the two kinds
 * differently: music has its tail laid over its beginning, an effect is mixed to one channel and
 * faded. Loudness is measured after that, on the samples that will be heard, and one gain then
 * applies to all channels.
 */
#include "tools/build_content/sounds/recording.h"

namespace build_content {
namespace {

using Samples = std::vector<float>;

void FadeOut(std::span<float> samples) {
    for (std::size_t i = 0; i < samples.size(); ++i) {
        // Falls with the square and reaches exactly 0 at the last sample: four samples are
        // multiplied by 0.5625, 0.25, 0.0625 and 0.
        const float left = 1 - float(i + 1) / float(samples.size());
        samples[i] *= left * left;
    }
}

// What still rings at the end is heard at the beginning, as it would be if the players went on.
void JoinEnds(Samples& samples, std::size_t length) {
    // Only the second half of the tail is faded, so the notes ring naturally before that. The
    // recording must be at least `length` long.
    FadeOut(std::span(samples).last((samples.size() - length) / 2));
    for (std::size_t i = length; i < samples.size(); ++i) samples[i % length] += samples[i];
    samples.resize(length);
}

Samples Effect(const Recording& stereo) {
    Samples samples = stereo.channels[0];
    // The sum is not halved, because Master sets the level afterwards.
    for (std::size_t i = 0; i < samples.size(); ++i) samples[i] += stereo.channels[1][i];
    FadeOut(std::span(samples).last(samples.size() / 2));
    return samples;
}

// The root of the mean square, in the loudest fifth of a second.
float Loudness(const Recording& recording) {
    constexpr std::size_t window = Recording::rate / 5;
    double sum = 0, most = 0;
    for (std::size_t i = 0; i < recording.channels[0].size(); ++i) {
        // A running sum: each new square is added and the one that leaves the window of 8820
        // samples is taken away. A sound shorter than the window is still divided by its full
        // length and so counts as quieter.
        for (const Samples& samples : recording.channels)
            sum += std::pow(samples[i], 2) - (i < window ? 0 : std::pow(samples[i - window], 2));
        most = std::max(most, sum);
    }
    return float(std::sqrt(most / double(window * recording.channels.size())));
}

} // namespace

Recording Master(Recording recording, const Score& score) {
    if (score.loops)
        for (Samples& samples : recording.channels)
            JoinEnds(samples, std::size_t(std::lround(score.seconds * Recording::rate)));
    else
        recording.channels = {Effect(recording)};

    const float loudness = Loudness(recording);
    if (loudness < 1e-6f) throw Refusal("nothing is heard: are the notes beyond the instrument?");
    // From decibels to a factor: -20 asks for 0.1, and a recording measured at 0.05 is doubled.
    const float gain = std::pow(10.f, score.loudness / 20) / loudness;
    for (Samples& samples : recording.channels)
        for (float& sample : samples)
            if (std::abs(sample *= gain) > 0.9f) throw Refusal("it would crackle at this loudness");
    return recording;
}

} // namespace build_content
