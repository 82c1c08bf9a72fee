// Puts a level together: its data, a board from the pool, and the rules of its mode.
#pragma once

#include "engine/base/container.h"
#include "game/render/api/render_manager.h"
#include "game/sudoku/level/level_controller.h"
#include "game/sudoku/level_data/module_config.h"

namespace sudoku::level {

class SudokuGameLevelControllerFactory {
public:
    SudokuGameLevelControllerFactory(level_data::SudokuGameLevelDataProvider& levels,
                                     engine::Later<level_data::SudokuPrefilledLevelsDataProvider> puzzles,
                                     const level_data::SudokuGameModuleDataProvider& config,
                                     game_foundation::engine_events::IEngineEventRaiser& event_raiser,
                                     game_foundation::clock::ITimeProvider& clock,
                                     tutorial::graph::ITutorialGraphScenarioController& tutorial,
                                     events::daily_sudoku::IDailySudokuFacade& daily_sudoku,
                                     render::IGameRenderManager& cameras)
        : levels_(levels),
          puzzles_(puzzles),
          config_(config),
          event_raiser_(event_raiser),
          clock_(clock),
          tutorial_(tutorial),
          daily_sudoku_(daily_sudoku),
          cameras_(cameras) {}

    // Loads the templates of all boards in the background, and makes a board of each.
    void Initialize() { LoadTemplates().Detach(); }
    // Throws when the level has no data or no board.
    Task<std::shared_ptr<ISudokuGameLevelController>> Create(ISudokuModuleFacade& module,
                                                             campaign::IGameFlowController& flow);

private:
    using TemplatePointer = std::shared_ptr<engine::scene::Template>;
    Task<> LoadTemplates();
    Task<TemplatePointer> LoadTemplate(const level_data::SudokuGameLevelViewTemplateDataModel& entry);

    level_data::SudokuGameLevelDataProvider& levels_;
    engine::Later<level_data::SudokuPrefilledLevelsDataProvider> puzzles_;
    const level_data::SudokuGameModuleDataProvider& config_;
    game_foundation::engine_events::IEngineEventRaiser& event_raiser_;
    game_foundation::clock::ITimeProvider& clock_;
    tutorial::graph::ITutorialGraphScenarioController& tutorial_;
    events::daily_sudoku::IDailySudokuFacade& daily_sudoku_;
    render::IGameRenderManager& cameras_;
    // The loaded templates of boards, by their entry in the config.
    std::map<const level_data::SudokuGameLevelViewTemplateDataModel*, TemplatePointer> templates_;
};

} // namespace sudoku::level
