/*
 * Connects the remote configs to the other modules. The builder assembles the module, and the
 * controller publishes functions among the shared parameters that find a config by its name. The
 * base getter is published when the controller is made, the dynamic and static ones once the
 * module exists. Configs are handed out behind two adapters over `ConfigController`, one for other
 * modules and one for the start configuration. A base config can be had before the module is
 * built, from a controller with its own requests and storage.
 */
#include "library/remote_configs/general_configs_module.h"

#include "library/core/io/hash_utils.h"
#include "library/remote_configs/loading/backend_requests.h"
#include "library/remote_configs/loading/remote_family.h"
#include "library/server/client/manager.h"

namespace remote_configs {
namespace {

namespace keys = core::modules::keys;

// A config as other modules see it. It begins to load when it is made.
class ConfigWrapper final : public core::modules::IConfigControl {
public:
    // A factory rather than a constructor, because `Load` needs a weak pointer to the wrapper,
    // which exists only once a `shared_ptr` owns it. A load that finishes at once raises
    // `ConfigLoaded` before the caller has the wrapper, so a caller should check `IsLoaded` as
    // well.
    static std::shared_ptr<IConfigControl> Of(std::shared_ptr<ConfigController> controller) {
        if (!controller) return nullptr;
        const auto wrapper = std::make_shared<ConfigWrapper>();
        wrapper->controller_ = controller;
        wrapper->loading_ = Load(controller, wrapper);
        return wrapper;
    }

    std::string Name() const override { return controller_->Name(); }
    bool IsLoaded() const override {
        // A cached copy from the server counts as loaded at once. Without one, the load must be
        // over and must have left the config ready.
        return controller_->IsExistRemoteCache() || (loading_.IsDone() && controller_->IsReady());
    }
    std::shared_ptr<const core::modules::Parameters> GetParameters() const override {
        const auto provider = controller_->GetConfig();
        // The result points to the data but shares ownership of the provider, so the data lives as
        // long as the caller holds it. Before the config is ready the pointer is null.
        return {provider, provider->IsReady() ? &provider->Data() : nullptr};
    }
    engine::Task<> LoadTask() override { return loading_; }

private:
    // The wrapper is held weakly because it owns this task: a strong pointer would keep the two
    // alive through each other until the load ends. The controller is held strongly, so the load
    // can finish without the wrapper.
    static engine::Task<> Load(std::shared_ptr<ConfigController> controller, std::weak_ptr<ConfigWrapper> wrapper) {
        co_await controller->UpdateConfigFromRemote();
        // `waiting` keeps the wrapper alive while its listeners run.
        if (const auto waiting = wrapper.lock(); waiting && controller->IsReady()) waiting->ConfigLoaded.RaiseSafely();
    }

    std::shared_ptr<ConfigController> controller_;
    engine::Task<> loading_;
};

// The config of the project, as the start configuration sees it.
class ProjectConfig final : public core::start_configuration::IRemoteConfig {
public:
    explicit ProjectConfig(std::shared_ptr<ConfigController> controller) : controller_(std::move(controller)) {}

