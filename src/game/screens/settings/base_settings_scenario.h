// What both windows of the settings answer in the same way: sounds, music, help and restoring purchases.
#pragma once

#include "game/ads/api/support_center.h"
#include "game/shop/api/in_app_manager.h"
#include "game/sound/api/sound_manager.h"
#include "game/window_layer/controls/toggle_views.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::settings {

using namespace window_layer;

// It only asks: its scenario changes the setting, and then tells it what to show.
using SettingsToggleView = controls::ToggleView;
using SettingsToggleViewModel = controls::ToggleViewModel;
using TogglePointer = std::shared_ptr<SettingsToggleViewModel>;

class BaseSettingsScenario : public BaseWindowScenario {
protected:
    BaseSettingsScenario(ScenarioType type, WindowType window, sound::ISoundManager& sound,
                         ads::support_center::ISupportCenterManager& support, shop::IInAppManager& in_apps)
        : BaseWindowScenario(type), window_(window), sound_(sound), support_(support), in_apps_(in_apps) {}

    void InitActionsStorage() override;

    // Both are called whenever they are needed, during any run.
    void AddSetting(UiElementActionType action, std::function<bool()> get, std::function<void(bool)> set);
    // For one that was added; it begins with what the setting is now.
    TogglePointer NewToggle(UiElementActionType action) const;

private:
    const WindowType window_;
    sound::ISoundManager& sound_;
    ads::support_center::ISupportCenterManager& support_;
    shop::IInAppManager& in_apps_;
    std::map<UiElementActionType, std::function<bool()>> settings_;
};

} // namespace screens::settings
