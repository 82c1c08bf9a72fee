/*
 * Counts login days by comparing the start of the present day with the start of the last one
 * counted. Config and user data may come in either order; the second to arrive makes the first
 * check and subscribes to the one-second tick, which repeats it. The count and both dates live in
 * the saved record, so each change to them raises `MementoChanged`.
 */
#include "game/events/daily_login/daily_login.h"

namespace events::daily_login {

using engine::DateTime;
using engine::TimeSpan;

void DailyLoginModuleDataProvider::Serialize(core::serialize::IDataRepository& repository) const {
    repository.Put("UseLocalTime", use_local_time);
    day_start_time.Serialize(repository);
}

bool DailyLoginModuleDataProvider::DeSerialize(const core::serialize::IDataRepository& repository) {
    use_local_time = repository.Get("UseLocalTime", true);
    return day_start_time.DeSerialize(repository);
}

void DailyLoginModuleFacade::InitializeData(DailyLoginModuleDataProvider config) {
    config_ = config;
    StartWhenComplete();
}

void DailyLoginModuleFacade::Run() {
    has_user_data_ = true;
    StartWhenComplete();
}

void DailyLoginModuleFacade::StartWhenComplete() {
    if (!DataInitialized()) return;
    if (user_data_.first_login_date == DateTime()) {
        user_data_.first_login_date = GetCurrentLoginTime();
        MementoChanged.Raise(*this);
    }
    Update();
    tick_ = ticks_.OneSecondPassed.Subscribe(this, &DailyLoginModuleFacade::Update);
}

void DailyLoginModuleFacade::Update() {
    // A gap of several days still adds one, and a clock set back adds nothing.
    if (const DateTime today = GetCurrentLoginTime(); today > user_data_.last_login_date) {
        user_data_.last_login_date = today;
        ++user_data_.logged_in_days;
        DayChanged.Raise();
        MementoChanged.Raise(*this);
    }
    time_to_next_day_.SetValue(user_data_.last_login_date + TimeSpan::Days(1) - GetDateTime());
}

int DailyLoginModuleFacade::GetTotalDaysSinceFirstLogin() const {
    // Rounds up when the configured start has moved: from 04:00 on the 1st to 06:00 on the 3rd
    // gives 3.
    return int(std::ceil((LastLoginDateTime() - FirstLoginDateTime()).TotalDays()));
}

DateTime DailyLoginModuleFacade::GetDateTime() const {
    return !config_ || config_->use_local_time ? clock_.GetNowDateTime() : clock_.GetUtcNowDateTime();
}

DateTime DailyLoginModuleFacade::GetCurrentLoginTime() const {
    const DateTime now = GetDateTime();
    const DateTime start = now.Date() + (config_ ? config_->day_start_time.time.value_or(TimeSpan()) : TimeSpan());
    // With a start of 04:00, 03:00 on the 10th belongs to the day that began on the 9th.
    return now > start ? start : start - TimeSpan::Days(1);
}

} // namespace events::daily_login
