// Plays clips by name.
#pragma once

#include "engine/animation/clip.h"
#include "engine/base/event.h"
#include "engine/scene/component.h"

namespace engine::animation {

// Every clip stops when the object goes to sleep.
class ClipPlayer final : public scene::Component {
public:
    std::vector<std::shared_ptr<Clip>> clips;
    // The first clip, whenever the object wakes.
    bool plays_when_enabled = false;
    // A clip that is stopped before its end puts back what it moved.
    bool puts_back = false;

    // Takes the place of one of the same name.
    void Add(std::shared_ptr<Clip> clip);
    // In place of what is playing. False, and nothing happens, when the player sleeps or has no such clip.
    bool Play(const std::string& name);
    void Stop();
    bool IsPlaying() const { return playing_ != nullptr; }
    // Nothing is playing any more, for whatever reason.
    Event<> Stopped;

    void OnEnable() override;
    void OnDisable() override { Stop(); }

    static void Describe(auto& type) {
        type.Field("clips", &ClipPlayer::clips);
        type.Field("plays_when_enabled", &ClipPlayer::plays_when_enabled);
        type.Field("puts_back", &ClipPlayer::puts_back);
        type.Operation("Play", &ClipPlayer::Play);
        type.Operation("Stop", &ClipPlayer::Stop);
    }

private:
    struct Playing {
        std::shared_ptr<Clip> clip;
        Pose pose;
        float time = 0;
    };
    bool Advance(Playing& playing, float seconds);

    std::shared_ptr<Playing> playing_;
};

} // namespace engine::animation
