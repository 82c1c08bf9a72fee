// Registers packaged resources as services. The program can't do without them, so a missing one throws `StateError`.
#pragma once

#include "engine/assets/assets.h"
#include "engine/base/container.h"
#include "engine/scene/world.h"

namespace engine::assets {

// Registers the data asset at this path as a T, which may be an interface that the asset implements.
template <class T>
Container::Registration<T> RegisterDataAssetResource(Container& services, Assets& assets, std::string_view path) {
    const std::string type = NameOf(typeid(T));
    const std::string name = type.substr(type.rfind(':') + 1), failed = "Container registration failed: ";
    if (path.empty()) throw StateError(failed + "path to data asset '" + name + "' is empty!");
    const auto asset = assets.Resource(path);
    if (!asset) throw StateError(failed + "data '" + name + "' asset not found with path '" + std::string(path) + "'!");
    auto wanted = std::dynamic_pointer_cast<T>(asset);
    if (!wanted) throw StateError(failed + "wrong data asset type '" + name + "'!");
    return services.AddShared(std::move(wanted));
}

// Copies the template at this path into the world, where the copy survives changes of the scene, and registers the
// copy's component of type T. A template without such a component gets one.
template <class T>
Container::Registration<T> RegisterComponentInNewTemplateResource(Container& services, Assets& assets,
                                                                  std::string_view path) {
    const std::string failed = "Container registration failed: ";
    if (path.empty()) throw StateError(failed + "path to template is empty!");
    const auto original = assets.Resource<scene::Template>(path);
    if (!original) throw StateError(failed + "template not found with path '" + std::string(path) + "'!");
    scene::SceneObject& object = *services.Get<scene::World>().Copy(*original);
    object.KeepAcrossScenes();
    return services.AddExisting(object.GetOrAdd<T>());
}

} // namespace engine::assets
