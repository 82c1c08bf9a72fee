#pragma once

#include "game/events/api/daily_spin.h"
#include "game/game_foundation/models/dynamic_event.h"
#include "game/window_layer/controls/toggle_views.h"
#include "game/window_layer/labels/parameter_views.h"
#include "game/window_layer/labels/text_views.h"
#include "game/window_layer/reward_views/reward_bubble.h"

namespace screens::wheel {

using namespace window_layer;
using events::daily_spin::SpinPriceType;
using events::daily_spin::SpinRewardModel;
using events::daily_spin::SpinRewardsModel;

// One of the wheel's own segments, or null: two may hold the same prize.
using PrizeToken = DynamicValueModel<const SpinRewardModel*>;

// A button that turns the wheel.
struct DailySpinSpinViewModel final : IViewModelMarkup {
    DailySpinSpinViewModel(IDynamicValueModelReadonly<bool>& is_available, SpinPriceType price_type, int price);

    // There are turns left.
    IDynamicValueModelReadonly<bool>& is_available_token;
    const SpinPriceType spin_price_type;
    const std::shared_ptr<labels::TextViewModel> price_amount_view_model;
};

struct DailySpinRewardViewModel final : IViewModelMarkup {
    enum class Glow { No, Yes };
    DailySpinRewardViewModel(const SpinRewardModel& prize, Glow glow);

    const std::string reward_id;
    const SpinRewardModel* const spin_reward_model;
    const std::shared_ptr<labels::TextViewModel> amount_text_view_model;
    const bool is_glow_visible;
    // Only on the wheel, where a tap on a prize says what it is.
    std::shared_ptr<reward_views::RewardBubbleViewModel> bubble;
};

// What was won. The panel clears the first two when it has closed.
struct DailySpinRewardsPanelViewModel final : IViewModelMarkup {
    DynamicValueModel<bool> is_reward_visible_token;
    // Set from the beginning of the turn on.
    PrizeToken reward_token;
    game_foundation::models::DynamicEvent<> close_spin_rewards_panel_event;
};

struct DailySpinWindowViewModel {
    // The least likely prizes glow.
    explicit DailySpinWindowViewModel(SpinRewardsModel wheel);
    DailySpinWindowViewModel(const DailySpinWindowViewModel&) = delete;

    // A prize in it turns the wheel there.
    PrizeToken& TargetSpinRewardToken() const { return rewards_panel_view_model->reward_token; }

    const SpinRewardsModel possible_spin_rewards;
    std::vector<std::shared_ptr<DailySpinRewardViewModel>> rewards;
    std::shared_ptr<DailySpinSpinViewModel> free_spin_view_model, ad_spin_view_model, gems_spin_view_model;
    std::shared_ptr<labels::CommonLocalizationParamsViewModel> free_spin_timer_view_model;
    const std::shared_ptr<DailySpinRewardsPanelViewModel> rewards_panel_view_model =
        std::make_shared<DailySpinRewardsPanelViewModel>();
    std::shared_ptr<controls::ToggleViewModel> notifications_toggle_view_model;
    // While the wheel turns.
    DynamicValueModel<bool> is_blocked_window_token;
};

} // namespace screens::wheel
