// Facts about the device, read once. What could not be found out has no key.
#pragma once

#include "engine/outside/system_plugin.h"
#include "library/core/logging/logging.h"
#include "library/core/modules/parameters.h"

namespace device_services::system_helper {

using core::modules::Parameters;

struct InfoKeys {
    static constexpr const char* OsVersion = "OsVersion";
    static constexpr const char* ApiLevel = "ApiLevel";
    static constexpr const char* DeviceCodeName = "DeviceCodeName";
    static constexpr const char* MaxCpu0FrequencyMhz = "MaxCpu0FrequencyMhz";
    static constexpr const char* WebViewImplementation = "WebViewImplementation";
    static constexpr const char* WebViewVersion = "WebViewVersion";
    static constexpr const char* NativeHelperVersion = "NativeHelperVersion";
};

class ISystemInfo final : public Parameters {
public:
    explicit ISystemInfo(engine::Dictionary values) : values_(std::move(values)) {}
    std::vector<std::string> Keys() const;

private:
    const engine::Value* Find(std::string_view key) const override { return values_.Find(key); }

    const engine::Dictionary values_;
};

// A fact that fails is logged, and does not keep the others from being read. The plug-in may be missing.
ISystemInfo AndroidSystemInfo(engine::outside::ISystemPlugin* plugin, core::logging::ILogging* logger);
// For platforms without a plug-in: the version of the system alone.
ISystemInfo DefaultSystemInfo();

// --- empty or 0 for what is missing ---
std::string GetOsVersion(const Parameters& info);
int GetAndroidApiLevel(const Parameters& info);
std::string GetAndroidDeviceCodeName(const Parameters& info);
// -1 when the device does not tell.
float GetAndroidMaxCpu0FrequencyMhz(const Parameters& info);
std::string GetAndroidWebViewImplementation(const Parameters& info);
std::string GetAndroidWebViewVersion(const Parameters& info);

} // namespace device_services::system_helper
