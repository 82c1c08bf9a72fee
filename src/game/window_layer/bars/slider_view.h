// A progress bar, with an optional text.
#pragma once

#include "engine/ui/control.h"
#include "engine/ui/text.h"
#include "game/window_layer/held.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer::bars {

using SliderTextConverter = std::function<std::string(float progress)>;
// Rounds down, so that "100%" means done.
std::string PercentsSliderTextConverter(float progress);

// The progress is held, not copied as a number, so whoever owns the value can move the bar after
// the model is made.
struct UiSliderViewModel final : IViewModelMarkup {
    explicit UiSliderViewModel(HeldValue<float> progress, SliderTextConverter text_converter = {})
        : progress(std::move(progress)), text_converter(std::move(text_converter)) {}

    // From 0 to 1.
    const HeldValue<float> progress;
    // If empty, the view leaves its text as it is.
    const SliderTextConverter text_converter;
};

class UiSliderView : public BaseSpecificUiElementView<UiSliderViewModel> {
public:
    // Must be set: unlike `text`, it is used without a test.
    Ref<engine::ui::Slider> slider;
    // May be missing.
    Ref<engine::ui::Text> text;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("slider", &UiSliderView::slider);
        type.Field("text", &UiSliderView::text);
    }

protected:
    // An override has to call this one, or the bar neither shows its first value nor follows later
    // ones.
    void OnStartActive() override;
    // Gets the present progress at the start and then each new one. An override that doesn't call
    // this one must set the slider and the text itself.
    virtual void UpdateProgressValue(float progress);
};

} // namespace window_layer::bars
