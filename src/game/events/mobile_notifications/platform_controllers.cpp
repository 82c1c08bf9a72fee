/*
 * Passes reminders to the phone, or to the log in the variant without one, and reports which
 * notification started the game. On Android, `Initialize` comes first: it asks for the permission,
 * registers the channel that `Schedule` names, and looks for a launch id. Later checks run
 * whenever a pause ends. The permission answer is polled on fixed updates and goes to the event
 * bus, while launches go out through `AppLaunchedByNotification`.
 */
#include "game/events/mobile_notifications/platform_controllers.h"

#include <fmt/format.h>

#include "game/game_foundation/logger/project_logger.h"

namespace events::mobile_notifications {

using engine::outside::NotificationPermission;
using game_foundation::logger::ProjectLogger;

// The channel is registered before anything is scheduled into it: since Android 8 the system drops
// notifications whose channel it does not know.
void MobileNotificationsAndroidController::Initialize() {
    RequestPermission();
    phone_.RegisterNotificationChannel({.id = ChannelId,
                                        .name = ChannelName,
                                        .description = ChannelDescription,
                                        .can_show_badge = true,
                                        .enable_vibration = true});
    HandleLaunchIntent();
    // A tap on a notification may bring a paused game back without a new start, so the launch data
    // is read again at each return.
    pauses_ = engine_events_.EngineApplicationPause.Subscribe([this](bool is_paused) {
        if (!is_paused) HandleLaunchIntent();
    });
}

void MobileNotificationsAndroidController::RequestPermission() {
    phone_.RequestPermission();
    // An answer that is known at once, as when the player decided in an earlier session, is not
    // reported; the bus hears only of a request that was pending here.
    if (phone_.Permission() != NotificationPermission::RequestPending) return;
    permission_poll_ = engine_events_.EngineFixedUpdate.Subscribe([this] {
        const NotificationPermission answer = phone_.Permission();
        if (answer == NotificationPermission::RequestPending) return;
        // Ends the polling before the event goes out, so one answer is reported once.
        permission_poll_.End();
        // Every answer other than `Allowed` is reported as "cancel".
        bus_.ThrowEvent(game_foundation::custom_events::CustomEventTriggerType::DialogEventInternal,
                        {{"name", "android_notification_permission"},
                         {"result", answer == NotificationPermission::Allowed ? "continue" : "cancel"}});
    });
}

void MobileNotificationsAndroidController::HandleLaunchIntent() {
    // The id of a local notification comes first. Without one, the id that Firebase puts into the
    // intent of a push message is taken.
    const std::string id = phone_.LastNotificationIntentData().value_or(phone_.IntentExtra("google.message_id"));
    // The cache is replaced even by an empty id. The sequence "a", "a", "", "a" therefore raises
    // the event twice: for the first "a" and for the last.
    if (std::exchange(cached_app_launch_id_, id) != id && !id.empty()) AppLaunchedByNotification.Raise(id);
}

void MobileNotificationsAndroidController::Schedule(const std::string& id, const std::string& title,
                                                    const std::string& body, engine::DateTime fire_time,
                                                    const std::string& small_icon, const std::string& large_icon,
                                                    int badge_number) {
    // The id travels as intent data, from which `HandleLaunchIntent` reads it back after a tap.
    phone_.SendNotification({.title = title,
                             .text = body,
                             .small_icon = small_icon,
                             .large_icon = large_icon,
                             .fire_time = fire_time,
                             .number = badge_number,
                             .intent_data = id},
                            ChannelId);
}

void MobileNotificationsAndroidController::ClearAllNotifications() {
    phone_.CancelAllNotifications();
    ProjectLogger::Log("MobileNotificationsAndroidController: ClearAllNotifications");
}

void MobileNotificationsEditorController::Schedule(const std::string& id, const std::string& title,
                                                   const std::string& body, engine::DateTime fire_time,
                                                   const std::string& small_icon, const std::string& large_icon,
                                                   int badge_number) {
    ProjectLogger::Log(fmt::format(
        "Schedule notification id: {} \n title: {} \n description: {} \n fire time: {}small icon: {} \n large icon: {} "
        "\n badge: {}",
        id, title, body, FireTimeText(fire_time), small_icon, large_icon, badge_number));
}

void MobileNotificationsEditorController::ClearAllNotifications() {
    ProjectLogger::Log("MobileNotificationsEditorController: ClearAllNotifications");
}

} // namespace events::mobile_notifications
