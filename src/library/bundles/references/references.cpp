/*
 * Puts references and build details into text, tells asset types apart and reads GUIDs out of
 * data. What a reference says about its bundle is looked up through the manager at each call, so
 * the same reference can answer differently once the library is there. The lookups check for a
 * missing manager first and then answer with an empty text.
 */
#include "library/bundles/references/references.h"

#include "engine/audio/clip.h"
#include "engine/data/json.h"
#include "engine/graphics/resources/sprite.h"
#include "engine/scene/world.h"
#include "library/bundles/references/bundle_library.h"
#include "library/core/runtime/texts.h"

namespace bundles::references {

template <class Required>
bool IsOfType(const engine::Asset& asset) {
    // A cast of pointers gives null for another type instead of throwing. Derived types pass as
    // well.
    return dynamic_cast<const Required*>(&asset) != nullptr;
}
// The header only declares the template, so each type that a reference asks for needs its line
// here, or the program won't link. The cast also needs the type's full definition from the
// includes.
template bool IsOfType<engine::Asset>(const engine::Asset&);
template bool IsOfType<engine::audio::Clip>(const engine::Asset&);
template bool IsOfType<engine::graphics::Sprite>(const engine::Asset&);
template bool IsOfType<engine::scene::Template>(const engine::Asset&);

void BundleOptions::ChangeGuid(const std::function<std::optional<std::string>(const std::string&)>& converter) {
    // Calling an empty function would throw, so no converter counts as no answer, and the id
    // stays.
    if (auto guid = converter ? converter(id) : std::nullopt) id = std::move(*guid);
}

std::string BundleOptions::ToString() const { return "BundleOptions:\n" + engine::WriteJson(engine::ToValue(*this)); }
std::string ResourceOptions::ToString() const {
    return "ResourceOptions:\n" + engine::WriteJson(engine::ToValue(*this));
}

std::string BundleBuildDetails::ToString(const std::type_info& holder, std::size_t holder_hash,
                                         BundleOperationStringFormat format) const {
    std::string text = "Holder(" + core::runtime::SimpleNameOf(holder) + "/" + engine::ToText(holder_hash) +
                       ")_Bundle(" + bundle_name + ")_Guid(" + bundle_guid + ")";
    // Compares by the order of the enum's values, so reordering them changes which formats carry
    // the hash.
    if (format >= BundleOperationStringFormat::NameGuidHash) text += "_Hash(" + hash + ")";
    if (format == BundleOperationStringFormat::Full)
        text += "_DownloadType(" + engine::ToText(DownloadFilterType(download_type)) + ")";
    return text;
}

std::string BundleReference::ToString() const {
    const auto manager = BundleResourcesManagerProvider::Manager();
    const BundleBuildDetails* const bundle = manager ? manager->GetBundleDetails(Guid()) : nullptr;
    if (!bundle) return {};
    return bundle->ToString(typeid(*this), std::hash<std::string>()(Guid()), BundleOperationStringFormat::Full);
}

std::string ResourceReference::ToString(const std::type_info& own_type, const std::type_info& required_type) const {
    const std::string required = engine::NameOf(required_type);
    return core::runtime::SimpleNameOf(own_type) + "_Guid(" + Guid() + ")_BundleGuid(" + BundleGuid() +
           ")_RequiredType(" + required + ")_ImporterType(" + required + ")";
}

std::string ResourceReference::BundleGuid() const {
    const auto manager = BundleResourcesManagerProvider::Manager();
    return manager && !Guid().empty() ? manager->GetMainBundleByAssetGuid(Guid()) : "";
}

const ObjectReference* ResourceCollection::GetReferenceByName(std::string_view name) const {
    // The two lists are read from separate fields and may differ in length: with three names and
    // two references, the third name is never found.
    for (std::size_t i = 0; i < std::min(names_.size(), references_.size()); ++i)
        if (names_[i] == name) return &references_[i];
    return nullptr;
}

std::string ReadGuid(const engine::Value& value) {
    if (value.IsNull()) return {};
    if (const std::string* guid = value.If<std::string>()) return *guid;
    // A record with an empty "_guid" and "ab" as "_bundleGuid" gives "ab"; with neither, the
    // result is empty, not an error.
    const engine::Dictionary* record = value.If<engine::Dictionary>();
    if (!record) engine::ThrowNotA("reference", value);
    // Older data calls the GUID of a reference to a bundle "_bundleGuid".
    for (const std::string_view name : {"_guid", "_bundleGuid"})
        if (const engine::Value* guid = record->Find(name); guid && guid->IsText() && *guid != engine::Value(""))
            return guid->As<std::string>();
    return {};
}

} // namespace bundles::references