    void Init(const std::string& local_config_path) override {
        // With `Union`, a packaged {a: 1, b: 2} and a server's {b: 3, c: 4} give {a: 1, b: 3, c:
        // 4}.
        controller_->SetMergeType(MergeType::Union);
        // The values follow the order of the fields in `ConfigsInfo`, so a change of that order
        // must be repeated here. The fields left out keep their defaults, among them the priority
        // of the remote copy.
        controller_->Init({controller_->Name(), TypeConfig::Base, local_config_path, TypeLocalLoad::Resource});
    }
    bool IsExistRemoteCache() const override { return controller_->IsExistRemoteCache(); }
    engine::Task<> UpdateConfigFromRemote() override { co_await controller_->UpdateConfigFromRemote(); }
    std::optional<std::string> GetConfig() const override {
        const auto provider = controller_->GetConfig();
        // A config that is not ready gives no value, where `AsString` alone would give an empty
        // string.
        return provider->IsReady() ? std::optional(provider->Data().AsString()) : std::nullopt;
    }

private:
    const std::shared_ptr<ConfigController> controller_;
};

// Reads a shared parameter at the time of the call. An empty value counts as missing and throws.
std::string Required(const core::modules::DynamicParametersObserver& observer,
                     const core::modules::SharedKey<std::string>& key, const std::string& what) {
    const std::string value = observer.GetParameter(key);
    if (value.empty())
        throw engine::StateError("[GeneralConfigsController] for GetBaseConfig need " + what + " by parameter(" +
                                 std::string(key.name) + ")");
    return value;
}

} // namespace

// A missing client throws instead of returning false. Assets may be null; packaged copies are then
// not found.
bool GeneralConfigsBuilder::Validation() const {
    if (!client_) throw engine::NullError("IRlvManager can't be null, use SetServerManager");
    return true;
}

std::shared_ptr<core::io::DataStorage> GeneralConfigsBuilder::CreateDataStorage(const std::string& tag) const {
    return ModuleBuilder::CreateDataStorage(core::runtime::CombineForDirectoryPath(tag, "CommonConfigs"));
}

std::shared_ptr<IGeneralConfigs> GeneralConfigsBuilder::CreateModule(const core::modules::BuilderInfo& parts) {
    DebugLogger::SetLogger(parts.logger);
    // The module and its requests share this one object. The timeout is read from it for each
    // request that uses it, so a change through `GeneralConfigs::Parameters()` reaches later
    // requests.
    const auto parameters = std::make_shared<GeneralConfigParameters>(
        GeneralConfigParameters{.config = config_, .app_version = client_->Parameters().GetAppVersion()});
    return std::make_shared<GeneralConfigs>(parameters, parts.storage, RequestsThroughClient(client_, parameters),
                                            assets_);
}

GeneralConfigsController::GeneralConfigsController(core::modules::DynamicParametersObserver& observer)
    : ModuleControllerExtension(observer, module_tag) {
    // The getter can be set this early because `GetBaseConfig` does without the module. It keeps
    // `this`, so it must not be called after the controller is gone.
    observer.SetParameter(keys::base_config_getter,
                          [this](const std::string& name) { return ConfigWrapper::Of(GetBaseConfig(name)); });
}

std::vector<core::modules::ParameterInfo> GeneralConfigsController::GetDependenciesParameters() const {
    return {keys::static_device_id, core::modules::ParameterKey(typeid(server::IRlvManager))};
}

std::vector<core::modules::ParameterKey> GeneralConfigsController::GetAvailableParameters() const {
    // The last two are announced here but get their values in `OnPostInitModule`.
    return {keys::base_config_getter, keys::dynamic_config_getter, keys::static_config_getter};
}

engine::assets::Assets* GeneralConfigsController::Assets() const {
    // The raw pointer owns nothing, so the assets have to outlive the configs that use them.
    return Observer().GetParameter<engine::assets::Assets>().get();
}

void GeneralConfigsController::OnInitModule(GeneralConfigsBuilder& builder) {
    builder.SetServerManager(Observer().GetParameter<server::IRlvManager>()).SetAssets(Assets());
}

void GeneralConfigsController::OnPostInitModule(IGeneralConfigs& module) {
    const auto getter_of = [](ConfigsManager& family) {
        // The capture refers to the manager itself and not to the parameter `family`, so it stays
        // valid after `getter_of` returns, for as long as the module lives.
        return [&family](const std::string& name) { return ConfigWrapper::Of(family.GetConfigController(name)); };
    };
    Observer().SetParameter(keys::dynamic_config_getter, getter_of(module.DynamicConfigs()));
    Observer().SetParameter(keys::static_config_getter, getter_of(module.StaticConfigs()));
}

std::shared_ptr<ConfigController> GeneralConfigsController::GetBaseConfig(const std::string& name) {
    return GetBaseConfigController(Required(Observer(), keys::server_url, "serverUrl"), name);
}

std::shared_ptr<ConfigController> GeneralConfigsController::GetBaseConfigController(const std::string& url,
                                                                                    const std::string& name) {
    // The id is demanded before the choice below, so its absence throws even when the module could
    // serve the config.
    const std::string device_id = Required(Observer(), keys::static_device_id, "deviceId");
    const auto client = Observer().GetParameter<server::IRlvManager>();
    // The module's controllers are shared only when its client uses the same address. The strings
    // are compared as they are: one more slash at the end makes another server.
    if (GetModule() && client && client->Parameters().GetServerUrl() == url)
        return GetModule()->BaseConfigs().GetConfigController(name);

    // Fresh parameters: what was set on the builder, such as the timeout, does not reach them.
    const auto parameters = std::make_shared<GeneralConfigParameters>();
    // The folder's name is made from the address, to keep the copies of different servers apart.
    const auto storage = std::make_shared<core::io::DataStorage>(
        true, std::filesystem::path(module_tag) / "BaseConfigs" / core::io::HashUtils::GenerateGuid(url));
    const auto family = std::make_shared<RemoteFamily>(TypeConfig::Base, parameters, storage,
                                                       PlainRequests(url, device_id, parameters->GetAppVersion()));
    // The manager is a temporary and ends with this statement. The controller was given the family
    // and the assets directly, so it goes on working without the manager.
    return ConfigsManager(family, Assets()).GetConfigController(name);
}

std::shared_ptr<core::start_configuration::IRemoteConfig> GeneralConfigsController::GetBaseConfig(
    const std::string& url, const std::string& name) {
    const auto controller = GetBaseConfigController(url, name);
    // `ProjectConfig` uses its controller without a check, so the null that an empty name gives is
    // stopped here.
    if (!controller) throw engine::ArgumentError("a config needs a name");
    return std::make_shared<ProjectConfig>(controller);
}

} // namespace remote_configs
