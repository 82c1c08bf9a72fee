/*
 * Holds the managers of the four families and the archives, and picks the manager that a type or a
 * record asks for. The three remote families and the archives share one parameters object and one
 * server, and the families share the storage too. A server's answer passes from a family to its
 * manager's `LoadStatus`, and from there to the `LoadStatus` of this class.
 */
#include "library/remote_configs/general_configs.h"

#include "library/remote_configs/archives/archived_configs.h"
#include "library/remote_configs/loading/remote_family.h"

namespace remote_configs {

using Provider = ConfigsManager::Provider;

// `parameters_` is declared first and so is initialised first; the later members read it, as
// `parameters` has been moved from by then. `local_` gets no family, so it has nothing to load
// from.
GeneralConfigs::GeneralConfigs(std::shared_ptr<GeneralConfigParameters> parameters,
                               std::shared_ptr<core::io::IDataStorage> storage, std::shared_ptr<IConfigServer> server,
                               engine::assets::Assets* assets)
    : parameters_(std::move(parameters)),
      static_(std::make_shared<RemoteFamily>(TypeConfig::Static, parameters_, storage, server), assets),
      dynamic_(std::make_shared<RemoteFamily>(TypeConfig::Dynamic, parameters_, storage, server), assets),
      base_(std::make_shared<RemoteFamily>(TypeConfig::Base, parameters_, storage, server), assets),
      local_(nullptr, assets),
      archived_(std::make_unique<ArchivedConfigsProvider>(parameters_, server)) {
    // `local_` is left out because it has no family whose answers it could pass on.
    for (ConfigsManager* const family : {&static_, &dynamic_, &base_})
        subscriptions_ += family->LoadStatus.Subscribe([this](const LoadStatusArgs& status) {
            core::tasks::InvokeSafe("[GeneralConfigs] Event LoadStatus", LoadStatus, status);
        });
}

// Takes out the logger that `GeneralConfigsBuilder::CreateModule` set. The destructor has to be
// defined here, where `ArchivedConfigsProvider` is a complete type, since the header only declares
// the class that `archived_` deletes.
GeneralConfigs::~GeneralConfigs() { DebugLogger::SetLogger(nullptr); }

ConfigsManager* GeneralConfigs::GetConfigsManager(TypeConfig type) {
    switch (type) {
        case TypeConfig::Local:
            return nullptr;
        case TypeConfig::Base:
            return &base_;
        case TypeConfig::Static:
            return &static_;
        case TypeConfig::Dynamic:
            return &dynamic_;
    }
    // A value without a case throws, and the shortcuts below let the exception through.
    throw engine::ArgumentError("TypeConfig." + engine::ToText(type));
}

Provider GeneralConfigs::GetConfig(TypeConfig type, const std::string& name) {
    ConfigsManager* const family = GetConfigsManager(type);
    return family ? family->GetConfig(name) : nullptr;
}

std::shared_ptr<ConfigController> GeneralConfigs::CreateConfigController(const ConfigsInfo& info) {
    ConfigsManager* const family = GetConfigsManager(info.type);
    return family ? family->GetConfigController(info) : nullptr;
}

Provider GeneralConfigs::GetConfig(const ConfigsInfo& info) {
    ConfigsManager* const family = GetConfigsManager(info.type);
    return family ? family->GetConfig(info) : nullptr;
}

// Not a coroutine, so the exception for an unknown type comes from the call itself and not from
// the awaited task.
engine::Task<Provider> GeneralConfigs::LoadConfig(const ConfigsInfo& info) {
    ConfigsManager* const family = GetConfigsManager(info.type);
    if (!family) return Provider();
    return family->LoadConfig(info);
}

// When both arguments are wrong, the null `configs` is the one reported.
bool IsError(const IGeneralConfigs* configs, const ConfigsInfo& info, const std::string& method_name) {
    if (configs && !info.config_name.empty()) return false;
    LogAt(core::logging::TypeLog::Exception, method_name, "GeneralConfigsExtensions")
        .LogFormat("GeneralConfigsExtensions.{0}:{1}\n{2}", method_name,
                   configs ? "ConfigName is null or empty" : "configs is null", info);
    return true;
}

} // namespace remote_configs
