/*
 * Runs two windows: one where the player picks the progress to go on with, and one that shows the
 * reward for it. Both scenarios work on the same `choice_` facade, which takes the decision in the
 * first and grants and names the reward in the second. The campaign counts levels from 0, so each
 * number gets 1 added before it reaches a view.
 */
#include "game/feature_windows/progress_choice/progress_windows.h"

#include "engine/base/numbers.h"
#include "game/window_layer/api/action_type.h"

namespace feature_windows::progress_choice {

using app::choose_progress::ChooseProgressTypes;

static auto InGaps(int number) {
    return std::make_shared<labels::CommonLocalizationParamsViewModel>(engine::ToText(number));
}

// --- the choice ---

void ChooseProgressWindowScenario::InitActionsStorage() {
    using enum UiElementActionType;
    // `type` is captured by value because the action runs long after this method has returned. The
    // choice is recorded before the scenario completes, so whatever follows it finds the decision
    // made.
    const auto choose = [this](UiElementActionType action, ChooseProgressTypes type) {
        AddAction(WindowType::ChooseProgress, action, [this, type] {
            choice_.ChooseProgress(type, app::choose_progress::Chosen::ByPlayer);
            CompleteScenario();
        });
    };
    choose(ChooseProgressSelectCurrentButtonClicked, ChooseProgressTypes::Current);
    choose(ChooseProgressSelectMaxMsNoButtonClicked, ChooseProgressTypes::MaxMsNo);
    // Doesn't complete the scenario: the choice is still open after the conversation.
    AddAction(WindowType::ChooseProgress, ChooseProgressSupportButtonClicked, [this] { support_.ShowConversation(); });
}

Routine ChooseProgressWindowScenario::OnExecute() {
    // The previous edition was longer: whoever was past the last level goes on there.
    const int earlier = std::min(campaign_.CocosMaxMsNo(), int(campaign_.Levels().size()) - 1);
    // With 100 levels, an earlier value of 120 is cut to index 99 and shown as 100, while 40 is
    // shown as 41.
    co_await AddWindow(WindowType::ChooseProgress,
                       ChooseProgressWindowViewModel{campaign_.MaxLevelIndex() + 1, earlier + 1});
}

void ChooseProgressWindowView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(current_level_number_view_).ToModel(InGaps(ViewModel().current_level_number));
    bindings.BindInstance(max_ms_no_level_number_view_).ToModel(InGaps(ViewModel().max_ms_no_level_number));
}

// --- its reward ---

Routine ChooseProgressRewardWindowScenario::OnExecute() {
    // Claimed before the window is opened, so the grant doesn't depend on how or when the player
    // closes it.
    choice_.ClaimReward();
    co_await AddWindow(
        WindowType::ChooseProgressReward,
        ChooseProgressRewardWindowViewModel{services_.reward_dependencies.GetRewardVisualDataModel(choice_.Reward()),
                                            campaign_.MaxLevelIndex() + 1});
}

engine::Task<> ChooseProgressRewardWindowScenario::Finish() {
    // Clears the whole storage, not just this reward, and does so before the base class finishes
    // the scenario.
    deferred_rewards_.ClearAll();
    return BaseWindowScenario::Finish();
}

void ChooseProgressRewardWindowView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(icon_).ToModel(PictureOf(ViewModel().reward.visual_id));
    bindings.BindInstance(reward_amount_).ToModel(InGaps(ViewModel().reward.amount));
    bindings.BindInstance(current_level_).ToModel(InGaps(ViewModel().current_level_number));
}

} // namespace feature_windows::progress_choice
