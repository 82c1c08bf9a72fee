/*
 * Shows a countdown twice: `Bind` gives the text its own model, while the bar is set here at the
 * start and at each change of the time left.
 */
#include "game/window_layer/bars/timer_slider.h"

#include "game/game_foundation/formatting/time_formatter.h"

namespace window_layer::bars {

void TimerSliderView::Bind(BindingsProvider& bindings) {
    const auto format = game_foundation::formatting::TimeFormatter::ToCounterTimeString;
    bindings.BindInstance(time_text).ToModel(
        labels::CountdownText(*ViewModel().timer_controller, format, subscriptions));
}

void TimerSliderView::OnStartActive() {
    subscriptions +=
        ViewModel().timer_controller->TimeLeftToken().ModelChanged.Subscribe(this, &TimerSliderView::ShowBar);
    // Without this call the bar would wait for the first change of the time left.
    ShowBar();
}

void TimerSliderView::ShowBar() {
    const auto left = float(ViewModel().timer_controller->TimeLeftToken().Value().TotalSeconds());
    const auto total = float(ViewModel().total_time.TotalSeconds());
    // 30 s left of 120 s give 0.25. A total of zero is caught before the division.
    slider->SetValue(total > 0 ? left / total : 0);
}

} // namespace window_layer::bars
