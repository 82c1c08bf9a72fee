// The maker's plug-ins through which its applications on one device tell each other their ids. Every call may throw.
#pragma once

#include <functional>
#include <string>

namespace engine::outside {

class IAndroidDeviceIdPlugin {
public:
    virtual ~IAndroidDeviceIdPlugin() = default;
    // Call it first, so that the plug-in calls back on the main thread.
    virtual void InitializeEngineMainThreadHandler() = 0;

    struct Callbacks {
        std::function<void(const std::string& json)> log;
        // Exactly one of these two is called.
        std::function<void(const std::string& json)> success;
        std::function<void(const std::string& reason)> failure;
    };
    virtual void GetDeviceIdSet(Callbacks callbacks) = 0;
};

class IIosDeviceIdPlugin {
public:
    virtual ~IIosDeviceIdPlugin() = default;
    virtual void Configurate(std::string device_id, std::string app_group_id, std::string app_bundle_id) = 0;
    // Both are empty when there is nothing to tell.
    virtual std::string GetTokensJson() = 0;
    virtual std::string GetSharingDataJson() = 0;
};

} // namespace engine::outside
