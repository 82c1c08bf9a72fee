/*
 * Keeps a plan of the notifications sent, and lets alarms show them on the desktop when they are
 * due. A click there brings the game back and leaves the notification's data in
 * `behaviour.opened_by`, where LastNotificationIntentData picks it up. Sending depends on
 * Permission, which RequestPermission settles through a dialog.
 */
#include "stand_ins/phone/local_notifications.h"

#include "stand_ins/panel/panel.h"

namespace stand_ins::phone {

void LocalNotifications::SendNotification(const Notification& notification, const std::string& channel_id) {
    // Dropped without an error, also while the permission dialog is still open.
    if (Permission() != NotificationPermission::Allowed || !channels_.contains(channel_id)) return;
    kept_->plan.push_back({notification.intent_data, notification.title, notification.text,
                           engine::Format(notification.fire_time, "yyyy-MM-dd HH:mm:ss"), notification.number});
    kept_.Save();

    // With inline jobs the plan is all that is kept, and no alarm is set.
    if (engine::Waits::GetJobs() == engine::Waits::Jobs::Inline) return;
    // The ticks are read as local wall time. Two hours ahead of UTC, 09:00 means 07:00 UTC, and at
    // 06:30 UTC the wait is 1800 seconds. A time that has passed gives 0 and is shown at once.
    const engine::DateTime wall_time(notification.fire_time.Ticks(), engine::TimeZone::Local);
    // The system's clock counts nanoseconds, and overflows within three centuries.
    constexpr double ten_years = 10 * 365 * 86400.;
    const std::chrono::duration<double> wait(
        std::clamp((wall_time.ToUtc() - engine::Clock::UtcNow()).TotalSeconds(), 0., ten_years));
    alarms_.Add(std::chrono::system_clock::now() + std::chrono::duration_cast<Alarms::Time::duration>(wait),
                {notification.intent_data, notification.title, notification.text});
}

void LocalNotifications::CancelAllNotifications() {
    alarms_.Clear();
    desktop_.Clear();
    if (!std::exchange(kept_->plan, {}).empty()) kept_.Save();
}

// Called on another thread. The frame that raises the window sets the id, and the game reads it when it resumes. If it
// already has, the player came back in another way.
void LocalNotifications::BringBackTheGame(const std::string& id) {
    application_.OpenLink("", [this, id] {
        if (application_.world.IsPaused()) behaviour.opened_by = id;
    });
}

std::optional<std::string> LocalNotifications::LastNotificationIntentData() {
    // Reading takes the id away, so one click is reported once.
    const std::string id = std::exchange(behaviour.opened_by, "");
    return id.empty() ? std::nullopt : std::optional(id);
}

std::string LocalNotifications::IntentExtra(std::string_view extra) const {
    return extra == "google.message_id" ? behaviour.opened_by_push_message : "";
}

auto LocalNotifications::Permission() const -> NotificationPermission {
    if (is_asking_) return NotificationPermission::RequestPending;
    // If the behaviour does not ask, a stored refusal has no effect.
    return behaviour.asks_for_permission ? kept_->answer : NotificationPermission::Allowed;
}

void LocalNotifications::RequestPermission() {
    // An open dialog or a stored answer keeps a second one from opening.
    if (Permission() == NotificationPermission::NotRequested) Ask().Detach();
}

engine::Task<> LocalNotifications::Ask() {
    is_asking_ = true;
    panel::Page page{.service = "StandInNotifications/Service",
                     .title = "StandInNotifications/Title",
                     .text = "StandInNotifications/Text"};
    page.buttons = {{"Refuse", "StandInNotifications/Refuse"},
                    {"Allow", "StandInNotifications/Allow", panel::Role::Main}};
    const panel::Answer answer = co_await panel_.Show(std::move(page));
    // Reset before the early return, or Permission would go on saying RequestPending.
    is_asking_ = false;
    // Who backs out is asked again at the next start.
    if (answer.IsCancelled()) co_return;
    kept_->answer = answer.button == "Allow" ? NotificationPermission::Allowed : NotificationPermission::Denied;
    kept_.Save();
}

} // namespace stand_ins::phone
