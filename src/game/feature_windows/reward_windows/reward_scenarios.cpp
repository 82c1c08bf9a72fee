/*
 * Grants rewards, shows them in a window and ends once the player or the window itself is done.
 * RewardDelivery holds the steps the scenarios share: granting, building the view model, and
 * collecting, which flies coins and gems and then clears the deferred rewards. The scenarios over
 * a backdrop collect on the tap and complete on the later close action, while the auto flow
 * collects when its window reports ready. A shared token, created anew for each run before the
 * view model, tells the reward views to close; over the backdrop it also records that collecting
 * has begun.
 */
#include "game/feature_windows/reward_windows/reward_scenarios.h"

#include "engine/base/first_with.h"
#include "game/shop/api/store_names.h"
#include "game/window_layer/api/action_type.h"

namespace feature_windows::reward_windows {

using engine::Task;
using reward_previews::IsChest;

// The rewards that fly to their counters, in this order.
static constexpr std::array<std::string_view, 2> flying_rewards{"profile.coins", "profile.gems"};

// --- what all of them do ---

void RewardDelivery::Grant(const RewardWindowScenarioModel& model) {
    if (!model.process_rewards) return;
    for (const RewardModel& reward : model.rewards.rewards) rewards.ProcessReward(reward, model.reward_meta_model);
}

RewardWindowViewModel RewardDelivery::MakeViewModel(const RewardWindowScenarioModel& model,
                                                    const std::vector<RewardModel>& shown,
                                                    const HeldValue<bool>& on_pressed_close_button_token) const {
    // Only the rewards in the shown list count here, so coins that were granted but filtered out
    // start no flight.
    const auto flies = [](const RewardModel& reward) { return std::ranges::count(flying_rewards, reward.reward) > 0; };
    return {.grid = std::make_shared<RewardGridViewModel>(services, shown, on_pressed_close_button_token),
            .hud = panels_.Hud(),
            .has_flights = model.rewards_flying_enable && std::ranges::any_of(shown, flies)};
}

// The reference to shown is read only before the first co_await. Keep it so, because the tap path
// detaches this task and does not wait for it. The delivery itself must outlive the flights, as
// its deferred_rewards are used at the end.
Task<> RewardDelivery::Collect(WindowType window, const RewardWindowViewModel& shown) {
    std::vector<Task<>> flights;
    for (const std::string_view id : flying_rewards) {
        const auto& all = shown.grid->rewards;
        const auto found = std::ranges::find_if(all, [&](const auto& one) { return one->reward_model.reward == id; });
        // Coins without gems give one flight, and neither gives none; the deferred rewards are
        // cleared in either case.
        if (!shown.has_flights || found == all.end()) continue;
        const RewardModel& reward = (*found)->reward_model;
        flights.push_back(effects_.PlayEffect(std::make_shared<render::UiParticlesFlightDynamicEffectController>(
            reward.reward, engine::ToText(window), shop::StoreNamesHelper::GetProductRegisteredElementId(reward.reward),
            reward.reward, engine::ToText(reward.amount))));
    }
    for (const Task<>& flight : flights) co_await flight;
    deferred_rewards.ClearAll();
}

// --- over the backdrop ---

void BaseRewardWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::SuccessfulPurchase);
    AddAction(window_, UiElementActionType::RewardWindowCloseButtonPressed, [this] { CollectReward(); });
    // Usually the tap has collected already and CollectReward returns at once. The call matters
    // when the window closes without a tap, so that collecting is not left out.
    AddAction(window_, close_window, [this] {
        CollectReward();
        CompleteScenario();
    });
}

Routine BaseRewardWindowScenario::Show() {
    // The token must exist before GetWindowViewModel, which passes it on to every reward in the
    // grid.
    on_pressed_close_button_token_ = std::make_shared<DynamicValueModel<bool>>();
    const std::vector<RewardModel> shown = GetRewardTokens();
    delivery.deferred_rewards.ClearAll();
    view_model_ = GetWindowViewModel(shown);
    co_await AddWindow(WindowType::SuccessfulPurchase);
    // With an empty list only the backdrop opens, and the scenario then ends through
    // CompleteOnClose.
    if (!shown.empty()) co_await AddWindow(window_, view_model_);
}

