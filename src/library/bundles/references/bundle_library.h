// What references ask of the bundle library, and where they find it. Its host keeps it alive; once it is gone, or
// before it is built, references load nothing and say so.
#pragma once

#include "engine/data/type.h"
#include "library/core/tasks/operations.h"

namespace bundles::references {

// Bundles are known by their GUIDs; to ask for one by its name is refused.
NAMED_ENUM(TypeId, std::int32_t, Guid, Name)
struct BundleOptions {
    std::string id;
    TypeId id_type = TypeId::Guid;
    bool include_dependencies = false;
    // Unloading the bundle also kills the assets that were loaded from it.
    bool unload_loaded = false;
    // Only carried for whoever reads these options: the library always unloads at once.
    bool async_op = false;
    // Even a bundle that is already downloaded waits until the server has sent its addresses.
    bool load_from_cache_only_after_fetch = false;
    // Bundles with the same name here are downloaded one after the other.
    std::string queue_id;
    // The caller can wait for a connection, however long that takes.
    bool load_background = false;
    // The number of tries for the download, and its time-out in seconds; 0 takes the setting of the library.
    std::int32_t count_attempt = 0, timeout = 0;

    // Puts the converter's answer in the place of `id`, unless there is none.
    void ChangeGuid(const std::function<std::optional<std::string>(const std::string&)>& converter);

    // These options as JSON, after a name. For log lines.
    std::string ToString() const;
    static void Describe(auto& type) {
        type.Field("id", &BundleOptions::id);
        type.Field("id_type", &BundleOptions::id_type);
        type.Field("include_dependencies", &BundleOptions::include_dependencies);
        type.Field("unload_loaded", &BundleOptions::unload_loaded);
        type.Field("async_op", &BundleOptions::async_op);
        type.Field("load_from_cache_only_after_fetch", &BundleOptions::load_from_cache_only_after_fetch);
        type.Field("queue_id", &BundleOptions::queue_id);
        type.Field("load_background", &BundleOptions::load_background);
        type.Field("count_attempt", &BundleOptions::count_attempt);
        type.Field("timeout", &BundleOptions::timeout);
    }
};
struct ResourceOptions {
    std::string id;
    // The result is then a list: the asset, followed by the assets that belong to it.
    bool with_parts = false;
    // An asset that this function refuses counts as not found. Without a function, any type will do.
    bool (*is_required_type)(const engine::Asset&) = nullptr;
    // Only carried for whoever reads these options: the library loads every asset in the same way.
    bool async_operation = false, extension_result = false, fast_load = false;

    std::string ToString() const;
    static void Describe(auto& type) {
        type.Field("id", &ResourceOptions::id);
        type.Field("async_operation", &ResourceOptions::async_operation);
        type.Field("extension_result", &ResourceOptions::extension_result);
        type.Field("fast_load", &ResourceOptions::fast_load);
    }
};

NAMED_ENUM(DownloadFilterType, std::int32_t, Internal = 1, External = 2)
// How much of a bundle a log line names.
enum class BundleOperationStringFormat { NameGuid, NameGuidHash, Full };
// A bundle as the build wrote it.
struct BundleBuildDetails {
    std::string bundle_guid, bundle_name;
    std::uint32_t crc = 0;
    std::string hash;
    std::vector<std::string> dependencies;
    std::int32_t file_size = 0;
    std::int32_t download_type = std::int32_t(DownloadFilterType::Internal);

    // Downloaded, not packaged.
    bool IsExternal() const { return download_type == std::int32_t(DownloadFilterType::External); }
    // For log lines and reasons: "Holder(RuntimeBundleControl/17)_Bundle(map)_Guid(...)_Hash(...)". The holder is who
    // speaks of it.
    template <class Holder>
    std::string ToString(const Holder* holder, BundleOperationStringFormat format) const {
        return ToString(typeid(*holder), std::hash<const void*>()(holder), format);
    }
    std::string ToString(const std::type_info& holder, std::size_t holder_hash,
                         BundleOperationStringFormat format) const;

    static void Describe(auto& type) {
        type.Field("BundleGuid", &BundleBuildDetails::bundle_guid);
        type.Field("BundleName", &BundleBuildDetails::bundle_name);
        type.Field("Crc", &BundleBuildDetails::crc);
        type.Field("Hash", &BundleBuildDetails::hash);
        type.Field("Dependencies", &BundleBuildDetails::dependencies);
        type.Field("FileSize", &BundleBuildDetails::file_size);
        type.Field("DownloadType", &BundleBuildDetails::download_type);
    }
};

class IBundleResourcesManager {
public:
    virtual ~IBundleResourcesManager() = default;

    // These answer null for an unknown bundle or asset. A loaded asset is the data of its operation.
    virtual std::shared_ptr<core::tasks::IOperation> LoadBundle(const BundleOptions& options) = 0;
    virtual std::shared_ptr<core::tasks::IOperation> UnloadBundle(const BundleOptions& options) = 0;
    virtual std::shared_ptr<core::tasks::IOperation> LoadResource(const ResourceOptions& options) = 0;
    virtual std::shared_ptr<core::tasks::IOperation> UnloadResource(const ResourceOptions& options) = 0;

    // Empty, with an error in the log, for an asset that is in no bundle.
    virtual std::string GetMainBundleByAssetGuid(const std::string& asset_guid) const = 0;
    // Null for an unknown bundle, and for all while there is no build manifest.
    virtual const BundleBuildDetails* GetBundleDetails(const std::string& bundle_guid) const = 0;
    // Whether the file of the bundle is on the device.
    virtual bool IsCached(const BundleBuildDetails& bundle) const = 0;
    // Whether the bundle and all its dependencies are in memory.
    virtual bool IsBundleLoaded(const std::string& bundle_guid) const { return false; }

    // Raised after an asset was unloaded, with its GUID and the asset's former instance id.
    engine::Event<const std::string&, std::int32_t> OnRemoveAsset;
};

class BundleResourcesManagerProvider {
public:
    static void Init(std::weak_ptr<IBundleResourcesManager> manager) { manager_ = std::move(manager); }
    static std::shared_ptr<IBundleResourcesManager> Manager() { return manager_.lock(); }

private:
    inline static std::weak_ptr<IBundleResourcesManager> manager_;
};

} // namespace bundles::references
