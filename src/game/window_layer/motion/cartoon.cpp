/*
 * Fits a cartoon's camera to the screen and reports when its clip has stopped. The controller
 * sizes the camera first and then waits for one stop of the player.
 */
#include "game/window_layer/motion/cartoon.h"

#include "engine/graphics/screen.h"

namespace window_layer::motion {

using engine::Vector2;

static constexpr Vector2 rect_size_default{1080, 1920}, rect_size_min{1080, 1920}, rect_size_max{1440, 2520};
static constexpr float pixels_per_unit = 100;

// The height to show, in pixels. Aspect 0.5 gives 1080 / 0.5 = 2160, so that the full width fits;
// 0.75 gives 1920; 1.0 gives 1440, as the width may not pass 1440.
static float ViewHeight(float aspect) {
    const float height = rect_size_default.x / aspect, width = aspect * rect_size_default.y;
    if (height > rect_size_max.y) return rect_size_max.y;
    if (width > rect_size_max.x) return rect_size_max.x / aspect;
    return width < rect_size_min.x ? height : rect_size_min.y;
}

void CartoonCameraView::Initialize() {
    const Vector2 screen = GetWorld().Part<engine::graphics::Screen>().Size();
    // An orthographic size is half the view's height in units: 1920 pixels give 9.6.
    GetObject().GetOrAdd<engine::graphics::Camera>().orthographic_size =
        ViewHeight(screen.x / screen.y) * 0.5f / pixels_per_unit;
}

void CartoonControllerView::Initialize() {
    if (camera) camera->Initialize();
    if (!timeline_player) return;
    stop_ = timeline_player->Stopped.Subscribe([this] {
        // Dropped before `OnCompleted`, so that an `Initialize` called from there keeps its new
        // subscription.
        stop_ = {};
        // A player also stops when it is put to sleep with the whole cartoon.
        if (GetObject().IsActive()) OnCompleted();
    });
}

} // namespace window_layer::motion
