#include "game/social/facebook/manager.h"

#include "game/game_foundation/logger/project_logger.h"
#include "library/core/runtime/texts.h"

namespace social::facebook {

using economy::rewards::RewardModificationReason;
using game_foundation::logger::ProjectLogger;

// Every login tries again to delete a paid request, so one that is this old has long gone from the network.
constexpr std::size_t most_paid_requests = 500;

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
    // Another device's profile may have taken gifts that still wait here, and lack those that were taken here.
    for (const AppRequest& gift : MessagesOf(MessageType::Gift))
        if (IsPaid(gift.id)) Redeem(MessageType::Gift, gift.id);
    if (!paid_here_.empty()) RedeemAgain().Detach();
    if (login_state_.Value() == LoginStatus::Logged && !IsLoggedIn()) RecordLogin().Detach();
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

// The profile's `IsLoggedIn` can't decide this: it may have come from another device, and it outlives a revoked token.
engine::Task<> FacebookWrapperManager::RestoreLogin() {
    if (sdk_.IsInitialized() && sdk_.IsLoggedIn()) co_await LogIn(authorization::Dialog::Never);
}

engine::Task<> FacebookWrapperManager::LogIn(authorization::Dialog dialog) {
    if (!login_method_) co_return;
    // The network has forgotten the last player. Whoever logs in now may be another one.
    if (dialog == authorization::Dialog::Allowed && login_state_.Value() == LoginStatus::Available &&
        std::exchange(user_data_.is_logged_in, false))
        MementoChanged.Raise(*this);
    const authorization::LoginResultModel login = co_await login_method_->Login(dialog);
    is_last_player_unfinished_ = login.is_last_player_unfinished;
    if (!login.result) co_return;

    const int logouts = logouts_;
    const engine::Task<> record = RecordLogin();
    // The program has ended between two players: this is still the profile of the first, who must get no gifts of the
    // second.
    if (saves_.HasAccount() && !IsLoggedIn()) co_await record;
    if (logouts != logouts_) co_return;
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

engine::Task<> FacebookWrapperManager::RecordLogin() {
    const int logouts = logouts_;
    while (!login_method_->HasProfileArrived()) {
        co_await engine::EndOfFrame();
        if (logouts != logouts_) co_return;
    }
    if (!std::exchange(user_data_.is_ever_logged_in, true)) {
        user_data_.is_first_login_reward_claimed = true;
        rewards_.ProcessReward(config_.first_login_reward, {.reason = RewardModificationReason::FacebookLogin,
                                                            .description = "first_login",
                                                            .type = "first_fb_login_reward"});
        // The windows of the login may have closed long ago, and nothing else lets the counters catch up.
        deferred_rewards_.ClearAll();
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
    // The next one to log in may be another person, whose profile is owed nothing.
    paid_here_.clear();
    badges_.ClearNotification(FacebookNamesHelper::MessageNotificationId);
    MementoChanged.Raise(*this);
    LoginChanged.RaiseToEach(false);
}

// --- invitations ---

engine::Task<> FacebookWrapperManager::InviteAnswer() {
    ProjectLogger::Log("[FB] InviteAnswer HasMessages: " + core::runtime::ToText(HasMessages(MessageType::Invite)));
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
    ProjectLogger::Log("[FB] Add Invite  Reward HasMessages: " +
                       core::runtime::ToText(HasMessages(MessageType::InviteGift)));
    if (!HasMessages(MessageType::InviteGift)) co_return;
    co_await engine::EndOfFrame();
    for (const AppRequest& thanks : GetInvitesGiftMessages()) Redeem(MessageType::InviteGift, thanks.id);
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
            if (IsPaid(request.id)) {
                paid_here_.emplace(request.id, type);
                DeleteOnceSaved(request.id).Detach();
            } else {
                messages_[type].push_back(std::move(request));
            }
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
    if (std::ranges::count(MessagesOf(MessageType::Gift), id, &AppRequest::id) > 0) Redeem(MessageType::Gift, id);
}

void FacebookWrapperManager::Redeem(MessageType type, const std::string& id) {
    Forget(id);
    if (!IsPaid(id)) {
        auto& paid = user_data_.paid_requests;
        if (paid.size() >= most_paid_requests) paid.erase(paid.begin());
        paid.push_back(id);
        paid_here_.emplace(id, type);
        MementoChanged.Raise(*this);
        GrantRewardOf(type);
    }
    DeleteOnceSaved(id).Detach();
}

void FacebookWrapperManager::GrantRewardOf(MessageType type) {
    const FacebookWrapperRequestsDataModel& requests = config_.request_data_model;
    if (type == MessageType::Gift) {
        rewards_.ProcessReward(requests.gift_request.reward,
                               {.reason = RewardModificationReason::FacebookGift, .description = "facebook_gift"});
        deferred_rewards_.ClearAll();
    } else {
        ProjectLogger::Log("[FB] Add Invite  Reward");
        ungiven_rewards_.StartRewardTransaction(
            requests.invite_request.reward,
            {.reason = RewardModificationReason::FacebookInvite, .description = "invite", .type = "Invite_fb_reward"},
            "FacebookInvite");
    }
}

// A login on a second device pays before the first device's profile has arrived, and the network may have deleted the
// requests by then.
engine::Task<> FacebookWrapperManager::RedeemAgain() {
    // The wallet may get its data after this feature.
    co_await engine::EndOfFrame();
    for (const auto& [id, type] : std::map(paid_here_))
        if (!IsPaid(id)) Redeem(type, id);
}

engine::Task<> FacebookWrapperManager::DeleteOnceSaved(std::string id) {
    if (!in_hand_.insert(id).second) co_return;
    while (login_method_ && !login_method_->IsKnownToBackend()) co_await engine::RealSeconds(1);
    co_await saves_.WhenOnServer(*this);
    in_hand_.erase(id);
    // When another device's profile has taken the place of this one meanwhile, the reward has gone with the id.
    if (IsPaid(id)) co_await Delete(std::move(id));
}

} // namespace social::facebook
