// Sends the profile's requests through the client of the game's server.
#pragma once

#include "library/profile/requests/profile_server.h"

namespace server {
class IRlvManager;
}

namespace profile {

class ClientProfileServer final : public IProfileServer {
public:
    explicit ClientProfileServer(std::shared_ptr<server::IRlvManager> client);

    std::string GetUserDataToken() override;
    std::string GetGlobalUserId() override;
    bool HasAccount() override;
    Exchange SendOperations(const Operations& operations) override;
    engine::Task<std::optional<UserInfo>> GetUserInfo() override;
    bool IsMigrated(const std::string& old_uid) override;
    engine::Task<std::string> Migrate(std::string old_uid) override;

private:
    std::shared_ptr<server::IRlvManager> client_;
    engine::Subscription sign_ins_, reconnections_;
};

// Reads the profile that the server has for the player's account at another company, without signing in. `nullopt`
// after an error.
class ConcreteProfileRequest {
public:
    explicit ConcreteProfileRequest(server::IRlvManager& client) : client_(client) {}

    engine::Task<std::optional<Dictionary>> GetFacebookProfile();
    engine::Task<std::optional<Dictionary>> GetAppleProfile();

private:
    server::IRlvManager& client_;
};

} // namespace profile
