#pragma once

#include "game/sudoku/level_map/map_view.h"

namespace sudoku::level_map {

// Lets wind and light rest while a window lies over the map, and when the player has put the phone aside: as long as
// they move, the whole screen is drawn in every frame.
class Breeze final : public Component {
public:
    void OnEnable() override { untouched_seconds_ = 0; }
    void Update(float seconds) override;
    void OnDisable() override;

    static void Describe(auto& type) {
        type.Field("map", &Breeze::map_);
        type.Field("seconds_until_calm", &Breeze::seconds_until_calm_);
    }

private:
    Ref<SagaMapView> map_;
    float seconds_until_calm_ = 20, untouched_seconds_ = 0;
};

} // namespace sudoku::level_map
