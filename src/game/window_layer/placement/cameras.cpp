/*
 * Picks a camera by the layer it draws, and carries points and lengths from one camera to another.
 * Points pass through viewport coordinates, which run from 0 to 1 across a picture: one camera
 * turns the point into them and the other turns them into its own world or screen. Lengths reuse
 * these conversions on the two ends of a line.
 */
#include "game/window_layer/placement/cameras.h"

namespace window_layer::placement {

using engine::Vector3;
using engine::graphics::Camera;
using render::IGameRenderManager;

engine::scene::SceneObject& CameraTools::GetCameraTransform(engine::scene::World& world, std::string_view layer_name) {
    const int layer = engine::scene::LayerByName(layer_name);
    // Each layer is one bit of the mask: for layer 5 a mask of 32 passes and a mask of 31 does
    // not.
    for (const Camera* const camera : world.Part<engine::graphics::Stage>().Cameras())
        if (IsLayerContains(camera->culling_mask, layer)) return camera->GetObject();
    throw engine::StateError("Can not find game camera!");
}

// The borders of the picture, 0 and 1, count as inside.
bool IsObjInCamera(const Camera& camera, const engine::scene::SceneObject* object) {
    if (!object) return false;
    const Vector3 seen = camera.WorldToViewport(object->Position());
    return seen.x >= 0 && seen.x <= 1 && seen.y >= 0 && seen.y <= 1;
}

Vector3 LocationToUiPosition(IGameRenderManager& cameras, Vector3 position) {
    return cameras.UiCamera().ViewportToWorld(cameras.LocationCamera().WorldToViewport(position));
}
Vector3 UiToLocationPosition(IGameRenderManager& cameras, Vector3 position) {
    return cameras.LocationCamera().ViewportToWorld(cameras.UiCamera().WorldToViewport(position));
}
Vector3 LocationToGamePosition(IGameRenderManager& cameras, Vector3 screen_position) {
    return cameras.LocationCamera().ViewportToWorld(cameras.UiCamera().ScreenToViewport(screen_position));
}

// The length of a horizontal line after its conversion.
static float Length(float size, const auto& convert) {
    // Subtracting the converted origin removes any shift between the two worlds and leaves the
    // scale. If a conversion turns x into 2x + 3, a size of 4 gives 11 - 3 = 8.
    return (convert(Vector3(size, 0, 0)) - convert(Vector3())).Length();
}
// The first camera decides what share of the picture the line takes, the second how many pixels
// that share is.
static float ScreenLength(float size, const Camera& seen_by, const Camera& screen_of) {
    return Length(size, [&](Vector3 point) { return screen_of.ViewportToScreen(seen_by.WorldToViewport(point)); });
}

float UiToLocationWorldSize(IGameRenderManager& cameras, float size) {
    return Length(size, [&](Vector3 point) { return UiToLocationPosition(cameras, point); });
}
float LocationWorldToCanvasScreenSize(IGameRenderManager& cameras, float size) {
    return ScreenLength(size, cameras.LocationCamera(), cameras.UiCamera());
}
float LocationWorldToLocationScreenSize(IGameRenderManager& cameras, float size) {
    return ScreenLength(size, cameras.LocationCamera(), cameras.LocationCamera());
}

} // namespace window_layer::placement
