// Mixes what all sources of a world play: `world.Part<Output>()`.
#pragma once

#include <AL/alc.h>

#include <future>
#include <span>

#include "engine/audio/source.h"
#include "engine/scene/world.h"

namespace engine::audio {

// Whether the device has a sound card. Without one a sound server may still play on another device.
bool HasSoundCard();

// While there are no speakers, sounds advance with the frames, and are mixed only if a test listens.
class Output {
public:
    explicit Output(scene::World& world);
    ~Output();

    // How much louder everything is played. Set it before the first sound. A limiter takes down what would then be too
    // loud.
    float gain = 1;

    // Opens the speakers on another thread. Sounds that begin earlier are heard from then on, from their start. The
    // same happens whenever the speakers are lost.
    void UseSpeakers();

    // Mixes the sounds that begin from now on, for `Heard`.
    void Listen() { is_listened_to_ = true; }
    // The samples of the last frame from -1 to 1, left and right in turn. Empty while the speakers play.
    std::span<const float> Heard() const { return heard_; }
    static constexpr int rate = 44100;

private:
    friend class Source;
    friend class Listener;
    bool AreSpeakersComing() const;
    void Open();
    void Close();
    void ReplaceLostSpeakers(float seconds);
    void Start(Source& source);
    void Update(float seconds);
    void PauseWithTheFrames();

    scene::World& world_;
    std::future<ALCdevice*> speakers_;
    bool has_speakers_ = false, are_lost_ = false, is_listened_to_ = false;
    float seconds_to_next_try_ = 0;
    ALCdevice* device_ = nullptr;
    ALCcontext* context_ = nullptr;
    std::vector<Ref<Source>> playing_;
    Ref<Listener> listener_;
    std::vector<float> heard_;
    float owed_frames_ = 0;
    Subscriptions subscriptions_;
};

} // namespace engine::audio
