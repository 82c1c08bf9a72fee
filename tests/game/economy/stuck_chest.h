// A chest that can't be opened, for tests of those who grant rewards.
#pragma once

#include "engine/base/errors.h"
#include "game/economy/api/reward_handlers.h"

namespace economy::rewards {

class StuckChest final : public IRewardController {
public:
    explicit StuckChest(std::string type) : type_(std::move(type)) {}

    const std::string& RewardType() const override { return type_; }
    const RewardMetaProvider& Description() const override { return description_; }
    std::vector<RewardModel> Process(const RewardModel&, const ProcessRewardMetaModel&) override {
        throw engine::StateError("stuck lid");
    }
    std::vector<RewardModel> GetPossibleNestedRewards() const override { return {}; }

private:
    const std::string type_;
    const RewardMetaProvider description_;
};

} // namespace economy::rewards
