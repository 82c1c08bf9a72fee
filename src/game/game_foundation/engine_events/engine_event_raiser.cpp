#include "game/game_foundation/engine_events/engine_event_raiser.h"

#include "engine/base/guarded.h"
#include "engine/scene/world.h"
#include "game/game_foundation/custom_events/custom_events.h"

namespace game_foundation::engine_events {

using custom_events::CustomEventTriggerType;

// A listener of the bus that fails must not keep the game from saving.
static void TellBus(const auto& call) { engine::Guarded("engine_events.EngineEventRaiser", call); }

void EngineEventRaiser::Awake() {
    tick_ = GetWorld().On(engine::scene::Phase::Tick).Subscribe(this, &EngineEventRaiser::Tick);
}

void EngineEventRaiser::Tick(const engine::FrameTime& time) {
    current_time_ += time.scaled;
    if (current_time_ < 1) return;
    // The time above a second is dropped, so that a frame never ticks twice.
    current_time_ = 0;
    OneSecondPassed.Raise();
}

void EngineEventRaiser::OnFocus(bool has_focus) {
    if (bus_)
        TellBus([&] { bus_->ThrowEvent(CustomEventTriggerType::GameFocusChanged, {{"focus_status", has_focus}}); });
    EngineApplicationFocus.Raise(has_focus);
}

void EngineEventRaiser::OnPause(bool is_paused) {
    if (bus_)
        TellBus([&] { bus_->ThrowEvent(CustomEventTriggerType::GamePausedChanged, {{"pause_status", is_paused}}); });
    EngineApplicationPause.Raise(is_paused);
}

void EngineEventRaiser::OnQuit() {
    if (bus_) TellBus([&] { bus_->ThrowEvent(CustomEventTriggerType::GameQuit); });
    EngineApplicationQuit.Raise();
}

} // namespace game_foundation::engine_events
