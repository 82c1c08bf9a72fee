/*
 * Serves as the single entry to the sudoku module: it passes the creation of levels to the factory
 * and owns the options that those levels share. Each level gets this facade as its module and
 * comes back to it to read or change an option. The changing methods all lead to Change, so that a
 * real change is announced for saving.
 */
#pragma once

#include "game/game_foundation/saving/save_utils.h"
#include "game/sudoku/level/level_factory.h"

namespace sudoku {

class SudokuModuleFacade final : public ISudokuModuleFacade {
public:
    // The services are kept as references, not owned, so all of them must outlive the facade.
    SudokuModuleFacade(level::SudokuGameLevelControllerFactory& levels,
                       const level_data::SudokuGameModuleDataProvider& config,
                       game_foundation::engine_events::IEngineEventRaiser& event_raiser,
                       game_foundation::clock::ITimeProvider& clock,
                       tutorial::graph::ITutorialGraphScenarioController& tutorial,
                       economy::boosters::IBoostersUnlockModuleFacade& unlocked_boosters)
        : levels_(levels),
          config_(config),
          event_raiser_(event_raiser),
          clock_(clock),
          tutorial_(tutorial),
          unlocked_boosters_(unlocked_boosters) {}

    // Returns while the templates are still loading in the background. A level may be requested
    // meanwhile, since the factory loads a template itself when it is not there yet.
    void Initialize() override { levels_.Initialize(); }
    const level_data::ISudokuGameModuleDataProvider& SudokuGameModuleDataProvider() const override { return config_; }

    // The controller keeps a reference to this facade, so the facade must outlive both the
    // unfinished task and the levels that come from it.
    engine::Task<std::shared_ptr<level::ISudokuGameLevelController>> CreateSudokuGameLevelController(
        campaign::IGameFlowController& flow) override {
        return levels_.Create(*this, flow);
    }
    std::shared_ptr<boosters::ISudokuGameBoostersController> CreateSudokuGameBoostersController(
        std::shared_ptr<level::ISudokuGameLevelController> level) override;
    std::shared_ptr<boosters::ISudokuGameBoosterNotificationsController> CreateSudokuGameBoosterNotificationsController(
        std::shared_ptr<level::ISudokuGameLevelController> level,
        std::shared_ptr<boosters::ISudokuGameBoostersController> boosters) override;

    // These return the fields themselves, not copies, so the references are valid only as long as
    // the facade. To change an option, use the methods below, which also raise MementoChanged.
    level::Observable<bool>& EnterNumbersFirst() override { return enter_numbers_first_; }
    level::Observable<bool>& AutoRemoveNotes() override { return auto_remove_notes_; }
    level::Observable<bool>& ColoredCells() override { return colored_cells_; }
    void ChangeEnterNumberFirstState(bool is_on) override { Change(enter_numbers_first_, is_on); }
    void ChangeAutoRemoveNotesState(bool is_on) override { Change(auto_remove_notes_, is_on); }
    void ChangeColoredCellsState(bool is_on) override { Change(colored_cells_, is_on); }

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::SudokuModuleSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override;
    // The options and the initialized flag stay as they are, so a later Run does not reset the
    // player's choices.
    void Stop() override {}

private:
    using Option = ui_framework::values::DynamicValueModel<bool>;
    void Change(Option& option, bool is_on);

    level::SudokuGameLevelControllerFactory& levels_;
    const level_data::SudokuGameModuleDataProvider& config_;
    game_foundation::engine_events::IEngineEventRaiser& event_raiser_;
    game_foundation::clock::ITimeProvider& clock_;
    tutorial::graph::ITutorialGraphScenarioController& tutorial_;
    economy::boosters::IBoostersUnlockModuleFacade& unlocked_boosters_;

    bool is_initialized_ = false;
    // The defaults false, true, true are repeated in Run and as the fallbacks in SetMemento;
    // change them in all three places together.
    Option enter_numbers_first_{false}, auto_remove_notes_{true}, colored_cells_{true};
};

} // namespace sudoku
