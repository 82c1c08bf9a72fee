// Who the player is to the backend, as the last sign-in said. It is kept on the device; what is not known is empty.
#pragma once

#include "engine/base/event.h"
#include "library/core/io/data_storage.h"

namespace server {

struct AuthData;

struct UserInfoChanges {
    bool IsChangeUserDataToken = false, IsChangeGlobalUserId = false, IsChangeProfileUid = false,
         IsChangeDeviceUid = false, IsChangeEmail = false;
    bool operator==(const UserInfoChanges&) const = default;
    static UserInfoChanges All() { return {true, true, true, true, true}; }
};

class RlvUserInfo {
public:
    RlvUserInfo(core::io::IDataStorage& storage, core::logging::ILogging& logger);

    // Made on the device, never empty. With it the backend tells who wrote the profile last.
    std::string GetUserDataToken() const;
    std::string GetGlobalUserId() const;
    std::string GetProfileUid() const;
    std::string GetDeviceUid() const;
    std::string GetEmail() const;

    // The setters do not raise `Changed`.
    void SetUserDataToken(std::string_view token);
    void SetGlobalUserId(std::string_view id);
    void SetProfileUid(std::string_view uid);
    void SetDeviceUid(std::string_view uid);
    void SetEmail(std::string_view address);

    // To be called after every sign-in, before listeners hear of it.
    void TakeFrom(const AuthData& data);
    // False when the last run has ended before it had written all ids that came with this session. They may be those of
    // the player who was signed in before.
    bool AreOfSession(const std::string& sid) const;
    void ClearAll();
    engine::Event<const UserInfoChanges&> Changed;

private:
    core::io::IDataStorage& storage_;
    core::logging::ILogging& logger_;
};

} // namespace server
