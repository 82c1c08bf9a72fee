// Something in the world that makes a sound.
#pragma once

#include "engine/audio/clip.h"
#include "engine/audio/mixer.h"
#include "engine/scene/component.h"

namespace engine::audio {

class Voice;

// Plays a clip. Stops when its object is deactivated.
class Source final : public scene::Component {
public:
    float volume = 1; // from 0 to 1
    bool loops = false;
    MixerGroup group;
    bool plays_when_enabled = false;
    // Whether the volume depends on the distance to the listener: full up to `minimum_distance`, silent from
    // `maximum_distance` on. Only for clips with one channel.
    bool is_positional = false;
    float minimum_distance = 1, maximum_distance = 500;

    const std::shared_ptr<Clip>& GetClip() const { return clip_; }
    // Also stops the clip that is playing.
    void SetClip(std::shared_ptr<Clip> clip);
    // Plays the clip from its beginning. Does nothing without a clip, or while the source is inactive.
    void Play();
    void Stop();
    bool IsPlaying() const { return voice_ != nullptr; }

    Source();
    ~Source() override;
    void OnEnable() override;
    void OnDisable() override { Stop(); }

    static void Describe(auto& type) {
        type.Field("clip", &Source::clip_);
        type.Field("volume", &Source::volume);
        type.Field("loops", &Source::loops);
        type.Field("group", &Source::group);
        type.Field("plays_when_enabled", &Source::plays_when_enabled);
        type.Field("is_positional", &Source::is_positional);
        type.Field("minimum_distance", &Source::minimum_distance);
        type.Field("maximum_distance", &Source::maximum_distance);
        type.Operation("Play", &Source::Play);
        type.Operation("Stop", &Source::Stop);
    }

private:
    friend class Output;
    std::shared_ptr<Clip> clip_;
    std::unique_ptr<Voice> voice_;
};

// The place from which positional sources are heard. Without a listener that is the middle of the world.
class Listener final : public scene::Component {
public:
    void OnEnable() override;
};

} // namespace engine::audio
