/*
 * Runs the settings window of a level. The base class contributes the sound and music switches and
 * the common buttons, and this scenario adds two switches whose values live in the level's
 * controller. Quitting and restarting are not carried out here: they complete the scenario with a
 * result, for whoever started it to act on.
 */
#include "game/screens/settings/game_settings_window.h"

#include "game/window_layer/api/action_type.h"

namespace screens::settings {

using enum UiElementActionType;

void SettingsGameWindowScenario::InitActionsStorage() {
    // Adds the handling of closing, sounds and music. Without it NewToggle would find no getter
    // for the first two switches and throw.
    BaseSettingsScenario::InitActionsStorage();
    AddSetting(
        LevelSettingsEnterNumberFirstToggleClicked, [this] { return Level().EnterNumbersFirst().Value(); },
        [this](bool is_on) { Level().ChangeEnterNumberFirstState(is_on); });
    AddSetting(
        LevelSettingsAutoRemoveNotesToggleClicked, [this] { return Level().AutoRemoveNotes().Value(); },
        [this](bool is_on) { Level().ChangeAutoRemoveNotesState(is_on); });

    using Result = SettingsGameWindowScenarioResult;
    constexpr auto window = WindowType::SettingsGame;
    AddAction(window, MainMenuSettingsPrivacyPolicyClicked, [this] { privacy_policy_.Show(); });
    AddAction(window, LevelSettingsQuitLevelButtonClicked, [this] { CompleteScenario(Result::QuitLevel()); });
    AddAction(window, LevelSettingsRestartLevelButtonClicked, [this] { CompleteScenario(Result::RestartLevel()); });
    // Added as a modal scenario without completing this one, unlike quitting and restarting.
    AddAction(window, MainMenuSettingsChangeLanguageClicked,
              [this] { AddModalScenario(ScenarioType::LanguageSettings); });
}

engine::Routine SettingsGameWindowScenario::OnExecute() {
    // The switches start from the current settings. Their four actions are added in
    // InitActionsStorage, which therefore has to run before this.
    const SettingsGameWindowViewModel view_model{
        .sounds_view_model = NewToggle(MainMenuSettingsSoundsToggleClicked),
        .music_view_model = NewToggle(MainMenuSettingsMusicToggleClicked),
        .enter_number_first = NewToggle(LevelSettingsEnterNumberFirstToggleClicked),
        .auto_remove_notes = NewToggle(LevelSettingsAutoRemoveNotesToggleClicked),
        .is_restart_enabled = Model<SettingsGameWindowScenarioModel>().is_restart_enabled};
    co_await AddWindow(WindowType::SettingsGame, view_model);
}

sudoku::level::ISudokuGameLevelController& SettingsGameWindowScenario::Level() const {
    // Whoever opens the window has to put a controller into the model, as the pointer is
    // dereferenced here for both level switches.
    return *Model<SettingsGameWindowScenarioModel>().sudoku_game_level_controller;
}

void SettingsGameWindowView::Bind(BindingsProvider& bindings) {
    // One flag drives three objects: if it is true, the restart button and loses_numbers_ are
    // shown, and if it is false, only loses_try_ is.
    bindings.BindInstance(button_restart_).ToState(ViewModel().is_restart_enabled);
    bindings.BindInstance(loses_numbers_).ToState(ViewModel().is_restart_enabled);
    bindings.BindInstance(loses_try_).ToState(!ViewModel().is_restart_enabled);
    bindings.BindInstance(sound_toggle_).ToModel(ViewModel().sounds_view_model);
    bindings.BindInstance(music_toggle_).ToModel(ViewModel().music_view_model);
    bindings.BindInstance(enter_number_first_toggle_).ToModel(ViewModel().enter_number_first);
    bindings.BindInstance(auto_remove_notes_toggle_).ToModel(ViewModel().auto_remove_notes);
}

} // namespace screens::settings
