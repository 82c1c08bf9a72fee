#include "game/sound/components/mixing.h"

#include "game/sound/sound_manager.h"

namespace sound {

void BlendAudioMixersComponent::Update(float) {
    ISoundManager* const sound = SoundManager::instance;
    if (!sound || std::exchange(applied_, t) == t) return;
    const float part = std::clamp(t, 0.f, 1.f);
    for (const auto& [name, low, high] : sound->GetAvailableExposedParameters()) {
        if (name == parameter_a) sound->SetValue(name, high - (high - low) * part);
        if (name == parameter_b) sound->SetValue(name, low + (high - low) * part);
    }
}

void SnapshotReplacerComponent::OnEnable() {
    if (SoundManager::instance) SoundManager::instance->TransitionToSnapshot(replace, replace_time);
}

void SnapshotReplacerComponent::OnDisable() {
    if (SoundManager::instance) SoundManager::instance->TransitionToSnapshot(revert, revert_time);
}

void WindowBackgroundMusicMuteComponent::OnEnable() {
    if (!SoundManager::instance || !SoundManager::instance->IsSoundsEnabled()) return;
    has_lowered_ = true;
    FadeTo(target_value);
    if (disable_by_time) StartRoutine(RestoreLater());
}

void WindowBackgroundMusicMuteComponent::OnDisable() {
    StopAllRoutines();
    Restore();
}

engine::Routine WindowBackgroundMusicMuteComponent::RestoreLater() {
    co_await engine::Seconds(disable_time);
    Restore();
}

// Restores the music without a look at the switch, which may have been turned in this very window.
void WindowBackgroundMusicMuteComponent::Restore() {
    if (std::exchange(has_lowered_, false) && SoundManager::instance) FadeTo(default_value);
}

void WindowBackgroundMusicMuteComponent::FadeTo(float value) {
    ISoundManager* const sound = SoundManager::instance;
    const auto get = [sound, name = parameter] { return sound->GetValue(name); };
    const auto set = [sound, name = parameter](float now) { sound->SetValue(name, now); };
    fade_.Kill();
    // The animation has no owner, since the music must come back even when the window is destroyed.
    fade_ = engine::animation::Change(nullptr, get, set, value, fade_time);
}

} // namespace sound
