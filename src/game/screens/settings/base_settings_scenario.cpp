/*
 * Connects the common switches and buttons of a settings window to the managers behind them.
 * AddSetting stores a getter for the switch and flips the setting on a click, and NewToggle uses
 * the stored getter for the value that the switch starts with.
 */
#include "game/screens/settings/base_settings_scenario.h"

#include "game/window_layer/api/action_type.h"

namespace screens::settings {

void BaseSettingsScenario::InitActionsStorage() {
    using enum UiElementActionType;
    CompleteOnClose(window_);
    AddSetting(
        MainMenuSettingsSoundsToggleClicked, [this] { return sound_.IsSoundsEnabled(); },
        [this](bool is_on) { sound_.SetIsSoundsEnabled(is_on); });
    AddSetting(
        MainMenuSettingsMusicToggleClicked, [this] { return sound_.IsMusicEnabled(); },
        [this](bool is_on) { sound_.SetIsMusicEnabled(is_on); });
    AddAction(window_, MainMenuSettingsSupportClicked, [this] { support_.ShowConversation(); });
    AddAction(window_, MainMenuSettingsRestorePurchasesClicked, [this] { in_apps_.RestoreTransactions(); });
}

void BaseSettingsScenario::AddSetting(UiElementActionType action, std::function<bool()> get,
                                      std::function<void(bool)> set) {
    settings_[action] = get;
    // The setting is read again after the change, so the switch shows the value that is really in
    // force, even if the setter did not accept the new one.
    AddAction(window_, action, [get, set](const ICustomObject& data) {
        const auto shown = data.GetValue<std::shared_ptr<SettingsToggleViewModel::Flag>>();
        set(!get());
        // A scripted click may come without its toggle.
        if (shown) shown->SetValue(get());
    });
}

// Needs an earlier AddSetting for the same action, as at() throws for an unknown key.
TogglePointer BaseSettingsScenario::NewToggle(UiElementActionType action) const {
    return std::make_shared<SettingsToggleViewModel>(action, settings_.at(action)());
}

} // namespace screens::settings
