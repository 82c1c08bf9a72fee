// The base of both settings windows. It handles what they have in common: sounds, music, help and restoring purchases.
#pragma once

#include "game/ads/api/support_center.h"
#include "game/shop/api/in_app_manager.h"
#include "game/sound/api/sound_manager.h"
#include "game/window_layer/controls/toggle_views.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::settings {

using namespace window_layer;

// A switch that does not change the setting by itself: its scenario does, and then tells the switch what to show.
using SettingsToggleView = controls::ToggleView;
using SettingsToggleViewModel = controls::ToggleViewModel;
using TogglePointer = std::shared_ptr<SettingsToggleViewModel>;

class BaseSettingsScenario : public BaseWindowScenario {
protected:
    BaseSettingsScenario(ScenarioType type, WindowType window, sound::ISoundManager& sound,
                         ads::support_center::ISupportCenterManager& support, shop::IInAppManager& in_apps)
        : BaseWindowScenario(type), window_(window), sound_(sound), support_(support), in_apps_(in_apps) {}

    void InitActionsStorage() override;

    // The scenario reads the setting through these whenever it needs it.
    void AddSetting(UiElementActionType action, std::function<bool()> get, std::function<void(bool)> set);
    // The view model of a switch that was added, with the current value of its setting.
    TogglePointer NewToggle(UiElementActionType action) const;

private:
    const WindowType window_;
    sound::ISoundManager& sound_;
    ads::support_center::ISupportCenterManager& support_;
    shop::IInAppManager& in_apps_;
    std::map<UiElementActionType, std::function<bool()>> settings_;
};

} // namespace screens::settings
