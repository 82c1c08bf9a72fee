/*
 * Grants rewards by handing each to the handler registered under its key, and then granting in
 * turn what that handler found inside. `ProcessReward` walks the list through `Grant`, which
 * collects the granted rewards and the latest failure in one `Grants`. Listeners are told before
 * the first grant and after the last. The handlers sit in one vector with at most one for a type,
 * and lookups go through `Find`.
 */
#include "game/economy/rewards/rewards_manager.h"

#include "game/game_foundation/logger/project_logger.h"

namespace economy::rewards {

std::vector<RewardModel> RewardsManager::ProcessReward(const RewardsModel& rewards,
                                                       const ProcessRewardMetaModel& meta) {
    // Both may belong to a kept transaction, which a listener commits while the grant goes on.
    const std::vector<RewardModel> due = rewards.rewards;
    const ProcessRewardMetaModel why = meta;

    BeforeRewardsProceed.RaiseToEach();
    Grants granted;
    for (const RewardModel& reward : due) Grant(reward, 0, why, granted);
    // A failure reaches the caller only when nothing was granted, and `RewardsProceed` is then not
    // raised. If two of three rewards were granted, it is just logged, so that caller and
    // listeners still learn of those two.
    if (granted.failure && granted.rewards.empty()) std::rethrow_exception(granted.failure);
    if (granted.failure) game_foundation::logger::ProjectLogger::LogException(granted.failure);
    RewardsProceed.RaiseToEach(why, granted.rewards);
    return std::move(granted.rewards);
}

void RewardsManager::Grant(const RewardModel& reward, int depth, const ProcessRewardMetaModel& meta, Grants& granted) {
    const auto handler = Find(reward.HandlerKey());
    // Depth counts from 0, so with a `MaxDepth` of 5 the depths 0 to 4 are granted. A reward
    // without a handler is skipped silently, together with whatever it holds.
    if (!handler || depth >= MaxDepth) return;
    std::vector<RewardModel> inside;
    try {
        inside = handler->Process(reward, meta);
    } catch (...) {
        granted.failure = std::current_exception();
        return;
    }
    // The outer reward precedes its contents: a box with a bag of coins and then a gem gives box,
    // bag, coins, gem.
    granted.rewards.push_back(reward);
    for (const RewardModel& nested : inside) Grant(nested, depth + 1, meta, granted);
}

void RewardsManager::Register(std::shared_ptr<IRewardController> handler) {
    const auto place = std::ranges::find(handlers_, handler->RewardType(), &IRewardController::RewardType);
    if (place == handlers_.end())
        handlers_.push_back(std::move(handler));
    else
        *place = std::move(handler);
}

void RewardsManager::Unregister(const IRewardController& handler) {
    // The key is copied first, since the erasure may destroy `handler` itself. Whatever is
    // registered under that type goes, even if it is another object.
    std::erase_if(handlers_, [key = handler.RewardType()](const auto& known) { return known->RewardType() == key; });
}

std::vector<std::string> RewardsManager::AvailableRewardTypes() const {
    std::vector<std::string> keys;
    for (const auto& handler : handlers_) keys.push_back(handler->RewardType());
    return keys;
}

const RewardMetaProvider* RewardsManager::GetDescription(std::string_view handler_key) const {
    const auto handler = FindOrComplain(handler_key);
    return handler ? &handler->Description() : nullptr;
}

std::vector<RewardModel> RewardsManager::GetPossibleRewards(std::string_view handler_key) const {
    const auto handler = FindOrComplain(handler_key);
    if (!handler) return {};
    std::vector<RewardModel> possible = handler->GetPossibleNestedRewards();
    std::erase_if(possible, [this](const RewardModel& nested) { return !HasReward(nested.reward); });
    return possible;
}

std::shared_ptr<IRewardController> RewardsManager::Find(std::string_view handler_key) const {
    const auto found = std::ranges::find(handlers_, handler_key, &IRewardController::RewardType);
    return found == handlers_.end() || handler_key.empty() ? nullptr : *found;
}

std::shared_ptr<IRewardController> RewardsManager::FindOrComplain(std::string_view handler_key) const {
    const auto handler = Find(handler_key);
    if (!handler)
        game_foundation::logger::ProjectLogger::LogError("Not Found Reward Handler for " + std::string(handler_key));
    return handler;
}

} // namespace economy::rewards
