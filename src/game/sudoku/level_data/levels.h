// What the levels are: the list of them all, a record for each, and ready-made puzzles.
#pragma once

#include <optional>

#include "engine/base/task.h"
#include "game/sudoku/shapes/shapes.h"
#include "library/bundles/references/references.h"

namespace sudoku::level_data {

using shapes::SudokuLevelGridOverlapType;
using shapes::SudokuLevelGridType;

// Both ends are included.
struct CellsCountRange {
    int lowest = 0, highest = 0;

    static void Describe(auto& type) {
        type.Field("x", &CellsCountRange::lowest);
        type.Field("y", &CellsCountRange::highest);
    }
};

class SudokuGameLevelDataModel final : public engine::Asset {
public:
    std::string pt_level_id;   // for debugging alone
    std::string pt_level_type; // names its ready-made puzzles
    SudokuLevelGridType grid_type = SudokuLevelGridType::Grid4;
    SudokuLevelGridOverlapType overlap_type = SudokuLevelGridOverlapType::None;
    int points_per_cell = 0;
    int max_time = 0; // seconds
    // How many cells are given, when there is no ready-made puzzle.
    bool is_prefilled_cells_count_range = false;
    int prefilled_cells_count = 0;
    CellsCountRange prefilled_cells_count_range;

    static void Describe(auto& type) {
        type.Field("PTLevelId", &SudokuGameLevelDataModel::pt_level_id);
        type.Field("PTLevelType", &SudokuGameLevelDataModel::pt_level_type);
        type.Field("GridType", &SudokuGameLevelDataModel::grid_type);
        type.Field("OverlapType", &SudokuGameLevelDataModel::overlap_type);
        type.Field("PointsPerCell", &SudokuGameLevelDataModel::points_per_cell);
        type.Field("MaxTime", &SudokuGameLevelDataModel::max_time);
        type.Field("IsPrefilledCellsCountRange", &SudokuGameLevelDataModel::is_prefilled_cells_count_range);
        type.Field("PrefilledCellsCount", &SudokuGameLevelDataModel::prefilled_cells_count);
        type.Field("PrefilledCellsCountRange", &SudokuGameLevelDataModel::prefilled_cells_count_range);
    }
};

struct SudokuGameModuleHelper {
    // None when there is no such board.
    static std::optional<int> TryGetCellsCount(const SudokuGameLevelDataModel& level);
};

// --- the list of all levels ---

struct GameLevelDataModel {
    std::string level_id;
    bundles::references::AssetObjectReference level_config_reference;

    static void Describe(auto& type) {
        type.Field("LevelId", &GameLevelDataModel::level_id);
        type.Field("LevelConfigReference", &GameLevelDataModel::level_config_reference);
    }
};

class GameLevelsDataProvider final : public engine::Asset {
public:
    std::vector<GameLevelDataModel> game_levels_data;

    // None, with a log line, for an unknown id.
    const GameLevelDataModel* GetLevelData(const std::string& level_id) const;

    // Finds the levels by their ids from now on. Of two with the same id, the first counts.
    void OnLoaded();
    static void Describe(auto& type) { type.Field("GameLevelsData", &GameLevelsDataProvider::game_levels_data); }

private:
    std::map<std::string, std::size_t> positions_;
};

// Loads the records of levels, each once.
class SudokuGameLevelDataProvider {
public:
    explicit SudokuGameLevelDataProvider(const GameLevelsDataProvider& levels) : levels_(levels) {}

    // None, with a log line, when it can't be had.
    engine::Task<std::shared_ptr<const SudokuGameLevelDataModel>> GetLevelData(std::string level_id);
    void DeleteCachedLevelData(const std::string& level_id) { cache_.erase(level_id); }

private:
    const GameLevelsDataProvider& levels_;
    std::map<std::string, std::shared_ptr<const SudokuGameLevelDataModel>> cache_;
};

// --- ready-made puzzles ---

struct SudokuGamePrefilledLayoutDataModel {
    std::string layout_raw_data; // see shapes/layout_text.h

    static void Describe(auto& type) {
        type.Field("LayoutRawData", &SudokuGamePrefilledLayoutDataModel::layout_raw_data);
    }
};

struct SudokuGamePrefilledLevelDataModel {
    std::string level_type;
    SudokuLevelGridType grid_type = SudokuLevelGridType::Grid4;
    SudokuLevelGridOverlapType overlap_type = SudokuLevelGridOverlapType::None;
    std::vector<SudokuGamePrefilledLayoutDataModel> layouts;

    static void Describe(auto& type) {
        type.Field("LevelType", &SudokuGamePrefilledLevelDataModel::level_type);
        type.Field("GridType", &SudokuGamePrefilledLevelDataModel::grid_type);
        type.Field("OverlapType", &SudokuGamePrefilledLevelDataModel::overlap_type);
        type.Field("Layouts", &SudokuGamePrefilledLevelDataModel::layouts);
    }
};

class SudokuPrefilledLevelsDataProvider final : public engine::Asset {
public:
    std::vector<SudokuGamePrefilledLevelDataModel> prefilled_levels_data;

    // Null when there are no puzzles of this type.
    const SudokuGamePrefilledLevelDataModel* TryGetPrefilledLevelDataByType(std::string_view level_type) const;

    static void Describe(auto& type) {
        type.Field("PrefilledLevelsData", &SudokuPrefilledLevelsDataProvider::prefilled_levels_data);
    }
};

} // namespace sudoku::level_data
