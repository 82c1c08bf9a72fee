/*
 * Runs the language window. A tap sends the button's language name as an action, the scenario sets
 * that language, and the change comes back through the one observable value that the buttons watch
 * to show which of them is current. The scenario remembers the language it opened with, so that
 * closing can put it back.
 */
#include "game/screens/settings/language_window.h"

#include "game/window_layer/api/action_type.h"

namespace screens::settings {

void LanguageSettingsWindowScenario::InitActionsStorage() {
    constexpr auto window = WindowType::LanguageSettings;
    AddAction(window, UiElementActionType::LanguageSettingsButtonClicked,
              [this](const ICustomObject& name) { localization_.SetLanguage(name.GetValue<std::string>()); });
    AddAction(window, UiElementActionType::OkButton, [this] { CompleteScenario(); });
    AddAction(window, close_window, [this] {
        localization_.SetLanguage(start_language_);
        CompleteScenario();
    });
}

engine::Routine LanguageSettingsWindowScenario::OnExecute() {
    // Must be read before the window opens: a tap can change the current language from then on.
    start_language_ = localization_.CurrentLanguage().Value();
    co_await AddWindow(WindowType::LanguageSettings, LanguageSettingsWindowViewModel{localization_.CurrentLanguage()});
}

void LanguageSettingsWindowView::Bind(BindingsProvider& bindings) {
    for (const auto& button : language_buttons_)
        bindings.BindInstance(button).ToModel(std::make_shared<LanguageButtonViewModel>(ViewModel().current_language));
}

void LanguageButtonView::Bind(BindingsProvider& bindings) {
    // This refers to the observable itself, so the lambda below doesn't depend on this call's
    // frame.
    auto& language = ViewModel().current_language;
    bindings.BindInstance(is_current_)
        .ToState([this, &language] { return language.Value() == language_name_; })
        .UpdateWhen(language);
}

void LanguageButtonView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(button_, UiElementActionType::LanguageSettingsButtonClicked, ICustomObject(language_name_));
}

} // namespace screens::settings
