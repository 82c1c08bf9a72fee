// Runs whenever the player comes to the main menu, or back to it from a window. It checks which features have become
// available, and queues the popups that are due. Most popups are queued only while the queue is empty; so they open one
// at a time, in the order of the checks below.
#pragma once

#include "game/app/api/app_review.h"
#include "game/app/api/choose_progress.h"
#include "game/app/api/deep_links.h"
#include "game/app/api/force_update.h"
#include "game/app/api/self_acting_scenarios.h"
#include "game/crosspromo/api/static_cross_promo.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/economy/api/laddered_offer.h"
#include "game/economy/api/offers.h"
#include "game/economy/api/one_time_reward.h"
#include "game/economy/api/ungiven_rewards.h"
#include "game/events/api/daily_spin.h"
#include "game/events/api/daily_sudoku.h"
#include "game/render/api/dynamic_effects.h"
#include "game/screens/api/main_menu.h"
#include "game/screens/main_menu/popup_watch.h"
#include "game/social/api/facebook.h"
#include "game/sudoku/api/campaign.h"
#include "game/tutorial/api/graph_scenarios.h"

namespace screens::main_menu {

// The scenario that offers today's puzzle or, when that has been played, counts down to the next.
window_layer::ScenarioType DailySudokuScenario(events::daily_sudoku::IDailySudokuFacade& daily_sudoku);

class StartUpPass {
    using ScenarioType = window_layer::ScenarioType;

public:
    StartUpPass(app::self_acting_scenarios::ISelfActingScenariosManager& queue, PopupWatch& watch,
                app::force_update::IForceUpdateManager& updates, sudoku::campaign::ICampaignGameModeFacade& campaign,
                app::deep_links::IDeepLinksFacade& deep_links,
                app::choose_progress::IChooseProgressModuleFacade& choose_progress,
                app::app_review::IAppReviewFacade& app_review, events::daily_spin::IDailySpinFacade& daily_spin,
                events::daily_sudoku::IDailySudokuFacade& daily_sudoku,
                economy::gifts::ILadderedOfferFacade& laddered_offer,
                economy::gifts::IOneTimeRewardFacade& one_time_reward, economy::offers::IOffersFacade& offers,
                economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade& ungiven_rewards,
                economy::rewards::IRewardsManager& rewards, economy::rewards::IRewardDeferredStorage& deferred_rewards,
                social::facebook::IFacebookWrapperManager& facebook, crosspromo::IStaticCrossPromoManager& cross_promo,
                render::IDynamicEffectsManager& effects, tutorial::graph::ITutorialGraphScenarioController& tutorial,
                tutorial::graph::IScenarioLauncher& lessons)
        : queue_(queue),
          watch_(watch),
          updates_(updates),
          campaign_(campaign),
          deep_links_(deep_links),
          choose_progress_(choose_progress),
          app_review_(app_review),
          daily_spin_(daily_spin),
          daily_sudoku_(daily_sudoku),
          laddered_offer_(laddered_offer),
          one_time_reward_(one_time_reward),
          offers_(offers),
          ungiven_rewards_(ungiven_rewards),
          rewards_(rewards),
          deferred_rewards_(deferred_rewards),
          facebook_(facebook),
          cross_promo_(cross_promo),
          effects_(effects),
          tutorial_(tutorial),
          lessons_(lessons) {}

    void BeginVisit() { watch_.BeginVisit(); }
    // Resets `play_next_level` when it queues the level's start window, and also when a lesson of the menu takes that
    // window's turn. An exception in one check is logged, and the next check runs.
    void Run(MainMenuWindowScenarioModel& visit);
    // For a link that is opened while the menu lies free. During a lesson it waits for the next `Run`.
    void FollowLink();
    // For a payment that the platform's store confirms while the menu lies free. During a lesson it waits.
    void HandOutPayments();
    // Who already sees the window of the daily puzzle has followed a link to it.
    void DropLinkTo(std::string_view open_scenario);

    // Whether the window of gifts and invitations has been shown since the program started. It opens by itself only
    // once.
    bool is_facebook_gifts_and_invite_showed = false;

private:
    void HandOutUngivenRewards();
    void ValidateFeatures();
    void CheckForceUpdateScenario();
    void CheckLevelStartScenario(MainMenuWindowScenarioModel& visit);
    void CheckDeepLinksScenarios();
    void CheckChooseProgressScenario();
    void CheckAppReviewScenario();
    void CheckOneTimeRewardScenario();
    void CheckFacebookInviteGifts();
    void FlyGiftsToTheirPanels();
    void CheckUngivenRewardsScenarios();
    void CheckFacebookScenarios();

    bool IsQueueEmpty() const { return !queue_.HasAnyScenarios(); }
    void Add(ScenarioType type, ui_framework::navigation::ScenarioModel model = nullptr,
             std::function<void()> when_started = {});

    app::self_acting_scenarios::ISelfActingScenariosManager& queue_;
    PopupWatch& watch_;
    app::force_update::IForceUpdateManager& updates_;
    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    app::deep_links::IDeepLinksFacade& deep_links_;
    app::choose_progress::IChooseProgressModuleFacade& choose_progress_;
    app::app_review::IAppReviewFacade& app_review_;
    events::daily_spin::IDailySpinFacade& daily_spin_;
    events::daily_sudoku::IDailySudokuFacade& daily_sudoku_;
    economy::gifts::ILadderedOfferFacade& laddered_offer_;
    economy::gifts::IOneTimeRewardFacade& one_time_reward_;
    economy::offers::IOffersFacade& offers_;
    economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade& ungiven_rewards_;
    economy::rewards::IRewardsManager& rewards_;
    economy::rewards::IRewardDeferredStorage& deferred_rewards_;
    social::facebook::IFacebookWrapperManager& facebook_;
    crosspromo::IStaticCrossPromoManager& cross_promo_;
    render::IDynamicEffectsManager& effects_;
    tutorial::graph::ITutorialGraphScenarioController& tutorial_;
    tutorial::graph::IScenarioLauncher& lessons_;
};

} // namespace screens::main_menu
