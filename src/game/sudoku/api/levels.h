// The list of all levels, and what each of them is.
#pragma once

#include <optional>

#include "game/sudoku/api/grid_type.h"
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
    std::string pt_level_id;   // shown in the debug menu only
    std::string pt_level_type; // the key of the level's ready-made puzzles
    SudokuLevelGridType grid_type = SudokuLevelGridType::Grid4;
    SudokuLevelGridOverlapType overlap_type = SudokuLevelGridOverlapType::None;
    int points_per_cell = 0;
    int max_time = 0; // seconds
    // How many cells are given in a generated puzzle. Ready-made puzzles bring their own.
    bool is_prefilled_cells_count_range = false;
    int prefilled_cells_count = 0;
    CellsCountRange prefilled_cells_count_range;

    static void Describe(auto& type) {
        type.Field("pt_level_id", &SudokuGameLevelDataModel::pt_level_id);
        type.Field("pt_level_type", &SudokuGameLevelDataModel::pt_level_type);
        type.Field("grid_type", &SudokuGameLevelDataModel::grid_type);
        type.Field("overlap_type", &SudokuGameLevelDataModel::overlap_type);
        type.Field("points_per_cell", &SudokuGameLevelDataModel::points_per_cell);
        type.Field("max_time", &SudokuGameLevelDataModel::max_time);
        type.Field("is_prefilled_cells_count_range", &SudokuGameLevelDataModel::is_prefilled_cells_count_range);
        type.Field("prefilled_cells_count", &SudokuGameLevelDataModel::prefilled_cells_count);
        type.Field("prefilled_cells_count_range", &SudokuGameLevelDataModel::prefilled_cells_count_range);
    }
};

struct SudokuGameModuleHelper {
    // Empty when there is no board of this shape.
    static std::optional<int> TryGetCellsCount(const SudokuGameLevelDataModel& level);
};

// --- the list of all levels ---

struct GameLevelDataModel {
    std::string level_id;
    bundles::references::AssetObjectReference level_config_reference;

    static void Describe(auto& type) {
        type.Field("level_id", &GameLevelDataModel::level_id);
        type.Field("level_config_reference", &GameLevelDataModel::level_config_reference);
    }
};

class GameLevelsDataProvider final : public engine::Asset {
public:
    std::vector<GameLevelDataModel> game_levels_data;

    // Null, with an error in the log, for an unknown id.
    const GameLevelDataModel* GetLevelData(const std::string& level_id) const;

    // Builds the index by level id. Of two levels with the same id, the first one counts.
    void Initialize();
    void OnLoaded() { Initialize(); }
    static void Describe(auto& type) { type.Field("game_levels_data", &GameLevelsDataProvider::game_levels_data); }

private:
    std::map<std::string, std::size_t> positions_;
};

class IGameLevelsModuleFacade {
public:
    virtual ~IGameLevelsModuleFacade() = default;
    // Called when the game starts, before the campaign and the map are initialized.
    virtual void Initialize() = 0;
    virtual const level_data::GameLevelsDataProvider& GameLevelsDataProvider() const = 0;
};

} // namespace sudoku::level_data
