/*
 * Works out the options that depend on others or on the device: values with a fallback, packaged
 * texts, and the install time, which is kept both in memory and in the storage.
 */
#include "library/analytics_clients/ulvo/basics/options.h"

#include "engine/base/text.h"
#include "engine/device/device.h"
#include "library/analytics_clients/ulvo/basics/tools.h"
#include "library/device_services/system_helper/system_info.h"

namespace ulvo {

std::string UMDOptions::AppVersion() const {
    return config.app_version.empty() ? std::string(engine::device::application_version) : config.app_version;
}

std::string UMDOptions::PlatformId() const {
    return config.platform.empty() ? UMDConstant::DefaultPlatformId : config.platform;
}

const std::string& UMDOptions::ServerUrl() const {
    return config.server_type == ServerType::Test ? settings.server_url_test : settings.server_url_live;
}

std::optional<std::string> UMDOptions::PackagedText(std::string_view path) const {
    // Missing assets and a missing resource both end up as null here, so callers handle a single
    // case.
    const auto asset = resources ? resources->Resource<engine::assets::TextAsset>(path) : nullptr;
    return asset ? std::optional(asset->text) : std::nullopt;
}

UMDInternalOptions::UMDInternalOptions(const UMDOptions& options, UMDStorage& storage)
    : is_test(
          engine::EqualIgnoringCase(engine::Trimmed(options.PackagedText(Consts::InfoFileName).value_or("")), "true")),
      os_version(options.system_info ? device_services::system_helper::GetOsVersion(*options.system_info) : ""),
      storage_(storage),
      install_time_(storage.GetUint(UMDConstant::InstallTime)) {
    // The storage reads a missing or unreadable number as 0, so 0 means that no install time is
    // known. The first start saves the current time, and later starts read it back.
    if (install_time_ == 0) UpdateInstallTime(UMDTools::SecondsFromUnixEra());
}

void UMDInternalOptions::UpdateInstallTime(std::uint32_t seconds) {
    install_time_ = seconds;
    storage_.SaveUint(UMDConstant::InstallTime, seconds);
}

} // namespace ulvo
