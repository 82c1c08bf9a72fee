// Components by which templates play sounds without any code. Until the game's start has made the sound manager they
// are silent.
#pragma once

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"
#include "game/sound/api/sound_model.h"

namespace sound {

// Plays a random one of its sounds whenever the button on its object is clicked.
class SoundUiButtonClickComponent final : public engine::scene::Component {
public:
    std::vector<SoundModel> sounds;

    void Awake() override;
    static void Describe(auto& type) { type.Field("sounds", &SoundUiButtonClickComponent::sounds); }

private:
    engine::Subscription clicks_;
};

// Plays when a finger turns the toggle on its object, but not when the game does.
class SoundUiToggleClickComponent final : public engine::scene::Component, public engine::ui::IPressReceiver {
public:
    SoundModel sound;

    void OnPointerClick(const engine::ui::PointerEvent& event) override;
    static void Describe(auto& type) { type.Field("sound", &SoundUiToggleClickComponent::sound); }
};

NAMED_ENUM(ObjectEventType, std::int32_t, OnAwake, OnStart, OnDestroy, OnEnable, OnDisable)

// Plays when its object is started, enabled, disabled or destroyed.
class SoundObjectEventComponent final : public engine::scene::Component {
public:
    struct ObjectSound : SoundModel {
        ObjectEventType event = ObjectEventType::OnAwake;
        static void Describe(auto& type) {
            type.template Base<SoundModel>();
            type.Field("event", &ObjectSound::event);
        }
    };
    std::vector<ObjectSound> sounds;

    void Awake() override { PlayAll(ObjectEventType::OnAwake); }
    void Start() override { PlayAll(ObjectEventType::OnStart); }
    void OnDestroy() override { PlayAll(ObjectEventType::OnDestroy); }
    void OnEnable() override { PlayAll(ObjectEventType::OnEnable); }
    void OnDisable() override { PlayAll(ObjectEventType::OnDisable); }
    static void Describe(auto& type) { type.Field("sounds", &SoundObjectEventComponent::sounds); }

private:
    void PlayAll(ObjectEventType event) const;
};

// Plays the sound that a call in a template names: "../Sounds PlaySound coin".
class SoundCallbackEventComponent final : public engine::scene::Component {
public:
    struct SoundCallbackEventComponentData : SoundModel {
        std::string id;
        static void Describe(auto& type) {
            type.template Base<SoundModel>();
            type.Field("id", &SoundCallbackEventComponentData::id);
        }
    };
    std::vector<SoundCallbackEventComponentData> sounds;

    void PlaySound(const std::string& id);
    static void Describe(auto& type) {
        type.Field("sounds", &SoundCallbackEventComponent::sounds);
        type.Operation("PlaySound", &SoundCallbackEventComponent::PlaySound);
    }
};

// Plays at the events of the clips that animate its object, which needs a `helpers.AnimationEventListener`.
class SoundAnimationEventComponent final : public engine::scene::Component {
public:
    struct SoundData : SoundModel {
        // Whether this choice is silence.
        bool is_empty = false;
        static void Describe(auto& type) {
            type.template Base<SoundModel>();
            type.Field("is_empty", &SoundData::is_empty);
        }
    };
    struct SoundEventModel {
        std::string event;
        // A random one of these is played.
        std::vector<SoundData> sounds;
        static void Describe(auto& type) {
            type.Field("event", &SoundEventModel::event);
            type.Field("sounds", &SoundEventModel::sounds);
        }
    };
    std::vector<SoundEventModel> events;

    void OnEnable() override;
    void OnDisable() override { listening_ = {}; }
    static void Describe(auto& type) { type.Field("events", &SoundAnimationEventComponent::events); }

private:
    engine::Subscription listening_;
};

// Loops a main sound, and plays a random one of some others over it now and then.
class BackgroundMusicComponent final : public engine::scene::Component {
public:
    SoundModel main_sound;
    std::vector<SoundModel> random_sounds;
    // The shortest and the longest pause between two of the other sounds, in seconds.
    float min_random_time = 1, max_random_time = 5;

    void Start() override;
    void Update(float seconds) override;
    static void Describe(auto& type) {
        type.Field("main_sound", &BackgroundMusicComponent::main_sound);
        type.Field("random_sounds", &BackgroundMusicComponent::random_sounds);
        type.Field("min_random_time", &BackgroundMusicComponent::min_random_time);
        type.Field("max_random_time", &BackgroundMusicComponent::max_random_time);
    }

private:
    float elapsed_ = 0, until_next_ = 0;
};

} // namespace sound
