// The bundle library's way to the backend, through its client.
#pragma once

#include "library/bundles/delivery/server.h"

namespace server {
class IRlvManager;
}

namespace bundles::delivery {

// Where the client has failed to start, there is no connection: what is on the device can still be loaded.
class BackendServer final : public IServer {
public:
    // Called once, when the library is built.
    using FindClient = std::function<std::shared_ptr<server::IRlvManager>()>;
    explicit BackendServer(FindClient find_client) : find_client_(std::move(find_client)) {}

    void Connect(const RequestSettings& settings) override;
    engine::Task<Answer> GetBundlesList(std::vector<std::string> hashes) override;
    bool IsNetwork() const override;
    bool IsReachable() const override;
    bool IsConnected() const override;

private:
    FindClient find_client_;
    std::shared_ptr<server::IRlvManager> client_;
    engine::Subscriptions subscriptions_;
};

} // namespace bundles::delivery
