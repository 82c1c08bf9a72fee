// The settings that are in effect: those of the server's config where it has them, else the packaged ones. Their
// readers are told of every change.
#pragma once

#include <mutex>

#include "library/core/modules/parameters.h"

namespace diagnostics {

using core::modules::IConfig;
using core::modules::Parameters;

// The mutex of the log. It is locked while a line passes the filter and the outputs, on whatever thread, and while the
// settings change. Lock it to read what an output has collected.
[[nodiscard]] std::unique_lock<std::recursive_mutex> LockLogs();

class IParametersUpdate {
public:
    virtual ~IParametersUpdate() = default;
    // Called for every config that arrives. Keep the settings that it has no key for.
    virtual void OnUpdateParameters(const Parameters& parameters) = 0;
};

// The config that is packaged with the game.
class ConfigController final : public IConfig {
public:
    explicit ConfigController(engine::Dictionary pairs = {}, std::string name = "default");

    std::string Name() const override { return name_; }
    std::shared_ptr<const Parameters> GetParameters() const override;
    bool IsLoaded() const override { return true; }

    void SetData(engine::Dictionary pairs);
    void Clear();
    void OnLoadEvent() { ConfigLoaded.Raise(); }

private:
    struct Values;
    std::string name_;
    std::shared_ptr<Values> values_;
};

class HybridConfig final : public Parameters {
public:
    // When `local` is null, the default values of `Config` take its place.
    HybridConfig(std::shared_ptr<IConfig> local, std::shared_ptr<IConfig> external);
    HybridConfig(const HybridConfig&) = delete;

    void SetExternalConfig(std::shared_ptr<IConfig> external);
    std::string Name() const;
    bool IsLoaded() const { return local_->IsLoaded() || HasExternal(); }
    // Raised when one of the two configs has been loaded, with its parameters.
    engine::Event<const Parameters&> ConfigLoaded;

private:
    const engine::Value* Find(std::string_view key) const override;
    bool HasExternal() const { return external_ && external_->IsLoaded(); }
    engine::Subscription Follow(IConfig& source);

    std::shared_ptr<IConfig> local_, external_;
    // Keeps the value alive that `Find` last returned a pointer to.
    mutable engine::Value found_;
    engine::Subscription local_loaded_, external_loaded_;
};

// Tells listeners of new settings, the one that was registered last first. A listener that is destroyed before the
// center must unregister.
class ConfigUpdater {
public:
    void SetConfig(std::shared_ptr<HybridConfig> config);
    // When a config has been loaded already, the listener is called at once.
    void Registry(IParametersUpdate& listener);
    void UnRegistry(IParametersUpdate& listener) { std::erase(listeners_, &listener); }

private:
    void Update(const Parameters& parameters);

    std::vector<IParametersUpdate*> listeners_;
    std::shared_ptr<HybridConfig> config_;
    engine::Subscription loaded_;
};

class ConfigurationModule {
public:
    explicit ConfigurationModule(core::logging::ILogging& logger) : logger_(logger) {}

    void Init(std::shared_ptr<IConfig> local, std::shared_ptr<IConfig> external);
    // Null before `Init`.
    const HybridConfig* Config() const { return config_.get(); }
    // Replaces the server's config; with null its place is taken by the default values.
    void SetConfig(std::shared_ptr<IConfig> external);
    ConfigUpdater& Updater() { return updater_; }

private:
    void UpdateConfig();

    core::logging::ILogging& logger_;
    ConfigUpdater updater_;
    std::shared_ptr<HybridConfig> config_;
};

} // namespace diagnostics
