// Localized labels whose parameters, such as the {number} in "Level {number}", come from a view model.
#pragma once

#include "engine/texts/localized_text.h"
#include "game/window_layer/held.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer::labels {

struct CommonLocalizationParamsViewModel final : IViewModelMarkup {
    explicit CommonLocalizationParamsViewModel(HeldValue<std::string> value) : parameter_value(std::move(value)) {}
    explicit CommonLocalizationParamsViewModel(std::string value) : parameter_value(Fixed(std::move(value))) {}
    const HeldValue<std::string> parameter_value;
};

// Puts the model's value into every parameter of the text.
class CommonLocalizationParamsView final : public BaseSpecificUiElementView<CommonLocalizationParamsViewModel> {
public:
    Ref<engine::texts::LocalizedText> localization_params_manager;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("localization_params_manager", &CommonLocalizationParamsView::localization_params_manager);
    }

private:
    void OnStartActive() override;
    void Show();
};

class LocalizationParamsViewModel final : public IViewModelMarkup {
public:
    LocalizationParamsViewModel(std::string key, std::string value) : key(std::move(key)), value_(std::move(value)) {}

    const std::string key;
    IDynamicValueModelReadonly<std::string>& ValueToken() { return value_; }
    void UpdateVal(std::string value) { value_.SetValue(std::move(value)); }

private:
    DynamicValueModel<std::string> value_;
};

// Puts the model's value only into the parameter that the model names.
class LocalizationParamsView final : public BaseSpecificUiElementView<LocalizationParamsViewModel> {
public:
    Ref<engine::texts::LocalizedText> booster_profit_params;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("booster_profit_params", &LocalizationParamsView::booster_profit_params);
    }

private:
    void OnStartActive() override;
    void Show() { booster_profit_params->SetValue(ViewModel().key, ViewModel().ValueToken().Value()); }
};

} // namespace window_layer::labels
