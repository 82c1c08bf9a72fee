// Where the client keeps what it remembers: a folder for each server address, so that two backends never mix.
#pragma once

#include "library/core/io/data_storage.h"

namespace server {

struct Paths {
    static constexpr const char *authorization = "Authorization", *user = "User", *misc = "Misc",
                                *localization = "Localization";
    // Inside the client's folder among those of the modules.
    static std::filesystem::path GetDirectoryPath(const std::filesystem::path& path);
};

struct SaveKeys {
    // --- in "Authorization" ---
    static constexpr const char* auth_sid = "AuthSid";
    static constexpr const char* auth_link_info = "AuthLinkInfo";
    static constexpr const char* recommended_version = "AuthRecommendedVersion";
    static constexpr const char* current_version = "AuthCurrentVersion";
    static constexpr const char* auth_last_time = "AuthLastTime";
    static constexpr const char* auth_error = "AuthError";
    static constexpr const char* device_hash = "DeviceHash";
    // --- in "User" ---
    static constexpr const char* global_user_id = "GlobalUserId";
    static constexpr const char* user_data_token = "UserDataToken";
    static constexpr const char* user_profile_uid = "UserProfileUid";
    static constexpr const char* device_uid = "DeviceUid";
    static constexpr const char* user_email = "UserEmail";
    static constexpr const char* session_of_user = "SessionOfUser";
    // --- in "Misc" ---
    static constexpr const char* cancel_remove_user_apply = "CancelRemoveUserApply";
    // --- in "Localization" ---
    static constexpr const char* local_locale = "LocaleService_local";
    static constexpr const char* server_locale = "LocaleService_server";
};

class DataStorageManager {
public:
    // `crypt` is whether files are scrambled.
    DataStorageManager(bool crypt, const std::string& server_url);

    core::io::DataStorage& RootStorage() { return root_; }
    // The name is one of `Paths`.
    core::io::DataStorage& Child(const std::string& name) { return *root_.GetOrCreateChild(name); }

private:
    core::io::DataStorage root_;
};

} // namespace server
