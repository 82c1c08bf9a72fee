#pragma once

#include "game/game_foundation/touches/collider_event_listener.h"

namespace sudoku::level_map {

// A finger on the map, with its place in the world. It is handed up: button, location, slot, map.
struct TouchEvents {
    engine::Event<engine::Vector3> TouchDown, TouchUp, TouchMove;

protected:
    void HandUp(TouchEvents& source, engine::Subscriptions& subscriptions) {
        Repeat(source.TouchDown, source.TouchUp, source.TouchMove, subscriptions);
    }
    void HandUp(game_foundation::touches::ColliderEventListener& source, engine::Subscriptions& subscriptions) {
        Repeat(source.MouseDown, source.MouseUp, source.MouseDrag, subscriptions);
    }

private:
    using Touch = engine::Event<engine::Vector3>;
    void Repeat(Touch& down, Touch& up, Touch& move, engine::Subscriptions& subscriptions) {
        subscriptions += down.Subscribe([this](engine::Vector3 place) { TouchDown.Raise(place); });
        subscriptions += up.Subscribe([this](engine::Vector3 place) { TouchUp.Raise(place); });
        subscriptions += move.Subscribe([this](engine::Vector3 place) { TouchMove.Raise(place); });
    }
};

} // namespace sudoku::level_map
