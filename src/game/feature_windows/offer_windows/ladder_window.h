// The ladder of gifts: an advertisement for each step, and from the first again every day.
#pragma once

#include "game/app/api/skins.h"
#include "game/economy/api/laddered_offer.h"
#include "game/feature_windows/reward_previews/shop_reward.h"
#include "game/game_foundation/timers/timer_controllers.h"
#include "game/window_layer/labels/timer_views.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace feature_windows::offer_windows {

// Unavailable has two uses: a step further up than the current one, and every step when the ladder
// reports no index.
enum class StepState { Unavailable, Current, Received };

// Adds a state to the ordinary shop reward and takes over its constructors unchanged. One such
// model serves the row and all three of its state views.
struct LadderedOfferRewardViewModel final : reward_previews::ShopRewardViewModel {
    using ShopRewardViewModel::ShopRewardViewModel;

    // Written by the scenario in UpdateVisualState and watched by LadderedOfferRewardView, which
    // picks the view to show from it.
    DynamicValueModel<StepState> state;
};

struct LadderedOfferWatchAdButtonViewModel final : IViewModelMarkup {
    // Takes the countdown by reference and does not own it. The scenario passes its own timer, so
    // this model must not be used after the scenario is gone.
    explicit LadderedOfferWatchAdButtonViewModel(labels::Countdown& reset_timer) : reset_timer(reset_timer) {}

    labels::Countdown& reset_timer;
    // Whether a step is left for today.
    DynamicValueModel<bool> is_button_interactable_token;
};

// The parts are shared pointers, so a copy of this struct still leads to the same models, and a
// state set later through one copy is seen through the other. The vector itself is not shared and
// must be filled before the struct is handed on.
struct LadderedOfferWindowViewModel {
    std::shared_ptr<LadderedOfferWatchAdButtonViewModel> watch_ad_button;
    // The first step first.
    std::vector<std::shared_ptr<LadderedOfferRewardViewModel>> rewards;
};

// Owns the countdown and the view models, while the ladder itself keeps the progress. The scenario
// only asks it for the next step and tells it to give the reward.
class LadderedOfferWindowScenario final : public BaseWindowScenario {
public:
    // The clock and the ticks are not stored here but go straight to the timer. The ladder and the
    // services are kept as references and must outlive the scenario.
    LadderedOfferWindowScenario(economy::gifts::ILadderedOfferFacade& ladder, RewardServices& services,
                                game_foundation::clock::ITimeProvider& clock,
                                game_foundation::engine_events::IEngineEventRaiser& ticks)
        : BaseWindowScenario(ScenarioType::LadderedOffer),
          ladder_(ladder),
          services_(services),
          reset_feature_timer_(clock, ticks) {}

    void Resume(const ResumeScenarioModel& model) override;
    // Overridden only to stop the countdown once the base class is done.
    engine::Task<> Finish() override;

private:
    void InitActionsStorage() override;
    Routine OnExecute() override;
    // Works out everything from the ladder's present answer and not from the earlier state, so it
    // may be called at any time after the view models are built.
    void UpdateVisualState();

    economy::gifts::ILadderedOfferFacade& ladder_;
    RewardServices& services_;
    // Must stay declared before view_model_. Members are destroyed in reverse order, and the
    // button's view model holds a reference to this timer.
    game_foundation::timers::TargetTimerController reset_feature_timer_;
    // Kept as a member because UpdateVisualState goes on changing its parts while the window is
    // open.
    LadderedOfferWindowViewModel view_model_;
};

// A step in one of its states.
class LadderedOfferRewardStateView final : public BaseSpecificUiElementView<LadderedOfferRewardViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("icon", &LadderedOfferRewardStateView::icon_);
        type.Field("amount_label", &LadderedOfferRewardStateView::amount_label_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<PictureView> icon_;
    Ref<Text> amount_label_;
};

// Holds three versions of the same step, one for each state. All three are bound to the same
// model, and as a step has one state at a time, the condition holds for just one of them.
class LadderedOfferRewardView final : public BaseSpecificUiElementView<LadderedOfferRewardViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("current_state_view", &LadderedOfferRewardView::current_state_view_);
        type.Field("received_state_view", &LadderedOfferRewardView::received_state_view_);
        type.Field("unavailable_state_view", &LadderedOfferRewardView::unavailable_state_view_);
        type.Field("bubble", &LadderedOfferRewardView::bubble_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // The three are of one type, so the compiler would not notice a mix-up between them in
    // Describe or Bind.
    Ref<LadderedOfferRewardStateView> current_state_view_, received_state_view_, unavailable_state_view_;
    Ref<reward_previews::RewardBubbleView> bubble_;
};

// Shows its button while a step is left for today, and afterwards the time until the ladder begins again.
class LadderedOfferWatchAdButtonView final : public BaseSpecificUiElementView<LadderedOfferWatchAdButtonViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("active_ads_scene_object", &LadderedOfferWatchAdButtonView::active_ads_scene_object_);
        type.Field("inactive_ads_scene_object", &LadderedOfferWatchAdButtonView::inactive_ads_scene_object_);
        type.Field("timer_view", &LadderedOfferWatchAdButtonView::timer_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // Shown under opposite conditions, so one of the two is always due. The timer view follows the
    // same condition as the inactive object.
    Ref<SceneObject> active_ads_scene_object_, inactive_ads_scene_object_;
    Ref<labels::PlumtileTimerView> timer_view_;
};

// Lists the steps from the last to the first. The skin of a step is called after its reward: "profile.gems_5".
class LadderedOfferWindowView final : public BaseSpecificUiElementView<LadderedOfferWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("watch_ad_button_view", &LadderedOfferWindowView::watch_ad_button_view_);
        type.Field("content_skins_provider", &LadderedOfferWindowView::content_skins_provider_);
        type.Field("rewards_parent", &LadderedOfferWindowView::rewards_parent_);
        type.Field("rewards_separator", &LadderedOfferWindowView::rewards_separator_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // Bound once, unlike the rows, which are made from templates when the window is bound.
    Ref<LadderedOfferWatchAdButtonView> watch_ad_button_view_;
    std::shared_ptr<app::skins::SkinsProvider> content_skins_provider_;
    // Rows and separators are both placed under this object, so the order in which Bind makes them
    // matters.
    Ref<SceneObject> rewards_parent_;
    // One template serves every gap, and a new separator is made from it for each.
    std::shared_ptr<engine::scene::Template> rewards_separator_;
};

} // namespace feature_windows::offer_windows
