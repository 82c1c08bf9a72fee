// Which bundles make a pack, and what has to be there when the game begins.
#pragma once

#include "game/window_layer/api/window_type.h"
#include "library/bundles/references/references.h"
#include "library/core/serialize/saved_record.h"
#include "library/ui_framework/windows/windows_provider.h"

namespace packs::configs {

using bundles::references::BundleReference;

struct BundleReferencesPackModel {
    std::string pack_name;
    std::vector<BundleReference> references;
    static void Describe(auto& type) {
        type.Field("pack_name", &BundleReferencesPackModel::pack_name);
        type.Field("references", &BundleReferencesPackModel::references);
    }
};

// An asset, and the bundle that it lies in.
template <class Reference>
struct ResourceModel {
    Reference resource;
    BundleReference bundle;
    static void Describe(auto& type) {
        type.Field("resource", &ResourceModel::resource);
        type.Field("bundle", &ResourceModel::bundle);
    }
};
using BundleResourceModel = ResourceModel<bundles::references::SceneObjectReference>;
using BundleScriptableResourceModel = ResourceModel<bundles::references::AssetObjectReference>;

// Templates by name, in groups.
struct SceneObjectReferenceModel {
    std::string name;
    bundles::references::SceneObjectReference reference;
    static void Describe(auto& type) {
        type.Field("name", &SceneObjectReferenceModel::name);
        type.Field("reference", &SceneObjectReferenceModel::reference);
    }
};
struct SceneObjectReferenceGroupModel {
    std::string group_name;
    std::vector<SceneObjectReferenceModel> resources;
    static void Describe(auto& type) {
        type.Field("group_name", &SceneObjectReferenceGroupModel::group_name);
        type.Field("resources", &SceneObjectReferenceGroupModel::resources);
    }
};

// The packs of content/bundles.yaml.
class CommonBundlesModel final : public engine::Asset {
public:
    std::vector<BundleReferencesPackModel> bundles_pack_models;
    static void Describe(auto& type) { type.Field("bundles_pack_models", &CommonBundlesModel::bundles_pack_models); }
};

class BundleReferencesProvider {
public:
    explicit BundleReferencesProvider(const CommonBundlesModel& model) : model_(model) {}
    const std::vector<BundleReferencesPackModel>& GetPackBundleReferences() const { return model_.bundles_pack_models; }

private:
    const CommonBundlesModel& model_;
};

// Packs that code asks for by name. `BundleReferencesProvider` does not list them.
class BundlesModel final : public engine::Asset {
public:
    struct ReadonlyBundleReferencesPackModel : BundleReferencesPackModel {
        static void Describe(auto& type) {
            type.Field("pack_name", &ReadonlyBundleReferencesPackModel::pack_name);
            type.Field("bundle_references", &ReadonlyBundleReferencesPackModel::references);
        }
    };
    std::vector<ReadonlyBundleReferencesPackModel> bundles_pack_models;
    // Throws `ArgumentError` for an unknown name.
    const BundleReferencesPackModel& GetBundleReferencesPackModel(std::string_view name) const;
    std::vector<BundleReference> GetAllBundleReferences() const;
    static void Describe(auto& type) { type.Field("bundles_pack_models", &BundlesModel::bundles_pack_models); }
};

// Templates that the first screens are made of.
class StartBundlesConfig final : public engine::Asset {
public:
    std::vector<BundleResourceModel> resources;
    std::vector<BundleReference> GetBundleReferences() const;
    std::vector<bundles::references::SceneObjectReference> GetSceneObjectReferences() const;
    static void Describe(auto& type) { type.Field("resources", &StartBundlesConfig::resources); }
};

// The template of every window, and the canvas that it stands on.
class WindowsBundlesBundlesConfig final : public engine::Asset, public ui_framework::windows::IWindowsProvider {
public:
    using TemplatePointer = ui_framework::windows::TemplatePointer;

    // Throws `ArgumentError` for a window that is not listed.
    BundleReference GetBundleReferenceByType(std::string_view window_token) const;
    // In the order of the windows. A bundle that several windows share is repeated.
    std::vector<BundleReference> GetAllBundleReferences() const;

    // Null when the template can't be loaded. Throws `ArgumentError` for a window that is not listed.
    engine::Task<TemplatePointer> GetWindowReferenceByType(std::string window_token) override;
    // A window that is not listed gets the default canvas.
    engine::Task<TemplatePointer> GetCanvasByWindowType(std::string window_token) override;

    static void Describe(auto& type) {
        type.Field("window_references_array", &WindowsBundlesBundlesConfig::windows_);
        type.Field("canvas_references_array", &WindowsBundlesBundlesConfig::canvases_);
    }

private:
    using WindowCanvasConfigType = ui_framework::windows::WindowCanvasConfigType;
    struct Window {
        window_layer::WindowType type = window_layer::WindowType::Undefined;
        WindowCanvasConfigType canvas_type = WindowCanvasConfigType::Default;
        bundles::references::SceneObjectReference resource;
        static void Describe(auto& type) {
            type.Field("type", &Window::type);
            type.Field("canvas_type", &Window::canvas_type);
            type.Field("window_resource", &Window::resource);
        }
    };
    struct Canvas {
        WindowCanvasConfigType type = WindowCanvasConfigType::Default;
        BundleResourceModel data;
        static void Describe(auto& type) {
            type.Field("canvas_type", &Canvas::type);
            type.Field("data", &Canvas::data);
        }
    };
    // Null when the window is not listed.
    const Window* Find(std::string_view window_token) const;

    std::vector<Window> windows_;
    std::vector<Canvas> canvases_;
};

// The server's config "bundles_config": lists of bundles that take the place of the packaged one.
struct BundlesDataProvider : core::serialize::SavedRecord<BundlesDataProvider> {
    struct ManifestDataModel : core::serialize::SavedRecord<ManifestDataModel> {
        std::int32_t version = 0; // of the program that it is for; 0 is every version
        std::string manifest;
        static void Keys(auto& key, auto& model) {
            key("version", model.version);
            key("manifest", model.manifest);
        }
    };
    std::vector<ManifestDataModel> manifests;

    // Empty when there is no manifest for this version.
    std::string GetManifest(std::int32_t version) const;

    static void Keys(auto& key, auto& model) { key("manifests", model.manifests); }
};

// One bundle as the build has made it, for configs that describe bundles.
struct BundleSerializableModel : core::serialize::SavedRecord<BundleSerializableModel> {
    std::string bundle_guid, bundle_name, hash, package, engine_version, build_target;
    std::int32_t crc = 0, file_size = 0, download_type = 0;
    std::vector<std::string> dependencies;
    static void Keys(auto& key, auto& model) {
        key("BundleGuid", model.bundle_guid);
        key("BundleName", model.bundle_name);
        key("Crc", model.crc);
        key("Hash", model.hash);
        key("FileSize", model.file_size);
        key("Package", model.package);
        key("EngineVersion", model.engine_version);
        key("BuildTarget", model.build_target);
        key("Dependencies", model.dependencies);
        key("DownloadType", model.download_type);
    }
};

} // namespace packs::configs
