#pragma once

#include "engine/scene/world.h"
#include "engine/waiting/task.h"
#include "library/bundles/references/references.h"

namespace game_foundation::touches {

// Objects made from templates of the content bundles, kept for the next who needs the same:
// `world.Part<SceneObjectReferencePool>()`.
class SceneObjectReferencePool {
public:
    using SceneObject = engine::scene::SceneObject;

    explicit SceneObjectReferencePool(engine::scene::World& world) : world_(world) {}

    // Active, and below the pool's own object until somebody moves it. None, with an error in the log, when there is no
    // such template.
    engine::Task<engine::Ref<SceneObject>> GetOrCreate(bundles::references::SceneObjectReference template_reference);
    // Takes an object back. One that is not from this pool is destroyed, with a warning.
    void Release(engine::Ref<SceneObject> object);

private:
    struct Kind {
        std::shared_ptr<engine::scene::Template> pattern;
        std::vector<engine::Ref<SceneObject>> sleeping;
    };
    SceneObject& Root();

    engine::scene::World& world_;
    engine::Ref<SceneObject> root_;
    std::map<std::string, Kind> kinds_;                   // by GUID
    std::unordered_map<std::int32_t, std::string> guids_; // by the id of the object that was made
};

} // namespace game_foundation::touches
