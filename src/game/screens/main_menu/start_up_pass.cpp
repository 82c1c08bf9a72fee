/*
 * Decides what the menu opens by itself. `Run` judges the last popup, refreshes the features and
 * goes through the checks in a fixed order; a check that finds a popup due hands it to `Add`,
 * which drops it if it has to wait for the next visit and queues it otherwise. As most checks need
 * an empty queue, an earlier popup holds back the later ones until a further pass. `FollowLink`
 * and `HandOutPayments` run a few of the same checks between passes, unless a lesson is active.
 */
#include "game/screens/main_menu/start_up_pass.h"

#include "engine/base/guarded.h"
#include "engine/device/device.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/screens/api/app_review.h"
#include "game/screens/api/offer.h"
#include "game/screens/api/start_level.h"
#include "game/window_layer/api/window_type.h"

namespace screens::main_menu {

using window_layer::ScenarioType;

ScenarioType DailySudokuScenario(events::daily_sudoku::IDailySudokuFacade& daily_sudoku) {
    return daily_sudoku.IsLevelTodayAvailableToken().Value() ? ScenarioType::DailySudokuStartLevel
                                                             : ScenarioType::DailySudokuWaiting;
}

// The comma fold runs the steps from left to right, each in a guard of its own, so the order of
// the arguments is the order of the checks.
static void RunEach(const auto&... steps) { (engine::Guarded("main_menu.StartUpPass", steps), ...); }

void StartUpPass::Run(MainMenuWindowScenarioModel& visit) {
    // Has to come before the checks: `Add` asks the watch which popups must wait, and one judged
    // too late would be queued again at once.
    watch_.JudgeLastPopup();
    ValidateFeatures();
    // A player who goes from level to level would never see what he has paid for.
    if (visit.play_next_level) HandOutUngivenRewards();
    // The order is the priority. A queued forced update holds back the checks that need an empty
    // queue, but not the level start, which only asks whether `StartLevel` is queued, nor the
    // invite gifts, which need no window.
    RunEach([this] { CheckForceUpdateScenario(); },     //
            [&] { CheckLevelStartScenario(visit); },    //
            [this] { CheckDeepLinksScenarios(); },      //
            [this] { CheckChooseProgressScenario(); },  //
            [this] { CheckAppReviewScenario(); },       //
            [this] { CheckOneTimeRewardScenario(); },   //
            [this] { CheckFacebookInviteGifts(); },     //
            [this] { CheckUngivenRewardsScenarios(); }, //
            [this] { CheckFacebookScenarios(); });
}

void StartUpPass::HandOutPayments() {
    // `Add` would refuse the popup anyway, but returning here also skips the gift check that
    // `HandOutUngivenRewards` runs first.
    if (watch_.WaitsForNextVisit(ScenarioType::ProcessUngivenRewards)) return;
    if (ungiven_rewards_.HasUncompletedPurchases() && !tutorial_.HasActiveScenario()) HandOutUngivenRewards();
}

// The popup must not open for gifts alone, as they need no window.
void StartUpPass::HandOutUngivenRewards() {
    // The gifts go first, so that the second check finds only what is left after they have been
    // granted.
    RunEach([this] { CheckFacebookInviteGifts(); }, [this] { CheckUngivenRewardsScenarios(); });
}

void StartUpPass::FollowLink() {
    if (!tutorial_.HasActiveScenario()) RunEach([this] { CheckDeepLinksScenarios(); });
}

void StartUpPass::DropLinkTo(std::string_view open_scenario) {
    const auto link = deep_links_.CurrentDeepLinkController();
    // The target is worked out anew, because a link to the daily puzzle leads to
    // `DailySudokuStartLevel` or to `DailySudokuWaiting`, depending on whether today's level is
    // still available.
    if (link->Type() == app::deep_links::DeepLinksType::DailySudoku &&
        open_scenario == engine::ToText(DailySudokuScenario(daily_sudoku_)))
        link->MarkAsHandled();
}

void StartUpPass::Add(ScenarioType type, ui_framework::navigation::ScenarioModel model,
                      std::function<void()> when_started) {
    // The caller is not told of the refusal, and `when_started` does not run. A link whose popup
    // is refused here therefore stays unhandled.
    if (watch_.WaitsForNextVisit(type)) return;
    watch_.NoteQueued(type);
    queue_.AddScenario({type, std::move(model), std::move(when_started)});
}

// Runs before the checks, as some of them read the availability that is brought up to date here.
// Each feature is a step of its own, so a failure in one leaves the others validated.
void StartUpPass::ValidateFeatures() {
    RunEach([this] { daily_spin_.ValidateFeature(); },      //
            [this] { laddered_offer_.ValidateFeature(); },  //
            [this] { one_time_reward_.ValidateFeature(); }, //
            [this] { daily_sudoku_.ValidateFeature(); },    //
            [this] { cross_promo_.ValidateFeature(); },     //
            [this] { cross_promo_.UpdateCampaigns(); });
}

void StartUpPass::CheckForceUpdateScenario() {
    if (IsQueueEmpty() && updates_.ForceUpdateState() == app::force_update::ForceUpdateStates::NeedUpdate)
        Add(ScenarioType::ForceUpdate);
}

void StartUpPass::CheckLevelStartScenario(MainMenuWindowScenarioModel& visit) {
    // The request stays set when this returns. The highest index is 0 while the menu shows level
    // 1, and then the start window does not open by itself.
    if (!visit.play_next_level || queue_.HasScenario(ScenarioType::StartLevel) || campaign_.MaxLevelIndex() == 0)
        return;
    // Spent before the calls below, so that neither a lesson nor an exception leaves the request
    // behind to open the window in a later pass.
    visit.play_next_level = false;
    // Selecting the level again limits it to the open ones, and makes the map follow.
    campaign_.SetCurrentLeveIndex(campaign_.CurrentLevelIndex());
    // A player who goes from level to level would never see the lessons of the menu, so they come first.
    if (lessons_.HasScenarios() &&
        tutorial_.CheckNavigationOverride(ScenarioType::StartLevel) == ScenarioType::MainMenu)
        return;
    // The index is read again, since the selection above may have changed it.
    Add(ScenarioType::StartLevel, StartLevelWindowScenarioModel{campaign_.CurrentLevelIndex()});
}

void StartUpPass::CheckDeepLinksScenarios() {
    using namespace app::deep_links;
    const auto link = deep_links_.CurrentDeepLinkController();
    if (!IsQueueEmpty() || link->IsHandled()) return;
    // The link counts as handled when its popup starts: one that still waits is dropped when the menu is left.
    const auto mark = [link] { link->MarkAsHandled(); };
    if (link->Type() == DeepLinksType::DailySudoku) {
        // A link that cannot be followed is marked at once, or each later pass would try it again.
        // The same goes for an offer link below that has no id or whose offer is not active. Links
        // of other types are left as they are.
        if (!daily_sudoku_.IsFeatureAvailableToken().Value()) return mark();
        Add(DailySudokuScenario(daily_sudoku_), nullptr, mark);
    } else if (link->Type() == DeepLinksType::Offer) {
        const auto id = link->TryGetParameter(OfferIdParameterKey);
        if (!id || !offers_.IsOfferActive(*id)) return mark();
        Add(ScenarioType::Offer, OfferWindowScenarioModel{*id, engine::ToText(ScenarioType::MainMenu)}, mark);
    }
}

void StartUpPass::CheckChooseProgressScenario() {
    using namespace app::choose_progress;
    // Once progress is chosen, only its reward can still be due. When there is nothing to choose,
    // the current progress is taken without a window, so that branch does not ask whether the
    // queue is empty.
    if (choose_progress_.IsProgressChosen()) {
        if (IsQueueEmpty() && choose_progress_.IsRewardAvailable() && !choose_progress_.IsRewardClaimed())
            Add(ScenarioType::ChooseProgressReward);
    } else if (!choose_progress_.IsChoosingProgressAvailable()) {
        choose_progress_.ChooseProgress(ChooseProgressTypes::Current, Chosen::Automatically);
    } else if (IsQueueEmpty()) {
        Add(ScenarioType::ChooseProgress);
    }
}

void StartUpPass::CheckAppReviewScenario() {
    using namespace engine::device;
    if (IsQueueEmpty() && NetworkReachability() != Reachability::None && app_review_.CanRunReviewFlow())
        Add(ScenarioType::AppReview, AppReviewWindowScenarioModel{});
}

void StartUpPass::CheckOneTimeRewardScenario() {
    if (IsQueueEmpty() && one_time_reward_.IsFeatureAvailableToken().Value() && !one_time_reward_.IsRewardReceived())
        Add(ScenarioType::OneTimeReward);
}

void StartUpPass::CheckFacebookInviteGifts() {
    const int count = GrantUngivenRewards(ungiven_rewards_, rewards_, "FacebookInvite");
    if (count == 0) return;
    game_foundation::logger::ProjectLogger::Log("[FB] Process Invite  Rewards count: " + engine::ToText(count));
    FlyGiftsToTheirPanels();
    // Comes after the flights, which read their amounts from this storage. Cleared earlier, it
    // would leave them nothing to show.
    deferred_rewards_.ClearAll();
}

void StartUpPass::FlyGiftsToTheirPanels() {
    using enum game_foundation::user_data::UserProfileItemType;
    for (const auto currency : {Coins, Gems}) {
        const int amount = deferred_rewards_.Get(engine::ToText(currency));
        // With 50 coins and no gems, only one flight starts, with the text "50".
        if (amount <= 0) continue;
        const auto flight = std::make_shared<render::UiParticlesFlightDynamicEffectController>(
            render::UiParticlesNamesHelper::HudProfileItemParticles(currency),
            engine::ToText(window_layer::WindowType::MainMenu), "gifts",
            render::UiRegisteredElementsNamesHelper::HudProfileItem(currency), engine::ToText(amount));
        // Detached, so the check goes on without waiting for the animation.
        effects_.PlayEffect(flight).Detach();
    }
}

void StartUpPass::CheckUngivenRewardsScenarios() {
    // When it has only dropped a refusal, the next payment need not wait for the next visit.
    if (!ungiven_rewards_.HasAnyRewards()) return watch_.GiveNewChance(ScenarioType::ProcessUngivenRewards);
    // When `HandOutUngivenRewards` has queued the popup earlier in the same pass, the queue is no
    // longer empty, and no second one is added.
    if (IsQueueEmpty()) Add(ScenarioType::ProcessUngivenRewards);
}

void StartUpPass::CheckFacebookScenarios() {
    using enum social::facebook::MessageType;
    // Tested once for both popups below, so the reminder and the gifts can be queued in the same
    // pass, the reminder first.
    if (!IsQueueEmpty()) return;
    if (facebook_.IsLoginRemindNeeded()) Add(ScenarioType::FacebookConnectionRemind);
    if (is_facebook_gifts_and_invite_showed || !(facebook_.HasMessages(Ask) || facebook_.HasMessages(Gift))) return;
    is_facebook_gifts_and_invite_showed = true;
    Add(ScenarioType::FacebookGiftsAndInvite);
}

} // namespace screens::main_menu
