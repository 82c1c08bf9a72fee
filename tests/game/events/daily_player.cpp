/*
 * Starts a game under Berlin time, puts the player at campaign index 13 and has both daily
 * features validated there. Tests then reach the puzzle, the wheel, the phone and the currencies
 * through accessors that look them up in the running program at each call, so a restart leaves no
 * stale reference behind. The methods that move the clock take wall time and hand the game UTC.
 */
#include "tests/game/events/daily_player.h"

#include "engine/data/json.h"
#include "game/app/api/server_configs.h"
#include "game/sudoku/api/campaign.h"

namespace events {

BerlinTime::BerlinTime() {
    if (const char* const zone = getenv("TZ")) before_ = zone;
    // The sign in TZ counts westwards, so CET-1 is one hour ahead of UTC.
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
}

BerlinTime::~BerlinTime() {
    before_ ? setenv("TZ", before_->c_str(), 1) : unsetenv("TZ");
    tzset();
}

DateTime At(std::string_view time) { return engine::ParseDateTime(time, "yyyy-MM-dd HH:mm:ss").value(); }

core::serialize::DataRepository FromJson(std::string_view json) {
    return core::serialize::DataRepository(engine::ReadJson(json).SharedEntries());
}

std::string JsonOf(const core::serialize::DataRepository& data) { return engine::WriteJson(data.GetRawDictionary()); }

// Reads the ticks as local time, whatever kind the argument has: 12:00 on 1 June 2026 in Berlin
// becomes 10:00 UTC.
static DateTime UtcOf(DateTime wall_time) { return DateTime(wall_time.Ticks(), engine::TimeZone::Local).ToUtc(); }

DailyPlayer::DailyPlayer(PlayedGame::Begin prepare) : game(std::move(prepare)) {
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(13);
    Puzzle().ValidateFeature();
    Wheel().ValidateFeature();
}

daily_sudoku::IDailySudokuFacade& DailyPlayer::Puzzle() { return game.Get<daily_sudoku::IDailySudokuFacade>(); }
daily_spin::IDailySpinFacade& DailyPlayer::Wheel() { return game.Get<daily_spin::IDailySpinFacade>(); }

stand_ins::phone::LocalNotifications& DailyPlayer::Phone() { return game.Get<stand_ins::phone::LocalNotifications>(); }

game_foundation::user_data::UserProfileItemInt& DailyPlayer::Coins() {
    return game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins();
}

game_foundation::user_data::UserProfileItemInt& DailyPlayer::Gems() {
    return game.Get<game_foundation::user_data::IUserProfileDataProvider>().Gems();
}

daily_spin::DailySpinConfigModel DailyPlayer::PackagedWheel() {
    return game.Get<app::server_configs::IServerConfigsManager>().GetConfig<daily_spin::DailySpinConfigModel>(
        "daily_spin_config");
}

// The reference points into the wheel's own rewards, so a caller can get the segment's index from
// its address.
const daily_spin::SpinRewardModel& DailyPlayer::Turn(SpinPriceType type) {
    const auto turn = Spins(type).Spin(Wheel().GetPossibleSpinRewards());
    return *turn.Result();
}

std::string DailyPlayer::TodaysLevel() {
    const auto choice = Puzzle().GenerateLevelId();
    game.RunUntil([&] { return choice.IsDone(); });
    return choice.Result();
}

void DailyPlayer::SetClock(DateTime wall_time) { game.SetTime(UtcOf(wall_time)); }

void DailyPlayer::ComeBackAt(DateTime wall_time) {
    // The clock changes while the game is paused, and the step after the return gives it a frame
    // at the new time.
    game.Program().SetPaused(true);
    game.SetTime(UtcOf(wall_time));
    game.Program().SetFocus(true);
    game.Step();
}

void DailyPlayer::StartAgainAt(DateTime wall_time) {
    game.Run(0.1f);
    game.Kill();
    game.SetTime(UtcOf(wall_time));
    game.Start();
}

} // namespace events
