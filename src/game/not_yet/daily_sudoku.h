// Stands in for the daily puzzle until it is built.
#pragma once

#include "game/events/api/daily_sudoku.h"

namespace not_yet {

class DailySudoku : public events::daily_sudoku::IDailySudokuFacade {
public:
    ui_framework::values::DynamicValueModel<bool> is_available, is_level_today_available;
    bool reminds = true;

    void ValidateFeature() override {}
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsFeatureAvailableToken() override { return is_available; }
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsLevelTodayAvailableToken() override {
        return is_level_today_available;
    }
    engine::Task<std::string> GenerateLevelId() override { throw engine::StateError("there is no daily puzzle yet"); }
    bool IsNotificationsEnabled() const override { return reminds; }
    void SetIsNotificationsEnabled(bool is_enabled) override { reminds = is_enabled; }
    void LaunchLevel() override {}
    const std::vector<events::daily_sudoku::DailySudokuRewardDataModel>& Rewards() const override {
        static const std::vector<events::daily_sudoku::DailySudokuRewardDataModel> none;
        return none;
    }
};

} // namespace not_yet
