/*
 * Answers which bundles and templates belong to a pack, to the start of the game, to a window or
 * to a canvas, and which manifest suits a version. The lists keep the order and the repeats of the
 * configured data, so a caller that needs unique bundles drops repeats itself. Windows are looked
 * up through Find by the text of their type, and the methods that return a template then await
 * LoadRequired.
 */
#include "game/packs/api/configs.h"

#include "engine/base/first_with.h"
#include "engine/scene/world.h"
#include "library/bundles/references/loading.h"

namespace packs::configs {

// --- packs ---

const BundleReferencesPackModel& BundlesModel::GetBundleReferencesPackModel(std::string_view name) const {
    const auto* const found = engine::FirstWith(bundles_pack_models, &BundleReferencesPackModel::pack_name, name);
    if (!found) throw engine::ArgumentError("Invalid pack name: " + std::string(name));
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

std::vector<bundles::references::SceneObjectReference> StartBundlesConfig::GetSceneObjectReferences() const {
    std::vector<bundles::references::SceneObjectReference> references;
    for (const BundleResourceModel& model : resources) references.push_back(model.resource);
    return references;
}

// --- windows ---

const WindowsBundlesBundlesConfig::Window* WindowsBundlesBundlesConfig::Find(std::string_view window_token) const {
    // Compares the text of the enum value with the token, so the token has to be spelled as
    // engine::ToText writes it. Null when no window matches.
    return engine::FirstWith(windows_, [](const Window& window) { return engine::ToText(window.type); }, window_token);
}

BundleReference WindowsBundlesBundlesConfig::GetBundleReferenceByType(std::string_view window_token) const {
    const Window* const window = Find(window_token);
    // The debug page relies on this being an ArgumentError: it catches that type to pass over
    // windows without a bundle.
    if (!window) throw engine::ArgumentError("Can't find bundle for window type: " + std::string(window_token));
    return CreateBundleReference(window->resource);
}

std::vector<BundleReference> WindowsBundlesBundlesConfig::GetAllBundleReferences() const {
    std::vector<BundleReference> references;
    for (const Window& window : windows_) references.push_back(CreateBundleReference(window.resource));
    return references;
}

using ui_framework::windows::TemplatePointer;

// The token is taken by value because a coroutine may go on after its caller's text is gone.
engine::Task<TemplatePointer> WindowsBundlesBundlesConfig::GetWindowReferenceByType(std::string window_token) {
    const Window* const window = Find(window_token);
    if (!window) throw engine::ArgumentError("Can't find reference for window type: " + window_token);
    co_return co_await LoadRequired(window->resource);
}

engine::Task<TemplatePointer> WindowsBundlesBundlesConfig::GetCanvasByWindowType(std::string window_token) {
    const Window* const window = Find(window_token);
    // An unknown window isn't an error here, unlike in GetWindowReferenceByType: it gets the
    // default canvas.
    const auto wanted = window ? window->canvas_type : WindowCanvasConfigType::Default;
    const Canvas* canvas = engine::FirstWith(canvases_, &Canvas::type, wanted);
    // Reached when the wanted canvas type has no entry. For a window that wanted Default already,
    // this second search finds nothing new and the exception follows.
    if (!canvas) canvas = engine::FirstWith(canvases_, &Canvas::type, WindowCanvasConfigType::Default);
    if (!canvas) throw engine::StateError("the Default canvas is missing");
    co_return co_await LoadRequired(canvas->data.resource);
}

// --- the server's manifests ---

std::string BundlesDataProvider::GetManifest(std::int32_t version) const {
    // For version 7 this looks for 7, then for 0, which serves versions without an entry of their
    // own. With neither, the answer is an empty text, not an exception.
    for (const std::int32_t wanted : {version, 0})
        if (const auto* const found = engine::FirstWith(manifests, &ManifestDataModel::version, wanted))
            return found->manifest;
    return {};
}

} // namespace packs::configs
