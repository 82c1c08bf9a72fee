/*
 * Decides once whether the run is a release, which server it uses and what is logged. `Load`
 * starts `RunLoad`, which awaits `Decide`: the project config comes from a file on the device or,
 * when that yields nothing, from the remote configs. `ReadExternal` draws the choices of the game
 * and of that config from it, and the build's settings fill the gaps. These outside choices stay
 * apart in `external_`, because `Publish` lets them replace parameters that are already set, while
 * the build's settings only fill in missing ones. `Load` must have ended before `Publish` is
 * called.
 */
#include "library/core/start_configuration/start_configuration_module.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/json.h"
#include "engine/files/files.h"
#include "library/core/io/system_io.h"

namespace core::start_configuration {
namespace {

using engine::Value;

std::string TextIfEnabled(const NullableSerializeAny<std::string>& setting) {
    return setting.HasValue() ? setting.Value() : "";
}

Dictionary ReadDictionary(const std::string& json) { return serialize::JsonConverter::FromJson<Dictionary>(json); }

// The value under the key, which may stand in an optional that is switched on. None when it is no T.
template <class T>
std::optional<T> Find(const Dictionary& project_config, std::string_view key) {
    const Value* entry = project_config.Find(key);
    if (!entry) return {};
    // Both "IsRelease": true and "IsRelease": {"enabled": true, "value": true} give true. A bare
    // text "true" gives none, as a value outside an optional is not converted.
    if (const T* value = entry->If<T>()) return *value;
    const auto* optional = entry->If<Dictionary>();
    return optional ? serialize::NullableSerializeAnyHelper::TryGetParameter<T>(*optional) : std::nullopt;
}

// A number must be a named level; a text may also be the digits of any number.
std::optional<FilterState> ToFilterState(const Value& value) {
    if (const std::string* text = value.If<std::string>()) return engine::ParseEnum<FilterState>(*text);
    const bool has_name = value.IsInteger() && !engine::EnumerationOf<FilterState>().NameOf(value.ToInt64()).empty();
    return has_name ? std::optional(FilterState(value.ToInt64())) : std::nullopt;
}

std::optional<FilterState> FindFilterState(const Dictionary& project_config) {
    constexpr std::string_view key = "LogFilterState";
    const Value* entry = project_config.Find(key);
    if (!entry) return {};
    const auto* optional = entry->If<Dictionary>();
    if (!optional) return ToFilterState(*entry);
    // The key is passed on so that an unreadable switch is logged. `Find` passes none and stays
    // silent.
    const auto value = serialize::NullableSerializeAnyHelper::TryGetParameter(*optional, key);
    return value ? ToFilterState(*value) : std::nullopt;
}

bool IsEncrypted(std::string_view url) { return engine::Lowered(url.substr(0, 8)) == "https://"; }

// One forged answer must not send all later requests over the network as plain text.
void KeepEncryption(Dictionary& from_server, const std::string& asked_url) {
    constexpr std::string_view key = "ServerUrl";
    const std::string url = Find<std::string>(from_server, key).value_or("");
    // Only a step down from https to something else is refused. When the build's own address is
    // not https, the server may name any other.
    if (url.empty() || IsEncrypted(url) || !IsEncrypted(asked_url)) return;
    engine::LogWarning("start_configuration.StartConfigurationModule",
                       "The address that the server names is ignored, as it is not https: " + url);
    // Without the key the address comes from the game's code or from the build, as if the server
    // had named none.
    from_server.Remove(key);
}

} // namespace

std::map<std::string, std::string> IProjectConfig::GetAllParametersAsStrings() const {
    std::map<std::string, std::string> texts;
    for (const auto& [key, value] : GetParametersAsDictionary()) texts[key] = runtime::ToText(value);
    return texts;
}

StartConfigurationModule::StartConfigurationModule(BuildConfig build,
                                                   std::shared_ptr<IGeneralConfigsController> general_configs,
                                                   std::shared_ptr<const BindParameters> bind_parameters,
                                                   std::shared_ptr<logging::ILogging> logger)
    : build_(std::move(build)),
      general_configs_(std::move(general_configs)),
      bind_parameters_(std::move(bind_parameters)),
      logger_(std::move(logger)) {}

std::shared_ptr<tasks::ITaskSourceState> StartConfigurationModule::Load() {
    // A failed load is kept as well, so a later call gets the same failure and does not try again.
    if (load_) return load_;
    load_ = std::make_shared<tasks::DataSource>();
    // The source is stored and started before the work begins, because `RunLoad` reports its end
    // through `load_`.
    load_->Start();
    RunLoad().Detach();
    return load_;
}

engine::Task<> StartConfigurationModule::RunLoad() {
    // The coroutine is detached, so this pointer keeps the module alive until it ends. It requires
    // that a `shared_ptr` owns the module, as `CreateModule` provides.
    const auto kept = shared_from_this();
    try {
        co_await Decide();
        load_->TaskSuccess();
    } catch (...) {
        // Nobody awaits the detached task, so an exception has to become a failed state here to
        // reach those who wait for `Load`.
        load_->TaskFail(engine::Describe(std::current_exception()));
    }
}

engine::Task<> StartConfigurationModule::Decide() {
    Tell("LocalBuildConfig\n" + serialize::EngineJsonConverter::ToJson(build_));
    Dictionary project_config = LoadFromDevice();
    // The two sources are not merged: a device file with a single key, such as {"IsRelease":
    // false}, replaces the server's whole config, and the server is not asked.
    if (project_config.empty()) project_config = co_await LoadFromServer();
    // Has to come before the move below, which takes the entries out of the local dictionary.
    external_ = ReadExternal(project_config);
    project_config_.parameters = std::move(project_config);

    // The mode is settled first because it picks the address: if a release build gets "IsRelease":
    // false and no address from outside, it uses the test address.
    module_config_.is_release = external_.is_release.value_or(build_.is_release);
    module_config_.server_url = external_.server_url.value_or(build_.GetServerUrl(module_config_.is_release));
    module_config_.log_filter_state = external_.log_filter_state;
    if (!module_config_.log_filter_state && build_.log_filter_state.HasValue())
        module_config_.log_filter_state = build_.log_filter_state.Value();
}

Dictionary StartConfigurationModule::LoadFromDevice() const {
    const std::string name = TextIfEnabled(build_.local_config_name);
    if (name.empty()) return {};
    const std::filesystem::path path = engine::files::DataFolder() / name;
    Tell("TryLoadFromDevice by path(" + path.string() + ")");
    const std::string json = io::SystemIO().ReadAllText(path, io::Encoding::Utf8).value_or("");
    Dictionary project_config = ReadDictionary(json);
    if (!project_config.empty()) Tell("ExternalConfigFromDevice\n" + json);
    // Somebody wrote the file by hand, and wants to know why it changes nothing.
    std::string error = "no JSON object";
    // Reads the text a second time just to learn the reason for the warning. A missing or empty
    // file counts as an empty object here, so it brings no warning, and neither does a plain {}.
    const auto read = json.empty() ? Dictionary() : engine::TryReadJson(json, &error);
    if (project_config.empty() && !(read && read->IsDictionary()))
        engine::LogWarning("start_configuration.StartConfigurationModule", path.string() + " is ignored: " + error);
    return project_config;
}

engine::Task<Dictionary> StartConfigurationModule::LoadFromServer() const {
    const std::string name = TextIfEnabled(build_.remote_config_name);
    if (name.empty()) co_return Dictionary();
    // The build's own mode is used, since the project config that might change it is only being
    // fetched here.
    const std::string& url = build_.GetServerUrl(build_.is_release);
    const auto config = general_configs_->GetBaseConfig(url, name);
    config->Init(TextIfEnabled(build_.project_config_path));

    // With only the second flag set, a device without a kept answer waits, and later starts don't
    // as long as one is kept. Without a wait, an answer that arrives after `GetConfig` below has
    // no part in this decision.
    if (build_.wait_load_remote_config ||
        (build_.wait_load_remote_config_only_if_non_cached && !config->IsExistRemoteCache())) {
        Tell("Start wait load remote config(" + name + ") serverUrl(" + url + ")");
        co_await config->UpdateConfigFromRemote();
        Tell("End wait load remote config(" + name + ")");
    } else {
        Tell(logging::LogBuilder()
                 .AddNode("Start load remote config in background")
                 .AddNode("RemoteConfigName", name)
                 .AddNode("serverUrl", url)
                 .ToString());
    }

    const std::optional<std::string> json = config->GetConfig();
    Tell("Config(" + name + ") is ready(" + (json ? "True" : "False") + ")");
    Tell(json ? "RemoteConfigFromServer\n" + *json : "Remote config from server not loaded");
    Dictionary project_config = ReadDictionary(json.value_or(""));
    KeepEncryption(project_config, url);
    co_return project_config;
}

StartConfigurationModule::External StartConfigurationModule::ReadExternal(const Dictionary& project_config) const {
    // The game's code is not asked either, so the build's settings decide everything.
    if (project_config.empty()) return {};
    try {
        // The game's code comes first, and the project config fills only what it leaves open.
        External external{bind_parameters_->IsRelease(project_config), bind_parameters_->GetServerUrl(project_config),
                          bind_parameters_->GetLogFilterState(project_config)};
        if (!external.is_release) external.is_release = Find<bool>(project_config, "IsRelease");
        // `server_url` always holds a text at this point, if only an empty one, so it can be read
        // unchecked. When the config has no address either, it becomes none, which lets `Decide`
        // fall back to the build.
        if (external.server_url->empty()) external.server_url = Find<std::string>(project_config, "ServerUrl");
        if (!external.log_filter_state) external.log_filter_state = FindFilterState(project_config);
        return external;
    } catch (...) {
        logging::IsException(logger_.get(), this, "CreateModuleConfigSafe").Log(std::current_exception());
        // One exception drops all three choices, even those already found, and the load goes on
        // with the build's settings.
        return {};
    }
}

void StartConfigurationModule::Publish(modules::DynamicParametersObserver& observer) const {
    using namespace modules::keys;
    // If the parameter was set to false beforehand and the build says true, false stays unless the
    // game or the project config decided.
    if (external_.is_release || !observer.IsExistParameter(is_release))
        observer.SetParameter(is_release, module_config_.is_release);
    // An empty address counts as not set, so here the text is checked and not the existence of the
    // parameter.
    if (external_.server_url || observer.GetParameter(server_url).empty())
        observer.SetParameter(server_url, module_config_.server_url);
    const auto& filter = module_config_.log_filter_state;
    // When nobody chose a level, the parameter is left as it is.
    if (filter && (external_.log_filter_state || !observer.IsExistParameter(logger_filter_state)))
        observer.SetParameter(logger_filter_state, *filter);
}

} // namespace core::start_configuration
