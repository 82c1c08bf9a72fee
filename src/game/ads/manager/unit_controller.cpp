/*
 * Decides whether one ad unit may show now, and counts its views. Requests pass through ShowAd to
 * the shared implementation of the format, whose events are relayed to the listeners of the unit.
 * A success of the unit's group is counted and starts the cooldown of that group, and a check
 * every second clears the count when its period is over. The counts and times live in the player's
 * data, not here.
 */
#include "game/ads/manager/unit_controller.h"

#include "game/game_foundation/clock/moment_ahead.h"

namespace ads::manager {

using engine::TimeSpan;

AdUnitController::AdUnitController(IAdImplementation& implementation, AdUnitModel description,
                                   AdGroupLimitationDataModel group, UnitServices services)
    : implementation_(implementation),
      description_(std::move(description)),
      group_(std::move(group)),
      services_(services) {
    relays_ += implementation.Started.Subscribe([this](const AdEventArgs& args) { Started.Raise(args); });
    relays_ += implementation.Displayed.Subscribe([this](const AdEventArgs& args) { Displayed.Raise(args); });
    relays_ += implementation.Dismissed.Subscribe([this] { Dismissed.Raise(); });
    relays_ += implementation.FailedToDisplay.Subscribe([this] { FailedToDisplay.Raise(); });
    relays_ += implementation.Success.Subscribe([this](const AdEventArgs& args) {
        // The implementation serves all units of its format, so its events reach each of them; the
        // group tells whose view it was. The view is counted before Success is passed on, so
        // listeners see the new limits.
        if (args.Group == description_.group) CountView();
        Success.Raise(args);
    });
    relays_ += implementation.ReadyStateChanged.Subscribe([this](bool is_ready) { ReadyStateChanged.Raise(is_ready); });
}

bool AdUnitController::IsAvailable() const {
    const double seconds_from_start = services_.user_data.SecondsFromStart();
    return services_.evaluator.Evaluate<bool>(description_.limitation.available_expression) &&
           GetViewsCount() < GetMaxViewsCount() &&
           // A clock that is put back, as by the end of summer time, must not make the player wait for hours.
           (seconds_from_start < 0 || seconds_from_start >= group_.delay_after_app_start) &&
           GetGroupCooldown() == TimeSpan();
}

// After a show, requests are held back until enough were made. With attempts_cooldown 3, a show
// sets the counter to 1, the next two requests get false and raise it to 3, and the one after may
// show. At 0 or 1 nothing is held back. Requests before the first show are not counted.
void AdUnitController::ShowAd(const AdMetaInfoModel& meta, ShowCallback callback) {
    const bool is_held_back = attempts_ != 0 && attempts_ < description_.limitation.attempts_cooldown;
    if (!is_held_back && IsAdReady()) {
        attempts_ = 1;
        return implementation_.ShowAd(meta, description_.group, std::move(callback));
    }
    if (attempts_ != 0) ++attempts_;
    if (callback) callback(false);
}

// Runs from the first view of the period: with a start at 12:00 and a reset time of 3600 seconds,
// 40 minutes are left at 12:20. Never negative.
TimeSpan AdUnitController::GetTimeBeforeLimitsReset() const {
    const engine::DateTime end =
        Record().start_reload + TimeSpan::Seconds(description_.limitation.reset_time_in_seconds);
    return std::max(end - services_.clock.GetUtcNowDateTime(), TimeSpan());
}

// The last view is shared by the group, but the delay is the unit's own: with a delay of 60
// seconds and 45 passed, 15 are left.
TimeSpan AdUnitController::GetGroupCooldown() const {
    const TimeSpan passed = engine::Clock::LocalNow() - services_.user_data.GetGroupLastViewTime(description_.group);
    if (passed < TimeSpan()) return {}; // the clock has been put back
    const TimeSpan delay = TimeSpan::Seconds(description_.limitation.delay_after_previous_view_in_group);
    return std::max(delay - passed, TimeSpan());
}

// A unit with views left waits only for its group; one that has used them up waits for the reset.
TimeSpan AdUnitController::GetCooldown() const {
    return GetViewsCount() < GetMaxViewsCount() ? GetGroupCooldown() : GetTimeBeforeLimitsReset();
}

void AdUnitController::CountView() {
    // Without a reset time the views are not counted, as nothing would ever clear them. The
    // group's cooldown below starts in either case.
    if (description_.limitation.reset_time_in_seconds > 0) {
        AdUnitDataModel& record = Record();
        // The old count is compared, so only the first view of a period sets its start; later
        // views do not prolong it.
        if (record.current_views_count++ == 0) record.start_reload = services_.clock.GetUtcNowDateTime();
        LimitsChanged.Raise();
    }
    services_.user_data.SetGroupLastViewTime(description_.group, engine::Clock::LocalNow());
}

void AdUnitController::UpdateLimits() {
    AdUnitDataModel& record = Record();
    // Comes before the check below, which reads the same start_reload through
    // GetTimeBeforeLimitsReset.
    bool has_changed =
        game_foundation::clock::RepairMomentAhead(record.start_reload, services_.clock.GetUtcNowDateTime());
    // Without views there is nothing to clear, so an idle unit does not ask for a save every
    // second. The old start stays until the next first view overwrites it.
    if (record.current_views_count > 0 && GetTimeBeforeLimitsReset() == TimeSpan()) {
        record.current_views_count = 0;
        has_changed = true;
    }
    if (has_changed) LimitsChanged.RaiseToEach();
}

// A listener that throws must not end it: the unit's limits would never be reset again.
engine::Routine AdUnitController::EverySecond() {
    while (true) {
        UpdateLimits();
        // Follows UpdateLimits, so listeners that show a countdown read limits that are already up
        // to date.
        TimeChanged.RaiseToEach();
        co_await engine::RealSeconds(1);
    }
}

} // namespace ads::manager
