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
    // Without a family the config has a local copy only.
    ConfigController(std::string name, std::shared_ptr<RemoteFamily> family, engine::assets::Assets* assets)
        : name_(std::move(name)), family_(std::move(family)), assets_(assets) {}

    const std::string& Name() const { return name_; }
    // Sets the local copy and begins to load as the record says. Does nothing once the config is ready.
    void Init(const ConfigsInfo& info);

    // --- reading ---
    // Merges the copies first, unless readers have already seen the config and it must stay as it is.
    std::shared_ptr<IConfigProvider> GetConfig();
    // Whether readers see any copy. Does not merge the copies first.
    bool IsReady() const { return provider_->IsReady(); }
    void UpdateConfig();

    // The new rule takes effect with the next merge.
    void SetMergeType(MergeType type);
    // Whether copies that come later replace what readers have already seen.
    void SetUpdateConfigInMemory(bool is_on) { update_in_memory_ = is_on; }
    // Whether the copies are merged as soon as one of them changes, instead of at the next read.
    void SetAutoUpdateConfig(bool is_on) { auto_update_ = is_on; }

    // --- the local copy ---
    bool IsExistLocalData() const { return bool(local_); }
    // Data without any content is ignored.
    void SetLocalData(const ConfigDataProvider::Pointer& data);
    void ClearLocalData();

    // --- the server's copy ---
    // Asks the server. The task ends when the answer has come or the request has failed; calls made meanwhile share the
    // same request.
    engine::Task<std::shared_ptr<IConfigProvider>> UpdateConfigFromRemote();
    bool IsExistRemoteCache() const;
    void ClearRemoteCache();
    // To be called when the server's copy proves unusable. Readers then see the copy that the server had sent before
    // it, which is also put back into the cache, or else the local copy. False, and no change, when readers see no copy
    // of the server's.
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
    // Whether a copy has changed since the last merge.
    bool is_dirty_ = true;
    // Set by `RejectRemote`. The cache is no longer read then, as it may still hold the rejected copy.
    bool is_rejected_ = false;
    bool update_in_memory_ = false, auto_update_ = false;
};

} // namespace remote_configs
