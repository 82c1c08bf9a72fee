/*
 * Runs the window that reminds the player to log in, and binds its view. A click travels from the
 * view as an action to the scenario, which opens the login as a modal scenario on top. When that
 * scenario ends, Resume decides whether the reminder stays.
 */
#include "game/feature_windows/friends/reminder.h"

#include "game/social/api/facebook_config.h"
#include "game/window_layer/api/action_type.h"

namespace feature_windows::friends {

void FacebookConnectionRemindWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::FacebookConnectionRemind);
    AddAction(WindowType::FacebookConnectionRemind,
              UiElementActionType::FacebookConnectionRemindWindowConnectButtonClicked,
              [this] { AddModalScenario(ScenarioType::FacebookConnection); });
}

engine::Routine FacebookConnectionRemindWindowScenario::OnExecute() {
    // Comes before the wait for the window, so the reminder counts as shown even if the window
    // never finishes opening.
    facebook_.MarkLoginRemindAsShown();
    const std::string gems = engine::ToText(facebook_.DataProvider().FirstLoginGems());
    // Both labels come from one amount: for the text "50" the button gets "+50" and the sentence
    // gets "50".
    co_await AddWindow(WindowType::FacebookConnectionRemind,
                       FacebookConnectionRemindWindowViewModel{
                           .button_reward_amount = std::make_shared<labels::TextViewModel>("+" + gems),
                           .text_reward_amount = std::make_shared<labels::CommonLocalizationParamsViewModel>(gems)});
}

void FacebookConnectionRemindWindowScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    const bool is_logged_in = facebook_.LoginState().Value() == social::facebook::LoginStatus::Logged;
    // Both conditions matter. After a failed or cancelled login the window stays, so the player
    // can try again.
    if (model.IsFrom(ScenarioType::FacebookConnection) && is_logged_in) CompleteScenario();
}

void FacebookConnectionRemindWindowView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(button_reward_amount_view_).ToModel(ViewModel().button_reward_amount);
    bindings.BindInstance(text_reward_amount_view_).ToModel(ViewModel().text_reward_amount);
}

void FacebookConnectionRemindWindowView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(connect_button_, UiElementActionType::FacebookConnectionRemindWindowConnectButtonClicked);
}

} // namespace feature_windows::friends