RewardWindowViewModel BaseRewardWindowScenario::GetWindowViewModel(const std::vector<RewardModel>& shown) const {
    return delivery.MakeViewModel(Model<RewardWindowScenarioModel>(), shown, on_pressed_close_button_token_);
}

// A listener that hears of the tap first may lay another scenario over this one, and the button takes no second tap.
void BaseRewardWindowScenario::OnWindowActionDone(ui_framework::windows::WindowController& window,
                                                  const CustomObjectTokenArgs& action) {
    const bool is_tap = action.action_type_token == engine::ToText(UiElementActionType::RewardWindowCloseButtonPressed);
    if (is_tap && State() == ScenarioState::Pause) return CollectReward();
    BaseWindowScenario::OnWindowActionDone(window, action);
}

void BaseRewardWindowScenario::CollectReward() {
    // The tap and the close action both lead here, and the token lets only the first of them
    // collect.
    if (on_pressed_close_button_token_->Value()) return;
    on_pressed_close_button_token_->SetValue(true);
    // Detached, so that the scenario can take the close action while rewards are still flying.
    delivery.Collect(window_, view_model_).Detach();
}

// The window may have asked to be closed while another scenario lay over it, and it asks only once.
void BaseRewardWindowScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    // A token still at false means that nothing was collected yet, so the window stays and waits
    // for its tap.
    if (on_pressed_close_button_token_->Value()) CompleteScenario();
}

std::vector<RewardModel> RewardWindowScenario::GetRewardTokens() {
    const auto& model = Model<RewardWindowScenarioModel>();
    delivery.Grant(model);
    std::vector<RewardModel> shown = model.rewards.rewards;
    // This trims a copy for display only. Grant has already gone through the full list of the
    // model.
    std::erase_if(shown, [this](const RewardModel& reward) {
        return !delivery.services.reward_dependencies.VisualizeReward(reward.reward);
    });
    return shown;
}

// --- a chest ---

// Without the chests, and each reward once with the sum of its amounts.
static std::vector<RewardModel> ContentsOf(const std::vector<RewardModel>& granted) {
    std::vector<RewardModel> contents;
    for (const RewardModel& reward : granted) {
        if (IsChest(reward)) continue;
        // Coins 50, gems 5 and coins 20 become coins 70 and gems 5, each at the place where it
        // first came. The pointer leads into contents, so it must not be kept past a push_back.
        if (RewardModel* const same = engine::FirstWith(contents, &RewardModel::reward, reward.reward))
            same->amount = engine::SaturatedSum(same->amount, reward.amount);
        else
            contents.push_back(reward);
    }
    return contents;
}

Routine ChestRewardWindowScenario::OnExecute() {
    co_await Show();
    // The camera goes off one frame after the window was added, not before, and Finish turns it on
    // again.
    co_await engine::NextFrame();
    cameras_.LocationCamera().SetEnabled(false);
}

std::vector<RewardModel> ChestRewardWindowScenario::GetRewardTokens() {
    const auto& model = Model<ChestRewardWindowScenarioModel>();
    // A single reward that is not a chest makes the whole list count as already opened: it is
    // granted as it stands, if the model asks for that, and the chests are left out of the
    // display. An empty list passes the test and shows nothing.
    if (!std::ranges::all_of(model.rewards.rewards, IsChest)) {
        delivery.Grant(model);
        return ContentsOf(model.rewards.rewards);
    }
    // Opening the chests is their only grant, whatever else the model asks for.
    std::vector<RewardModel> granted;
    // ProcessReward returns what the chest gave, and those rewards are shown in place of the
    // chest. Two chests with 10 and 15 coins show one entry of 25.
    for (const RewardModel& chest : model.rewards.rewards)
        std::ranges::copy(delivery.rewards.ProcessReward(chest, model.chest_meta_model), std::back_inserter(granted));
    return ContentsOf(granted);
}

