// Switches that the build, the server or a file on the device may set.
#pragma once

#include "library/core/build_parameters/build_parameters.h"
#include "library/core/start_configuration/start_configuration.h"

namespace app::project_config {

// Empty, so that all is off, until the fourth entry of the start has loaded it.
class IProjectConfig : public core::start_configuration::IProjectConfig {
public:
    // Not the same as a release build: see `ICustomBuildParametersManager`.
    bool IsRelease() const { return Get<bool>("IsRelease"); }
    bool IsDebugMenuEnabled() const { return Get<bool>("IsDebugMenuEnabled"); }
    bool IsBuildInfoEnabled() const { return Get<bool>("IsBuildInfoEnabled"); }
    bool UseLocalTime() const { return Get<bool>("UseLocalTime"); }
    bool UseLocalConfig() const { return Get<bool>("UseLocalConfig"); }
    bool IsAppsFlyerDisabled() const { return Get<bool>("IsAppsFlyerDisabled"); }
    std::string ServerUrl() const { return Get<std::string>("ServerUrl", "https://beta.numbergrove.invalid"); }
    // The account of the previous edition whose progress is taken over, in place of the one found on this device.
    std::string MigrationDebugId() const { return Get<std::string>("MigrationDebugId"); }

    bool IsAdDebugEnabled() const { return Get<bool>("IsAdDebugEnabled"); }
    bool IsDebugAnalytics() const { return Get<bool>("IsDebugAnalytics"); }
    bool IsStoreDebugEnabled() const { return Get<bool>("IsStoreDebugEnabled"); }
    bool IsNotificationsDebugEnabled() const { return Get<bool>("IsNotificationsDebugEnabled"); }
    bool IsDebugConsent() const { return Get<bool>("IsDebugConsent"); }
    bool IsConsentDebugGeographyEEA() const { return Get<bool>("IsConsentDebugGeographyEEA"); }

    bool IsBundlesLogEnabled() const { return Get<bool>("IsBundlesLogsEnabled"); }
    bool IsGeneralConfigsLogEnabled() const { return Get<bool>("IsGeneralConfigsLogEnabled"); }
    bool IsAnalyticEventsLogEnabled() const { return Get<bool>("IsAnalyticEventsLogEnabled"); }
    bool IsRlvLogEnabled() const { return Get<bool>("IsRlvLogEnabled"); }
    bool IsDataProfileLogsEnabled() const { return Get<bool>("IsDataProfileLogsEnabled"); }
    bool IsDeepLinksLogsEnabled() const { return Get<bool>("IsDeepLinksLogsEnabled"); }
};

struct CustomBuildParameterNames {
    static constexpr const char* BuildScheme = "BUILD_SCHEME";
    static constexpr const char* AppVersionCodeKey = "APP_VERSION_CODE";
    static constexpr const char* BuildForPromoKey = "BUILD_FOR_PROMO";
    static constexpr const char* BundlesBuildStrategyType = "BUNDLES_BUILD_STRATEGY";
};

// What was settled when the program was built.
class ICustomBuildParametersManager : public core::build_parameters::RuntimeParameters {
public:
    explicit ICustomBuildParametersManager(engine::assets::Assets& assets)
        : RuntimeParameters(core::build_parameters::GetParametersFromResources(assets)) {}

    bool IsReleaseBuild() const { return Get<std::string>(CustomBuildParameterNames::BuildScheme) == "Release"; }
};

} // namespace app::project_config
