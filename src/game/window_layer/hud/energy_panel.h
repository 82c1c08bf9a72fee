/*
 * Declares the energy panel and the services it reads. The view model only carries references; the
 * view turns them into labels, icons and the state of the add button. A new model is drawn at once
 * through `OnModelResolve`, and later changes arrive by the subscriptions made in
 * `OnButtonsSubscribe`.
 */
#pragma once

#include "engine/ui/control.h"
#include "engine/ui/text.h"
#include "game/app/api/deferred_animations.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/economy/api/energy.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer::hud {

// Owns nothing: all six objects are borrowed and must outlive the model and the view that shows
// it.
struct EnergyPanelViewModel final : IViewModelMarkup {
    EnergyPanelViewModel(game_foundation::user_data::UserProfileItemInt& item,
                         economy::energy::IEnergyRefillController& refill,
                         economy::energy::IUnlimitedEnergyManager& unlimited,
                         economy::rewards::IRewardDeferredStorage& deferred_rewards,
                         app::deferred_animations::IDeferredAnimationsManager& deferred_animations,
                         economy::energy::IEnergyFlowController& flow)
        : user_profile_item(item),
          energy_refill_controller(refill),
          unlimited_energy_manager(unlimited),
          reward_deferred_storage(deferred_rewards),
          deferred_animations_manager(deferred_animations),
          energy_flow_controller(flow) {}

    game_foundation::user_data::UserProfileItemInt& user_profile_item;
    economy::energy::IEnergyRefillController& energy_refill_controller;
    economy::energy::IUnlimitedEnergyManager& unlimited_energy_manager;
    // Tells when a reward is put aside, which freezes the panel, and when it is cleared, which
    // thaws it.
    economy::rewards::IRewardDeferredStorage& reward_deferred_storage;
    app::deferred_animations::IDeferredAnimationsManager& deferred_animations_manager;
    // Asked only whether energy can be spent; if it can, the add button is disabled.
    economy::energy::IEnergyFlowController& energy_flow_controller;
};

// Shows the player's energy and the time until the next refill. It does not change while a reward of energy is still
// flying to it.
class EnergyPanelView final : public BaseSpecificUiElementView<EnergyPanelViewModel> {
public:
    // Both labels must be set, as `Refresh` uses them unchecked.
    Ref<engine::ui::Text> amount_label, timer_label;
    // Can be pressed only while there is too little energy to play. Sends `HudAddCurrencyClicked`.
    Ref<Button> add_button;
    // The button's image may be missing, but `infinity_icon` may not: `Refresh` switches it on
    // every redraw.
    Ref<SceneObject> add_button_image, infinity_icon;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("amount_label", &EnergyPanelView::amount_label);
        type.Field("timer_label", &EnergyPanelView::timer_label);
        type.Field("add_button", &EnergyPanelView::add_button);
        type.Field("add_button_image", &EnergyPanelView::add_button_image);
        type.Field("infinity_icon", &EnergyPanelView::infinity_icon);
    }

private:
    // Not merely a `Refresh`: a freeze left from the previous model would otherwise keep the new
    // one from being drawn.
    void OnModelResolve() override { Thaw(); }
    void OnButtonsSubscribe(ButtonsPool& buttons) override;
    void WatchRewards();
    void Thaw();
    void Refresh();

    // Set when a reward under this panel's own key is added to the storage; only `Thaw` resets it.
    bool is_frozen_ = false;
};

} // namespace window_layer::hud
