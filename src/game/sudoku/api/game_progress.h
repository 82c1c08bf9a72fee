// Keeps a level in progress on the device, so that the player can go on with it later.
#pragma once

#include "game/sudoku/api/level.h"

namespace sudoku::level {

class IGameStatisticsController;

class IGameProgressController {
public:
    virtual ~IGameProgressController() = default;

    // A level of an earlier run is there to go on with. It is offered once.
    virtual bool HasProgress() const = 0;
    // The level must be the saved one. False, with a log line, when there is nothing or it can't be read.
    [[nodiscard]] virtual bool StartGameWithSavedProgress(ISudokuGameLevelController& level) = 0;
    // From now on this level is saved after changes and whenever the player leaves.
    virtual void StartTrackingProgress(std::shared_ptr<ISudokuGameLevelController> level) = 0;
    // Are saved with the level, as long as their owner keeps them.
    virtual void WithStatisticsController(std::shared_ptr<IGameStatisticsController> statistics) = 0;
    // The level has ended: nothing of it is kept.
    virtual void Stop() = 0;
    virtual void ClearProgress() = 0;
};

class ICampaignGameProgressController : public IGameProgressController {
public:
    // The place of the saved level in the campaign.
    virtual int SavedLevelIndex() const = 0;
    virtual void SetLevelIndex(int level_index) = 0;
};

} // namespace sudoku::level
