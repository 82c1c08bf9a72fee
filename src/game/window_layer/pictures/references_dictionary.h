// Pictures and templates by id, as data assets:
//
//     type: pictures.SpriteReferencesDictionary
//     default_reference: icons/gift
//     groups:
//       - group_name: Currencies
//         references: [{ id: coins, reference: icons/coin }, { id: gems, reference: icons/gem }]
#pragma once

#include <unordered_map>

#include "engine/graphics/resources/sprite.h"
#include "engine/scene/world.h"
#include "library/bundles/references/references.h"

namespace window_layer::pictures {

template <class Reference>
class ReferencesDictionary : public engine::Asset {
public:
    struct Entry {
        std::string id;
        Reference reference;
        static void Describe(auto& type) {
            type.Field("id", &Entry::id);
            type.Field("reference", &Entry::reference);
        }
    };
    // Only keeps the file tidy.
    struct Group {
        std::string group_name;
        std::vector<Entry> references;
        static void Describe(auto& type) {
            type.Field("group_name", &Group::group_name);
            type.Field("references", &Group::references);
        }
    };
    std::vector<Group> groups;
    Reference default_reference;

    // --- whatever the case of the id; these throw for a dictionary that is not valid ---
    // Null when there is none.
    const Reference* GetReference(std::string_view id) const;
    bool HasReference(std::string_view id) const { return GetReference(id) != nullptr; }
    const Reference& GetReferenceOrDefault(std::string_view id) const;

    const Reference& GetDefaultReference() const { return default_reference; }
    std::vector<Entry> AllReferences() const;

    // Every entry has an id of its own, and a reference.
    bool Validate() const;
    // There is a default, and nothing is listed twice.
    bool ValidateOptionalFields() const;
    bool ValidateDefaultReference() const { return !default_reference.Guid().empty(); }

    static void Describe(auto& type) {
        type.Field("groups", &ReferencesDictionary::groups);
        type.Field("default_reference", &ReferencesDictionary::default_reference);
    }

protected:
    virtual void ReportError(const std::string& text) const {}
    virtual void ReportWarning(const std::string& text) const {}

private:
    using Lookup = std::unordered_map<std::string, Reference>;
    Lookup MakeLookup() const;

    // Made once, when it is first needed.
    mutable std::optional<Lookup> lookup_;
};

extern template class ReferencesDictionary<bundles::references::SpriteReference>;
extern template class ReferencesDictionary<bundles::references::SceneObjectReference>;

// Tells the log what is wrong with it.
class SpriteReferencesDictionary final : public ReferencesDictionary<bundles::references::SpriteReference> {
    using SpriteReference = bundles::references::SpriteReference;

public:
    const SpriteReference* GetSpriteReference(std::string_view id) const { return GetReference(id); }
    const SpriteReference& GetSpriteReferenceOrDefault(std::string_view id) const { return GetReferenceOrDefault(id); }
    const SpriteReference& GetDefaultSpriteReference() const { return default_reference; }

private:
    void ReportError(const std::string& text) const override;
    void ReportWarning(const std::string& text) const override;
};

class SceneObjectReferencesDictionary final : public ReferencesDictionary<bundles::references::SceneObjectReference> {};

} // namespace window_layer::pictures
