// The frame and the application's life as events, for game code that is no component.
#pragma once

#include "engine/base/event.h"

namespace game_foundation::custom_events {
class ICustomEventsManager;
}

namespace game_foundation::engine_events {

// There is one for the whole application. An exception of a listener ends the raise in which it is thrown.
class IEngineEventRaiser {
public:
    virtual ~IEngineEventRaiser() = default;

    // Raised in every frame with the seconds of game time since the last one; the late event after everything was
    // updated.
    engine::Event<float> EngineUpdate;
    engine::Event<float> EngineLateUpdate;
    engine::Event<> EngineFixedUpdate;
    // True when the game goes to the background.
    engine::Event<bool> EngineApplicationPause;
    engine::Event<bool> EngineApplicationFocus;
    engine::Event<> EngineApplicationQuit;
    // Raised whenever the frames have added up to a second of game time, at most once a frame and before its updates.
    // Such seconds fall behind the clock, so whatever must be right after a long time asks the clock.
    engine::Event<> OneSecondPassed;

    // Has pause, focus and quit thrown on this bus as well; null ends that.
    virtual void Init(custom_events::ICustomEventsManager* bus) = 0;
};

// For tests, which raise its events themselves.
class StubEngineEventRaiser final : public IEngineEventRaiser {
public:
    void Init(custom_events::ICustomEventsManager*) override {}
};

} // namespace game_foundation::engine_events
