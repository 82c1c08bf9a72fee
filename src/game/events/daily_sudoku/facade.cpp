/*
 * Offers one sudoku level a day, chosen from the campaign near the player's progress. Launching a
 * level stores the time, and `UpdateToday` turns that time into a countdown to the next reset;
 * while it runs, today's level counts as taken. The chosen id stays in the user data until a reset
 * clears it, so repeated requests give the same level.
 */
#include "game/events/daily_sudoku/facade.h"

#include "game/game_foundation/clock/moment_ahead.h"
#include "game/sudoku/api/levels.h"
#include "library/bundles/references/loading.h"

namespace events::daily_sudoku {

using sudoku::level_data::SudokuGameLevelDataModel;

static constexpr int least_levels_ahead = 20, most_levels_ahead = 49;
// Levels before the target that are looked at; one fewer after it.
static constexpr int neighbours = 5;
static constexpr int longest_level_seconds = 600;

// Mirrors the distance backwards when the campaign is too short: with 120 levels, progress 100 and
// distance 30, 130 is out of range and 70 is taken. Progress 10 of 30 with distance 25 would give
// -15, which becomes 0.
int TargetLevelIndex(int max_level_index, int levels_count, int distance) {
    const int ahead = max_level_index + distance;
    return ahead < levels_count ? ahead : std::max(0, max_level_index - distance);
}

// The id is taken by value because the coroutine may outlive the caller's string; `levels` is a
// reference and must last until the task ends. An unknown id throws, while a failed load or an
// asset of another type gives null.
engine::Task<std::shared_ptr<const SudokuGameLevelDataModel>> LoadLevelConfig(
    const sudoku::level_data::GameLevelsDataProvider& levels, std::string level_id) {
    const auto* const level = levels.GetLevelData(level_id);
    if (!level) throw engine::KeyError("there is no level " + level_id);
    const auto loading = bundles::references::LoadResource(level->level_config_reference);
    const auto [status, result] = co_await core::tasks::WaitDataTask(*loading);
    if (!core::tasks::IsSuccess(status)) co_return nullptr;
    co_return std::dynamic_pointer_cast<const SudokuGameLevelDataModel>(result.Object<engine::Asset>());
}

// --- the start ---

void DailySudokuFacade::Initialize(DailySudokuConfigModel config) {
    config_ = std::move(config);
    is_init_ = true;
    if (is_run_) Start();
}

void DailySudokuFacade::Run() {
    is_run_ = true;
    if (is_init_) Start();
}

void DailySudokuFacade::Start() {
    is_feature_available_.SetValue(user_data_.is_feature_available);
    UpdateToday();
}

void DailySudokuFacade::ValidateFeature() {
    if (!is_init_ || is_feature_available_.Value() || !evaluator_.Evaluate<bool>(config_.availability_condition))
        return;
    user_data_.is_feature_available = true;
    is_feature_available_.SetValue(true);
    MementoChanged.Raise(*this);
}

// --- the day ---

void DailySudokuFacade::UpdateToday() {
    // Stopped first, since the last line reads a running countdown as a level already played
    // today.
    countdown_.Stop();
    if (is_feature_available_.Value()) {
        const engine::DateTime now = clock_.GetNowDateTime();
        // Must come before the reset is computed, which starts from this stored time.
        if (game_foundation::clock::RepairWallTimeAhead(user_data_.last_level_time, now)) MementoChanged.Raise(*this);
        const engine::DateTime reset =
            NextResetAfter(user_data_.last_level_time, config_.reset_data_model.time_of_day_in_seconds);
        if (now < reset) {
            countdown_.Start(reset, [this] {
                user_data_.level_id.clear();
                UpdateToday();
            });
        } else if (!user_data_.level_id.empty()) {
            // The reset passed while no countdown was running, so the old level is dropped here.
            user_data_.level_id.clear();
            MementoChanged.Raise(*this);
        }
    }
    is_level_today_available_.SetValue(!countdown_.IsRunning());
}

void DailySudokuFacade::LaunchLevel() {
    // Set before `UpdateToday`, which needs the new time to start the countdown.
    user_data_.last_level_time = clock_.GetNowDateTime();
    UpdateToday();
    MementoChanged.Raise(*this);
}

engine::Task<std::string> DailySudokuFacade::GenerateLevelId() {
    if (!user_data_.level_id.empty()) co_return user_data_.level_id;

    const int count = int(campaign_->Levels().size());
    const int target = TargetLevelIndex(campaign_->MaxLevelIndex(), count,
                                        random_.GetRange(least_levels_ahead, most_levels_ahead + 1));
    std::vector<std::string> short_ones;
    // The window is cut at both ends of the campaign: target 2 looks at levels 0 to 6, given
    // enough levels.
    for (int index = std::max(0, target - neighbours); index < std::min(count, target + neighbours); ++index) {
        const std::string id = campaign_->Levels().at(index).id;
        const auto level = co_await LoadLevelConfig(levels_, id);
        // A level whose config did not load is passed over, and one of exactly 600 seconds still
        // counts as short.
        if (level && level->max_time <= longest_level_seconds) short_ones.push_back(id);
    }
    const std::string chosen =
        short_ones.empty() ? campaign_->Levels().at(target).id : random_.GetRandomItem(short_ones);
    user_data_.level_id = chosen;
    MementoChanged.Raise(*this);
    co_return chosen;
}

void DailySudokuFacade::SetIsNotificationsEnabled(bool is_enabled) {
    if (std::exchange(user_data_.is_notifications_enabled, is_enabled) != is_enabled) MementoChanged.Raise(*this);
}

void DailySudokuFacade::Reset() {
    user_data_ = {};
    // Publishes the cleared availability and stops the countdown of the level played before.
    Start();
    MementoChanged.Raise(*this);
}

} // namespace events::daily_sudoku
