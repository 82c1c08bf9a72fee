/*
 * Runs the events of a clip and writes its curves into the fields of an object tree. A `Pose`
 * looks up all fields once when it is made and remembers their values; `Show` then writes the
 * curves for one time, blended with the values of the last `Hold` if asked. Events are separate:
 * the caller passes the span of time just played to `CallEvents`.
 */
#include "engine/animation/clip.h"

#include "engine/base/log.h"

namespace engine::animation {

using scene::Component;
using scene::SceneObject;

void Clip::OnLoaded() {
    // A given length stands, even if keys or events lie beyond it.
    if (length > 0) return;
    for (const auto& [name, curve] : tracks)
        if (!curve.Keys().empty()) length = std::max(length, curve.Keys().back().time);
    for (const ClipEvent& event : events) length = std::max(length, event.at);
}

float Clip::Wrapped(float time) const { return loops && length > 0 ? std::fmod(time, length) : std::min(time, length); }

static void Call(const ClipEvent& event, SceneObject& object) {
    bool is_heard = false;
    // Goes by index and asks for the size each time, because an operation may add components and
    // invalidate iterators.
    for (std::size_t i = 0; i < object.Components().size(); ++i) {
        Component& component = *object.Components()[i];
        const Operation* const operation = component.GetType().FindOperation(event.call);
        if (!operation) continue;
        is_heard = true;
        try {
            operation->call(dynamic_cast<void*>(&component), event.text);
        } catch (...) {
            LogCurrentException("animation.Clip");
        }
    }
    if (!is_heard) LogWarning("animation.Clip", object.name + " has nothing that can be told " + event.call);
}

void Clip::CallEvents(Ref<SceneObject> object, float from, float to) const {
    if (events.empty()) return;
    const float round = loops && length > 0 ? length : INFINITY;
    // Begins with the round that contains `from`. For a loop of 2 s played from 3.5 to 4.5, the
    // rounds start at 2 and 4, so an event at 1.8 runs at 3.8 and one at 0.1 at 4.1. Without a
    // loop the step is infinite and there is one round.
    for (float start = round < INFINITY ? std::floor(from / round) * round : 0; start < to; start += round)
        for (const ClipEvent& event : events)
            if (object && start + event.at >= from && start + event.at < to) Call(event, *object);
}

Pose::Pose(const SceneObject& top, std::vector<const Clip*> clips) : clips_(std::move(clips)) {
    // Sorted, so that the fields of one component follow each other.
    std::map<std::string_view, std::vector<const Curve*>> curves;
    for (std::size_t i = 0; i < clips_.size(); ++i) {
        if (!clips_[i]) continue;
        for (const auto& [name, curve] : clips_[i]->tracks) {
            auto& of_clips = curves[name];
            // Fills the places of clips without this track with null.
            of_clips.resize(clips_.size());
            of_clips[i] = &curve;
        }
    }
    for (const auto& [name, of_clips] : curves) {
        const auto property = Property::Find(top, name);
        if (!property) continue;
        numbers_.push_back({*property, property->Read(), property->Read()});
        curves_.insert(curves_.end(), of_clips.begin(), of_clips.end());
    }
}

void Pose::Show(const Clip* clip, float time, float blend) {
    // A null clip that is not in the list gives the place past the end, so every number returns to
    // `before`.
    const std::size_t place = std::size_t(std::ranges::find(clips_, clip) - clips_.begin());
    const float wrapped = clip ? clip->Wrapped(time) : 0;
    Component* changed = nullptr;
    const auto tell = [&] {
        if (changed) changed->OnAnimated();
    };
    for (std::size_t i = 0; i < numbers_.size(); ++i) {
        const Number& number = numbers_[i];
        // The table has one row per number: with three clips, number 2 finds its curve for clip 1
        // at 2 * 3 + 1 = 7.
        const Curve* const curve = place < clips_.size() ? curves_[i * clips_.size() + place] : nullptr;
        const float wanted = curve ? curve->At(wrapped) : number.before;
        Component* const component = number.property.Write(blend < 1 ? Lerp(number.held, wanted, blend) : wanted);
        // Tells a component once, after its last number, which works because its fields follow
        // each other.
        if (!component || component == changed) continue;
        tell();
        changed = component;
    }
    tell();
}

void Pose::Hold() {
    for (Number& number : numbers_) number.held = number.property.Read();
}

} // namespace engine::animation
