// Protects against unwanted purchases, advertisements and losses: a window may open, or come back, under a finger that
// is still tapping something else. So a button that costs something, or throws something away, has a `FingerGuard`,
// and sleeps until the finger has rested.
#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/pointer.h"

namespace window_layer::controls {

// How long no window has moved, and how long nobody has tapped anything: `world.Part<FingerRest>()`.
class FingerRest {
public:
    explicit FingerRest(engine::scene::World& world);

    // To be called when a window comes or goes, or takes taps again. It begins anew by itself when the player comes
    // back to the game.
    void BeginAnew() { began_ = world_.Time(); }
    bool IsLongEnough() const {
        return world_.Time() >= began_ + seconds_in_window && world_.Time() >= last_tap_ + seconds_after_tap;
    }

private:
    // A second tap by mistake comes up to 1.4 s after the one that has opened or closed a window.
    static constexpr float seconds_in_window = 1.5f;
    // Somebody who means every tap leaves more time than this between them.
    static constexpr float seconds_after_tap = 0.7f;
    void WatchForTaps();

    engine::scene::World& world_;
    float began_ = world_.Time(), last_tap_ = 0;
    // Scrolling is no tap.
    std::set<int> moved_fingers_;
    engine::Subscription touches_, focus_;
};

class FingerGuard final : public engine::scene::Component, public engine::ui::IPressReceiver {
public:
    // Whether a finger that comes down now can use the button.
    bool IsAwake() const { return !IsActiveAndEnabled() || GetWorld().Part<FingerRest>().IsLongEnough(); }

    // What the button is when a finger comes down, it stays until that lets go. The click that brings the player back
    // may come before the first update.
    void OnPointerDown(const engine::ui::PointerEvent&) override {
        Update(0);
        is_held_ = true;
    }
    void OnPointerUp(const engine::ui::PointerEvent&) override { is_held_ = false; }
    void OnEnable() override;
    void OnDisable() override;
    void Update(float) override;

private:
    engine::Ref<engine::ui::CanvasGroup> group_;
    bool is_held_ = false;
};

} // namespace window_layer::controls
