// The settings during a level, which is paused meanwhile. From here the player continues, restarts or leaves the level.
#pragma once

#include "game/ads/api/privacy_policy.h"
#include "game/screens/api/settings.h"
#include "game/screens/settings/base_settings_scenario.h"

namespace screens::settings {

// Declares the settings window of a level and the scenario behind it. The scenario builds one view
// model with four switches and a flag for restarting, and the view only binds these to its
// objects. Clicks on the switches go back to the scenario as actions, where code from the base
// class changes the setting and updates the switch. The scenario ends with a result, which differs
// for closing, quitting and restarting.
struct SettingsGameWindowViewModel {
    TogglePointer sounds_view_model, music_view_model, enter_number_first, auto_remove_notes;
    // Read once, when the view binds, so it has to be right before the window opens.
    bool is_restart_enabled = false;
};

class SettingsGameWindowScenario final : public BaseSettingsScenario {
public:
    SettingsGameWindowScenario(sound::ISoundManager& sound, ads::support_center::ISupportCenterManager& support,
                               ads::privacy_policy::IPrivacyPolicyManager& privacy_policy, shop::IInAppManager& in_apps)
        : BaseSettingsScenario(ScenarioType::SettingsGame, WindowType::SettingsGame, sound, support, in_apps),
          privacy_policy_(privacy_policy) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    // Closing the window gives a default result, in place of the ones that the quit and restart
    // buttons pass.
    ScenarioResult ClosedResult() const override { return SettingsGameWindowScenarioResult{}; }
    // Refers to the controller in the scenario's model, which has to stay alive for as long as the
    // switches can be clicked.
    sudoku::level::ISudokuGameLevelController& Level() const;

    ads::privacy_policy::IPrivacyPolicyManager& privacy_policy_;
};

class SettingsGameWindowView final : public BaseSpecificUiElementView<SettingsGameWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("button_restart", &SettingsGameWindowView::button_restart_);
        type.Field("loses_numbers", &SettingsGameWindowView::loses_numbers_);
        type.Field("loses_try", &SettingsGameWindowView::loses_try_);
        type.Field("sound_toggle", &SettingsGameWindowView::sound_toggle_);
        type.Field("music_toggle", &SettingsGameWindowView::music_toggle_);
        type.Field("enter_number_first_toggle", &SettingsGameWindowView::enter_number_first_toggle_);
        type.Field("auto_remove_notes_toggle", &SettingsGameWindowView::auto_remove_notes_toggle_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // What the player is told of leaving: a puzzle that can't be restarted can't be started again today, either.
    Ref<SceneObject> button_restart_, loses_numbers_, loses_try_;
    // Bound to the models that NewToggle made, so a value set by the scenario after a click shows
    // up here.
    Ref<SettingsToggleView> sound_toggle_, music_toggle_, enter_number_first_toggle_, auto_remove_notes_toggle_;
};

} // namespace screens::settings
