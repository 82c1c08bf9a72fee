// The laddered offer: rewards that are claimed one after the other, from the first again every day.
#pragma once

#include "game/economy/api/rewards.h"
#include "game/game_foundation/expressions/expressions.h"
#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace economy::gifts {

struct LadderedOfferRewardItemModel : core::serialize::SavedRecord<LadderedOfferRewardItemModel> {
    rewards::RewardModel reward_model;

    static void Keys(auto& key, auto& model) { key("reward_model", model.reward_model); }
};

// The config "laddered_offer_config".
struct LadderedOfferConfigModel : core::serialize::SavedRecord<LadderedOfferConfigModel> {
    game_foundation::expressions::ExpressionsModel availability_condition;
    std::vector<LadderedOfferRewardItemModel> rewards;

    static void Keys(auto& key, auto& model) {
        key("availability_condition", model.availability_condition);
        key("rewards", model.rewards);
    }
};

class ILadderedOfferFacade : public core::serialize::IMementoController {
public:
    virtual void Initialize(LadderedOfferConfigModel config) = 0;
    // Asks the availability condition. Once that has held, the ladder stays available for good.
    virtual void ValidateFeature() = 0;
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsFeatureAvailableToken() = 0;

    // Raised after a claim, at the start of a new day, after `Reset`, and when another profile has come.
    engine::Event<> RewardsUpdated;
    virtual const std::vector<LadderedOfferRewardItemModel>& AllRewards() const = 0;
    // The index of the next step, or the number of steps when all are claimed. `nullopt` while the ladder is not
    // available.
    virtual std::optional<int> GetAvailableRewardIndex() const = 0;
    // Grants the next step. Whether the player has watched an advertisement for it is the caller's business.
    virtual void ReceiveAvailableReward() = 0;
    // The midnight, on the player's wall clock, at which the ladder begins again.
    virtual engine::DateTime ResetTime() const = 0;
    // For the debug menu. `IsFeatureAvailableToken` keeps its value until the next start of the program.
    virtual void Reset() = 0;
};

} // namespace economy::gifts
