#include "library/server/client/identity/device.h"

#include "engine/device/device.h"
#include "library/core/io/hash_utils.h"
#include "library/server/client/config.h"

namespace server {

static void AddOnce(std::vector<std::string>& tokens, const std::string& token) {
    if (!token.empty() && !std::ranges::count(tokens, token)) tokens.push_back(token);
}

Device::Device(std::string uid, std::vector<std::string> tokens)
    : uid(std::move(uid)),
      tokens(std::move(tokens)),
      model_name(engine::device::Model()),
      app_version(engine::device::application_version),
      platform_version(engine::device::OperatingSystem()) {}

std::string Device::ToString() const { return core::serialize::EngineJsonConverter::ToJson(*this); }
std::string Device::GetHash() const { return core::io::HashUtils::GenerateGuid(ToString()); }

engine::Value ToParameter(const std::optional<Device>& device) {
    return device ? engine::ToValue(*device) : engine::Value();
}

void DeviceParameters::SetDeviceTokens(const std::vector<std::string>& tokens) {
    if (tokens.empty()) tokens_.clear();
    for (const std::string& token : tokens) AddOnce(tokens_, token);
    ChangeParameter.RaiseToEach();
}

void DeviceParameters::Change(TextParameter& parameter, std::string value) {
    parameter.Set(std::move(value));
    ChangeParameter.RaiseToEach();
}

DeviceProvider::DeviceProvider(const Config& config, DeviceParameters& parameters)
    : config_(config), parameters_(parameters), parameter_changes_(parameters.ChangeParameter.Subscribe([this] {
          if (IsActualDevice()) OnDeviceUpdated.RaiseToEach();
      })) {}

bool DeviceProvider::IsActualDevice() const {
    const bool needs_appsflyer_id = int(config_.authorize_analytic_id) & int(AuthorizeAnalyticId::Appsflyer);
    if (needs_appsflyer_id && parameters_.AppsflyerId().empty()) return false;
    return !parameters_.DeviceTokens().empty() && !parameters_.DeviceId().empty();
}

std::optional<Device> DeviceProvider::GetDevice() {
    if (!IsActualDevice()) return last_ = std::nullopt;
    Device device(parameters_.DeviceId(), parameters_.DeviceTokens());
    AddOnce(device.tokens, device.uid);
    device.platform = config_.platform;
    if (!config_.app_version.empty()) device.app_version = config_.app_version;
    device.appsflyer_id = parameters_.AppsflyerId();
    device.adjust_id = parameters_.AdjustId();
    return last_ = std::move(device);
}

} // namespace server
