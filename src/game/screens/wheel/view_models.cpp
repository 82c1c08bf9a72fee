/*
 * Builds the wheel's view models, with the texts of amounts and prices made once at construction.
 * The window's model takes over the list of prizes first, then makes a model for each that points
 * into its own list.
 */
#include "game/screens/wheel/view_models.h"

#include "engine/base/numbers.h"

namespace screens::wheel {

DailySpinSpinViewModel::DailySpinSpinViewModel(IDynamicValueModelReadonly<bool>& is_available, SpinPriceType price_type,
                                               int price)
    : is_available_token(is_available),
      spin_price_type(price_type),
      price_amount_view_model(std::make_shared<labels::TextViewModel>(engine::ToText(price))) {}

// Keeps a pointer to the prize, which must therefore outlive this model.
DailySpinRewardViewModel::DailySpinRewardViewModel(const SpinRewardModel& prize, Glow glow)
    : reward_id(prize.reward_model.HandlerKey()),
      spin_reward_model(&prize),
      amount_text_view_model(std::make_shared<labels::TextViewModel>(engine::ToText(prize.reward_model.amount))),
      is_glow_visible(glow == Glow::Yes) {}

DailySpinWindowViewModel::DailySpinWindowViewModel(SpinRewardsModel wheel) : possible_spin_rewards(std::move(wheel)) {
    using Glow = DailySpinRewardViewModel::Glow;
    float least = std::numeric_limits<float>::max();
    for (const SpinRewardModel& prize : possible_spin_rewards.rewards) least = std::min(least, prize.weight);
    for (const SpinRewardModel& prize : possible_spin_rewards.rewards) {
        // The tolerance is relative: at weight 5 it is 0.000005. Weights 1, 1 and 5 make the first
        // two glow, and equal weights make them all glow.
        const bool is_rarest = prize.weight - least <= 1e-6f * std::abs(prize.weight);
        rewards.push_back(std::make_shared<DailySpinRewardViewModel>(prize, is_rarest ? Glow::Yes : Glow::No));
    }
}

} // namespace screens::wheel
