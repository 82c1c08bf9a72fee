// The last copies that the server sent of one family, on the device.
#pragma once

#include "library/core/io/persistent_save_data.h"
#include "library/remote_configs/configs/config_provider.h"
#include "library/remote_configs/loading/records.h"

namespace remote_configs {

class ConfigsCacheFacade {
public:
    // Tells under which version of the game a copy must have been confirmed to be valid; `nullopt` when any will do.
    using AppVersion = std::function<std::optional<std::string>()>;
    // Several caches share a storage under different prefixes.
    ConfigsCacheFacade(std::shared_ptr<core::io::IDataStorage> storage, const std::string& prefix, AppVersion version);

    std::vector<std::string> ConfigNames();
    // Also finds the metadata of a copy that is not valid.
    std::optional<FileMetadata> FindMetaData(const std::string& name);
    bool IsValidCache(const std::string& name);
    // Notes that the server has confirmed the cached copy.
    void SetValidCache(const std::string& name);

    void SaveConfig(FileMetadata metadata, const std::string& record_json);
    struct Entry {
        FileMetadata metadata;
        DynamicConfigSerializableData record;
    };
    enum class LoadTime { Note, Leave };
    // A damaged copy is removed, so that the server is no longer told that the device has it.
    std::optional<Entry> LoadConfig(const std::string& name, LoadTime load_time = LoadTime::Note);

    void RemoveConfig(const std::string& name);
    engine::Event<const std::string&> OnRemoveConfig;
    void Clear();

private:
    void SetMetadata(const FileMetadata& metadata);
    std::optional<DynamicConfigSerializableData> LoadData(const FileMetadata& metadata);

    const std::shared_ptr<core::io::IDataStorage> storage_;
    const AppVersion app_version_;
    core::io::PersistentSaveData<std::string, FileMetadata> metadata_;
    core::io::PersistentSaveData<std::string, std::string> records_;
};

ConfigCopy CreateFromRawData(const FileMetadata& metadata, std::string config, ConfigLoadType type);

} // namespace remote_configs
