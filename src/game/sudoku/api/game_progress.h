// Saves a level in progress on the device, so that the player can continue it later.
#pragma once

#include "game/sudoku/api/level.h"

namespace sudoku::level {

class IGameStatisticsController;

class IGameProgressController {
public:
    virtual ~IGameProgressController() = default;

    // Whether there is the record of a level that can be continued. False from its continuation until its next save,
    // and for the record of another profile, which stays until a level is started.
    virtual bool HasProgress() const = 0;
    // `level` must be the one that was saved. Returns false and logs an error when no level is saved or its record
    // can't be read.
    [[nodiscard]] virtual bool StartGameWithSavedProgress(ISudokuGameLevelController& level) = 0;
    // From now on the level is saved some seconds after each change, and at once when the player leaves the game or has
    // one cell left to fill.
    virtual void StartTrackingProgress(std::shared_ptr<ISudokuGameLevelController> level) = 0;
    // Call this when the player has paid for a change of the level: it must not be lost while the payment is kept.
    virtual void Save() = 0;
    // The statistics are saved with the level, as long as their owner keeps them alive.
    virtual void WithStatisticsController(std::shared_ptr<IGameStatisticsController> statistics) = 0;
    // Call this when the level has ended. Its record is deleted.
    virtual void Stop() = 0;
    virtual void ClearProgress() = 0;
};

class ICampaignGameProgressController : public IGameProgressController {
public:
    // The index of the saved level in the campaign.
    virtual int SavedLevelIndex() const = 0;
    virtual void SetLevelIndex(int level_index) = 0;
    // Call this in place of `Stop` when the level is won. Its record stays until `win_is_on_disk` ends, so that
    // whatever happens meanwhile leaves the player the win or the level.
    virtual void StopWhen(engine::Task<> win_is_on_disk) = 0;
};

} // namespace sudoku::level
