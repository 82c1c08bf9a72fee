/*
 * Adds up real time between frames and raises it as events while its object is active.
 */
#include "library/diagnostics/lags/frame_updater.h"

#include "engine/scene/world.h"

namespace diagnostics::lags {

void FrameUpdater::SetActive(bool is_active) {
    frame_to_skip_ = GetWorld().FrameCount();
    GetObject().SetActive(is_active);
}

void FrameUpdater::OnEnable() { OnActive.Raise(true); }

void FrameUpdater::OnDisable() {
    // Makes the first Update after enabling measure nothing, so that a step begun while inactive
    // is not taken for a long frame.
    seconds_.reset();
    OnActive.Raise(false);
}

void FrameUpdater::Update(float) {
    const engine::scene::World& world = GetWorld();
    if (!seconds_) {
        seconds_ = 0;
        return;
    }
    *seconds_ += world.LastStep().real;
    if (world.FrameCount() == frame_to_skip_) return;
    OnUpdate.Raise({world.RealTime(), std::exchange(*seconds_, 0), int(world.FrameCount())});
}

} // namespace diagnostics::lags
