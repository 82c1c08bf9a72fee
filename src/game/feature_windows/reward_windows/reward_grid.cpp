/*
 * Builds the staggered list of rewards and lays it out in one of several configurations. The grid
 * view picks a configuration, whose holders each choose a template for their reward, and the view
 * made from it waits out its own delay before appearing. All rewards share one token, so a single
 * change of it plays the closing animation on each of them.
 */
#include "game/feature_windows/reward_windows/reward_grid.h"

#include "game/shop/api/store_names.h"

namespace feature_windows::reward_windows {

RewardGridViewModel::RewardGridViewModel(const RewardServices& services, const std::vector<RewardModel>& shown,
                                         const HeldValue<bool>& on_pressed_close_button_token) {
    constexpr std::string_view view_type = "shop_reward";
    constexpr float seconds_to_appear = 0.3f;
    float delay = services.reward_dependencies.GetStartAnimationDelay(view_type);
    // Each reward starts one step after the one before. With a start of 0.5, a step of 0.1 and
    // three rewards, the delays are 0.5, 0.6 and 0.7.
    for (const RewardModel& reward : shown) {
        rewards.push_back(std::make_shared<RewardViewModel>(services, reward, delay, on_pressed_close_button_token));
        delay += services.reward_dependencies.GetAnimationDelay(view_type);
    }
    // The loop has already added a step after the last reward, so the example gives 0.8 + 0.3 =
    // 1.1 seconds. The window waits this long before it reports the rewards as appeared.
    fly_duration = delay + seconds_to_appear;
}

// --- one reward ---

void RewardView::OnModelResolve() {
    // RewardDelivery::Collect looks up the start of a flight by the same helper and reward id, so
    // both must keep using them alike.
    reward_ui_element_->id = shop::StoreNamesHelper::GetProductRegisteredElementId(ViewModel().reward_model.reward);
    amount_->SetText(ViewModel().amount_text);
}

void RewardView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(icon_).ToModel(PictureOf(ViewModel().reward_visual_data_model.visual_id));
}

void RewardView::OnStartActive() {
    StartRoutine(Appear());
    subscriptions +=
        ViewModel().on_pressed_close_button_token->ModelChanged.Subscribe([this] { animator_->SetTrigger("close"); });
}

Routine RewardView::Appear() {
    co_await engine::Seconds(ViewModel().delay);
    animator_->SetTrigger("show");
}

void RewardHolderView::Bind(BindingsProvider& bindings) {
    // Without a template nothing is bound and the place stays empty. The reward view gets the very
    // model of its holder.
    if (const auto* const look = GetTemplate()) bindings.BindReference<RewardView>(*look).ToModel(SharedViewModel());
}

const SceneObjectReference* RewardHolderView::GetTemplate() const {
    const RewardModel& reward = ViewModel().reward_model;
    if (const auto* const own = template_references_->GetReference(reward.reward)) return own;
    // A tagged reward does not go on to the default: when its tag has no template either, the
    // result is null.
    if (!reward.reward_tag.empty()) return template_references_->GetReference(reward.reward_tag);
    // "profile.coins" looks for "profile". An id without a dot is looked up whole, as substr then
    // takes everything.
    return &template_references_->GetReferenceOrDefault(reward.reward.substr(0, reward.reward.find('.')));
}

// --- the arrangements ---

void FixedRewardsConfigurationView::Bind(BindingsProvider& bindings) {
    const auto& rewards = ViewModel().rewards;
    // Holders left over get a null model: with two rewards and five holders, the last three get
    // none.
    for (std::size_t i = 0; i < reward_holders_.size(); ++i)
        bindings.BindInstance(reward_holders_[i]).ToModel(i < rewards.size() ? rewards[i] : nullptr);
}

void GridRewardsConfigurationView::Bind(BindingsProvider& bindings) {
    bindings.BindReference<RewardHolderView>(reward_holder_reference_)
        .ToListModel(ViewModel().rewards)
        .ToHierarchy(rewards_parent_);
}

void RewardGridView::Bind(BindingsProvider& bindings) {
    Ref<BaseRewardConfigurationView> chosen;
    // For four rewards and rooms of 3, 6, 5 and 999, the 3 is passed over, 6 is taken, 5 replaces
    // it and 999 does not. If none has room, chosen stays empty.
    for (const auto& configuration : configurations_)
        if (const std::size_t room = configuration->RewardsCount();
            room >= ViewModel().rewards.size() && (!chosen || room < chosen->RewardsCount()))
            chosen = configuration;
    for (const auto& configuration : configurations_)
        bindings.BindInstance(configuration).ToModel(SharedViewModel()).ToState(configuration == chosen);
}

} // namespace feature_windows::reward_windows
