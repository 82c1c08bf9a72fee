/*
 * Builds the money part of a window's view model from the player's wallet, so that a window needs
 * only this object and not the three services behind it.
 */
#pragma once

#include "game/window_layer/hud/currency_panel.h"

namespace feature_windows {

// Makes the models of the coins and the gems that a window shows. They have no plus sign.
class WalletPanels {
public:
    // Only references are kept, so the three services must outlive this object.
    WalletPanels(game_foundation::user_data::IUserProfileDataProvider& wallet,
                 app::deferred_animations::IDeferredAnimationsManager& animations,
                 economy::rewards::IRewardDeferredStorage& deferred_rewards)
        : wallet_(wallet), animations_(animations), deferred_rewards_(deferred_rewards) {}

    // Each call makes new models, so windows do not share them. The order matters: coins come
    // first, gems second.
    auto Hud() const {
        const auto panel = [this](game_foundation::user_data::UserProfileItemInt& item) {
            return std::make_shared<window_layer::hud::CurrencyPanelViewModel>(item, animations_, deferred_rewards_);
        };
        return std::make_shared<window_layer::hud::HudPanelViewModel>(panel(wallet_.Coins()), panel(wallet_.Gems()));
    }

private:
    game_foundation::user_data::IUserProfileDataProvider& wallet_;
    app::deferred_animations::IDeferredAnimationsManager& animations_;
    economy::rewards::IRewardDeferredStorage& deferred_rewards_;
};

} // namespace feature_windows
