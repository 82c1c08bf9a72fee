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

// Until the speakers are in use, and wherever there are none, sound keeps the pace of the frames. It is only mixed then
// when a test listens.
class Output {
public:
    explicit Output(scene::World& world);
    ~Output();

    // Opens them on another thread. Sounds that begin before they are open are heard from then on, from their start.
    void UseSpeakers();

    // To the sounds that begin from now on.
    void Listen() { is_listened_to_ = true; }
    // What was mixed in the last frame, left and right in turn, from -1 to 1. Nothing when the speakers play.
    std::span<const float> Heard() const { return heard_; }
    static constexpr int rate = 44100;

private:
    friend class Source;
    friend class Listener;
    bool AreSpeakersComing() const;
    void Open();
    void Start(Source& source);
    void Update(float seconds);
    void PauseWithTheFrames();

    scene::World& world_;
    std::future<ALCdevice*> speakers_;
    bool has_speakers_ = false, is_listened_to_ = false;
    ALCdevice* device_ = nullptr;
    ALCcontext* context_ = nullptr;
    std::vector<Ref<Source>> playing_;
    Ref<Listener> listener_;
    std::vector<float> heard_;
    float owed_frames_ = 0;
    Subscriptions subscriptions_;
};

} // namespace engine::audio
