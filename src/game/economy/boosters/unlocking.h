/*
 * Declares the service that tells which boosters are unlocked and unlocks them. It holds the
 * unlock records and works through the features activator and the booster storage. Until
 * Initialize the list of records is empty, so no booster counts as unlocked.
 */
#pragma once

#include "game/economy/api/booster_configs.h"
#include "game/game_foundation/features_activator/features.h"

namespace economy::boosters {

// Which boosters are unlocked is saved by the features activator, not here.
class BoostersUnlockModuleFacade final : public IBoostersUnlockModuleFacade {
public:
    BoostersUnlockModuleFacade(game_foundation::features_activator::IFeaturesActivator& features,
                               IBoosterStorageFacade& storage)
        : features_(features), storage_(storage) {}

    // Copies the list. A further call replaces it, so pointers from GetBoosterUnlockData must not
    // be kept across one.
    void Initialize(const BoostersUnlockDataProvider& config) override { unlocks_ = config.boosters_unlock_data; }
    const std::vector<BoosterUnlockDataModel>& BoostersUnlockData() const override { return unlocks_; }
    const BoosterUnlockDataModel* GetBoosterUnlockData(BoosterType type) const override;

    bool IsBoosterUnlocked(BoosterType type) const override;
    void UnlockBooster(BoosterType type) override;
    void UnlockBoostersBelow(int level_index) override;

private:
    void OpenFeatures(const BoosterUnlockDataModel& unlock);

    // Both references are only borrowed, so the activator and the storage must outlive this
    // object.
    game_foundation::features_activator::IFeaturesActivator& features_;
    IBoosterStorageFacade& storage_;
    std::vector<BoosterUnlockDataModel> unlocks_;
};

} // namespace economy::boosters
