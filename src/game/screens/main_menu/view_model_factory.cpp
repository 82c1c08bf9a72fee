/*
 * Assembles the view model of the main menu from the services of other modules. The availability
 * of features and the login status are passed on as live values from their owners, while the level
 * number and the row of offers are worked out here and refreshed on events. Those subscriptions go
 * into the collection that the caller passes in, so the caller decides how long the refreshing
 * lasts.
 */
#include "game/screens/main_menu/view_model_factory.h"

#include "game/shop/api/store_manager.h"

namespace screens::main_menu {

MainMenuWindowViewModel MainMenuViewModelFactory::Create(engine::Subscriptions& subscriptions) {
    const auto badge = [this](std::string id) {
        return std::make_shared<badges::NotificationViewModel>(notifications_, std::move(id));
    };
    return {.hud_panel = Hud(),
            .is_daily_spin_available = daily_spin_.IsFeatureAvailableToken(),
            .is_daily_sudoku_available = daily_sudoku_.IsFeatureAvailableToken(),
            .is_laddered_offer_available = laddered_offer_.IsFeatureAvailableToken(),
            .level_number = LevelNumber(subscriptions),
            .settings_notification = badge("static_cross_promo_notification"),
            .facebook_notification = badge(social::facebook::FacebookNamesHelper::MessageNotificationId),
            .login_state = facebook_.LoginState(),
            .offers_holder = OfferRow(subscriptions),
            .is_button_game_center_available = false, // this platform has none
            .is_button_leaderboards_available = true};
}

std::shared_ptr<hud::HudPanelViewModel> MainMenuViewModelFactory::Hud() {
    const auto panel = [this](game_foundation::user_data::UserProfileItemInt& item) {
        return std::make_shared<hud::CurrencyPanelViewModel>(item, deferred_animations_, deferred_rewards_,
                                                             /*interactable=*/Fixed(true));
    };
    return std::make_shared<hud::HudPanelViewModel>(panel(wallet_.Coins()), panel(wallet_.Gems()));
}

std::shared_ptr<labels::CommonLocalizationParamsViewModel> MainMenuViewModelFactory::LevelNumber(
    engine::Subscriptions& subscriptions) {
    const auto number = std::make_shared<DynamicValueModel<std::string>>();
    // Takes any arguments, so that it serves both the direct call and the event. It shares
    // ownership of `number`, which thus outlives this function. Levels count from 0 inside the
    // game: a highest index of 11 is shown as "12".
    const auto update = [this, number](auto&&...) { number->SetValue(engine::ToText(campaign_.MaxLevelIndex() + 1)); };
    update();
    subscriptions += campaign_.LevelChanged.Subscribe(update);
    return std::make_shared<labels::CommonLocalizationParamsViewModel>(number);
}

// The server may have taken its product out of the shop, and then its window can't open.
bool MainMenuViewModelFactory::IsSold(const economy::offers::OfferModel& offer) const {
    // Without a store manager no offer counts as sold, and the row stays empty.
    const shop::IStoreManager* const manager = store_.StoreManager();
    return manager && manager->Get(offer.store_product_id);
}

std::shared_ptr<OffersHolderViewModel> MainMenuViewModelFactory::OfferRow(engine::Subscriptions& subscriptions) {
    const auto row = std::make_shared<OffersHolderViewModel>();
    // Builds new icons each time instead of editing the old list. It uses the factory through
    // `this`, so the factory has to outlive the subscriptions below.
    const auto update = [this, row](auto&&...) {
        std::vector<std::shared_ptr<OfferIconViewModel>> icons;
        for (const economy::offers::OfferModel& offer : offers_.ActiveOffers())
            if (offer.visual_model.show_in_main_menu_offers_holder && IsSold(offer))
                icons.push_back(
                    std::make_shared<OfferIconViewModel>(offer, offers_.GetOfferTimerController(offer.offer_id)));
        row->active_offers.SetValue(std::move(icons));
    };
    // Comes before the first `update`, so that offers activated just now are already in the row,
    // and before the subscriptions, so that these activations do not each rebuild it.
    offers_.TryActivateOffers();
    update();
    subscriptions += offers_.OfferActivated.Subscribe(update);
    subscriptions += offers_.OfferDeactivated.Subscribe(update);
    subscriptions += offers_.ProfileReplaced.Subscribe(update);
    return row;
}

} // namespace screens::main_menu
