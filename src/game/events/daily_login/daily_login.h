// Counts the days on which the player has run the game. Today's start leaves it idle: see docs/daily.md.
#pragma once

#include "game/game_foundation/clock/clock.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/game_foundation/models/saved_values.h"
#include "game/game_foundation/saving/save_utils.h"
#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace events::daily_login {

// The config "daily_login_config".
struct DailyLoginModuleDataProvider {
    // Whether days follow the player's wall clock; otherwise they follow UTC.
    bool use_local_time = true;
    // When a login day begins; midnight when the config has no readable time. Its key "time" stands beside
    // "UseLocalTime".
    game_foundation::models::TimeDataModel day_start_time;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct DailyLoginModuleUserDataProvider : core::serialize::SavedRecord<DailyLoginModuleUserDataProvider> {
    // When the first and the last login day began.
    engine::DateTime first_login_date, last_login_date;
    int logged_in_days = 0;

    static void Keys(auto& key, auto& model) {
        key("first_login_date", model.first_login_date);
        key("last_login_date", model.last_login_date);
        key("logged_in_days", model.logged_in_days);
    }
};

// Days are counted once both the config and the player's data are there, in whichever order they come.
class DailyLoginModuleFacade final : public core::serialize::IMementoController {
public:
    DailyLoginModuleFacade(game_foundation::engine_events::IEngineEventRaiser& ticks,
                           game_foundation::clock::ITimeProvider& clock)
        : ticks_(ticks), clock_(clock) {}

    void InitializeData(DailyLoginModuleDataProvider config);
    bool DataInitialized() const { return config_ && has_user_data_; }

    engine::Event<> DayChanged;
    // The first run is day 1. Days without a run are not counted, and the count never goes down.
    int LoggedInDays() const { return user_data_.logged_in_days; }
    engine::DateTime FirstLoginDateTime() const { return user_data_.first_login_date; }
    engine::DateTime LastLoginDateTime() const { return user_data_.last_login_date; }
    int GetTotalDaysSinceFirstLogin() const;
    // Changes every second while days are counted.
    ui_framework::values::IDynamicValueModelReadonly<engine::TimeSpan>& TimeToNextDay() { return time_to_next_day_; }

    // Now, on the clock that the config has chosen.
    engine::DateTime GetDateTime() const;
    // When the present day began. Its very first instant still belongs to the day before.
    engine::DateTime GetCurrentLoginTime() const;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::DailyLoginSaveKey; }
    core::serialize::IDataRepository GetMemento() override { return core::serialize::DataRepository::Of(user_data_); }
    void SetMemento(const core::serialize::IDataRepository& memento) override { user_data_.DeSerialize(memento); }
    void Run() override;
    void Stop() override { tick_ = {}; }

private:
    void StartWhenComplete();
    void Update();

    game_foundation::engine_events::IEngineEventRaiser& ticks_;
    game_foundation::clock::ITimeProvider& clock_;
    std::optional<DailyLoginModuleDataProvider> config_;
    DailyLoginModuleUserDataProvider user_data_;
    bool has_user_data_ = false;
    ui_framework::values::DynamicValueModel<engine::TimeSpan> time_to_next_day_{engine::TimeSpan::Days(1)};
    engine::Subscription tick_;
};

} // namespace events::daily_login
