// Stand in for the social network and the leaderboards until they are built: nobody can log in.
#pragma once

#include "game/not_yet/missing_scenarios.h"
#include "game/social/api/facebook.h"
#include "game/social/api/social_features.h"

namespace not_yet {

// The questions about login, messages and the claimed reward have fixed answers, while the tokens
// and the reward come from public fields that a holder of the concrete class can set.
class Facebook : public social::facebook::IFacebookWrapperManager {
    using LoginStatus = social::facebook::LoginStatus;
    using Photo = std::shared_ptr<engine::graphics::Sprite>;

public:
    // Leaves `is_initialized` as it is, so calling this does not by itself change what
    // `IsInitializedToken` shows.
    engine::Task<> Init(core::serialize::DataRepository) override { return {}; }
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsInitializedToken() override { return is_initialized; }
    ui_framework::values::IDynamicValueModelReadonly<LoginStatus>& LoginState() override { return login_state; }
    ui_framework::values::IDynamicValueModelReadonly<Photo>& Avatar() override { return avatar; }
    const economy::rewards::RewardsModel& FirstLoginReward() const override { return first_login_reward; }
    // Does not look at `login_state`: the answer stays false even if that field is set from
    // outside.
    bool IsLoggedIn() const override { return false; }
    // Changes nothing, so the end of the call does not mean that the player is logged in.
    engine::Task<> Login() override { return {}; }
    void Logout() override {}
    bool IsFirstLoginRewardClaimed() const override { return false; }
    bool IsLoginRemindNeeded() const override { return false; }
    bool HasMessages(social::facebook::MessageType) const override { return false; }

    // The methods above return references to these fields, so this object must outlive whoever
    // keeps one.
    ui_framework::values::DynamicValueModel<bool> is_initialized;
    ui_framework::values::DynamicValueModel<LoginStatus> login_state;
    ui_framework::values::DynamicValueModel<Photo> avatar;
    economy::rewards::RewardsModel first_login_reward;
};

class SocialFeatures final : public social::social_features::ISocialFeaturesManager {
public:
    void OpenGameCenterWindow() override { SayNotAvailable(); }
};

} // namespace not_yet
