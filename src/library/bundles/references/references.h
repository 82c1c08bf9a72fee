// What data keeps of content that is loaded later: the identity of a bundle, or of one asset in a bundle.
#pragma once

#include "engine/data/type.h"

namespace engine::audio {
class Clip;
}
namespace engine::graphics {
class Sprite;
}
namespace engine::scene {
class Template;
}

namespace bundles::references {

// Equal when the GUIDs are, whatever kind of asset they are expected to be.
class GuidReference {
public:
    GuidReference() = default;
    explicit GuidReference(std::string guid) : guid_(std::move(guid)) {}

    // Empty when there is no reference.
    const std::string& Guid() const { return guid_; }
    void SetGuid(std::string guid) { guid_ = std::move(guid); }

    bool operator==(const GuidReference&) const = default;

private:
    std::string guid_;
};

struct BundleReference final : GuidReference {
    using GuidReference::GuidReference;
    // Name, GUID and hash of the bundle, from the build manifest; empty when the bundle is unknown.
    std::string ToString() const;
};

struct ResourceReference : GuidReference {
    using GuidReference::GuidReference;
    // The bundle that holds the asset; empty, with an error in the log, when there is none.
    std::string BundleGuid() const;
    // Whether an asset has the type that the reference asks for; null where any type will do.
    bool (*is_required_type)(const engine::Asset&) = nullptr;

protected:
    std::string ToString(const std::type_info& own_type, const std::type_info& required_type) const;
};

// Defined for every type that a reference can ask for.
template <class Required>
bool IsOfType(const engine::Asset& asset);

// A reference to an asset of one type, which must be known where its `ToString` is called.
template <class Self, class Required>
struct TypedReference : ResourceReference {
    TypedReference() : TypedReference(std::string()) {}
    explicit TypedReference(std::string guid) : ResourceReference(std::move(guid)) {
        is_required_type = IsOfType<Required>;
    }
    using RequiredType = Required;
    std::string ToString() const { return ResourceReference::ToString(typeid(Self), typeid(Required)); }
};

struct SceneObjectReference final : TypedReference<SceneObjectReference, engine::scene::Template> {
    using TypedReference::TypedReference;
};
struct AssetObjectReference final : TypedReference<AssetObjectReference, engine::Asset> {
    using TypedReference::TypedReference;
};
struct SpriteReference final : TypedReference<SpriteReference, engine::graphics::Sprite> {
    using TypedReference::TypedReference;
};
struct AudioClipReference final : TypedReference<AudioClipReference, engine::audio::Clip> {
    using TypedReference::TypedReference;
};
struct ObjectReference final : TypedReference<ObjectReference, engine::Asset> {
    using TypedReference::TypedReference;
};

// References to assets, each under a name.
class ResourceCollection final : public engine::Asset {
public:
    const std::vector<std::string>& Names() const { return names_; }
    // Null when no reference has that name; of several the first one.
    const ObjectReference* GetReferenceByName(std::string_view name) const;

    const engine::Type* DescribedType() const override { return &engine::TypeOf<ResourceCollection>(); }
    static void Describe(auto& type) {
        type.Field("references", &ResourceCollection::references_);
        type.Field("references_names", &ResourceCollection::names_);
    }

private:
    std::vector<ObjectReference> references_;
    std::vector<std::string> names_;
};

// The GUID, as a text or as older data has it: in a record of its own.
std::string ReadGuid(const engine::Value& value);

} // namespace bundles::references

// Who describes a record with a reference includes the type that is referred to.
template <std::derived_from<bundles::references::GuidReference> T>
struct engine::FieldTraits<T> {
    static FieldType Make() {
        FieldType type{
            .form = FieldForm::AssetGuid,
            .copy = detail::CopyMember<T>,
            .write = [](const void* field) -> Value { return static_cast<const T*>(field)->Guid(); },
            .read = [](const Value& value, void* field,
                       ReferenceSource*) { static_cast<T*>(field)->SetGuid(bundles::references::ReadGuid(value)); }};
        if constexpr (requires { typename T::RequiredType; }) {
            type.target = &typeid(typename T::RequiredType);
            type.accepts = detail::Accepts<typename T::RequiredType>;
        }
        return type;
    }
};
