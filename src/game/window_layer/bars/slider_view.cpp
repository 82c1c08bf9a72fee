/*
 * Keeps a slider and its optional text in step with the model's progress.
 */
#include "game/window_layer/bars/slider_view.h"

namespace window_layer::bars {

std::string PercentsSliderTextConverter(float progress) {
    // 0.999 becomes 99.9 and is shown as "99%".
    return engine::ToText(engine::Saturated<int>(progress * 100)) + "%";
}

void UiSliderView::OnStartActive() {
    subscriptions += ViewModel().progress->Changed.Subscribe([this](float progress) { UpdateProgressValue(progress); });
    // The event tells only of later changes, so the present value is shown here.
    UpdateProgressValue(ViewModel().progress->Value());
}

void UiSliderView::UpdateProgressValue(float progress) {
    slider->SetValue(progress);
    // Calling an empty `std::function` would throw, hence the second test.
    if (text && ViewModel().text_converter) text->SetText(ViewModel().text_converter(progress));
}

} // namespace window_layer::bars
