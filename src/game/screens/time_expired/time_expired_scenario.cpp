/*
 * Offers more time for a level, for an advertisement or for gems. OnExecute fixes the price,
 * builds the offers and opens the window. Both ways of paying meet in GoOnWith, which adds the
 * time and completes the scenario: gems lead there directly, an advertisement by way of Resume.
 * The gem count in the window is renewed when the wallet loads and when another scenario returns.
 */
#include "game/screens/time_expired/time_expired_scenario.h"

#include "game/economy/api/reward_names.h"
#include "game/screens/api/advertisement.h"
#include "game/screens/time_expired/time_expired_views.h"
#include "game/shop/api/shop_window.h"
#include "game/window_layer/api/action_type.h"

namespace screens::time_expired {

using economy::rewards::RewardsMetaConst;

constexpr std::string_view ad_id = ads::AdNames::TimerExpiredAdditionalTimeKey;

void TimerExpiredWindowScenario::InitActionsStorage() {
    using enum UiElementActionType;
    CompleteOnClose(WindowType::TimerExpired);
    AddAction(WindowType::TimerExpired, TimerExpiredWindowButtonGetTimeForAdClicked, [this] { ShowAd(); });
    AddAction(WindowType::TimerExpired, TimerExpiredWindowButtonGetTimeForGemsClicked, [this] { BuyTimeForGems(); });
}

engine::Routine TimerExpiredWindowScenario::OnExecute() {
    // The model must carry a level controller, as it is dereferenced here and again in GoOnWith.
    const auto& level = *Model<TimerExpiredWindowScenarioModel>().sudoku_game_level_controller;
    // Set once per opening, so the price that is shown is also the price that BuyTimeForGems
    // takes.
    gems_cost_ = GemsCostAfter(level.TimeAdditionsCount());
    gems_count_.SetValue(wallet_.Gems().Value());
    // Another profile may arrive while the window is open.
    balance_ = wallet_.Gems().Loaded.Subscribe([this] { gems_count_.SetValue(wallet_.Gems().Value()); });

    TimerExpiredWindowViewModel view_model{.level_progress = level.LevelProgress(), .gems_count = gems_count_};
    // Without a ready advertisement the offer stays empty. This is decided once, when the window
    // is built.
    if (IsAdReady())
        view_model.ad_offer = std::make_shared<TimerExpiredWindowButtonAdViewModel>(Config().AdditionalTimeForAd());
    view_model.gems_offer =
        std::make_shared<TimerExpiredWindowButtonGemsViewModel>(Config().AdditionalTimeForGems(), gems_cost_);
    co_await AddWindow(WindowType::TimerExpired, std::move(view_model));
}

void TimerExpiredWindowScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    // The shop or the advertisement may have changed the balance in the meantime.
    gems_count_.SetValue(wallet_.Gems().Value());
    const auto* const ad = model.Result<AdvertisementScenarioResult>();
    // A return from the shop carries no advertisement result, so it just renews the count.
    if (ad && ad->result && ad->ad_id == ad_id) GoOnWith(Config().AdditionalTimeForAd());
}

// Asks for the exact count first, then for the largest int. If the list has no entry for 7, the
// price for the largest int applies. If that is missing too, the exception leaves OnExecute before
// a window is added.
int TimerExpiredWindowScenario::GemsCostAfter(int time_additions_count) const {
    // A count that the list leaves out costs as much as all those beyond its end.
    for (const int count : {time_additions_count, std::numeric_limits<int>::max()})
        if (const auto* const cost = Config().GetAdditionalTimeCostData(count)) return cost->gems_cost;
    throw engine::KeyError("the config has no price for more time");
}

bool TimerExpiredWindowScenario::IsAdReady() const {
    const auto* const unit = ads_.GetUnitController(ad_id);
    return ads_.IsReady() && unit && unit->IsAdReady();
}

void TimerExpiredWindowScenario::ShowAd() {
    AddModalScenario(ScenarioType::Advertisement,
                     AdvertisementScenarioModel{
                         std::string(ad_id), RewardsMetaConst::LevelContinueWithAdditionalTimeForAd, ScenarioToken()});
}

void TimerExpiredWindowScenario::BuyTimeForGems() {
    auto& gems = wallet_.Gems();
    // Nothing is taken when the gems don't suffice. With a price of 20 and 15 gems the shop opens
    // on top, and after it the player has to press the button again.
    if (!gems.IsEnough(gems_cost_))
        return AddModalScenario(ScenarioType::Shop,
                                shop::ShopWindowScenarioModel{ScenarioToken(), gems.ProfileItemType()});
    // Paid before the time is given: 50 gems at a price of 20 leave 30.
    gems.ChangeValue(-gems_cost_, {economy::rewards::RewardModificationReason::Game,
                                   RewardsMetaConst::LevelContinueWithAdditionalTimeForGems});
    GoOnWith(Config().AdditionalTimeForGems());
}

// The time is added, and with that saved, in the frame of its payment: the program may end while the window closes.
void TimerExpiredWindowScenario::GoOnWith(int seconds) {
    auto& level = *Model<TimerExpiredWindowScenarioModel>().sudoku_game_level_controller;
    level.AddTime(seconds);
    // Comes after the time is added and before the scenario completes, so the level is paused when
    // the result goes out.
    level.Pause();
    // The seconds report what has already been added to the level.
    CompleteScenario(TimerExpiredWindowScenarioResult{true, seconds});
}

} // namespace screens::time_expired
