#include "library/bundles/references/references.h"

#include "library/bundles/references/bundle_library.h"
#include "library/core/app/texts.h"

namespace bundles::references {

std::string BundleReference::ToString() const {
    const auto manager = BundleResourcesManagerProvider::Manager();
    const BundleBuildDetails* const bundle = manager ? manager->GetBundleDetails(Guid()) : nullptr;
    if (!bundle) return {};
    return "Holder(BundleReference/" + engine::ToText(std::hash<std::string>()(Guid())) + ")_Bundle(" +
           bundle->bundle_name + ")_Guid(" + bundle->bundle_guid + ")_Hash(" + bundle->hash + ")_DownloadType(" +
           engine::ToText(DownloadFilterType(bundle->download_type)) + ")";
}

std::string ResourceReference::ToString(const std::type_info& own_type, const std::type_info& required_type) const {
    const std::string required = engine::NameOf(required_type);
    return core::app::SimpleNameOf(own_type) + "_Guid(" + Guid() + ")_BundleGuid(" + BundleGuid() + ")_RequiredType(" +
           required + ")_ImporterType(" + required + ")";
}

std::string ResourceReference::BundleGuid() const {
    const auto manager = BundleResourcesManagerProvider::Manager();
    return manager && !Guid().empty() ? manager->GetMainBundleByAssetGuid(Guid()) : "";
}

const ObjectReference* ResourceCollection::GetReferenceByName(std::string_view name) const {
    for (std::size_t i = 0; i < std::min(names_.size(), references_.size()); ++i)
        if (names_[i] == name) return &references_[i];
    return nullptr;
}

std::string ReadGuid(const engine::Value& value) {
    if (value.IsNull()) return {};
    if (const std::string* guid = value.If<std::string>()) return *guid;
    const engine::Dictionary* record = value.If<engine::Dictionary>();
    if (!record) engine::ThrowNotA("reference", value);
    // The second name is that of older references to bundles.
    for (const std::string_view name : {"_guid", "_bundleGuid"})
        if (const engine::Value* guid = record->Find(name); guid && guid->IsText() && *guid != engine::Value(""))
            return guid->As<std::string>();
    return {};
}

} // namespace bundles::references
