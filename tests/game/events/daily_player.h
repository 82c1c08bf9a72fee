// A player who has come far enough for the daily puzzle and the wheel. It is 1 June 2026, at 12:00 in Berlin.
#pragma once

#include <gmock/gmock.h>

#include "game/events/api/daily_spin.h"
#include "game/events/api/daily_sudoku.h"
#include "game/game_foundation/user_data/currencies.h"
#include "stand_ins/phone/local_notifications.h"
#include "tests/game/played_game.h"

namespace events {

using daily_spin::SpinPriceType;
using engine::DateTime;
using engine::TimeSpan;
using window_layer::ScenarioType;

// Sets the clocks of the program to the time of Berlin for as long as it lives.
class BerlinTime {
public:
    BerlinTime();
    ~BerlinTime();

private:
    std::optional<std::string> before_;
};

// "2026-06-01 12:00:00"
DateTime At(std::string_view time);
core::serialize::DataRepository FromJson(std::string_view json);
std::string JsonOf(const core::serialize::DataRepository& data);

class DailyPlayer : public testing::Test, BerlinTime {
protected:
    explicit DailyPlayer(PlayedGame::Begin prepare = {});

    daily_sudoku::IDailySudokuFacade& Puzzle();
    daily_spin::IDailySpinFacade& Wheel();
    daily_spin::ISpinController& Spins(SpinPriceType type) { return *Wheel().GetSpinController(type); }
    stand_ins::phone::LocalNotifications& Phone();
    game_foundation::user_data::UserProfileItemInt& Coins();
    game_foundation::user_data::UserProfileItemInt& Gems();
    daily_spin::DailySpinConfigModel PackagedWheel();

    bool HasPuzzle() { return Puzzle().IsLevelTodayAvailableToken().Value(); }
    bool HasFreeTurn() { return Spins(SpinPriceType::Free).IsSpinAvailableToken().Value(); }
    // Without the window, so nothing is granted.
    const daily_spin::SpinRewardModel& Turn(SpinPriceType type);
    std::string TodaysLevel();

    // While the game goes on.
    void SetClock(DateTime wall_time);
    // The game lies in the background until the wall clock shows this, which may be earlier.
    void ComeBackAt(DateTime wall_time);
    // The same with the game killed, once all is saved.
    void StartAgainAt(DateTime wall_time);

    PlayedGame game;
};

} // namespace events
