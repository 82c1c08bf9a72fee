// Asks the backend to which kind of login the player is linked. It repeats until it is answered or stopped.
#pragma once

#include "library/core/tasks/task_source.h"
#include "library/server/client/sign_in/auth_data.h"
#include "library/server/http/sending/request.h"

namespace server {

class IRlvManager;

class LinkingInfoRequest final : public core::tasks::TaskSource {
public:
    explicit LinkingInfoRequest(IRlvManager& client) : client_(client) {}

    // Set when the source succeeds: `Anonymous` when no login is linked, `None` when the answer was of no use.
    AuthType link_type = AuthType::None;

private:
    void OnStart() override;
    void OnStop() override;
    void OnDispose() override;
    void StopRequest();
    void OnRequestComplete(http::IHttpRequest& request);

    IRlvManager& client_;
    std::shared_ptr<http::IHttpRequest> request_;
    engine::Subscription completed_;
};

} // namespace server
