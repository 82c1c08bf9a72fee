// Extra time and boosters that a player can get for a level. Times are in seconds.
#pragma once

#include "game/economy/api/boosters.h"

namespace sudoku::level_data {

struct SudokuGameAdditionalTimeCostDataModel {
    int purchases_count = 0; // how often the player has bought time in this level before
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
    // The player gets one booster of this type.
    virtual economy::boosters::BoosterType AdditionalBoosterFromLevelStart() const = 0;

    // --- when the time is over ---
    virtual int AdditionalTimeForAd() const = 0;
    virtual int AdditionalTimeForGems() const = 0;
    // The price of more time after so many purchases in the same level. Null when the list leaves out that count.
    virtual const SudokuGameAdditionalTimeCostDataModel* GetAdditionalTimeCostData(int purchases_count) const = 0;

    // The seconds between two cells of a completed group, which play an animation one after another.
    virtual float DelayBetweenSuccessAnimations() const = 0;
};

} // namespace sudoku::level_data
