/*
 * Turns the player's answer to the download question into a result: the download button gives
 * Download, closing gives Cancel. One flag of the model decides both whether the close button is
 * shown and whether closing counts.
 */
#include "game/screens/content_loading/download_needed.h"

#include "game/window_layer/api/action_type.h"

namespace screens::content_loading {

void BundlesDownloadNeededWindowScenario::InitActionsStorage() {
    AddAction(WindowType::BundlesDownloadNeeded, close_window, [this] {
        // With can_be_skipped false, nothing completes here and the scenario goes on waiting for
        // the other button.
        if (Model<BundlesDownloadNeededScenarioModel>().can_be_skipped) CompleteScenario(ClosedResult());
    });
    AddAction(WindowType::BundlesDownloadNeeded, UiElementActionType::BundlesDownloadButtonClicked, [this] {
        CompleteScenario(BundlesDownloadNeededWindowScenarioResult{DownloadNeededResultType::Download});
    });
}

engine::Routine BundlesDownloadNeededWindowScenario::OnExecute() {
    co_await AddWindow(WindowType::BundlesDownloadNeeded, Model<BundlesDownloadNeededScenarioModel>());
}

void BundlesDownloadNeededWindowView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(close_button_).ToState(ViewModel().can_be_skipped);
}

} // namespace screens::content_loading
