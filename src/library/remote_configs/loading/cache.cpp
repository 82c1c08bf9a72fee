/*
 * Keeps copies of configs in two stores over one storage, metadata and records, both keyed by the
 * name of the config. Saving puts a digest of the record into the metadata, and loading compares
 * the two, so that halves which don't belong together are rejected. Loading doesn't ask whether a
 * copy is valid for the current version of the game; callers that care must call `IsValidCache`
 * first.
 */
#include "library/remote_configs/loading/cache.h"

#include "engine/base/text.h"
#include "library/core/io/hash_utils.h"
#include "library/remote_configs/parameters.h"

namespace remote_configs {

using core::logging::TypeLog;

static std::string DigestOf(std::string_view record) { return core::io::HexDigest(core::io::Digest::Md5, record); }

ConfigsCacheFacade::ConfigsCacheFacade(std::shared_ptr<core::io::IDataStorage> storage, const std::string& prefix,
                                       AppVersion version)
    : storage_(std::move(storage)),
      app_version_(std::move(version)),
      metadata_(*storage_, prefix + "_metadata::"),
      records_(*storage_, prefix + "_configs::") {}

// The names come from the records, so a name in this list may still lack usable metadata.
std::vector<std::string> ConfigsCacheFacade::ConfigNames() { return records_.Keys(); }

std::optional<FileMetadata> ConfigsCacheFacade::FindMetaData(const std::string& name) {
    if (!metadata_.ExistKey(name)) return std::nullopt;
    FileMetadata metadata = metadata_.GetValue(name);
    // Metadata that carries another name than its key counts as absent.
    return metadata.name == name ? std::optional(std::move(metadata)) : std::nullopt;
}

bool ConfigsCacheFacade::IsValidCache(const std::string& name) {
    const auto metadata = FindMetaData(name);
    if (!metadata || metadata->hash.empty()) return false;
    const auto version = app_version_();
    // Without a version to compare with, a hash is enough.
    return !version || engine::EqualIgnoringCase(metadata->last_app_version_when_hash_compared, *version);
}

void ConfigsCacheFacade::SetValidCache(const std::string& name) {
    auto metadata = FindMetaData(name);
    const auto version = app_version_();
    if (!metadata || metadata->hash.empty() || !version) return;
    // Writes to the storage only when the version differs from the noted one, so repeated
    // confirmations under one version cost nothing.
    if (std::exchange(metadata->last_app_version_when_hash_compared, *version) != *version) SetMetadata(*metadata);
}

void ConfigsCacheFacade::SetMetadata(const FileMetadata& metadata) {
    LogAt(TypeLog::Trace).LogFormat("metadata (hash={0}) updated for ({1})", metadata.hash, metadata.name);
    metadata_.Add(metadata.name, metadata);
    metadata_.Save();
}

void ConfigsCacheFacade::SaveConfig(FileMetadata metadata, const std::string& record_json) {
    // The digest must be taken from the very text that is stored below, as `LoadData` computes it
    // again from the stored text.
    metadata.record_digest = DigestOf(record_json);
    // If the program ends between the two saves, the new digest meets the old record, and
    // `LoadData` refuses it.
    SetMetadata(metadata);
    records_.Add(metadata.name, record_json);
    records_.Save();
}

std::optional<DynamicConfigSerializableData> ConfigsCacheFacade::LoadData(const FileMetadata& metadata) {
    const std::string json = records_.GetValue(metadata.name, "");
    if (json.empty()) return std::nullopt;
    try {
        // Metadata without a digest is accepted unchecked.
        if (!metadata.record_digest.empty() && metadata.record_digest != DigestOf(json))
            throw engine::FormatError("it is not the record that was saved");
        return engine::FromValue<DynamicConfigSerializableData>(engine::ReadJson(json));
    } catch (const std::exception& error) {
        LogAt(TypeLog::Warning).LogFormat("Config({0}) not load from cache. Error={1}", metadata.name, error);
        return std::nullopt;
    }
}

std::optional<ConfigsCacheFacade::Entry> ConfigsCacheFacade::LoadConfig(const std::string& name, LoadTime load_time) {
    auto metadata = FindMetaData(name);
    if (!metadata) {
        LogAt(TypeLog::Warning).LogFormat("Config ({0}) metadata not loaded properly from storage!", name);
        return std::nullopt;
    }
    auto record = LoadData(*metadata);
    if (!record) {
        LogAt(TypeLog::Warning).LogFormat("Config ({0}) data not loaded properly from storage!", name);
        // Also raises `OnRemoveConfig`, so a mere attempt to load can notify listeners.
        RemoveConfig(name);
        return std::nullopt;
    }
    // The returned entry carries the new time in either mode; `Leave` just keeps it out of the
    // storage.
    metadata->last_loaded_time = SecondsFromUnixEra();
    if (load_time == LoadTime::Note) SetMetadata(*metadata);
    LogAt(TypeLog::Info)
        .LogFormat("Config {0} success loaded from storage, savingTime = {1}", name, metadata->saved_time);
    return Entry{std::move(*metadata), std::move(*record)};
}

void ConfigsCacheFacade::RemoveConfig(const std::string& name) {
    metadata_.Remove(name);
    records_.Remove(name);
    // Raised after both parts are removed, and also when there was nothing to remove.
    OnRemoveConfig.Raise(name);
}

// Unlike `RemoveConfig`, this raises no event for the configs that go.
void ConfigsCacheFacade::Clear() {
    const auto all = [](const std::string&) { return true; };
    metadata_.RemoveAll(all);
    records_.RemoveAll(all);
}

// Sets only the load time as extra information; a label or A/B tests are for the caller to add.
ConfigCopy CreateFromRawData(const FileMetadata& metadata, std::string config, ConfigLoadType type) {
    return {{type, metadata.name, {{ConfigInfo::last_load_time_key, metadata.last_loaded_time}}},
            ConfigDataProvider::FromText(std::move(config))};
}

} // namespace remote_configs
