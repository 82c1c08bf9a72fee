/*
 * Measures how long the fingers have rested, and makes a guarded button usable or not by that.
 * `FingerRest` notes the time of each tap, and each enabled `FingerGuard` asks it at every update.
 */
#include "game/window_layer/controls/finger_guard.h"

namespace window_layer::controls {

using engine::input::TouchPhase;

FingerRest::FingerRest(engine::scene::World& world)
    : world_(world),
      touches_(world.On(engine::scene::Phase::Touches).Subscribe([this](const auto&) { WatchForTaps(); })),
      focus_(world.FocusChanged.Subscribe([this](bool has_focus) {
          if (has_focus) BeginAnew();
      })) {}

void FingerRest::WatchForTaps() {
    for (const engine::input::Touch& touch : world_.Part<engine::input::Input>().Touches()) {
        if (touch.phase == TouchPhase::Moved) moved_fingers_.insert(touch.finger);
        // Relies on the order of the phases: those before `Ended` belong to a finger that is still
        // down.
        if (touch.phase < TouchPhase::Ended) continue;
        // Forgotten at a cancelled touch too, or the next touch with the same number would count
        // as scrolling.
        const bool has_moved = moved_fingers_.erase(touch.finger) > 0;
        if (touch.phase == TouchPhase::Ended && !has_moved) last_tap_ = world_.Time();
    }
}

void FingerGuard::OnEnable() {
    group_ = GetObject().GetOrAdd<engine::ui::CanvasGroup>();
    // A button hidden under a finger may miss the release, and would then stay held.
    is_held_ = false;
    Update(0);
}

void FingerGuard::OnDisable() {
    // Without the guard nothing would wake the group again.
    if (group_) group_->SetInteractable(true);
}

void FingerGuard::Update(float) {
    if (!is_held_ && group_) group_->SetInteractable(GetWorld().Part<FingerRest>().IsLongEnough());
}

} // namespace window_layer::controls
