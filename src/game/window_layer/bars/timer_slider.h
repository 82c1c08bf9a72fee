#pragma once

#include "engine/ui/control.h"
#include "game/window_layer/labels/timer_views.h"

namespace window_layer::bars {

struct TimerSliderViewModel final : IViewModelMarkup {
    TimerSliderViewModel(Held<labels::Countdown> timer_controller, engine::TimeSpan total_time)
        : timer_controller(std::move(timer_controller)), total_time(total_time) {}

    const Held<labels::Countdown> timer_controller;
    // What a full bar stands for. Without any time the bar is empty.
    const engine::TimeSpan total_time;
};

// The time that a countdown has left, as a text and as a bar.
class TimerSliderView final : public BaseSpecificUiElementView<TimerSliderViewModel> {
public:
    Ref<engine::ui::Slider> slider;
    Ref<labels::UiTextView> time_text;

    void Bind(BindingsProvider& bindings) override;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("slider", &TimerSliderView::slider);
        type.Field("time_text", &TimerSliderView::time_text);
    }

private:
    void OnStartActive() override;
    void ShowBar();
};

} // namespace window_layer::bars
