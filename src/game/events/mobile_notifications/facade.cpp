/*
 * Plans reminders when the player leaves the game and clears them when the player comes back. The
 * schedulers controller turns pause and quit into two events; the facade answers the first by
 * asking its schedulers for reminders, giving each a group of wordings and a fire time, and
 * filtering them into a plan. Only the finished plan goes to the platform, in order of time. The
 * player's switch blocks the planning and is saved as a memento.
 */
#include "game/events/mobile_notifications/facade.h"

#include <fmt/format.h>

#include "game/game_foundation/logger/project_logger.h"

namespace events::mobile_notifications {

using engine::DateTime;
using game_foundation::logger::ProjectLogger;

static constexpr std::string_view is_blocked_key = "is_block_notifications";

void MobileNotificationSchedulersController::Initialize() {
    pauses_ = engine_events_.EngineApplicationPause.Subscribe([this](bool is_paused) { SetAway(is_paused); });
    quits_ = quit_.ApplicationQuit.Subscribe([this] { SetAway(true); });
}

void MobileNotificationSchedulersController::SetAway(bool is_away) {
    // A pause followed by a quit plans once, as the quit finds the player away already. Coming
    // back clears whatever the state was.
    const bool was_away = std::exchange(is_away_, is_away);
    if (!is_away)
        TimeToClearNotifications.Raise();
    else if (!was_away)
        TimeToScheduleNotifications.Raise();
}

void MobileNotificationsFacade::Initialize(bool is_debug_enabled) {
    is_debug_enabled_ = is_debug_enabled;
    platform_.ClearAllNotifications();
    // Drops the handlers of an earlier call, so that a second Initialize does not plan twice.
    subscriptions_ = {};
    subscriptions_ += moments_.TimeToScheduleNotifications.Subscribe([this] { PlanNotifications(); });
    subscriptions_ += moments_.TimeToClearNotifications.Subscribe([this] { platform_.ClearAllNotifications(); });
    moments_.Initialize();
    // Subscribed before the platform starts, so that a launch it reports during its Initialize is
    // heard.
    subscriptions_ += platform_.AppLaunchedByNotification.Subscribe(
        [this](const std::string& id) { AppLaunchedByNotification.Raise(id); });
    platform_.Initialize();
}

std::string MobileNotificationsFacade::GetNotificationBody(std::string_view id) const {
    const MobileNotificationModel* const variant = config_.FindNotification(id);
    return variant ? variant->title_key : "";
}

// --- planning ---

void MobileNotificationsFacade::PlanNotifications() {
    Log(fmt::format("Start notifications planning. IsBlockNotifications state: {}", is_blocked_ ? "True" : "False"));
    if (!is_blocked_) SchedulePlannedNotifications(CollectPlan());
}

Reminders MobileNotificationsFacade::CollectPlan() {
    Reminders plan;
    for (const ISpecificNotificationsScheduler* const scheduler : schedulers_)
        for (MobileNotificationRuntimeModel& reminder : scheduler->ScheduleNotifications()) {
            const auto groups = config_.GetNotificationsOfType(reminder.type);
            if (groups.empty()) {
                ProjectLogger::LogError("Please fill CommonMobileNotificationsModel for type " +
                                        engine::ToText(reminder.type));
                return plan;
            }
            // A pointer into the config, not into the local list, so it stays valid in the plan.
            reminder.description_data_model = random_.GetRandomItem(groups);
            PlanNotification(reminder, plan);
        }
    return plan;
}

void MobileNotificationsFacade::PlanNotification(MobileNotificationRuntimeModel reminder, Reminders& plan) const {
    const std::string name = engine::ToText(reminder.type);
    const MobileNotificationsGroupModel& group = *reminder.description_data_model;
    Log("Start planning notification of type " + name);
    // A scheduler may set the exact time; the default value asks for the predefined one.
    if (reminder.fire_time == DateTime()) reminder.fire_time = TimeOf(reminder.predefined_time_model);

    if (group.is_regular) {
        if (reminder.fire_time - clock_.GetNowDateTime() < config_.min_delay_for_schedule.Span())
            return Log("Discard notification " + name + " because of 30 min delay");

        // The plan holds at most one regular reminder for a given fire time, and the next two
        // steps keep it so.
        const auto is_rival = [&](const MobileNotificationRuntimeModel& other) {
            return other.description_data_model->is_regular && other.fire_time == reminder.fire_time;
        };
        // With priority 1 planned for 09:00, a newcomer of priority 2 at 09:00 replaces it, while
        // another of priority 1 leaves it in place and is dropped below.
        std::erase_if(plan, [&](const MobileNotificationRuntimeModel& other) {
            if (!is_rival(other) || other.description_data_model->priority >= group.priority) return false;
            Log("Remove notification " + engine::ToText(other.type) +
                " because of another notifications with high priority");
            return true;
        });
        if (std::ranges::any_of(plan, is_rival))
            return Log("Discard notification " + name + " because of regular notifications with high priority");
    }

    if (reminder.fire_time == DateTime()) return Log("Unknown fire time for notification " + name);
    plan.push_back(reminder);
    Log("Notification " + name + " planned");
}

// The default value stands for no time, and PlanNotification turns it away.
DateTime MobileNotificationsFacade::TimeOf(PredefinedTimeModel time) const {
    using Day = MobileNotificationsDayType;
    const auto* const hour = config_.GetTimeOfDayModel(time.time_of_day);
    if (!hour || time.day_type == Day::Unknown || time.time_of_day == MobileNotificationTimeOfDayType::Unknown)
        return {};
    // Relies on the day types being declared in order of days from Today on: Today gives 0, the
    // one after it 1.
    const int days = int(time.day_type) - int(Day::Today);
    // Counted from midnight, not from now: at 15:00, Today with an entry of 9:30 gives 09:30,
    // which is already past.
    return clock_.GetNowDateTime().Date() + hour->time.Span() + engine::TimeSpan::Days(days);
}

void MobileNotificationsFacade::SchedulePlannedNotifications(const Reminders& plan) {
    // Those of one time keep their order.
    std::multimap<DateTime, MobileNotificationRuntimeModel> by_time;
    for (const MobileNotificationRuntimeModel& reminder : plan) by_time.emplace(reminder.fire_time, reminder);
    // Once a group with a badge has come up, later reminders carry 1 too: groups without, with and
    // without one give 0, 1, 1.
    int badge = 0;
    for (const MobileNotificationRuntimeModel& reminder : std::views::values(by_time)) {
        const MobileNotificationsGroupModel& group = *reminder.description_data_model;
        // The second draw: CollectPlan chose the group, this chooses the wording in it.
        const MobileNotificationModel variant = random_.GetRandomItem(group.notifications);
        if (group.has_badge) badge = 1;
        const std::string title = texts_.GetValue(variant.title_key), body = texts_.GetValue(variant.description_key);
        platform_.Schedule(variant.id, title, body, reminder.fire_time, group.small_icon, group.large_icon, badge);
        Log(fmt::format("Schedule notifications. Id: {}, title: {}, body: {}, fire time: {}, badge: {}", variant.id,
                        title, body, FireTimeText(reminder.fire_time), badge));
    }
}

void MobileNotificationsFacade::Log(const std::string& message) const {
    if (is_debug_enabled_) ProjectLogger::Log("$[MobileNotifications] " + message);
}

// --- the player's switch ---

void MobileNotificationsFacade::SetIsBlockNotifications(bool is_blocked) {
    // Raised only for a real change while the facade is running. The next planning uses the new
    // value; reminders already scheduled are left alone.
    if (std::exchange(is_blocked_, is_blocked) != is_blocked && is_running_) MementoChanged.Raise(*this);
}

core::serialize::IDataRepository MobileNotificationsFacade::GetMemento() {
    core::serialize::IDataRepository memento;
    memento.Put(is_blocked_key, is_blocked_);
    return memento;
}

void MobileNotificationsFacade::SetMemento(const core::serialize::IDataRepository& memento) {
    // Data without the key leaves notifications on. The value is set directly, so loading raises
    // no MementoChanged.
    is_blocked_ = memento.Get(is_blocked_key, false);
}

} // namespace events::mobile_notifications
