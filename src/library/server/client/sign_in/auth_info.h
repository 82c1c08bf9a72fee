// The session as it is kept on the device.
#pragma once

#include "library/core/io/data_storage_parameter.h"
#include "library/server/client/sign_in/auth_data.h"

namespace server {

class AuthInfo {
public:
    explicit AuthInfo(core::io::IDataStorage& storage);

    // Whether there is a session, be it one of an earlier run.
    bool IsAuthorized() const { return !Sid().empty(); }
    const std::string& Sid() const { return sid_.Value(); }
    // The linked networks; none before the backend has told.
    std::optional<NetworksData> LinkInfo() const;
    // Empty when the running version will do.
    const std::string& GetRecommendedVersion() const { return recommended_version_.Value(); }
    TypeAuthError GetError() const;
    // The application's version and the time at the last sign-in.
    const std::string& CurrentVersion() const { return current_version_.Value(); }
    engine::DateTime LastTime() const { return engine::DateTime(last_time_.Value(), engine::TimeZone::Utc); }
    // The session is young enough, and of this version of the application.
    bool IsValidData() const { return is_valid_data_; }
    // A sign-in has ended in this run, well or with an error that is kept.
    bool IsCurrentSession() const { return is_current_session_; }

    // Stores the outcome of a sign-in that has just ended, whatever it is.
    void TakeFrom(const AuthData& data, const std::string& app_version);
    // Settles `IsValidData`, and forgets a damaged session and a recommended version that is reached.
    // A life time below zero has no end.
    bool Validate(const std::string& app_version, std::int32_t life_time_in_seconds);

    void ClearSid() { sid_.SetValue(""); }
    void ClearLifeTimeCache();
    // Forgets the linked networks as well.
    void ClearCache();

private:
    // The stored values are read from the device when they are first asked for.
    mutable core::io::DataStorageParameter<std::string> sid_, link_info_, recommended_version_, current_version_,
        error_;
    mutable core::io::DataStorageParameter<std::int64_t> last_time_;
    bool is_valid_data_ = false, is_current_session_ = false;
};

} // namespace server
