// Templates by name: packaged ones from a list of folders, and those of bundles from a table of references.
#pragma once

#include "engine/scene/scene_object.h"
#include "library/bundles/references/references.h"

namespace app::resources {

// Each value has the name of its template.
NAMED_ENUM(TemplateType, std::int32_t, Unknown = 0, LoadingScreen, Player = 10, TutorialView = 1000, TutorialHandView,
           TutorialMovementHandView, TutorialMessageBoxView, TutorialClickTargetView,
           TutorialPointerEventHandlerTargetView)

class ITemplateFactory {
public:
    virtual ~ITemplateFactory() = default;

    // A copy of the packaged template from the first folder that has it. Null, with an error in the log, when none has.
    virtual engine::scene::SceneObject* Create(TemplateType type) = 0;
    virtual engine::scene::SceneObject* Create(std::string_view name) = 0;
    template <class T>
    T* Create(const auto& type_or_name) {
        engine::scene::SceneObject* const object = Create(type_or_name);
        return object ? object->Get<T>() : nullptr;
    }

    // A copy of the template that the table names. Nothing is called when it can't be loaded. Throws as `GetResource`.
    virtual void CreateAsync(std::string_view name, std::function<void(engine::scene::SceneObject&)> on_created) = 0;
};

class IResourceManager {
public:
    virtual ~IResourceManager() = default;

    // Throws `ArgumentError` for a name that the table lacks.
    virtual bundles::references::SceneObjectReference GetResource(std::string_view name) const = 0;
};

} // namespace app::resources
