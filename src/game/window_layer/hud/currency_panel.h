// The player's coins and gems at the top of the screen.
#pragma once

#include "engine/animation/animator.h"
#include "engine/ui/control.h"
#include "engine/ui/text.h"
#include "game/app/api/deferred_animations.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/window_layer/held.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer::hud {

struct CurrencyPanelViewModel final : IViewModelMarkup {
    CurrencyPanelViewModel(game_foundation::user_data::UserProfileItemInt& item,
                           app::deferred_animations::IDeferredAnimationsManager& deferred_animations,
                           economy::rewards::IRewardDeferredStorage& deferred_rewards,
                           HeldValue<bool> interactable = Fixed(false), HeldValue<bool> is_sale = Fixed(false))
        : user_profile_item(item),
          deferred_animations_manager(deferred_animations),
          reward_deferred_storage(deferred_rewards),
          interactable(std::move(interactable)),
          is_sale(std::move(is_sale)) {}

    game_foundation::user_data::UserProfileItemInt& user_profile_item;
    app::deferred_animations::IDeferredAnimationsManager& deferred_animations_manager;
    economy::rewards::IRewardDeferredStorage& reward_deferred_storage;
    // Whether the player can get more of the currency here, and whether it is on sale.
    const HeldValue<bool> interactable, is_sale;
};

// Shows the balance without the rewards in the deferred storage, and counts up when they are cleared from there.
// Whoever grants a reward must clear that storage in the end, or the number never changes.
//
// The add button sends `HudAddCurrencyClicked` with the `UserProfileItemType`.
class CurrencyPanelView final : public BaseSpecificUiElementView<CurrencyPanelViewModel> {
public:
    Ref<engine::ui::Text> amount_label;
    float count_duration = 1; // seconds
    // Gets the trigger "Received" when the number begins to count.
    Ref<engine::animation::Animator> animator;
    // A panel works without the add button, the plus icon and the sale mark.
    Ref<Button> add_button;
    Ref<EmptyUiElementView> plus_icon, sale_holder;

    void Bind(BindingsProvider& bindings) override;
    void OnDisable() override { FinishCount(); }

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("amount_label", &CurrencyPanelView::amount_label);
        type.Field("count_duration", &CurrencyPanelView::count_duration);
        type.Field("animator", &CurrencyPanelView::animator);
        type.Field("add_button", &CurrencyPanelView::add_button);
        type.Field("plus_icon", &CurrencyPanelView::plus_icon);
        type.Field("sale_holder", &CurrencyPanelView::sale_holder);
    }

private:
    void OnStartActive() override;
    void OnStopActive() override { FinishCount(); }
    void OnButtonsSubscribe(ButtonsPool& buttons) override;

    std::string Key() const { return engine::ToText(ViewModel().user_profile_item.ProfileItemType()); }
    void ShowBalance();
    void TryAnimate();
    engine::Routine Count();
    void FinishCount();
    void ShowAmount(int amount);

    RoutineId count_ = 0;
    int shown_ = 0, target_ = 0;
    // Whether the template's add button can be pressed, to be restored for the next view model.
    std::optional<bool> was_interactable_;
};

struct HudPanelViewModel final : IViewModelMarkup {
    HudPanelViewModel(std::shared_ptr<CurrencyPanelViewModel> gold, std::shared_ptr<CurrencyPanelViewModel> gems)
        : gold_model(std::move(gold)), gems_model(std::move(gems)) {}
    const std::shared_ptr<CurrencyPanelViewModel> gold_model, gems_model;
};

class HudPanelView final : public BaseSpecificUiElementView<HudPanelViewModel> {
public:
    Ref<CurrencyPanelView> gold_panel, gems_panel;

    void Bind(BindingsProvider& bindings) override;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("gold_panel", &HudPanelView::gold_panel);
        type.Field("gems_panel", &HudPanelView::gems_panel);
    }
};

} // namespace window_layer::hud
