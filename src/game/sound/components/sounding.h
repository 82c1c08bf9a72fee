// Let templates make sounds without any code. Until the game's start has made the sound manager they are silent.
#pragma once

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"
#include "game/sound/api/sound_model.h"

namespace sound {

// One of its sounds, by chance, whenever the button of its object is clicked.
class SoundUiButtonClickComponent final : public engine::scene::Component {
public:
    std::vector<SoundModel> sounds;

    void Awake() override;
    static void Describe(auto& type) { type.Field("sounds", &SoundUiButtonClickComponent::sounds); }

private:
    engine::Subscription clicks_;
};

// When a finger turns the toggle of its object, and not when the game does.
class SoundUiToggleClickComponent final : public engine::scene::Component, public engine::ui::IPressReceiver {
public:
    SoundModel sound;

    void OnPointerClick(const engine::ui::PointerEvent& event) override;
    static void Describe(auto& type) { type.Field("sound", &SoundUiToggleClickComponent::sound); }
};

NAMED_ENUM(ObjectEventType, std::int32_t, OnAwake, OnStart, OnDestroy, OnEnable, OnDisable)

// At moments in the life of its object.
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

// When a call names them: "../Sounds PlaySound coin".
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

// At the events of the clips that animate its object, which needs a `helpers.AnimationEventListener`.
class SoundAnimationEventComponent final : public engine::scene::Component {
public:
    struct SoundData : SoundModel {
        // Silence, as one of the choices.
        bool is_empty = false;
        static void Describe(auto& type) {
            type.template Base<SoundModel>();
            type.Field("is_empty", &SoundData::is_empty);
        }
    };
    struct SoundEventModel {
        std::string event;
        // One of them, by chance.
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

// A main sound, and now and then one of some others over it.
class BackgroundMusicComponent final : public engine::scene::Component {
public:
    SoundModel main_sound;
    std::vector<SoundModel> random_sounds;
    // The seconds of quiet between them.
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
