// How an archive is brought up to date: the check for a newer version, the download and the unpacking.
#pragma once

#include "library/remote_configs/archives/archive.h"
#include "library/remote_configs/loading/config_server.h"

namespace remote_configs {

// Asks the server for a newer version. A request that fails counts as "there is none".
class StaticFileVersionChecker final : public IRequiresUpdateChecker,
                                       public std::enable_shared_from_this<StaticFileVersionChecker> {
public:
    StaticFileVersionChecker(std::shared_ptr<Archive> archive, std::shared_ptr<IConfigServer> server)
        : archive_(std::move(archive)), server_(std::move(server)) {}
    void BeginCheck() override;

private:
    engine::Task<> Check();

    const std::shared_ptr<Archive> archive_;
    const std::shared_ptr<IConfigServer> server_;
};

class DownloadNextArchiveController final : public IUpdatingStep {
public:
    explicit DownloadNextArchiveController(std::shared_ptr<Archive> archive) : archive_(std::move(archive)) {}
    void Start() override;

private:
    engine::Routine Download(ArchiveMetadata next);

    const std::shared_ptr<Archive> archive_;
    engine::Routine download_;
};

// Unpacks the archive into the cache. Every file in it is one config, named like the file. A damaged archive leaves the
// cache as it was.
class LoadConfigsFromLocalArchive final : public IUpdatingStep {
public:
    explicit LoadConfigsFromLocalArchive(std::shared_ptr<Archive> archive) : archive_(std::move(archive)) {}
    void Start() override;

    bool IsArchiveExists() const { return is_archive_exists_; }
    // The configs that were unpacked last, in the archive's order, until somebody takes them.
    std::optional<std::vector<ConfigCopy>> loaded_config_data;

private:
    void Unpack(const std::filesystem::path& file);

    const std::shared_ptr<Archive> archive_;
    bool is_archive_exists_ = false;
};

} // namespace remote_configs
