#include "library/bundles/references/references.h"

#include "library/bundles/references/bundle_library.h"

namespace bundles::references {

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
