// An autosave that only knows which level is played.
#pragma once

#include "game/sudoku/api/game_progress.h"

namespace sudoku::campaign {

struct CampaignProgress final : level::ICampaignGameProgressController {
    bool HasProgress() const override { return false; }
    bool StartGameWithSavedProgress(level::ISudokuGameLevelController&) override { return false; }
    void StartTrackingProgress(std::shared_ptr<level::ISudokuGameLevelController>) override {}
    void WithStatisticsController(std::shared_ptr<level::IGameStatisticsController>) override {}
    void Stop() override {}
    void ClearProgress() override {}
    int SavedLevelIndex() const override { return level_index; }
    void SetLevelIndex(int index) override { level_index = index; }
    int level_index = -1;
};

} // namespace sudoku::campaign
