// The campaign's levels, and the flow around the one that is played.
#pragma once

#include <string>

#include "engine/base/enumeration.h"

namespace sudoku::campaign {

NAMED_ENUM(GameModeType, std::int32_t, Campaign, DailySudoku)

class ICampaignGameModeFacade {
public:
    virtual ~ICampaignGameModeFacade() = default;

    // The level that comes next; after the last one it stays the last. Counted from 0.
    virtual std::string MaxLevelId() const = 0;
    virtual int MaxLevelIndex() const = 0;
};

class IGameFlowController {
public:
    virtual ~IGameFlowController() = default;

    virtual campaign::GameModeType GameModeType() const = 0;
    virtual int LevelIndex() const = 0;
};

} // namespace sudoku::campaign
