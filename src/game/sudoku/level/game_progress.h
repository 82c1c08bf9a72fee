// Saves the campaign level that is being played on the device.
#pragma once

#include "engine/files/preferences.h"
#include "game/app/api/versions.h"
#include "game/sudoku/api/game_progress.h"
#include "game/sudoku/api/statistics.h"

namespace sudoku::level {

class CampaignGameProgressController final : public ICampaignGameProgressController {
public:
    CampaignGameProgressController(engine::files::Preferences& preferences,
                                   game_foundation::engine_events::IEngineEventRaiser& event_raiser,
                                   const app::versions::IVersionManager& versions);

    bool HasProgress() const override;
    bool StartGameWithSavedProgress(ISudokuGameLevelController& level) override;
    void StartTrackingProgress(std::shared_ptr<ISudokuGameLevelController> level) override;
    void Save() override;
    void WithStatisticsController(std::shared_ptr<IGameStatisticsController> statistics) override {
        statistics_ = statistics;
    }
    void Stop() override;
    void ClearProgress() override;

    int SavedLevelIndex() const override { return saved_level_index_; }
    void SetLevelIndex(int level_index) override { saved_level_index_ = level_index; }
    void StopWhen(engine::Task<> win_is_on_disk) override;

private:
    void EndTracking();
    bool HasOneCellLeft() const;
    void HandleProgressChanged();
    void SaveWithin(float seconds);
    engine::Routine SaveAfter(float seconds);
    std::string SavedRecord();
    std::int64_t PresentProfile() const;
    engine::Routine DeleteWhen(engine::Task<> win_is_on_disk);
    void Delete();

    engine::files::Preferences& preferences_;
    // The record once more, with a checksum, in case the preferences are damaged. Nobody flushes it: after a power cut
    // it may be an old one, or be there again after it was deleted. So both have a number, which grows with every
    // change, and the copy counts only when its number is not the smaller one.
    const std::filesystem::path copy_;
    int number_ = 0;
    game_foundation::engine_events::IEngineEventRaiser& event_raiser_;
    const app::versions::IVersionManager& versions_;
    std::shared_ptr<ISudokuGameLevelController> level_; // null while no level is tracked
    std::weak_ptr<IGameStatisticsController> statistics_;
    engine::Subscriptions events_;
    engine::Routine delayed_save_;
    // Waits while the record is of a level that is won.
    engine::Routine deletion_;
    // The record of a level that can be continued; empty when there is none.
    std::string record_;
    int saved_level_index_ = 0;
    // The profile with which the level was played last; 0 when that is not known.
    std::int64_t profile_ = 0;
    int saved_time_additions_ = 0;
    bool had_one_cell_left_ = false;
};

// For the daily puzzle, which can't be continued.
class EmptyGameProgressController final : public IGameProgressController {
public:
    bool HasProgress() const override { return false; }
    bool StartGameWithSavedProgress(ISudokuGameLevelController&) override { return false; }
    void StartTrackingProgress(std::shared_ptr<ISudokuGameLevelController>) override {}
    void Save() override {}
    void WithStatisticsController(std::shared_ptr<IGameStatisticsController>) override {}
    void Stop() override {}
    void ClearProgress() override {}
};

} // namespace sudoku::level
