// Changes the parameters and snapshots of the mixer while sounds play. Values are not converted: a volume is in
// decibels.
//
// Tweens change a parameter every tenth of a second, beginning at once. A new tween of the same parameter ends the old
// one. Parameters that the mixer does not have are ignored, and read as 0. Without a mixer nothing happens.
#pragma once

#include "library/ui_framework/audio/settings.h"

namespace ui_framework::audio {

struct AudioSnapshotFadeModel {
    MixerSnapshot snapshot;
    float weight = 1;
};

struct Bounds {
    float low = -80, high = 0;
};

class AudioMixerController {
public:
    using MixerPointer = std::shared_ptr<Mixer>;
    AudioMixerController(MixerPointer mixer, AudioSourceHolder& holder) : mixer_(std::move(mixer)), holder_(holder) {}
    ~AudioMixerController();
    AudioMixerController(const AudioMixerController&) = delete;

    void ChangeMixerParameter(const std::string& name, float value) { ChangeMixerParameter(mixer_, name, value); }
    static void ChangeMixerParameter(const MixerPointer& mixer, const std::string& name, float value);
    float GetMixerParameterValue(const std::string& name) const;

    struct Course {
        std::optional<float> start; // the current value by default
        float target = 0, seconds = 0;
    };
    void SmoothExposedParameter(const std::string& name, Course course) {
        SmoothExposedParameter(mixer_, name, course);
    }
    void SmoothExposedParameter(const MixerPointer& mixer, const std::string& name, Course course);

    // With `TakeTurns` one parameter has risen before the other begins to fall.
    enum class Fading { Together, TakeTurns };
    void StartGroupsFading(const std::string& falling, const std::string& rising, float seconds, Fading fading,
                           Bounds bounds);
    // Lowers a parameter and raises it again towards the end of `length`. Each of the two takes `fade_size`, or half of
    // `length` at most. All are in seconds.
    void Dip(const std::string& name, float length, float fade_size, Bounds bounds);

    static void ChangeMixerSnapshot(const MixerSnapshot& snapshot, float seconds = 0) { snapshot.Enter(seconds); }
    void FadeMixerSnapshots(const std::vector<AudioSnapshotFadeModel>& models, float seconds = 0);

private:
    struct ParameterTween {
        MixerPointer mixer;
        std::string name;
        float seconds = 0;
        std::function<float(float time)> value_at;
        std::function<void()> completed;
    };
    void AddTween(ParameterTween tween);
    engine::Routine TweenExposedParameter(ParameterTween tween);

    MixerPointer mixer_;
    engine::Ref<AudioSourceHolder> holder_;
    std::map<std::pair<const Mixer*, std::string>, AudioSourceHolder::RoutineId> tweens_;
};

} // namespace ui_framework::audio
