// The settings in effect: the server's where it has any, else the packaged ones. Who reads them is told of each change.
#pragma once

#include <mutex>

#include "library/core/modules/parameters.h"

namespace diagnostics {

using core::modules::IConfig;
using core::modules::Parameters;

// Lines come from any thread. This is held while one passes the filter and the outputs, and while settings change; who
// reads what an output has collected takes it too.
[[nodiscard]] std::unique_lock<std::recursive_mutex> LockLogs();

class IParametersUpdate {
public:
    virtual ~IParametersUpdate() = default;
    // A config that arrives later brings its own keys alone: keep what it does not name.
    virtual void OnUpdateParameters(const Parameters& parameters) = 0;
};

// The packaged settings.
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
    // Without a local one the defaults stand in its place.
    HybridConfig(std::shared_ptr<IConfig> local, std::shared_ptr<IConfig> external);
    HybridConfig(const HybridConfig&) = delete;

    void SetExternalConfig(std::shared_ptr<IConfig> external);
    std::string Name() const;
    bool IsLoaded() const { return local_->IsLoaded() || HasExternal(); }
    // With the parameters of the one of the two that was loaded.
    engine::Event<const Parameters&> ConfigLoaded;

private:
    const engine::Value* Find(std::string_view key) const override;
    bool HasExternal() const { return external_ && external_->IsLoaded(); }
    engine::Subscription Follow(IConfig& source);

    std::shared_ptr<IConfig> local_, external_;
    // What `Find` last pointed at.
    mutable engine::Value found_;
    engine::Subscription local_loaded_, external_loaded_;
};

// Tells its listeners from the last to the first. One that ends before the center does must leave.
class ConfigUpdater {
public:
    void SetConfig(std::shared_ptr<HybridConfig> config);
    // It is told at once when there is a config already.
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
    // In place of the server's; null stands for the defaults.
    void SetConfig(std::shared_ptr<IConfig> external);
    ConfigUpdater& Updater() { return updater_; }

private:
    void UpdateConfig();

    core::logging::ILogging& logger_;
    ConfigUpdater updater_;
    std::shared_ptr<HybridConfig> config_;
};

} // namespace diagnostics
