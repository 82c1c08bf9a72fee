/*
 * Lists the states in which windows are drawn and inspected, each as a name and a sum of steps.
 * The helpers at the top cover what several states need, mostly opening a scenario with its model,
 * and add to the steps of steps.h. WindowStates puts the hand-written list together once, appends
 * a state for each step of each lesson, and hands out the same vector from then on. Nothing is
 * staged while the list is built; the steps run when a game is given to them.
 */
#include "tests/game/screens/all_windows/window_states.h"

#include "game/economy/api/laddered_offer.h"
#include "game/feature_windows/api/buy_booster.h"
#include "game/feature_windows/api/reward_windows.h"
#include "game/feature_windows/friends/connection.h"
#include "game/screens/advertisement/windows.h"
#include "game/screens/api/app_review.h"
#include "game/screens/api/booster_unlock.h"
#include "game/screens/api/connection_lost.h"
#include "game/screens/api/main_menu.h"
#include "game/screens/api/offer.h"
#include "game/screens/content_loading/download_needed.h"
#include "game/screens/content_loading/load_bundles.h"
#include "game/screens/review/review_scenarios.h"
#include "tests/game/customer.h"
#include "tests/game/logged_in.h"
#include "tests/game/played_lessons.h"
#include "tests/game/screens/all_windows/steps.h"
#include "tests/game/staged_ads.h"

