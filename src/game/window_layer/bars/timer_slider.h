#pragma once

#include "engine/ui/control.h"
#include "game/window_layer/labels/timer_views.h"

namespace window_layer::bars {

struct TimerSliderViewModel final : IViewModelMarkup {
    TimerSliderViewModel(Held<labels::Countdown> timer_controller, engine::TimeSpan total_time)
        : timer_controller(std::move(timer_controller)), total_time(total_time) {}

    const Held<labels::Countdown> timer_controller;
    // The time left at which the bar is full. With zero the bar is always empty.
    const engine::TimeSpan total_time;
};

// Shows the time left of a countdown as a text and as a bar.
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
