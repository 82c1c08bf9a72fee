/*
 * Shows the window for a newer version, in a forced or a skippable form. OnExecute reads the
 * update state, blocks the device's back button if the update is forced, and opens the window with
 * the fitting text. Finish lifts the block again.
 */
#include "game/screens/system/force_update.h"

#include "game/window_layer/api/action_type.h"

namespace screens::system {

void ForceUpdateWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::ForceUpdate);
    // The scenario is not completed here, so the window remains after the update page has been
    // opened.
    AddAction(WindowType::ForceUpdate, UiElementActionType::ForceUpdateWindowUpdateButtonClicked,
              [this] { updates_.OpenUpdatePage(); });
}

engine::Routine ForceUpdateWindowScenario::OnExecute() {
    using enum app::force_update::ForceUpdateStates;
    const bool is_forced = updates_.ForceUpdateState() == NeedForceUpdate;
    if (is_forced) back_button_.AddBlocker(this);
    const ForceUpdateWindowViewModel model{
        .is_skippable = updates_.ForceUpdateState() == NeedUpdate,
        .description = is_forced ? updates_.ForceUpdateDescription() : updates_.RecommendedUpdateDescription()};
    updates_.Show();
    co_await AddWindow(WindowType::ForceUpdate, model);
}

engine::Task<> ForceUpdateWindowScenario::Finish() {
    // Also runs when no blocker was added, so the controller must accept that.
    back_button_.RemoveBlocker(this);
    return BaseWindowScenario::Finish();
}

void ForceUpdateWindowView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(close_button_).ToState(ViewModel().is_skippable);
}

void ForceUpdateWindowView::OnStartActive() {
    description_label_->SetTerm(ViewModel().description.localization_text_key);
}

} // namespace screens::system
