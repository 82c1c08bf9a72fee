/*
 * Builds the data with which a reward is shown. Chests take the path through ShownChest, which
 * adds the chest's name and its nearest pity reward; other rewards go straight to Shown, which
 * fills in the part common to both.
 */
#include "game/economy/rewards/dependencies_manager.h"

#include "game/economy/api/reward_names.h"

namespace economy::rewards {

void RewardDependenciesManager::Initialize(RewardsVisualProvider visuals, VisualizedRewardsProvider visualized) {
    visuals_ = std::move(visuals);
    visualized_ = std::move(visualized);
}

RewardVisualDataDataModel RewardDependenciesManager::GetRewardVisualDataModel(const RewardModel& reward) const {
    if (reward.reward_tag == RewardsNamesHelper::ChestRewardTag) return ShownChest(reward);
    // The tag goes last here, unlike in reward type names: reward "gold" with tag "profile" looks
    // for the visual "gold.profile".
    return Shown(reward, reward.reward_tag.empty() ? reward.reward : reward.reward + "." + reward.reward_tag);
}

RewardVisualDataDataModel RewardDependenciesManager::Shown(const RewardModel& reward, std::string visual_id) const {
    RewardVisualDataDataModel shown{.visual_id = std::move(visual_id), .amount = reward.amount};
    // A reward without a format of its own keeps the default one.
    if (const auto* const format = GetRewardStringFormat(reward.reward)) shown.string_format_model = *format;
    return shown;
}

RewardVisualDataDataModel RewardDependenciesManager::ShownChest(const RewardModel& reward) const {
    const chests::ChestModel* const chest = chests_.GetChestData(reward.reward);
    if (!chest) throw engine::KeyError("Not found chest with id " + reward.reward + "!");
    RewardVisualDataDataModel shown = Shown(reward, chest->meta.visual_id);
    shown.name_localization_key = chest->meta.name_localization_key;

    const auto openings_left = [&](const chests::ChestPityTimerDataModel& timer) {
        // Openings still missing until the timer is due: a limit of 10 with a count of 7 leaves 3.
        return std::int64_t(timer.pity_timer) - chests_.GetChestPityTimer(chest->id, timer.id);
    };
    // The timer closest to its limit wins, and the first one on a tie. With no timers this is the
    // end iterator, and the pity fields keep their defaults.
    const auto next = std::ranges::min_element(chest->pity_timers, {}, openings_left);
    if (next != chest->pity_timers.end()) {
        shown.pity_timer_reward_localization_key = next->reward_localization_key;
        shown.pity_time = engine::ToText(openings_left(*next));
    }
    return shown;
}

} // namespace economy::rewards
