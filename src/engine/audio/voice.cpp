/*
 * Plays one clip through an OpenAL source, or only counts its time when nobody hears it. The
 * constructor loads a clip without a file into a single buffer, and queues the first pieces of any
 * other from a decoder. Nothing sounds until the first `Update`, which has to be called
 * repeatedly: it applies the settings, starts the source, refills the queue through `GoOn` and
 * reports the end.
 */
#include "engine/audio/voice.h"

#include <AL/alext.h>

#include "engine/scene/scene_object.h"

namespace engine::audio {

// A second of a long piece lies ready, so that a slow frame is not heard.
static constexpr int buffers_ahead = 4;
static constexpr float buffer_seconds = 0.25f;

Voice::Voice(std::shared_ptr<Clip> clip, Heard heard) : clip_(std::move(clip)) {
    // `source_` stays 0, by which `Update` and the destructor know that there is nothing in OpenAL
    // to touch.
    if (heard == Heard::No) return;
    alGenSources(1, &source_);
    // Left stays left and right stays right, as they were recorded.
    alSourcei(source_, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
    if (clip_->file_.empty()) {
        buffers_.resize(1);
        alGenBuffers(1, buffers_.data());
        Fill(buffers_[0], clip_->samples_);
        alSourcei(source_, AL_BUFFER, ALint(buffers_[0]));
    } else {
        decoder_.emplace(clip_->file_);
        buffers_.resize(buffers_ahead);
        alGenBuffers(buffers_ahead, buffers_.data());
        for (const ALuint buffer : buffers_) {
            Fill(buffer, decoder_->Read(std::int64_t(float(clip_->rate_) * buffer_seconds)));
            alSourceQueueBuffers(source_, 1, &buffer);
        }
    }
}

Voice::~Voice() {
    if (!source_) return;
    // The source goes first, since OpenAL refuses to delete buffers that are still attached to
    // one.
    alDeleteSources(1, &source_);
    alDeleteBuffers(ALsizei(buffers_.size()), buffers_.data());
}

void Voice::Fill(ALuint buffer, const std::vector<std::int16_t>& samples) const {
    alBufferData(buffer, clip_->channels_ == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 ALsizei(samples.size() * sizeof(samples[0])), clip_->rate_);
}

bool Voice::Update(const Source& source, Vector3 listener, float seconds) {
    if (clip_->IsDead()) return false;
    if (!source_) {
        unheard_seconds_ += seconds;
        // Keeps the remainder: in a looping clip of 2 seconds, 1.9 + 0.3 becomes 0.2.
        if (source.loops) unheard_seconds_ = std::fmod(unheard_seconds_, clip_->Length());
        return unheard_seconds_ < clip_->Length();
    }
    alSourcef(source_, AL_GAIN, std::clamp(source.volume, 0.f, 1.f) * source.group.Gain());
    // OpenAL's listener is taken as the origin, so the position set below is the offset from ours.
    alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(source_, AL_ROLLOFF_FACTOR, source.is_positional ? 1 : 0);
    if (source.is_positional) {
        const Vector3 place = source.GetObject().Position() - listener;
        alSource3f(source_, AL_POSITION, place.x, place.y, 0);
        alSourcef(source_, AL_REFERENCE_DISTANCE, source.minimum_distance);
        alSourcef(source_, AL_MAX_DISTANCE, source.maximum_distance);
    }
    if (decoder_) return GoOn(source.loops);
    // Only for the single buffer. A looping source never marks queued buffers as processed, so
    // `GoOn` would get none back.
    alSourcei(source_, AL_LOOPING, source.loops);
    ALint state = AL_INITIAL;
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    if (state == AL_INITIAL) alSourcePlay(source_);
    // `state` was read before the start, so a new source still counts as playing here.
    return state != AL_STOPPED;
}

bool Voice::GoOn(bool loops) {
    ALint used = 0, queued = 0, state = AL_INITIAL;
    alGetSourcei(source_, AL_BUFFERS_PROCESSED, &used);
    for (; used > 0; --used) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(source_, 1, &buffer);
        // At 44100 frames a second this is 11025 frames.
        const auto frames = std::int64_t(float(clip_->rate_) * buffer_seconds);
        auto samples = decoder_->Read(frames);
        if (samples.empty() && loops) {
            decoder_->StartOver();
            samples = decoder_->Read(frames);
        }
        // At the end of the piece the buffer stays out of the queue, which so runs empty and ends
        // the voice.
        if (samples.empty()) continue;
        Fill(buffer, samples);
        alSourceQueueBuffers(source_, 1, &buffer);
    }
    alGetSourcei(source_, AL_BUFFERS_QUEUED, &queued);
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    // It also stops when frames came too slowly for it.
    if (state != AL_PLAYING && queued > 0) alSourcePlay(source_);
    return queued > 0;
}

} // namespace engine::audio
