// The frame and the application's life as events, for game code that is no component.
#pragma once

#include "engine/base/event.h"

namespace game_foundation::custom_events {
class ICustomEventsManager;
}

namespace game_foundation::engine_events {

// One for the whole application. What a listener throws ends that raise.
class IEngineEventRaiser {
public:
    virtual ~IEngineEventRaiser() = default;

    // Seconds of game time since the last frame; the late one comes after everything was updated.
    engine::Event<float> EngineUpdate;
    engine::Event<float> EngineLateUpdate;
    engine::Event<> EngineFixedUpdate;
    // True when the game goes to the background.
    engine::Event<bool> EngineApplicationPause;
    engine::Event<bool> EngineApplicationFocus;
    engine::Event<> EngineApplicationQuit;
    // Whenever the frames have added up to a second of game time, at most once a frame and before its updates. It falls
    // behind the clock: what must be right after a long time asks the clock.
    engine::Event<> OneSecondPassed;

    // Has pause, focus and quit thrown on this bus as well; null ends that.
    virtual void Init(custom_events::ICustomEventsManager* bus) = 0;
};

// Raises nothing by itself: a test raises the events of its own accord.
class StubEngineEventRaiser final : public IEngineEventRaiser {
public:
    void Init(custom_events::ICustomEventsManager*) override {}
};

} // namespace game_foundation::engine_events
