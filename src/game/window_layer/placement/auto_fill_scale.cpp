/*
 * Fits a sprite to a camera that may not exist yet. Enabling starts a routine that waits for a
 * shown sprite, then looks once a frame for the camera with the given name, and scales when it is
 * found. From then on each update compares the camera's orthographic size with the one last used.
 * Disabling stops the routine and forgets the camera, so the next enabling searches anew.
 */
#include "game/window_layer/placement/auto_fill_scale.h"

#include "engine/base/errors.h"
#include "engine/graphics/screen.h"

namespace window_layer::placement {

void AutoFillScaleComponent::OnEnable() {
    if (!sprite) throw engine::ArgumentError("Invalid sprite");
    search_ = StartRoutine(FindCamera());
}

engine::Routine AutoFillScaleComponent::FindCamera() {
    co_await engine::Until([this] { return sprite && sprite->IsEnabled() && sprite->sprite; });
    while (!game_camera_) {
        co_await engine::NextFrame();
        const auto cameras = GetWorld().Part<engine::graphics::Stage>().Cameras();
        const auto found =
            std::ranges::find(cameras, camera_name, [](auto* camera) { return camera->GetObject().name; });
        if (found != cameras.end()) game_camera_ = *found;
    }
    Scale();
}

void AutoFillScaleComponent::Update(float) {
    if (game_camera_ && std::abs(game_camera_->orthographic_size - orthographic_size_) >= 0.001f) Scale();
}

void AutoFillScaleComponent::OnDisable() {
    StopRoutine(search_);
    game_camera_ = nullptr;
}

void AutoFillScaleComponent::Scale() {
    if (!sprite || !sprite->sprite) return;
    orthographic_size_ = game_camera_->orthographic_size;
    const engine::Vector2 screen = GetWorld().Part<engine::graphics::Screen>().Size(), own = sprite->sprite->Size();
    // The orthographic size is half the height of the view. With size 5 on a screen of 1920 by
    // 1080 the view is 10 high and about 17.8 wide.
    const float height = 2 * orthographic_size_, width = height / screen.y * screen.x;
    // The larger ratio covers both directions, and the surplus of the other one hangs over the
    // edge. In a view of 10 by 17.8 a sprite of 4 by 4 needs 2.5 and 4.45, so it gets 4.45.
    const float scale = std::max(height / own.y, width / own.x);
    sprite->GetObject().SetLocalScale({scale, scale, scale});
}

} // namespace window_layer::placement
