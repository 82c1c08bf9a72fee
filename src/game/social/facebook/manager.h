// The social network as the game sees it. An invitation goes round in three steps: a player invites a friend; the
// friend's game, at its login, answers with an `InviteGift`; and the inviter's game, at its login, turns that into a
// reward, which the main menu hands out.
//
// A request that pays is deleted from the network only after the server has its id together with its reward. So neither
// a deletion that fails nor the end of the program at any moment pays twice, or not at all. When another device's
// profile takes the place of this one, it is paid what it lacks of the rewards that were paid here.
#pragma once

#include <set>

#include "game/app/api/saving.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/economy/api/ungiven_rewards.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/social/authorization/authorization.h"
#include "game/social/facebook/requests_controller.h"
#include "game/window_layer/badges/notifications.h"

namespace social::facebook {

struct FacebookWrapperUserDataProvider : core::serialize::SavedRecord<FacebookWrapperUserDataProvider> {
    bool is_ever_logged_in = false, is_logged_in = false;
    bool is_first_login_reward_claimed = false, is_login_remind_shown = false;
    // The ids of the latest requests whose reward the player has got, the oldest first.
    std::vector<std::string> paid_requests;

    static void Keys(auto& key, auto& model) {
        key("is_ever_logged_in", model.is_ever_logged_in);
        key("is_logged_in", model.is_logged_in);
        key("is_first_login_reward_claimed", model.is_first_login_reward_claimed);
        key("is_login_remind_shown", model.is_login_remind_shown);
        key("paid_requests", model.paid_requests);
    }
};

class FacebookWrapperManager : public IFacebookWrapperManager {
    template <class T>
    using Observable = ui_framework::values::IDynamicValueModelReadonly<T>;

public:
    FacebookWrapperManager(engine::outside::IFacebookSdk& sdk, authorization::IAuthorizationManager& authorization,
                           app::localization::ILocalizationModuleFacade& localization,
                           window_layer::badges::INotificationsManager& badges,
                           game_foundation::expressions::IExpressionsEvaluator& evaluator,
                           economy::rewards::IRewardsManager& rewards,
                           economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade& ungiven_rewards,
                           economy::rewards::IRewardDeferredStorage& deferred_rewards,
                           app::saving::ISaveProgress& saves)
        : sdk_(sdk),
          authorization_(authorization),
          badges_(badges),
          evaluator_(evaluator),
          rewards_(rewards),
          ungiven_rewards_(ungiven_rewards),
          deferred_rewards_(deferred_rewards),
          saves_(saves),
          requests_(sdk, config_.request_data_model, localization) {}

    engine::Task<> Init(const FacebookWrapperConfigModel& config) override;
    Observable<bool>& IsInitializedToken() override { return is_initialized_; }
    const FacebookWrapperConfigModel& DataProvider() const override { return config_; }

    Observable<LoginStatus>& LoginState() override { return login_state_; }
    Observable<Photo>& Avatar() override { return avatar_; }
    bool IsLoggedIn() const override { return user_data_.is_logged_in; }
    bool IsEverLoggedIn() const override { return user_data_.is_ever_logged_in; }
    bool IsFirstLoginRewardClaimed() const override { return user_data_.is_first_login_reward_claimed; }
    bool IsLoginRemindNeeded() const override;
    void MarkLoginRemindAsShown() override;
    engine::Task<> Login() override { return LogIn(authorization::Dialog::Allowed); }
    engine::Task<> RestoreLogin() override;
    bool IsLastPlayerUnfinished() const override { return is_last_player_unfinished_; }
    void StopWaiting() override {
        if (login_method_) login_method_->StopWaiting();
    }
    void Logout() override;

    void SendAskGift() override { requests_.SendAskGiftRequest(); }
    engine::Task<bool> SendGift(std::string user_id) override { return requests_.SendGiftRequest(std::move(user_id)); }
    void SendInvite() override { requests_.SendInviteRequest(); }
    engine::Task<Photo> GetUserPhoto(std::string user_id) override {
        return requests_.GetUserPhotoRequest(std::move(user_id));
    }

    bool HasMessages(MessageType type) const override { return messages_.contains(type); }
    Messages GetMessages() const override;
    std::vector<AppRequest> GetInvitesMessages() const override { return MessagesOf(MessageType::Invite); }
    std::vector<AppRequest> GetInvitesGiftMessages() const override { return MessagesOf(MessageType::InviteGift); }
    void AcceptGift(const std::string& id) override;
    engine::Task<bool> RemoveMessage(std::string id) override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::FacebookWrapperSaveKey; }
    core::serialize::IDataRepository GetMemento() override { return core::serialize::DataRepository::Of(user_data_); }
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override {}
    void Stop() override {}

private:
    engine::Task<> LogIn(authorization::Dialog dialog);
    // In the profile with which the person goes on, so it waits until that is there.
    engine::Task<> RecordLogin();
    engine::Task<> InviteAnswer();
    engine::Task<> InviteRewards();

    // --- the requests that wait ---
    std::vector<AppRequest> MessagesOf(MessageType type) const;
    bool WaitsForThePlayer() const { return HasMessages(MessageType::Ask) || HasMessages(MessageType::Gift); }
    // Leaves out requests that are paid already, or are being answered or deleted.
    void ReplaceMessages(Messages messages);
    // False when no request had this id.
    bool Forget(const std::string& id);
    engine::Task<bool> Delete(std::string id);

    // --- paying once ---
    bool IsPaid(const std::string& id) const { return std::ranges::count(user_data_.paid_requests, id) > 0; }
    // Removes a `Gift` or an `InviteGift`, and pays it unless the profile has its id.
    void Redeem(MessageType type, const std::string& id);
    void GrantRewardOf(MessageType type);
    engine::Task<> RedeemAgain();
    engine::Task<> DeleteOnceSaved(std::string id);

    engine::outside::IFacebookSdk& sdk_;
    authorization::IAuthorizationManager& authorization_;
    window_layer::badges::INotificationsManager& badges_;
    game_foundation::expressions::IExpressionsEvaluator& evaluator_;
    economy::rewards::IRewardsManager& rewards_;
    economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade& ungiven_rewards_;
    economy::rewards::IRewardDeferredStorage& deferred_rewards_;
    app::saving::ISaveProgress& saves_;

    FacebookWrapperConfigModel config_;
    FacebookWrapperUserDataProvider user_data_;
    FacebookRequestsController requests_;
    // Null before `Init`.
    authorization::IAuthorizationController* login_method_ = nullptr;
    ui_framework::values::DynamicValueModel<bool> is_initialized_;
    // Follows the login method's, but is there from the beginning: the start window opens long before `Init`.
    ui_framework::values::DynamicValueModel<LoginStatus> login_state_;
    ui_framework::values::DynamicValueModel<Photo> avatar_;
    engine::Subscription login_changes_;

    Messages messages_;
    // The ids of requests that are being answered or deleted, which a login that comes meanwhile must leave alone.
    std::set<std::string> in_hand_;
    // Requests whose reward is in the profile of this device, as far as this run has met them.
    std::map<std::string, MessageType> paid_here_;
    // Tells a login that has waited whether the player has logged out meanwhile.
    int logouts_ = 0;
    bool is_last_player_unfinished_ = false;
};

} // namespace social::facebook
