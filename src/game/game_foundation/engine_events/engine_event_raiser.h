/*
 * Passes the calls that the engine makes on a component on to the events of `IEngineEventRaiser`.
 * Focus, pause and quit go to the bus first, then to the listeners here.
 */
#pragma once

#include "engine/scene/component.h"
#include "game/game_foundation/engine_events/engine_events.h"

namespace game_foundation::engine_events {

class EngineEventRaiser final : public engine::scene::Component, public IEngineEventRaiser {
public:
    void Init(custom_events::ICustomEventsManager* bus) override { bus_ = bus; }

    void Awake() override;
    void Update(float seconds) override { EngineUpdate.Raise(seconds); }
    void LateUpdate(float seconds) override { EngineLateUpdate.Raise(seconds); }
    void FixedUpdate(float) override { EngineFixedUpdate.Raise(); }
    void OnFocus(bool has_focus) override;
    void OnPause(bool is_paused) override;
    void OnQuit() override;

private:
    void Tick(const engine::FrameTime& time);

    // Null until `Init`; until then only the events are raised.
    custom_events::ICustomEventsManager* bus_ = nullptr;
    engine::Subscription tick_;
    // Scaled seconds since the last `OneSecondPassed`.
    float current_time_ = 0;
};

} // namespace game_foundation::engine_events
