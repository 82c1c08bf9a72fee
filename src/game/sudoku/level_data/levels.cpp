/*
 * Finds level entries by id, loads their configurations on demand and searches the ready-made
 * puzzles. GameLevelsDataProvider::Initialize must run first, because the lookup goes through the
 * index it builds. SudokuGameLevelDataProvider takes the asset reference from the entry found
 * there, waits for the asset and caches it. Failures are logged and reach the caller as null.
 */
#include "game/sudoku/level_data/levels.h"

#include "engine/base/first_with.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/sudoku/shapes/shapes.h"
#include "library/bundles/references/loading.h"
#include "library/core/runtime/texts.h"

namespace sudoku::level_data {

using game_foundation::logger::ProjectLogger;

// Takes the first shape that matches the level's grid and overlap; the result is empty when there
// is none.
std::optional<int> SudokuGameModuleHelper::TryGetCellsCount(const SudokuGameLevelDataModel& level) {
    // Grids of ten never overlap, whatever the level's configuration says.
    const bool is_single = level.grid_type == SudokuLevelGridType::Grid10;
    for (const shapes::BoardShape& shape : shapes::AllShapes())
        if (shape.grid_type == level.grid_type && (is_single || shape.overlap_type == level.overlap_type))
            return int(shape.cells.size());
    return {};
}

// Maps each id to its position in game_levels_data, so the list must not be reordered or shortened
// without another call. Of entries with the same id, the first stays reachable and later ones are
// only logged.
void GameLevelsDataProvider::Initialize() {
    positions_.clear();
    for (std::size_t i = 0; i < game_levels_data.size(); ++i) {
        const std::string& id = game_levels_data[i].level_id;
        if (!positions_.emplace(id, i).second) ProjectLogger::LogError("Game level with id " + id + " already exists.");
    }
}

// The pointer leads into game_levels_data and is valid as long as that list isn't changed.
const GameLevelDataModel* GameLevelsDataProvider::GetLevelData(const std::string& level_id) const {
    const auto found = positions_.find(level_id);
    if (found != positions_.end()) return &game_levels_data[found->second];
    ProjectLogger::LogError("Game level with id " + level_id + " not found.");
    return nullptr;
}

// The id is taken by value because it is needed again after the wait, when a caller's string might
// be gone.
engine::Task<std::shared_ptr<const SudokuGameLevelDataModel>> SudokuGameLevelDataProvider::GetLevelData(
    std::string level_id) {
    if (const auto cached = cache_.find(level_id); cached != cache_.end()) co_return cached->second;

    const std::string problem = "Can not get sudoku level config: ";
    const GameLevelDataModel* const entry = levels_.GetLevelData(level_id);
    if (!entry) {
        ProjectLogger::LogError(problem + "game level data with id " + level_id + " not found");
        co_return nullptr;
    }
    // Kept in a variable so that the task lives until the wait below is over.
    const auto loading = bundles::references::LoadResource(entry->level_config_reference);
    const auto [status, result] = co_await core::tasks::WaitDataTask(*loading);
    if (!core::tasks::IsSuccess(status)) {
        ProjectLogger::LogError(problem + "failed to load resource " + entry->level_config_reference.Guid() +
                                ". Error: " + core::runtime::ToText(result));
        // Nothing is cached on failure, so the next call tries to load again.
        co_return nullptr;
    }
    const auto asset = result.Object<engine::Asset>();
    // The cast gives null both for a missing asset and for one of another type; the message below
    // then has an empty name or the asset's name.
    const auto level = std::dynamic_pointer_cast<const SudokuGameLevelDataModel>(asset);
    if (level)
        cache_[level_id] = level;
    else
        ProjectLogger::LogError(problem + "data asset " + (asset ? asset->name : "") +
                                " is not of type SudokuGameLevelDataModel");
    co_return level;
}

// Layouts are compared by their text. One that isn't in the list changes nothing.
void SudokuGamePrefilledLevelDataModel::RemoveLayout(const SudokuGamePrefilledLayoutDataModel& layout) {
    const auto found = std::ranges::find(layouts, layout);
    if (found != layouts.end()) layouts.erase(found);
}

const SudokuGamePrefilledLevelDataModel* SudokuPrefilledLevelsDataProvider::TryGetPrefilledLevelDataByType(
    std::string_view level_type) const {
    return engine::FirstWith(levels_, &SudokuGamePrefilledLevelDataModel::level_type, level_type);
}

} // namespace sudoku::level_data
