// The views of the window of gifts and invitations, from its smallest parts up.
#pragma once

#include "engine/texts/localized_text.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/feature_windows/friends/gifts_models.h"

namespace feature_windows::friends {

// For a part whose buttons can be used only while there is internet.
template <std::derived_from<OnlineViewModel> Model>
class OnlineView : public BaseSpecificUiElementView<Model> {
protected:
    // Gives a button its state for now and for later. It reads the token once, then listens for
    // changes. Each call adds one more entry to the view's subscriptions, so call it once for each
    // button in a start.
    void UseOnlyOnline(const Ref<Button>& button) {
        // The token is dereferenced without a check, so the view model must already hold one. The
        // "this->" is required: the base class depends on the template parameter, and the compiler
        // does not look up plain names there.
        auto& is_internet = *this->ViewModel().is_internet_token;
        // Sets the state the button starts with. The subscription below only deals with changes
        // that come afterwards.
        button->SetInteractable(is_internet.Value());
        // The lambda holds its own copy of the button reference and does not capture the view or
        // the local "is_internet", which is gone once this method returns.
        this->subscriptions += is_internet.Changed.Subscribe([button](bool is_on) { button->SetInteractable(is_on); });
    }
};

// --- messages ---

class FacebookGiftsAndInviteMessageReceivedView final
    : public OnlineView<FacebookGiftsAndInviteMessageReceivedViewModel> {
public:
    // Being a static member, this may take the addresses of private fields. The parameter is
    // "auto", which makes the function a template, so the call to Base needs the word "template"
    // before it. The base named is BoundView; OnlineView, which stands between, is not mentioned.
    static void Describe(auto& type) {
        using View = FacebookGiftsAndInviteMessageReceivedView;
        type.template Base<BoundView>();
        // The name in quotes is separate from the member's own name. Renaming image_ does not
        // change the name given out here, and changing the string does not touch the member.
        type.Field("image", &View::image_);
        type.Field("amount_params", &View::amount_params_);
        type.Field("accept_button", &View::accept_button_);
    }

private:
    // The hooks are private here, so code holding this class cannot call them directly; they are
    // reached through the base class.
    void OnButtonsSubscribe(ButtonsPool&) override;
    void OnStartActive() override;

    Ref<engine::ui::Image> image_;
    Ref<engine::texts::LocalizedText> amount_params_;
    Ref<Button> accept_button_;
};

// The counterpart of the received message: a picture and one button, with no field for an amount.
// It derives from OnlineView too, so its button can be tied to the connection in the same way.
class FacebookGiftsAndInviteMessageSendView final : public OnlineView<FacebookGiftsAndInviteMessageSendViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("image", &FacebookGiftsAndInviteMessageSendView::image_);
        type.Field("send_button", &FacebookGiftsAndInviteMessageSendView::send_button_);
    }

private:
    void OnButtonsSubscribe(ButtonsPool&) override;
    void OnStartActive() override;

    Ref<engine::ui::Image> image_;
    Ref<Button> send_button_;
};

// Holds one view of each kind of message. It derives from the plain base and has no UseOnlyOnline
// of its own, because the buttons belong to the two nested views.
class FacebookGiftsAndInviteMessageView final
    : public BaseSpecificUiElementView<FacebookGiftsAndInviteMessageViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("message_received_template", &FacebookGiftsAndInviteMessageView::message_received_template_);
        type.Field("message_send_template", &FacebookGiftsAndInviteMessageView::message_send_template_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;

    // The two fields have different types, each with its own view model, so one cannot be put in
    // the place of the other.
    Ref<FacebookGiftsAndInviteMessageReceivedView> message_received_template_;
    Ref<FacebookGiftsAndInviteMessageSendView> message_send_template_;
};

// Joins a typed message view with a plain scene object. The message view brings its own view model
// type, while the target has none.
class FacebookGiftsAndInviteMessageScrollView final
    : public BaseSpecificUiElementView<FacebookGiftsAndInviteMessageScrollViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("message_template", &FacebookGiftsAndInviteMessageScrollView::message_template_);
        type.Field("message_target", &FacebookGiftsAndInviteMessageScrollView::message_target_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<FacebookGiftsAndInviteMessageView> message_template_;
    Ref<SceneObject> message_target_;
};

// --- what is below the tabs ---

