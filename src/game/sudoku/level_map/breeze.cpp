/*
 * Sets the weather's calm flag from the time since the last touch, or at once while the map is
 * blocked; disabling the component ends the calm.
 */
#include "game/sudoku/level_map/breeze.h"

#include "engine/input/input.h"
#include "library/shader_effects/shared/weather.h"

namespace sudoku::level_map {

using shader_effects::Weather;

void Breeze::Update(float seconds) {
    const bool is_covered = map_ && map_->IsBlocked();
    const bool is_touched = !GetWorld().Part<engine::input::Input>().Touches().empty();
    // A covered map also resets the count, so the full wait begins anew once it is uncovered.
    untouched_seconds_ = is_covered || is_touched ? 0 : untouched_seconds_ + seconds;
    GetWorld().Part<Weather>().is_calm = is_covered || untouched_seconds_ > seconds_until_calm_;
}

void Breeze::OnDisable() { GetWorld().Part<Weather>().is_calm = false; }

} // namespace sudoku::level_map
