#include "library/core/device_info/device_info.h"

#include "engine/device/device.h"

namespace core::device_info {
namespace {

constexpr const char* id_key = "DeviceInfo::DataStorageDeviceId";
constexpr const char* source_key = "DeviceInfo::DataStorageIdSource";

class StoredDeviceInfo final : public IDeviceInfo {
public:
    explicit StoredDeviceInfo(io::IDataStorage& storage) : id_(storage.Load(id_key)) {
        if (!id_.empty()) {
            source_ = DeviceIdSource(serialize::ChangeType<std::int32_t>(storage.Load(source_key)).value_or(0));
            return;
        }
        id_ = engine::device::UniqueId();
        source_ = DeviceIdSource::UniqueIdentifier;
        storage.Save(id_key, id_);
        storage.Save(source_key, std::to_string(int(source_)));
    }
    DeviceIdSource GetSource() const override { return source_; }
    std::string GetDeviceId() const override { return id_; }

private:
    std::string id_;
    DeviceIdSource source_;
};

} // namespace

std::shared_ptr<IDeviceInfo> DeviceInfoBuilder::CreateModule(const modules::BuilderInfo& parts) {
    auto info = std::make_shared<StoredDeviceInfo>(*parts.storage);
    logging::LogBuilder(logging::IsInfo(parts.logger.get(), this))
        .AddNode("deviceId", info->GetDeviceId())
        .AddNode("source", info->GetSource())
        .Build();
    return info;
}

std::vector<modules::ParameterKey> DeviceInfoController::GetAvailableParameters() const {
    return {modules::keys::static_device_id};
}

void DeviceInfoController::OnPostInitModule(IDeviceInfo& module) {
    Observer().SetParameter(modules::keys::static_device_id, module.GetDeviceId());
}

} // namespace core::device_info
