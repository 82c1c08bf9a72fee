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

// Points to one of the prizes on the wheel, or is null. A pointer, as two sectors may have equal prizes.
using PrizeToken = DynamicValueModel<const SpinRewardModel*>;

// A button that spins the wheel for one kind of payment.
struct DailySpinSpinViewModel final : IViewModelMarkup {
    DailySpinSpinViewModel(IDynamicValueModelReadonly<bool>& is_available, SpinPriceType price_type, int price);

    // Whether there are spins of this kind left.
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
    // Explains the prize when the player taps it. Null outside of the wheel.
    std::shared_ptr<reward_views::RewardBubbleViewModel> bubble;
};

// The panel with the prize that was won. When it has closed, it resets the first two values.
struct DailySpinRewardsPanelViewModel final : IViewModelMarkup {
    DynamicValueModel<bool> is_reward_visible_token;
    // Set when the spin begins, long before the panel is shown.
    PrizeToken reward_token;
    game_foundation::models::DynamicEvent<> close_spin_rewards_panel_event;
};

struct DailySpinWindowViewModel {
    // Makes the least likely prizes glow.
    explicit DailySpinWindowViewModel(SpinRewardsModel wheel);
    DailySpinWindowViewModel(const DailySpinWindowViewModel&) = delete;

    // Setting it to a prize spins the wheel, which stops there.
    PrizeToken& TargetSpinRewardToken() const { return rewards_panel_view_model->reward_token; }

    const SpinRewardsModel possible_spin_rewards;
    std::vector<std::shared_ptr<DailySpinRewardViewModel>> rewards;
    std::shared_ptr<DailySpinSpinViewModel> free_spin_view_model, ad_spin_view_model, gems_spin_view_model;
    std::shared_ptr<labels::CommonLocalizationParamsViewModel> free_spin_timer_view_model;
    const std::shared_ptr<DailySpinRewardsPanelViewModel> rewards_panel_view_model =
        std::make_shared<DailySpinRewardsPanelViewModel>();
    std::shared_ptr<controls::ToggleViewModel> notifications_toggle_view_model;
    // True while the wheel turns. The window can't be closed then.
    DynamicValueModel<bool> is_blocked_window_token;
};

} // namespace screens::wheel
