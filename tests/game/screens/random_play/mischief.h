// Trouble from other features at random moments: a stranger's modal, listeners that throw, popups that fail to open.
#pragma once

#include "game/game_foundation/random/random.h"
#include "tests/game/screens/troublemakers.h"

namespace screens {

// For one run of the program.
class Mischief {
public:
    Mischief(PlayedGame& game, game_foundation::random::IRandomProvider& chance) : game_(game), chance_(chance) {}

    // Some trouble that comes soon; tells which. Not before the game has started.
    std::string Plan();
    // An error in the log that is not the direct trace of such trouble.
    static bool IsUnplannedError(const engine::LogLine& line);

    // What is planned waits while this lives.
    class Truce {
    public:
        explicit Truce(Mischief& mischief) : mischief_(mischief) { mischief_.has_truce_ = true; }
        ~Truce() { mischief_.has_truce_ = false; }

    private:
        Mischief& mischief_;
    };

private:
    void Listen();
    bool OneIn(int count) { return chance_.GetRange(0, count) == 0; }
    // Uses up one of those that are left, at one in so many occasions.
    bool Strikes(int& left, int rarity);

    PlayedGame& game_;
    game_foundation::random::IRandomProvider& chance_;
    engine::Subscriptions listening_;
    bool is_listening_ = false, has_truce_ = false;
    int strangers_left_ = 0, throws_left_ = 0, failures_left_ = 0;
};

} // namespace screens
