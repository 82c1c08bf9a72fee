#include "game/feature_windows/reward_windows/single_rewards.h"

namespace feature_windows::reward_windows {

Routine NoAdsRewardWindowScenario::OnExecute() {
    // The product may have held coins or gems as well.
    deferred_rewards_.ClearAll();
    co_await AddWindow(WindowType::NoAdsReward);
}

Routine OneTimeRewardWindowScenario::OnExecute() {
    // While it waited for its turn, the profile of a device on which it was taken may have come.
    if (present_.IsRewardReceived()) co_return CompleteScenario();
    present_.ReceiveReward();
    const RewardModel& reward = present_.Reward().reward;
    co_await AddWindow(WindowType::OneTimeReward,
                       OneTimeRewardWindowViewModel{
                           services_.reward_dependencies.GetRewardVisualDataModel(reward).visual_id,
                           std::make_shared<labels::CommonLocalizationParamsViewModel>(engine::ToText(reward.amount))});
}

engine::Task<> OneTimeRewardWindowScenario::Finish() {
    deferred_rewards_.ClearAll();
    return BaseWindowScenario::Finish();
}

void OneTimeRewardWindowView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(icon_).ToModel(PictureOf(ViewModel().visual_id));
    for (const auto& view : amount_views_) bindings.BindInstance(view).ToModel(ViewModel().amount);
}

} // namespace feature_windows::reward_windows
