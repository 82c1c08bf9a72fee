// Saves the campaign level that is being played on the device.
#pragma once

#include "engine/files/preferences.h"
#include "game/sudoku/api/game_progress.h"
#include "game/sudoku/api/statistics.h"

namespace sudoku::level {

class CampaignGameProgressController final : public ICampaignGameProgressController {
public:
    CampaignGameProgressController(engine::files::Preferences& preferences,
                                   game_foundation::engine_events::IEngineEventRaiser& event_raiser);

    bool HasProgress() const override { return !offered_.empty(); }
    bool StartGameWithSavedProgress(ISudokuGameLevelController& level) override;
    void StartTrackingProgress(std::shared_ptr<ISudokuGameLevelController> level) override;
    void WithStatisticsController(std::shared_ptr<IGameStatisticsController> statistics) override {
        statistics_ = statistics;
    }
    void Stop() override;
    void ClearProgress() override;

    int SavedLevelIndex() const override { return saved_level_index_; }
    void SetLevelIndex(int level_index) override { saved_level_index_ = level_index; }

private:
    void HandleProgressChanged();
    void SaveLater();
    engine::Routine SaveAfterDelay();
    void Save();

    engine::files::Preferences& preferences_;
    game_foundation::engine_events::IEngineEventRaiser& event_raiser_;
    std::shared_ptr<ISudokuGameLevelController> level_; // null while no level is tracked
    std::weak_ptr<IGameStatisticsController> statistics_;
    engine::Subscriptions events_;
    engine::Routine delayed_save_;
    // The record of a level that can be continued; empty when there is none.
    std::string offered_;
    int saved_level_index_ = 0;
    int saved_time_additions_ = 0;
};

// For the daily puzzle, which can't be continued.
class EmptyGameProgressController final : public IGameProgressController {
public:
    bool HasProgress() const override { return false; }
    bool StartGameWithSavedProgress(ISudokuGameLevelController&) override { return false; }
    void StartTrackingProgress(std::shared_ptr<ISudokuGameLevelController>) override {}
    void WithStatisticsController(std::shared_ptr<IGameStatisticsController>) override {}
    void Stop() override {}
    void ClearProgress() override {}
};

} // namespace sudoku::level