RewardWindowViewModel ChestRewardWindowScenario::GetWindowViewModel(const std::vector<RewardModel>& shown) const {
    // Only the grid is taken over from the base; hud and has_flights keep the defaults of the view
    // model.
    RewardWindowViewModel view_model{.grid = BaseRewardWindowScenario::GetWindowViewModel(shown).grid};
    const auto& rewards = Model<ChestRewardWindowScenarioModel>().rewards.rewards;
    const auto first = std::ranges::find_if(rewards, IsChest);
    // The first chest in the list lends its look to the window. With no chest, or no data for it,
    // the chest fields keep their defaults.
    if (const auto* const chest =
            first == rewards.end() ? nullptr : delivery.services.chests.GetChestData(first->reward)) {
        view_model.chest_id = chest->id;
        view_model.chest_visual_id = chest->meta.visual_id;
    }
    return view_model;
}

Task<> ChestRewardWindowScenario::Finish() {
    cameras_.LocationCamera().SetEnabled(true);
    // The camera is restored even when there is no model; only the event depends on it.
    if (const auto* const model = TryGetModel<ChestRewardWindowScenarioModel>()) {
        const auto& rewards = model->rewards.rewards;
        const auto first = std::ranges::find_if(rewards, IsChest);
        bus_.ThrowEvent(game_foundation::custom_events::CustomEventTriggerType::LootboxOpenedInternal,
                        {{"count", std::max(int(std::ranges::count_if(rewards, IsChest)), 1)},
                         {"reason", model->price},
                         {"name", first == rewards.end() ? std::string("unknown") : first->reward}});
    }
    // There is no co_await here, so this is an ordinary function: the camera and the event are
    // dealt with during the call, before the returned task is awaited.
    return BaseWindowScenario::Finish();
}

// --- going on by itself ---

void RewardWindowAutoFlowScenario::InitActionsStorage() {
    constexpr auto window = WindowType::RewardsAutoFlow;
    AddAction(window, UiElementActionType::RewardWindowAutoFlowOpen, [this] { can_skip_ = true; });
    // A close request before the window has reported itself open leaves is_skipped at false. Once
    // it is true, later requests cannot reset it.
    AddAction(window, close_window, [this] { view_model_->is_skipped |= can_skip_; });
    AddAction(window, UiElementActionType::RewardWindowAutoFlowReady, [this] { StartRoutine(CollectReward()); });
}

Routine RewardWindowAutoFlowScenario::OnExecute() {
    const auto& model = Model<RewardWindowScenarioModel>();
    can_skip_ = false;
    on_pressed_close_button_token_ = std::make_shared<DynamicValueModel<bool>>();
    // The model's list goes in unfiltered, so here, unlike in RewardWindowScenario,
    // VisualizeReward is not asked.
    view_model_ = std::make_shared<RewardWindowViewModel>(
        delivery_.MakeViewModel(model, model.rewards.rewards, on_pressed_close_button_token_));
    delivery_.Grant(model);
    co_await AddWindow(WindowType::RewardsAutoFlow, view_model_);
}

Routine RewardWindowAutoFlowScenario::CollectReward() {
    on_pressed_close_button_token_->SetValue(true);
    // A skip during the standby time leaves out the flights altogether, and Finish then clears the
    // deferred rewards.
    if (!view_model_->is_skipped) {
        const Task<> flights = delivery_.Collect(WindowType::RewardsAutoFlow, *view_model_);
        // A skip during the flights ends the wait early. The view model is shared with the window,
        // so the change made by the close action is seen here.
        co_await engine::Until([&] { return flights.IsDone() || view_model_->is_skipped; });
    }
    CompleteScenario();
}

// The window closes itself with an action, which is lost while another scenario lies over it.
void RewardWindowAutoFlowScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    CompleteScenario();
}

// When the flight of the rewards was skipped, the counters would otherwise stay behind the balance.
Task<> RewardWindowAutoFlowScenario::Finish() {
    delivery_.deferred_rewards.ClearAll();
    return BaseWindowScenario::Finish();
}

} // namespace feature_windows::reward_windows
