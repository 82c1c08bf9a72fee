// The rewards of a window, arranged by how many they are.
#pragma once

#include "game/feature_windows/reward_previews/shop_reward.h"

namespace feature_windows::reward_windows {

struct RewardViewModel final : reward_previews::ShopRewardViewModel {
    RewardViewModel(const RewardServices& services, const RewardModel& reward, float delay, HeldValue<bool> is_taken)
        : ShopRewardViewModel(services, reward), delay(delay), on_pressed_close_button_token(std::move(is_taken)) {}

    // Seconds until it appears.
    const float delay;
    const HeldValue<bool> on_pressed_close_button_token;
};

struct RewardGridViewModel final : IViewModelMarkup {
    RewardGridViewModel(const RewardServices& services, const std::vector<RewardModel>& shown,
                        const HeldValue<bool>& on_pressed_close_button_token);

    std::vector<std::shared_ptr<RewardViewModel>> rewards;
    // Seconds until all have appeared.
    float fly_duration = 0;
};

// Flights start from its registered element, "product." and the id of the reward. Its animator gets the triggers "show"
// and "close".
class RewardView final : public BaseSpecificUiElementView<RewardViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("animator", &RewardView::animator_);
        type.Field("icon", &RewardView::icon_);
        type.Field("amount", &RewardView::amount_);
        type.Field("reward_ui_element", &RewardView::reward_ui_element_);
    }

private:
    void OnModelResolve() override;
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;
    Routine Appear();

    Ref<Animator> animator_;
    Ref<PictureView> icon_;
    Ref<Text> amount_;
    Ref<RegisteredUiElement> reward_ui_element_;
};

// The place of one reward. Its template is that of the reward's id; else that of its tag, if it has one; else that of
// what stands before the first dot, or the default.
class RewardHolderView final : public BaseSpecificUiElementView<RewardViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("template_references", &RewardHolderView::template_references_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    const SceneObjectReference* GetTemplate() const;

    std::shared_ptr<pictures::SceneObjectReferencesDictionary> template_references_;
};

class BaseRewardConfigurationView : public BaseSpecificUiElementView<RewardGridViewModel> {
public:
    // How many rewards it has room for.
    virtual std::size_t RewardsCount() const = 0;
};

class FixedRewardsConfigurationView final : public BaseRewardConfigurationView {
public:
    std::size_t RewardsCount() const override { return reward_holders_.size(); }

    static void Describe(auto& type) {
        type.template Base<BaseRewardConfigurationView>();
        type.Field("reward_holders", &FixedRewardsConfigurationView::reward_holders_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    std::vector<Ref<RewardHolderView>> reward_holders_;
};

class GridRewardsConfigurationView final : public BaseRewardConfigurationView {
public:
    std::size_t RewardsCount() const override { return std::max(max_rewards_count_, 0); }

    static void Describe(auto& type) {
        type.template Base<BaseRewardConfigurationView>();
        type.Field("max_rewards_count", &GridRewardsConfigurationView::max_rewards_count_);
        type.Field("reward_holder_reference", &GridRewardsConfigurationView::reward_holder_reference_);
        type.Field("rewards_parent", &GridRewardsConfigurationView::rewards_parent_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    int max_rewards_count_ = 999;
    SceneObjectReference reward_holder_reference_;
    Ref<SceneObject> rewards_parent_;
};

// Shows the smallest configuration that has room for all, and of equals the first.
class RewardGridView final : public BaseSpecificUiElementView<RewardGridViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("configurations", &RewardGridView::configurations_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    std::vector<Ref<BaseRewardConfigurationView>> configurations_;
};

} // namespace feature_windows::reward_windows
