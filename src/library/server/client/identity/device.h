// The device as a sign-in describes it to the backend.
#pragma once

#include "library/core/modules/parameters.h"

namespace server {

struct Config;

struct Device {
    Device() = default;
    explicit Device(std::string uid, std::vector<std::string> tokens = {});

    // The record as JSON.
    std::string ToString() const;
    // When the hash has changed since the last sign-in, the client signs in anew.
    std::string GetHash() const;

    std::string uid;
    std::vector<std::string> tokens;
    std::string model_name, platform, app_version, appsflyer_id, adjust_id, manufacturer, platform_version;
    std::string advertising_id, infinario_user_id, analytics_user_id, extinfo;

    static void Describe(auto& type) {
        type.Field("uid", &Device::uid);
        type.Field("tokens", &Device::tokens);
        type.Field("model_name", &Device::model_name);
        type.Field("platform", &Device::platform);
        type.Field("app_version", &Device::app_version);
        type.Field("appsflyer_id", &Device::appsflyer_id);
        type.Field("adjust_id", &Device::adjust_id);
        type.Field("manufacturer", &Device::manufacturer);
        type.Field("platform_version", &Device::platform_version);
        type.Field("advertising_id", &Device::advertising_id);
        type.Field("infinario_user_id", &Device::infinario_user_id);
        type.Field("analytics_user_id", &Device::analytics_user_id);
        type.Field("extinfo", &Device::extinfo);
    }
};

// A text that is fixed, or asked for at every read.
using TextParameter = core::modules::ParameterWrapper<std::string>;

// The ids of the device, which other modules find out one after another.
class DeviceParameters {
public:
    std::string DeviceId() const { return device_id_.Get(); }
    std::string AppsflyerId() const { return appsflyer_id_.Get(); }
    std::string AdjustId() const { return adjust_id_.Get(); }
    // The ids that the maker's applications share on this device, in the order in which they became known.
    const std::vector<std::string>& DeviceTokens() const { return tokens_; }

    void SetDeviceId(std::string id) { Change(device_id_, std::move(id)); }
    void SetAppsFlyerId(std::string id) { Change(appsflyer_id_, std::move(id)); }
    void SetAdjustId(std::string id) { Change(adjust_id_, std::move(id)); }
    // Adds to those that are known; an empty list forgets them all.
    void SetDeviceTokens(const std::vector<std::string>& tokens);

    engine::Event<> ChangeParameter;

private:
    friend class RequestParametersBuilder;
    void Change(TextParameter& parameter, std::string value);

    TextParameter device_id_, appsflyer_id_, adjust_id_;
    std::vector<std::string> tokens_;
};

class DeviceProvider {
public:
    DeviceProvider(const Config& config, DeviceParameters& parameters);

    // Whether all the ids are known that a sign-in needs.
    bool IsActualDevice() const;
    // None until all of them are known.
    std::optional<Device> GetDevice();
    // What `GetDevice` has returned last.
    const std::optional<Device>& GetLastActualDevice() const { return last_; }

    // Raised after every change of an id, as long as `IsActualDevice` holds.
    engine::Event<> OnDeviceUpdated;

private:
    const Config& config_;
    const DeviceParameters& parameters_;
    std::optional<Device> last_;
    engine::Subscription parameter_changes_;
};

// As a parameter of a request; null for none.
engine::Value ToParameter(const std::optional<Device>& device);

} // namespace server
