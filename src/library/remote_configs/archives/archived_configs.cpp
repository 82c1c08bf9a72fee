/*
 * Turns the events of a content updater into the list of configs that an archive offers. After a
 * check, OnStateUpdated takes what the unpacking step has left, or, the first time, the names from
 * the cache. Get makes the other providers from the cache when they are asked for, and keeps them
 * in loaded_ until the list is set anew. Above this, ArchivedConfigsProvider holds one controller
 * for each archive name.
 */
#include "library/remote_configs/archives/archived_configs.h"

namespace remote_configs {

using core::logging::TypeLog;

// Steps run in the order they are added, so the download has to come before the unpacking. The
// unpacking step is also kept as a member, because its result is fetched from it directly.
ArchivedConfigsController::ArchivedConfigsController(std::shared_ptr<Archive> archive,
                                                     std::shared_ptr<IConfigServer> server)
    : archive_(std::move(archive)),
      unpacking_(std::make_shared<LoadConfigsFromLocalArchive>(archive_)),
      updater_(ContentUpdaterBuilder::New()
                   .OverrideFolderPath(archive_->folder)
                   .SetUpdateChecker(std::make_shared<StaticFileVersionChecker>(archive_, std::move(server)))
                   .AddUpdatingStep(std::make_shared<DownloadNextArchiveController>(archive_))
                   .AddUpdatingStep(unpacking_)
                   .Build()) {
    subscriptions_ +=
        updater_->DefinedRequiresUpdate.Subscribe(this, &ArchivedConfigsController::OnDefinedRequiresUpdate);
    subscriptions_ += updater_->StateUpdated.Subscribe(this, &ArchivedConfigsController::OnStateUpdated);
}

void ArchivedConfigsController::OnDefinedRequiresUpdate(bool requires_update) {
    const auto exists = updater_->UpdateChecker().IsExists();
    LogAt(TypeLog::Info, {}, "DefinedRequiresUpdate")
        .LogFormat("ExistsDefined={0}, exists={1}, requires update={2}", exists.has_value(), exists.value_or(false),
                   requires_update);
    // Only a definite no clears the cache. While it is unknown whether the archive exists, for
    // example offline, the configs on the device stay.
    if (exists.value_or(true)) return;
    LogAt(TypeLog::Info).LogFormat("{0} archive is not exists on server, cleared local cache!", archive_->name);
    archive_->cache.Clear();
    // The updater raises StateUpdated after this event. Configs still waiting in the step would be
    // put back by OnStateUpdated.
    unpacking_->loaded_config_data.reset();
    SetConfigNamesFromCache();
}

void ArchivedConfigsController::OnStateUpdated() {
    const auto log = LogAt(TypeLog::Info, {}, "OnStateUpdated");
    // Taking the result out of the step makes sure that a later event without a new archive
    // doesn't apply it again.
    const auto unpacked = std::exchange(unpacking_->loaded_config_data, std::nullopt);
    log.LogFormat("{0}, saved_requiresUpdate={1}, initialized from archive={2}", updater_->GetState(),
                  unpacked.has_value(), unpacking_->IsArchiveExists());
    // With nothing unpacked and the names already known, the list and the providers stay as they
    // are.
    if (unpacked) {
        SetConfigsFromFinishStep(*unpacked);
    } else if (!has_names_) {
        log.LogFormat("{0} try loading configs from local cache", archive_->name);
        SetConfigNamesFromCache();
    }
    has_names_ = true;
    Updated.Raise();
}

void ArchivedConfigsController::SetConfigsFromFinishStep(const std::vector<ConfigCopy>& unpacked) {
    // Providers that were handed out live on with their holders; a new Get returns the new ones.
    const int names_before = int(std::exchange(names_, {}).size()),
              loaded_before = int(std::exchange(loaded_, {}).size());
    for (const ConfigCopy& copy : unpacked) {
        names_.push_back(copy.info.name);
        loaded_[copy.info.name] = std::make_shared<ConfigProvider>(copy);
    }
    LogAt(TypeLog::Info, {}, "SetConfigsFromFinishStep")
        .LogFormat("prevCount={0}, prevLoaded={1}, currentCount={2}, currentLoaded={3}", names_before, loaded_before,
                   int(names_.size()), int(loaded_.size()));
}

void ArchivedConfigsController::SetConfigNamesFromCache() {
    const int names_before = int(std::exchange(names_, archive_->cache.ConfigNames()).size());
    LogAt(TypeLog::Info, {}, "SetConfigNamesFromCache")
        .LogFormat("prevCount={0}, prevLoaded={1}, currentCount={2}, currentLoaded=0", names_before,
                   int(loaded_.size()), int(names_.size()));
    // Cleared after the log line, which still reports the old count.
    loaded_.clear();
}

std::shared_ptr<IConfigProvider> ArchivedConfigsController::Get(const std::string& name) {
    if (const auto known = loaded_.find(name); known != loaded_.end()) return known->second;
    // Asked before the load, so that the answer doesn't depend on what a failed load does to the
    // cache.
    const bool is_listed = std::ranges::count(archive_->cache.ConfigNames(), name) > 0;
    const auto entry = archive_->cache.LoadConfig(name, ConfigsCacheFacade::LoadTime::Leave);
    if (!entry) {
        LogAt(TypeLog::Warning)
            .LogFormat("ArchivedConfigsCacheFacade: error on loading config={0}, err=it is not in the cache", name);
        // A listed config that can't be read means that the cache is damaged. Without a current version, the next check
        // brings the archive again.
        if (is_listed) archive_->Remove(Archive::Version::Current);
        return nullptr;
    }
    return loaded_[name] = std::make_shared<ConfigProvider>(
               CreateFromRawData(entry->metadata, entry->record.config, ConfigLoadType::FromServerCache));
}

IArchivedConfigs& ArchivedConfigsProvider::Get(const std::string& archive_name) {
    // A new name first gets a null entry, which is filled below; if the constructor throws, the
    // next call tries again. No entry is ever removed, so the reference holds as long as this
    // provider.
    auto& archive = archives_[archive_name];
    if (!archive)
        archive = std::make_unique<IArchivedConfigs>(std::make_shared<Archive>(archive_name, parameters_), server_);
    return *archive;
}

} // namespace remote_configs
