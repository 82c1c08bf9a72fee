// The choice of a language. A tap changes the language at once; Done keeps the new one, and closing restores the old
// one.
#pragma once

#include "game/app/api/localization.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "game/window_layer/views/bound_view.h"

namespace screens::settings {

using namespace window_layer;

// Holds a reference and not a copy, so the observable must outlive the window's model.
struct LanguageSettingsWindowViewModel {
    IDynamicValueModelReadonly<std::string>& current_language;
};

// Each button gets its own model in the window's Bind, but all of them refer to the same
// observable. One change of language therefore updates the old button and the new one.
struct LanguageButtonViewModel final : IViewModelMarkup {
    explicit LanguageButtonViewModel(IDynamicValueModelReadonly<std::string>& language) : current_language(language) {}
    IDynamicValueModelReadonly<std::string>& current_language;
};

class LanguageSettingsWindowScenario final : public BaseWindowScenario {
public:
    explicit LanguageSettingsWindowScenario(app::localization::ILocalizationModuleFacade& localization)
        : BaseWindowScenario(ScenarioType::LanguageSettings), localization_(localization) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;

    app::localization::ILocalizationModuleFacade& localization_;
    // Taken anew at each opening. If it is "en" and the player taps "fr" and then closes, the
    // language goes to "fr" and back to "en".
    std::string start_language_;
};

class LanguageButtonView final : public BaseSpecificUiElementView<LanguageButtonViewModel> {
public:
    // A field is registered under the string, not under its C++ name, so renaming a member leaves
    // the string as it is.
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("language_name", &LanguageButtonView::language_name_);
        type.Field("button", &LanguageButtonView::button_);
        type.Field("is_current", &LanguageButtonView::is_current_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool&) override;

    // A tap sends this text, and the current language is compared with it exactly, so the case
    // matters too.
    std::string language_name_; // the name of its file in content/texts
    Ref<Button> button_;
    Ref<SceneObject> is_current_;
};

class LanguageSettingsWindowView final : public BaseSpecificUiElementView<LanguageSettingsWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("language_buttons", &LanguageSettingsWindowView::language_buttons_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // Bind gives a model only to the buttons in this list.
    std::vector<Ref<LanguageButtonView>> language_buttons_;
};

} // namespace screens::settings
