// Data assets that find sprites or templates by a text id:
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
    // Groups only keep the file in order. Lookups ignore them.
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

    // --- lookups; upper and lower case count as equal, and a dictionary that is not valid makes them throw ---
    // Null when the id is not listed.
    const Reference* GetReference(std::string_view id) const;
    bool HasReference(std::string_view id) const { return GetReference(id) != nullptr; }
    const Reference& GetReferenceOrDefault(std::string_view id) const;

    const Reference& GetDefaultReference() const { return default_reference; }
    std::vector<Entry> AllReferences() const;

    // Whether every entry has a reference, and an id that no other has.
    bool Validate() const;
    // Whether there is a default, and no picture is listed under two ids.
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

    // Filled by the first lookup. Later changes of `groups` are not seen.
    mutable std::optional<Lookup> lookup_;
};

extern template class ReferencesDictionary<bundles::references::SpriteReference>;
extern template class ReferencesDictionary<bundles::references::SceneObjectReference>;

// Also logs what makes it invalid.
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
