#include "game/feature_windows/friends/gifts_scenario.h"

#include <fmt/format.h>

#include "engine/base/first_with.h"
#include "engine/input/input.h"
#include "engine/scene/world.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/social/api/facebook_config.h"
#include "game/window_layer/api/action_type.h"
#include "library/server/http/connectivity/observers.h"

namespace feature_windows::friends {

using social::facebook::AppRequest;
using social::facebook::IFacebookWrapperManager;
using social::facebook::MessageType;

void FacebookGiftsAndInviteWindowScenario::InitActionsStorage() {
    using enum UiElementActionType;
    constexpr auto window = WindowType::FacebookGiftsAndInvite;
    CompleteOnClose(window);
    AddAction(window, FacebookGiftsAndInviteGiftToggleClicked, [this] { tabs_->SetGiftsIsOn(); });
    AddAction(window, FacebookGiftsAndInviteInviteToggleClicked, [this] { tabs_->SetInviteIsOn(); });
    AddAction(window, FacebookGiftsAndInviteMessageToggleClicked, [this] { tabs_->SetMessageIsOn(); });
    AddAction(window, FacebookGiftsAndInviteMessageConnectButtonClicked,
              [this] { AddModalScenario(ScenarioType::FacebookConnection); });
    AddAction(window, FacebookGiftsAndInviteAskButtonClicked,
              [this] { OpenDialog(&IFacebookWrapperManager::SendAskGift, "ask").Detach(); });
    AddAction(window, FacebookGiftsAndInviteGiftButtonClicked, [this] { SendGift("", "").Detach(); });
    AddAction(window, FacebookGiftsAndInviteInviteButtonClicked,
              [this] { OpenDialog(&IFacebookWrapperManager::SendInvite, "invite").Detach(); });
    AddAction(window, FacebookGiftsAndInviteMessageAcceptButtonClicked,
              [this](const ICustomObject& id) { AcceptGift(id.GetValue<std::string>()); });
    AddAction(window, FacebookGiftsAndInviteMessageSendButtonClicked,
              [this](const ICustomObject& id) { AnswerWithGift(id.GetValue<std::string>(), messages_).Detach(); });
}

engine::Routine FacebookGiftsAndInviteWindowScenario::OnExecute() {
    const HeldValue<bool> is_internet = WatchInternet();
    const auto has_messages = [this] {
        return facebook_.HasMessages(MessageType::Ask) || facebook_.HasMessages(MessageType::Gift);
    };
    tabs_ = std::make_shared<FacebookGiftsAndInviteTogglesGroupViewModel>(has_messages());
    const auto connect = std::make_shared<FacebookGiftsAndInviteConnectContentViewModel>(is_internet);
    connect->reward_gems_count = facebook_.IsFirstLoginRewardClaimed() ? 0 : facebook_.DataProvider().FirstLoginGems();
    connect->tabs = tabs_;
    messages_ = std::make_shared<FacebookGiftsAndInviteMessageContentViewModel>();
    Senders senders = FillMessages(is_internet);
    requests_under_way_ = std::make_shared<std::set<std::string>>();

    co_await AddWindow(
        WindowType::FacebookGiftsAndInvite,
        FacebookGiftsAndInviteWindowViewModel{.login_state = facebook_.LoginState(),
                                              .toggles_group = tabs_,
                                              .connect_content = connect,
                                              .gifts_content = std::make_shared<OnlineViewModel>(is_internet),
                                              .invite_content = std::make_shared<OnlineViewModel>(is_internet),
                                              .message_content = messages_});
    LoadAvatars(std::move(senders)).Detach();

    if (!messages_->scroll->message_models.empty()) co_return;
    co_await engine::Until(has_messages);
    LoadAvatars(FillMessages(is_internet)).Detach();
}

HeldValue<bool> FacebookGiftsAndInviteWindowScenario::WatchInternet() {
    auto* const network = app::library_modules::NetworkObserver(modules_);
    // With nobody to ask, the player may try: the network's dialog fails by itself.
    if (!network) return Fixed(true);
    const auto is_internet = std::make_shared<DynamicValueModel<bool>>(network->IsInternet());
    // Not the events of a connection problem: its start is told while `IsInternet` is still true.
    subscriptions += network->Internet().ChangeState.Subscribe(
        [network, is_internet] { is_internet->SetValue(network->IsInternet()); });
    return is_internet;
}

// --- messages ---

FacebookGiftsAndInviteWindowScenario::Senders FacebookGiftsAndInviteWindowScenario::FillMessages(
    const HeldValue<bool>& is_internet) {
    Senders senders;
    for (const auto& [type, requests] : facebook_.GetMessages())
        for (const AppRequest& request : requests) {
            const auto message = std::make_shared<FacebookGiftsAndInviteMessageViewModel>();
            if (type == MessageType::Ask) {
                message->send = std::make_shared<FacebookGiftsAndInviteMessageSendViewModel>(is_internet);
            } else {
                message->received = std::make_shared<FacebookGiftsAndInviteMessageReceivedViewModel>(is_internet);
                message->received->amount =
                    engine::ToText(facebook_.DataProvider().request_data_model.gift_request.reward.amount);
            }
            message->Line().message_id = request.id;
            messages_->scroll->message_models.push_back(message);

            auto sender = std::ranges::find(senders, request.from.id, &Senders::value_type::first);
            if (sender == senders.end()) sender = senders.insert(sender, {request.from.id, {}});
            sender->second.push_back(message);
            game_foundation::logger::ProjectLogger::Log(fmt::format("[FB] Message {} of type {} added from {}",
                                                                    request.id, engine::ToText(type), request.from.id));
        }
    messages_->UpdateIsEmpty();
    return senders;
}

engine::Task<> FacebookGiftsAndInviteWindowScenario::LoadAvatars(Senders senders) {
    for (const auto& [sender_id, messages] : senders) {
        if (sender_id.empty()) continue;
        const Photo photo = co_await facebook_.GetUserPhoto(sender_id);
        for (const auto& message : messages) message->Line().avatar.SetValue(photo);
    }
}

void FacebookGiftsAndInviteWindowScenario::AcceptGift(const std::string& message_id) {
    facebook_.AcceptGift(message_id);
    messages_->HideLine(message_id);
}

// Nobody tells how these end. While the dialog is up no tap gets here, and it may fail to come.
engine::Task<> FacebookGiftsAndInviteWindowScenario::OpenDialog(void (IFacebookWrapperManager::*open)(),
                                                                std::string name) {
    constexpr float longest_wait = 5;
    const auto under_way = requests_under_way_;
    if (!under_way->insert(name).second) co_return;
    (facebook_.*open)();
    const auto& world = *engine::scene::World::Current();
    const auto& input = engine::scene::World::Current()->Part<engine::input::Input>();
    const float end = world.Time() + longest_wait;
    co_await engine::Until([&] { return input.IsCaptured() || world.Time() >= end; });
    co_await engine::Until([&] { return !input.IsCaptured(); });
    under_way->erase(name);
}

engine::Task<bool> FacebookGiftsAndInviteWindowScenario::SendGift(std::string message_id, std::string friend_id) {
    const auto under_way = requests_under_way_;
    if (!under_way->insert(message_id).second) co_return false;
    const bool is_sent = co_await facebook_.SendGift(friend_id);
    under_way->erase(message_id);
    co_return is_sent;
}

engine::Task<> FacebookGiftsAndInviteWindowScenario::AnswerWithGift(std::string message_id, MessageContent messages) {
    const std::vector<AppRequest> asks = facebook_.GetMessages()[MessageType::Ask];
    const auto* const ask = engine::FirstWith(asks, &AppRequest::id, message_id);
    if (!ask || !co_await SendGift(message_id, ask->from.id)) co_return;
    if (co_await facebook_.RemoveMessage(message_id)) messages->HideLine(message_id);
}

} // namespace feature_windows::friends
