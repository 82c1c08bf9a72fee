// Finds cameras, and converts positions and sizes between their worlds.
#pragma once

#include "game/render/api/render_manager.h"

namespace window_layer::placement {

struct CameraTools {
    static constexpr std::string_view DefaultLayer = "Default", UiLayer = "UI";

    static bool IsLayerContains(std::uint32_t layer_mask, int layer) { return layer_mask >> (layer & 31) & 1; }
    // The object of the first enabled camera that draws this layer. Throws `StateError` when no camera does.
    static engine::scene::SceneObject& GetCameraTransform(engine::scene::World& world, std::string_view layer_name);
};

// Whether the object's position is in the camera's picture, at any depth. False for a missing object.
bool IsObjInCamera(const engine::graphics::Camera& camera, const engine::scene::SceneObject* object);

// --- between the location camera (board and level map) and the UI camera (windows) ---
engine::Vector3 LocationToUiPosition(render::IGameRenderManager& cameras, engine::Vector3 position);
engine::Vector3 UiToLocationPosition(render::IGameRenderManager& cameras, engine::Vector3 position);
// From a point of the screen, in pixels, to the location camera's world.
engine::Vector3 LocationToGamePosition(render::IGameRenderManager& cameras, engine::Vector3 screen_position);
float UiToLocationWorldSize(render::IGameRenderManager& cameras, float size);
// These two answer in pixels of the screen.
float LocationWorldToCanvasScreenSize(render::IGameRenderManager& cameras, float size);
float LocationWorldToLocationScreenSize(render::IGameRenderManager& cameras, float size);

} // namespace window_layer::placement
