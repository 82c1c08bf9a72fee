/*
 * Both views subscribe to their model and then fill their text once, so that it shows the present
 * value without waiting for a change.
 */
#include "game/window_layer/labels/parameter_views.h"

namespace window_layer::labels {

void CommonLocalizationParamsView::OnStartActive() {
    subscriptions += ViewModel().parameter_value->ModelChanged.Subscribe(this, &CommonLocalizationParamsView::Show);
    Show();
}

void CommonLocalizationParamsView::Show() {
    // With the value "7", a text with two gaps shows 7 in both.
    for (const std::string& gap : localization_params_manager->Gaps())
        localization_params_manager->SetValue(gap, ViewModel().parameter_value->Value());
}

void LocalizationParamsView::OnStartActive() {
    subscriptions += ViewModel().ValueToken().ModelChanged.Subscribe(this, &LocalizationParamsView::Show);
    Show();
}

} // namespace window_layer::labels
