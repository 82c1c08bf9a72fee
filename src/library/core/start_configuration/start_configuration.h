// Settled once in every run, before modules talk to servers: whether this is a release, where the server is, what is
// logged. And the project config, in which the server or a file on the device may switch things on and off.
#pragma once

#include "library/core/modules/module_config.h"
#include "library/core/modules/parameters.h"
#include "library/core/serialize/nullable_serialize_any.h"
#include "library/core/tasks/task_source.h"

namespace core::start_configuration {

using engine::Dictionary;
using logging::FilterState;
using serialize::NullableSerializeAny;

// The settings of the build. They hold where neither the game nor the project config decides.
struct BuildConfig {
    bool is_release = true;
    NullableSerializeAny<std::string> release_server_url{""}, test_server_url{""};
    NullableSerializeAny<FilterState> log_filter_state{false, FilterState::Default};
    // Whether the game waits for the project config from the server, always or only while none was ever received.
    bool wait_load_remote_config = false, wait_load_remote_config_only_if_non_cached = false;
    // Has no effect. It is kept because existing configs have the field.
    bool wait_load_remote_config_only_editor = true;
    // A file among the player's data, the config's name on the server, and the packaged one.
    NullableSerializeAny<std::string> local_config_name{"ProjectConfig.cfg"}, remote_config_name{"ProjectConfig"},
        project_config_path{"ProjectConfig"};

    const std::string& GetServerUrl(bool for_release) const {
        return for_release ? release_server_url : test_server_url;
    }

    static void Describe(auto& type) {
        type.Field("IsRelease", &BuildConfig::is_release);
        type.Field("ReleaseServerUrl", &BuildConfig::release_server_url);
        type.Field("TestServerUrl", &BuildConfig::test_server_url);
        type.Field("LogFilterState", &BuildConfig::log_filter_state);
        type.Field("WaitLoadRemoteConfig", &BuildConfig::wait_load_remote_config);
        type.Field("WaitLoadRemoteConfigOnlyIfNonCached", &BuildConfig::wait_load_remote_config_only_if_non_cached);
        type.Field("WaitLoadRemoteConfigOnlyEditor", &BuildConfig::wait_load_remote_config_only_editor);
        type.Field("LocalConfigName", &BuildConfig::local_config_name);
        type.Field("RemoteConfigName", &BuildConfig::remote_config_name);
        type.Field("ProjectConfigPath", &BuildConfig::project_config_path);
    }
};

struct Config : modules::BaseConfig {
    BuildConfig build_config;

    static void Describe(auto& type) {
        type.template Base<BaseConfig>();
        type.Field("build_config", &Config::build_config);
    }
};

// What the game decides in code, knowing the project config. It is only asked when there is one.
class BindParameters {
public:
    virtual ~BindParameters() = default;
    virtual std::optional<bool> IsRelease(const Dictionary& project_config) const { return {}; }
    // An empty address leaves the decision to the project config and the build.
    virtual std::string GetServerUrl(const Dictionary& project_config) const { return {}; }
    virtual std::optional<FilterState> GetLogFilterState(const Dictionary& project_config) const { return {}; }
};

// --- the module ---

// Other modules read these among the shared parameters, where somebody may have decided otherwise before.
struct ModuleConfig {
    bool is_release = false;
    std::string server_url;
    std::optional<FilterState> log_filter_state;
};

class IProjectConfig : public modules::Parameters {
public:
    virtual const Dictionary& GetParametersAsDictionary() const = 0;
    std::map<std::string, std::string> GetAllParametersAsStrings() const;
    // The whole config as one record; a default record when the config does not fit.
    template <class T>
    T CastTo() const {
        return serialize::ConvertUtils::ModelFromDictionary<T>(GetParametersAsDictionary());
    }

protected:
    const engine::Value* Find(std::string_view key) const override { return GetParametersAsDictionary().Find(key); }
};

class IStartConfiguration {
public:
    virtual ~IStartConfiguration() = default;
    // Finds the project config and decides, once; every call gives the same work. The module's controller waits for it.
    virtual std::shared_ptr<tasks::ITaskSourceState> Load() = 0;
    // The project config. It is empty when neither the device nor the server has one.
    virtual const IProjectConfig& GetProjectConfig() const = 0;
    virtual const ModuleConfig& GetModuleConfig() const = 0;
};

} // namespace core::start_configuration
