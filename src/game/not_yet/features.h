// Stand in for the daily puzzle, the tutorial, the shop and tracking until they are built.
#pragma once

#include "game/ads/api/tracking.h"
#include "game/events/api/daily_sudoku.h"
#include "game/shop/api/store.h"
#include "game/tutorial/api/graph_scenarios.h"

namespace not_yet {

// The state is in public fields, so code that holds the concrete class can change what the
// interface reports.
class DailySudoku : public events::daily_sudoku::IDailySudokuFacade {
public:
    // The token methods hand out references to these two, so this object must outlive whoever
    // keeps one.
    ui_framework::values::DynamicValueModel<bool> is_available, is_level_today_available;
    // Kept in memory only: a new object starts with true again, whatever was set before.
    bool reminds = true;

    void ValidateFeature() override {}
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsFeatureAvailableToken() override { return is_available; }
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsLevelTodayAvailableToken() override {
        return is_level_today_available;
    }
    // Not a coroutine, so the exception leaves the call itself and not the awaiting of a task.
    engine::Task<std::string> GenerateLevelId() override { throw engine::StateError("there is no daily puzzle yet"); }
    bool IsNotificationsEnabled() const override { return reminds; }
    void SetIsNotificationsEnabled(bool is_enabled) override { reminds = is_enabled; }
    void LaunchLevel() override {}
    const std::vector<events::daily_sudoku::DailySudokuRewardDataModel>& Rewards() const override {
        // The method returns a reference, so the empty list has to outlive the call; a static one
        // does, and all objects share it.
        static const std::vector<events::daily_sudoku::DailySudokuRewardDataModel> none;
        return none;
    }
};

// No step ever counts as completed here, so code must not wait for one.
class Tutorial final : public tutorial::graph::ITutorialGraphScenarioController {
public:
    bool HasActiveScenario() const override { return false; }
    bool IsStepCompleted(std::string_view) const override { return false; }
};

class ScenarioLauncher final : public tutorial::graph::IScenarioLauncher {
public:
    void Clear() override {}
};

class TutorialVisuals final : public tutorial::graph::ITutorialGraphVisualController {
public:
    bool StepInProgress() const override { return false; }
};

// `StoreManager` gives null, so callers have to check the pointer before they use it.
class Store final : public shop::IStoreFacade {
public:
    shop::IStoreManager* StoreManager() override { return nullptr; }
    bool IsInAppsReady() const override { return false; }
    bool IsPayer() const override { return false; }
};

class Tracking final : public ads::tracking::IAppTrackingTransparency {
public:
    bool IsPlatformSupported() const override { return false; }
    ads::tracking::AppTrackingStatus GetAppTrackingStatus() const override {
        return ads::tracking::AppTrackingStatus::NOT_DETERMINED;
    }
    // Reports completion without asking anyone, so that code waiting for the event can go on. The
    // status it then reads is still `NOT_DETERMINED`.
    void RunStatusRequest() override { StatusRequestCompleted.Raise(); }
};

// The base class has the same name, so it has to be written with its namespace.
class AdSettings final : public ads::tracking::AdSettings {
public:
    void SetAdvertiserTrackingEnabled(bool) override {}
};

} // namespace not_yet
