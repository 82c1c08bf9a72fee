#include "engine/application/looking.h"

#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/ui/canvas.h"

namespace engine::application {

static scene::SceneObject* FindAmong(std::span<scene::SceneObject* const> objects, std::string_view path) {
    const std::size_t slash = path.find('/');
    for (auto place = objects.rbegin(); place != objects.rend(); ++place) {
        scene::SceneObject& object = **place;
        if (!object.IsActive()) continue;
        const bool is_named = object.name == path.substr(0, slash);
        if (is_named && slash == path.npos) return &object;
        if (auto* const found = FindAmong(object.Children(), is_named ? path.substr(slash + 1) : path)) return found;
    }
    return nullptr;
}

scene::SceneObject* FindActive(scene::World& world, std::string_view path) { return FindAmong(world.Roots(), path); }

Vector2 PlaceOnScreen(scene::World& world, const scene::SceneObject& object) {
    const auto* const rect = object.Get<ui::RectTransform>();
    const Vector3 middle = rect ? (rect->WorldCorners()[0] + rect->WorldCorners()[2]) * 0.5f : object.Position();
    const auto* const canvas = object.FindInParents<ui::Canvas>();
    if (canvas && canvas->IsOverlay()) return middle.XY();
    for (const graphics::Camera* const camera : world.Part<graphics::Stage>().Cameras())
        if (canvas ? canvas->IsSeenBy(*camera) : camera->Shows(object.Layer()))
            return camera->WorldToScreen(middle).XY();
    throw StateError("no camera sees " + object.name);
}

} // namespace engine::application
