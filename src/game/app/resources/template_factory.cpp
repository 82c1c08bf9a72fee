/*
 * Makes scene objects from templates in two ways. Create tries the name in one configured folder
 * after another and copies the first template found into the world; CreateAsync looks the name up
 * in the reference table and hands the object to a callback later. An unknown name is logged and
 * gives null in the first way, and throws in the second.
 */
#include "game/app/resources/template_factory.h"

#include "engine/scene/world.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/ui_framework/pool/bundle_resources.h"

namespace app::resources {

using bundles::references::SceneObjectReference;
using engine::scene::SceneObject;

SceneObjectReference ResourceManager::GetResource(std::string_view name) const {
    for (const auto& group : table_.groups)
        for (const auto& resource : group.resources)
            if (resource.name == name) return resource.reference;
    throw engine::ArgumentError("Invalid resource name: " + std::string(name));
}

SceneObject* TemplateFactory::Create(TemplateType type) { return CopyFromFolders(engine::ToText(type), "type"); }
SceneObject* TemplateFactory::Create(std::string_view name) { return CopyFromFolders(std::string(name), "name"); }

SceneObject* TemplateFactory::CopyFromFolders(const std::string& name, const std::string& asked_by) {
    // The order of the folders decides: with "A/" and "B/", the name "X" is tried as "A/X" first,
    // and "B/X" is not looked at if that exists.
    for (const std::string& folder : folders_.template_folders)
        if (const auto found = assets_.Resource<engine::scene::Template>(folder + name)) return world_.Copy(*found);
    game_foundation::logger::ProjectLogger::LogError("Template with " + asked_by + " " + name + " was not found!");
    return nullptr;
}

static engine::Task<> Deliver(SceneObjectReference reference, std::function<void(SceneObject&)> on_created) {
    const engine::Ref<SceneObject> object = co_await ui_framework::pool::InstantiateAsync(reference);
    if (object && on_created) on_created(*object);
}

void TemplateFactory::CreateAsync(std::string_view name, std::function<void(SceneObject&)> on_created) {
    // The name is looked up before the task begins, so an unknown one throws to the caller and not
    // inside the detached task.
    Deliver(references_.GetResource(name), std::move(on_created)).Detach();
}

} // namespace app::resources
