/*
 * Gathers in one object what the game needs to hand out and show rewards: fresh handlers, visual
 * data, text formats, descriptions and animation delays. Lookups are passed on to the config
 * providers, while visual data is put together here. Two providers are stored by value and arrive
 * through Initialize, which has to run before VisualizeReward can give a useful answer.
 */
#pragma once

#include "game/economy/rewards/handlers.h"
#include "game/economy/rewards/packaged_configs.h"

namespace economy::rewards {

class RewardDependenciesManager final : public IRewardDependenciesManager {
public:
    RewardDependenciesManager(RewardHandlers& handlers, chests::IChestsManager& chests,
                              RewardsStringFormatProvider& formats, RewardsAnimationDelayProvider& delays,
                              RewardsDescriptionDataProvider& descriptions)
        : handlers_(handlers), chests_(chests), formats_(formats), delays_(delays), descriptions_(descriptions) {}

    void Initialize(RewardsVisualProvider visuals, VisualizedRewardsProvider visualized) override;
    // Each call builds a new list. The handlers in it point back to handlers_ and its services,
    // which must outlive them.
    RewardHandlers::List GetRewardControllers() override { return handlers_.Make(); }

    bool VisualizeReward(std::string_view reward) const override {
        // A reward is visualized if it is listed itself or if its group is.
        return visualized_.IsVisualized(reward) || visualized_.IsGroupVisualized(reward);
    }
    RewardVisualDataDataModel GetRewardVisualDataModel(const RewardModel& reward) const override;
    RewardVisualDataDataModel GetRewardVisualDataModel(const RewardModel& reward,
                                                       const shop::StoreProductMetaModel& product) const override {
        // The product's visual id replaces the reward's own. A chest sold this way skips
        // ShownChest too, so it gets no chest name or pity data.
        return Shown(reward, product.visual_id);
    }
    // Null when the reward has no format; Shown relies on this to keep the default.
    const RewardStringFormatModel* GetRewardStringFormat(std::string_view reward) const override {
        return formats_.GetStringFormat(reward);
    }
    const RewardDescriptionModel* GetRewardDescription(const RewardModel& reward) const override {
        return descriptions_.GetDescription(reward.reward);
    }

    // Throws KeyError for a view type without configured delays, as does the start delay below.
    float GetAnimationDelay(std::string_view view_type) const override {
        return delays_.GetDelays(view_type).animation_delay;
    }
    float GetStartAnimationDelay(std::string_view view_type) const override {
        return delays_.GetDelays(view_type).start_delay;
    }

private:
    RewardVisualDataDataModel Shown(const RewardModel& reward, std::string visual_id) const;
    RewardVisualDataDataModel ShownChest(const RewardModel& reward) const;

    // The references are not owned, so their targets must live longer than this object.
    RewardHandlers& handlers_;
    chests::IChestsManager& chests_;
    const RewardsStringFormatProvider& formats_;
    const RewardsAnimationDelayProvider& delays_;
    const RewardsDescriptionDataProvider& descriptions_;
    RewardsVisualProvider visuals_;
    VisualizedRewardsProvider visualized_;
};

} // namespace economy::rewards