namespace screens {
namespace {

using namespace steps;
using engine::device::Reachability;
using window_layer::Fixed;
using window_layer::ICustomObject;
using window_layer::WindowType;

Step Menu() { return Open(ScenarioType::MainMenu, MainMenuWindowScenarioModel{}); }
// Does not move the player's progress. A level that should be open needs AtLevel before it, as in
// "start_level"; "start_level_locked" leaves that out on purpose.
Step BeforeLevel(int level_index) { return Open(ScenarioType::StartLevel, StartLevelWindowScenarioModel{level_index}); }
Step NewBooster(BoosterType booster) {
    return Open(ScenarioType::BoosterUnlock, BoosterUnlockWindowScenarioModel{.booster_type = booster});
}
// States that offer no retry have to pass their own state, as the offline purchase does.
Step NoConnection(ConnectionLostWindowType need, ConnectionLostStateType state = ConnectionLostStateType::WithRetry) {
    return Open(ScenarioType::ConnectionLost, ConnectionLostWindowScenarioModel{state, need});
}
Step Downloading() {
    // The three values are independent of each other and have to be kept in agreement by hand:
    // 819.2 of 2048 is 0.4, which is where the slider stands.
    return ShowBare(
        WindowType::LoadBundles,
        ICustomObject(content_loading::LoadBundlesWindowViewModel{
            Fixed(819.2f), Fixed(2048.f), std::make_shared<window_layer::bars::UiSliderViewModel>(Fixed(0.4f))}));
}
Step Overlap() {
    // This window is shown without its scenario, so it gets an empty element for a view model.
    return ShowBare(WindowType::TutorialOverlap, ICustomObject(window_layer::EmptyUiElementViewModel::Empty()));
}
Step WaitingForAd() {
    return ShowBare(WindowType::WaitingAdsWindow, ICustomObject(window_layer::EmptyUiElementViewModel::Empty()));
}
Step AdConnection(bool is_restored) {
    const auto model = std::make_shared<advertisement::AdsConnectionLostWindowViewModel>();
    // Set before the window opens, so that it appears in this state at once and shows no change
    // from one to the other.
    model->is_network_connection_restored.SetValue(is_restored);
    return ShowBare(WindowType::AdsConnectionLost, ICustomObject(model));
}
// Without the popups that would come at once.
Step QuietMenu() { return Step(SkipPresent) + Step(SkipLoginReminder) + Step(WaitForInApps) + Menu(); }
// The level is set first, so the menu already opens with the progress it should show.
Step QuietMenu(int level_index) { return AtLevel(level_index) + QuietMenu(); }
Step InShop(int level_index, const std::string& category) {
    // The shop is reached as a player would reach it, by the gems in the menu and then a tab, so
    // the menu must be open before the first tap. The money is set while the menu is already
    // showing. The category must be the name of a tab, such as "Coins".
    return QuietMenu(level_index) + [](PlayedGame& game) { SetMoney(game, 1250, 36); } + Tap("MainMenu/Gems") +
           Tap("Shop/Tabs/" + category);
}
Step BoosterForSale(BoosterType booster) {
    return Open(ScenarioType::BuyBooster, feature_windows::BuyBoosterWindowScenarioModel{booster});
}
Step Rewards(int count, ScenarioType type = ScenarioType::Rewards) {
    feature_windows::RewardWindowScenarioModel model{.process_rewards = true};
    // One list serves all counts, and its order decides what is seen: Rewards(1) shows gems only,
    // Rewards(4) gems, coins, hints and lamps, and Rewards(7) adds eyes, quick picks and the
    // golden chest.
    model.rewards.rewards = {{"", "profile.gems", 120},    {"", "profile.coins", 2400},  {"", "booster.hint", 5},
                             {"", "booster.magiclamp", 2}, {"", "booster.magiceye", 15}, {"", "booster.quickpick", 3},
                             {"chest", "golden", 1}};
    // Cuts the list from its end. Zero leaves it empty, which is a state of its own,
    // "reward_none". The count should not exceed seven, because resize would then fill up with
    // rewards that have no content.
    model.rewards.rewards.resize(count);
    return Open(type, model);
}
Step Chest(const std::string& id) {
    // The id names the chest to open, such as "daily" or "golden".
    return Open(ScenarioType::ChestReward, feature_windows::ChestRewardWindowScenarioModel::ToOpen({id}, {}, ""));
}
Step Ladder(int steps_climbed) {
    // A plain lambda can stand in a sum as long as its neighbour is a Step, to which it is then
    // converted. Two lambdas side by side could not be added.
    const auto climb = [=](PlayedGame& game) {
        auto& ladder = game.Get<economy::gifts::ILadderedOfferFacade>();
        // Has to follow AtLevel, which comes first in the sum, and precede the rewards, which are
        // received from the offer that it validates.
        ladder.ValidateFeature();
        // Ladder(2) receives two rewards before the window opens and Ladder(5) five, so the window
        // appears already climbed that far.
        for (int step = 0; step < steps_climbed; ++step) ladder.ReceiveAvailableReward();
    };
    return AtLevel(15) + climb + Open(ScenarioType::LadderedOffer);
}
Step Review() { return Open(ScenarioType::AppReview, AppReviewWindowScenarioModel{}); }
// Serves as a state's preparation, before there is a game to pass to a Step, and therefore takes
// the application. 101 is above the game's own 100, so the start itself ends at the demand for an
// update.
void DemandUpdate(engine::application::Application& application) { OfferUpdate(application.services, 101); }

// Takes the list by value and returns it longer, so the caller's list stays as it was.
std::vector<WindowState> WithEveryLessonStep(std::vector<WindowState> states) {
    // A lesson of three steps gives states ending in _0, _1 and _2, each of which begins the
    // lesson anew at that step. The step number is copied into the state but the lesson only
    // referred to, so the lessons must live as long as the states. The empty root means the
    // topmost window.
    for (const Lesson& lesson : Lessons())
        for (int step = 0; step < lesson.steps_count; ++step)
            states.push_back({"lesson_" + lesson.id + "_" + engine::ToText(step),
                              [&lesson, step](PlayedGame& game) { BeginLesson(game, lesson, step); }, "", WithLessons});
    return states;
}

} // namespace

// Both lists are built at the first call and kept until the program ends, so callers may hold on
// to the reference and to single states.
const std::vector<WindowState>& WindowStates() {
    using Need = ConnectionLostWindowType;
    // An entry gives name, steps, then root and preparation where needed. Sums run from left to
    // right, so the situation comes before the window: "daily_wheel_used_up" spends the free turn
    // and two for ads, then opens the wheel. "start_level_with_offers" stands at level 14 to open
    // level 13, which is thereby already completed. Where a tap follows, its target must exist by
    // then, as with the "InviteTab" of a window just opened. A root is named where the topmost
    // window is not what should be looked at, as for "Cover".
    static const std::vector<WindowState> listed{
        {"loading", LoadingCover(), "Cover"},
        {"loading_failed", LoadingCover() + LoadingFails(), "Cover"},
        {"loading_outdated", JustStarted(), "StartUp/ForceUpdate", DemandUpdate},
        {"start", JustStarted()},
        {"start_with_saved_first_level", Play(0) + CloseAndStartAgain()},
        {"start_with_saved_level", Play(3) + CloseAndStartAgain()},
        {"start_logged_in", LoggedIn()},
        {"menu", QuietMenu(13)},
        {"menu_with_features", AtLevel(288) + DailyFeatures() + LoggedIn() + QuietMenu()},

        {"daily_puzzle_start", AtLevel(13) + DailyFeatures() + Open(ScenarioType::DailySudokuStartLevel)},
        {"daily_puzzle_waiting",
         AtLevel(13) + DailyFeatures() + DailyPuzzleUsed() + Open(ScenarioType::DailySudokuWaiting)},
        {"daily_wheel_free", Open(ScenarioType::DailySpin)},
        {"daily_wheel_for_ad", Unlock(BoosterType::MagicLamp) + SpinsUsed(1) + Open(ScenarioType::DailySpin)},
        {"daily_wheel_used_up", SpinsUsed(3) + Open(ScenarioType::DailySpin)},
        {"daily_wheel_turning", Open(ScenarioType::DailySpin) + Tap("DailySpin/Free")},
        {"daily_wheel_won", Open(ScenarioType::DailySpin) + Tap("DailySpin/Free") + WheelStops()},

        {"puzzle_4", Play(0)},
        {"puzzle_6_locked_booster", Play(3) + Tap("Boosters/MagicLamp")},
        {"puzzle_8_stuck", AllBoosters() + Play(9) + Stuck()},
        {"puzzle_9_bubble_and_banner", AdsReady() + Play(13) + Tap("Boosters/MagicEye")},
        {"puzzle_9_checked", AllBoosters() + Play(13) + HalfSolved() + Tap("Game/Notes") + Tap("Boosters/CellCheck")},
        {"puzzle_10_with_banner", AllBoosters() + AdsReady() + Play(33) + Tap("Game/Colours")},
        {"puzzle_9_and_9_last_seconds", Play(93) + LastSeconds()},
        {"puzzle_4_and_4", Play(5)},
        {"puzzle_4_and_4_and_4", Play(16)},
        {"puzzle_6_and_6", Play(23) + HalfSolved()},
        {"puzzle_6_and_6_and_6", Play(53) + Tap("Game/Colours")},
        {"puzzle_8_and_8", Play(63) + HalfSolved()},
        {"puzzle_9_with_eye", AllBoosters() + Play(13) + Tap("Game/Colours") + Tap("Boosters/MagicEye") + HalfSolved()},
        {"puzzle_10_with_notes", Play(33) + Notes()},
        {"puzzle_daily", PlayDailyPuzzle()},

        {"start_level", AtLevel(13) + BeforeLevel(13)},
        {"start_level_locked", AdsReady() + BeforeLevel(13)},
        {"start_level_with_offers", AtLevel(14) + AdsReady() + Unlock(BoosterType::Hint) + BeforeLevel(13)},
        {"booster_unlock_hint", NewBooster(BoosterType::Hint)},
        {"booster_unlock_magic_lamp", NewBooster(BoosterType::MagicLamp)},
        {"booster_unlock_quick_pick", NewBooster(BoosterType::QuickPick)},
        {"booster_unlock_cell_check", NewBooster(BoosterType::CellCheck)},
        {"booster_unlock_magic_eye", NewBooster(BoosterType::MagicEye)},
        {"overlap", Overlap()},
        {"win_first_level", Win(0, 3)},
        {"win_two_stars", AtLevel(288) + Win(287, 2)},
        {"win_last_level", AtLevel(299) + Win(299, 3)},
        {"win_before_the_stars", WinJustNow()},
        {"win_daily", WinDailyPuzzle()},
        {"win_daily_doubled", WinDailyPuzzle() + Tap("Double") + WatchAd()},
        {"time_expired", TimeExpires()},
        {"time_expired_with_ad", AdsReady() + TimeExpires()},
        {"lose", AtLevel(13) + Lose()},

        {"settings_in_level", Pause(/*is_restart_enabled=*/true)},
        {"settings_in_daily_puzzle", Pause(/*is_restart_enabled=*/false)},
        {"settings_language", Open(ScenarioType::LanguageSettings)},
        {"settings_in_menu", Open(ScenarioType::SettingsMainMenu)},
        {"settings_with_tabs", OtherGames() + LoggedIn() + Open(ScenarioType::SettingsMainMenu)},
        {"settings_other_games", OtherGames() + Open(ScenarioType::SettingsMainMenu) + Tap("GamesTab")},

        {"consent_english", ConsentPopup("en_IE", Reachability::LocalNetwork), "GDPRPopup"},
        {"consent_german", ConsentPopup("de_DE", Reachability::LocalNetwork), "GDPRPopup"},
        {"consent_spanish", ConsentPopup("es_ES", Reachability::LocalNetwork), "GDPRPopup"},
        {"consent_offline", ConsentPopup("en_US", Reachability::None), "GDPRPopup"},
        {"ads_waiting", WaitingForAd()},
        {"ads_time_out", Open(ScenarioType::AdsTimeOut)},
        {"ads_connection_lost", AdConnection(/*is_restored=*/false)},
        {"ads_connection_restored", AdConnection(/*is_restored=*/true)},

        {"friends_reminder", Open(ScenarioType::FacebookConnectionRemind)},
        {"friends_logging_in", NetworkAnswers(true, /*seconds=*/600) + Open(ScenarioType::FacebookConnection)},
        {"friends_logged_in", NetworkAnswers(true) + Open(ScenarioType::FacebookConnection)},
        {"friends_login_failed", NetworkAnswers(false) + Open(ScenarioType::FacebookConnection)},
        {"friends_last_player_unfinished",
         Open(ScenarioType::FacebookConnectionResult,
              feature_windows::friends::FacebookConnectionResultScenarioModel{.is_last_player_unfinished = true})},
        {"friends_logged_out", Open(ScenarioType::FacebookGiftsAndInvite)},
        {"friends_logged_out_invite", Open(ScenarioType::FacebookGiftsAndInvite) + Tap("InviteTab")},
        {"friends_logged_out_messages", Open(ScenarioType::FacebookGiftsAndInvite) + Tap("MessagesTab")},
        {"friends_gifts", LoggedIn() + Open(ScenarioType::FacebookGiftsAndInvite)},
        {"friends_invite", LoggedIn() + Open(ScenarioType::FacebookGiftsAndInvite) + Tap("InviteTab")},
        {"friends_no_messages", LoggedIn() + Open(ScenarioType::FacebookGiftsAndInvite) + Tap("MessagesTab")},
        {"friends_messages", FriendsHaveWritten() + Open(ScenarioType::FacebookGiftsAndInvite)},
        {"friends_ranks", Open(ScenarioType::SocialFeatures)},

        {"shop_offers", InShop(27, "Offers")},
        {"shop_offers_before_any", InShop(3, "Offers")},
        {"shop_offers_taken", InShop(3, "Offers") + Tap("chest_daily/Buy") +
                                  [](PlayedGame& game) {
                                      // The chest bought by the tap opens its own window, which
                                      // has to be dealt with before the shop can be seen again.
                                      TakeRewards(game, "ChestReward");
                                      // Raised by hand and last, so that listeners hear that ads
                                      // are unavailable once the purchase is over.
                                      game.Get<StagedAds>().AvailabilityStateChanged.Raise(false);
                                  }},
        {"shop_chests", InShop(3, "Chests")},
        {"shop_chests_bubble", InShop(3, "Chests") + Tap("Shop/chest_daily/Info")},
        {"shop_boosters", InShop(3, "Boosters")},
        {"shop_coins", InShop(3, "Coins")},
        {"shop_gems", InShop(3, "Gems")},
        {"purchase_waiting", Open(ScenarioType::WaitingTransaction)},
        {"purchase_timeout", Open(ScenarioType::PurchaseTimeout)},
        {"purchase_deferred", Open(ScenarioType::PurchaseDeferred)},
        {"purchase_failed", Open(ScenarioType::UnsuccessfulPurchase)},
        {"purchase_too_few_gems", Open(ScenarioType::NotEnoughGems)},
        {"purchase_too_few_coins", Open(ScenarioType::NotEnoughCoins)},
        {"purchase_hint", BoosterForSale(BoosterType::Hint)},
        {"purchase_lamp", BoosterForSale(BoosterType::MagicLamp)},
        {"reward_none", Rewards(0)},
        {"reward_one", Rewards(1)},
        {"reward_four", Rewards(4)},
        {"reward_seven", Rewards(7)},
        {"reward_auto_flow", Rewards(3, ScenarioType::RewardsAutoFlow)},
        {"reward_chest_daily", Chest("daily")},
        {"reward_chest_golden", Chest("golden")},
        {"reward_no_ads", Open(ScenarioType::NoAdsReward)},
        {"reward_present", Open(ScenarioType::OneTimeReward)},
        {"offer_harvest", QuietMenu(27) + Open(ScenarioType::Offer, OfferWindowScenarioModel{"harvest"})},
        {"offer_starter", QuietMenu(27) + Open(ScenarioType::Offer, OfferWindowScenarioModel{"starter"})},
        {"offer_boosters_with_preview",
         QuietMenu(27) + Open(ScenarioType::Offer, OfferWindowScenarioModel{"boosters"}) + Tap("Offer/Few/Tap")},
        {"offer_ladder", Ladder(2)},
        {"offer_ladder_climbed", Ladder(5)},
        {"progress_choice",
         AtLevel(13) + [](PlayedGame& game) { SetEarlierProgress(game, 1247); } + Open(ScenarioType::ChooseProgress)},
        {"progress_reward", AtLevel(288) + Open(ScenarioType::ChooseProgressReward)},
        {"review", Review()},
        {"review_five_stars", Review() + Tap("AppReview/Star5")},
        {"review_negative", Open(ScenarioType::AppReviewNegative, review::AppReviewNegativeWindowScenarioModel{1})},
        {"review_positive", Open(ScenarioType::AppReviewPositive)},

        {"notice_quit", Open(ScenarioType::QuitGame)},
        {"notice_nothing_saved", Open(ScenarioType::NothingSaved)},
        {"notice_give_up", Open(ScenarioType::GiveUpPuzzle)},
        {"notice_coming_soon", Open(ScenarioType::ComingSoon)},
        {"notice_update_suggested", UpdateIsOut(100) + Open(ScenarioType::ForceUpdate)},
        {"notice_update_needed", UpdateIsOut(101) + Open(ScenarioType::ForceUpdate)},
        {"notice_server", Open(ScenarioType::ServerConnectionProblems)},
        {"notice_offline_purchase", NoConnection(Need::Purchase, ConnectionLostStateType::Default)},
        {"notice_offline_advertisement", NoConnection(Need::Advertisement)},
        {"notice_offline_download", NoConnection(Need::Bundles)},
        {"download_needed",
         Open(ScenarioType::BundlesDownloadNeeded, content_loading::BundlesDownloadNeededScenarioModel{})},
        {"download_running", Downloading()},
        {"download_failed", Open(ScenarioType::LoadBundlesError)},
    };
    // Must come after the list it copies, since local statics are initialised in the order in
    // which control reaches them.
    static const std::vector<WindowState> states = WithEveryLessonStep(listed);
    return states;
}

} // namespace screens
