/*
 * Blocks the current window for a number of seconds. Every frame Update() takes off the time
 * passed and blocks whichever window is current then, so one that opens meanwhile is blocked too.
 */
#pragma once

#include "game/game_foundation/engine_events/engine_events.h"
#include "game/window_layer/api/window_system.h"
#include "game/window_layer/infrastructure/window_system.h"

namespace window_layer {

class UiBlockTimeController final : public IUiBlockTimeController {
public:
    UiBlockTimeController(game_foundation::engine_events::IEngineEventRaiser& frames, WindowSystem& windows)
        : frames_(frames), windows_(windows) {}

    // A second call replaces the time left: Block(5) followed at once by Block(2) ends after 2
    // seconds.
    void Block(float seconds) override;
    void Unlock() override;
    bool IsBlock() const override { return bool(updates_); }

private:
    void Update(float seconds);
    void BlockCurrentWindow();

    game_foundation::engine_events::IEngineEventRaiser& frames_;
    WindowSystem& windows_;
    float seconds_left_ = 0;
    engine::Subscription updates_;
};

} // namespace window_layer
