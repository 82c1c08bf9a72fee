// A progress bar with marks at chosen places: the progress between two marks is stretched or squeezed to fit.
#pragma once

#include "game/window_layer/bars/slider_view.h"

namespace window_layer::bars {

class UiSliderNoLineViewModel : public IViewModelMarkup {
public:
    // Interval `i` is the progress that leads to mark `i`: above its first number, up to and including its second.
    using Intervals = std::vector<std::pair<int, int>>;
    UiSliderNoLineViewModel(HeldValue<int> progress, Intervals threshold_intervals, int target_progress)
        : progress(std::move(progress)),
          threshold_intervals(std::move(threshold_intervals)),
          target_progress(target_progress) {}

    const HeldValue<int> progress;
    const Intervals threshold_intervals;
    // The progress that fills the bar, used only outside of all intervals.
    const int target_progress;

    // `marks` are positions on the bar, from 0 to 1.
    std::shared_ptr<UiSliderViewModel> SliderModel(std::span<const float> marks);
    void UpdateSliderProgress(std::span<const float> marks) { place_->SetValue(PlaceOnBar(marks)); }

protected:
    virtual SliderTextConverter CreateSliderProgressTextConverter(HeldValue<int> progress) = 0;

private:
    float PlaceOnBar(std::span<const float> marks) const;

    using Place = DynamicValueModel<float>;
    const std::shared_ptr<Place> place_ = std::make_shared<Place>();
};

template <std::derived_from<UiSliderNoLineViewModel> ViewModelType>
class UiSliderNoLineView : public BaseSpecificUiElementView<ViewModelType> {
public:
    Ref<UiSliderView> slider_view;
    std::vector<float> non_linearity_coefficients{0.26f, 0.59f, 1};

    void Bind(BindingsProvider& bindings) override {
        bindings.BindInstance(slider_view).ToModel(this->ViewModel().SliderModel(non_linearity_coefficients));
    }

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("slider_view", &UiSliderNoLineView::slider_view);
        type.Field("non_linearity_coefficients", &UiSliderNoLineView::non_linearity_coefficients);
    }

protected:
    void OnStartActive() override {
        this->subscriptions +=
            this->ViewModel().progress->ModelChanged.Subscribe(this, &UiSliderNoLineView::HandleProgressOnChanged);
    }
    virtual void HandleProgressOnChanged() { this->ViewModel().UpdateSliderProgress(non_linearity_coefficients); }
};

} // namespace window_layer::bars
