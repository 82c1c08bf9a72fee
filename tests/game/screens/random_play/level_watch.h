// Remembers what the board has shown lately, and so what a player may expect to find when the program starts again.
#pragma once

#include <deque>

#include "tests/game/played_game.h"

namespace screens {

// What a player sees of a level in progress.
struct LevelSight {
    int level_index = 0;
    std::string cells;

    bool operator==(const LevelSight&) const = default;
};

// The level must go on from one of these, with no less time. Empty when nothing is owed.
struct OwedLevel {
    std::vector<LevelSight> sights;
    engine::TimeSpan time_left;
    // It may have been saved half way, and then does the rest when the level opens.
    bool was_booster_at_work = false;
};

// For one run of the program.
class LevelWatch {
public:
    explicit LevelWatch(PlayedGame& game);

    // None while no level is in progress.
    std::optional<LevelSight> Sight() const;
    // The game has had its occasion to save: no move up to now may be lost.
    void ExpectSaved();
    // Of a phone that loses its power, the last so many seconds before are gone, too.
    OwedLevel Owed(float unflushed_seconds = 0) const;
    // The daily puzzle is not.
    bool IsLevelSaved() const;

private:
    struct Moment {
        float since;
        std::optional<LevelSight> sight;
        bool is_owed;
        bool was_booster_at_work = false;
    };
    void Look();

    PlayedGame& game_;
    std::deque<Moment> moments_;
    engine::Subscription frames_, level_ends_;
};

} // namespace screens
