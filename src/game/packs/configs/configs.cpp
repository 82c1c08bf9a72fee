#include "game/packs/api/configs.h"

#include "engine/scene/world.h"
#include "library/bundles/references/loading.h"

namespace packs::configs {

// ---- packs

const BundleReferencesPackModel& BundlesModel::GetBundleReferencesPackModel(std::string_view name) const {
    const auto found = std::ranges::find(bundles_pack_models, name, &BundleReferencesPackModel::pack_name);
    if (found == bundles_pack_models.end()) throw engine::ArgumentError("Invalid pack name: " + std::string(name));
    return *found;
}

std::vector<BundleReference> BundlesModel::GetAllBundleReferences() const {
    std::vector<BundleReference> references;
    for (const auto& pack : bundles_pack_models) std::ranges::copy(pack.references, std::back_inserter(references));
    return references;
}

std::vector<BundleReference> StartBundlesConfig::GetBundleReferences() const {
    std::vector<BundleReference> references;
    for (const BundleResourceModel& model : resources) references.push_back(model.bundle);
    return references;
}

// ---- windows

const WindowsBundlesBundlesConfig::Window* WindowsBundlesBundlesConfig::Find(std::string_view window_token) const {
    const auto found =
        std::ranges::find(windows_, window_token, [](const Window& window) { return engine::ToText(window.type); });
    return found == windows_.end() ? nullptr : &*found;
}

BundleReference WindowsBundlesBundlesConfig::GetBundleReferenceByType(std::string_view window_token) const {
    const Window* const window = Find(window_token);
    if (!window) throw engine::ArgumentError("Can't find bundle for window type: " + std::string(window_token));
    return CreateBundleReference(window->resource);
}

std::vector<BundleReference> WindowsBundlesBundlesConfig::GetAllBundleReferences() const {
    std::vector<BundleReference> references;
    for (const Window& window : windows_) references.push_back(CreateBundleReference(window.resource));
    return references;
}

using ui_framework::windows::TemplatePointer;

engine::Task<TemplatePointer> WindowsBundlesBundlesConfig::GetWindowReferenceByType(std::string window_token) {
    const Window* const window = Find(window_token);
    if (!window) throw engine::ArgumentError("Can't find reference for window type: " + window_token);
    co_return co_await LoadRequired(window->resource);
}

engine::Task<TemplatePointer> WindowsBundlesBundlesConfig::GetCanvasByWindowType(std::string window_token) {
    const Window* const window = Find(window_token);
    const auto wanted = window ? window->canvas_type : WindowCanvasConfigType::Default;
    auto canvas = std::ranges::find(canvases_, wanted, &Canvas::type);
    if (canvas == canvases_.end())
        canvas = std::ranges::find(canvases_, WindowCanvasConfigType::Default, &Canvas::type);
    if (canvas == canvases_.end()) throw engine::StateError("the Default canvas is missing");
    co_return co_await LoadRequired(canvas->data.resource);
}

// ---- the server's manifests

std::string BundlesDataProvider::GetManifest(std::int32_t version) const {
    for (const std::int32_t wanted : {version, 0}) {
        const auto found = std::ranges::find(manifests, wanted, &ManifestDataModel::version);
        if (found != manifests.end()) return found->manifest;
    }
    return {};
}

} // namespace packs::configs
