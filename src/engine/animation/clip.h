// A short animation of an object and all that is below it.
//
//     type: animation.Clip
//     tracks:
//       scale: [[0, 0], [0.2, 1.1], [0.3, 1]]
//       Glow graphics.SpriteRenderer.color.a: [[0, 0], [0.3, 1]]
//     events: { at: 0.3, text: opened }
//
// property.h tells what a track can be called, curve.h what its keys mean.
#pragma once

#include "engine/animation/curve.h"
#include "engine/animation/property.h"
#include "engine/data/asset.h"

namespace engine::animation {

// At this time of the clip, calls an operation of any component on the animated object.
struct ClipEvent {
    float at = 0;
    std::string call = "OnAnimationEvent";
    std::string text;

    static void Describe(auto& type) {
        type.Field("at", &ClipEvent::at);
        type.Field("call", &ClipEvent::call);
        type.Field("text", &ClipEvent::text);
    }
};

class Clip final : public Asset {
public:
    std::map<std::string, Curve> tracks;
    std::vector<ClipEvent> events;
    bool loops = false;
    // In seconds. Without a length the clip ends with its last key or event.
    float length = 0;

    void OnLoaded();
    // The time inside the clip after playing for `time`.
    float Wrapped(float time) const;
    // Runs the events from `from` up to, but not including, `to`. Both times count on over the rounds of a loop. An
    // event may destroy the object.
    void CallEvents(Ref<scene::SceneObject> object, float from, float to) const;

    static void Describe(auto& type) {
        type.Field("tracks", &Clip::tracks);
        type.Field("events", &Clip::events);
        type.Field("loops", &Clip::loops);
        type.Field("length", &Clip::length);
    }
};

// The numbers that some clips write in one tree of objects, found once. Where a clip has no curve, a number stands as
// it did when the pose was made. The clips must outlive it.
class Pose {
public:
    Pose() = default;
    Pose(const scene::SceneObject& top, std::vector<const Clip*> clips);

    // Writes the clip's values of this time. `blend` goes from 0, the values at the last `Hold`, to 1, those of the
    // clip. A null clip restores every number.
    void Show(const Clip* clip, float time, float blend = 1);
    void Hold();

private:
    struct Number {
        Property property;
        float before, held;
    };
    std::vector<const Clip*> clips_;
    std::vector<Number> numbers_;
    // For each number, a curve for each clip; null where the clip does not change the number.
    std::vector<const Curve*> curves_;
};

} // namespace engine::animation
