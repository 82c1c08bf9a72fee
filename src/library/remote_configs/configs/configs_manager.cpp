/*
 * Keeps one controller for each config name and passes requests for configs on to it. Both the
 * calls by name and the calls by record end in `GetConfigController(name)`, which makes the
 * controller on first use, so they share its state. Answers of the server travel the other way,
 * from the family's `Answered` event to `LoadStatus`.
 */
#include "library/remote_configs/configs/configs_manager.h"

#include "engine/base/text.h"
#include "library/remote_configs/loading/remote_family.h"

namespace remote_configs {

using core::logging::TypeLog;
using Provider = ConfigsManager::Provider;

ConfigsManager::ConfigsManager(std::shared_ptr<RemoteFamily> family, engine::assets::Assets* assets)
    : family_(std::move(family)), assets_(assets) {
    // The callback keeps `this`, so the manager must stay at its address while the subscription
    // lasts.
    if (family_)
        statuses_ = family_->Answered.Subscribe([this](const auto& status) { LoadStatus.RaiseSafely(status); });
}

TypeConfig ConfigsManager::Type() const { return family_ ? family_->Type() : TypeConfig::Local; }

std::shared_ptr<ConfigController> ConfigsManager::GetConfigController(const std::string& name) {
    if (name.empty()) {
        LogAt(TypeLog::Exception, "GetConfigController").Log(engine::ArgumentError("GetConfigController.name"));
        return nullptr;
    }
    // `[]` adds a null entry for a new name, and the next line fills it through the reference.
    auto& controller = controllers_[name];
    if (!controller) controller = std::make_shared<ConfigController>(name, family_, assets_);
    return controller;
}

Provider ConfigsManager::GetConfig(const std::string& name) {
    const auto controller = GetConfigController(name);
    return controller ? controller->GetConfig() : nullptr;
}

engine::Task<Provider> ConfigsManager::LoadConfig(const std::string& name) {
    const auto controller = GetConfigController(name);
    if (!controller) return Provider();
    // The task is handed on without waiting for it. The local pointer ends here, but the map still
    // holds the controller.
    return controller->UpdateConfigFromRemote();
}

// `names` is taken by value because the coroutine still reads it after it has been suspended.
engine::Task<std::vector<Provider>> ConfigsManager::LoadConfigs(std::vector<std::string> names) {
    // Each load is requested before the first one is awaited, so they need not run one after
    // another.
    std::vector<engine::Task<Provider>> loads;
    for (const std::string& name : names)
        if (!name.empty()) loads.push_back(LoadConfig(name));
    std::vector<Provider> providers;
    // Repeated names are sorted out here by comparing pointers: {"a", "b", "a"} awaits three loads
    // and returns two providers.
    for (const auto& load : loads)
        if (const Provider provider = co_await load; !std::ranges::count(providers, provider))
            providers.push_back(provider);
    if (!loads.empty())
        core::logging::LogBuilder(LogAt(TypeLog::Debug, "LoadConfigs"))
            .AddNode("loaded", int(providers.size()))
            .AddNode("errors", 0)
            .AddNode("requestNames", engine::Joined(names, ","))
            .Build();
    co_return providers;
}

std::shared_ptr<ConfigController> ConfigsManager::GetConfigController(const ConfigsInfo& info) {
    const auto controller = GetConfigController(info.config_name);
    // `Init` runs on each call with a record, also when the controller already exists.
    if (controller) controller->Init(info);
    return controller;
}

Provider ConfigsManager::GetConfig(const ConfigsInfo& info) {
    const auto controller = GetConfigController(info);
    return controller ? controller->GetConfig() : nullptr;
}

engine::Task<Provider> ConfigsManager::LoadConfig(const ConfigsInfo& info) {
    const auto controller = GetConfigController(info);
    // When `remote_load_async` is false, the server is not asked from here, and the result is the
    // provider as it stands.
    if (controller && info.remote_load_async) return controller->UpdateConfigFromRemote();
    return controller ? controller->GetConfig() : nullptr;
}

} // namespace remote_configs
