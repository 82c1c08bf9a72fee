#include <fmt/format.h>

#include "game/economy/api/offers.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/window_layer/api/open_windows.h"
#include "game/window_layer/hud/currency_panel.h"
#include "tests/game/screens/random_play/random_player.h"

namespace screens {

void RandomPlayer::TapOneOf(const std::set<std::string>& names) {
    std::vector<Target> controls = Controls(Reach::Reachable);
    std::erase_if(controls, [&](const Target& control) { return !names.contains(control.name); });
    if (!controls.empty()) Tap(chance_.GetRandomItem(controls));
    if (OneIn(20)) GoOnFromTablet();
    // A price sleeps for a while after each tap.
    game_.Run(chance_.GetRange(0.1f, 2.5f));
}

void RandomPlayer::BuyBooster() {
    if (!CanPlay()) return;
    using namespace economy::boosters;
    const BoosterType booster = BoosterUtils::AllBoosterTypes[Below(BoosterUtils::AllBoosterTypes.size())];
    Note("has run out of " + engine::ToText(booster));
    {
        const Mischief::Truce truce(*mischief_);
        game_.Get<IBoostersUnlockModuleFacade>().UnlockBooster(booster);
        game_.Get<IBoosterStorageFacade>().Reset(booster, {});
    }
    TapOneOf({engine::ToText(booster)});
    TapOneOf({"BuyForCoins", "BuyForGems"});
}

void RandomPlayer::LookAtOtherGames() {
    if (!game_.Sees("MainMenu")) return;
    TapOneOf({"Settings"});
    TapOneOf({"GamesTab"});
    if (game_.Sees("SettingsMainMenu/Games")) windows_met_.insert("MoreGames");
    // On a card, and then on the store's page.
    for (int taps = Below(4); taps > 0; --taps) TapOneOf({"Install", "Open"});
}

void RandomPlayer::GoShopping() {
    // The panels of coins and gems lead into the shop, and two of its categories have their names.
    TapOneOf({"Coins", "Gems"});
    for (int turns = 1 + Below(4); turns > 0 && game_.Sees("Shop") && !HasFailed(); --turns) {
        TapOneOf({"Offers", "Chests", "Boosters", "Coins", "Gems"});
        // In the shop, on the store's panel, and over the rewards.
        for (int taps = 0; taps < 3; ++taps) TapOneOf({"Buy", "Shade"});
    }
}

void RandomPlayer::VisitMenuEntry() {
    if (!game_.Sees("MainMenu")) return;
    TapOneOf(
        {"DailySudoku", "DailySpin", "LadderedOffer", "GameCenter", "Leaderboards", "Friends", "Offer", "Settings"});
    Explore();
}

void RandomPlayer::GoOnFromTablet() {
    if (game_.World().IsQuitting()) return;
    outside_.CalmDown(game_);
    Note("goes on from the tablet: " + outside_.PlayOnTablet(game_.Program().services));
    watch_->ExpectSaved();
    game_.LeaveFor(engine::TimeSpan::Minutes(1));
}

void RandomPlayer::ExpectTrueOffers() {
    auto& offers = game_.Get<economy::offers::IOffersFacade>();
    // It refreshes in the next frame.
    game_.Step();
    if (!game_.Sees("MainMenu/Offers")) return;
    for (const auto& offer : offers.AllOffers())
        if (offer.visual_model.show_in_main_menu_offers_holder)
            EXPECT_EQ(game_.Sees("MainMenu/Offers/" + offer.offer_id), offers.IsOfferActive(offer.offer_id))
                << offer.offer_id;
}

void RandomPlayer::ExpectPayments() {
    outside_.CalmDown(game_);
    Note("looks for what he has paid for");
    game_.Run(3);
    bookkeeper_->ExpectEveryPaymentKept();
}

void RandomPlayer::ExpectTrueBalances() {
    using window_layer::hud::CurrencyPanelView;
    const auto first_wrong = [this]() -> std::string {
        // A window that shows a gift lets the counters behind it wait until it closes.
        const auto* const window = game_.Find(game_.Get<window_layer::IOpenWindows>().CurrentWindowToken());
        if (!window) return "";
        for (const CurrencyPanelView* const panel : window->FindAll<CurrencyPanelView>())
            if (const auto& model = panel->SharedViewModel();
                model && panel->amount_label->Content() != engine::ToText(model->user_profile_item.Value()))
                return window->name + "/" + panel->GetObject().name + " shows " + panel->amount_label->Content();
        return "";
    };
    if (!game_.HasStarted() || game_.World().IsQuitting()) return;
    Note("counts his money");
    // Long enough for whatever flies to arrive.
    EXPECT_TRUE(game_.RunUntil([&] { return first_wrong().empty() || game_.Sees("StandInPanel"); }, 6))
        << first_wrong();
}

} // namespace screens
