/*
 * Decides whether the device's back key counts as pressed. Other code adds and removes holders as
 * blockers, and while at least one of them is held the key reads as not pressed, whatever the
 * input says.
 */
#pragma once

#include "engine/input/input.h"
#include "engine/scene/world.h"
#include "game/game_foundation/models/holders.h"
#include "game/window_layer/api/back_button.h"

namespace window_layer {

class DeviceBackButtonController final : public IDeviceBackButtonController {
public:
    explicit DeviceBackButtonController(engine::scene::World& world) : world_(world) {}

    bool IsBackButtonEnabled() const override { return !blockers_.IsHeld(); }
    void AddBlocker(const core::runtime::Holder& blocker) override { blockers_.Add(blocker); }
    void RemoveBlocker(const core::runtime::Holder& blocker) override { blockers_.Remove(blocker); }
    bool IsBackButtonPressed() const override {
        // The blockers are asked first, so the input is not read at all while one is held.
        return IsBackButtonEnabled() && world_.Part<engine::input::Input>().WentDown(engine::input::Key::Back);
    }

private:
    engine::scene::World& world_;
    game_foundation::models::Holders blockers_;
};

} // namespace window_layer
