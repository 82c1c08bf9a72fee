/*
 * Puts together the types and services of the screens. Five screens have registration functions of
 * their own, which are called first; the other windows are collected in the lists below, grouped
 * by occasion. The lists name scenarios together with their views, and are used twice, once for
 * types and once for services. A window added to one of the lists is therefore passed on by both
 * functions, while a new list needs a call in each of them.
 */
#include "game/screens/room.h"

#include "game/screens/advertisement/advertisement_scenario.h"
#include "game/screens/advertisement/windows.h"
#include "game/screens/booster_unlock/booster_unlock_window.h"
#include "game/screens/content_loading/download_needed.h"
#include "game/screens/content_loading/load_bundles.h"
#include "game/screens/content_loading/load_error.h"
#include "game/screens/daily_puzzle/start_window.h"
#include "game/screens/daily_puzzle/waiting_window.h"
#include "game/screens/loading/room.h"
#include "game/screens/lose/lose_window.h"
#include "game/screens/main_menu/room.h"
#include "game/screens/puzzle/room.h"
#include "game/screens/review/review_scenarios.h"
#include "game/screens/settings/room.h"
#include "game/screens/start/give_up_window.h"
#include "game/screens/start/start_game_scenario.h"
#include "game/screens/start/start_game_view.h"
#include "game/screens/start_level/start_level_window.h"
#include "game/screens/system/room.h"
#include "game/screens/time_expired/time_expired_scenario.h"
#include "game/screens/time_expired/time_expired_views.h"
#include "game/screens/wheel/wheel_scenario.h"
#include "game/screens/wheel/wheel_view.h"
#include "game/screens/win/campaign_win_window.h"
#include "game/screens/win/daily_win_window.h"
#include "game/screens/win/win_level_scenario.h"
#include "game/window_layer/scenarios/window_list.h"

namespace screens {

// clang-format off
// The way into the game, and the downloads on that way.
using EntranceWindows = window_layer::WindowList<
    start::StartGameWindowScenario,
    start::StartGameWindowView,
    start::StartGameWindowButtonFacebookView,
    start::GiveUpPuzzleWindowScenario,

    content_loading::LoadBundlesScenario,
    content_loading::LoadBundlesWindowView,
    content_loading::BundlesDownloadNeededWindowScenario,
    content_loading::BundlesDownloadNeededWindowView,
    content_loading::LoadBundlesErrorScenario>;

// What the main menu offers once a day.
using DailyWindows = window_layer::WindowList<
    daily_puzzle::DailySudokuStartLevelWindowScenario,
    daily_puzzle::DailySudokuStartLevelWindowView,
    daily_puzzle::DailySudokuRewardView,
    daily_puzzle::DailySudokuWaitingWindowScenario,
    daily_puzzle::DailySudokuWaitingWindowView,

    wheel::DailySpinWindowScenario,
    wheel::DailySpinWindowView,
    wheel::WheelFace,
    wheel::DailySpinSpinView,
    wheel::DailySpinRewardView,
    wheel::DailySpinRewardsPanelView>;

// Before, in and after a level.
using LevelWindows = window_layer::WindowList<
    start_level::StartLevelWindowScenario,
    start_level::StartLevelWindowView,

    booster_unlock::BoosterUnlockWindowScenario,
    booster_unlock::BoosterUnlockWindowView,

    time_expired::TimerExpiredWindowScenario,
    time_expired::TimerExpiredWindowView,
    time_expired::TimerExpiredWindowButtonAdView,
    time_expired::TimerExpiredWindowButtonGemsView,

    win::WinLevelScenario,
    win::CampaignWinLevelWindowScenario,
    win::WinLevelWindowView,
    win::DailySudokuWinLevelWindowScenario,
    win::DailySudokuWinLevelWindowView,
    win::ArrivingStars,

    lose::LoseLevelWindowScenario,
    lose::LoseLevelWindowView>;

// A rewarded advertisement, and what may stand in its way.
using AdvertisementWindows = window_layer::WindowList<
    advertisement::AdvertisementScenario,
    advertisement::WaitingForAdsScenario,
    advertisement::AdsTimeOutScenario,
    advertisement::AdsConnectionLostScenario,
    advertisement::AdsConnectionLostWindowView>;

using ReviewWindows = window_layer::WindowList<
    review::AppReviewWindowScenario,
    review::AppReviewWindowView,
    review::AppReviewStarView,
    review::AppReviewEmojiView,
    review::AppReviewNegativeWindowScenario,
    review::AppReviewNegativeWindowView,
    review::AppReviewPositiveWindowScenario>;
// clang-format on

void RegisterTypes(engine::TypeList& types) {
    // These five have a room of their own, so their scenarios and views need not be named here.
    loading::RegisterTypes(types);
    main_menu::RegisterTypes(types);
    puzzle::RegisterTypes(types);
    settings::RegisterTypes(types);
    system::RegisterTypes(types);
    // From here on the types come from the lists above. Besides whole windows they hold parts of
    // windows: the review list, for example, has the star and the face beside the window that
    // binds them.
    EntranceWindows::RegisterTypes(types);
    // Covers two separate features, the daily puzzle and the wheel, so a change to either belongs
    // in this list.
    DailyWindows::RegisterTypes(types);
    // A win in the campaign and one in the daily puzzle have separate scenarios and views, so a
    // change to one does not reach the other by itself.
    LevelWindows::RegisterTypes(types);
    // Of the four scenarios in this list only the one for a lost connection comes with a view.
    AdvertisementWindows::RegisterTypes(types);
    // Three scenarios but only two window views: the positive window is opened without a view
    // model, and no view class is listed for it.
    ReviewWindows::RegisterTypes(types);
}

// Goes through the same ten groups as RegisterTypes and in the same order, so the two are easy to
// compare. A group that is added to only one of them would have its types registered without its
// services, or the other way round.
void RegisterServices(engine::Container& services) {
    loading::RegisterServices(services);
    main_menu::RegisterServices(services);
    puzzle::RegisterServices(services);
    settings::RegisterServices(services);
    system::RegisterServices(services);
    EntranceWindows::RegisterServices(services);
    DailyWindows::RegisterServices(services);
    LevelWindows::RegisterServices(services);
    AdvertisementWindows::RegisterServices(services);
    ReviewWindows::RegisterServices(services);
}

} // namespace screens
