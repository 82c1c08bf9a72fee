// The animations with which a window opens, closes, and steps back for another. A window whose root object has no such
// component opens and closes at once.
#pragma once

#include "engine/base/event.h"
#include "engine/scene/component.h"

namespace window_layer {

class WindowAsyncFlowComponent : public engine::scene::Component {
public:
    engine::Event<> ShowStarted, HideStarted, PauseStarted, ResumeStarted;

    // Each task ends with its animation, or when the window is destroyed.
    engine::Task<> Show() { return Begin(ShowStarted, &WindowAsyncFlowComponent::ShowInternal); }
    engine::Task<> Hide() { return Begin(HideStarted, &WindowAsyncFlowComponent::HideInternal); }
    engine::Task<> Pause() { return Begin(PauseStarted, &WindowAsyncFlowComponent::PauseInternal); }
    engine::Task<> Resume() { return Begin(ResumeStarted, &WindowAsyncFlowComponent::ResumeInternal); }
    // True from the beginning of a pause animation to the beginning of the next resume animation.
    virtual bool IsPaused() const = 0;

protected:
    virtual engine::Task<> ShowInternal() = 0;
    virtual engine::Task<> HideInternal() = 0;
    virtual engine::Task<> PauseInternal() = 0;
    virtual engine::Task<> ResumeInternal() = 0;

private:
    engine::Task<> Begin(const engine::Event<>& started, engine::Task<> (WindowAsyncFlowComponent::*move)()) {
        started.RaiseToEach();
        return (this->*move)();
    }
};

// Plays the animations with the animator on the same object. Its state machine needs the triggers "Show", "Hide",
// "Pause" and "Resume", and the final states "PopupIdle", "PopupInvisible" and "Pause": see
// content/animations/window.assets.yaml.
class AnimatorWindowAsyncFlowComponent final : public WindowAsyncFlowComponent {
public:
    bool IsPaused() const override { return is_paused_; }

private:
    engine::Task<> ShowInternal() override;
    engine::Task<> HideInternal() override;
    engine::Task<> PauseInternal() override;
    engine::Task<> ResumeInternal() override;

    bool is_paused_ = false;
};

} // namespace window_layer
