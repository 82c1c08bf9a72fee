// The campaign's levels, and the flow around the one that is played.
#pragma once

#include <string>

#include "engine/base/enumeration.h"

namespace sudoku::level {
class IGameProgressController;
}

namespace sudoku::campaign {

NAMED_ENUM(GameModeType, std::int32_t, Campaign, DailySudoku)

class ICampaignGameModeFacade {
public:
    virtual ~ICampaignGameModeFacade() = default;

    // The level that comes next; after the last one it stays the last. Counted from 0.
    virtual std::string MaxLevelId() const = 0;
    virtual int MaxLevelIndex() const = 0;
};

// Lives as long as the screen on which its level is played.
class IGameFlowController {
public:
    virtual ~IGameFlowController() = default;

    virtual campaign::GameModeType GameModeType() const = 0;
    virtual std::string LevelId() const = 0;
    // Its place in the campaign; -1 for the daily puzzle.
    virtual int LevelIndex() const = 0;
    virtual int AttemptNumber() const = 0;
    virtual level::IGameProgressController& GameProgressController() = 0;

    // After every start and restart of the level.
    virtual void StartLevel() = 0;
    // When it is won; the time is in seconds.
    virtual void CompleteLevel(int score, int stars, int time_spent) = 0;
};

} // namespace sudoku::campaign
