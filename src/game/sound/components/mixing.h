// Components by which templates change the mixer without any code.
#pragma once

#include "engine/animation/tween.h"

namespace sound {

// As `t` goes from 0 to 1, one exposed parameter goes from on to off and the other from off to on.
class BlendAudioMixersComponent final : public engine::scene::Component {
public:
    std::string parameter_a, parameter_b;
    float t = 0;

    void Update(float seconds) override;
    static void Describe(auto& type) {
        type.Field("parameter_a", &BlendAudioMixersComponent::parameter_a);
        type.Field("parameter_b", &BlendAudioMixersComponent::parameter_b);
        type.Field("t", &BlendAudioMixersComponent::t);
    }

private:
    std::optional<float> applied_;
};

// Applies one snapshot of the mixer while the component is enabled, and another one afterwards.
class SnapshotReplacerComponent final : public engine::scene::Component {
public:
    std::string replace, revert;
    float replace_time = 0.5f, revert_time = 0.5f;

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(auto& type) {
        type.Field("replace", &SnapshotReplacerComponent::replace);
        type.Field("revert", &SnapshotReplacerComponent::revert);
        type.Field("replace_time", &SnapshotReplacerComponent::replace_time);
        type.Field("revert_time", &SnapshotReplacerComponent::revert_time);
    }
};

// Lowers the music while its window is open, so that the window's sounds are heard. Does nothing when sounds are off.
class WindowBackgroundMusicMuteComponent final : public engine::scene::Component {
public:
    std::string parameter;
    float target_value = 0, default_value = 0, fade_time = 0;
    // Whether the music comes back after a number of seconds, even while the window is open.
    bool disable_by_time = false;
    float disable_time = 0;

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(auto& type) {
        type.Field("parameter", &WindowBackgroundMusicMuteComponent::parameter);
        type.Field("target_value", &WindowBackgroundMusicMuteComponent::target_value);
        type.Field("default_value", &WindowBackgroundMusicMuteComponent::default_value);
        type.Field("fade_time", &WindowBackgroundMusicMuteComponent::fade_time);
        type.Field("disable_by_time", &WindowBackgroundMusicMuteComponent::disable_by_time);
        type.Field("disable_time", &WindowBackgroundMusicMuteComponent::disable_time);
    }

private:
    engine::Routine RestoreLater();
    void Restore();
    void FadeTo(float value);

    bool has_lowered_ = false;
    engine::animation::Tween fade_;
};

} // namespace sound
