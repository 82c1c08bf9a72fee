/*
 * Derives whether a booster is unlocked from the features that its config record names, and
 * unlocks it by bringing those features to their final state. There is no separate flag for a
 * booster, so opening its features by any other way unlocks it too.
 */
#include "game/economy/boosters/unlocking.h"

#include "engine/base/first_with.h"
#include "game/economy/api/reward_names.h"

namespace economy::boosters {

const BoosterUnlockDataModel* BoostersUnlockModuleFacade::GetBoosterUnlockData(BoosterType type) const {
    return engine::FirstWith(unlocks_, &BoosterUnlockDataModel::booster_type, type);
}

bool BoostersUnlockModuleFacade::IsBoosterUnlocked(BoosterType type) const {
    const BoosterUnlockDataModel* const unlock = GetBoosterUnlockData(type);
    const auto is_open = [this](const std::string& feature) { return features_.IsFeatureInFinalState(feature); };
    // A booster without a record is never unlocked. One with an empty feature list always is,
    // since all_of is true for an empty range.
    return unlock && std::ranges::all_of(unlock->feature_names, is_open);
}

void BoostersUnlockModuleFacade::UnlockBooster(BoosterType type) {
    const BoosterUnlockDataModel* const unlock = GetBoosterUnlockData(type);
    // Has to come before OpenFeatures, after which the booster would count as unlocked. It also
    // keeps a second call from giving the starting boosters again.
    if (!unlock || IsBoosterUnlocked(type)) return;
    OpenFeatures(*unlock);
    storage_.Add(
        type, unlock->boosters_on_start,
        {rewards::RewardModificationReason::BoosterUnlock, rewards::RewardsMetaConst::BoosterUnlockDescription});
    BoosterUnlocked.Raise(type);
}

void BoostersUnlockModuleFacade::UnlockBoostersBelow(int level_index) {
    // The comparison is strict: at level index 10 a required progress of 9 is opened, 10 is not.
    // No starting boosters are given and BoosterUnlocked is not raised.
    for (const BoosterUnlockDataModel& unlock : unlocks_)
        if (unlock.required_progress < level_index) OpenFeatures(unlock);
}

void BoostersUnlockModuleFacade::OpenFeatures(const BoosterUnlockDataModel& unlock) {
    for (const std::string& feature : unlock.feature_names)
        if (!features_.IsFeatureInFinalState(feature))
            features_.ChangeFeatureState(game_foundation::features_activator::FeatureState::Final, feature);
}

} // namespace economy::boosters
