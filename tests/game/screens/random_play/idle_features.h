// The calendar, the login days and the seven-day event, which the game's own start leaves idle.
#pragma once

#include "library/core/serialize/memento.h"
#include "tests/game/played_game.h"

namespace screens {

class IdleFeatures {
public:
    // As soon as the game has started, in every run.
    void WakeUp(PlayedGame& game);
    // The profile has no place for them, so this stands for their last save.
    void Keep(PlayedGame& game);

private:
    bool is_awake_ = false;
    core::serialize::DataRepository login_days_, calendar_;
};

} // namespace screens
