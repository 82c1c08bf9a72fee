/*
 * Settles the device id when the module is built and serves it from then on. CreateModule loads
 * the stored copy, compares it with the engine's, saves a changed id, and hands the result to a
 * provider. With a dynamic id function it skips the storage, and the provider asks that function
 * instead. The controller then publishes the id as a parameter.
 */
#include "library/core/device_info/device_info.h"

#include "engine/device/device.h"
#include "library/core/io/hash_utils.h"

namespace core::device_info {
namespace {

using logging::ILogging;
using Logger = std::shared_ptr<ILogging>;

// Logs are sent with reports, so they only tell whether there is an id.
template <class Sender>
void Tell(ILogging* logger, const Sender* sender, const DeviceInfo& info, std::string_view what = {}) {
    logging::LogBuilder line(logging::IsInfo(logger, sender));
    if (!what.empty()) line.AddNode(what);
    line.AddNode("deviceId", info.device_id.empty() ? "" : "***").AddNode("source", info.device_id_source).Build();
}

// Keeps the id and its source under two separate keys. It only borrows the storage and the logger,
// so it must not outlive them; CreateModule uses it as a local.
class DeviceIdStorage {
public:
    DeviceIdStorage(io::IDataStorage& storage, ILogging* logger) : storage_(storage), logger_(logger) {}

    DeviceInfo Load() const {
        // A source that is missing or can't be read as a number counts as 0; the id is loaded all
        // the same.
        const auto source = serialize::ChangeType<std::int32_t>(storage_.Load(source_key));
        DeviceInfo info{DeviceIdSource(source.value_or(0)), storage_.Load(id_key)};
        Tell(logger_, this, info);
        return info;
    }
    DeviceInfo SaveDeviceId(DeviceIdSource source, const std::string& device_id) const {
        DeviceInfo info{source, device_id};
        Tell(logger_, this, info);
        storage_.Save(id_key, device_id);
        storage_.Save(source_key, engine::ToText(int(source)));
        return info;
    }

private:
    static constexpr const char* id_key = "DeviceInfo::DataStorageDeviceId";
    static constexpr const char* source_key = "DeviceInfo::DataStorageIdSource";

    io::IDataStorage& storage_;
    ILogging* logger_;
};

// Serves either a fixed DeviceInfo or one that follows a function, depending on the constructor.
// id_ is set only in the second case.
class DeviceInfoProvider final : public tasks::TemplateDataSource<DeviceInfo>, public IDeviceInfo {
public:
    DeviceInfoProvider(Logger logger, DeviceInfo info) : logger_(std::move(logger)), info_(std::move(info)) {}
    DeviceInfoProvider(Logger logger, std::function<std::string()> id)
        : logger_(std::move(logger)), id_(std::move(id)) {}

    DeviceInfo GetData() const override {
        // A dynamic id is fetched again only when its cache is dirty, and then replaces info_.
        // That happens inside a const getter, which is why both members are mutable.
        if (id_ && id_->IsDirty()) {
            info_ = {DeviceIdSource::Dynamic, id_->Get()};
            Tell(logger_.get(), this, info_, "Generate new id");
        }
        return info_;
    }
    DeviceIdSource GetSource() const override { return GetData().device_id_source; }
    std::string GetDeviceId() const override { return GetData().device_id; }
    void SetLogger(Logger logger) override {
        // Only a LoggerProxy can be redirected. With another kind of logger the call logs an error
        // and the old logger stays.
        if (const auto proxy = std::dynamic_pointer_cast<logging::LoggerProxy>(logger_))
            proxy->Set(std::move(logger));
        else
            engine::LogError("device_info.DeviceInfoProvider", "logger is not type(LoggerProxy)");
    }

private:
    void OnLoadData() override {
        // With an empty id the load is not reported as a success here.
        if (!GetDeviceId().empty()) TaskSuccess();
    }
    void OnStopLoadData() override {}
    void OnComplete() override { Tell(logger_.get(), this, info_, "Load complete"); }

    Logger logger_;
    mutable DeviceInfo info_;
    mutable std::optional<modules::ParameterCache<std::string>> id_;
};

} // namespace

std::string PublicDeviceId(std::string_view device_id) {
    // Without this, devices that have no id would all share the digest of the bare salt.
    if (device_id.empty()) return "";
    return io::HashUtils::GenerateGuid(std::string(public_id_salt).append(device_id));
}

std::shared_ptr<ILogging> DeviceInfoBuilder::CreateLogger(const std::string& tag) const {
    // Has to be a proxy, as SetLogger on the provider can redirect nothing else.
    const auto proxy = std::make_shared<logging::LoggerProxy>(tag, logger_);
    proxy->SetFilterState(*logger_filter_);
    return proxy;
}

std::shared_ptr<IDeviceInfo> DeviceInfoBuilder::CreateModule(const modules::BuilderInfo& parts) {
    std::shared_ptr<DeviceInfoProvider> provider;
    if (device_id_dynamic_) {
        const auto file = std::make_shared<logging::DebugLogger>("DynamicDeviceInfoProvider", GetModuleInfo().tag,
                                                                 io::CryptControl(data_crypt_));
        provider = std::make_shared<DeviceInfoProvider>(file, device_id_dynamic_);
    } else {
        const DeviceIdStorage storage(*parts.storage, parts.logger.get());
        DeviceInfo info = storage.Load();
        // Either copy may be damaged, and a wrong id would make another player of this one.
        const std::string id = engine::device::UniqueId(info.device_id);
        // If "A" is stored and the engine returns "A", nothing is written and the stored source
        // stays. If it returns "B", then "B" is saved with UniqueIdentifier as its source, and the
        // provider gets that.
        if (info.device_id != id) info = storage.SaveDeviceId(DeviceIdSource::UniqueIdentifier, id);
        provider = std::make_shared<DeviceInfoProvider>(parts.logger, info);
    }
    provider->Start();
    return provider;
}

std::vector<modules::ParameterKey> DeviceInfoController::GetAvailableParameters() const {
    return {modules::keys::static_device_id};
}

void DeviceInfoController::OnPostInitModule(IDeviceInfo& module) {
    // The key has to be the one that GetAvailableParameters lists.
    Observer().SetParameter(modules::keys::static_device_id, module.GetDeviceId());
}

} // namespace core::device_info
