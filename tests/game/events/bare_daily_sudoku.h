// A daily puzzle for tests of a level without the rest of the game: its rewards, and how often it was launched.
#pragma once

#include "game/events/api/daily_sudoku.h"

namespace events::daily_sudoku {

// A test reads launches to see whether the level was started, and may change rewards, level_id or
// is_available to set the scene. The remaining methods do nothing or return empty values.
struct BareDailySudoku : IDailySudokuFacade {
    void LaunchLevel() override { ++launches; }
    const std::vector<DailySudokuRewardDataModel>& Rewards() const override { return rewards; }
    int launches = 0;
    // The thresholds rise from 0.5 to 1 and each reward has its own id, so a test can tell which
    // step was reached.
    std::vector<DailySudokuRewardDataModel> rewards{{.time_multiplier_threshold = 0.5f, .reward = {"", "first"}},
                                                    {.time_multiplier_threshold = 0.75f, .reward = {"", "second"}},
                                                    {.time_multiplier_threshold = 1, .reward = {"", "third"}}};

    void Initialize(DailySudokuConfigModel) override {}
    void ValidateFeature() override {}
    // Shares its value with the token of today's level, so changing is_available switches both
    // together.
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsFeatureAvailableToken() override { return is_available; }
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsLevelTodayAvailableToken() override {
        return is_available;
    }
    const std::string& CachedLevelId() const override { return level_id; }
    // This is no coroutine, so the exception leaves the call itself and not a later wait for the
    // task.
    engine::Task<std::string> GenerateLevelId() override { throw engine::StateError("there is no daily puzzle"); }
    ResetTimerValue& ResetTimerToken() override { return timer; }
    std::optional<engine::DateTime> NextResetTime() const override { return {}; }
    bool IsNotificationsEnabled() const override { return false; }
    void SetIsNotificationsEnabled(bool) override {}
    void Reset() override {}
    std::string MementoName() const override { return "DailySudoku"; }
    core::serialize::IDataRepository GetMemento() override { return {}; }
    void SetMemento(const core::serialize::IDataRepository&) override {}
    void Run() override {}
    void Stop() override {}

    // Empty until a test sets it. It is a member because CachedLevelId returns a reference.
    std::string level_id;
    ui_framework::values::DynamicValueModel<bool> is_available{true};
    ui_framework::values::DynamicValueModel<ResetTimer> timer;
};

} // namespace events::daily_sudoku
