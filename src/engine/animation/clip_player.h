// Plays clips by name.
#pragma once

#include "engine/animation/clip.h"
#include "engine/base/event.h"
#include "engine/scene/component.h"

namespace engine::animation {

// Plays one clip at a time, which stops when the object is deactivated.
class ClipPlayer final : public scene::Component {
public:
    std::vector<std::shared_ptr<Clip>> clips;
    // Plays the first clip whenever the object is activated.
    bool plays_when_enabled = false;
    // Whether a clip that is stopped before its end restores what it has changed.
    bool puts_back = false;

    // Adds a clip, which replaces one of the same name.
    void Add(std::shared_ptr<Clip> clip);
    // Plays a clip instead of the present one. Returns false, and changes nothing, when there is no such clip or the
    // player is inactive.
    bool Play(const std::string& name);
    void Stop();
    bool IsPlaying() const { return playing_ != nullptr; }
    // Raised when a clip has ended or was stopped.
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
