#include "game/feature_windows/friends/gifts_views.h"

#include "game/window_layer/api/action_type.h"

namespace feature_windows::friends {

// --- messages ---

// The image is hidden until there is a photo.
[[nodiscard]] static engine::Subscription ShowPhoto(const Ref<engine::ui::Image>& image,
                                                    DynamicValueModel<Photo>& avatar) {
    const auto show = [image](const Photo& photo) {
        image->SetSprite(photo);
        image->GetObject().SetActive(photo != nullptr);
    };
    show(avatar.Value());
    return avatar.Changed.Subscribe(show);
}

void FacebookGiftsAndInviteMessageReceivedView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(accept_button_, UiElementActionType::FacebookGiftsAndInviteMessageAcceptButtonClicked,
                ICustomObject(ViewModel().message_id));
}

void FacebookGiftsAndInviteMessageReceivedView::OnStartActive() {
    amount_params_->SetValue("amount", ViewModel().amount);
    subscriptions += ShowPhoto(image_, ViewModel().avatar);
    UseOnlyOnline(accept_button_);
}

void FacebookGiftsAndInviteMessageSendView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(send_button_, UiElementActionType::FacebookGiftsAndInviteMessageSendButtonClicked,
                ICustomObject(ViewModel().message_id));
}

void FacebookGiftsAndInviteMessageSendView::OnStartActive() {
    subscriptions += ShowPhoto(image_, ViewModel().avatar);
    UseOnlyOnline(send_button_);
}

void FacebookGiftsAndInviteMessageView::Bind(BindingsProvider& bindings) {
    bindings.BindTemplate(message_received_template_).ToModel(ViewModel().received);
    bindings.BindTemplate(message_send_template_).ToModel(ViewModel().send);
}

void FacebookGiftsAndInviteMessageView::OnStartActive() {
    const auto show = [this](bool is_shown) { GetObject().SetActive(is_shown); };
    subscriptions += ViewModel().is_show.Changed.Subscribe(show);
    show(ViewModel().is_show.Value());
}

void FacebookGiftsAndInviteMessageScrollView::Bind(BindingsProvider& bindings) {
    bindings.BindTemplate(message_template_).ToListModel(ViewModel().message_models).ToHierarchy(message_target_);
}

// --- what is below the tabs ---

void FacebookGiftsAndInviteMessageContentView::Bind(BindingsProvider& bindings) {
    auto& is_empty = ViewModel().is_empty;
    bindings.BindInstance(scroll_view_)
        .ToModel(ViewModel().scroll)
        .ToState([&is_empty] { return !is_empty.Value(); })
        .UpdateWhen(is_empty);
    bindings.BindInstance(empty_view_).ToState(is_empty);
}

void FacebookGiftsAndInviteConnectContentView::Bind(BindingsProvider& bindings) {
    const auto& tabs = *ViewModel().tabs;
    bindings.BindInstance(connect_reward_).ToState(ViewModel().reward_gems_count > 0);
    bindings.BindInstance(gift_text_).ToState(*tabs.gifts->is_on);
    bindings.BindInstance(invite_text_).ToState(*tabs.invite->is_on);
    bindings.BindInstance(message_text_).ToState(*tabs.message->is_on);
}

void FacebookGiftsAndInviteConnectContentView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(connect_button_, UiElementActionType::FacebookGiftsAndInviteMessageConnectButtonClicked);
}

void FacebookGiftsAndInviteConnectContentView::OnStartActive() {
    connect_text_gems_count_->SetText("+" + engine::ToText(ViewModel().reward_gems_count));
    UseOnlyOnline(connect_button_);
}

void FacebookGiftsAndInviteGiftsContentView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(ask_button_, UiElementActionType::FacebookGiftsAndInviteAskButtonClicked);
    SendOnClick(gift_button_, UiElementActionType::FacebookGiftsAndInviteGiftButtonClicked);
}

void FacebookGiftsAndInviteGiftsContentView::OnStartActive() {
    UseOnlyOnline(ask_button_);
    UseOnlyOnline(gift_button_);
}

void FacebookGiftsAndInviteInviteContentView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(invite_button_, UiElementActionType::FacebookGiftsAndInviteInviteButtonClicked);
}

// --- the tabs and the window ---

void FacebookGiftsAndInviteTogglesGroupView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(gifts_toggle_).ToModel(ViewModel().gifts);
    bindings.BindInstance(invite_toggle_).ToModel(ViewModel().invite);
    bindings.BindInstance(message_toggle_).ToModel(ViewModel().message);
}

void FacebookGiftsAndInviteWindowView::Bind(BindingsProvider& bindings) {
    const auto& model = ViewModel();
    auto& login = *model.login_state;
    const auto is_logged_in = [&login] { return login.Value() == social::facebook::LoginStatus::Logged; };
    const auto bind_tab = [&](const auto& view, const auto& content, DynamicValueModel<bool>& is_on) {
        bindings.BindInstance(view)
            .ToModel(content)
            .ToState([is_logged_in, &is_on] { return is_logged_in() && is_on.Value(); })
            .UpdateWhen(login, is_on);
    };
    bindings.BindInstance(toggles_group_).ToModel(model.toggles_group);
    bindings.BindInstance(connect_content_)
        .ToModel(model.connect_content)
        .ToState([is_logged_in] { return !is_logged_in(); })
        .UpdateWhen(login);
    bind_tab(gifts_content_, model.gifts_content, *model.toggles_group->gifts->is_on);
    bind_tab(invite_content_, model.invite_content, *model.toggles_group->invite->is_on);
    bind_tab(message_content_, model.message_content, *model.toggles_group->message->is_on);
}

} // namespace feature_windows::friends
