// Finding cameras, and going from what one of them sees to what another does.
#pragma once

#include "game/render/api/render_manager.h"

namespace window_layer::helpers {

struct CameraTools {
    static constexpr std::string_view DefaultLayer = "Default", UiLayer = "UI";

    static bool IsLayerContains(std::uint32_t layer_mask, int layer) { return layer_mask >> (layer & 31) & 1; }
    // The first that draws and shows this layer. Throws `StateError` when there is none.
    static engine::scene::SceneObject& GetCameraTransform(engine::scene::World& world, std::string_view layer_name);
};

// By its position, the edges included and at whatever depth. False for none.
bool IsObjInCamera(const engine::graphics::Camera& camera, const engine::scene::SceneObject* object);

// --- between the world of the board and the map, and that of the windows ---
engine::Vector3 LocationToUiPosition(render::IGameRenderManager& cameras, engine::Vector3 position);
engine::Vector3 UiToLocationPosition(render::IGameRenderManager& cameras, engine::Vector3 position);
// From a point of the screen to the world of the board.
engine::Vector3 LocationToGamePosition(render::IGameRenderManager& cameras, engine::Vector3 screen_position);
float UiToLocationWorldSize(render::IGameRenderManager& cameras, float size);
// In pixels.
float LocationWorldToCanvasScreenSize(render::IGameRenderManager& cameras, float size);
float LocationWorldToLocationScreenSize(render::IGameRenderManager& cameras, float size);

} // namespace window_layer::helpers
