#pragma once

#include "game/game_foundation/touches/collider_event_listener.h"

namespace sudoku::level_map {

// Touches on the map, with their position in the world. A button passes them to its location, that to its slot, and
// that to the map.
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
