// The start configuration at work. Others see `start_configuration.h`.
#pragma once

#include "library/core/modules/shared_keys.h"
#include "library/core/start_configuration/general_configs.h"
#include "library/core/start_configuration/start_configuration.h"

namespace core::start_configuration {

class StartConfigurationModule final : public IStartConfiguration,
                                       public std::enable_shared_from_this<StartConfigurationModule> {
public:
    StartConfigurationModule(BuildConfig build, std::shared_ptr<IGeneralConfigsController> general_configs,
                             std::shared_ptr<const BindParameters> bind_parameters,
                             std::shared_ptr<logging::ILogging> logger);

    std::shared_ptr<tasks::ITaskSourceState> Load() override;
    // Publishes the decisions as shared parameters. Those that come from the build do not replace what others have
    // published before.
    void Publish(modules::DynamicParametersObserver& observer) const;

    const IProjectConfig& GetProjectConfig() const override { return project_config_; }
    const ModuleConfig& GetModuleConfig() const override { return module_config_; }

private:
    struct ProjectConfig final : IProjectConfig {
        const Dictionary& GetParametersAsDictionary() const override { return parameters; }
        Dictionary parameters;
    };
    // The decisions of the game and of the project config.
    struct External {
        std::optional<bool> is_release;
        std::optional<std::string> server_url;
        std::optional<FilterState> log_filter_state;
    };

    engine::Task<> RunLoad();
    engine::Task<> Decide();
    Dictionary LoadFromDevice() const;
    engine::Task<Dictionary> LoadFromServer() const;
    External ReadExternal(const Dictionary& project_config) const;
    void Tell(const std::string& line) const { logging::IsInfo(logger_.get(), this, "Init").Log(line); }

    const BuildConfig build_;
    const std::shared_ptr<IGeneralConfigsController> general_configs_;
    const std::shared_ptr<const BindParameters> bind_parameters_;
    const std::shared_ptr<logging::ILogging> logger_;
    std::shared_ptr<tasks::DataSource> load_;
    ProjectConfig project_config_;
    External external_;
    ModuleConfig module_config_;
};

} // namespace core::start_configuration
