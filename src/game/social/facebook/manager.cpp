#include "game/social/facebook/manager.h"

#include "game/game_foundation/logger/project_logger.h"

namespace social::facebook {

using economy::rewards::RewardModificationReason;
using game_foundation::logger::ProjectLogger;

// Every login tries again to delete a paid request, so one that is this old has long gone from the network.
constexpr std::size_t most_paid_requests = 500;
// The profile is handed over at the end of the frame, and reaches its file on another thread.
constexpr float seconds_until_saved = 1;

static std::string FlagText(bool flag) { return flag ? "True" : "False"; }

engine::Task<> FacebookWrapperManager::Init(const FacebookWrapperConfigModel& config) {
    is_initialized_.SetValue(false);
    config_ = config;
    login_method_ = authorization_.GetAuthorizationController(authorization::AuthorizationTypes::Facebook);
    if (login_method_) {
        auto& state = login_method_->LoginState();
        login_changes_ = state.Changed.Subscribe([this](LoginStatus status) { login_state_.SetValue(status); });
        login_state_.SetValue(state.Value());
    }
    if (sdk_.IsInitialized()) co_return is_initialized_.SetValue(true);

    const engine::Task<> started = sdk_.Init();
    is_initialized_.SetValue(true);
    co_await started;
    sdk_.ActivateApp();
}

void FacebookWrapperManager::SetMemento(const core::serialize::IDataRepository& memento) {
    user_data_.DeSerialize(memento);
    // Another device's profile may have taken gifts that still wait here.
    ReplaceMessages(std::exchange(messages_, {}));
    MementoChanged.Raise(*this);
}

// --- logging in ---

bool FacebookWrapperManager::IsLoginRemindNeeded() const {
    if (!login_method_ || IsLoggedIn() || IsEverLoggedIn() || user_data_.is_login_remind_shown) return false;
    return evaluator_.Evaluate<bool>(config_.login_remind_expression);
}

void FacebookWrapperManager::MarkLoginRemindAsShown() {
    if (!std::exchange(user_data_.is_login_remind_shown, true)) MementoChanged.Raise(*this);
}

engine::Task<> FacebookWrapperManager::Login() {
    if (!login_method_ || !(co_await login_method_->Login()).result) co_return;
    const int logouts = logouts_;
    RecordLogin();

    Messages messages = co_await requests_.GetMessagesRequest();
    if (logouts != logouts_) co_return;
    ReplaceMessages(std::move(messages));
    const Photo photo = co_await requests_.GetUserPhotoRequest("me");
    if (logouts != logouts_) co_return;
    avatar_.SetValue(photo);

    if (WaitsForThePlayer()) badges_.AddNotification(FacebookNamesHelper::MessageNotificationId);
    ProjectLogger::Log("[FB] InviteProcess started");
    InviteAnswer().Detach();
    InviteRewards().Detach();
}

void FacebookWrapperManager::RecordLogin() {
    if (!std::exchange(user_data_.is_ever_logged_in, true)) {
        user_data_.is_first_login_reward_claimed = true;
        rewards_.ProcessReward(config_.first_login_reward, {.reason = RewardModificationReason::FacebookLogin,
                                                            .description = "first_login",
                                                            .type = "first_fb_login_reward"});
    }
    if (!IsLoggedIn()) LoginChanged.RaiseToEach(true);
    user_data_.is_logged_in = true;
    MementoChanged.Raise(*this);
}

void FacebookWrapperManager::Logout() {
    ++logouts_;
    if (login_method_) login_method_->Logout();
    user_data_.is_logged_in = false;
    avatar_.SetValue(nullptr);
    messages_.clear();
    badges_.ClearNotification(FacebookNamesHelper::MessageNotificationId);
    MementoChanged.Raise(*this);
    LoginChanged.RaiseToEach(false);
}

// --- invitations ---

engine::Task<> FacebookWrapperManager::InviteAnswer() {
    ProjectLogger::Log("[FB] InviteAnswer HasMessages: " + FlagText(HasMessages(MessageType::Invite)));
    for (const AppRequest& invitation : GetInvitesMessages()) {
        // The pass of another login may have got to it first.
        if (std::ranges::count(GetInvitesMessages(), invitation.id, &AppRequest::id) == 0) continue;
        if (invitation.from.id.empty() || !in_hand_.insert(invitation.id).second) continue;
        const bool is_thanked = co_await requests_.SendInviteGiftRequest(invitation.from.id);
        in_hand_.erase(invitation.id);
        if (!is_thanked) continue;
        Forget(invitation.id);
        co_await Delete(invitation.id);
    }
}

engine::Task<> FacebookWrapperManager::InviteRewards() {
    ProjectLogger::Log("[FB] Add Invite  Reward HasMessages: " + FlagText(HasMessages(MessageType::InviteGift)));
    if (!HasMessages(MessageType::InviteGift)) co_return;
    co_await engine::EndOfFrame();
    for (const AppRequest& thanks : GetInvitesGiftMessages()) {
        if (!Redeem(thanks.id)) continue;
        ProjectLogger::Log("[FB] Add Invite  Reward");
        ungiven_rewards_.StartRewardTransaction(
            config_.request_data_model.invite_request.reward,
            {.reason = RewardModificationReason::FacebookInvite, .description = "invite", .type = "Invite_fb_reward"},
            "FacebookInvite");
    }
}

// --- the requests that wait ---

std::vector<AppRequest> FacebookWrapperManager::MessagesOf(MessageType type) const {
    const auto found = messages_.find(type);
    return found != messages_.end() ? found->second : std::vector<AppRequest>();
}

Messages FacebookWrapperManager::GetMessages() const {
    Messages shown;
    for (const MessageType type : {MessageType::Ask, MessageType::Gift})
        if (const auto found = messages_.find(type); found != messages_.end()) shown.insert(*found);
    return shown;
}

void FacebookWrapperManager::ReplaceMessages(Messages messages) {
    messages_.clear();
    for (auto& [type, requests] : messages)
        for (AppRequest& request : requests) {
            if (in_hand_.contains(request.id)) continue;
            if (IsPaid(request.id))
                DeleteOnceSaved(request.id).Detach();
            else
                messages_[type].push_back(std::move(request));
        }
}

bool FacebookWrapperManager::Forget(const std::string& id) {
    std::size_t count = 0;
    for (auto& [type, requests] : messages_)
        count += std::erase_if(requests, [&](const AppRequest& request) { return request.id == id; });
    std::erase_if(messages_, [](const auto& entry) { return entry.second.empty(); });
    if (!WaitsForThePlayer()) badges_.ClearNotification(FacebookNamesHelper::MessageNotificationId);
    return count > 0;
}

engine::Task<bool> FacebookWrapperManager::Delete(std::string id) {
    in_hand_.insert(id);
    const bool is_deleted = co_await requests_.DeleteRequestAsync(id);
    in_hand_.erase(id);
    co_return is_deleted;
}

engine::Task<bool> FacebookWrapperManager::RemoveMessage(std::string id) {
    if (!Forget(id)) return true;
    return Delete(std::move(id));
}

// --- paying once ---

void FacebookWrapperManager::AcceptGift(const std::string& id) {
    if (std::ranges::count(MessagesOf(MessageType::Gift), id, &AppRequest::id) == 0 || !Redeem(id)) return;
    rewards_.ProcessReward(config_.request_data_model.gift_request.reward,
                           {.reason = RewardModificationReason::FacebookGift, .description = "facebook_gift"});
}

bool FacebookWrapperManager::Redeem(const std::string& id) {
    Forget(id);
    if (IsPaid(id)) return false;
    auto& paid = user_data_.paid_requests;
    if (paid.size() >= most_paid_requests) paid.erase(paid.begin());
    paid.push_back(id);
    MementoChanged.Raise(*this);
    DeleteOnceSaved(id).Detach();
    return true;
}

engine::Task<> FacebookWrapperManager::DeleteOnceSaved(std::string id) {
    in_hand_.insert(id);
    co_await engine::Until([this] { return !save_lock_.TransactionIsActive(); });
    co_await engine::RealSeconds(seconds_until_saved);
    in_hand_.erase(id);
    // When another device's profile has taken the place of this one meanwhile, the reward has gone with the id.
    if (IsPaid(id)) co_await Delete(std::move(id));
}

} // namespace social::facebook
