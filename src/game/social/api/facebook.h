// The social network: the player's login there, and the requests that friends send each other.
//
// Requests are read by a successful `Login`, and at no other time. Until `Init`, nobody can log in and nothing is sent.
#pragma once

#include <map>

#include "engine/waiting/task.h"
#include "library/accounts/login_status.h"
#include "library/core/serialize/memento.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace engine::graphics {
class Sprite;
}

namespace social::facebook {

using accounts::LoginStatus;
using Photo = std::shared_ptr<engine::graphics::Sprite>;

// A friend asks for a gift, gives one, invites the player to the game, or thanks for an invitation.
NAMED_ENUM(MessageType, std::int32_t, Ask, Gift, Invite, InviteGift)

struct AppRequest {
    struct User {
        std::string id, name;
    };
    std::string id;
    // Empty when the network does not tell.
    User from;
    std::string title, message, data;
};
// A kind without requests has no entry.
using Messages = std::map<MessageType, std::vector<AppRequest>>;

struct FacebookNamesHelper {
    // The badge of requests that wait.
    static constexpr char MessageNotificationId[] = "FacebookMessageNotification";
};

// See facebook_config.h.
struct FacebookWrapperConfigModel;

class IFacebookWrapperManager : public core::serialize::IMementoController {
public:
    // Ends when the network's library is ready.
    virtual engine::Task<> Init(const FacebookWrapperConfigModel& config) = 0;
    // True from `Init` on, even while the network's library still starts.
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsInitializedToken() = 0;
    virtual const FacebookWrapperConfigModel& DataProvider() const = 0;

    // --- logging in ---
    // Raised with true for a login and with false for a logout, but not for a login that the profile already knows of.
    engine::Event<bool> LoginChanged;
    virtual ui_framework::values::IDynamicValueModelReadonly<LoginStatus>& LoginState() = 0;
    // The player's photo; empty while nobody is logged in.
    virtual ui_framework::values::IDynamicValueModelReadonly<Photo>& Avatar() = 0;
    // These three flags come from the profile, and `LoginState` may differ from them.
    virtual bool IsLoggedIn() const = 0;
    virtual bool IsEverLoggedIn() const = 0;
    virtual bool IsFirstLoginRewardClaimed() const = 0;
    // False for a player who was ever logged in or reminded.
    virtual bool IsLoginRemindNeeded() const = 0;
    virtual void MarkLoginRemindAsShown() = 0;
    // `LoginState` tells afterwards whether the login worked. The first successful login grants a reward. Where another
    // player has used the game, it takes until the server has all of his progress, and fails after a minute.
    virtual engine::Task<> Login() = 0;
    // Whether the last login has failed for that reason.
    virtual bool IsLastPlayerUnfinished() const = 0;
    // Ends a login that still waits for the last player's progress.
    virtual void StopWaiting() = 0;
    // For the start of the game: logs in a player whom the network still knows on this device. Never shows a dialog.
    virtual engine::Task<> RestoreLogin() = 0;
    virtual void Logout() = 0;

    // --- sending, each through the network's dialog ---
    virtual void SendAskGift() = 0;
    // True when the gift was sent. Without an id the player picks the friends.
    virtual engine::Task<bool> SendGift(std::string user_id) = 0;
    virtual void SendInvite() = 0;
    // Null for a user without a photo. Fails with `ArgumentError` for an empty id.
    virtual engine::Task<Photo> GetUserPhoto(std::string user_id) = 0;

    // --- what friends have sent ---
    virtual bool HasMessages(MessageType type) const = 0;
    // The requests that the player answers himself: `Ask` and `Gift`.
    virtual Messages GetMessages() const = 0;
    virtual std::vector<AppRequest> GetInvitesMessages() const = 0;
    virtual std::vector<AppRequest> GetInvitesGiftMessages() const = 0;
    // Grants the reward of a `Gift` at once, and removes the request. No request pays twice.
    virtual void AcceptGift(const std::string& id) = 0;
    // The request is gone here at once. False when the network has not deleted it: then the next login finds it again.
    virtual engine::Task<bool> RemoveMessage(std::string id) = 0;
};

} // namespace social::facebook
