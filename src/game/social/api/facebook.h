// The social network: the player's login there, and what friends have sent.
#pragma once

#include "engine/waiting/task.h"
#include "game/economy/api/rewards.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace engine::graphics {
class Sprite;
}

namespace social::facebook {

NAMED_ENUM(LoginStatus, std::int32_t, NotAvailable, Available, Process, Logged)
NAMED_ENUM(MessageType, std::int32_t, Ask, Gift, Invite, InviteGift)

struct FacebookNamesHelper {
    // The badge of requests that wait.
    static constexpr char MessageNotificationId[] = "FacebookMessageNotification";
};

class IFacebookWrapperManager {
public:
    virtual ~IFacebookWrapperManager() = default;

    // With "facebook_wrapper_config". Ends when the network's library is ready.
    virtual engine::Task<> Init(core::serialize::DataRepository config) = 0;
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsInitializedToken() = 0;
    virtual ui_framework::values::IDynamicValueModelReadonly<LoginStatus>& LoginState() = 0;
    // The player's photo; empty while nobody is logged in.
    virtual ui_framework::values::IDynamicValueModelReadonly<std::shared_ptr<engine::graphics::Sprite>>& Avatar() = 0;
    // As the profile says, so also before the last session's login is restored.
    virtual bool IsLoggedIn() const = 0;
    virtual engine::Task<> Login() = 0;
    virtual void Logout() = 0;
    // Not before it is initialized.
    virtual const economy::rewards::RewardsModel& FirstLoginReward() const = 0;
    virtual bool IsFirstLoginRewardClaimed() const = 0;
    // Never for a player who was logged in, or reminded, before.
    virtual bool IsLoginRemindNeeded() const = 0;
    virtual bool HasMessages(MessageType type) const = 0;
};

} // namespace social::facebook
