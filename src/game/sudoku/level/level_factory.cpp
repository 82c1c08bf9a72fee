/*
 * Builds a level in steps: the flow gives the id, the id gives the data, and the grid and overlap
 * types in the data choose a template, from which the pool makes the board. Preloading and Create
 * share LoadTemplate and its map, so Create works whether or not preloading has reached its
 * template. Missing data, a missing config entry or an empty template throws before a board is
 * taken from the pool.
 */
#include "game/sudoku/level/level_factory.h"

#include "library/bundles/references/loading.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace sudoku::level {

using ui_framework::pool::PoolManager;

Task<> SudokuGameLevelControllerFactory::LoadTemplates() {
    // The entry must be a reference to the element in the config: its address is the key in
    // templates_, and a copy would never be found again by Create.
    for (const auto& entry : config_.level_templates)
        PoolManager::Current().Preinstantiate(*(co_await LoadTemplate(entry))->Root(), 1);
}

Task<SudokuGameLevelControllerFactory::TemplatePointer> SudokuGameLevelControllerFactory::LoadTemplate(
    const level_data::SudokuGameLevelViewTemplateDataModel& entry) {
    if (const auto loaded = templates_.find(&entry); loaded != templates_.end()) co_return loaded->second;
    const auto pattern = co_await LoadRequired(entry.grid_template_reference);
    if (!pattern || !pattern->Root()) throw engine::Error("SudokuGameLevelViewTemplateReference is not set");
    // Stored only after a successful load, so a failed one is tried again at the next call. If two
    // calls load the same entry at once, the later one replaces the pointer, and the shared_ptr of
    // the earlier caller stays valid.
    co_return templates_[&entry] = pattern;
}

Task<std::shared_ptr<ISudokuGameLevelController>> SudokuGameLevelControllerFactory::Create(
    ISudokuModuleFacade& module, campaign::IGameFlowController& flow) {
    // Mode and id are read before the first co_await, and the flow is not used afterwards. The
    // module is used after the waits, so it must live until the task ends.
    const bool is_campaign = flow.GameModeType() == campaign::GameModeType::Campaign;
    const std::string level_id = flow.LevelId();
    const auto level = co_await levels_.GetLevelData(level_id);
    if (!level) throw engine::Error("There is no data for the level " + level_id);
    const auto* const entry = config_.GetSudokuGameLevelViewTemplateData(level->grid_type, level->overlap_type);
    if (!entry)
        throw engine::Error("SudokuGameLevelViewTemplateData is not set for grid type " +
                            engine::ToText(level->grid_type) + " and overlap type " +
                            engine::ToText(level->overlap_type));
    const TemplatePointer pattern = co_await LoadTemplate(*entry);

    auto& board = *PoolManager::Current().Instantiate(*pattern->Root()).Get<board::SudokuGameLevelView>();
    board.Initialize(level, *puzzles_, config_);
    board.ShowOn(cameras_.LocationCamera());

    auto timer = std::make_unique<SudokuGameLevelTimerController>(event_raiser_, clock_, tutorial_);
    timer->PauseWhileOutOfFocus().DontAddTimeSpentOutOfFocus();
    using Level = SudokuGameLevelController;
    // Anything that is not the campaign falls through to the daily rules below, so a new mode
    // needs its own branch here if it should differ.
    if (is_campaign)
        co_return std::make_shared<Level>(board, module, std::move(timer),
                                          std::make_unique<CampaignGameResultsController>(), Level::OnTimeOut::Lose);
    co_return std::make_shared<Level>(board, module, std::move(timer),
                                      std::make_unique<DailySudokuGameResultsController>(daily_sudoku_),
                                      Level::OnTimeOut::GoOn);
}

} // namespace sudoku::level
