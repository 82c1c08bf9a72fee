// What the window of gifts and invitations shows: three tabs, and below them the chosen one's content or, for a player
// who is not logged in, the offer to log in.
#pragma once

#include "game/social/api/facebook.h"
#include "game/window_layer/api/action_type.h"
#include "game/window_layer/controls/toggle_views.h"

namespace feature_windows::friends {

using namespace window_layer;
using social::facebook::Photo;

// Exactly one of its toggles is on.
class FacebookGiftsAndInviteTogglesGroupViewModel final : public IViewModelMarkup {
public:
    using Toggle = std::shared_ptr<controls::ToggleViewModel>;
    const Toggle gifts = NewToggle(UiElementActionType::FacebookGiftsAndInviteGiftToggleClicked);
    const Toggle invite = NewToggle(UiElementActionType::FacebookGiftsAndInviteInviteToggleClicked);
    const Toggle message = NewToggle(UiElementActionType::FacebookGiftsAndInviteMessageToggleClicked);

    explicit FacebookGiftsAndInviteTogglesGroupViewModel(bool message_is_on) {
        Select(message_is_on ? message : gifts);
    }

    void SetGiftsIsOn() { Select(gifts); }
    void SetInviteIsOn() { Select(invite); }
    void SetMessageIsOn() { Select(message); }

private:
    static Toggle NewToggle(UiElementActionType action) {
        return std::make_shared<controls::ToggleViewModel>(action, false);
    }
    void Select(const Toggle& chosen) {
        for (const Toggle& toggle : {gifts, invite, message}) toggle->is_on->SetValue(toggle == chosen);
    }
};

// For a part whose buttons need the internet.
struct OnlineViewModel : IViewModelMarkup {
    explicit OnlineViewModel(HeldValue<bool> is_internet) : is_internet_token(std::move(is_internet)) {}
    const HeldValue<bool> is_internet_token;
};

struct FacebookGiftsAndInviteConnectContentViewModel final : OnlineViewModel {
    using OnlineViewModel::OnlineViewModel;
    // 0 once the first login's reward is claimed.
    int reward_gems_count = 0;
    std::shared_ptr<FacebookGiftsAndInviteTogglesGroupViewModel> tabs;
};

// --- messages ---

// A line that asks for a gift, and the base of one that brings a gift.
struct FacebookGiftsAndInviteMessageSendViewModel : OnlineViewModel {
    using OnlineViewModel::OnlineViewModel;
    std::string message_id;
    // The sender's photo; empty until it has loaded.
    DynamicValueModel<Photo> avatar;
};

struct FacebookGiftsAndInviteMessageReceivedViewModel final : FacebookGiftsAndInviteMessageSendViewModel {
    using FacebookGiftsAndInviteMessageSendViewModel::FacebookGiftsAndInviteMessageSendViewModel;
    std::string amount;
};

// A line in the list of messages. It has exactly one of its two models.
struct FacebookGiftsAndInviteMessageViewModel final : IViewModelMarkup {
    FacebookGiftsAndInviteMessageSendViewModel& Line() const { return received ? *received : *send; }

    std::shared_ptr<FacebookGiftsAndInviteMessageReceivedViewModel> received;
    std::shared_ptr<FacebookGiftsAndInviteMessageSendViewModel> send;
    // A line that is dealt with stays in the list, and hides.
    DynamicValueModel<bool> is_show{true};
};

struct FacebookGiftsAndInviteMessageScrollViewModel final : IViewModelMarkup {
    std::vector<std::shared_ptr<FacebookGiftsAndInviteMessageViewModel>> message_models;
};

struct FacebookGiftsAndInviteMessageContentViewModel final : IViewModelMarkup {
    // Hides the first line of this request that is still shown.
    void HideLine(std::string_view message_id);
    void UpdateIsEmpty();

    const std::shared_ptr<FacebookGiftsAndInviteMessageScrollViewModel> scroll =
        std::make_shared<FacebookGiftsAndInviteMessageScrollViewModel>();
    DynamicValueModel<bool> is_empty;
};

// --- the window ---

struct FacebookGiftsAndInviteWindowViewModel {
    HeldValue<social::facebook::LoginStatus> login_state;
    std::shared_ptr<FacebookGiftsAndInviteTogglesGroupViewModel> toggles_group;
    std::shared_ptr<FacebookGiftsAndInviteConnectContentViewModel> connect_content;
    std::shared_ptr<OnlineViewModel> gifts_content, invite_content;
    std::shared_ptr<FacebookGiftsAndInviteMessageContentViewModel> message_content;
};

} // namespace feature_windows::friends
