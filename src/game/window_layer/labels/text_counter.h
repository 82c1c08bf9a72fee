// Labels whose number counts up or down to its new value.
#pragma once

#include "engine/animation/tween.h"
#include "engine/ui/text.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer::labels {

// What the component and the view below have in common. A new count does not stop one that still runs; the label ends
// on the later one's number.
class TextCounter {
public:
    Ref<engine::ui::Text> counter_text;
    float animation_duration = 1, animation_delay = 0; // seconds
    engine::animation::Ease animation_ease = engine::animation::Ease::Linear;
    std::string text_format = "{0}";
    bool ignore_global_time_scale = true;

    static void Describe(auto& type) {
        type.Field("counter_text", &TextCounter::counter_text);
        type.Field("animation_duration", &TextCounter::animation_duration);
        type.Field("animation_delay", &TextCounter::animation_delay);
        type.Field("animation_ease", &TextCounter::animation_ease);
        type.Field("text_format", &TextCounter::text_format);
        type.Field("ignore_global_time_scale", &TextCounter::ignore_global_time_scale);
    }

protected:
    void ShowCount(int count);
    // `owner` is the component that this is a part of. Returns none when the label shows that count already.
    std::optional<engine::animation::Tween> CountTo(engine::Object& owner, int count);

private:
    void Write(int count);

    int current_count_ = 0;
    std::vector<engine::animation::Tween> counts_;
};

enum class Counting { AtOnce, Animated };

class AnimatedTextCounter final : public engine::scene::Component, public TextCounter {
public:
    // Raised when the label has reached the new count. An animated change to the number that is shown already raises
    // nothing.
    engine::Event<int> CounterUpdated;
    void SetCount(int count, Counting counting);
};

class AnimatedTextCounterViewModel final : public IViewModelMarkup {
public:
    explicit AnimatedTextCounterViewModel(int count) : count_(count) {}

    IDynamicValueModelReadonly<int>& CounterValueToken() { return count_; }
    void UpdateCounterValue(int count) { count_.SetValue(count); }

private:
    DynamicValueModel<int> count_;
};

class AnimatedTextCounterView final : public BaseSpecificUiElementView<AnimatedTextCounterViewModel>,
                                      public TextCounter {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.template Base<TextCounter>();
    }

private:
    void OnStartActive() override;
};

} // namespace window_layer::labels
