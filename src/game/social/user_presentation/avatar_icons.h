/*
 * Maps an avatar's id to the scene object that displays it, with a default for ids the list does
 * not hold.
 */
#pragma once

#include "engine/scene/world.h"
#include "library/bundles/references/references.h"

namespace social::user_presentation {

// The template that shows each avatar, as a data asset.
struct UserAvatarIconsProvider final : engine::Asset {
    using Reference = bundles::references::SceneObjectReference;
    // One pair of id and scene object, described to the asset system by the names below.
    struct AvatarReferenceModel {
        std::string id;
        Reference reference;

        static void Describe(auto& type) {
            type.Field("id", &AvatarReferenceModel::id);
            type.Field("reference", &AvatarReferenceModel::reference);
        }
    };
    // Also the answer for an empty id, unless the list has an entry for it.
    Reference default_reference;
    std::vector<AvatarReferenceModel> references;

    // The first entry with the id wins. The result refers into this asset, so it must not outlive
    // the asset or a change to the list.
    const Reference& GetAvatarIconReference(std::string_view avatar_id) const {
        const auto found = std::ranges::find(references, avatar_id, &AvatarReferenceModel::id);
        return found != references.end() ? found->reference : default_reference;
    }

    static void Describe(auto& type) {
        type.Field("default_reference", &UserAvatarIconsProvider::default_reference);
        type.Field("references", &UserAvatarIconsProvider::references);
    }
};

} // namespace social::user_presentation
