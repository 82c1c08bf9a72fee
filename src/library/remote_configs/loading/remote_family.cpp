/*
 * Loads the configs of one family from the server and falls back on the cached copies.
 * `FromServerOrCache` waits on the batcher, which calls `Request`; the answer comes back through
 * `HandleAnswer`, and for static configs through `Download` as well, to the batcher's `Complete`.
 * The result then decides whether a new copy is saved or the cached one is used. A copy that is
 * replaced is held in memory, so that `TakeBack` can restore it. The coroutines keep the family
 * alive through `shared_from_this`, so a shared pointer must own it.
 */
#include "library/remote_configs/loading/remote_family.h"

#include "engine/base/text.h"
#include "library/core/io/hash_utils.h"

namespace remote_configs {
namespace {

using core::logging::TypeLog;
using core::serialize::EngineJsonConverter;

constexpr std::size_t configs_per_request = 10, static_configs_per_request = 100;
// The server could not tell the player's A/B tests, and answers as if there were none.
constexpr int ab_test_error_code = 101;

struct ConfigsResponseModel {
    std::string type;
    // An answer that lacks this field must not pass for a success, which is 0.
    int rc = -1;
    std::vector<RemoteConfigModel> configs, files;

    static void Describe(auto& type) {
        type.Field("type", &ConfigsResponseModel::type);
        type.Field("rc", &ConfigsResponseModel::rc);
        type.Field("configs", &ConfigsResponseModel::configs);
        type.Field("files", &ConfigsResponseModel::files);
    }
};

// This text is also part of the cache's prefix, so changing it would leave the stored copies out
// of reach.
std::string NameOf(TypeConfig type) { return engine::Lowered(engine::ToText(type)); }

// Text that parses to null counts as unreadable too.
bool IsReadable(const std::string& config) { return !core::serialize::JsonConverter::FromJson(config).IsNull(); }

// `nullopt` unless the answer says which configs have changed: an error that lists none must not confirm the cached
// copies.
std::optional<ConfigsResponseModel> ReadValid(TypeConfig family, const std::string& text) {
    auto model = EngineJsonConverter::TryFromJson<ConfigsResponseModel>(text);
    // The A/B test code is accepted for the dynamic family alone, which in turn needs no `type`.
    // With code 101 a static answer is not valid.
    const bool is_valid = model && (family == TypeConfig::Dynamic ? model->rc == 0 || model->rc == ab_test_error_code
                                                                  : model->rc == 0 && !model->type.empty());
    LogAt(TypeLog::Trace, "OnResponseHandled").LogFormat("response status is ({0})", is_valid ? "valid" : "not valid");
    return is_valid ? model : std::nullopt;
}

} // namespace

// The version and the delay are asked for at each use, not fixed here. Static requests may be
// larger, as their answers name files to download instead of carrying the texts.
RemoteFamily::RemoteFamily(TypeConfig type, std::shared_ptr<const GeneralConfigParameters> parameters,
                           std::shared_ptr<core::io::IDataStorage> storage, std::shared_ptr<IConfigServer> server)
    : type_(type),
      parameters_(std::move(parameters)),
      server_(std::move(server)),
      cache_(std::move(storage), "KGC::" + NameOf(type),
             [this] { return parameters_->GetAppVersionForCacheValidation(); }),
      batcher_([this](const Batch& batch) { Request(batch); }, [this] { return parameters_->sending_delay_in_ms; },
               type == TypeConfig::Static ? static_configs_per_request : configs_per_request) {}

// A failed request doesn't reach the caller as an exception: it leads to the cache, and an empty
// copy is returned when that has nothing valid. The name is taken by value because the coroutine
// outlives the call.
engine::Task<ConfigCopy> RemoteFamily::FromServerOrCache(std::string name) {
    const auto kept = shared_from_this();
    const auto log = [](TypeLog level) { return LogAt(level, "LoadAsync"); };
    if (name.empty()) {
        log(TypeLog::Error).Log("Config name is null or empty");
        co_return ConfigCopy();
    }
    log(TypeLog::Info).LogFormat("Start load config({0})", name);
    // Stays empty when the request throws, which below means an unconfirmed look into the cache.
    ConfigResult answer;
    try {
        // The hash is also sent for a copy that is not valid under this version: when the server confirms it, the copy
        // becomes valid again.
        const auto metadata = cache_.FindMetaData(name);
        // Only the name, hash and length of the metadata are sent. Without metadata the hash is
        // empty, so there is no copy for the server to compare with.
        answer = co_await batcher_.Load(metadata ? ConfigRequestData(*metadata) : ConfigRequestData{name});
    } catch (...) {
        log(TypeLog::Exception)
            .LogFormat("Exception from FromCacheIfErrorLoadStrategy(ConfigRequestData,RemoteConfigModel): {0}",
                       std::current_exception());
    }
    try {
        log(TypeLog::Info).LogFormat(answer.result ? "Load new config({0})" : "Load from cache for config({0})", name);
        co_return answer.result ? CreateNewAndSaveToCache(*answer.result)
                                : CreateFromCache(name, answer.set_cache_valid ? Confirmed::Yes : Confirmed::No);
    } catch (const std::exception& error) {
        log(TypeLog::Warning).LogFormat("Config({0}) loading error: {1}", name, error);
        co_return ConfigCopy();
    }
}

// --- requests and their answers ---

void RemoteFamily::Request(const Batch& batch) {
    List configs;
    for (const ConfigRequestData& config : batch) {
        configs.push_back(engine::ToValue(config));
        if (type_ == TypeConfig::Static) configs.back().Entries().Remove("length");
    }
    const auto request = server_->GetConfigs(type_, std::move(configs));
    // When the request could not even be sent, this throws, and the batcher reports it.
    if (request.IsDone()) request.Result();
    HandleAnswer(batch, request).Detach();
}

// Both parameters are values, since the batch that `Request` was given is gone by the time the
// answer comes.
engine::Task<> RemoteFamily::HandleAnswer(Batch batch, engine::Task<IConfigServer::Answer> request) {
    const auto kept = shared_from_this();
    const IConfigServer::Answer answer = co_await request;
    // Told before the text is examined, so listeners also hear of answers that turn out not to be
    // valid.
    TellStatus(answer.status);
    core::logging::LogBuilder(LogAt(TypeLog::Trace, "OnResponseHandled"))
        .AddNode("Url", answer.status.url)
        .AddNode("ResponseCode", answer.status.network_response_code)
        .AddNode("ErrorMessage", answer.status.error)
        .AddNewLine()
        .AddNode(answer.text)
        .Build();
    const auto response = ReadValid(type_, answer.text);
    if (!response) {
        // An empty result neither replaces nor confirms a copy, so the callers get what is still
        // valid in the cache.
        for (const ConfigRequestData& config : batch) batcher_.Complete(config, {});
        co_return;
    }

    const auto log = [](TypeLog level) { return LogAt(level, "GetConfigResults"); };
    const auto& listed = type_ == TypeConfig::Static ? response->files : response->configs;
    for (const RemoteConfigModel& model : listed)
        if (type_ != TypeConfig::Static && !model.hash.empty() &&
            !std::ranges::count(batch, model.name, &ConfigRequestData::name))
            log(TypeLog::Error).LogFormat("Config({0}) exist in response, not exist in request", model.name);

    // Goes through the batch and not through the answer, so that no waiting task is forgotten and
    // entries nobody asked for are ignored.
    for (const ConfigRequestData& config : batch) {
        const auto model = std::ranges::find(listed, config.name, &RemoteConfigModel::name);
        if (model == listed.end()) {
            // A config that the answer leaves out is unchanged: if a and b were asked for and only
            // a is listed, the cached b is confirmed.
            batcher_.Complete(config, {.set_cache_valid = true});
        } else if (model->hash.empty()) {
            log(TypeLog::Trace).LogFormat("Config({0}) is not valid (hash is null)", model->name);
            // The model is passed on without its hash, which makes `CreateNewAndSaveToCache`
            // remove the cached copy.
            batcher_.Complete(config, {*model});
        } else if (type_ == TypeConfig::Static) {
            // `Download` completes this entry later, so the rest of the batch doesn't wait for the
            // file.
            Download(config, *model).Detach();
        } else if (!IsReadable(model->config)) {
            log(TypeLog::Error).LogFormat("Config({0}) in response can't be read", model->name);
            batcher_.Complete(config, {});
        } else {
            // With code 101 the server's config may ignore a running test, so the cached copy has
            // a say first.
            batcher_.Complete(config, response->rc == ab_test_error_code ? CheckAbTest(*model) : ConfigResult{*model});
        }
    }
}

// A player who takes part in an A/B test keeps the config of that test.
ConfigResult RemoteFamily::CheckAbTest(const RemoteConfigModel& model) {
    // Must look at the cache before the new config is saved over it, as the tests are known from
    // the cached record.
    const auto cached = cache_.IsValidCache(model.name) ? cache_.LoadConfig(model.name) : std::nullopt;
    // Without a valid copy the new config is not used either, and the caller ends up with an empty
    // copy.
    if (!cached) return {};
    if (cached->record.ab_tests.empty()) return {model};
    LogAt(TypeLog::Trace, "CheckAbTest").LogFormat("Config({0}) is exist in ab-tests!", model.name);
    return {.set_cache_valid = true};
}

engine::Task<> RemoteFamily::Download(ConfigRequestData config, RemoteConfigModel file) {
    const auto kept = shared_from_this();
    IConfigServer::Answer answer;
    try {
        answer = co_await server_->Download(file.file);
    } catch (const std::exception& error) {
        // Turned into an error answer, so that the status is still told and the waiting task still
        // ends.
        answer = {.status = {.url = file.file, .error = error.what()}, .is_error = true};
    }
    // Stays empty unless usable text arrives, which sends the caller to the cache.
    ConfigResult result;
    if (!answer.is_error && !answer.text.empty()) {
        // This hash, not the announced one, is stored with the text. If h1 was announced and
        // readable JSON with the hash h2 came, the copy is kept under h2, and the next request
        // sends h2. Text whose hash matches is accepted without being parsed.
        const std::string hash = core::io::ComputeMD5Hash(answer.text);
        if (hash != file.hash)
            LogAt(TypeLog::Warning, "OnResponseHandled")
                .LogFormat("Config hashes not equals: local calculated={0}, fromServer={1}", hash, file.hash);
        LogAt(TypeLog::Trace, "OnResponseHandled")
            .LogFormat("End Load file for config({0}) hash=({1}) result:\n{2}", file.name, hash, answer.text);
        // The text is neither the announced file nor JSON. It may be the sign-in page of a hotel's network, or half a
        // file.
        const bool is_damaged = hash != file.hash && !IsReadable(answer.text);
        // The length stays 0, which does no harm as static requests leave it out.
        if (!is_damaged) result.result = RemoteConfigModel{{file.name, hash}, {{answer.text}}};
    }
    TellStatus(answer.status);
    batcher_.Complete(config, std::move(result));
}

void RemoteFamily::TellStatus(LoadStatusArgs status) {
    status.type = NameOf(type_);
    Answered.RaiseSafely(status);
}

// --- copies ---

ConfigCopy RemoteFamily::CreateNewAndSaveToCache(const RemoteConfigModel& model) {
    LogAt(TypeLog::Trace, "CreateNewAndSaveToCache")
        .LogFormat("model(name({0}) hash({1}) label=({2})) ValidConfig({3})", model.name, model.hash, model.label,
                   !model.hash.empty());
    if (model.hash.empty()) {
        cache_.RemoveConfig(model.name);
        return {};
    }
    // The model is split here: name, hash and length go into the metadata, config, label and tests
    // into the record.
    const ConfigsCacheFacade::Entry entry{FileMetadata::Create(model, parameters_->GetAppVersion()), model};
    // Must come before the save, which overwrites the old copy. The metadata is checked first
    // because `LoadConfig` would log a warning for a config that is simply new. An empty entry is
    // kept too: it tells `TakeBack` that there was nothing before. Only the latest displaced copy
    // of a name is held.
    displaced_[model.name] = cache_.FindMetaData(model.name)
                                 ? cache_.LoadConfig(model.name, ConfigsCacheFacade::LoadTime::Leave)
                                 : std::nullopt;
    SaveToCache(entry);
    return CopyOf(entry, ConfigLoadType::FromServer);
}

void RemoteFamily::SaveToCache(const ConfigsCacheFacade::Entry& entry) {
    // A/B tests are stored for the dynamic family alone; the others keep just the config and its
    // label.
    cache_.SaveConfig(entry.metadata, type_ == TypeConfig::Dynamic
                                          ? EngineJsonConverter::ToJson(entry.record)
                                          : EngineJsonConverter::ToJson<ConfigSerializableData>(entry.record));
}

ConfigCopy RemoteFamily::TakeBack(const std::string& name) {
    // Taking the entry out means that a second call for the same name returns an empty copy and
    // leaves the cache as it is.
    const auto displaced = displaced_.extract(name);
    if (!displaced) return {};
    // When the new copy displaced nothing, undoing it means removing it.
    displaced.mapped() ? SaveToCache(*displaced.mapped()) : cache_.RemoveConfig(name);
    return FromCache(name);
}

ConfigCopy RemoteFamily::CreateFromCache(const std::string& name, Confirmed confirmed) {
    const bool is_confirmed = confirmed == Confirmed::Yes;
    // The confirmation must be noted before validity is checked. A copy confirmed under 1.0 is not
    // valid when 1.1 is required; if the server confirms it now, 1.1 is noted and the copy can be
    // used.
    if (is_confirmed) cache_.SetValidCache(name);
    const bool is_valid = cache_.IsValidCache(name);
    if (const auto log = LogAt(TypeLog::Trace, "CreateFromCache"))
        log.LogFormat("MetaData({0}) setValidationCache({1}) IsValidConfig({2})", cache_.FindMetaData(name),
                      is_confirmed, is_valid);
    const auto entry = is_valid ? cache_.LoadConfig(name) : std::nullopt;
    if (!entry) return {};
    // A copy that the server has just confirmed is as good as a new one, and is reported as coming
    // from the server.
    return CopyOf(*entry, is_confirmed ? ConfigLoadType::FromServer : ConfigLoadType::FromServerCache);
}

// Builds a copy straight from a model and leaves the cache untouched. A model without a hash is
// accepted here, and its hash and length are computed from the text.
ConfigCopy RemoteFamily::CreateFromModel(const RemoteConfigModel& model) const {
    const std::string version = parameters_->GetAppVersion();
    ConfigCopy copy = CreateFromRawData(model.hash.empty() ? FileMetadata::Create(model.name, model.config, version)
                                                           : FileMetadata::Create(model, version),
                                        model.config, ConfigLoadType::FromServer);
    if (type_ == TypeConfig::Dynamic) copy.info.all_info[ConfigInfo::label_key] = "";
    return copy;
}

// Used for new and cached entries alike, so both carry the same extra information: a label unless
// the family is static, and the tests if it is dynamic.
ConfigCopy RemoteFamily::CopyOf(const ConfigsCacheFacade::Entry& entry, ConfigLoadType from) const {
    ConfigCopy copy = CreateFromRawData(entry.metadata, entry.record.config, from);
    if (type_ != TypeConfig::Static) copy.info.all_info[ConfigInfo::label_key] = entry.record.label;
    if (type_ == TypeConfig::Dynamic)
        copy.info.all_info[ConfigInfo::ab_tests_key] = engine::ToValue(entry.record.ab_tests);
    return copy;
}

} // namespace remote_configs
