// Builds the view model of the main menu from the features that the menu leads to.
#pragma once

#include "game/economy/api/laddered_offer.h"
#include "game/economy/api/offers.h"
#include "game/events/api/daily_spin.h"
#include "game/events/api/daily_sudoku.h"
#include "game/screens/main_menu/main_menu_view.h"
#include "game/shop/api/store.h"
#include "game/sudoku/api/campaign.h"

namespace screens::main_menu {

// Keeps references and owns none of the features, so they have to outlive the factory. What Create
// subscribes to is tied to the caller's `subscriptions`, not to the factory. The helpers that have
// to follow changes therefore get that object passed on.
class MainMenuViewModelFactory {
public:
    // The parameters, the initialisers and the fields stand in the same order. C++ initialises
    // members in the order of the fields, whatever the initialiser list says, so a new feature
    // belongs at the same place in the three lists.
    MainMenuViewModelFactory(game_foundation::user_data::IUserProfileDataProvider& wallet,
                             app::deferred_animations::IDeferredAnimationsManager& deferred_animations,
                             economy::rewards::IRewardDeferredStorage& deferred_rewards,
                             sudoku::campaign::ICampaignGameModeFacade& campaign,
                             events::daily_spin::IDailySpinFacade& daily_spin,
                             events::daily_sudoku::IDailySudokuFacade& daily_sudoku,
                             economy::gifts::ILadderedOfferFacade& laddered_offer,
                             economy::offers::IOffersFacade& offers, shop::IStoreFacade& store,
                             social::facebook::IFacebookWrapperManager& facebook,
                             badges::INotificationsManager& notifications)
        : wallet_(wallet),
          deferred_animations_(deferred_animations),
          deferred_rewards_(deferred_rewards),
          campaign_(campaign),
          daily_spin_(daily_spin),
          daily_sudoku_(daily_sudoku),
          laddered_offer_(laddered_offer),
          offers_(offers),
          store_(store),
          facebook_(facebook),
          notifications_(notifications) {}

    // The view model follows the campaign and the offers for as long as `subscriptions` live. Also activates the offers
    // that are due.
    MainMenuWindowViewModel Create(engine::Subscriptions& subscriptions);

private:
    // Takes no `subscriptions`, unlike LevelNumber and OfferRow. A part of the panel that had to
    // follow changes for as long as the caller wants would need them passed in first.
    std::shared_ptr<hud::HudPanelViewModel> Hud();
    std::shared_ptr<labels::CommonLocalizationParamsViewModel> LevelNumber(engine::Subscriptions& subscriptions);
    // The const covers the factory's own fields. Through a reference member even a const method
    // can call something that changes the feature, and the compiler will not object.
    bool IsSold(const economy::offers::OfferModel& offer) const;
    std::shared_ptr<OffersHolderViewModel> OfferRow(engine::Subscriptions& subscriptions);

    game_foundation::user_data::IUserProfileDataProvider& wallet_;
    app::deferred_animations::IDeferredAnimationsManager& deferred_animations_;
    economy::rewards::IRewardDeferredStorage& deferred_rewards_;
    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    events::daily_spin::IDailySpinFacade& daily_spin_;
    events::daily_sudoku::IDailySudokuFacade& daily_sudoku_;
    economy::gifts::ILadderedOfferFacade& laddered_offer_;
    economy::offers::IOffersFacade& offers_;
    shop::IStoreFacade& store_;
    social::facebook::IFacebookWrapperManager& facebook_;
    badges::INotificationsManager& notifications_;
};

} // namespace screens::main_menu
