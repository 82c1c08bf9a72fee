/*
 * Joins the player's saved record, the config and a countdown to the next reset, and shows the
 * result as two observable flags and a timer. The getters answer straight from these members. When
 * the countdown finds a wrong clock it calls `UpdateToday`, and saves pass through the memento
 * methods, which read and replace the whole record.
 */
#pragma once

#include "engine/base/container.h"
#include "game/events/api/daily_sudoku.h"
#include "game/events/reset_countdown.h"
#include "game/game_foundation/random/random.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/sudoku/api/campaign.h"

namespace events::daily_sudoku {

// The key strings are the saved format: after a rename, the value in an existing save is no longer
// found. The initial values are those of a player without a save: feature off, notifications on.
struct DailySudokuUserDataProvider : core::serialize::SavedRecord<DailySudokuUserDataProvider> {
    bool is_feature_available = false;
    // Empty until an id is stored; the debug page takes an empty id to mean that one must still be
    // generated.
    std::string level_id;
    // When a daily level was last started, by the player's wall clock.
    engine::DateTime last_level_time;
    bool is_notifications_enabled = true;

    // Both parameters are deduced, so one list can serve a const record as well as a mutable one.
    static void Keys(auto& key, auto& model) {
        key("is_feature_available", model.is_feature_available);
        key("level_id", model.level_id);
        key("last_level_time", model.last_level_time);
        key("is_notifications_enabled", model.is_notifications_enabled);
    }
};

// The index of the level around which today's is looked for: `distance` levels ahead of the player, or as far back
// where the campaign ends.
int TargetLevelIndex(int max_level_index, int levels_count, int distance);

class DailySudokuFacade final : public IDailySudokuFacade {
    using Flag = ui_framework::values::IDynamicValueModelReadonly<bool>;

public:
    // The campaign needs the daily puzzle in turn, so it is looked up later.
    DailySudokuFacade(game_foundation::expressions::IExpressionsEvaluator& evaluator,
                      game_foundation::engine_events::IEngineEventRaiser& ticks,
                      engine::Later<sudoku::campaign::ICampaignGameModeFacade> campaign,
                      sudoku::level_data::GameLevelsDataProvider& levels, game_foundation::clock::ITimeProvider& clock)
        : evaluator_(evaluator),
          campaign_(campaign),
          levels_(levels),
          clock_(clock),
          countdown_(clock, ticks),
          wrong_clock_(countdown_.FoundWrongClock.Subscribe(this, &DailySudokuFacade::UpdateToday)) {}

    void Initialize(DailySudokuConfigModel config) override;
    void ValidateFeature() override;
    Flag& IsFeatureAvailableToken() override { return is_feature_available_; }
    Flag& IsLevelTodayAvailableToken() override { return is_level_today_available_; }

    // The reference leads into the saved record and changes with it, so copy the text to keep it.
    const std::string& CachedLevelId() const override { return user_data_.level_id; }
    engine::Task<std::string> GenerateLevelId() override;
    void LaunchLevel() override;
    ResetTimerValue& ResetTimerToken() override { return countdown_.Token(); }
    std::optional<engine::DateTime> NextResetTime() const override { return countdown_.End(); }
    const std::vector<DailySudokuRewardDataModel>& Rewards() const override { return config_.rewards.rewards; }

    bool IsNotificationsEnabled() const override { return user_data_.is_notifications_enabled; }
    void SetIsNotificationsEnabled(bool is_enabled) override;
    void Reset() override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::DailySudokuSaveKey; }
    core::serialize::IDataRepository GetMemento() override { return core::serialize::DataRepository::Of(user_data_); }
    // Replaces only the record. The two flags and the countdown are not touched here, so a load
    // alone tells their listeners nothing.
    void SetMemento(const core::serialize::IDataRepository& memento) override { user_data_.DeSerialize(memento); }
    void Run() override;
    // Only lowers the flag: the countdown and the subscription to it stay, so `UpdateToday` can
    // still be called afterwards.
    void Stop() override { is_run_ = false; }

private:
    void Start();
    void UpdateToday();

    game_foundation::expressions::IExpressionsEvaluator& evaluator_;
    engine::Later<sudoku::campaign::ICampaignGameModeFacade> campaign_;
    sudoku::level_data::GameLevelsDataProvider& levels_;
    game_foundation::clock::ITimeProvider& clock_;
    game_foundation::random::RandomProvider random_;

    DailySudokuConfigModel config_;
    DailySudokuUserDataProvider user_data_;
    ui_framework::values::DynamicValueModel<bool> is_feature_available_, is_level_today_available_;
    ResetCountdown countdown_;
    // Must stay below `countdown_`: members are built in the order of their declaration, and the
    // subscription needs the countdown's event. It is also destroyed first, while that event still
    // exists.
    engine::Subscription wrong_clock_;
    bool is_run_ = false, is_init_ = false;
};

} // namespace events::daily_sudoku
