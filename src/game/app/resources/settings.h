// The packaged data that says where templates are found.
#pragma once

#include "game/packs/api/configs.h"

namespace app::resources {

struct TemplateFoldersProvider final : engine::Asset {
    // A name is put right behind each: they end in a slash.
    std::vector<std::string> template_folders;
    static void Describe(auto& type) { type.Field("template_folders", &TemplateFoldersProvider::template_folders); }
};

struct TemplateReferencesModel final : engine::Asset {
    std::vector<packs::configs::SceneObjectReferenceGroupModel> groups;
    static void Describe(auto& type) { type.Field("groups", &TemplateReferencesModel::groups); }
};

struct PreloadedResourcesSettings final : engine::Asset {
    struct PreloadedResourceModel {
        int count = 1;
        bundles::references::SceneObjectReference resource_reference;
        static void Describe(auto& type) {
            type.Field("count", &PreloadedResourceModel::count);
            type.Field("resource_reference", &PreloadedResourceModel::resource_reference);
        }
    };
    std::vector<PreloadedResourceModel> resources;
    static void Describe(auto& type) { type.Field("resources", &PreloadedResourcesSettings::resources); }
};

// Has no behaviour. Its template names these others, and so depends on them.
struct BundlesFixComponent final : engine::scene::Component {
    std::vector<bundles::references::SceneObjectReference> references;
    static void Describe(auto& type) { type.Field("references", &BundlesFixComponent::references); }
};

} // namespace app::resources
