// One sign-in: the request of its kind, and the reading of the answer.
#pragma once

#include "library/core/tasks/data_source.h"
#include "library/server/client/sign_in/auth_data.h"
#include "library/server/http/sending/request.h"

namespace server {

class DeviceProvider;
class IRlvManager;

// The source succeeds whenever its request ends. Its data tells whether the player is signed in.
class Authorization final : public core::tasks::TemplateDataSource<AuthData> {
public:
    // Throws for a type that is no way to sign in.
    Authorization(AuthType type, IRlvManager& client, DeviceProvider& device);

    AuthType Type() const { return type_; }
    AuthData GetData() const override { return data_; }

private:
    void OnLoadData() override;
    void OnStopLoadData() override;
    void OnClear() override;

    const AuthType type_;
    const std::shared_ptr<http::IHttpRequest> request_;
    engine::Subscription completed_;
    AuthData data_;
};

} // namespace server
