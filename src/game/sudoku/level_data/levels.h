// Loads the configurations of levels, and holds the ready-made puzzles.
#pragma once

#include "engine/waiting/task.h"
#include "game/sudoku/api/levels.h"

namespace sudoku::level_data {

class GameLevelsModuleFacade final : public IGameLevelsModuleFacade {
public:
    explicit GameLevelsModuleFacade(level_data::GameLevelsDataProvider& levels) : levels_(levels) {}
    void Initialize() override { levels_.Initialize(); }
    const level_data::GameLevelsDataProvider& GameLevelsDataProvider() const override { return levels_; }

private:
    level_data::GameLevelsDataProvider& levels_;
};

// Loads the configuration of each level once.
class SudokuGameLevelDataProvider {
public:
    explicit SudokuGameLevelDataProvider(const GameLevelsDataProvider& levels) : levels_(levels) {}

    // Null, with an error in the log, when the configuration can't be loaded.
    engine::Task<std::shared_ptr<const SudokuGameLevelDataModel>> GetLevelData(std::string level_id);
    void DeleteCachedLevelData(const std::string& level_id) { cache_.erase(level_id); }

private:
    const GameLevelsDataProvider& levels_;
    std::map<std::string, std::shared_ptr<const SudokuGameLevelDataModel>> cache_;
};

// --- ready-made puzzles ---

struct SudokuGamePrefilledLayoutDataModel {
    std::string layout_raw_data; // the text is described in shapes/layout_text.h

    bool operator==(const SudokuGamePrefilledLayoutDataModel&) const = default;
    static void Describe(auto& type) {
        type.Field("layout_raw_data", &SudokuGamePrefilledLayoutDataModel::layout_raw_data);
    }
};

struct SudokuGamePrefilledLevelDataModel {
    std::string level_type;
    SudokuLevelGridType grid_type = SudokuLevelGridType::Grid4;
    SudokuLevelGridOverlapType overlap_type = SudokuLevelGridOverlapType::None;
    std::vector<SudokuGamePrefilledLayoutDataModel> layouts;

    // For tools that make puzzles. Of equal layouts, one is removed.
    void AddLayout(SudokuGamePrefilledLayoutDataModel layout) { layouts.push_back(std::move(layout)); }
    void RemoveLayout(const SudokuGamePrefilledLayoutDataModel& layout);

    static void Describe(auto& type) {
        type.Field("level_type", &SudokuGamePrefilledLevelDataModel::level_type);
        type.Field("grid_type", &SudokuGamePrefilledLevelDataModel::grid_type);
        type.Field("overlap_type", &SudokuGamePrefilledLevelDataModel::overlap_type);
        type.Field("layouts", &SudokuGamePrefilledLevelDataModel::layouts);
    }
};

class SudokuPrefilledLevelsDataProvider final : public engine::Asset {
public:
    const std::vector<SudokuGamePrefilledLevelDataModel>& PrefilledLevelsData() const { return levels_; }
    // Null when there are no puzzles of this type.
    const SudokuGamePrefilledLevelDataModel* TryGetPrefilledLevelDataByType(std::string_view level_type) const;

    // Boards that have been initialized keep their puzzles.
    void SetData(std::vector<SudokuGamePrefilledLevelDataModel> levels) { levels_ = std::move(levels); }
    void ClearData() { levels_.clear(); }

    static void Describe(auto& type) {
        type.Field("prefilled_levels_data", &SudokuPrefilledLevelsDataProvider::levels_);
    }

private:
    std::vector<SudokuGamePrefilledLevelDataModel> levels_;
};

} // namespace sudoku::level_data
