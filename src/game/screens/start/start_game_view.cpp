/*
 * Ties the start window's objects to its view model. The window's Bind hands the Facebook button
 * its own model and visibility, and switches two pairs of objects by two flags, so that one object
 * of a pair is on while the other is off. The button's view then shows the gem reward from the
 * model it was given.
 */
#include "game/screens/start/start_game_view.h"

namespace screens::start {

void StartGameWindowButtonFacebookView::Bind(BindingsProvider& bindings) {
    auto& gems = ViewModel().gems_count;
    bindings.BindInstance(gems_reward_).ToState([&gems] { return gems.Value() > 0; }).UpdateWhen(gems);
}

void StartGameWindowButtonFacebookView::OnStartActive() {
    // Used for the first display and for later changes, so both write a count of 5 as "+5".
    const auto show = [this](int gems) { text_gems_count_->SetText("+" + engine::ToText(gems)); };
    show(ViewModel().gems_count.Value());
    subscriptions += ViewModel().gems_count.Changed.Subscribe(show);
}

void StartGameWindowView::Bind(BindingsProvider& bindings) {
    using enum social::facebook::LoginStatus;
    auto& login = ViewModel().facebook_button_data->login_state;
    bindings.BindInstance(version_params_view_).ToModel(ViewModel().version_params);
    // Process is in the test so that the button stays in place when the login goes on from
    // Available.
    bindings.BindInstance(button_facebook_)
        .ToModel(ViewModel().facebook_button_data)
        .ToState([&login] { return login.Value() == Available || login.Value() == Process; })
        .UpdateWhen(login);
    auto& can_continue = *ViewModel().can_continue;
    bindings.BindInstance(with_saved_level_).ToState(can_continue);
    bindings.BindInstance(without_saved_level_)
        .ToState([&can_continue] { return !can_continue.Value(); })
        .UpdateWhen(can_continue);
    auto& keeps = *ViewModel().play_keeps_saved_level;
    bindings.BindInstance(play_that_keeps_).ToState(keeps);
    bindings.BindInstance(play_that_drops_).ToState([&keeps] { return !keeps.Value(); }).UpdateWhen(keeps);
}

} // namespace screens::start