class FacebookGiftsAndInviteMessageContentView final
    : public BaseSpecificUiElementView<FacebookGiftsAndInviteMessageContentViewModel> {
public:
    static void Describe(auto& type) {
        // Both fields are described under this one base. The scroll view keeps its typed link to
        // its view model, and the empty view is only a scene object without data.
        type.template Base<BoundView>();
        type.Field("scroll_view", &FacebookGiftsAndInviteMessageContentView::scroll_view_);
        type.Field("empty_view", &FacebookGiftsAndInviteMessageContentView::empty_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<FacebookGiftsAndInviteMessageScrollView> scroll_view_;
    Ref<SceneObject> empty_view_;
};

// Says what the chosen tab would offer after a login.
class FacebookGiftsAndInviteConnectContentView final
    : public OnlineView<FacebookGiftsAndInviteConnectContentViewModel> {
public:
    static void Describe(auto& type) {
        using View = FacebookGiftsAndInviteConnectContentView;
        type.template Base<BoundView>();
        type.Field("connect_button", &View::connect_button_);
        // The name given out here is longer than the member's: "connect_reward_scene_object" leads
        // to connect_reward_. The other fields in this header use the member's name without the
        // last underscore, so a search for one name would miss the other here.
        type.Field("connect_reward_scene_object", &View::connect_reward_);
        type.Field("connect_text_gems_count", &View::connect_text_gems_count_);
        type.Field("gift_text", &View::gift_text_);
        type.Field("invite_text", &View::invite_text_);
        type.Field("message_text", &View::message_text_);
    }

private:
    // This is the one view in the header that overrides all three hooks: binding, buttons and the
    // start.
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool&) override;
    void OnStartActive() override;

    Ref<Button> connect_button_;
    // The three texts are held as plain scene objects, so their wording cannot be set through
    // these fields. Only the count of gems below is held as a Text.
    Ref<SceneObject> connect_reward_, gift_text_, invite_text_, message_text_;
    Ref<engine::ui::Text> connect_text_gems_count_;
};

// Uses OnlineViewModel itself as its model, since its buttons need nothing but the connection
// token. The constraint on OnlineView allows this, because std::derived_from also holds for a
// class and itself.
class FacebookGiftsAndInviteGiftsContentView final : public OnlineView<OnlineViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("ask_button", &FacebookGiftsAndInviteGiftsContentView::ask_button_);
        type.Field("gift_button", &FacebookGiftsAndInviteGiftsContentView::gift_button_);
    }

private:
    void OnButtonsSubscribe(ButtonsPool&) override;
    void OnStartActive() override;

    Ref<Button> ask_button_, gift_button_;
};

// Like the gifts content, it has no view model of its own, and the connection token is the only
// data it needs.
class FacebookGiftsAndInviteInviteContentView final : public OnlineView<OnlineViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("invite_button", &FacebookGiftsAndInviteInviteContentView::invite_button_);
    }

private:
    void OnButtonsSubscribe(ButtonsPool&) override;
    // The button is restricted when the view starts, at which point the view model and its token
    // must be in place, as UseOnlyOnline reads both at once.
    void OnStartActive() override { UseOnlyOnline(invite_button_); }

    Ref<Button> invite_button_;
};

// --- the tabs and the window ---

class FacebookGiftsAndInviteTogglesGroupView final
    : public BaseSpecificUiElementView<FacebookGiftsAndInviteTogglesGroupViewModel> {
public:
    // The toggles are described one by one under fixed names, so a further tab needs a new field,
    // a new name here and a matching content view in the window.
    static void Describe(auto& type) {
        using View = FacebookGiftsAndInviteTogglesGroupView;
        type.template Base<BoundView>();
        type.Field("gifts_toggle", &View::gifts_toggle_);
        type.Field("invite_toggle", &View::invite_toggle_);
        type.Field("message_toggle", &View::message_toggle_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // Three members of one type in one declaration. The compiler would not notice two of them
    // being swapped, so the pairs of name and member in Describe must be kept right by hand.
    Ref<controls::ToggleView> gifts_toggle_, invite_toggle_, message_toggle_;
};

// Puts the toggles and the contents together. There are three toggles but four contents, as the
// view that asks for a login belongs to no single tab. The window does not derive from OnlineView;
// the parts with buttons look after the connection themselves.
class FacebookGiftsAndInviteWindowView final : public BaseSpecificUiElementView<FacebookGiftsAndInviteWindowViewModel> {
public:
    static void Describe(auto& type) {
        using View = FacebookGiftsAndInviteWindowView;
        type.template Base<BoundView>();
        type.Field("toggles_group", &View::toggles_group_);
        type.Field("connect_content", &View::connect_content_);
        type.Field("gifts_content", &View::gifts_content_);
        type.Field("invite_content", &View::invite_content_);
        type.Field("message_content", &View::message_content_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // Each part is held by its exact view type, so binding it calls for the view model that this
    // type expects.
    Ref<FacebookGiftsAndInviteTogglesGroupView> toggles_group_;
    Ref<FacebookGiftsAndInviteConnectContentView> connect_content_;
    Ref<FacebookGiftsAndInviteGiftsContentView> gifts_content_;
    Ref<FacebookGiftsAndInviteInviteContentView> invite_content_;
    Ref<FacebookGiftsAndInviteMessageContentView> message_content_;
};

} // namespace feature_windows::friends
