// One archive of configs on the device: its folders, which version it has, and the configs that were unpacked from it.
#pragma once

#include "library/remote_configs/archives/content_updater.h"
#include "library/remote_configs/loading/cache.h"
#include "library/remote_configs/parameters.h"

namespace remote_configs {

struct ArchiveMetadata {
    std::uint32_t saved_time = 0;
    std::string app_version, name;
    std::string file; // the URL of the ZIP file
    std::string hash;

    std::string ToString() const;
    static void Describe(auto& type) {
        type.Field("savedTime", &ArchiveMetadata::saved_time);
        type.Field("appVersion", &ArchiveMetadata::app_version);
        type.Field("name", &ArchiveMetadata::name);
        type.Field("file", &ArchiveMetadata::file);
        type.Field("hash", &ArchiveMetadata::hash);
    }
};

class Archive {
public:
    Archive(std::string name, std::shared_ptr<const GeneralConfigParameters> parameters);

    // `Current` is the version whose configs are in the cache, `Next` the one that the server has offered last.
    enum class Version { Current, Next };
    std::optional<ArchiveMetadata> Load(Version version);
    void Save(Version version, const ArchiveMetadata& metadata);
    void Remove(Version version);

    // Where the ZIP file lies between its download and its unpacking.
    std::filesystem::path PathOf(const ArchiveMetadata& metadata) const;

    const std::string name;
    const std::shared_ptr<const GeneralConfigParameters> parameters;
    const std::filesystem::path folder;
    const ContentUpdaterParameters paths;

private:
    std::string KeyOf(Version version) const;

    const std::shared_ptr<core::io::IDataStorage> storage_;
    core::io::PersistentSaveData<std::string, ArchiveMetadata> versions_;

public:
    ConfigsCacheFacade cache;
};

} // namespace remote_configs
