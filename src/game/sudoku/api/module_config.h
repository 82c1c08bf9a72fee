// What players can get on top of a level, and what else all levels have in common. Times are in seconds.
#pragma once

#include "game/economy/api/boosters.h"

namespace sudoku::level_data {

struct SudokuGameAdditionalTimeCostDataModel {
    int purchases_count = 0; // in this level, before this one
    int gems_cost = 0;

    static void Describe(auto& type) {
        type.Field("purchases_count", &SudokuGameAdditionalTimeCostDataModel::purchases_count);
        type.Field("gems_cost", &SudokuGameAdditionalTimeCostDataModel::gems_cost);
    }
};

class ISudokuGameModuleDataProvider {
public:
    virtual ~ISudokuGameModuleDataProvider() = default;

    // --- for an advert before the level ---
    virtual int AdditionalTimeFromLevelStart() const = 0;
    // One of them.
    virtual economy::boosters::BoosterType AdditionalBoosterFromLevelStart() const = 0;

    // --- when the time is over ---
    virtual int AdditionalTimeForAd() const = 0;
    virtual int AdditionalTimeForGems() const = 0;
    // The price of the next purchase after so many in this level. Null when the list leaves that count out.
    virtual const SudokuGameAdditionalTimeCostDataModel* GetAdditionalTimeCostData(int purchases_count) const = 0;

    // When the cells of a complete group take their turns.
    virtual float DelayBetweenSuccessAnimations() const = 0;
};

} // namespace sudoku::level_data
