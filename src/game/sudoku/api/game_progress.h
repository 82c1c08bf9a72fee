// Saves a level in progress on the device, so that the player can continue it later.
#pragma once

#include "game/sudoku/api/level.h"

namespace sudoku::level {

class IGameStatisticsController;

class IGameProgressController {
public:
    virtual ~IGameProgressController() = default;

    // Whether a saved level is waiting to be continued. It is offered once.
    virtual bool HasProgress() const = 0;
    // `level` must be the one that was saved. Returns false and logs an error when no level is saved or its record
    // can't be read.
    [[nodiscard]] virtual bool StartGameWithSavedProgress(ISudokuGameLevelController& level) = 0;
    // From now on the level is saved some seconds after each change, and at once when the player leaves the game.
    virtual void StartTrackingProgress(std::shared_ptr<ISudokuGameLevelController> level) = 0;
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
};

} // namespace sudoku::level
