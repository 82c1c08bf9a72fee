// What requests say about this installation, and what the player signs in with.
#pragma once

#include "library/server/client/config.h"
#include "library/server/client/identity/device.h"
#include "library/server/requests/session.h"

namespace server {

class RlvUserInfo;

// The credentials and ids that the client's builder collects besides the config.
struct Credentials {
    Credentials() = default;

    TextParameter facebook_token, apple_id, google_id, play_games_services_id, email_login, email_password;
    DeviceParameters device;
};

class RequestParameters final : public requests::IStandardParameters {
public:
    RequestParameters(Config& config, Credentials credentials, const RlvUserInfo& user_info)
        : config_(config), credentials_(std::move(credentials)), user_info_(user_info) {}

    // --- the application ---
    const Config& GetConfig() const { return config_; }
    const std::string& GetServerUrl() const { return config_.server_url; }
    const std::string& GetServerDomain() const { return config_.app_server_domain_name; }
    std::string GetPlatform() const override { return config_.platform; }
    const std::string& GetPhysicalPlatform() const { return config_.physical_platform; }
    std::string GetAppVersion() const override { return config_.app_version; }
    std::int32_t GetAppVersionCode() const { return config_.app_version_code; }

    // --- the device ---
    DeviceParameters& GetDeviceParameters() { return credentials_.device; }
    std::string GetDeviceId() const override { return credentials_.device.DeviceId(); }
    // The id that the backend has given the device.
    std::string GetDeviceUid() const override;
    std::string GetSharingDeviceUid() const { return GetDeviceUid(); }
    const std::vector<std::string>& GetDeviceTokens() const { return credentials_.device.DeviceTokens(); }
    void SetDeviceTokens(const std::vector<std::string>& tokens) { credentials_.device.SetDeviceTokens(tokens); }
    std::string GetAppsFlyerId() const { return credentials_.device.AppsflyerId(); }
    void SetAppsFlyerId(std::string id) { credentials_.device.SetAppsFlyerId(std::move(id)); }
    std::string GetAdjustId() const { return credentials_.device.AdjustId(); }
    void SetAdjustId(std::string id) { credentials_.device.SetAdjustId(std::move(id)); }

    // --- signing in ---
    std::string GetFacebookToken() const { return credentials_.facebook_token.Get(); }
    void SetFacebookToken(std::string token) { credentials_.facebook_token.Set(std::move(token)); }
    std::string GetAppleId() const { return credentials_.apple_id.Get(); }
    void SetAppleId(std::string id) { credentials_.apple_id.Set(std::move(id)); }
    std::string GetGoogleId() const { return credentials_.google_id.Get(); }
    void SetGoogleId(std::string id) { credentials_.google_id.Set(std::move(id)); }
    std::string GetPlayGamesServicesId() const { return credentials_.play_games_services_id.Get(); }
    void SetPlayGamesServicesId(std::string id) { credentials_.play_games_services_id.Set(std::move(id)); }
    // Always in lower case.
    std::string GetEmailLogin() const;
    void SetEmailLogin(std::string address) { credentials_.email_login.Set(std::move(address)); }
    std::string GetEmailPassword() const { return credentials_.email_password.Get(); }
    void SetEmailPassword(std::string password) { credentials_.email_password.Set(std::move(password)); }

    bool SandBoxAuthorize() const { return config_.sand_box_authorize; }
    void SetSandBoxAuthorize(bool is_sandbox) { config_.sand_box_authorize = is_sandbox; }
    std::optional<bool> IsFirstAuthorize() const;

private:
    Config& config_;
    Credentials credentials_;
    const RlvUserInfo& user_info_;
};

} // namespace server
