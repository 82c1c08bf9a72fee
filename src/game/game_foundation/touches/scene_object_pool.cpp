#include "game/game_foundation/touches/scene_object_pool.h"

#include "game/game_foundation/logger/project_logger.h"
#include "library/bundles/references/loading.h"

namespace game_foundation::touches {

using engine::Ref;
using engine::scene::SceneObject;
using logger::ProjectLogger;

SceneObject& SceneObjectReferencePool::Root() {
    if (!root_) {
        root_ = world_.New("SceneObjectReferencePool");
        root_->KeepAcrossScenes();
    }
    return *root_;
}

engine::Task<Ref<SceneObject>> SceneObjectReferencePool::GetOrCreate(
    bundles::references::SceneObjectReference template_reference) {
    const std::string guid = template_reference.Guid();
    if (guid.empty()) {
        ProjectLogger::LogError("SceneObjectReferencePool.GetOrCreate: templateReference.Guid is null or empty");
        co_return nullptr;
    }
    Kind& kind = kinds_[guid];
    while (!kind.sleeping.empty()) {
        const Ref<SceneObject> object = kind.sleeping.back();
        kind.sleeping.pop_back();
        if (!object) continue;
        object->SetActive(true);
        co_return object;
    }

    if (!kind.pattern || kind.pattern->IsDead())
        kind.pattern = co_await bundles::references::LoadRequired(template_reference);
    SceneObject* const object = kind.pattern ? world_.Copy(*kind.pattern) : nullptr;
    if (!object) co_return nullptr;
    guids_[object->InstanceId()] = guid;
    object->SetActive(true);
    co_return object;
}

void SceneObjectReferencePool::Release(Ref<SceneObject> object) {
    if (!object) return ProjectLogger::LogWarning("SceneObjectReferencePool.Release: sceneObject is null");
    const auto guid = guids_.find(object->InstanceId());
    if (guid == guids_.end()) {
        ProjectLogger::LogWarning("SceneObjectReferencePool.Release: sceneObject '" + object->name +
                                  "' were not created by pool. Destroying it.");
        return object->Destroy();
    }
    auto& sleeping = kinds_[guid->second].sleeping;
    // An object that is released twice must not be given to two callers.
    if (std::ranges::count(sleeping, object) > 0) return;
    object->SetActive(false);
    object->SetParent(&Root());
    object->SetLocalPosition({});
    object->SetLocalRotation({});
    sleeping.push_back(object);
}

} // namespace game_foundation::touches
