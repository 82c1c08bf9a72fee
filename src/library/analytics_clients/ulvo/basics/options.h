// All that the client runs on: what it was built with, the ids that arrive later, and what it finds out by itself.
#pragma once

#include "library/analytics_clients/ulvo/basics/client_io.h"
#include "library/analytics_clients/ulvo/basics/config.h"
#include "library/analytics_clients/ulvo/basics/storage.h"
#include "library/analytics_clients/ulvo/ulvo_client.h"
#include "library/core/modules/parameters.h"

namespace ulvo {

class ObserverDataListener;

struct UMDOptions {
    Config config;
    UMDSettings settings;

    // --- the device; only `preferences` is required, the others may be null ---
    engine::files::Preferences* preferences = nullptr;
    engine::assets::Assets* resources = nullptr;
    std::shared_ptr<const core::modules::Parameters> system_info;
    std::shared_ptr<ObserverDataListener> observer_data_listener;
    std::shared_ptr<IUMDClientIO> client_io = std::make_shared<UlvoClientIO>();
    std::filesystem::path io_path = engine::files::DataFolder();

    // --- ids of the device and the player ---
    std::string static_device_id, appsflyer_id;
    // The backend's ids of the player, and of the device.
    std::string global_id, sharing_device_id;

    bool log_is_crypt = true;
    bool log_built_in_engine_packages = false;
    Parameters first_session_parameters, start_session_parameters, end_session_parameters;

    const std::string& AppId() const { return config.app_id; }
    // The version in the config, or else the application's own.
    std::string AppVersion() const;
    std::string PlatformId() const;
    const std::string& ServerUrl() const;
    // A packaged text resource; none when there is no such resource.
    std::optional<std::string> PackagedText(std::string_view path) const;
};

class UMDInternalOptions {
public:
    UMDInternalOptions(const UMDOptions& options, UMDStorage& storage);

    // In seconds since 1970: the first start of the game, or the install time that the attribution service has
    // reported.
    std::uint32_t InstallTime() const { return install_time_; }
    void UpdateInstallTime(std::uint32_t seconds);

    const bool is_test;
    const std::string os_version;
    std::uint32_t session_id = 0;

private:
    UMDStorage& storage_;
    std::uint32_t install_time_;
};

} // namespace ulvo
