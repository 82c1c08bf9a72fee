// What surrounds the game does as it pleases: servers and other companies' services answer late, twice, wrongly or
// never, the network comes and goes, clocks jump, links and notifications open the game, and the player has another
// device.
#pragma once

#include "game/game_foundation/random/random.h"
#include "tests/game/played_game.h"

namespace screens {

// By which one knows a profile that comes from there.
inline constexpr int coins_on_tablet = 77'777;

// For all runs of the program.
class OutsideWorld {
public:
    explicit OutsideWorld(game_foundation::random::IRandomProvider& chance) : chance_(chance) {}
    ~OutsideWorld();
    OutsideWorld(const OutsideWorld&) = delete;

    // Between assembling and launching: how the services behave from their first moment on, and what opens the game.
    void Surround(engine::application::Application& application);
    // Something changes while the game runs; tells what.
    std::string Change(PlayedGame& game);
    // The same player's progress grows elsewhere, or that of the account with which he may log in here; tells which.
    std::string PlayOnTablet(engine::Container& services);
    // From now on everybody answers, at once and well.
    void CalmDown(PlayedGame& game);

    // An error that the game may log because of all this.
    static bool Explains(const engine::LogLine& line);

private:
    // These tell what they have done.
    std::string UpsetService(engine::Container& services);
    std::string UpsetBackend(engine::Container& services);
    std::string UpsetStore(engine::Container& services);
    std::string UpsetAds(engine::Container& services);
    std::string UpsetSocialNetwork(engine::Container& services);
    std::string UpsetSmallServices(engine::Container& services);
    std::string ChangeNetwork();
    std::string MoveClock(PlayedGame& game);
    std::string MoveServersClock();
    std::string Travel();
    std::string OpenLink(PlayedGame& game);

    std::string AnyLink();
    int Below(int limit) { return chance_.GetRange(0, limit); }
    bool OneIn(int count) { return Below(count) == 0; }
    template <class T>
    T OneOf(std::initializer_list<T> choices) {
        return choices.begin()[Below(int(choices.size()))];
    }

    game_foundation::random::IRandomProvider& chance_;
    // The backend's clock against the device's.
    engine::TimeSpan servers_lead_;
    engine::Subscription server_times_;
};

} // namespace screens
