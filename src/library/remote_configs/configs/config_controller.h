// Keeps the packaged and the server's copy of one config, and shows them to its readers as one.
//
// What readers have seen once stays as it is for the rest of the run, unless `SetUpdateConfigInMemory` says otherwise:
// give the local copy first, then load, and only then read.
#pragma once

#include "library/remote_configs/configs/config_provider.h"
#include "library/remote_configs/configs/configs_info.h"

namespace remote_configs {

class RemoteFamily;

class ConfigController : public std::enable_shared_from_this<ConfigController> {
public:
    // Without a family it has a local copy only.
    ConfigController(std::string name, std::shared_ptr<RemoteFamily> family, engine::assets::Assets* assets)
        : name_(std::move(name)), family_(std::move(family)), assets_(assets) {}

    const std::string& Name() const { return name_; }
    // Sets the local copy and begins to load as the record says. Does nothing once the config is ready.
    void Init(const ConfigsInfo& info);

    // --- reading ---
    // Merges first, if it may.
    std::shared_ptr<IConfigProvider> GetConfig();
    // Does not merge.
    bool IsReady() const { return provider_->IsReady(); }
    void UpdateConfig();

    // Counts from the next merge on.
    void SetMergeType(MergeType type);
    // Copies that come later replace what readers see.
    void SetUpdateConfigInMemory(bool is_on) { update_in_memory_ = is_on; }
    // Merges whenever a copy changes, instead of at the next read.
    void SetAutoUpdateConfig(bool is_on) { auto_update_ = is_on; }

    // --- the local copy ---
    bool IsExistLocalData() const { return bool(local_); }
    // One that does not exist changes nothing.
    void SetLocalData(const ConfigDataProvider::Pointer& data);
    void ClearLocalData();

    // --- the server's copy ---
    // Ends with an answer or without hope of one. Whoever asks meanwhile waits for the same request.
    engine::Task<std::shared_ptr<IConfigProvider>> UpdateConfigFromRemote();
    bool IsExistRemoteCache() const;
    void ClearRemoteCache();
    // The server's copy has proved of no use. Readers see the one that the server sent before it, which the cache gets
    // back, or else the local copy. False when they see no copy of the server's.
    bool RejectRemote();

private:
    engine::Task<std::shared_ptr<IConfigProvider>> Load();
    void Merge();
    void TryLoadFromCache();
    void Replace(ConfigCopy& copy, ConfigCopy newer);

    const std::string name_;
    const std::shared_ptr<RemoteFamily> family_;
    engine::assets::Assets* const assets_;
    const std::shared_ptr<ConfigProvider> provider_ = std::make_shared<ConfigProvider>();
    engine::Task<std::shared_ptr<IConfigProvider>> loading_{provider_};

    ConfigCopy local_, remote_;
    MergeType merge_type_ = MergeType::Default;
    // The provider does not show the present copies.
    bool is_dirty_ = true;
    // The cache may still hold the copy that was of no use.
    bool is_rejected_ = false;
    bool update_in_memory_ = false, auto_update_ = false;
};

} // namespace remote_configs
