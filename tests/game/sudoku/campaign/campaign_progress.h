// An autosave for tests. It knows only which level is being played.
#pragma once

#include "game/sudoku/api/game_progress.h"

namespace sudoku::campaign {

// Nothing here reaches a disk: tracking, saving and stopping do nothing, and a saved game is never
// started. Tests write the two fields to stage a saved game, or read them to see what the campaign
// did.
struct CampaignProgress final : level::ICampaignGameProgressController {
    bool HasProgress() const override { return has_progress; }
    bool StartGameWithSavedProgress(level::ISudokuGameLevelController&) override { return false; }
    void StartTrackingProgress(std::shared_ptr<level::ISudokuGameLevelController>) override {}
    void Save() override {}
    void WithStatisticsController(std::shared_ptr<level::IGameStatisticsController>) override {}
    void Stop() override {}
    void ClearProgress() override { has_progress = false; }
    int SavedLevelIndex() const override { return level_index; }
    void SetLevelIndex(int index) override { level_index = index; }
    void StopWhen(engine::Task<>) override {}
    bool has_progress = false;
    // Stays at -1 until an index is set; ClearProgress drops only the flag.
    int level_index = -1;
};

} // namespace sudoku::campaign
