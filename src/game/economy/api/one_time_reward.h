// The one-time reward: a present that every player gets once, as soon as a condition has held.
#pragma once

#include "game/economy/api/rewards.h"
#include "game/game_foundation/expressions/expressions.h"
#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace economy::gifts {

struct OneTimeRewardModel : core::serialize::SavedRecord<OneTimeRewardModel> {
    rewards::RewardModel reward;

    static void Keys(auto& key, auto& model) { key("reward", model.reward); }
};

// The config "one_time_reward_config".
struct OneTimeRewardConfigModel : core::serialize::SavedRecord<OneTimeRewardConfigModel> {
    game_foundation::expressions::ExpressionsModel availability_condition;
    OneTimeRewardModel reward;

    static void Keys(auto& key, auto& model) {
        key("availability_condition", model.availability_condition);
        key("reward", model.reward);
    }
};

class IOneTimeRewardFacade : public core::serialize::IMementoController {
public:
    virtual void Initialize(OneTimeRewardConfigModel config) = 0;
    // Asks the availability condition. Once that has held, the reward stays available for good.
    virtual void ValidateFeature() = 0;
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsFeatureAvailableToken() = 0;

    virtual const OneTimeRewardModel& Reward() const = 0;
    virtual bool IsRewardReceived() const = 0;
    // Grants it at every call while it is available: ask `IsRewardReceived` first.
    virtual void ReceiveReward() = 0;
    // For the debug menu. `IsFeatureAvailableToken` keeps its value until the next start of the program.
    virtual void Reset() = 0;
};

} // namespace economy::gifts
