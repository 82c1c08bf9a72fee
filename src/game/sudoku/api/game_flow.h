// The way of one level through the game: which one it is, and what its start and its end mean.
#pragma once

#include "game/sudoku/api/level.h"

namespace sudoku::level {

NAMED_ENUM(GameModeType, int, Campaign, DailySudoku)

class IGameStatisticsController;

// Keeps a level in progress on the device, so that the player can go on with it later.
class IGameProgressController {
public:
    virtual ~IGameProgressController() = default;

    // A level of an earlier run is there to go on with. It is offered once.
    virtual bool HasProgress() const = 0;
    // The level must be the saved one. False, with a log line, when there is nothing or it can't be read.
    [[nodiscard]] virtual bool StartGameWithSavedProgress(ISudokuGameLevelController& level) = 0;
    // From now on this level is saved after changes and whenever the player leaves.
    virtual void StartTrackingProgress(std::shared_ptr<ISudokuGameLevelController> level) = 0;
    // Is saved with the level.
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

// Lives as long as the screen on which its level is played.
class IGameFlowController {
public:
    virtual ~IGameFlowController() = default;

    virtual GameModeType GameModeType() const = 0;
    virtual IGameProgressController& GameProgressController() = 0;
    virtual const std::string& LevelId() const = 0;
    // In the campaign, from 0; -1 for the daily puzzle.
    virtual int LevelIndex() const = 0;
    virtual int AttemptNumber() const = 0;

    // After every start and restart of the level.
    virtual void StartLevel() = 0;
    // When it is won; the time is in seconds.
    virtual void CompleteLevel(int score, int stars, int time_spent) = 0;
};

} // namespace sudoku::level
