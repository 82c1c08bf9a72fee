#pragma once

#include "engine/outside/facebook.h"
#include "library/accounts/facebook_login/config.h"

namespace accounts::facebook_login {

struct UserData {
    std::string id, name, email, image_url;

    static void Describe(auto& type) {
        type.Field("Id", &UserData::id);
        type.Field("Name", &UserData::name);
        type.Field("Email", &UserData::email);
        type.Field("ImageUrl", &UserData::image_url);
    }
};

// Asks the Graph API who the player is, unless the last answer, which it keeps, was about the same user. Held by shared
// pointer.
class GetUserData final : public core::tasks::TemplateDataSource<UserData> {
public:
    GetUserData(engine::outside::IFacebookSdk& sdk, core::modules::BuilderInfo parts, const Config& config);

    void SetUserId(std::string user_id) { user_id_ = std::move(user_id); }
    UserData GetData() const override { return cache_.Value(); }

private:
    void OnLoadData() override;
    void OnStopLoadData() override { timeout_.Stop(); }
    engine::Task<> Ask();

    engine::outside::IFacebookSdk& sdk_;
    const core::modules::BuilderInfo parts_;
    const int avatar_quality_;
    mutable core::io::DataStorageParameter<UserData> cache_;
    std::string user_id_;
    core::runtime::TimerOnFrameLogic timeout_;
};

} // namespace accounts::facebook_login
