// What is sent to the server about a config, what comes back, and what is kept on the device.
#pragma once

#include "engine/data/type.h"

namespace remote_configs {

// A config that the server is asked for, with the hash of the copy that the device has, so that the server sends only
// what has changed.
struct ConfigRequestData {
    std::string name, hash;
    int length = 0;

    bool operator==(const ConfigRequestData&) const = default;
    static void Describe(auto& type) {
        type.Field("name", &ConfigRequestData::name);
        type.Field("hash", &ConfigRequestData::hash);
        type.Field("length", &ConfigRequestData::length);
    }
};

struct AbTestModel {
    std::string segment, name;

    std::string ToString() const { return "AbTestModel: name=(" + name + "), segment=(" + segment + ")"; }
    static void Describe(auto& type) {
        type.Field("segment", &AbTestModel::segment);
        type.Field("name", &AbTestModel::name);
    }
};

struct ConfigSerializableData {
    std::string config; // JSON
    std::string label;

    static void Describe(auto& type) {
        type.Field("config", &ConfigSerializableData::config);
        type.Field("label", &ConfigSerializableData::label);
    }
};
struct DynamicConfigSerializableData : ConfigSerializableData {
    std::vector<AbTestModel> ab_tests;

    static void Describe(auto& type) {
        type.template Base<ConfigSerializableData>();
        type.Field("ab_tests", &DynamicConfigSerializableData::ab_tests);
    }
};

// One entry of an answer, of any family. Without a hash it says that the server has no such config.
struct RemoteConfigModel : ConfigRequestData, DynamicConfigSerializableData {
    // Where a static config is to be downloaded.
    std::string file;

    static void Describe(auto& type) {
        type.template Base<ConfigRequestData>();
        type.template Base<DynamicConfigSerializableData>();
        type.Field("file", &RemoteConfigModel::file);
    }
};

// The result of asking the server for one config. When neither field is set, the server could not be asked.
struct ConfigResult {
    std::optional<RemoteConfigModel> result;
    // The server has nothing newer than the device.
    bool set_cache_valid = false;
};

struct FileMetadata : ConfigRequestData {
    std::uint32_t saved_time = 0, last_loaded_time = 0;
    std::string app_version, last_app_version_when_hash_compared;
    // The digest of the cached record, which lies in another file: a program that is killed may have written only one
    // of the two files.
    std::string record_digest;

    // Metadata of a copy that came just now, under this version of the game.
    static FileMetadata Create(const ConfigRequestData& config, const std::string& app_version);
    // Metadata of a copy that came without a hash, which is computed from its text.
    static FileMetadata Create(const std::string& name, const std::string& config, const std::string& app_version);

    std::string ToString() const;
    static void Describe(auto& type) {
        type.template Base<ConfigRequestData>();
        type.Field("savedTime", &FileMetadata::saved_time);
        type.Field("lastLoadedTime", &FileMetadata::last_loaded_time);
        type.Field("appVersion", &FileMetadata::app_version);
        type.Field("lastAppVersionWhenHashCompared", &FileMetadata::last_app_version_when_hash_compared);
        type.Field("recordDigest", &FileMetadata::record_digest);
    }
};

} // namespace remote_configs
